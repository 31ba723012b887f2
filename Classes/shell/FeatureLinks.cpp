/*
 * Connects features with the places that open or query them. linkFeatures() fills the table of
 * destinations, then the list of free gifts, and finally sets single function pointers for leaving
 * a table, leaderboards and purchase bonuses. Linking only stores functions; they run later, when
 * something calls them, and so work with the state of that moment. The functions for gifts share
 * one convention: 0 means that the gift is ready, a positive number is a waiting time, and -1
 * means that there is nothing to wait for.
 */
#include "Classes/shell/FeatureLinks.h"

#include "Classes/buy_in/WayToTable.h"
#include "Classes/lobby/GameVariationSelectionPopup.h"
#include "Classes/lobby/MainMenuScrollTile.h"
#include "Classes/meta_game/MetaGameSystemManager.h"
#include "Classes/meta_game/MetaGameSystemUIHelper.h"
#include "Classes/quests/BattlePassDataManager.h"
#include "Classes/quests/Quest.h"
#include "Classes/quests/QuestDataManager.h"
#include "Classes/quests/UserQuest.h"
#include "Classes/quests/UserQuestsDataManager.h"
#include "Classes/rewards/DailyBonusData.h"
#include "Classes/rewards/DailyBonusPopup.h"
#include "Classes/rewards/InboxFeatureDataManager.h"
#include "Classes/rewards/SecretGiftData.h"
#include "Classes/rewards/SpinWheelPopup.h"
#include "Classes/rewards/SpinWheelPopupV3.h"
#include "Classes/rewards/SpinWheelRules.h"
#include "Classes/ring_feature/SitNGoAndChaadarSelectionPopupHelper.h"
#include "Classes/ring_feature/SitNGoAndChaadarUIHelper.h"
#include "Classes/ring_feature/SitNGoEventDataManager.h"
#include "Classes/social/EditUserNamePopupV2.h"
#include "Classes/social/FacebookInvitePopup.h"
#include "Classes/social/ProfilePicSelectionPopup.h"
#include "Classes/social/RankingPanelController.h"
#include "Classes/social/ReferralMainPopup.h"
#include "Classes/social/ReferralPopupHelper.h"
#include "Classes/social/SocialPopupMain.h"
#include "Classes/social/SocialUserInfoPopupV2.h"
#include "Classes/store/PurchaseBonus.h"
#include "Classes/store/ShopMainPopup.h"
#include "Classes/table/InGameSettingsPopup.h"
#include "Classes/ui/Destinations.h"
#include "Classes/ui/FreeGifts.h"
#include "Classes/ui/TilePictures.h"
#include "Classes/world_tour/FameSystemController.h"
#include "Classes/world_tour/FameSystemUIHelper.h"
#include "Classes/world_tour/SagaMapManager.h"
#include "Classes/world_tour/WorldTourPopup.h"
#include "app_core/account/ReferralDataManager.h"
#include "app_core/account/UserDetailManager.h"
#include "app_core/content/CDNCentralConfigManager.h"
#include "app_core/events/GameClock.h"
#include "app_core/events/SignalManager.h"
#include "app_core/http/RestAPIDataState.h"
#include "app_core/settings/AppConfig.h"
#include "app_core/settings/GameUserPreferences.h"
#include "app_core/ui_core/BaseSceneManager.h"
#include "app_core/ui_core/ZvUI.h"
#include "app_core/wallet/CurrencyGenerator.h"
#include "app_core/wallet/EBattlePassLevelBenefits.h"
#include "app_core/wallet/UserCurrencyManager.h"
#include "engine/widgets/ScrollView.h"
#include "zvui/GenericTwoButtonPopupV2.h"

using enum EDestination;

