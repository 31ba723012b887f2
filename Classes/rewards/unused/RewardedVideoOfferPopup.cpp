/*
 * Builds a popup that offers a rewarded video and keeps its watch button in step with the state of
 * the ad. init() loads the layout and leaves the button disabled; update() then polls AdsHelper
 * about twice a second, and poll() switches the text and the button. A tap on the enabled button
 * starts the ad and closes the popup.
 */
#include "Classes/rewards/unused/RewardedVideoOfferPopup.h"

#include "Classes/platform/AdsHelper.h"
#include "app_core/events/TimeUtils.h"
#include "app_core/text/LocalizationManager.h"
#include "app_core/ui_core/PopupManager.h"
#include "app_core/ui_core/ZvUI.h"
#include "engine/actions/Actions.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Text.h"

namespace {

constexpr int placement = 2;
constexpr int64_t pollMs = 500;
constexpr float flareTurnSeconds = 20;
constexpr uint8_t lightDimmer = 80;
constexpr engine::Color grey{128, 128, 128};

} // namespace

engine::RefPtr<RewardedVideoOfferPopup> RewardedVideoOfferPopup::show() {
    const auto popup = create();
    if (popup && PopupManager::getInstance())
        PopupManager::getInstance()->addPopup(popup);
    return popup;
}

engine::RefPtr<RewardedVideoOfferPopup> RewardedVideoOfferPopup::create() {
    return engine::makeAndInit<RewardedVideoOfferPopup>();
}

bool RewardedVideoOfferPopup::init() {
    hasBackground = false;
    if (!initWithBG("", false, ""))
        return false;
    setBGLayerOpacity(lightDimmer);
    rootNode = ZvUI::createNodeFromTessel("csd_resources/RewardedVideoOfferPopup.csb");
    engine::Node* bg = ZvUI::findNodeWithName(rootNode, "bg", false);
    if (!bg)
        return false;
    addChild(rootNode);
    ZvUI::translateAndFit(rootNode);
    bg->setPosition(getPopUpPosition());

    // Taps reach click() with the phase ENDED, so click() is the one place that decides what a
    // button does.
    const auto attach = [&](const char* name) {
        return ZvUI::findAndAttachTesselButton(
            bg, name, [this](engine::Widget* sender) { click(sender, engine::ETouchPhase::ENDED); });
    };
    closeButton = attach("close_button");
    watchButton = attach("watch_video_button");
    bottomText = ZvUI::find<engine::Text>(bg, "bottom_text");
    // enableWatchButtion() and poll() use these two without a null check, so the popup can't exist
    // without them. The close button may be missing.
    if (!watchButton || !bottomText)
        return false;
    bottomText->setString(translated("Video is loading..."));
    // The flare is only decoration, so a layout without it is fine. One turn of 360 degrees in 20
    // seconds is 18 degrees per second.
    if (engine::Node* flare = ZvUI::findNodeWithName(bg, "flare1"))
        flare->run(engine::forever(engine::rotateBy(flareTurnSeconds, 360)));
    addPopAnimation(bg, 0);
    // Stays disabled until poll() finds an ad that is ready.
    enableWatchButtion(false);
    return true;
}

void RewardedVideoOfferPopup::enableWatchButtion(bool enabled) {
    watchButton->setEnabled(enabled);
    watchButton->setOpacity(enabled ? 255 : 200);
    watchButton->setColor(enabled ? engine::Color{} : grey);
}

void RewardedVideoOfferPopup::update(float dt) {
    const int64_t now = TimeUtils::steadyNow() / 1000;
    // The ad state is asked for at most once in 500 ms, not in each frame.
    if (now - lastPollMs > pollMs) {
        lastPollMs = now;
        poll();
    }
    Popup::update(dt);
}

// Shows whether the player can watch a video now. Changes nothing while the video is still loading.
void RewardedVideoOfferPopup::poll() {
    const AdsHelper& ads = AdsHelper::Ins();
    const bool available = ads.isRewardedAdAvailable();
    if (available)
        bottomText->setString(translated("You will earn ") + std::to_string(ads.getRewardAmountForVideoAd()) +
                              translated(" chips!"));
    else if (ads.didRewardAdFail())
        bottomText->setString(translated("No videos to show right now\n Please come back later"));
    else
        return;
    // Reached only if an ad is ready or has failed. A failure therefore also disables a button
    // that was enabled before.
    enableWatchButtion(available);
}

void RewardedVideoOfferPopup::click(engine::Widget* sender, engine::ETouchPhase phase) {
    // While the popup is closing, a second tap must not start another ad.
    if (phase != engine::ETouchPhase::ENDED || markedToClose())
        return;
    if (sender && sender == watchButton) {
        AdsHelper::Ins().showRewardedAd(placement);
        close(true);
    }
    Popup::click(sender, phase);
}
