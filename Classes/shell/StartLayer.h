#pragma once

#include "app_core/ui_core/ZvLayer.h"

// What loading and sign-in share: a picture that fills the screen, the heap of chips in its middle, which the season
// may replace, and the question whether the player wants to leave.
class StartLayer : public ZvLayer {
public:
    void onKeyReleased(int key, engine::KeyEvent* event) override;

protected:
    // "LoadingLayer" or "LoginLayer". Some editions have the look of Teen Patti. False without the file.
    bool loadScene(const std::string& name);
    static bool hasTeenPattiLook();
    void showQuitPopup();

    // Null when the file has none.
    engine::Node* chipsNode = nullptr;
    // In the middle of the screen.
    engine::Node* centerNode = nullptr;

private:
    void fillScreen(engine::Node* background) const;
    void showSeason() const;
};
