#pragma once

#include "Classes/shell/StartLayer.h"

namespace engine {
class LoadingBar;
}
namespace zvui {
class GenericTwoButtonPopupV2;
}

// The first screen. While its bar fills it brings the app up, one step at each eighth of the bar, and then opens the
// sign-in or the lobby. A step that still waits for something holds the bar and is asked again each frame.
class LoadingLayer : public StartLayer {
public:
    static engine::RefPtr<LoadingLayer> create() { return engine::makeAndInit<LoadingLayer>(); }

    bool init() override;
    void onEnter() override;
    void onExit() override;
    void update(float dt) override;

private:
    // Done or not.
    using Step = bool (LoadingLayer::*)();
    static const Step steps[];

    // Where the bar stands at the end of a step, in percent.
    static int getTargetPercentage(int step);
    void checkConsent();
    bool takeActionOnStep();

    // The steps (LoadingLayerSteps.cpp).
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
    void setRewardValidators();
    void installTables();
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
    // Seconds.
    float consentPollTimer = 3;
    float elapsedTime = 0;
    float stepTimer = 0;
    // For one eighth of the bar.
    float stepDuration = 2;
    // The player must update: nothing goes on.
    bool updateBlocking = false;
    // He has not agreed yet.
    bool agreementBlocking = false;
    bool recommendedUpdateShown = false;
    bool updateDeferred = false;
};
