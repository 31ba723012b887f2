/*
 * Keeps the lobby's data current in two ways: one round of fetching and crediting on entry, then
 * small checks driven by the frame time. Each check has an interval of its own that is fed with
 * dt, so the work is spread over time. The results stay in the managers; the caller learns only
 * from the return value of refreshData() that the lobby should be drawn again.
 */
#include "Classes/lobby/LobbyData.h"

#include "Classes/lobby/WhatsNewManager.h"
#include "Classes/quests/UserQuestsDataManager.h"
#include "Classes/ring_feature/SitNGoEventDataManager.h"
#include "Classes/social/ClientSocialDataManager.h"
#include "Classes/social/RankingRewardPopupHelper.h"
#include "Classes/store/PurchaseHelper.h"
#include "Classes/store/SaleManager.h"
#include "Classes/world_tour/SagaMapManager.h"
#include "app_core/account/PlayAgeSignalManager.h"
#include "app_core/account/ReferralDataManager.h"
#include "app_core/account/UserDetailManager.h"
#include "app_core/content/CDNCentralConfigManager.h"
#include "app_core/settings/AppConfig.h"
#include "app_core/wallet/CurrencyGenerator.h"
#include "app_core/wallet/UserCurrencyManager.h"

namespace {

constexpr int saleTriggerEvent = 1;

} // namespace

void LobbyData::refreshFeaturesOnEntry() {
    PurchaseHelper::getInstance().updateUserPlayStoreBillingLocale();
    PlayAgeSignalManager::getInstance().checkAndFetchUserStatus();
    CDNCentralConfigManager::getInstance().checkAndDownloadCentralConfig();
    SitNGoEventDataManager::getInstance().readWaitingFile();
    RankingRewardPopupHelper::refreshClientRankingInfoForSitngoEvent();
    SagaMapManager::getInstance().deleteAllUnusedAssets();
    SagaMapManager::getInstance().checkAndDownloadAllAssets();
    WhatsNewManager::getInstance().checkAndDownloadBasePackageAsset();
    ReferralDataManager::getInstance().refresh();
    UserCurrencyManager::getInstance().addAllPendingCurrenciesToUserBalance();
    UserQuestsDataManager::getInstance().checkAndSaveDataToFile();
}

bool LobbyData::refreshData(float dt) {
    const AppConfig& config = AppConfig::Ins();
    // The interval is asked first, so it keeps counting even where purchases are banned. Only the
    // sale itself is skipped there.
    if (saleTrigger.passed(dt) && !AppConfig::isPurchaseBannedInLocale())
        SaleManager::getInstance().checkAndTriggerSales(saleTriggerEvent);
    if (gemTick.passed(dt) && !config.testModeEnabled)
        CurrencyGenerator::getInstance(ECurrency::GEMS).applyGeneratedAmount(config.getCurrentServerTimeMs());
    if (newsDownload.passed(dt))
        WhatsNewManager::getInstance().checkAndDownloadBasePackageAsset();
    // Without a user ID, && stops before passed(), so the interval stands still until somebody is
    // signed in.
    if (UserDetailManager::localUserId() > 0 && friendRequestTick.passed(dt)) {
        // The social button shows a notification for friend requests.
        ClientSocialDataManager& friends = ClientSocialDataManager::getInstance();
        // The refresh is conditional, so a list that still counts as valid could be left as it is.
        // Marking it invalid first prevents that.
        friends.friendRequestListState.markInvalid();
        friends.refreshFriendRequestListIfNeeded();
    }
    const bool isTime = dataTick.passed(dt);
    if (isTime)
        SaleManager::getInstance().checkAndRestartAssetDownloads();
    // layerTick has to come first in this expression. After isTime, it would miss the time of each
    // frame in which dataTick has passed.
    return layerTick.passed(dt) || isTime;
}
