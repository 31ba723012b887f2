// If the header defined these signals (`inline`), every file that includes it would take twice as long to compile.
#include "app_core/events/SignalManager.h"

// `decltype` takes the type from the header's declaration, so a signature is written only once:
// when it changes there, the definition follows. Keep the single parentheses, because
// `decltype((x))` would name a reference type and no longer match. A new signal needs its own
// definition in this list. Without one, the program stops linking as soon as some code connects to
// the signal or emits it.
decltype(SignalManager::currencyBalanceChangedSignal) SignalManager::currencyBalanceChangedSignal;
// The signals are constructed in the order of this list while the program starts, but the language
// sets no order between the globals of different files. A global object elsewhere that connects in
// its constructor could reach a signal that doesn't exist yet. Connect from objects that are
// created on first use after startup, as GameHttpHelper::inst() creates its instance.
decltype(SignalManager::applicationWillEnterForeground) SignalManager::applicationWillEnterForeground;
decltype(SignalManager::applicationDidEnterBackground) SignalManager::applicationDidEnterBackground;
decltype(SignalManager::onSceneChangeStart) SignalManager::onSceneChangeStart;
decltype(SignalManager::onSceneChangeEnd) SignalManager::onSceneChangeEnd;
decltype(SignalManager::OnInternetConnectionStateChanged) SignalManager::OnInternetConnectionStateChanged;
decltype(SignalManager::OnAskNotificationPermissionOpportunity) SignalManager::OnAskNotificationPermissionOpportunity;
decltype(SignalManager::onLanguageChange) SignalManager::onLanguageChange;
decltype(SignalManager::showToast) SignalManager::showToast;
// At exit the list is destroyed from the bottom up. A listener that lives longer may still drop
// its ScopedConnection, because a Boost connection refers to its slot only weakly and then finds
// nothing to disconnect. Emitting or connecting at that point isn't allowed, so destructors of
// global objects must not do it.
decltype(SignalManager::onFacebookLogin) SignalManager::onFacebookLogin;
decltype(SignalManager::onFacebookLogout) SignalManager::onFacebookLogout;
decltype(SignalManager::onFacebookLoginResponse) SignalManager::onFacebookLoginResponse;
decltype(SignalManager::handleFacebookUserInfoResponse) SignalManager::handleFacebookUserInfoResponse;
decltype(SignalManager::onAppleSignInSuccess) SignalManager::onAppleSignInSuccess;
decltype(SignalManager::onAppleSignInLogout) SignalManager::onAppleSignInLogout;
decltype(SignalManager::onAppleSignInError) SignalManager::onAppleSignInError;
decltype(SignalManager::onNameChanged) SignalManager::onNameChanged;
decltype(SignalManager::onProfilePicChanged) SignalManager::onProfilePicChanged;
decltype(SignalManager::onGalleryImagePathForProfilePic) SignalManager::onGalleryImagePathForProfilePic;
decltype(SignalManager::onUserInfoUpdateOnRestServer) SignalManager::onUserInfoUpdateOnRestServer;
decltype(SignalManager::onUserCreateOnServer) SignalManager::onUserCreateOnServer;
// If a signal is emitted within a REST callback of GameHttpHelper, a slot that throws ends the
// emission: the slots after it aren't called, and guarded() logs a fixed message without the
// exception's text. The queue sends its next request only after the callback has returned, so a
// slow slot delays that too.
decltype(SignalManager::onRestServerDataChange) SignalManager::onRestServerDataChange;
decltype(SignalManager::onConfigUpdateFromServer) SignalManager::onConfigUpdateFromServer;
decltype(SignalManager::onGenericFeatureConfigFetch) SignalManager::onGenericFeatureConfigFetch;
decltype(SignalManager::onParsingCDNConfigJsonFile) SignalManager::onParsingCDNConfigJsonFile;
decltype(SignalManager::onAssetDownloadApportunity) SignalManager::onAssetDownloadApportunity;
decltype(SignalManager::onAssetDownloadQueueV2DownloadResult) SignalManager::onAssetDownloadQueueV2DownloadResult;
decltype(SignalManager::onPlayAgeSignalPolicyConfigFromServer) SignalManager::onPlayAgeSignalPolicyConfigFromServer;
// The slots all get the same RankingResponse, and the pointer isn't to const. What one slot
// changes in it is seen by the slots that were connected later, so treat it as read-only or work
// on a copy.
decltype(SignalManager::onRankingDataFromServer) SignalManager::onRankingDataFromServer;
decltype(SignalManager::onUserSocialStatsFromServer) SignalManager::onUserSocialStatsFromServer;
decltype(SignalManager::onFriendRequestSubmittedToRestServer) SignalManager::onFriendRequestSubmittedToRestServer;
decltype(SignalManager::onFriendRequestAcceptSubmittedToRestServer)
    SignalManager::onFriendRequestAcceptSubmittedToRestServer;
