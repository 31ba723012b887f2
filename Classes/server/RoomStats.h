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

// Statistics of one room: rounds, joins, and the flow of chips between players and bots. The room reports its events
// here. The server's configuration decides which statistics are written.
class RoomStats {
public:
    using ActionType = VadBetActionClass::ActionType;
    using LevelMap = std::map<int32_t, int64_t>;

    RoomStats(EGameId game, int64_t room, int64_t minimumBuyIn, int64_t maximumBuyIn)
        : gameId(game), roomId(room), minBuyIn(minimumBuyIn), maxBuyIn(maximumBuyIn) {}

    void onUserJoined(const std::shared_ptr<ClientInfo>& client);
    void onBotJoined(const std::shared_ptr<Bot>& bot);
    // Do nothing, since the records of participants who left are kept.
    void onUserExit(const std::shared_ptr<ClientInfo>&, ERoomExitMethod) {}
    void onBotExit(const std::shared_ptr<Bot>&, ERoomExitMethod) {}

    void onGameStarted(GameRoom& room, const std::shared_ptr<VADGameStateClass>& state);
    // Records an action. Call it before the room applies the action.
    void onBetActionFromUser(GameRoom& room, const std::shared_ptr<VADGameStateClass>& state, int64_t sid,
                             int32_t cardSetIndex, int64_t amount, ActionType action);
    void onRoundOver();
    void onMoneyDistributionComplete(GameRoom& room, const std::shared_ptr<VADGameStateClass>& state);
    // Reports the final places of these players in a tournament. Each is only reported once.
    void onPlacesFinal(GameRoom& room, const std::vector<int64_t>& sids);
    // Called when the room closes. Reports the places that weren't reported yet.
    void onGameOver(GameRoom& room, const std::shared_ptr<VADGameStateClass>& state);
    void onUnclaimedMoneyRemaining(int64_t amount) { totalUnclaimedMoney += amount; }

    // Returns null if nobody with this id has joined.
    std::shared_ptr<UsersRoomStats> getUsersRoomStats(int64_t sid) const;
    // Returns 7 if the participant has no rank.
    int32_t getRankForSID(int64_t sid) const;
    // Returns 0 to 4, or -1 if the bot has no level.
    static int32_t getBotLevelForStats(const GameRoom* room, int64_t botId);

    // Fills the document with the room's buy-ins and the statistics of these participants.
    void getJsonObject(rapidjson::Document& document, rapidjson::Document::AllocatorType& allocator,
                       const std::vector<int64_t>& sids) const;
    // Returns the document of getJsonObject() as a string, and also writes it to the server log.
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
    // Chips that players and bots won, or lost if negative: in the last round, and since the room was created.
    int64_t lastRoundHumanNetDelta = 0;
    int64_t lastRoundBotNetDelta = 0;
    int64_t totalHumanNetDelta = 0;
    int64_t totalBotNetDelta = 0;
    LevelMap lastRoundBotNetDeltaByLevel;
    LevelMap totalBotNetDeltaByLevel;
    LevelMap lastRoundBotHandsByLevel;
    // Bots that left before the payout of a round: the chips that they had put in, and their number.
    int64_t totalRemovedBotContribution = 0;
    int64_t totalRemovedBotHands = 0;
    LevelMap totalRemovedBotContributionByLevel;
    // The participants' places. Set by tournament rooms.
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
