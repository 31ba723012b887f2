#pragma once

#include "Classes/shell/StartLayer.h"

namespace engine {
class LoadingBar;
}
namespace zvui {
class GenericTwoButtonPopupV2;
}

// The first screen. While its bar fills, it starts the app's features in steps, one for each eighth of the bar. Then it
// opens the sign-in screen or the lobby. If a step has to wait for something, the bar stops and the step is repeated in
// every frame.
class LoadingLayer : public StartLayer {
public:
    static engine::RefPtr<LoadingLayer> create() { return engine::makeAndInit<LoadingLayer>(); }

    bool init() override;
    void onEnter() override;
    void onExit() override;
    void update(float dt) override;

private:
    // A function that takes one of the steps. It returns whether the step is done.
    using Step = bool (LoadingLayer::*)();
    static const Step steps[];

    // Returns how full the bar is at the end of a step, in percent.
    static int getTargetPercentage(int step);
    void checkConsent();
    bool takeActionOnStep();

    // The steps (LoadingLayerSteps.cpp)
    bool startFeatures();
    bool waitForIdentity();
    bool fetchContentAndSounds();
    bool fetchAccountAndCheckVersion();
    bool waitForUpdateAnswer();
    bool startServers();
    bool doNothing();
    bool waitForAgreementAndConsent();
    bool openNextScene();

    void secureKeys();
    void createManagers();
    void startEvents();
    void loadBuiltInNumbers();
    void queueRoomThemes();
    void showUpdatePopup(bool forced);
    void checkAndShowUserAgreementPopup();

    void initializeFameSystemPointsTable();
    void intitalizeRankingRewardData();
    void initializeEntryBonus();
    void initializeTableLocations();
    void initializeCurrencyLevelBenefitsData();
    void initializePiggyBankDataManager();

    engine::LoadingBar* progressBar = nullptr;
    int stepIndex = 0;
    // Seconds since the last check of the player's consent.
    float consentPollTimer = 3;
    float elapsedTime = 0;
    float stepTimer = 0;
    // Seconds that the bar takes for one eighth.
    float stepDuration = 2;
    // True if the player must update the app. Loading doesn't continue then.
    bool updateBlocking = false;
    // True while the player has to accept the user agreement. Loading doesn't continue then.
    bool agreementBlocking = false;
    bool recommendedUpdateShown = false;
    bool updateDeferred = false;
};
