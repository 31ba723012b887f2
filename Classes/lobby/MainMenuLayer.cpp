/*
 * Puts the lobby together and passes events between its parts. init() creates the parts in an
 * order that decides both what is drawn on top and which parts can be handed to later ones, then
 * connects the signals that matter for the layer's whole life. onEnter() and onExit() start and
 * end the rest: the popup listener, the frame updates and a second set of connections. Changes to
 * the wallet arrive in onBalanceChanged(), which picks the parts to tell by currency, while
 * update() drives what is polled. After a long stay in the background, comeBack() replaces the
 * whole scene.
 */
#include "Classes/lobby/MainMenuLayer.h"

#include "Classes/lobby/LobbyBottomBar.h"
#include "Classes/lobby/LobbyData.h"
#include "Classes/lobby/LobbyPointer.h"
#include "Classes/lobby/LobbyPopups.h"
#include "Classes/lobby/LobbyProfile.h"
#include "Classes/lobby/LobbyQuestIcons.h"
#include "Classes/lobby/LobbyToasts.h"
#include "Classes/lobby/LobbyTopBar.h"
#include "Classes/lobby/MainMenuScrollView.h"
#include "Classes/platform/AdsHelper.h"
#include "Classes/platform/FacebookHelper.h"
#include "Classes/platform/FacebookLoginPromotionHelper.h"
#include "Classes/platform/RateAppInternalPopup.h"
#include "Classes/platform/UserRestoreUIHelper.h"
#include "Classes/quests/UserQuestsDataManager.h"
#include "Classes/rewards/EntryBonusManager.h"
#include "Classes/store/InsufficientFundToJoinPopup.h"
#include "Classes/store/SaleManager.h"
#include "Classes/store/VIPMemberShipCongratulationPopup.h"
#include "Classes/store/unused/PurchasePopup2.h"
#include "Classes/world_tour/SagaMapManager.h"
#include "app_core/content/CDNAssetManager.h"
#include "app_core/content/ECDNConfigType.h"
#include "app_core/events/FutureEventTypes.h"
#include "app_core/events/SignalManager.h"
#include "app_core/http/RestAPIDataState.h"
#include "app_core/settings/AppConfig.h"
#include "app_core/settings/Editions.h"
#include "app_core/settings/FeedbackFormManager.h"
#include "app_core/settings/GameUserPreferences.h"
#include "app_core/settings/PlatformUtilities.h"
#include "app_core/text/LocalizationManager.h"
#include "app_core/ui_core/BaseSceneManager.h"
#include "app_core/ui_core/Decoration.h"
#include "app_core/ui_core/PopupManager.h"
#include "app_core/ui_core/SceneEnum.h"
#include "app_core/ui_core/ZvSignalConnectionControllerNode.h"
#include "app_core/wallet/ECurrencySource.h"
#include "app_core/wallet/GenericPrizeClaimHelper.h"
#include "engine/core/Core.h"
#include "engine/drawing/Particles.h"
#include "engine/drawing/Sprite.h"
#include "engine/input/KeyEvent.h"
#include "zvui/GenericTwoButtonPopupV2.h"
#include "zvui/PopupButton.h"
#include "zvui/ToastUtils.h"

using zvui::GenericTwoButtonPopupV2;

namespace {

constexpr const char* backgroundImage = "csd_resources/ui/login_layer/game_bg3.jpg";
constexpr const char* backgroundParticles = "particles/home_screen.plist";

// One hour in microseconds, the unit of bootMicros(): 3,600 seconds * 1,000,000.
constexpr int64_t longAbsence = 3'600'000'000;
constexpr int saleTriggerEvent = 1;
constexpr uint8_t quitDimmer = 220;
constexpr uint8_t feedbackDimmer = 200;
constexpr int64_t chipsWorthBuying = 100000;

// Tells which button of a popup was pressed. A null button matches no tag, so callbacks treat it
// as no choice.
bool hasTag(const engine::Widget* button, int tag) {
    return button && button->tag() == tag;
}

} // namespace

// Both are defined here rather than in the header, which only declares the parts' classes. The
// unique_ptr members need the complete types to destroy them.
MainMenuLayer::MainMenuLayer() = default;
MainMenuLayer::~MainMenuLayer() = default;

