#pragma once

#include "Classes/server/BotInfo.h"

#include <cstdint>
#include <map>
#include <mutex>
#include <string>
#include <utility>
#include <vector>

class ServerConfig;

// Chooses the bots for all servers of the process. They come from a small batch that is replaced from time to time, so
// that players meet the same ones again. Each bot of the batch is seated once before any is repeated. Thread-safe.
class BotDetails {
public:
    static BotDetails& getIns();

    void readBotDetailsFromFile(const std::string& path, const ServerConfig& config);
    // Adds the bots of a JSON document, such as {"botdetails": [{"name": "Ann", "picture": 12}]}. Without a "picture",
    // they get the first ones in turn. If `cdnPictures` is true, they get downloadable pictures, numbered from
    // firstCdnPicture on. Returns the number of bots and the next free bot id.
    std::pair<int64_t, int64_t> readBotDetailsFromData(const std::string& json, bool cdnPictures,
                                                       int64_t firstCdnPicture);
    // Adds bots with names such as "Guest2731": the prefix and a number. The number is random if randomNumberNames is
    // true, otherwise it's the bot id plus 1. If fixedPicture is true, all bots get the same picture, otherwise random
    // ones. The ids start with firstBotId.
    void addGuestBots(int64_t firstBotId, int64_t count, bool randomNumberNames, bool fixedPicture,
                      const std::string& namePrefix);

    // Return the next bot to seat, or -1 if there is none. Bots in `avoid` are never returned, and bots with one of the
    // avoided pictures only if all others are taken. If there is a guest in `avoid`, bots with names are preferred.
    int64_t getRandomBotId(const ServerConfig& config);
    int64_t getRandomBotId(const std::vector<int64_t>& avoid, const ServerConfig& config,
                           const std::vector<int64_t>& avoidedPictures = {});
    // Saves a simulated friend whom players can join.
    void addFriend(const BotInfo& bot);
    // If this user is such a friend, seats them next, at whichever table needs a bot first. Otherwise returns false.
    bool seatFriend(int64_t userId);
    void refillTotalBotPoolIfNeeded(const ServerConfig& config, bool force);
    // Replaces the batch. If the bots came from a file, first reads it again.
    void reloadBotDetails_http(const ServerConfig& config);

    bool isBotId(int64_t id) const;
    // These return a bot's data. For an unknown id, the strings and the user id are those of a random bot.
    std::string getNameForId(int64_t botId) const;
    std::string getNameV2ForId(int64_t botId) const;
    std::string getFBIDForId(int64_t botId) const;
    std::string getCDNProfilePicID(int64_t botId) const;
    int64_t getUserIdForId(int64_t botId) const;
    int64_t getProfilePicIdforId(int64_t botId) const;
    bool getIsVIPForId(int64_t botId) const;
    // Returns a random number of fame points, from 0 to 9.9 times the base.
    int64_t getFamePointsForId(int64_t botId, int64_t base) const;

    void logAllPools() const;

private:
    BotDetails() = default;
    const BotInfo& findOrRandom(int64_t botId) const;
    void startNewBatch(const ServerConfig& config);
    static void shuffle(std::vector<int64_t>& ids);

    mutable std::recursive_mutex mutex;
    std::map<int64_t, BotInfo> roster;
    // Bots for the next batches. The last one is taken first.
    std::vector<int64_t> totalPool;
    // The current batch.
    std::vector<int64_t> stablePool;
    // Bots that are seated next, starting with the last one. Refilled from the current batch when it's empty.
    std::vector<int64_t> botBag;
    // The bots of addFriend(), by user id.
    std::map<int64_t, BotInfo> friends;
    // The bot set by seatFriend(), or -1.
    int64_t firstInLine = -1;
    bool loadedFromFile = false;
    std::string rosterFilePath;
    int64_t nextUserId = 3500000;
    // In seconds since 1970, or -1 if there was no batch yet.
    int64_t lastBatchTime = -1;
};
