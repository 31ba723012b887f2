#pragma once

#include <cstdint>
#include <memory>
#include <string>

class GenericPrizeValidator;
class MetaGameSystemConfig;
enum class ECurrencySource : int32_t;

// The event with the small games: its keys and its trophy. Main thread only.
class MetaGameSystemManager {
public:
    static MetaGameSystemManager& getInstance();

    void parseCDNConfigJsonFile();
    bool shouldShowTileOnDashboard() const;
    std::string getTileImagePath() const;
    int64_t getUserProgressForTrophy(int collectableId) const;
    // 0 too for a player whose profile is not known yet.
    int64_t getNumOfTrophiesWon(int64_t userId, int collectableId) const;
    int64_t getNumOfUserKeys() const;
    void increseSingleKeyProgressOnWinning(ECurrencySource source, int64_t chips);

    // Null without an event.
    std::shared_ptr<MetaGameSystemConfig> config;
    std::shared_ptr<GenericPrizeValidator> prizeValidator;
};
