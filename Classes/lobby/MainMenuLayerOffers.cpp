/*
 * Chooses which popups the lobby opens by itself and when, and handles the taps in several of
 * them. makeOffers lists the checks with their timers and their right to interrupt; offerPopups
 * goes through that list in each frame and calls the checks that are due. The checks here test
 * their own conditions and return quietly if these don't hold, so they can be called again and
 * again. Two members link the steps: popupsOpened limits the optional popups, and entryBonusDay
 * records that the entry bonus was offered in this visit.
 */
#include "Classes/lobby/MainMenuLayer.h"

#include "Classes/lobby/MainMenuScrollView.h"
#include "Classes/lobby/TableLocationPromotionHelper.h"
#include "Classes/platform/CrossPromoManager.h"
#include "Classes/platform/CrossPromoUIHelper.h"
#include "Classes/platform/FacebookHelper.h"
#include "Classes/platform/FacebookLoginPromotionHelper.h"
#include "Classes/platform/PlayAgeSignalUIHelper.h"
#include "Classes/platform/RateAppInternalPopup.h"
#include "Classes/platform/UserRestoreUIHelper.h"
#include "Classes/rewards/DailyBonusData.h"
#include "Classes/rewards/DailyBonusPopup.h"
#include "Classes/rewards/EntryBonusManager.h"
#include "Classes/rewards/EntryBonusManagerV2.h"
#include "Classes/rewards/EntryBonusPopupHelper.h"
#include "Classes/rewards/FestiveBonusManager.h"
#include "Classes/ring_feature/SitNGoAndChaadarCollectableDataManager.h"
#include "Classes/social/ClientRankingsManagerV2.h"
#include "Classes/social/EditUserNamePopupV2.h"
#include "Classes/social/RankingRewardPopupHelper.h"
#include "Classes/store/InAppItemV2.h"
#include "Classes/store/InAppItemsManagerV2.h"
#include "Classes/store/InsufficientFundToJoinPopup.h"
#include "Classes/store/PurchaseHelper.h"
#include "Classes/store/PurchasePopup2.h"
#include "Classes/ui/Destinations.h"
#include "Classes/ui/ProfilePicSprite.h"
#include "Classes/ui/popups/GameSpecificPopupIDConverter.h"
#include "Classes/world_tour/SagaMapManager.h"
#include "app_core/account/EScoreDurationType.h"
#include "app_core/account/EScoreType.h"
#include "app_core/account/UserDataRestoreManager.h"
#include "app_core/account/UserDetailManager.h"
#include "app_core/events/FutureEventKeys.h"
#include "app_core/events/FutureEventTypes.h"
#include "app_core/events/FutureEventsManager.h"
#include "app_core/events/GameClock.h"
#include "app_core/events/SignalManager.h"
#include "app_core/settings/AppConfig.h"
#include "app_core/settings/Editions.h"
#include "app_core/settings/FeedbackFormManager.h"
#include "app_core/settings/GameUserPreferences.h"
#include "app_core/settings/SessionVariables.h"
#include "app_core/text/LocalizationManager.h"
#include "app_core/text/Utils.h"
#include "app_core/ui_core/GameSoundManager.h"
#include "app_core/ui_core/PopupID.h"
#include "app_core/ui_core/PopupManager.h"
#include "app_core/ui_core/ZvUI.h"
#include "app_core/wallet/GenericPrizeClaimHelper.h"
#include "app_core/wallet/UserCurrencyManager.h"
#include "engine/store/Store.h"
#include "zvui/GenericTwoButtonPopupV2.h"
#include "zvui/PopupButton.h"

using namespace GameUserPreferencesKeys;
using zvui::GenericTwoButtonPopupV2;

