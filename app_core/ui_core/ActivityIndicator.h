#pragma once

#include "app_core/ui_core/Popup.h"

class ActivityIndicatorNode;

// A spinner with a line of text, shown while the game waits. The code that shows it must hide it. The back key is
// ignored.
class ActivityIndicator : public Popup {
public:
    // Seconds until the indicator closes automatically, which is longer than any server response takes. Without this
    // limit, a forgotten indicator would block the game, because it ignores the back key.
    static constexpr float longestSeconds = 30;

    // Replaces the indicator that is shown, if any. With a delay in seconds, it appears and blocks touches only after
    // that.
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
