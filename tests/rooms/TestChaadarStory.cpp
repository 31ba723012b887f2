/*
 * Plays many random Chaadar games in a row and checks the table as they go. `RoomStory` drives the
 * steps and calls the overrides here: `prepareStep` replaces a finished or deserted room,
 * `clientsAct` sends a good or a spoiled move, and `check` looks for duplicate cards. `finished`
 * counts only the games whose result was checked.
 */
#include "Classes/cards/ChaadarHand.h"
#include "Classes/rooms/ChaadarBot.h"
#include "Classes/rooms/ChaadarGameRoom.h"
#include "tests/rooms/RoomStory.h"

#include <gtest/gtest.h>

#include <bitset>

namespace {

// Plays one game after another, at tables with two to twelve seats.
class ChaadarStory : public RoomStory {
public:
    ChaadarStory() : RoomStory("chaadar") { openNext(); }

    int finished = 0;

private:
    ChaadarGameRoom& table() const { return static_cast<ChaadarGameRoom&>(*room); }
    std::shared_ptr<ChaadarGameState> state() const {
        return std::static_pointer_cast<ChaadarGameState>(room->gameState);
    }

    int64_t drawMoney() override { return 10'000; }
    bool canPlay() override { return room->isLocked() && room->gameState->getNumberOfPlayerHands() >= 1; }

    void openNext() {
        // The limit is set before the room is built, because the room receives this config.
        // `draw(11)` gives 0 to 10, hence 2 to 12 seats.
        rig.config.max_players_in_room = 2 + draw(11);
        open(std::make_shared<ChaadarGameRoom>(1, false, 10'000, 10'000, rig.config, EGameVariation::NONE), 0);
    }

    // The result has to be checked before `openNext` replaces the room. A room that everybody has
    // left is replaced too, but doesn't count as finished.
    void prepareStep() override {
        if (room->isGameOver()) {
            checkResult();
            openNext();
        } else if (room->clients.empty()) {
            openNext();
        }
    }

    void check() override {
        // With 53 bits, card ids up to 52 can be used as indexes directly. The set is shared by
        // all hands, including board and deck, so a card that was copied instead of moved is
        // found.
        std::bitset<53> seen;
        for (const auto& hand : state()->hands) {
            for (const auto& card : hand->cardSets[0]) {
                ASSERT_FALSE(seen[static_cast<size_t>(card->id)]) << "card " << card->id << " is there twice";
                seen.set(static_cast<size_t>(card->id));
            }
        }
    }

    void checkResult() {
        ++finished;
        const auto players = state()->getPlayerHandList();
        for (const auto& hand : players) {
            const int32_t rank = room->getTournamentRoomRank(hand->id);
            ASSERT_EQ(room->getPrizeAmount(hand->id) > 0, rank == 1);
            // Every pair is compared in both directions, so equal scores need equal ranks. Scores
            // of 240, 100 and 100 fit the ranks 1, 2 and 2, and players who tie for first place
            // must all get a prize.
            for (const auto& other : players)
                ASSERT_EQ(hand->scores[0] > other->scores[0], rank < room->getTournamentRoomRank(other->id));
        }
    }

    void clientsAct() override {
        const auto holder = room->getClientOfId(state()->turnHandId);
        const bool isRight = holder && isAwake(*holder) && chance(85);
        // `anyClient` can also pick the player whose turn it is, so a spoiled move may come from
        // the right player.
        const auto client = isRight ? holder : anyClient();
        if (!client)
            return;
        auto move = ChaadarBot::playTurnAndReturnMoveActionForSID(state(), client->sid, draw(100));
        // All three chances can fail. Then the bot's move is sent unchanged, perhaps by somebody
        // who doesn't have the turn.
        if (!isRight) {
            // Make the move invalid: with cards that the player doesn't have, wrong cells, or several at once.
            if (chance(40))
                move.cards.assign(static_cast<size_t>(draw(3)), static_cast<int16_t>(draw(54)));
            // The cells run from -2 to 42, past both ends of the board. The list gets none, one or
            // two copies of the same cell.
            if (chance(40))
                move.toPositions.assign(static_cast<size_t>(draw(3)), static_cast<int8_t>(draw(45) - 2));
            if (chance(20))
                move.toHandId = draw(3) - 99;
        }
        change([&] { table().onCardMoveActionFromClient(client->sid, move); });
    }
};

} // namespace

TEST(ChaadarStory, EveryGameEnds) {
    ChaadarStory story;
    story.tell(24);
    EXPECT_GE(story.finished, 50);
    RecordProperty("games", story.finished);
}
