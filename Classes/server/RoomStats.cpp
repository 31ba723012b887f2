/*
 * Measures how chips move between the players and bots of one room, and writes reports on rounds
 * and final places. onGameStarted() stores each participant's chips in `starts`, bets add to those
 * entries, and onMoneyDistributionComplete() compares them with the balances after the payout, so
 * the calls must come in this order. The records made when someone joins stay in `userRoomStats`,
 * and the reports on final places are built from them.
 */
#include "Classes/server/RoomStats.h"

#include "Classes/cards/Chips.h"
#include "Classes/cards/TableTime.h"
#include "Classes/cards/VADGameStateClass.h"
#include "Classes/server/Bot.h"
#include "Classes/server/ClientInfo.h"
#include "Classes/server/GameRoom.h"
#include "Classes/server/RoundStats.h"
#include "Classes/server/ServerConfig.h"
#include "Classes/server/StatisticsReport.h"
#include "Classes/server/UsersRoomStats.h"
#include "app_core/http/ServerLog.h"
#include "app_core/text/JsonText.h"

namespace {

// The aggression and IQ of the poker bots of one level. A bot's level is found by comparing its values with these.
struct BotLevel {
    int32_t aggression;
    int32_t iq;
};
// The index is the level, so it decides the keys of the maps by level and the names L0 to L4 in
// getBotLevelMapString(). Reordering the entries would change what those numbers mean. Levels 2
// and 3 share the aggression 55, so only the IQ tells them apart.
constexpr BotLevel botLevels[] = {{40, 5}, {25, 20}, {55, 55}, {55, 75}, {75, 75}};
constexpr int32_t levelCount = std::size(botLevels);

constexpr int32_t rankWithoutEntry = 7;

constexpr StatisticsReport roundReport{0, "/stats/roundStats/submit", "roundStats", EKafkaLogType::ROUND_STATS};
constexpr StatisticsReport gameEndReport{0, "/stats/roomStats/submitongameover", "roomStats",
                                         EKafkaLogType::GAME_END_STATS};

int64_t valueAt(const RoomStats::LevelMap& levels, int32_t level) {
    const auto found = levels.find(level);
    return found == levels.end() ? 0 : found->second;
}

} // namespace

void RoomStats::onUserJoined(const std::shared_ptr<ClientInfo>& client) {
    ++numUsersJoined;
    userRoomStats[client->sid] = std::make_shared<UsersRoomStats>(client->sid, client->userId, false, roomId);
}

// A bot's id serves as both sid and user id. Bots share the map with players, so their ids must
// differ from the players' sids.
void RoomStats::onBotJoined(const std::shared_ptr<Bot>& bot) {
    ++numBotsJoined;
    userRoomStats[bot->botId] = std::make_shared<UsersRoomStats>(bot->botId, bot->botId, true, roomId);
}

// Takes the snapshot against which settle() measures the round. It drops the previous round's
// entries first, so a null state leaves nothing to settle.
void RoomStats::onGameStarted(GameRoom& room, const std::shared_ptr<VADGameStateClass>& state) {
    starts.clear();
    lastRoundBotNetDeltaByLevel.clear();
    lastRoundBotHandsByLevel.clear();
    lastRoundHumanNetDelta = 0;
    lastRoundBotNetDelta = 0;
    if (!roundStats)
        roundStats = std::make_shared<RoundStats>();
    if (!state)
        return;
    for (const auto& hand : state->hands) {
        if (hand->id > 0) {
            // The level is looked up now because the bot may have left the room by the payout,
            // when settle() still needs it. The chips put in begin with what the hand has already
            // bet.
            starts[hand->id] = {hand->balance, hand->isBot, hand->isBot ? getBotLevelForStats(&room, hand->id) : -1,
                                hand->getBetAmount(0)};
        }
    }
    // This creates the players' records. RoundStats::onBetActionFromUser() ignores players without
    // one, so doing it only at the payout would lose how they went all in.
    if (room.getServerConfig().stats_enabled_on_round_end)
        roundStats->initializeForNonRanking(room, *state);
}