// Building the screen

bool MainMenuLayer::init() {
    engine::log("MainMenuLayer :: BEFORE INIT");
    if (!ZvLayer::init())
        return false;
    SaleManager::getInstance().checkAndRestartAssetDownloads();
    SaleManager::getInstance().checkAndTriggerSales(saleTriggerEvent);

    // Each part is drawn above those before it.
    addBG();
    // Comes before the bars and the quest icons, which receive it in their constructors. click()
    // later hands the presses to it.
    buttons = std::make_unique<LobbyButtons>();
    bottomBar = std::make_unique<LobbyBottomBar>(this, *buttons);
    // If the strip can't be created, scrollView stays null. The code below either checks it or
    // passes it on as it is.
    if (const auto strip = MainMenuScrollView::create()) {
        strip->addTo(this);
        scrollView = strip;
    }
    topBar = std::make_unique<LobbyTopBar>(this, *buttons);
    questIcons = std::make_unique<LobbyQuestIcons>(this, *buttons);
    profile = std::make_unique<LobbyProfile>(this);
    // Uses topBar, profile and bottomBar without checking them, so it can't move above the
    // creation of any of the three.
    updateUIElements();
    if (scrollView)
        scrollView->addGlare(this);
    pointer = std::make_unique<LobbyPointer>(this, scrollView, *profile);
    pointer->checkAndShowFUEAnimation();
    toasts = std::make_unique<LobbyToasts>();
    // Receives references to topBar and toasts, so both must exist by now. The members are
    // declared in the order of creation and destroyed in reverse, so the popups go before the
    // parts they were given.
    popups = std::make_unique<LobbyPopups>(*topBar, *toasts, scrollView);
    data = std::make_unique<LobbyData>();
    // Comes after all parts are created, since the handlers use them without null checks.
    connectSignals();

    if (FacebookHelper::Ins().isLoggedIn())
        FacebookHelper::Ins().fetchFriendList();
    GameUserPreferences& preferences = GameUserPreferences::Inst();
    // Counts how often the layer is created, not how often it's entered. Anything the parts read
    // from the preferences while they were built is still from before this visit.
    preferences.incrementNumberOfMainMenuVisits();
    preferences.checkAndSetFirstLaunchServerTimeStamp(AppConfig::Ins().getCurrentServerTimeSecs());
    preferences.setPreviousMainMenuVisitTimeToNow();
    // Needed for onKeyReleased(), which handles the back key.
    setKeysEnabled(true);
    engine::log("MainMenuLayer :: INIT COMPLETE");
    return true;
}

void MainMenuLayer::addBG() {
    const engine::Size screen = AppConfig::Ins().screenSize;
    if (const auto background = engine::Sprite::create(backgroundImage)) {
        // Scales both directions separately, so the picture fills the screen without borders but
        // may be distorted. A picture of 1000 x 500 on a screen of 2000 x 1500 is scaled by 2 and
        // 3.
        background->setScale(screen.width / background->size().width, screen.height / background->size().height);
        background->setNormalizedPosition({0.5f, 0.5f});
        addChild(background);
    }
    if (const auto particles = engine::Particles::create(
            CDNAssetManager::getInstance().replacePathWithDownloadedPath(backgroundParticles))) {
        particles->setNormalizedPosition({0.5f, 0.5f});
        Decoration::mark(particles);
        addChild(particles);
    }
}

// Entering, leaving and each frame

void MainMenuLayer::onEnter() {
    BaseSceneManager::getInst()->purgeTextures();
    AdsHelper::Ins().checkAndShowAds();
    ZvLayer::onEnter();
    // The manager now knows this layer by its address, so onExit() has to unregister it before the
    // layer can go away.
    PopupManager::getInstance()->registerListener(this);
    // A turn with no time passed, so that the popups needn't wait for the first frame.
    popups->update(0);
    pointer->checkAndShowFUEAnimation();
    topBar->startAnimations();
    bottomBar->checkAndShowSpinWheelRotationAnimation();
    updateQuestIcon();
    data->refreshFeaturesOnEntry();
    topBar->updateInboxCount();
    // Needed on each entry, because onExit() drops these connections.
    connectSignalsWhileShown();
    startUpdates();
}

