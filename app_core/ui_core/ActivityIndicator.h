#pragma once

#include "app_core/ui_core/Popup.h"

class ActivityIndicatorNode;

// A turning ring with a line of text while the game waits. Whoever shows it hides it, and it goes by itself
// when nothing has come for half a minute; the back key does nothing.
class ActivityIndicator : public Popup {
public:
    // Takes the place of the one that is shown. With a delay it is seen only when the game still waits by then.
    static engine::RefPtr<ActivityIndicator> show(const std::string& text, float delay = 0);
    static void hide();
    static engine::RefPtr<ActivityIndicator> create(const std::string& text);

    void startSpin();
    void stopSpin();
    void setStatusText(const std::string&) {}

    void onKeyReleased(int key, engine::KeyEvent* event) override;

protected:
    ~ActivityIndicator() override;
    void dropCallbacks() override;

private:
    ActivityIndicatorNode* ring = nullptr;
};
