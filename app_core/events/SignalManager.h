/*
 * Passes news between parts of the game that don't include each other. The emitter calls a signal
 * like a function, and the call returns after the last slot has run. Every signal returns void, so
 * the emitter learns nothing from its listeners. The signals remember their connections, but not
 * what was last emitted, so a listener that connects late must ask for the present state itself.
 * They are static members, defined in SignalManager.cpp.
 */
#pragma once

#include "app_core/events/Signal.h"

#include <cstdint>
#include <map>
#include <memory>
#include <string>

// Declaring these classes is enough, because the signals pass them by reference, by raw pointer or
// in a shared_ptr. So a change in one of their headers doesn't recompile everything that uses
// signals. Code that reads such an argument must include the class's own header.
class CardSprite;
class GenericFeatureConfig;
class RankingResponse;
class RestAPIDataState;
class UserSocialStats;
class VADGameStateClass;
// With a fixed underlying type, an enum that is only declared is already complete, so the signals
// can pass it by value. The type must be the same as in the enum's definition, or files that
// include both don't compile.
enum class ECurrency : int32_t;
enum class ECurrencySource : int32_t;
enum class EGameId : int32_t;
enum class ELanguage : int32_t;
namespace engine {
class Touch;
class TouchEvent;
} // namespace engine

// Signals that are shared by the whole game. Slots run immediately, on the emitting thread.
class SignalManager {
public:
    // Wallet. The difference between the two balances includes extraBonus.
    static Signal<void(ECurrency, int64_t before, int64_t now, int levelBefore, int levelNow, ECurrencySource,
                       int64_t extraBonus)>
        currencyBalanceChangedSignal;

    // Application, scenes and connectivity.
    static Signal<void()> applicationWillEnterForeground;
    static Signal<void()> applicationDidEnterBackground;
    static Signal<void(int before, int now)> onSceneChangeStart;
    static Signal<void(int before, int now)> onSceneChangeEnd;
    static Signal<void(bool connected)> OnInternetConnectionStateChanged;
    static Signal<void()> OnAskNotificationPermissionOpportunity;
    static Signal<void(ELanguage)> onLanguageChange;
    // The text is passed by reference and may be gone once the emission has ended. A slot that
    // uses it later, for example in a lambda for engine::onMainThread(), must capture a copy.
    static Signal<void(const std::string& text)> showToast;

    // Sign-in and profile.
    static Signal<void()> onFacebookLogin;
    static Signal<void()> onFacebookLogout;
    static Signal<void(bool success, const std::string& message)> onFacebookLoginResponse;
    static Signal<void(bool success, const std::string& response)> handleFacebookUserInfoResponse;
    static Signal<void()> onAppleSignInSuccess;
    static Signal<void()> onAppleSignInLogout;
    static Signal<void()> onAppleSignInError;
    static Signal<void()> onNameChanged;
    static Signal<void()> onProfilePicChanged;
    static Signal<void(const std::string& path)> onGalleryImagePathForProfilePic;
    static Signal<void()> onUserInfoUpdateOnRestServer;
    static Signal<void(int64_t sentId, int64_t answeredId, bool existed)> onUserCreateOnServer;

    // REST, configuration and downloads.
    static Signal<void(const RestAPIDataState&)> onRestServerDataChange;
    // There is no argument, so slots must read the new values themselves. Since they run at once,
    // the emitter must have stored the values before it emits, or the slots still read the old
    // ones.
    static Signal<void()> onConfigUpdateFromServer;
    // `feature` is the number of an EAppFeature.
    static Signal<void(int feature)> onGenericFeatureConfigFetch;
    static Signal<void(int type, bool success, const std::shared_ptr<GenericFeatureConfig>&)>
        onParsingCDNConfigJsonFile;
    static Signal<void()> onAssetDownloadApportunity;
    static Signal<void(int result, int type, const std::string& zipURL, int64_t tag, const std::string& extraInfo)>
        onAssetDownloadQueueV2DownloadResult;
    static Signal<void(const std::string& json)> onPlayAgeSignalPolicyConfigFromServer;

    // Social, rankings and referral.
    static Signal<void(const std::shared_ptr<RankingResponse>&, bool success)> onRankingDataFromServer;
    static Signal<void(const std::shared_ptr<UserSocialStats>&, bool success)> onUserSocialStatsFromServer;
    static Signal<void(int64_t userId, bool success)> onFriendRequestSubmittedToRestServer;
    static Signal<void(int64_t userId, bool success)> onFriendRequestAcceptSubmittedToRestServer;
    static Signal<void(int64_t userId, const RestAPIDataState&)> onUserPublicStatsFromServer;
    static Signal<void()> onReferralSelfInfoDataChange;
    static Signal<void()> onReferralCodeEnterDataChange;
    static Signal<void()> onReferralRewardUpdate;
    static Signal<void(int slot, int item)> OnSelectionByUser;