void MainMenuLayer::onExit() {
    // The layer holds this node as its child and `listeners` holds it too, so both must let go of
    // it before it's freed. The check covers an exit without connections.
    if (listeners)
        listeners->removeFromParent();
    listeners = nullptr;
    PopupManager::getInstance()->unregisterListener(this);
    ZvLayer::onExit();
    stopUpdates();
}

void MainMenuLayer::update(float dt) {
    // Skips frames in which the layer isn't directly in the current scene. The count-up of the
    // chips, the toasts and the popups then stand still.
    if (parent() != BaseSceneManager::getInst()->getScene())
        return;
    topBar->update(dt);
    // Must follow the update of the top bar, which moves the shown chips. Before it, the toasts
    // would get the state of the previous frame.
    toasts->update(dt, topBar->areChipsArriving());
    popups->update(dt);
    if (data->refreshData(dt))
        updateUIElements();
}

// Leaves out what is kept up to date elsewhere: the chips and the XP bar in each frame, and the
// fame league by its balance signal.
void MainMenuLayer::updateUIElements() {
    topBar->updateGems();
    profile->update();
    bottomBar->update();
}

void MainMenuLayer::updateQuestIcon() {
    questIcons->updateQuestIcon();
    toasts->checkNotices();
}

void MainMenuLayer::click(engine::Widget* sender, engine::ETouchPhase phase) {
    buttons->click(sender, phase);
}

void MainMenuLayer::onPopupOpen(Popup*) {
    popups->onPopupOpen();
}

// Repeats much of onEnter(), since the popup may have changed gems, quests or messages. The piggy
// bank's animation is also held back while a popup is open, so it gets another chance here.
void MainMenuLayer::onPopupClose(Popup*) {
    UserQuestsDataManager::getInstance().checkAndSaveDataToFile();
    popups->onPopupClose();
    pointer->checkAndShowFUEAnimation();
    topBar->checkAndShowPiggyBankAddCurrenyAnimation();
    topBar->updateInboxCount();
    bottomBar->checkAndShowSpinWheelRotationAnimation();
    updateQuestIcon();
    updateUIElements();
}

// Signals

void MainMenuLayer::connectSignals() {
    // Only a local variable, but as a child of the layer it lives on. These handlers can therefore
    // run while the lobby is out of the scene.
    const auto holder = engine::Node::create();
    addChild(holder);
    // Capturing the local `holder` by reference works because this helper is called only within
    // this method. The handlers passed to it run later, so they capture `this` instead.
    const auto listen = [&holder](auto& signal, auto fn) {
        ZvSignalConnectionControllerNode::listen(holder, signal, std::move(fn));
    };
    listen(SignalManager::onRestServerDataChange, [this](const RestAPIDataState& state) {
        // A failed profile request is ignored, while referral rewards refresh the lobby whether or
        // not their request succeeded.
        if (state.dataType == RestAPIDataState::USER_FULL_PROFILE && !state.didErrorOccur())
            UserRestoreUIHelper::checkAndShowUserRestorePopup();
        else if (state.dataType == RestAPIDataState::REFERRAL_REWARDS)
            updateUIElements();
    });
    listen(SignalManager::onFacebookLoginResponse, [this](bool ok, const std::string&) {
        if (!ok)
            zvui::ToastUtils::show(translated("Error occurred while logging in with Facebook"));
        updateUIElements();
    });
    listen(SignalManager::handleFacebookUserInfoResponse, [this](bool, const std::string&) { updateUIElements(); });
    listen(SignalManager::OnFutureEventChanged, [this](int type) {
        if (type == FutureEventTypes::newQuests)
            updateQuestIcon();
        // Done for events of each type, whereas the quest icon depends only on new quests.
        toasts->checkNotices();
    });
    listen(SignalManager::onParsingCDNConfigJsonFile,
           [this](int type, bool ok, const std::shared_ptr<GenericFeatureConfig>& config) {
               // The signal reports other configurations too. Only an inbox configuration that was
               // parsed successfully matters here.
               if (!ok || !config || ECDNConfigType{type} != ECDNConfigType::INBOX_CONFIG)
                   return;
               topBar->updateInboxCount();
               pointer->checkAndShowFUEAnimation();
           });
}