namespace {

constexpr const char* bonusSound = "sounds/positive2.mp3";

constexpr size_t longestNameInIntro = 20;

// Period for popups that are checked only once in each visit to the lobby.
constexpr float never = std::numeric_limits<float>::infinity();

// After this many popups in one visit, no more optional ones are opened.
constexpr int mostPopups = 4;

// Minimum seconds between two promotions for Blackjack. Used if the configuration has no value.
constexpr int64_t blackjackPromotionPause = 172800;

constexpr int64_t chipsWorthBuying = 100000;
constexpr uint8_t feedbackDimmer = 200;

// A null button counts as no match, so the popup callbacks below can pass on what they get without
// a test of their own.
bool hasTag(const engine::Widget* button, int tag) {
    return button && button->tag() == tag;
}

// Calls `fn` for each leaderboard that may have a result for the player: those for all tournaments, if the player has
// taken part, and those of events. `fn` gets the leaderboard's name, and its key as RankingRewardPopupHelper expects
// it.
void forEachAwaitedRanking(const std::function<void(const LeaderboardKey&, const std::string& name)>& fn) {
    // A general board is reported only if its awaited index is positive, so the others cause no
    // refresh and no popup. The empty name tells the callers that no event stands behind the
    // board.
    for (const EGameId game : {EGameId::SITNGO, EGameId::CHAADAR})
        if (const LeaderboardKey board{.gameId = game}; ClientRankingsManagerV2::getAwaitedIndex(board) > 0)
            fn(ClientRankingsManagerV2::toBeTold(board), "");
    for (const auto& event : FutureEventsManager::getInstance().getFutureEventsByType(FutureEventTypes::sitNGoEvent)) {
        // A missing buy-in becomes 0, and the event is then skipped below, because the buy-in is
        // part of the key that identifies its leaderboard.
        const int64_t buyIn = event->getIntegerFromMap(FutureEventKeys::BUY_IN_AMOUNT, 0);
        // The fallback takes its string form, so that a missing duration and a stored one go
        // through the same conversion. An event without a duration counts as daily.
        const std::string daily = EScoreDurationType_toString(EScoreDurationType::DAILY);
        const auto period =
            EScoreDurationType_fromString(event->getStringFromMap(FutureEventKeys::SCORE_DURATION_TYPE, daily));
        if (buyIn != 0)
            fn(ClientRankingsManagerV2::toBeTold({EGameId::SITNGO, buyIn, EScoreType::POINTS, period, 0}),
               event->getStringFromMap(FutureEventKeys::LEADERBOARD_NAME, ""));
    }
}

} // namespace

// The order matters, because an open popup delays those after it.
std::vector<MainMenuLayer::Offer> MainMenuLayer::makeOffers() {
    using enum ETurn;
    constexpr float eachFrame = 0;
    // Wraps a function that doesn't need the layer, so that it fits the same field as the member
    // functions. The check is captured by value, because the entry outlives this call.
    const auto by = [](auto check) { return [check](MainMenuLayer*) { check(); }; };
    // An entry holds the seconds until its first check and those between later checks, then its
    // turn, then the function to call. {0.5F, 2.5F} means a first look after half a second and
    // further ones 2.5 seconds apart. If two NEXT entries wait for the same popup to close, the
    // one higher up is called first.
    return {
        // Popups that pay the player, need an answer or report a loss.
        {{0, never}, AT_ONCE, by([] { PlayAgeSignalUIHelper::getInstance().checkAndShowGameBlockPopup(); })},
        {{0, never}, NEXT, &MainMenuLayer::showSitngoStreakEventProgressResetPopup},
        {{0, 3}, AT_ONCE, &MainMenuLayer::checkAndShowGDPRPopupForIOS},
        {{0, never}, AT_ONCE, by(&EditUserNamePopupV2::checkAndShowForTheFirstTime)},
        {{0, eachFrame}, AT_ONCE, &MainMenuLayer::checkAndShowFameSeasonEndOrLevelUp},
        // These two functions wait until no other popup is open, so they can be called at any time.
        {{0, never}, AT_ONCE, by([] { CrossPromoManager::getInstance().checkAndShowPrizePopup(); })},
        {{0, never}, AT_ONCE, &MainMenuLayer::checkAndShowUserRestorePopup},
        {{0, 5}, NEXT, &MainMenuLayer::checkAndShowCrossPromoRewardPopup},
        {{0.5F, 2.5F}, NEXT, &MainMenuLayer::checkAndShowFacebookRewardPopup},
        {{1, 10}, NEXT, &MainMenuLayer::checkAndShowReferralRewardPopup},
        {{1, 4}, NEXT, &MainMenuLayer::checkAndShowXPLevelUpRewardPopup},
        {{1, eachFrame}, NEXT, &MainMenuLayer::checkAndShowDailyBonusPopup},
        {{1, 1}, NEXT, &MainMenuLayer::checkAndShowEntryBonusV2},
        {{1, 5}, NEXT, &MainMenuLayer::checkAndShowSitngoEventLeaderboardReward},
        {{1, 1}, NEXT, by(&MainMenuLayer::checkAndShowFullDevicePopup)},
        {{2, never}, NEXT, &MainMenuLayer::checkAndAskForNotificationPermissionOnEnter},
        {{0, eachFrame}, NEXT, &MainMenuLayer::checkAndGiveFestiveBonus},

        // Popups that want something from the player come last.
        {{2, never}, IF_ROOM, by([] { FacebookLoginPromotionHelper::getInstance().checkAndShowLoginPopup(); })},
        {{2, never}, IF_ROOM, by([] { CrossPromoUIHelper::getInstance().checkAndShowCrossPromoPopup(); })},
        {{2, never}, IF_ROOM, by(&RateAppInternalPopup::checkAndPromptRateApp)},
        {{2, never}, IF_ROOM, &MainMenuLayer::checkAndShowSagaMapIntroPopup},
        {{2, never}, IF_ROOM, &MainMenuLayer::checkAndShowBlackJackPromotionPopup},
        {{2, 1}, IF_ROOM, &MainMenuLayer::checkAndShowTableLocationPromotion},
        {{3.1F, 1}, IF_ROOM, &MainMenuLayer::checkAndShowSalePopup},
        {{2, 3}, IF_ROOM, &MainMenuLayer::checkAndShowPurchaseVIPPopup},
        {{2, 3}, IF_ROOM, &MainMenuLayer::checkAndShowWhatsNewPopupV2},
        {{4, 10}, IF_ROOM, &MainMenuLayer::checkAndShowPiggyBankFullPopup},
        {{2, 1}, IF_ROOM, &MainMenuLayer::checkAndPromptRating},
    };
}