void RoomStats::onBetActionFromUser(GameRoom& room, const std::shared_ptr<VADGameStateClass>& state, int64_t sid,
                                    int32_t cardSetIndex, int64_t amount, ActionType action) {
    const auto start = starts.find(sid);
    if (amount > 0 && start != starts.end())
        addChipsTo(start->second.chipsPutIn, amount);
    if (!roundStats)
        roundStats = std::make_shared<RoundStats>();
    roundStats->onBetActionFromUser(room, *state, sid, cardSetIndex, amount, action);
}

void RoomStats::onRoundOver() {
    for (const auto& [sid, stats] : userRoomStats)
        stats->onRoundOver();
    ++numGamesPlayed;
}

// Books the result of one participant. A hand that is still there counts with its change: 1000
// chips at the start and 1300 now give +300. A bot without a hand has no final balance, so the
// chips it put in are counted as its contribution instead. A player without a hand changes no
// total.
void RoomStats::settle(int64_t id, const Start& start, const VADGameStateClass& state) {
    const auto hand = state.getHandById(id);
    if (hand && start.isBot) {
        const int64_t delta = addChips(hand->balance, -start.balance);
        addChipsTo(lastRoundBotNetDelta, delta);
        addChipsTo(totalBotNetDelta, delta);
        if (start.botLevel >= 0) {
            addChipsTo(lastRoundBotNetDeltaByLevel[start.botLevel], delta);
            addChipsTo(totalBotNetDeltaByLevel[start.botLevel], delta);
            ++lastRoundBotHandsByLevel[start.botLevel];
        }
    } else if (hand) {
        const int64_t delta = addChips(hand->balance, -start.balance);
        addChipsTo(lastRoundHumanNetDelta, delta);
        addChipsTo(totalHumanNetDelta, delta);
    } else if (start.isBot) {
        addChipsTo(totalRemovedBotContribution, start.chipsPutIn);
        ++totalRemovedBotHands;
        if (start.botLevel >= 0)
            addChipsTo(totalRemovedBotContributionByLevel[start.botLevel], start.chipsPutIn);
    }
}

// Call it once per round, with a valid state. The entries in `starts` stay until the next round
// starts, so a second call would add the same changes to the room's totals again.
void RoomStats::onMoneyDistributionComplete(GameRoom& room, const std::shared_ptr<VADGameStateClass>& state) {
    lastRoundHumanNetDelta = 0;
    lastRoundBotNetDelta = 0;
    lastRoundBotNetDeltaByLevel.clear();
    lastRoundBotHandsByLevel.clear();
    for (const auto& [id, start] : starts)
        settle(id, start, *state);

    for (const auto& scoreHand : state->scoreHands) {
        if (scoreHand->balance >= 1)
            addChipsTo(totalMoneyWon, scoreHand->balance);
        const auto stats = getUsersRoomStats(scoreHand->id);
        const auto hand = state->getHandById(scoreHand->id);
        if (stats && hand)
            stats->onMoneyWon(*scoreHand, *hand);
    }

    const ServerConfig& config = room.getServerConfig();
    if (config.stats_enabled_on_round_end && roundStats) {
        // The second pass brings the records from the start of the round up to date with scores,
        // winnings and cards. The types of all-ins stay.
        roundStats->initializeForNonRanking(room, *state);
        const std::string text = roundStats->getJsonString();
        roundReport.write(config, config.httpsend_stats_enabled_on_round_end, config.kafka_stats_enabled_on_round_end,
                          text);
        roundStats->clear();
    }
}

