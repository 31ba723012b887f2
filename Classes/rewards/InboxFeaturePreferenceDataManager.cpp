/*
 * Keeps one record for each inbox message in memory, matched to its message by unique id, and
 * stores the whole list as JSON text under one preference key. Records are created when
 * updatePreferenceDataForTileSpecs meets a shown message without one. Until then the message
 * counts as unseen, and a collected gift can't be noted for it. Marking and updating save at once,
 * but deleteOutdatedUserData leaves saving to its caller.
 */
#include "Classes/rewards/InboxFeaturePreferenceDataManager.h"

#include "Classes/rewards/InboxFeatureTileSpec.h"
#include "app_core/events/GameClock.h"
#include "app_core/settings/AppConfig.h"
#include "app_core/settings/GameUserPreferences.h"

using GameUserPreferencesKeys::USER_INBOX_TILE_INFOS;

namespace {

// The views point into the tiles' own ids, so the set must not outlive the tiles. The list must
// not contain null.
std::set<std::string_view> idsOf(const InboxFeaturePreferenceDataManager::Tiles& tiles) {
    std::set<std::string_view> ids;
    for (const auto& tile : tiles)
        ids.insert(tile->uniqueID);
    return ids;
}

} // namespace

InboxFeaturePreferenceDataManager& InboxFeaturePreferenceDataManager::getInstance() {
    static InboxFeaturePreferenceDataManager instance;
    return instance;
}

InboxFeaturePreferenceDataManager::InboxFeaturePreferenceDataManager() {
    if (AppConfig::Ins().inbox_feature_enabled)
        loadDataFromPreferences();
}

void InboxFeaturePreferenceDataManager::init() {
    loadDataFromPreferences();
}

void InboxFeaturePreferenceDataManager::loadDataFromPreferences() {
    infos = UserInboxFeatureTileInfo::createVectorFromJsonString(
        GameUserPreferences::Inst().getStringForKey(USER_INBOX_TILE_INFOS, ""));
}

void InboxFeaturePreferenceDataManager::saveDataInPreferences() const {
    GameUserPreferences::Inst().setStringForKey(USER_INBOX_TILE_INFOS,
                                                UserInboxFeatureTileInfo::getJsonStringFromVector(infos));
}

std::shared_ptr<UserInboxFeatureTileInfo>
InboxFeaturePreferenceDataManager::getUserTileInfoByID(const std::string& id) const {
    // If two records had the same id, the first would be used.
    const auto found = std::ranges::find(infos, id, &UserInboxFeatureTileInfo::tileSpecUniqueID);
    return found == infos.end() ? nullptr : *found;
}

std::shared_ptr<UserInboxFeatureTileInfo>
InboxFeaturePreferenceDataManager::createUserTileInfo(const Tile& tile) const {
    return tile ? UserInboxFeatureTileInfo::create(tile->uniqueID, false, false, GameClock::now()) : nullptr;
}

bool InboxFeaturePreferenceDataManager::isTileSeen(const Tile& tile) const {
    const auto info = tile ? getUserTileInfoByID(tile->uniqueID) : nullptr;
    return info && info->isSeen;
}

void InboxFeaturePreferenceDataManager::markAllSeen() {
    bool changed = false;
    // The exchange sets the flag and returns its old value, so `changed` becomes true only if a
    // record was still unseen. `|=` doesn't short-circuit, so the later records are marked too.
    for (const auto& info : infos)
        changed |= !std::exchange(info->isSeen, true);
    if (changed)
        saveDataInPreferences();
}

bool InboxFeaturePreferenceDataManager::isTileRewardCollected(const Tile& tile) {
    if (!tile)
        return false;
    GameUserPreferences& preferences = GameUserPreferences::Inst();
    const int64_t firstLaunch = preferences.getFirstLaunchServerTimeStamp();
    // After a clear with a first launch at 1000, a gift that starts at 999 counts as collected,
    // and one that starts at 1000 doesn't. A start time of -1 is also below 1000, so a gift
    // without a start limit counts as collected too.
    if (firstLaunch == -1 || (preferences.didClearData() && tile->startTime < firstLaunch)) {
        // The record has to be marked as well, because the handler's collectRewards looks at the
        // record's flag and doesn't call this method.
        updateIsTileRewardCollectedStatus(tile, true);
        return true;
    }
    const auto info = getUserTileInfoByID(tile->uniqueID);
    return info && !tile->rewards.empty() && info->isRewardCollectd;
}

void InboxFeaturePreferenceDataManager::updateIsTileRewardCollectedStatus(const Tile& tile, bool collected) {
    const auto info = tile ? getUserTileInfoByID(tile->uniqueID) : nullptr;
    if (!info)
        return;
    info->isRewardCollectd = collected;
    saveDataInPreferences();
}

bool InboxFeaturePreferenceDataManager::deleteOutdatedUserData(const Tiles& shown, const Tiles& configured) {
    const auto shownIds = idsOf(shown);
    const auto configuredIds = idsOf(configured);
    // A hidden message keeps its record only if its gift is collected and it is still configured.
    // A hidden message with an uncollected gift loses its record, so it is unseen again when it
    // returns.
    return std::erase_if(infos, [&](const auto& info) {
               return !shownIds.contains(info->tileSpecUniqueID) &&
                      !(info->isRewardCollectd && configuredIds.contains(info->tileSpecUniqueID));
           }) > 0;
}

void InboxFeaturePreferenceDataManager::updatePreferenceDataForTileSpecs(const Tiles& shown, const Tiles& configured) {
    bool changed = deleteOutdatedUserData(shown, configured);
    for (const auto& tile : shown) {
        // The search includes the records added in this loop, so two tiles with the same id get
        // one record.
        if (getUserTileInfoByID(tile->uniqueID))
            continue;
        infos.push_back(createUserTileInfo(tile));
        changed = true;
    }
    if (changed)
        saveDataInPreferences();
}
