#pragma once

#include "Classes/rewards/UserInboxFeatureTileInfo.h"

class InboxFeatureTileSpec;

// Records which inbox messages the player has seen, and which gifts they have collected. Stored in the preferences.
// Main thread only.
class InboxFeaturePreferenceDataManager {
public:
    using Tile = std::shared_ptr<InboxFeatureTileSpec>;
    using Tiles = std::vector<Tile>;

    static InboxFeaturePreferenceDataManager& getInstance();

    void init();
    void loadDataFromPreferences();
    void saveDataInPreferences() const;

    // Returns null if there is no record.
    std::shared_ptr<UserInboxFeatureTileInfo> getUserTileInfoByID(const std::string& id) const;
    std::shared_ptr<UserInboxFeatureTileInfo> createUserTileInfo(const Tile& tile) const;
    bool isTileSeen(const Tile& tile) const;
    void markAllSeen();
    // Returns whether the player has collected the gift. If the gift is from before they cleared the app's data, marks
    // it as collected first.
    bool isTileRewardCollected(const Tile& tile);
    void updateIsTileRewardCollectedStatus(const Tile& tile, bool collected);

    // Deletes the records of messages that aren't shown any more, and returns whether there were any. The record of a
    // collected gift is kept as long as the gift is configured. Otherwise a gift that was only hidden for a while could
    // be collected again. Doesn't save.
    bool deleteOutdatedUserData(const Tiles& shown, const Tiles& configured);
    void updatePreferenceDataForTileSpecs(const Tiles& shown, const Tiles& configured);

private:
    InboxFeaturePreferenceDataManager();

    UserInboxFeatureTileInfo::Infos infos;
};