void MainMenuLayer::connectSignalsWhileShown() {
    listeners = engine::Node::create();
    addChild(listeners);
    const auto listen = [this](auto& signal, auto fn) {
        ZvSignalConnectionControllerNode::listen(listeners, signal, std::move(fn));
    };
    const auto refresh = [this] { updateUIElements(); };
    listen(SignalManager::currencyBalanceChangedSignal,
           [this](ECurrency currency, int64_t before, int64_t after, int, int level, ECurrencySource source, int64_t) {
               // Passes the change with its sign: a balance that goes from 1,000 to 600 gives
               // -400.
               onBalanceChanged(currency, after - before, after, level, source);
           });
    listen(SignalManager::onFacebookLogin, [this] {
        updateUIElements();
        FacebookHelper::Ins().fetchFriendList();
        // The reward waits if the lobby's popups are busy, but the check for a user to restore
        // below runs in either case.
        if (!popups->isBusy())
            FacebookLoginPromotionHelper::getInstance().checkAndShowRewardPopup();
        UserRestoreUIHelper::checkAndShowUserRestorePopup();
    });
    listen(SignalManager::onFacebookLogout, refresh);
    listen(SignalManager::onProfilePicChanged, refresh);
    listen(SignalManager::onNameChanged, refresh);
    listen(SignalManager::onVIPMembershipGained, [] { VIPMemberShipCongratulationPopup::show(); });
    listen(SignalManager::applicationDidEnterBackground, [this] { leftAt = engine::clock().bootMicros(); });
    listen(SignalManager::applicationWillEnterForeground, [this] {
        // Done on each return to the app, however short the absence was. comeBack() then decides
        // whether the lobby must be created again.
        data->refreshFriendRequests();
        comeBack();
    });
}

void MainMenuLayer::comeBack() {
    // Resets the time while reading it, so each absence is counted once. Without a recorded
    // departure the value is -1, and the method returns.
    const int64_t left = std::exchange(leftAt, -1);
    // Leaving at 5,000,000,000 and returning at 8,000,000,000 is an absence of 3,000 seconds,
    // below the limit of 3,600, so the lobby stays. Exactly one hour is enough to replace it.
    if (left < 0 || engine::clock().bootMicros() - left < longAbsence)
        return;
    // Open no more popups here. The lobby is about to be created again, and the new one opens those that are still
    // needed.
    popups->stop();
    // The callback may run much later, so it captures nothing and doesn't depend on this layer.
    PopupManager::getInstance()->whenNoneIsOpen([] {
        BaseSceneManager::getInst()->changeScene(SceneEnum::MAIN_MENU);
        return true;
    });
}

// Reacts to a change that the wallet has already made. `delta` is negative when something was
// spent.
void MainMenuLayer::onBalanceChanged(ECurrency currency, int64_t delta, int64_t after, int level,
                                     ECurrencySource source) {
    engine::log("MainMenuLayer::currencyBalanceChangedSignal for %s/ %d", ECurrency_toString(currency).c_str(),
                static_cast<int>(source));
    switch (currency) {
    // Doesn't set the chip label, which counts up to the new balance in update().
    case ECurrency::COIN:
        if (source == ECurrencySource::SALE_INAPP)
            engine::log("MainMenuLayer::currencyBalanceChangedSignal for SALE_INAPP");
        // The daily bonus is collected in a popup, so its chips fly above everything else.
        topBar->flyChipsFrom(bottomBar->iconOf(source), source == ECurrencySource::DAILY_BONUS ? this : nullptr);
        // Gets the change rather than the balance, together with its source.
        toasts->tellChips(delta, source);
        if (source == ECurrencySource::SECRET_GIFT && popups->hasRoomForOffers())
            RateAppInternalPopup::checkAndPromptRateApp();
        updateUIElements();
        break;
    case ECurrency::XP:
        // Uses the amount and level that came with the signal instead of asking the wallet again.
        topBar->showXP(after, level);
        // Enough XP unlocks the world tour, which then needs its pictures.
        SagaMapManager::getInstance().checkAndDownloadAllAssets();
        if (scrollView)
            scrollView->checkDataAndRefreshUI(false);
        LobbyToasts::tellXP(delta);
        break;
    case ECurrency::GEMS:
        // Leaves the whole case, so the gem label isn't refreshed here either. It follows with the
        // next updateUIElements(), for example when a popup closes.
        if (LobbyToasts::areGemsShownElsewhere(source))
            break;
        toasts->tellGems(delta, source);
        updateUIElements();
        break;
    case ECurrency::FAMEPOINTS:
        // Takes no arguments, because the top bar derives the league from the balance in the
        // wallet.
        topBar->updateFameUI();
        break;
    default:
        break;
    }
}

