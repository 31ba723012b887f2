/*
 * Adds up one participant's results round by round and converts the totals for sending. The binary
 * message carries the ids of player and room and the totals, while the JSON object has just the
 * user id and the rank.
 */
#include "Classes/server/UsersRoomStats.h"

#include "Classes/cards/Chips.h"
#include "Classes/cards/VADHandClass.h"
#include "Classes/server/schemas/Messages_generated.h"

#include <algorithm>

void UsersRoomStats::onMoneyWon(const VADHandClass& scoreHand, const VADHandClass& playerHand) {
    using StatusText = VADHandClass::StatusText;
    const auto isWin = [](int32_t code) {
        return code == static_cast<int32_t>(StatusText::BJ_WINBYBLACKJACK) ||
               code == static_cast<int32_t>(StatusText::BJ_WIN);
    };
    int64_t amount = scoreHand.balance;
    // A balance that equals the bet is no win by itself: with a bet of 50, a balance of 50 only
    // returns the stake, while 120 counts. A winning Blackjack status counts regardless of the
    // amounts.
    bool won = amount > playerHand.totalBet || isWin(static_cast<int32_t>(scoreHand.statusText));

    // Blackjack pays for each card set separately, and stores the result in the set's bet state.
    int64_t wonBySets = 0;
    for (size_t i = 0; i < scoreHand.cardSets.size(); ++i) {
        const auto set = static_cast<int64_t>(i);
        if (isWin(static_cast<int32_t>(scoreHand.getBetState(set)))) {
            addChipsTo(wonBySets, scoreHand.getBetAmount(set));
            won = true;
        }
    }
    // Winning sets replace the balance instead of adding to it: sets that won 100 and 200 give an
    // amount of 300.
    if (wonBySets > 0)
        amount = wonBySets;

    if (scoreHand.statusText != StatusText::BJ_LOSE)
        addChipsTo(moneyWon, amount);
    // Counts rounds, not card sets, so two winning sets still add one win.
    if (won)
        ++wins;
    biggestWin = std::max(biggestWin, amount);
    bestHandScore = std::max(bestHandScore, scoreHand.getScore(0));
}

void UsersRoomStats::getJsonObject(rapidjson::Value& object, rapidjson::Document::AllocatorType& allocator) const {
    object.AddMember("userId", userId, allocator);
    object.AddMember("rank", rank, allocator);
}

flatbuffers::Offset<FBSUsersRoomStats>
UsersRoomStats::serializeToFlatBuffer(flatbuffers::FlatBufferBuilder& builder) const {
    return CreateFBSUsersRoomStats(builder, sid, roomId, roundsPlayed, wins, moneyWon, biggestWin, bestHandScore);
}

void UsersRoomStats::serializeToFlatBufferFinal(flatbuffers::FlatBufferBuilder& builder) const {
    builder.Finish(serializeToFlatBuffer(builder));
}

// Leaves the user id, bot flag and rank as they are, because the message doesn't contain them.
void UsersRoomStats::deserializeFromFlatBuffer(const FBSUsersRoomStats& table) {
    sid = table.sid();
    roomId = table.roomId();
    roundsPlayed = table.roundsPlayed();
    wins = table.wins();
    moneyWon = table.moneyWon();
    biggestWin = table.biggestWin();
    bestHandScore = table.bestHandScore();
}
