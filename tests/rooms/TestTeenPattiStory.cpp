/*
 * Plays random rounds on one table and checks that no chips appear or vanish. RoomStory drives the
 * game through the overrides here: drawMoney() picks an amount of chips, clientsAct() makes a
 * client move, and check() compares the chips on the table with the expected sum. check() also
 * records the phase, which clientsAct() needs to pick a fitting move.
 */
#include "Classes/cards/TeenPattiHand.h"
#include "Classes/rooms/TeenPattiGameRoom.h"
#include "Classes/rooms/TeenPattiGameServer.h"
#include "tests/rooms/RoomStory.h"

#include <gtest/gtest.h>

namespace {

// This is 180'000 chips. It has to match exactly what a bot buys in for, since check() compares
// whole sums.
constexpr int64_t botBuyIn = 300'000 * 6 / 10;

class TeenPattiStory : public RoomStory {
public:
    explicit TeenPattiStory(EGameVariation variation) : RoomStory("teenpatti") {
        // The server is destroyed when the constructor ends, but the room is played on after that.
        TeenPattiGameServer server(rig.config);
        open(server.createNewRoom(EGameId::TEENPATTI, 1, 0, false, 100'000, rig.config, variation), 3);
    }

private:
    TeenPattiGameRoom& table() const { return static_cast<TeenPattiGameRoom&>(*room); }
    TeenPattiGameState& state() const { return static_cast<TeenPattiGameState&>(*room->gameState); }

    // From less than the boot of 200 to hundreds of times as much.
    int64_t drawMoney() override { return chance(10) ? 1 + draw(250) : 200 + draw(chance(50) ? 3'000 : 100'000); }

    void check() override {
        int64_t found = state().getHandById(VADHandClass::potId)->balance;
        for (const auto& hand : state().hands)
            found += hand->id >= 1 ? hand->balance : 0;
        // A bot that was nearly out of chips has bought in again.
        if (found == chips + botBuyIn && room->gameStateBroadcastPending)
            chips = found;
        // Cleared here so that a bot's new chips are accepted only if the room has set this again
        // since the last check.
        room->gameStateBroadcastPending = false;
        phase = state().phase;
        ASSERT_EQ(found, chips) << "phase " << phase;

        if (phase == TeenPattiPhase::betting) {
            ASSERT_GE(state().getNumberOfNonFoldedHands(), 2);
            const auto holder = state().getHandById(state().turnHandId);
            ASSERT_TRUE(holder && !holder->hasFolded());
            ASSERT_FALSE(holder->isBot && holder->timeoutCount > 0) << "the room refused a bot's action";
        }
    }

    void clientsAct() override {
        // BLIND is listed twice so that it comes up in half of the draws.
        constexpr ActionType blindMoves[] = {ActionType::SEE, ActionType::BLIND, ActionType::BLIND,
                                             ActionType::BLIND_DOUBLE};
        constexpr ActionType seenMoves[] = {ActionType::PACK,      ActionType::CHAAL, ActionType::CHAAL_DOUBLE,
                                            ActionType::SIDE_SHOW, ActionType::SHOW,  ActionType::CHAAL};
        constexpr ActionType answers[] = {ActionType::SIDE_SHOW_ACCEPT, ActionType::SIDE_SHOW_DECLINE};
        // During a side show request the turn stays with the player who asked, but the other one
        // has to answer.
        const bool isAsked = phase == TeenPattiPhase::sideShowAsked;
        const auto due = room->getClientOfId(isAsked ? state().sideShowHandId : state().turnHandId);
        const auto hand = due ? std::static_pointer_cast<TeenPattiHand>(state().getHandById(due->sid)) : nullptr;
        if (hand && isAwake(*due) && chance(85)) {
            const ActionType action = isAsked           ? answers[draw(2)]
                                      : hand->cardsSeen ? seenMoves[draw(std::size(seenMoves))]
                                                        : blindMoves[draw(std::size(blindMoves))];
            change([&] { table().onBetActionFromClient(due->sid, 0, 0, action, false); });
        } else if (const auto client = anyClient()) {
            // Any action, valid or not, from any client.
            const auto action = static_cast<ActionType>(199 + draw(14));
            // The second argument is -1, 0 or 1 and the third is 0 to 999, where a regular move
            // passes 0 for both. The action codes run from 199 to 212.
            change([&] { table().onBetActionFromClient(client->sid, draw(3) - 1, draw(1000), action, false); });
        }
    }

    int32_t phase = -1;
};

class InEachVariation : public testing::TestWithParam<int> {};

} // namespace

// Plays each of the eight variations for three hours of game time.
TEST_P(InEachVariation, NoChipsAreLostAndNoRoundHangs) {
    TeenPattiStory(static_cast<EGameVariation>(GetParam())).tell(3);
}
// The end of the range is excluded, so the values 0 to 7 are played.
INSTANTIATE_TEST_SUITE_P(TeenPattiStory, InEachVariation, testing::Range(0, 8));
