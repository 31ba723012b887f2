#pragma once

#include "Classes/platform/ScenePopup.h"

#include <array>

// Asks whether the player likes the game. Who says yes goes to the store; with stars, only who gives four or five.
class RateAppPromptPopup : public ScenePopup {
public:
    static engine::RefPtr<RateAppPromptPopup> create() { return engine::makeAndInit<RateAppPromptPopup>(); }
    static engine::RefPtr<RateAppPromptPopup> show();

    bool init() override;
    void click(engine::Widget* sender, engine::ETouchPhase phase) override;
    void closeOnBackButton() override {}

private:
    void extractStarButtons();
    void fillStarsForButton(int star);
    void unfillAllStars() { fillStarsForButton(-1); }
    void enableYesButton();
    void disableYesButton();
    void onYes();

    std::array<engine::Node*, 5> starButtons{};
    std::array<engine::Node*, 5> starFills{};
    engine::Button* yesButton = nullptr;
    bool hasStars = false;
    bool yesEnabled = true;
    // From 0; -1 for none.
    int chosenStar = -1;
};
