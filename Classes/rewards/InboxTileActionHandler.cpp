/*
 * Holds the installed handler and the basic rules for showing and tapping inbox messages.
 * canShowTile combines the eligibility criteria, the platform lists and the time window. A tap on
 * a gift goes through a claim that depends on the player's record, and two other types open a
 * page.
 */
#include "Classes/rewards/InboxTileActionHandler.h"

#include "Classes/platform/WebPages.h"
#include "Classes/rewards/InboxFeaturePreferenceDataManager.h"
#include "Classes/rewards/InboxFeatureTileSpec.h"
#include "app_core/content/UserEligibilityCheckHelper.h"
#include "app_core/events/GameClock.h"
#include "app_core/settings/AppConfig.h"
#include "app_core/wallet/ECurrencySource.h"
#include "app_core/wallet/GenericPrizeClaimHelper.h"

namespace {

// Returns a reference so that setInstance can replace the handler in place. The pointer is null
// until then.
std::shared_ptr<InboxTileActionHandler>& installed() {
    static std::shared_ptr<InboxTileActionHandler> handler;
    return handler;
}

// An empty list sets no restriction. The list {1, 2} allows 2 but not 3.
bool allows(const std::vector<int32_t>& list, int32_t value) {
    return list.empty() || std::ranges::find(list, value) != list.end();
}

void collectRewards(const InboxTileActionHandler::Tile& tile) {
    if (tile->rewards.empty())
        return;
    // Checks and marks the record in one step. A second tap finds the flag set and gets false, so
    // the same gift isn't taken twice. A message without a record also gives false, since there
    // would be nowhere to note the collection.
    const auto takeRecord = [&tile] {
        InboxFeaturePreferenceDataManager& records = InboxFeaturePreferenceDataManager::getInstance();
        const auto info = records.getUserTileInfoByID(tile->uniqueID);
        if (!info || info->isRewardCollectd)
            return false;
        records.updateIsTileRewardCollectedStatus(tile, true);
        return true;
    };
    GenericPrizeClaimHelper::claimOnce(takeRecord, tile->rewards, ECurrencySource::INBOX_TILE_REWARD);
}

} // namespace

std::shared_ptr<InboxTileActionHandler> InboxTileActionHandler::getInstance() {
    return installed();
}

void InboxTileActionHandler::setInstance(std::shared_ptr<InboxTileActionHandler> handler) {
    installed() = std::move(handler);
}

bool InboxTileActionHandler::canShowTile(const Tile& tile) {
    const AppConfig& config = AppConfig::Ins();
    const int64_t now = GameClock::now();
    // With a start of 100 and an end of 200, the message is shown at 100 and at 200, but not at
    // 201.
    return UserEligibilityCheckHelper::getInstance().doAllCriteriaMatch(tile->getEligibilityCriteriaMap()) &&
           allows(tile->validOsTypes, config.getOSType()) && allows(tile->validAppIds, config.app_id) &&
           (tile->startTime == -1 || tile->startTime <= now) && (tile->endTime == -1 || now <= tile->endTime);
}

void InboxTileActionHandler::onTileButtonClick(const Tile& tile) {
    switch (tile->tileType) {
    case EInboxTileType::REWARD_FROM_SERVER:
        collectRewards(tile);
        break;
    case EInboxTileType::APP_UPDATE_NOTIFICATION:
    case EInboxTileType::TERMS_AND_POLICY_UPDATE:
        openStorePage(tile->miscStr1);
        break;
    // Other types do nothing here. A game's handler can override this method to give them an
    // action.
    default:
        break;
    }
}
