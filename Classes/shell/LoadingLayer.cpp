#include "Classes/shell/LoadingLayer.h"

#include "Classes/platform/GDPRHelper.h"
#include "app_core/settings/AppConfig.h"
#include "app_core/ui_core/ZvUI.h"
#include "engine/core/Core.h"
#include "engine/widgets/LoadingBar.h"

namespace {

constexpr int stepCount = 8;
constexpr int consentStep = 7;
// Each step has its part of the progress bar, and starts when the bar is this many percent away from the end of that
// part.
constexpr int headStart = 2;
constexpr float highestShown = 95;
constexpr float consentPollInterval = 1;
// Duration of a step in seconds, once it's known whether the player must be asked for consent.
constexpr float quickStep = 0.3f;

} // namespace

const LoadingLayer::Step LoadingLayer::steps[] = {&LoadingLayer::startFeatures,
                                                  &LoadingLayer::waitForIdentity,
                                                  &LoadingLayer::fetchContentAndSounds,
                                                  &LoadingLayer::fetchAccountAndCheckVersion,
                                                  &LoadingLayer::waitForUpdateAnswer,
                                                  &LoadingLayer::startServers,
                                                  &LoadingLayer::doNothing,
                                                  &LoadingLayer::waitForAgreementAndConsent,
                                                  &LoadingLayer::openNextScene};

bool LoadingLayer::init() {
    engine::log("LoadingLayer :: Before INIT");
    if (!ZvLayer::init() || !loadScene("LoadingLayer"))
        return false;
    const std::string chips = hasTeenPattiLook() ? "csd_resources/LoadingLayer_chips_teen_patti_node.csb"
                                                 : "csd_resources/LoadingLayer_chips_node.csb";
    ZvUI::runRepeatOrNonRepeatAnim(chipsNode, chips, true, false, "anim0", "");
    progressBar = ZvUI::find<engine::LoadingBar>(centerNode, "progress_bar", false);
    if (progressBar) {
        progressBar->setPercent(0);
        progressBar->setSize({AppConfig::Ins().screenSize.width, progressBar->size().height});
    }
    setKeysEnabled(true);
    engine::log("LoadingLayer :: INIT COMPLETE");
    return true;
}

void LoadingLayer::onEnter() {
    StartLayer::onEnter();
    startUpdates();
}

void LoadingLayer::onExit() {
    stopUpdates();
    StartLayer::onExit();
}

int LoadingLayer::getTargetPercentage(int step) {
    return (step + 1) * 100 / stepCount;
}

void LoadingLayer::update(float dt) {
    consentPollTimer += dt;
    elapsedTime += dt;
    stepTimer += dt;
    checkConsent();

    constexpr float share = 100.0f / stepCount;
    const float percent = share * static_cast<float>(stepIndex) + share * std::min(stepTimer / stepDuration, 1.0f);
    if (percent >= static_cast<float>(getTargetPercentage(stepIndex) - headStart) && takeActionOnStep())
        stepTimer = 0;
    if (progressBar)
        progressBar->setPercent(std::min(percent, highestShown));
}

void LoadingLayer::checkConsent() {
    if (consentPollTimer <= consentPollInterval)
        return;
    GDPRHelper& consent = GDPRHelper::getInstance();
    consent.checkAndSetGDPRUserStatus();
    if (consent.getGDPRUserStatus() != -1)
        stepDuration = quickStep;
    consentPollTimer = 0;
}

bool LoadingLayer::takeActionOnStep() {
    if (updateBlocking || agreementBlocking)
        return false;
    const bool done = (this->*steps[stepIndex])();
    // Log each step when it's done. The consent step is an exception: it's logged in every frame while it waits, but
    // not when it's done.
    if (done != (stepIndex == consentStep))
        engine::log("LoadingLayer :: STEP COMPLETE : %d", stepIndex);
    if (done && stepIndex < stepCount)
        ++stepIndex;
    return done;
}
