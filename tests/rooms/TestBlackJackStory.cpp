/*
 * Lets random clients play many rounds of Blackjack and checks rules that must hold whatever they
 * do. RoomStory supplies the random numbers, the clients and the running of the room, and the
 * overrides here add what is special about Blackjack. `clientsAct` picks a move that may or may
 * not be valid, and `check` compares the state with what it remembers from earlier calls. The
 * stacks noted during the betting are what the payouts are measured against once the round is
 * cleared.
 */
#include "Classes/rooms/BlackJackHand.h"
#include "Classes/rooms/BlackJackRoom.h"
#include "tests/rooms/RoomStory.h"

#include <gtest/gtest.h>

namespace {

class BlackJackStory : public RoomStory {
public:
    BlackJackStory() : RoomStory("blackjack") {
        open(std::make_shared<BlackJackRoom>(1, false, 1000, 10'000'000'000, rig.config, EGameVariation::NONE), 2);
    }

private:
    BlackJackRoom& table() const { return static_cast<BlackJackRoom&>(*room); }
    BlackJackGameState& state() const { return static_cast<BlackJackGameState&>(*room->gameState); }
    // A set needs no more actions if its bet state is one of these, or if it's a blackjack, which
    // gets no turn and so may have none of them.
    static bool isFinished(const BlackJackHand& hand, int64_t set) {
        const auto bet = static_cast<int32_t>(hand.getBetState(set));
        constexpr int32_t finished[] = {101, 104, 105, 110};
        return std::ranges::find(finished, bet) != std::end(finished) || hand.isBlackjackAtSetIndex(set);
    }

    int64_t drawMoney() override { return chance(10) ? 1 + draw(150) : 1'000 + draw(100'000); }
    bool canPlay() override { return room->gameState->getNumberOfPlayerHands() >= 1; }

    void check() override {
        // The new phase is stored while the old one is compared, so `onPhase` runs once per
        // change. It must come first, because it clears the stacks that are noted below.
        if (std::exchange(phase, state().phase) != state().phase)
            onPhase();
        if (phase == BlackJackPhase::betting) {
            // Players who have just bought in can still join during the betting.
            for (const auto& hand : state().hands)
                starts.try_emplace(hand->id, hand->balance);
        }
        if (phase == BlackJackPhase::turn) {
            const auto holder = std::static_pointer_cast<BlackJackHand>(state().getHandById(state().turnHandId));
            ASSERT_TRUE(holder);
            ASSERT_FALSE(isFinished(*holder, state().turnSetIndex)) << "a finished set has the turn";
        }
    }

    void onPhase() {
        if (phase == BlackJackPhase::betting) {
            starts.clear();
            settlements = 0;
        } else if (phase == BlackJackPhase::settling) {
            // Two settlements without a new betting between them would pay the same bets twice.
            ASSERT_EQ(++settlements, 1);
            const auto dealer = state().getHandById(VADHandClass::dealerId);
            for (const auto& hand : state().getPlayerHandList()) {
                // The dealer's blackjack ends the round before the turns, so only then may sets be
                // unfinished.
                for (size_t set = 0; set < hand->cardSets.size(); ++set)
                    ASSERT_TRUE(isFinished(static_cast<BlackJackHand&>(*hand), static_cast<int64_t>(set)) ||
                                static_cast<BlackJackHand&>(*dealer).isBlackjackAtSetIndex(0));
            }
        } else if (phase == BlackJackPhase::cleared) {
            // All players must have the chips with which they began, less their bets, plus what the results promised.
            for (const auto& hand : state().getPlayerHandList()) {
                const auto result = state().getscoreHand(hand->id);
                // A player without a result has been paid nothing. The sum starts from an int64_t,
                // as a plain 0 would make it add up in int.
                const int64_t paid =
                    result ? std::accumulate(result->betAmounts.begin(), result->betAmounts.end(), int64_t{0}) : 0;
                // For example, 10'000 with a bet of 100 and a win that pays 200 must end at
                // 10'100. `totalBet` must contain all chips taken during the round, also for
                // doubling, splitting and insurance.
                ASSERT_EQ(hand->balance, starts[hand->id] - hand->totalBet + paid);
            }
        }
    }

    void clientsAct() override {
        constexpr ActionType moves[] = {ActionType::HIT,   ActionType::HIT,        ActionType::STAND,
                                        ActionType::SPLIT, ActionType::DOUBLEDOWN, ActionType::SPLIT};
        const auto client = chance(50) ? anyClient() : room->getClientOfId(state().turnHandId);
        const auto hand = client ? state().getHandById(client->sid) : nullptr;
        if (!hand)
            return;
        ActionType action = moves[draw(std::size(moves))];
        int32_t set = state().turnSetIndex;
        int64_t amount = 0;
        if (!isAwake(*client) || chance(15)) {
            // Any action, valid or not, from any client.
            action = static_cast<ActionType>(99 + draw(13));
            set = draw(4) - 1;
            amount = chance(50) ? draw(3) * hand->balance : -5;
        } else if (phase == BlackJackPhase::betting) {
            action = chance(50) ? ActionType::DEAL : ActionType::CHANGE_BET_AMOUNT;
            amount = draw(static_cast<int>(hand->balance) + 1);
        } else if (phase == BlackJackPhase::insurance) {
            action = chance(50) ? ActionType::INSURE : ActionType::DONT_INSURE;
        }
        change([&] { table().onBetActionFromClient(client->sid, set, amount, action, false); });
    }

    int32_t phase = -1;
    int settlements = 0;
    // Stacks at the beginning of the betting, by player.
    std::map<int64_t, int64_t> starts;
};

} // namespace

TEST(BlackJackStory, EveryRoundIsPaidOnce) {
    BlackJackStory().tell(24);
}
