#pragma once

#include "app_core/ui_core/ZvLayer.h"

// Base class of the loading and sign-in screens. It has a background picture and chips in the middle. Some seasons of
// the Battle Pass show their own picture behind the chips. The back key asks whether the player wants to quit.
class StartLayer : public ZvLayer {
public:
    void onKeyReleased(int key, engine::KeyEvent* event) override;

protected:
    // Loads "LoadingLayer" or "LoginLayer", in the Teen Patti style for some editions. Returns false if the file is
    // missing.
    bool loadScene(const std::string& name);
    static bool hasTeenPattiLook();
    void showQuitPopup();

    // The chips in the middle of the screen. Null if the scene file has none.
    engine::Node* chipsNode = nullptr;
    // Parent of the elements in the middle of the screen, such as the progress bar or the sign-in buttons.
    engine::Node* centerNode = nullptr;

private:
    void fillScreen(engine::Node* background) const;
    void showSeason() const;
};
