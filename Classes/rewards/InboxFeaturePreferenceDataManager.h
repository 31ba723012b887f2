#pragma once

#include "Classes/rewards/UserInboxFeatureTileInfo.h"

class InboxFeatureTileSpec;

// What this player has seen and collected in his inbox. It lives in the preferences. Main thread only.
class InboxFeaturePreferenceDataManager {
public:
    using Tile = std::shared_ptr<InboxFeatureTileSpec>;
    using Tiles = std::vector<Tile>;

    static InboxFeaturePreferenceDataManager& getInstance();

    void init();
    void loadDataFromPreferences();
    void saveDataInPreferences() const;

    // Null without one.
    std::shared_ptr<UserInboxFeatureTileInfo> getUserTileInfoByID(const std::string& id) const;
    std::shared_ptr<UserInboxFeatureTileInfo> createUserTileInfo(const Tile& tile) const;
    bool isTileSeen(const Tile& tile) const;
    void markAllSeen();
    // A gift that began before the player's data was cleared counts as collected, and is marked so.
    bool isTileRewardCollected(const Tile& tile);
    void updateIsTileRewardCollectedStatus(const Tile& tile, bool collected);

    // Keeps the records of the messages that show, and of collected gifts as long as they are configured: one that only
    // hides for a while would pay again. True when any went; saves nothing.
    bool deleteOutdatedUserData(const Tiles& shown, const Tiles& configured);
    void updatePreferenceDataForTileSpecs(const Tiles& shown, const Tiles& configured);

private:
    InboxFeaturePreferenceDataManager();

    UserInboxFeatureTileInfo::Infos infos;
};
