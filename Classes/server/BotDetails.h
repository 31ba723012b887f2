#pragma once

#include "Classes/server/BotInfo.h"

#include <cstdint>
#include <map>
#include <mutex>
#include <string>
#include <utility>
#include <vector>

class ServerConfig;

// The bots that all servers of the process may seat, and who comes next: for a while a small batch of them, so that a
// player meets the same faces again, each once before any repeats. Any thread may call.
class BotDetails {
public:
    static BotDetails& getIns();

    void readBotDetailsFromFile(const std::string& path, const ServerConfig& config);
    // Adds the bots of a document. Returns their number and the next free bot id.
    std::pair<int64_t, int64_t> readBotDetailsFromData(const std::string& json, bool cdnPictures,
                                                       int64_t firstCdnPicture);
    // Bots named by the prefix and a number, with ids from the first one up.
    void addGuestBots(int64_t firstBotId, int64_t count, bool randomNumberNames, bool fixedPicture,
                      const std::string& namePrefix);

    // The next bot to seat, not one of those to avoid, and with none of the pictures as long as there is such a bot. -1
    // when there is none at all.
    int64_t getRandomBotId(const ServerConfig& config);
    int64_t getRandomBotId(const std::vector<int64_t>& avoid, const ServerConfig& config,
                           const std::vector<int64_t>& avoidedPictures = {});
    // He gets the next seat for a bot, whichever table has one. The roster takes him in when it does not know his user
    // id yet.
    void seatNext(const BotInfo& bot);
    void refillTotalBotPoolIfNeeded(const ServerConfig& config, bool force);
    // Starts over with the roster, read again when it came from a file.
    void reloadBotDetails_http(const ServerConfig& config);

    bool isBotId(int64_t id) const;
    // An unknown id gets the text or user id of some other bot.
    std::string getNameForId(int64_t botId) const;
    std::string getNameV2ForId(int64_t botId) const;
    std::string getFBIDForId(int64_t botId) const;
    std::string getCDNProfilePicID(int64_t botId) const;
    int64_t getUserIdForId(int64_t botId) const;
    int64_t getProfilePicIdforId(int64_t botId) const;
    bool getIsVIPForId(int64_t botId) const;
    // 0 to 9.9 times the base, by chance.
    int64_t getFamePointsForId(int64_t botId, int64_t base) const;

    void logAllPools() const;

private:
    BotDetails() = default;
    const BotInfo& findOrRandom(int64_t botId) const;
    void startNewBatch(const ServerConfig& config);
    static void shuffle(std::vector<int64_t>& ids);

    mutable std::recursive_mutex mutex;
    std::map<int64_t, BotInfo> roster;
    // Drawn from the back.
    std::vector<int64_t> totalPool;
    std::vector<int64_t> stablePool;
    std::vector<int64_t> botBag;
    // Goes before all of them once; -1 for nobody.
    int64_t firstInLine = -1;
    bool loadedFromFile = false;
    std::string rosterFilePath;
    int64_t nextUserId = 3500000;
    // Seconds since 1970, -1 for never.
    int64_t lastBatchTime = -1;
};