void RoomStats::onPlacesFinal(GameRoom& room, const std::vector<int64_t>& sids) {
    const ServerConfig& config = room.getServerConfig();
    const int64_t age = tableSecs() - room.creationTime;
    // The room must be older than the minimum: with a minimum of 60 seconds, an age of 60 is still
    // too young. Returning here marks nobody as reported, so a later call can still report them.
    if (!config.stats_enabled_on_game_end || age <= config.min_seconds_after_room_spawn_for_logging_game_end_stats ||
        numGamesPlayed < config.min_rounds_for_logging_game_end_stats)
        return;
    std::vector<int64_t> news;
    for (const int64_t sid : sids) {
        const auto stats = getUsersRoomStats(sid);
        // std::exchange() sets the mark and returns the old one, so an id that appears twice in
        // the list is reported once. Bots fail the test before it and aren't marked.
        if (stats && !stats->isBot && !std::exchange(stats->isRankReported, true)) {
            stats->rank = getRankForSID(sid);
            news.push_back(sid);
        }
    }
    if (!news.empty()) {
        gameEndReport.write(config, config.httpsend_stats_enabled_on_game_end, config.kafka_stats_enabled_on_game_end,
                            getJsonString(news));
    }
}

void RoomStats::onGameOver(GameRoom& room, const std::shared_ptr<VADGameStateClass>&) {
    std::vector<int64_t> all;
    for (const auto& [sid, stats] : userRoomStats)
        all.push_back(sid);
    // The list may include bots and players already reported, since onPlacesFinal() filters them
    // out.
    onPlacesFinal(room, all);
}

std::shared_ptr<UsersRoomStats> RoomStats::getUsersRoomStats(int64_t sid) const {
    const auto found = userRoomStats.find(sid);
    return found == userRoomStats.end() ? nullptr : found->second;
}

int32_t RoomStats::getRankForSID(int64_t sid) const {
    const auto found = rankTable.find(sid);
    return found == rankTable.end() ? rankWithoutEntry : found->second;
}

// Both values must match exactly: 55 and 75 give level 3, but 55 and 60 give -1. A null room or an
// unknown bot also gives -1.
int32_t RoomStats::getBotLevelForStats(const GameRoom* room, int64_t botId) {
    const auto bot = room ? room->getBotWithId(botId) : nullptr;
    for (int32_t level = 0; bot && level < levelCount; ++level)
        if (bot->aggression == botLevels[level].aggression && bot->iq == botLevels[level].iq)
            return level;
    return -1;
}

void RoomStats::getJsonObject(rapidjson::Document& document, rapidjson::Document::AllocatorType& allocator,
                              const std::vector<int64_t>& sids) const {
    document.SetObject();
    document.AddMember("gameId", rapidjson::Value(EGameId_toString(gameId), allocator), allocator);
    document.AddMember("minBuyIn", minBuyIn, allocator);
    document.AddMember("maxBuyIn", maxBuyIn, allocator);
    rapidjson::Value users(rapidjson::kArrayType);
    for (const int64_t sid : sids) {
        if (const auto stats = getUsersRoomStats(sid)) {
            rapidjson::Value user(rapidjson::kObjectType);
            stats->getJsonObject(user, allocator);
            users.PushBack(user, allocator);
        }
    }
    document.AddMember("userRoomStats", users, allocator);
}

std::string RoomStats::getJsonString(const std::vector<int64_t>& sids) const {
    rapidjson::Document document;
    getJsonObject(document, document.GetAllocator(), sids);
    std::string text = toJsonText(document);
    ServerLog::log(LOGLEVEL::INFO, text);
    return text;
}

// Lists the levels in order, with 0 for those missing in the map: 150 for level 0 and -20 for
// level 3 become {"L0":150,"L1":0,"L2":0,"L3":-20,"L4":0}.
std::string RoomStats::getBotLevelMapString(const LevelMap& levels) {
    std::string text;
    for (int32_t level = 0; level < levelCount; ++level)
        text += (level == 0 ? "{\"L" : ",\"L") + std::to_string(level) + "\":" + std::to_string(valueAt(levels, level));
    return text + "}";
}
