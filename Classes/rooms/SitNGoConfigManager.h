#pragma once

#include "Classes/rooms/SitNGoConfig.h"

#include <map>
#include <mutex>
#include <string>

// The tournaments on offer for each game, in the order of their file. Thread-safe, since events add theirs while game
// servers look them up.
class SitNGoConfigManager {
public:
    using ConfigPtr = std::shared_ptr<SitNGoConfig>;
    using ConfigList = std::vector<ConfigPtr>;

    // Returns the instance of this process, or null until the app sets one.
    static std::shared_ptr<SitNGoConfigManager> getInstance();
    static void setInstance(std::shared_ptr<SitNGoConfigManager> store);

    // Replaces the game's list. If any value has the wrong type, the list doesn't change. If the string isn't a JSON
    // array, the list becomes empty.
    void parseJsonData(EGameId gameId, const std::string& json);
    // Replaces the tournament with the same buy-in and event, or adds this one. Does nothing if the game has no list.
    void addConfig(EGameId gameId, const ConfigPtr& config);

    // The functions for one tournament return the first that matches, or null.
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
