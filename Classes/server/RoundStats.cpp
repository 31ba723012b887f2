/*
 * Builds the statistics of one round and turns them into JSON. initializeForNonRanking() first
 * creates records for the human players, onBetActionFromUser() then notes in them how a player
 * went all in, and a second initializeForNonRanking() after the payout fills in the results.
 * Records are found by `sid`, so the second pass updates them instead of adding new ones. clear()
 * empties the object for the next round.
 */
#include "Classes/server/RoundStats.h"

#include "Classes/cards/VADGameStateClass.h"
#include "Classes/server/ClientInfo.h"
#include "Classes/server/IGameRoom.h"
#include "Classes/server/UserRoundStats.h"
#include "app_core/http/ServerLog.h"
#include "app_core/text/JsonText.h"

#include <algorithm>

void UserRoundStats::getJsonObject(rapidjson::Value& object, rapidjson::Document::AllocatorType& allocator) const {
    object.AddMember("sid", sid, allocator);
    object.AddMember("userId", userId, allocator);
    object.AddMember("score", score, allocator);
    // Passing the allocator copies the string, so the JSON doesn't depend on this object
    // afterwards.
    object.AddMember("fbId", rapidjson::Value(fbId, allocator), allocator);
    object.AddMember("scoreId", rapidjson::Value(VADHandClass::statusTextIdToString(scoreId), allocator), allocator);
    object.AddMember("totalBetInRound", totalBetInRound, allocator);
    object.AddMember("winningInRound", winningInRound, allocator);
    object.AddMember("finalbetAction",
                     rapidjson::Value(VadBetActionClass::getStringForActionType(finalbetAction), allocator), allocator);
    rapidjson::Value cards(rapidjson::kArrayType);
    for (const int16_t card : cardIds)
        cards.PushBack(static_cast<int>(card), allocator);
    object.AddMember("cardIds", cards, allocator);
    object.AddMember("allInType", rapidjson::Value(EAllInType_toString(allInType), allocator), allocator);
}

// Dropping the records matters because a player who left would otherwise appear in the next
// round's report. The -1 values stay until the next initialization.
void RoundStats::clear() {
    gameId = EGameId::POKER;
    roomType = ERoomType::PKR_NORMAL;
    minBuyIn = -1;
    maxBuyIn = -1;
    maxPlayers = -1;
    numTableCards = -1;
    userRoundStats.clear();
}

std::shared_ptr<UserRoundStats> RoundStats::getUserStatsForSID(int64_t sid) const {
    const auto found = std::find_if(userRoundStats.begin(), userRoundStats.end(),
                                    [sid](const auto& stats) { return stats->sid == sid; });
    return found == userRoundStats.end() ? nullptr : *found;
}

void RoundStats::addUserRoundStats(std::shared_ptr<UserRoundStats> stats) {
    userRoundStats.push_back(std::move(stats));
}

// Keeps an existing record, and with it the all-in type that was set between the two passes.
std::shared_ptr<UserRoundStats> RoundStats::getOrInitUserRoundStats(int64_t sid) {
    auto stats = getUserStatsForSID(sid);
    if (!stats) {
        stats = std::make_shared<UserRoundStats>(sid);
        addUserRoundStats(stats);
    }
    return stats;
}

void RoundStats::initializeCommonFields(const IGameRoom& room, const VADGameStateClass& state) {
    gameId = room.getGameId();
    roomType = room.getRoomType();
    minBuyIn = state.minBuyIn;
    maxBuyIn = state.maxBuyIn;
    maxPlayers = state.numberOfSeats;
}

void RoundStats::initializeForNonRanking(const IGameRoom& room, const VADGameStateClass& state) {
    initializeCommonFields(room, state);
    const auto board = state.getHandById(VADHandClass::boardId);
    numTableCards = board ? board->getNumCards(0) : 0;

    for (const auto& hand : state.hands) {
        const auto client = room.getClientOfId(hand->id);
        // Skips hands with ids below 1, bots, and players whose client is gone. If a player leaves
        // after the first pass, the record stays with the values from then.
        if (hand->id < 1 || hand->isBot || !client)
            continue;
        const auto stats = getOrInitUserRoundStats(hand->id);
        stats->userId = client->userId;
        stats->fbId = client->fbId;
        const auto scoreHand = state.getscoreHand(client->sid);
        // A player without a score hand gets the score 0, the status NONE and no winnings.
        stats->score = scoreHand ? scoreHand->getScore(0) : 0;
        stats->scoreId = scoreHand ? scoreHand->statusText : VADHandClass::StatusText::NONE;
        stats->winningInRound = scoreHand ? scoreHand->balance : 0;
        stats->totalBetInRound = hand->totalBet;
        stats->finalbetAction = hand->getBetState(0);
        // This runs twice per round, so without clearing, two cards would become four.
        stats->cardIds.clear();
        for (const auto& card : hand->getCardList(0))
            stats->cardIds.push_back(card->id);
    }
}

void RoundStats::onBetActionFromUser(const IGameRoom& room, const VADGameStateClass& state, int64_t sid,
                                     int32_t cardSetIndex, int64_t amount, ActionType action) {
    const auto hand = state.getHandById(sid);
    const auto stats = getUserStatsForSID(sid);
    // Records are only created at initialization, and not for bots. Bots' actions are therefore
    // dropped here, and so are all actions if the round wasn't initialized.
    if (!hand || !stats || !room.getClientOfId(sid))
        return;
    if (action == ActionType::RAISE) {
        // The balance is still the one before the action: a player with 500 chips who raises with
        // 500 puts in everything. A raise with 300 only sets a type if it makes the others go all
        // in.
        if (amount == hand->balance)
            stats->allInType = EAllInType::VoluntaryAllIn;
        else if (state.isBetActionMakingOthersAllIn(sid, cardSetIndex, amount, action))
            stats->allInType = EAllInType::MadeAllOthersAllIn;
    } else if (action == ActionType::ALLIN) {
        // With a current bet of 200, going all in with 350 is voluntary, while 150 or exactly 200
        // counts as forced by the others.
        stats->allInType = state.currentBet < amount ? EAllInType::VoluntaryAllIn : EAllInType::ForcedByOthers;
    }
}

void RoundStats::getJsonObject(rapidjson::Document& document, rapidjson::Document::AllocatorType& allocator) const {
    document.SetObject();
    document.AddMember("gameId", rapidjson::Value(EGameId_toString(gameId), allocator), allocator);
    document.AddMember("roomType", rapidjson::Value(ERoomType_toString(roomType), allocator), allocator);
    document.AddMember("minBuyIn", minBuyIn, allocator);
    document.AddMember("maxBuyIn", maxBuyIn, allocator);
    document.AddMember("maxPlayers", maxPlayers, allocator);
    document.AddMember("numTableCards", numTableCards, allocator);
    rapidjson::Value players(rapidjson::kArrayType);
    for (const auto& stats : userRoundStats) {
        rapidjson::Value player(rapidjson::kObjectType);
        stats->getJsonObject(player, allocator);
        players.PushBack(player, allocator);
    }
    document.AddMember("userRoundStats", players, allocator);
}

std::string RoundStats::getJsonString() const {
    rapidjson::Document document;
    // The document's own allocator holds the values, so they live as long as the document.
    getJsonObject(document, document.GetAllocator());
    std::string text = toJsonText(document);
    ServerLog::log(LOGLEVEL::INFO, text);
    return text;
}