// Quitting

void MainMenuLayer::onKeyReleased(int key, engine::KeyEvent* event) {
    if (key != engine::backKey)
        return;
    // Marks the key press as handled, so that it isn't passed on to other listeners.
    event->stop();
    const auto popup = GenericTwoButtonPopupV2::show({.title = "Quit?",
                                                      .text = "Do you want to quit the game?",
                                                      .left = "YES",
                                                      .right = "NO",
                                                      .picture = "leave.png"},
                                                     [](const engine::Widget* button) {
                                                         // Only YES, the left button, quits. NO and a null
                                                         // button change nothing.
                                                         if (hasTag(button, zvui::PopupButton::LEFT))
                                                             PlatformUtilities::quitGame();
                                                     });
    // The popup may be null if it couldn't be shown, and then there's nothing to dim.
    if (popup)
        popup->setBGLayerOpacity(quitDimmer);
}

// Other popups

void MainMenuLayer::showLowMoneyPopup() {
    if (const auto popup = InsufficientFundToJoinPopup::show(0, chipsWorthBuying))
        popup->setDescription(translated("Would you like to buy some chips?"));
}

void MainMenuLayer::checkAndShowFeedbackForm() {
    FeedbackFormManager& feedback = FeedbackFormManager::getInstance();
    // Asks only in this edition, and only while the manager still wants an answer.
    if (!isTeenPattiEdition() || !feedback.needFeedbackFromUser())
        return;
    if (const auto popup =
            GenericTwoButtonPopupV2::showSceneFile("csd_resources/FeedbackFormPopup.csb", "Answer Now")) {
        popup->setBGLayerOpacity(feedbackDimmer);
        // The callback runs after this method has returned. It may keep the reference, since that
        // refers to the singleton and not to a local object.
        popup->setClaimCallbackType2([&feedback](const engine::Widget* button) {
            if (hasTag(button, zvui::PopupButton::CENTER))
                feedback.openForm();
        });
    }
    feedback.onInternalPopupOpen();
}

void MainMenuLayer::onEntryBonusPopupClick(engine::Widget* button) {
    if (!hasTag(button, zvui::PopupButton::CENTER))
        return;
    // Checks that the bonus is due and marks it as given in the same step, so no other code can
    // run in between and find it still due. The result tells whether there was a bonus to take.
    const auto takeBonus = [] {
        EntryBonusManager& bonus = EntryBonusManager::getInstance();
        if (!bonus.shouldGiveEntryBonus())
            return false;
        bonus.onEntryBonusGiven();
        return true;
    };
    GenericPrizeClaimHelper::claimOnce(takeBonus,
                                       {GenericPrize::of(ECurrency::COIN, AppConfig::Ins().entryBonusAmount)},
                                       ECurrencySource::ENTRY_BONUS);
}

void MainMenuLayer::gemInfoPopupCallback(engine::Widget* button) {
    // Only the left button leads to the shop, which then scrolls to its gems.
    if (!hasTag(button, zvui::PopupButton::LEFT))
        return;
    if (const auto shop = PurchasePopup2::show())
        shop->scrollToGems();
}

void MainMenuLayer::onPurchaseSuccess() {
    // Enough for the profile alone. New chips reach the top bar by polling, and new gems through
    // the balance signal.
    profile->update();
}
