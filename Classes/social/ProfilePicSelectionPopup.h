#pragma once

#include "app_core/ui_core/SlideInPopup.h"

class ProfilePicSprite;
namespace engine {
class ScrollView;
} // namespace engine

// The choice of a built-in profile picture. It's only saved if the player taps OK.
class ProfilePicSelectionPopup : public SlideInPopup {
public:
    static engine::RefPtr<ProfilePicSelectionPopup> create();
    static engine::RefPtr<ProfilePicSelectionPopup> show();

    bool init() override;
    void click(engine::Widget* sender, engine::ETouchPhase phase) override;
    std::string getCSBFilePath() override { return "csd_resources/ProfilePicSelectionPopup.csb"; }
    AnimationCSBSpecs getSlideInOutAnimPaths() override;
    void extractElementsFromCSB() override;

    // Selects the tapped picture. `sender` is a child of it.
    void profilepicClicked(engine::Widget* sender);
    void refreshUI();
    void commitProfilePicChange() const;

private:
    void addPictures();

    int selectedPicId = 1;
    std::vector<ProfilePicSprite*> pictures;
    engine::ScrollView* scrollView = nullptr;
    engine::Button* okButton = nullptr;
};
