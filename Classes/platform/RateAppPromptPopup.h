#pragma once

#include "Classes/platform/ScenePopup.h"

#include <array>

// The question whether players like the game. "Yes" leads them to the store. In the Teen Patti edition they also choose
// one to five stars, and only four or five lead there.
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
    // Index of the star that the player has chosen, from 0 to 4, or -1 if they haven't chosen one.
    int chosenStar = -1;
};