namespace {

constexpr const char* miniGameMusic = "sounds/poker_quiz_bg_music.mp3";
constexpr uint8_t profileDimmer = 220;
constexpr float trophiesScrollSeconds = 1.5f;

// The choices are template parameters, so that each combination becomes a function without
// arguments, which is what the table of destinations stores. The same holds for chooseTournament()
// and openShop().
template <EGameId game, EConnectionMode mode, EGameVariation variation = EGameVariation::NONE>
void openTable() {
    // Noted in both blackjack modes and before the buy-in popup, so it counts even if the player
    // then doesn't join a table.
    if (game == EGameId::BLACKJACK)
        GameClock::setMomentToNow(GameUserPreferencesKeys::BLACKJACK_LAST_INTERACTION_TIME);
    // Must come before the popup, so that the new choice doesn't start with the context of an
    // earlier connection.
    BaseSceneManager::getInst()->clearConnectionContext();
    MainMenuScrollTile::checkBalanceAndShowBuyInPopup(game, variation, mode, nullptr, nullptr, 0);
    // An offline table doesn't use the internet connection, so it's free for downloads.
    if (mode == EConnectionMode::OFFLINE)
        SignalManager::onAssetDownloadApportunity();
}

template <EGameId game>
void chooseTournament() {
    SitNGoAndChaadarSelectionPopupHelper::showSelectionPopup(game);
}

template <ShopMainPopup::EShopMainPopupTab tab>
void openShop() {
    ShopMainPopup::showTab(tab);
}

bool isWorldTourOn() {
    return SagaMapManager::getInstance().shouldShowTileOnDashboard();
}

bool isTournamentEventOn() {
    return SitNGoEventDataManager::getInstance().shouldShowTileOnDashboard();
}

// This is more than a query: it also passes the awaited trophy picture to refreshTilesOnceThere(),
// even if the game is off. Keep that in mind before calling it more often or skipping a call.
bool isMiniGameOn() {
    const MetaGameSystemManager& event = MetaGameSystemManager::getInstance();
    const bool isOn = event.shouldShowTileOnDashboard();
    refreshTilesOnceThere(event.getAwaitedTrophyImage());
    return isOn;
}

// The music is requested right after the popup, without checking whether the popup opened.
void openMiniGame() {
    MetaGameSystemUIHelper::getInstance().showMiniGameBuyInPopup(false);
    BaseSceneManager::getInst()->checkAndPlayBGMusic(true, miniGameMusic);
}

void openDailyBonus() {
    // The callback holds a plain pointer on purpose. A counted reference, stored in the popup's
    // own callback, would keep the popup alive. The pointer is valid as long as only the popup
    // runs the callback.
    if (const auto popup = DailyBonusPopup::show())
        popup->setClaimCallback([bonus = popup.get()] { giveDailyBonus(*bonus); });
}

// Opens the local player's profile and scrolls it to the trophies. If the profile can't be shown,
// nothing else happens. If only the scroll view is missing, the profile stays open where it is.
void openOwnTrophies() {
    const auto profile =
        SocialUserInfoPopupV2::show(EUserProfilePopupType::SELF, UserDetailManager::localUserId(), nullptr, nullptr);
    if (!profile)
        return;
    profile->setBGLayerOpacity(profileDimmer);
    if (auto* trophies = ZvUI::findOptional<engine::ScrollView>(profile, "scroll_view_all"))
        trophies->scrollTo(100, trophiesScrollSeconds);
}

// The inbox has no countdown: a gift is either there (0) or not expected (-1). The currency is a
// template parameter because the list of gifts needs one function for chips and one for gems.
template <ECurrency currency>
int64_t secondsUntilInboxGift() {
    return InboxFeatureDataManager::getInstance().hasGift(currency) ? 0 : -1;
}

// Tells whether the prizes include chips. The gifts for quests and the Battle Pass promise chips
// in their texts, so a reward that consists only of gems must not count.
bool bringChips(const GenericPrize::Prizes& prizes) {
    return GenericPrize::getCurrencyPrizeFromVector(prizes, static_cast<int32_t>(ECurrency::COIN)) > 0;
}

// Looks for one quest that is claimable, hasn't expired and brings chips, and stops at the first.
// A single match is enough for 0.
int64_t secondsUntilQuestReward() {
    const UserQuestsDataManager& player = UserQuestsDataManager::getInstance();
    const bool waits = std::ranges::any_of(player.getUserQuestMap(), [&player](const auto& one) {
        // This is null if the quest's definition isn't known, for example when the player's quest
        // is no longer in the quest data. The test of `quest` must stay before the call of
        // getRewards().
        const auto quest = QuestDataManager::getInstance().getQuestByID(one.first);
        return one.second->status == EUserQuestStatus::CLAIMABLE && !player.isUserQuestExpired(one.first) && quest &&
               bringChips(quest->getRewards());
    });
    return waits ? 0 : -1;
}

// All three conditions must hold: the quests' tile is shown, the season is still running, and a
// claimable reward brings chips. The rewards are collected last, so that isn't done if an earlier
// condition fails.
int64_t secondsUntilPassReward() {
    const BattlePassDataManager& pass = BattlePassDataManager::getInstance();
    // The Battle Pass icon is only shown together with that of the quests.
    const bool waits = QuestDataManager::getInstance().qualifiesForMainMenuTileShow() &&
                       pass.getSeasonRemainingSeconds() > 0 && bringChips(pass.getAllClaimableRewards());
    return waits ? 0 : -1;
}

int64_t secondsUntilReferralReward() {
    return ReferralDataManager::getInstance().hasChipsToClaim() ? 0 : -1;
}

// A balance that exactly equals the price is enough. There is no waiting time, since a spin
// depends on the gems and not on the clock.
int64_t secondsUntilSpin() {
    return UserCurrencyManager::getInstance().getUserBalance(ECurrency::GEMS) < SpinWheelRules::spinCostInGems ? -1 : 0;
}

// A full store of gems produces no more, so there is no next gem to wait for and the result is -1.
int64_t secondsUntilNextGem() {
    const CurrencyGenerator& gems = CurrencyGenerator::getInstance(ECurrency::GEMS);
    return gems.isSaturated() ? -1 : gems.getRemainingTime(GameClock::nowMs());
}

// Returns the panel as a plain node, so that the caller needn't know the panel's class.
engine::RefPtr<engine::Node> createLeaderboard(EGameId game, int64_t buyIn, EScoreType score,
                                               EScoreDurationType duration) {
    return RankingPanelController::create(game, buyIn, score, duration);
}

} // namespace

