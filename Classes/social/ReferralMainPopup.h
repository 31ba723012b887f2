#pragma once

#include "app_core/events/Signal.h"
#include "zvui/GenericPopupWithTextField.h"

class ReferralFeatureConfig;
class ZvMilestoneProgressBarController;
namespace engine {
class LoadingBar;
} // namespace engine

// The number of friends who joined with the player's code, the rewards for them and for the next ones, and a button to
// invite more.
class ReferralMainPopup : public zvui::GenericPopupWithTextField {
public:
    // `newlyClaimedCount` is the number of friends for whom the player has just collected rewards. The progress bar
    // first shows the number without them, and then fills up to the current one.
    static engine::RefPtr<ReferralMainPopup> show(int newlyClaimedCount);
    static engine::RefPtr<ReferralMainPopup> create(int newlyClaimedCount);
    // Lets players send their code to friends through another app on the phone. Works without the popup, too.
    static void showShareTextIntent();

    // Collects the reward for a milestone. Its index is the button's tag.
    virtual void clickOnClaimButton(engine::Widget* sender);

    void update(float dt) override;
    void click(engine::Widget* sender, engine::ETouchPhase phase) override;
    std::string getCSBFilePath() override { return "csd_resources/ReferralMainPopupUpdated.csb"; }
    AnimationCSBSpecs getSlideInOutAnimPaths() override;
    void extractElementsFromCSB() override;
    int checkValidityOfInputString(const std::string& text) override;
    void onInvalidStringEntered(int code, const std::string& text) override;
    void onValidStringEntered(const std::string& text) override;
    std::string getPlaceholderValueOfTextField() override;

private:
    using GenericPopupWithTextField::init;
    bool init(int newlyClaimedCount);
    void updateUIElements();
    void updateCenterTexts();
    void showNextGoal(const ReferralFeatureConfig& config, int64_t friendsSoFar);
    void showMilestones(const ReferralFeatureConfig& config);
    void checkAndUpdateProgressBar();
    void startProgressBarAnimation();
    // Returns whether the configuration and the player's referrals are known. The popup needs both.
    static bool hasData();

    int newlyClaimedCount = 0;
    engine::Button* shareButton = nullptr;
    engine::LoadingBar* progressBar = nullptr;
    ZvMilestoneProgressBarController* progressController = nullptr;
    ScopedConnection dataChangeConnection;
};