// An entry passes two gates: its timer, then its turn. AT_ONCE entries are called even while the
// lobby is busy, NEXT ones as soon as it's free, and IF_ROOM ones if it's free and
// hasRoomForOffers agrees. isBusy is asked anew for each entry that has to wait its turn, so a
// popup opened early in the loop can hold back later entries in the same frame.
void MainMenuLayer::offerPopups(float dt) {
    for (Offer& offer : offers) {
        // This comes before the test for a busy lobby, so that the timers go on running while a
        // popup is shown.
        if (!offer.look.passed(dt))
            continue;
        // An IF_ROOM entry with a regular period isn't hurried: if the {4, 10} entry is due after
        // 4 seconds and the lobby is busy, it comes up again about 10 seconds later. A NEXT entry
        // in its place would be looked at in each frame until the lobby is free.
        if (offer.turn != ETurn::AT_ONCE && isBusy()) {
            // Check again in the next frame, because the next regular check may be far away, or there may be none.
            if (offer.turn == ETurn::NEXT || offer.look.period == never)
                offer.look.left = 0;
        } else if (offer.turn != ETurn::IF_ROOM || hasRoomForOffers()) {
            // An entry refused for lack of room keeps its normal timer. One with a regular period
            // gets another chance later, but one with the period never is dropped for this visit.
            offer.checkAndShow(this);
        }
    }
}

bool MainMenuLayer::hasRoomForOffers() const {
    // Leave room for these two bonuses, which may come later. The entry bonus waits for the server, and the festive
    // bonus until the player has been here for a while.
    const bool entryBonusComes = entryBonusDay < 0 && EntryBonusPopupHelper::mayComeLater();
    // Once festiveBonusChecked is set, no place is kept for this bonus, so an optional popup may
    // take it.
    const bool festiveBonusComes = !festiveBonusChecked && FestiveBonusManager::getInstance().shouldGiveBonus();
    // With two popups opened and both bonuses to come, the sum is 2 + 1 + 1 = 4, which isn't below
    // 4, so optional popups stop. If only one of the bonuses can still come, the sum is 3 and one
    // more popup may open.
    return popupsOpened + (entryBonusComes ? 1 : 0) + (festiveBonusComes ? 1 : 0) < mostPopups;
}

