/*
 * Plays random poker in a room with clients and bots, and checks after the changes that the table
 * is still consistent. RoomStory drives the story through the overridden methods: clientsAct makes
 * a sensible or an arbitrary move, and check compares the chips found at the table with the
 * expected total, then looks at the cards and the turn. Chips, cards and turn limits must hold
 * whatever the clients send.
 */
#include "tests/rooms/PokerTable.h"
#include "tests/rooms/RoomStory.h"

#include <gtest/gtest.h>

namespace {

class PokerStory : public RoomStory {
public:
    PokerStory() : RoomStory("poker") {
        open(std::make_shared<PokerGameRoom>(1, false, 2500, 25000, rig.config, EGameVariation::NONE), 4);
    }

private:
    PokerGameRoom& table() const { return static_cast<PokerGameRoom&>(*room); }
    PokerGameState& state() const { return static_cast<PokerGameState&>(*room->gameState); }

    // The amounts run from 1 to 60 or from 100 to 30099, so players come with less than the
    // minimum buy-in of 2500 as well as with more than the maximum of 25000.
    int64_t drawMoney() override { return chance(10) ? 1 + draw(60) : 100 + draw(30000); }
    // A new hand may have posted its blind already.
    int64_t chipsOf(const VADHandClass& hand) const override { return hand.balance + hand.betAmounts[0]; }

    void check() override {
        int64_t found = state().getHandById(VADHandClass::potId)->balance;
        // Bets of players who left during a round belong to no hand until they are collected, so
        // they are added separately.
        found += std::accumulate(state().abandonedBets.begin(), state().abandonedBets.end(), int64_t{0});
        for (const auto& hand : state().hands) {
            // Only ids from 1 count here. The pot's balance has been added above.
            if (hand->id >= 1)
                found += hand->balance + hand->betAmounts[0];
        }
        ASSERT_EQ(found, chips) << "hand " << room->roundCounter << ", phase " << state().phase;
        // The exchange stores the new phase and returns the old one, so the cards are checked once
        // per change of phase. The initial -1 makes the first check run too.
        if (std::exchange(phase, state().phase) != state().phase)
            checkCards();
        checkTurn();
    }

    // No card may exist twice, and between hands all must be in the deck.
    void checkCards() {
        std::set<int16_t> seen;
        for (const auto& hand : state().hands) {
            for (const auto& card : hand->cardSets[0])
                ASSERT_TRUE(seen.insert(card->id).second) << "card " << card->id << ", phase " << phase;
        }
        if (phase == PokerPhase::betweenHands) {
            ASSERT_EQ(state().getHandById(VADHandClass::deckId)->getNumCards(0), 52);
        }
    }

    void checkTurn() {
        if (phase != PokerPhase::betting)
            return;
        const auto holder = state().getHandById(state().turnHandId);
        ASSERT_TRUE(holder);
        // The room may notice an expired turn a little late, so the limit has a margin of 2000.
        ASSERT_LT(now() - static_cast<double>(holder->turnStartTime), static_cast<double>(state().betTimeout + 2000))
            << "the turn exceeds its time limit";
        for (const auto& hand : state().hands)
            ASSERT_FALSE(hand->isBot && hand->timeoutCount > 0) << "the room refused a bot's action";
    }

    void clientsAct() override {
        const auto holder = room->getClientOfId(state().turnHandId);
        const auto hand = state().getHandById(state().turnHandId);
        if (holder && hand && isAwake(*holder) && chance(85)) {
            // The amount of a move counts from what the hand has already bet. With a current bet
            // of 300 and 100 of it paid, a call is 200 and a raise is between 300 and 1000.
            const int64_t missing = state().currentBet - hand->betAmounts[0];
            const std::pair<ActionType, int64_t> moves[] = {
                {ActionType::FOLD, 0},
                {missing > 0 ? ActionType::CALL : ActionType::CHECK, missing},
                {missing > 0 ? ActionType::CALL : ActionType::CHECK, missing},
                {ActionType::RAISE, missing + 100 * (1 + draw(8))},
                {chance(20) ? ActionType::ALLIN : ActionType::CHECK, chance(20) ? hand->balance : 0},
            };
            const auto& move = moves[draw(std::size(moves))];
            change([&] { table().onBetActionFromClient(holder->sid, 0, move.second, move.first); });
            return;
        }
        // Any action, valid or not, from any client.
        const auto client = anyClient();
        if (!client)
            return;
        // The negative and the largest amount would upset the chip count if the room added them
        // unchecked.
        const int64_t amounts[] = {0, 1, 100, 777, -5, client->money, std::numeric_limits<int64_t>::max()};
        const int64_t amount = amounts[draw(std::size(amounts))];
        const auto board = state().getHandById(VADHandClass::boardId)->getNumCards(0);
        change([&] {
            if (chance(50))
                table().onForwardBetActionFromClient(client->sid, draw(14), board, state().currentBet, chance(80));
            else
                table().onBetActionFromClient(client->sid, draw(3), amount, static_cast<ActionType>(draw(8)));
        });
    }

    int32_t phase = -1;
};

} // namespace

TEST(PokerStory, NoChipsAreLostAndNoHandHangs) {
    PokerStory().tell(24);
}