// GameApp::onLaunch() calls this before it changes to the first scene, so the screens find the
// tables filled.
void linkFeatures() {
    using Game = EGameId;
    using Mode = EConnectionMode;
    using Variation = EGameVariation;
    using Tab = ShopMainPopup::EShopMainPopupTab;
    // An entry has a destination, the function that opens it and, for three of them, a check
    // whether it is available at the moment. Lambdas wrap calls that need an object or arguments,
    // or that return something. They capture nothing, so they can be stored as function pointers.
    // A new destination needs an entry here.
    Destinations::fill({
        {POKER_ONLINE, openTable<Game::POKER, Mode::ONLINE>},
        {POKER_OFFLINE, openTable<Game::POKER, Mode::OFFLINE>},
        {TEENPATTI_ONLINE, openTable<Game::TEENPATTI, Mode::ONLINE>},
        {TEENPATTI_OFFLINE, openTable<Game::TEENPATTI, Mode::OFFLINE>},
        {TEENPATTI_4X_BLIND, openTable<Game::TEENPATTI, Mode::OFFLINE, Variation::TPT_4xBLIND>},
        {TEENPATTI_TOTAL_BLIND, openTable<Game::TEENPATTI, Mode::OFFLINE, Variation::TPT_TOTALBLIND>},
        {TEENPATTI_VARIATIONS, [] { GameVariationSelectionPopup::show(); }},
        {BLACKJACK, openTable<Game::BLACKJACK, Mode::ONLINE_OR_LOCAL>},
        {BLACKJACK_OFFLINE, openTable<Game::BLACKJACK, Mode::OFFLINE>},
        {CHAADAR, chooseTournament<Game::CHAADAR>},
        {SITNGO, chooseTournament<Game::SITNGO>},
        {SITNGO_EVENT, [] { SitNGoAndChaadarUIHelper::getInstance().showEventBuyInPopupOrHowTo(); },
         isTournamentEventOn},
        {WORLD_TOUR, [] { WorldTourPopup::showPopupOrError(); }, isWorldTourOn},
        {MINI_GAME, openMiniGame, isMiniGameOn},
        {SPIN_WHEEL, [] { SpinWheelPopupV3::show(); }},
        {FIRST_SPIN_WHEEL, [] { SpinWheelPopup::show(); }},
        {DAILY_BONUS, openDailyBonus},
        {LEAGUES, [] { FameSystemUIHelper::getInstance().showFameLadderPopup(); }},
        {SHOP, [] { ShopMainPopup::show(); }},
        {SHOP_FEATURED, openShop<Tab::FEATURED>},
        {SHOP_ITEMS, openShop<Tab::ITEM_SHOP>},
        {SHOP_CHIPS, openShop<Tab::CHIPS>},
        {SHOP_GEMS, openShop<Tab::GEMS>},
        {FRIENDS, [] { SocialPopupMain::show({}); }},
        {EDIT_NAME, [] { EditUserNamePopupV2::show(); }},
        {PROFILE_PICTURES, [] { ProfilePicSelectionPopup::show(); }},
        {OWN_TROPHIES, openOwnTrophies},
        {REFERRAL, [] { ReferralPopupHelper::show(); }},
        {SHARE_REFERRAL, [] { ReferralMainPopup::showShareTextIntent(); }},
        {FACEBOOK_INVITATION, [] { FacebookInvitePopup::show(); }},
    });
    // An entry has the name of a node, the currency, a text for the player and the function for
    // the waiting time. The inbox appears twice, since its chips and gems are separate gifts: if
    // it holds only gems, the first entry gives -1 and the later one gives 0.
    FreeGifts::fill({
        {"inbox_button", ECurrency::COIN, "Free chips wait in your inbox", secondsUntilInboxGift<ECurrency::COIN>},
        {"secret_gift_node", ECurrency::COIN, "Free chips wait in the lobby's gift box",
         [] { return SecretGiftData::getRemainingTime(); }},
        {"daily_bonus_node", ECurrency::COIN, "Free chips wait in your daily bonus",
         [] { return DailyBonusData::getIns().getTimeRemainingForNextBonus(); }},
        {"quest_node", ECurrency::COIN, "Free chips wait in your quests", secondsUntilQuestReward},
        {"FileNode_battle_pass", ECurrency::COIN, "Free chips wait in your Battle Pass", secondsUntilPassReward},
        {"referral_node", ECurrency::COIN, "Free chips wait in your invitations", secondsUntilReferralReward},
        {"wheel_node", ECurrency::COIN, "Win chips at the prize wheel with your gems", secondsUntilSpin},
        {"inbox_button", ECurrency::GEMS, "Free gems wait in your inbox", secondsUntilInboxGift<ECurrency::GEMS>},
        // Refilled gems have no button to collect them, since they are credited automatically.
        {"", ECurrency::GEMS, "", secondsUntilNextGem},
    });
    WayToTable::askBeforeLoss = InGameSettingsPopup::askBeforeLoss;
    // On the right is the function above, which has the same name as the pointer that it is
    // assigned to.
    SitNGoAndChaadarSelectionPopupHelper::createLeaderboard = createLeaderboard;
    // The percentage is looked up at each call, not stored at launch, when the player's Battle
    // Pass may not be loaded yet.
    PurchaseBonus::getPassPercent = [] {
        return BattlePassDataManager::getInstance().getBattlePassExtraPercenetForUser(
            EBattlePassLevelBenefits::storeDiscount, 0);
    };
    // Tells whether purchases can stop waiting for the Battle Pass. While the season's
    // configuration is still loading and nothing has failed, the result is false. It becomes true
    // once the data has come or an error has occurred. No state at all also counts as known.
    PurchaseBonus::isPassKnown = [] {
        const CDNCentralConfigManager& configurations = CDNCentralConfigManager::getInstance();
        const auto season = configurations.getDataState(ECDNConfigType::BATTLE_PASS_CONFIG);
        // If the season's configuration can't be downloaded, don't let purchases wait for it.
        return !season || season->hasCome() || season->didErrorOccur() ||
               configurations.getDataState(ECDNConfigType::CENTRAL_CONFIG)->didErrorOccur();
    };
    PurchaseBonus::getPassPoints = [](const InAppItemV2& item) {
        return BattlePassDataManager::getInstance().getBppRewardForInAppItem(&item);
    };
    PurchaseBonus::showLeague = [](engine::Node* holder) {
        FameSystemController::getInstance().updateFameBonusHolder(
            holder, FameSystemController::ECurrencyLevelBenefits::EXTRA_PERCENT_PURCHASE);
    };
}