void MainMenuLayer::checkAndShowUserRestorePopup() {
    UserRestoreUIHelper& restore = UserRestoreUIHelper::getInstance();
    GameUserPreferences& preferences = GameUserPreferences::Inst();
    // The decision is read from the preferences, so a player who has made it isn't asked again in
    // later sessions.
    if (UserDetailManager::localUserId() <= 0 || preferences.didClearData() || !FacebookHelper::Ins().isLoggedIn() ||
        preferences.getBoolForKey(DID_TAKE_DECISION_ON_USER_DATA_RESTORE, false))
        return;
    UserDataRestoreManager::getInstance().checkAndFetchAllConnectedAccountsInfo();
    restore.checkAndShowUserRestoreSelectionPopup();
}

void MainMenuLayer::checkAndShowFullDevicePopup() {
    // This is a reference, so the assignment below writes to the session's flag, and the message
    // isn't repeated when the player comes back to the lobby.
    bool& told = SessionVariables::getInstance().fullDeviceTold;
    // The flag takes the result of show. If the popup couldn't be created it stays false, and the
    // check a second later tries again.
    if (!told && engine::store().wasRefused())
        told =
            GenericTwoButtonPopupV2::show({.title = "Device Full",
                                           .text = "Your device has no room left. What you win or buy now may be lost.",
                                           .note = "Delete something, and all is kept again."}) != nullptr;
}

// Goes through the same boards as checkAndShowSitngoEventLeaderboardReward, so that the data
// refreshed here belongs to the results shown there. Change the choice of boards in
// forEachAwaitedRanking, to keep the two in step.
void MainMenuLayer::refreshClientRankingInfoForSitngoEvent() {
    forEachAwaitedRanking([](const LeaderboardKey& board, const std::string&) {
        ClientRankingsManagerV2::getInstance().refreshDataIfNeeded(board);
    });
}

void MainMenuLayer::checkAndShowSitngoEventLeaderboardReward() {
    // Only one result is shown at a time.
    forEachAwaitedRanking([](const LeaderboardKey& board, const std::string& name) {
        // General boards have an empty name and get an empty text. For events, the sentence and
        // the name are translated separately and then joined: "Gold Cup" gives "Gold Cup SIT-N-GO
        // LEADERBOARD RESULTS" if neither has a translation.
        RankingRewardPopupHelper::getInstance().checkandShowRankingRewardPopup(
            board, name.empty()
                       ? ""
                       : Utils::fillPlaceholders(
                             LocalizationManager::getInstance().getTranslationFor("%s SIT-N-GO LEADERBOARD RESULTS"),
                             {LocalizationManager::getInstance().getTranslationFor(name)}));
    });
}

void MainMenuLayer::showSitngoStreakEventProgressResetPopup() {
    // makeOffers gives this check the turn NEXT, so the call waits until the lobby is free and a
    // true result can be followed by its message at once.
    if (SitNGoAndChaadarCollectableDataManager::getInstance().checkAndResetSitngoStreakEventProgress())
        GenericTwoButtonPopupV2::show({.title = "Event Streak Reset!",
                                       .text = "Your crown progress was reset for leaving\nthe game room early."});
}