    // Collectables.
    static Signal<void()> onCollectablesFromServer;
    static Signal<void(int64_t userId)> onUserCollectablesFromServer;
    static Signal<void(int64_t userId)> onUserCollectablesFromServerV2;
    static Signal<void(int64_t userId)> onUserSelectionsFromServer;
    // `count` is how many of the collectable the player has now.
    static Signal<void(int64_t recordId, int64_t userId, int collectableId, int64_t count)> onUserCollectableAddedV2;
    static Signal<void(int64_t before, int64_t now)> onLinearCollectableMomentumChange;
    static Signal<void(int chunkId)> onLinearChunkProgressComplete;

    // Quests, battle pass, meta game and world tour.
    static Signal<void(int questId)> onUserQuestAddition;
    static Signal<void(int questId, int64_t delta)> onUserQuestTaskUpdate;
    static Signal<void(int before, int now)> onBattlePassLevelChange;
    // The new total isn't passed, unlike in onLinearCollectableMomentumChange: it is `before` +
    // `added`. With the arguments 8, 5 and 10 it is 13, which passes one multiple of 10 and leaves
    // 3 towards the next.
    static Signal<void(int64_t before, int64_t added, int64_t perKey)> onSingleKeyProgress;
    static Signal<void(int64_t before, int64_t added, int64_t perTrophy)> onTrophyPointsProgress;
    static Signal<void()> refreshFUEPointer;
    // Emitted with `lobbyTiles` if the lobby must refresh its tiles, because something on them has ended or arrived.
    static Signal<void(int)> onTimeOverSignal;
    // A static constexpr member is implicitly inline, so this one needs no definition in
    // SignalManager.cpp. The signal accepts any int, so a slot must compare its argument with this
    // constant.
    static constexpr int lobbyTiles = 0;
    static Signal<void()> onUserSagaMapLocationsFromServer;
    static Signal<void()> onUserSagaMapLocationInfoChanged;
    static Signal<void(int64_t pot, int64_t before, int64_t added, int64_t locationId)> showTravelPointGainAnimSignal;
    static Signal<void()> onSagamapTimeExtensionPackSuccess;
    static Signal<void(int64_t type)> onGenericRewardPopupClaim;
    static Signal<void(int boxId, int source, const std::map<std::string, std::string>& details)> onTreasureBoxOpen;

    // Table and game.
    static Signal<void(CardSprite*, engine::Touch*, engine::TouchEvent*)> onCardTouchStarted;
    // The signal doesn't own what the raw pointers refer to and doesn't keep it alive. A slot that
    // needs the card or the touch after it has returned must make sure itself that they still
    // exist.
    static Signal<void(CardSprite*, engine::Touch*, engine::TouchEvent*)> onCardMovedByTouch;
    static Signal<void(CardSprite*, engine::Touch*, engine::TouchEvent*, bool moved)> onCardTouchEnded;
    static Signal<void(const std::string& text)> onChatSentInGame;
    static Signal<void(int)> onEmojiSentInGame;
    static Signal<void(int)> onInGameGiftSent;
    // The new state comes first here, whereas onSceneChangeStart and onBattlePassLevelChange pass
    // `before` first. Both states have the same type, so the compiler doesn't notice a slot that
    // swaps them. Copying a shared_ptr keeps its state alive after the emission.
    static Signal<void(const std::shared_ptr<VADGameStateClass>& now, const std::shared_ptr<VADGameStateClass>& before,
                       int64_t ownHandId, bool isAnswered)>
        onGameStateUpdate;
    static Signal<void(EGameId, int64_t amount)> onBuyIn;
    static Signal<void(EGameId, int64_t amount)> onPotWin;
    static Signal<void(EGameId, int64_t amount)> onPotLose;

    // Store, purchases, and the player's age as reported by the phone's app store.
    static Signal<void(const std::string& productId)> onPurchaseFlowStarted;
    static Signal<void(const std::string& productId)> onPurchaseSuccess;
    static Signal<void()> onVIPMembershipGained;
    static Signal<void()> PurchaseBannedInLocaleButUserTriedToPurchase;
    static Signal<void()> PurchaseAttemptBlockedByPlayAgeSignalAPI;
    // Six of the seven arguments are integers, which convert into each other, so a slot that lists
    // them in another order can still compile.
    static Signal<void(int userStatus, int ageLower, int ageUpper, int64_t approvalDate, const std::string& installId,
                       int errorCode, int64_t fetchTimestamp)>
        onPlayAgeSignalResult;
    static Signal<void(int64_t, const std::string&, float)> onUserPurchaseLimitUpdate;
    static Signal<void(int64_t, const std::string&, bool)> userPlayTimeLimitCrossedSignal;

    // Requests to log something for analytics.
    static Signal<void(const std::string& productId, const std::string& orderId)> analytics_logInAppPurchase;
    static Signal<void(const std::string& popupId, const std::string& property)> analytics_logPopupOpen;
    static Signal<void()> analytics_logCurrentScreenAndClassChange;
    static Signal<void()> analytics_logEventOnAppRatingButtonClick;

    // `type` is the type of the future event that was added or removed.
    static Signal<void(int type)> OnFutureEventChanged;
    static Signal<void()> onAdminRoomListFetched;
};
