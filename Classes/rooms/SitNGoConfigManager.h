#pragma once

#include "Classes/rooms/SitNGoConfig.h"

#include <map>
#include <mutex>
#include <string>

// The tournaments on offer, in the order of their file, for each game that has any. Events add theirs while game
// servers look them up, so any thread may call.
class SitNGoConfigManager {
public:
    using ConfigPtr = std::shared_ptr<SitNGoConfig>;
    using ConfigList = std::vector<ConfigPtr>;

    // The store of the process; null until the app installs one.
    static std::shared_ptr<SitNGoConfigManager> getInstance();
    static void setInstance(std::shared_ptr<SitNGoConfigManager> store);

    // Replaces the game's list. A wrong value anywhere leaves it as it is; a text that is no JSON array empties it.
    void parseJsonData(EGameId gameId, const std::string& json);
    // Replaces the tournament with the same buy-in and event, or adds it. Nothing happens for a game without a list.
    void addConfig(EGameId gameId, const ConfigPtr& config);

    // The first that fits, or null.
    ConfigPtr getConfigAtIndex(EGameId gameId, int64_t index) const;
    ConfigPtr getConfigForBuyIn(EGameId gameId, int64_t buyIn) const;
    ConfigPtr getConfigForCollectableID(int32_t collectableId) const;
    ConfigList getAllConfigs(EGameId gameId) const;
    ConfigList getAllConfigs(EGameId gameId, int32_t eventType) const;

    // The tournament that the player has chosen. Main thread only.
    ConfigPtr currentConfig;

private:
    mutable std::mutex mutex;
    std::map<EGameId, ConfigList> configs;
};