void MainMenuLayer::checkAndShowBlackJackPromotionPopup() {
    const AppConfig& config = AppConfig::Ins();
    GameUserPreferences& preferences = GameUserPreferences::Inst();
    const int64_t firstLaunch = preferences.getFirstLaunchServerTimeStamp();
    // Without the first launch or the server's time the pause below can't be measured, so the
    // promotion has to wait for a later visit.
    if (isTeenPattiEdition() || firstLaunch < 0 || !GameClock::isServerTimeKnown())
        return;
    // Configured values below 1 count as missing. The fallback is 172800 / 86400 = 2 days.
    const int64_t pause =
        config.blackjack_promo_popup_interval >= 1 ? config.blackjack_promo_popup_interval : blackjackPromotionPause;
    // -1 stands for no recorded moment, and the first launch then takes its place, so new players
    // aren't shown the promotion right away. With the fallback pause, a first launch 100000
    // seconds ago is too recent, while one 200000 seconds ago lets the popup open.
    const int64_t last = GameClock::getMoment(BLACKJACK_LAST_INTERACTION_TIME);
    if (GameClock::secondsSince(last == -1 ? firstLaunch : last) <= pause)
        return;
    GameClock::setMomentToNow(BLACKJACK_LAST_INTERACTION_TIME);
    const auto popup = GenericTwoButtonPopupV2::show("csd_resources/blackjack_promotion_popup.csb", "",
                                                     "BLACK JACK PROMOTION", "", "");
    if (!popup)
        return;
    popup->setPopupMode(GenericTwoButtonPopupV2::MODE::MODE_CENTER_BUTTON);
    popup->setCenterButtonText("Give it a Shot!");
    popup->setClaimCallbackType2([](engine::Widget* button) {
        if (hasTag(button, zvui::PopupButton::CENTER))
            Destinations::open(EDestination::BLACKJACK);
    });
}

void MainMenuLayer::checkAndAutoShowDailyBonus(bool force) {
    // `force` skips the test of today's bonus, so the popup can be opened even if there is nothing
    // to collect.
    if (DailyBonusData::getIns().getTodaysBonus().second <= 0 && !force)
        return;
    // Stored even if it's null, so that the member doesn't go on pointing to an earlier popup.
    dailyBonusPopup = DailyBonusPopup::show();
    if (dailyBonusPopup)
        dailyBonusPopup->setClaimCallback([this] { claimDailyBonus(); });
}

void MainMenuLayer::checkAndShowSagaMapIntroPopup() {
    const SagaMapManager& worldTour = SagaMapManager::getInstance();
    GameUserPreferences& preferences = GameUserPreferences::Inst();
    // Either of the two preferences is enough to count the introduction as seen.
    if (!worldTour.isBasePackageAssetDownloaded(true) || !worldTour.shouldShowTileOnDashboard() ||
        preferences.getNumberOfTimesSagamapPopupSeen() != 0 || preferences.getHasSeenSagaMapIntro())
        return;
    const auto popup =
        GenericTwoButtonPopupV2::showTextOnlyPopup(worldTour.getPathForIntroPopupCSB(), PopupIDs::SAGA_MAP_INTRO_POPUP);
    if (!popup)
        return;
    // Marked after the popup exists, so a failed attempt doesn't use up the single showing. The
    // next visit tries again, since this entry has the period never.
    preferences.setHasSeenSagaMapIntro();
    popup->setPopupMode(GenericTwoButtonPopupV2::MODE::MODE_CENTER_BUTTON);
    popup->setText(Utils::truncateStringToMaxLength(UserDetailManager::inst()->getName(), longestNameInIntro, false),
                   0);
    popup->closeOnBackgroundTouch = false;
    // Show the tile, so that players recognise it in the lobby.
    if (engine::Node* holder = ZvUI::findOptional(popup, "tile_place"))
        if (const auto tile = scrollView ? scrollView->pictureOf(EMainMenuCenterButtonType::SAGAMAP) : nullptr)
            holder->addChild(tile);
    SignalManager::analytics_logPopupOpen(
        GameSpecificPopupIDConverter::getInstance()->convertToString(PopupIDs::SAGA_MAP_INTRO_POPUP), "");
}

void MainMenuLayer::checkAndShowEntryBonusV2() {
    // entryBonusDay is negative until the bonus has been offered in this visit. While
    // shouldShowPopup says no it stays so, and the check a second later asks again.
    if (entryBonusDay >= 0 || !EntryBonusPopupHelper::shouldShowPopup())
        return;
    // Set before the popup is created. An index of 0 or more ends the checks for this visit, even
    // if no popup appears, and hasRoomForOffers stops keeping a place for the bonus.
    entryBonusDay = EntryBonusManagerV2::getInstance().getNextBonusIndex();
    if (const auto popup = EntryBonusPopupHelper::showPopup(entryBonusDay))
        popup->setButtonCallback(this, &MainMenuLayer::onEntryBonusV2PopupClick);
}

