#pragma once

#include "Classes/cards/VadBetActionClass.h"
#include "Classes/server/ERoomExitMethod.h"
#include "app_core/settings/EGameId.h"
#include "engine/core/Json.h"

#include <cstdint>
#include <map>
#include <memory>
#include <string>
#include <vector>

class Bot;
class ClientInfo;
class GameRoom;
class RoundStats;
class UsersRoomStats;
class VADGameStateClass;

// Counts what happens in one room: rounds, joins, and how chips flow between players and bots. The room reports to it
// and it writes the statistics that the server's configuration asks for.
class RoomStats {
public:
    using ActionType = VadBetActionClass::ActionType;
    using LevelMap = std::map<int32_t, int64_t>;

    RoomStats(EGameId game, int64_t room, int64_t minimumBuyIn, int64_t maximumBuyIn)
        : gameId(game), roomId(room), minBuyIn(minimumBuyIn), maxBuyIn(maximumBuyIn) {}

    void onUserJoined(const std::shared_ptr<ClientInfo>& client);
    void onBotJoined(const std::shared_ptr<Bot>& bot);
    // The record of who left stays.
    void onUserExit(const std::shared_ptr<ClientInfo>&, ERoomExitMethod) {}
    void onBotExit(const std::shared_ptr<Bot>&, ERoomExitMethod) {}

    void onGameStarted(GameRoom& room, const std::shared_ptr<VADGameStateClass>& state);
    // Call it before the room applies the action.
    void onBetActionFromUser(GameRoom& room, const std::shared_ptr<VADGameStateClass>& state, int64_t sid,
                             int32_t cardSetIndex, int64_t amount, ActionType action);
    void onRoundOver();
    void onMoneyDistributionComplete(GameRoom& room, const std::shared_ptr<VADGameStateClass>& state);
    // In a tournament the places of these players are final: each is reported once.
    void onPlacesFinal(GameRoom& room, const std::vector<int64_t>& sids);
    // The room closes: reports the places of which nobody has heard.
    void onGameOver(GameRoom& room, const std::shared_ptr<VADGameStateClass>& state);
    void onUnclaimedMoneyRemaining(int64_t amount) { totalUnclaimedMoney += amount; }

    // Null when nobody of that id joined.
    std::shared_ptr<UsersRoomStats> getUsersRoomStats(int64_t sid) const;
    // 7 for who has no rank.
    int32_t getRankForSID(int64_t sid) const;
    // 0 to 4; -1 for a bot without a level.
    static int32_t getBotLevelForStats(const GameRoom* room, int64_t botId);

    // The places of these participants.
    void getJsonObject(rapidjson::Document& document, rapidjson::Document::AllocatorType& allocator,
                       const std::vector<int64_t>& sids) const;
    // Also writes it to the server log.
    std::string getJsonString(const std::vector<int64_t>& sids) const;
    static std::string getBotLevelMapString(const LevelMap& levels);
    std::string getLastRoundBotNetDeltaByLevelString() const {
        return getBotLevelMapString(lastRoundBotNetDeltaByLevel);
    }
    std::string getTotalBotNetDeltaByLevelString() const { return getBotLevelMapString(totalBotNetDeltaByLevel); }
    std::string getLastRoundBotHandsByLevelString() const { return getBotLevelMapString(lastRoundBotHandsByLevel); }
    std::string getTotalRemovedBotContributionByLevelString() const {
        return getBotLevelMapString(totalRemovedBotContributionByLevel);
    }

    const EGameId gameId;
    const int64_t roomId;
    const int64_t minBuyIn;
    const int64_t maxBuyIn;
    int64_t numGamesPlayed = 0;
    int64_t numUsersJoined = 0;
    int64_t numBotsJoined = 0;
    int64_t totalMoneyWon = 0;
    int64_t totalUnclaimedMoney = 0;
    // What players and bots won or lost, in the last round and since the room was made.
    int64_t lastRoundHumanNetDelta = 0;
    int64_t lastRoundBotNetDelta = 0;
    int64_t totalHumanNetDelta = 0;
    int64_t totalBotNetDelta = 0;
    LevelMap lastRoundBotNetDeltaByLevel;
    LevelMap totalBotNetDeltaByLevel;
    LevelMap lastRoundBotHandsByLevel;
    // Of bots that left before a round was paid.
    int64_t totalRemovedBotContribution = 0;
    int64_t totalRemovedBotHands = 0;
    LevelMap totalRemovedBotContributionByLevel;
    // Kept by the tournament rooms: a participant's place.
    std::map<int64_t, int32_t> rankTable;

private:
    // A participant at the start of the round.
    struct Start {
        int64_t balance = 0;
        bool isBot = false;
        int32_t botLevel = -1;
        int64_t chipsPutIn = 0;
    };

    void settle(int64_t id, const Start& start, const VADGameStateClass& state);

    std::map<int64_t, std::shared_ptr<UsersRoomStats>> userRoomStats;
    std::shared_ptr<RoundStats> roundStats;
    std::map<int64_t, Start> starts;
};