decltype(SignalManager::onUserPublicStatsFromServer) SignalManager::onUserPublicStatsFromServer;
decltype(SignalManager::onReferralSelfInfoDataChange) SignalManager::onReferralSelfInfoDataChange;
decltype(SignalManager::onReferralCodeEnterDataChange) SignalManager::onReferralCodeEnterDataChange;
decltype(SignalManager::onReferralRewardUpdate) SignalManager::onReferralRewardUpdate;
decltype(SignalManager::OnSelectionByUser) SignalManager::OnSelectionByUser;
decltype(SignalManager::onCollectablesFromServer) SignalManager::onCollectablesFromServer;
decltype(SignalManager::onUserCollectablesFromServer) SignalManager::onUserCollectablesFromServer;
decltype(SignalManager::onUserCollectablesFromServerV2) SignalManager::onUserCollectablesFromServerV2;
decltype(SignalManager::onUserSelectionsFromServer) SignalManager::onUserSelectionsFromServer;
decltype(SignalManager::onUserCollectableAddedV2) SignalManager::onUserCollectableAddedV2;
decltype(SignalManager::onLinearCollectableMomentumChange) SignalManager::onLinearCollectableMomentumChange;
decltype(SignalManager::onLinearChunkProgressComplete) SignalManager::onLinearChunkProgressComplete;
decltype(SignalManager::onUserQuestAddition) SignalManager::onUserQuestAddition;
decltype(SignalManager::onUserQuestTaskUpdate) SignalManager::onUserQuestTaskUpdate;
// If a slot raises the level again and so causes another emission, that one runs to its end first.
// With a change from 4 to 5 and then to 6, the slots further back get (5, 6) before (4, 5). A slot
// that keeps `now` would end with 5.
decltype(SignalManager::onBattlePassLevelChange) SignalManager::onBattlePassLevelChange;
decltype(SignalManager::onSingleKeyProgress) SignalManager::onSingleKeyProgress;
decltype(SignalManager::onTrophyPointsProgress) SignalManager::onTrophyPointsProgress;
decltype(SignalManager::refreshFUEPointer) SignalManager::refreshFUEPointer;
decltype(SignalManager::onTimeOverSignal) SignalManager::onTimeOverSignal;
decltype(SignalManager::onUserSagaMapLocationsFromServer) SignalManager::onUserSagaMapLocationsFromServer;
decltype(SignalManager::onUserSagaMapLocationInfoChanged) SignalManager::onUserSagaMapLocationInfoChanged;
decltype(SignalManager::showTravelPointGainAnimSignal) SignalManager::showTravelPointGainAnimSignal;
decltype(SignalManager::onSagamapTimeExtensionPackSuccess) SignalManager::onSagamapTimeExtensionPackSuccess;
decltype(SignalManager::onGenericRewardPopupClaim) SignalManager::onGenericRewardPopupClaim;
decltype(SignalManager::onTreasureBoxOpen) SignalManager::onTreasureBoxOpen;
decltype(SignalManager::onCardTouchStarted) SignalManager::onCardTouchStarted;
decltype(SignalManager::onCardMovedByTouch) SignalManager::onCardMovedByTouch;
decltype(SignalManager::onCardTouchEnded) SignalManager::onCardTouchEnded;
decltype(SignalManager::onChatSentInGame) SignalManager::onChatSentInGame;
decltype(SignalManager::onEmojiSentInGame) SignalManager::onEmojiSentInGame;
decltype(SignalManager::onInGameGiftSent) SignalManager::onInGameGiftSent;
decltype(SignalManager::onGameStateUpdate) SignalManager::onGameStateUpdate;
decltype(SignalManager::onBuyIn) SignalManager::onBuyIn;
decltype(SignalManager::onPotWin) SignalManager::onPotWin;
decltype(SignalManager::onPotLose) SignalManager::onPotLose;
decltype(SignalManager::onPurchaseFlowStarted) SignalManager::onPurchaseFlowStarted;
decltype(SignalManager::onPurchaseSuccess) SignalManager::onPurchaseSuccess;
decltype(SignalManager::onVIPMembershipGained) SignalManager::onVIPMembershipGained;
decltype(SignalManager::PurchaseBannedInLocaleButUserTriedToPurchase)
    SignalManager::PurchaseBannedInLocaleButUserTriedToPurchase;
decltype(SignalManager::PurchaseAttemptBlockedByPlayAgeSignalAPI)
    SignalManager::PurchaseAttemptBlockedByPlayAgeSignalAPI;
decltype(SignalManager::onPlayAgeSignalResult) SignalManager::onPlayAgeSignalResult;
decltype(SignalManager::onUserPurchaseLimitUpdate) SignalManager::onUserPurchaseLimitUpdate;
decltype(SignalManager::userPlayTimeLimitCrossedSignal) SignalManager::userPlayTimeLimitCrossedSignal;
// An emission without connected slots does nothing and reports nothing. A request to log something
// is lost if it is emitted before the listener has connected, so that one must connect early.
decltype(SignalManager::analytics_logInAppPurchase) SignalManager::analytics_logInAppPurchase;
decltype(SignalManager::analytics_logPopupOpen) SignalManager::analytics_logPopupOpen;
decltype(SignalManager::analytics_logCurrentScreenAndClassChange)
    SignalManager::analytics_logCurrentScreenAndClassChange;
decltype(SignalManager::analytics_logEventOnAppRatingButtonClick)
    SignalManager::analytics_logEventOnAppRatingButtonClick;
// This doesn't report every change of the stored events. By the contract in FutureEventsManager.h,
// clearFutureEventByID() and cleanupExpiredFutureEvents() emit nothing, so a listener that keeps
// its own list must fetch it again after those calls.
decltype(SignalManager::OnFutureEventChanged) SignalManager::OnFutureEventChanged;
decltype(SignalManager::onAdminRoomListFetched) SignalManager::onAdminRoomListFetched;