void MainMenuLayer::onEntryBonusV2PopupClick(engine::Widget* button) {
    const int64_t amount = EntryBonusManagerV2::getInstance().getBonusAmountForIndex(entryBonusDay);
    // Has its own copy of the day, so it doesn't depend on the layer. The day is tested and marked
    // together, so one that has stopped being claimable while the popup was open is refused.
    const auto takeDay = [day = entryBonusDay] {
        EntryBonusManagerV2& bonus = EntryBonusManagerV2::getInstance();
        if (!bonus.isBonusClaimable(day))
            return false;
        bonus.onBonusClaimed(day);
        return true;
    };
    // The order matters: claimOnce gets the function that marks the day as claimed, so the button
    // and the amount must be tested first. Another button or an amount of 0 leaves the day
    // unclaimed.
    if (!hasTag(button, zvui::PopupButton::CENTER) || amount <= 0 ||
        !GenericPrizeClaimHelper::claimOnce(takeDay, {GenericPrize::of(ECurrency::COIN, amount)},
                                            ECurrencySource::ENTRY_BONUS_V2))
        return;
    // Ask for a rating soon, while the player is happy about the bonus. The timer runs if it's positive.
    ratePromptTimer = 0.01F;
    GameSoundManager::getInstance().playEffect(bonusSound);
}

void MainMenuLayer::checkAndShowTableLocationPromotion() {
    const auto popup = isTeenPattiEdition() && TableLocationPromotionHelper::shouldShowPopup()
                           ? TableLocationPromotionHelper::showPopup()
                           : nullptr;
    if (!popup)
        return;
    popup->setButtonCallback(this, &MainMenuLayer::onTableLocationPromotionPopupClick);
    // Reported only for a popup that was created, so a failed attempt doesn't count as shown.
    TableLocationPromotionHelper::onPopupShown();
}

void MainMenuLayer::onTableLocationPromotionPopupClick(engine::Widget* button) {
    // The product is looked up at the time of the tap. If no item has this id, the pointer is null
    // and no payment starts.
    const InAppItemV2* item =
        hasTag(button, zvui::PopupButton::CENTER)
            ? InAppItemsManagerV2::getInstance().getItemWithId(TableLocationPromotionHelper::getInappProductID())
            : nullptr;
    if (item)
        PurchaseHelper::getInstance().payForProductId(item->getProductId(), item->getValidatedByServer());
}

// Other popups

void MainMenuLayer::showLowMoneyPopup() {
    if (const auto popup = InsufficientFundToJoinPopup::show(0, chipsWorthBuying))
        popup->setDescription(
            LocalizationManager::getInstance().getTranslationFor("Would you like to buy some chips?"));
}

void MainMenuLayer::checkAndShowFeedbackForm() {
    FeedbackFormManager& feedback = FeedbackFormManager::getInstance();
    if (!isTeenPattiEdition() || !feedback.needFeedbackFromUser())
        return;
    if (const auto popup =
            GenericTwoButtonPopupV2::showSceneFile("csd_resources/FeedbackFormPopup.csb", "Answer Now")) {
        popup->setBGLayerOpacity(feedbackDimmer);
        // `feedback` refers to the manager itself and not to a local copy, so the lambda can use
        // it after this function has returned.
        popup->setClaimCallbackType2([&feedback](engine::Widget* button) {
            if (hasTag(button, zvui::PopupButton::CENTER))
                feedback.openForm();
        });
    }
    feedback.onInternalPopupOpen();
}

void MainMenuLayer::onEntryBonusPopupClick(engine::Widget* button) {
    if (!hasTag(button, zvui::PopupButton::CENTER))
        return;
    // The condition is tested again at the tap, because the popup may have been open for a while.
    // True means that the bonus has just been marked as given, false that there is none to give.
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
    // Unlike the other callbacks here, this one acts on the left button.
    if (!hasTag(button, zvui::PopupButton::LEFT))
        return;
    if (const auto shop = PurchasePopup2::show())
        shop->scrollToGems();
}

void MainMenuLayer::onPurchaseSuccess() {
    // The balance is read here and not passed in, so the purchase must be credited before this is
    // called.
    if (profilePicture)
        profilePicture->setMoneyInHand(UserCurrencyManager::getInstance().getUserBalance(ECurrency::COIN));
}
