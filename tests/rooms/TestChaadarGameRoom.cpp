/*
 * Takes Chaadar rooms from the seating to the prizes: bots filling the seats, moves being accepted
 * or refused, players leaving, and the final ranks. Most tests use a ChaadarTable with a given
 * number of players, whose `play` makes a move for the one who has the turn. The ranks live in the
 * room's `rankTable`, which is filled when players leave and again at the end of a round, and the
 * prizes are worked out from it. The last test compares those prizes with the list of tournaments.
 */
#include "Classes/rooms/ChaadarGameServer.h"
#include "Classes/rooms/SitNGoConfigManager.h"
#include "Classes/server/Bot.h"
#include "Classes/server/RoomStats.h"
#include "tests/rooms/ChaadarTable.h"

#include <gtest/gtest.h>

TEST(ChaadarGameRoom, FillsUpWithBotsAndPlaysToTheEnd) {
    RoomRig rig("chaadar");
    const auto room = std::make_shared<ChaadarGameRoom>(1, false, 10'000, 10'000, rig.config, EGameVariation::NONE);
    room->addPlayer(RoomRig::player(10'000));
    room->startGame();
    rig.runTo(*room, ChaadarPhase::seating);

    // Bots join one by one. After the last one, players can still replace a bot for three seconds.
    for (int64_t bot = 66100; bot < 66103; ++bot) {
        EXPECT_FALSE(room->shouldAddBot());
        rig.frame(*room, 5'100);
        EXPECT_TRUE(room->shouldAddBot());
        room->addBot(bot, "");
    }
    // The three seconds count from the first frame after the last bot, not from its arrival.
    // That's why the room is still open after 400 + 2'900 = 3'300 ms, and locked 400 ms later.
    rig.frame(*room, 400);
    rig.frame(*room, 2'900);
    EXPECT_FALSE(room->isLocked());
    rig.frame(*room, 400);
    EXPECT_TRUE(room->isLocked());

    // The player never moves, so the room makes bad moves for them until they are kicked.
    int moves = 0;
    // The limit on the frames makes the test fail instead of running forever if the game doesn't
    // end.
    for (int frames = 0; frames < 100'000 && !room->isGameOver(); ++frames) {
        const int32_t before = room->gameState->phase;
        rig.frame(*room);
        // Each move leads to one change to `scoring`. The board has 40 cells, and 4 cards lie on
        // it from the start, so 36 moves fill it.
        moves += before != ChaadarPhase::scoring && room->gameState->phase == ChaadarPhase::scoring;
    }
    EXPECT_EQ(moves, 36);
    EXPECT_TRUE(room->bankruptcyNoticePending) << "all players must be notified of their places";
    EXPECT_EQ(room->kickedIdlePlayers.size(), 1u);
    // The player was the first of four to leave, so they get the last place. The winning bot gets
    // three times the buy-in of 10'000.
    EXPECT_EQ(room->getTournamentRoomRank(room->kickedIdlePlayers[0]), 4);
    const auto prizes = [&](int64_t id) { return room->getPrizeAmount(id) == 30'000; };
    EXPECT_TRUE(std::ranges::any_of(room->getBotIds(), prizes));
}

TEST(ChaadarGameRoom, RefusesInvalidMoves) {
    ChaadarTable table(2);
    const int16_t own = table.hand(0).cardSets[0][0]->id;
    const int16_t foreign = table.hand(1).cardSets[0][0]->id;
    const int64_t a = table.players[0]->sid;
    const int64_t b = table.players[1]->sid;
    constexpr int64_t board = VADHandClass::boardId;
    // Each move gives the card ids, the hand they come from, the hand they go to, and the cell.
    // The rows break one rule or another: cards of somebody else, a cell that is taken or outside
    // 0 to 39, two cards or none, a wrong target, a sender who isn't the owner, or a player who
    // doesn't have the turn.
    struct {
        int64_t sender;
        ChaadarCardMoveAction move;
    } const cases[] = {
        {a, {{}, {foreign}, {}, a, board, {}, {12}}},
        {a, {{}, {own}, {}, a, board, {}, {10}}},
        {a, {{}, {own}, {}, a, board, {}, {-1}}},
        {a, {{}, {own}, {}, a, board, {}, {40}}},
        {a, {{}, {own, table.hand(0).cardSets[0][1]->id}, {}, a, board, {}, {12, 13}}},
        {a, {{}, {}, {}, a, board, {}, {}}},
        {a, {{}, {own}, {}, a, VADHandClass::deckId, {}, {12}}},
        {b, {{}, {own}, {}, a, board, {}, {12}}},
        {b, {{}, {foreign}, {}, b, board, {}, {12}}},
        {a, {{}, {foreign}, {}, b, board, {}, {12}}},
    };
    for (const auto& c : cases) {
        table.room->onCardMoveActionFromClient(c.sender, c.move);
        // A refused move leaves everything as it was, so all rows can use the same table.
        EXPECT_EQ(table.state()->phase, ChaadarPhase::turn) << "row " << &c - cases;
        EXPECT_EQ(table.board().getNumCards(0), 4);
    }
    // A card may be placed on any free cell.
    table.room->onCardMoveActionFromClient(a, {{}, {own}, {}, a, board, {}, {39}});
    EXPECT_EQ(table.board().getCardAtPosition(39)->id, own);
    EXPECT_TRUE(table.room->gameStateBroadcastPending);
    EXPECT_EQ(table.turn(), 'B');
}

TEST(ChaadarGameRoom, RanksPlayersByScoreBeforeThoseWhoLeft) {
    struct {
        std::vector<int64_t> totals;
        // Players who left, with their rank at that time.
        std::vector<std::pair<int64_t, int32_t>> gone;
        // Equal scores share a rank, and the next rank follows without a gap: 300, 300 and 0 give
        // 1, 1 and 2. Those who left come after everybody still in the room and keep their order,
        // so an old rank of 1 becomes 3 behind two players.
        std::map<int64_t, int32_t> expected;
    } const cases[] = {
        {{100, 300, 200}, {}, {{1, 3}, {2, 1}, {3, 2}}},
        {{300, 300, 0}, {}, {{1, 1}, {2, 1}, {3, 2}}},
        {{0, 100}, {{8, 1}, {9, 2}}, {{1, 2}, {2, 1}, {8, 3}, {9, 4}}},
        {{0, 100}, {{8, 2}, {9, 2}}, {{1, 2}, {2, 1}, {8, 3}, {9, 3}}},
    };
    for (const auto& c : cases) {
        RoomRig rig("chaadar");
        ChaadarGameRoom room(1, false, 1'000, 1'000, rig.config, EGameVariation::NONE);
        room.createGameStateOnGameStart();
        for (size_t i = 0; i < c.totals.size(); ++i)
            room.gameState->addHand(static_cast<int64_t>(i) + 1, false)->scores[0] = c.totals[i];
        room.roomStats->rankTable = {c.gone.begin(), c.gone.end()};
        room.setRoomRankingsAtRoundEnd();
        EXPECT_EQ(room.roomStats->rankTable, c.expected);
        // The winners share three times the buy-in of 1'000, so two of them get 1'500 each.
        const int64_t winners = std::ranges::count_if(c.expected, [](const auto& entry) { return entry.second == 1; });
        for (const auto& [id, rank] : c.expected)
            EXPECT_EQ(room.getPrizeAmount(id), rank == 1 ? 3'000 / winners : 0);
    }
}

// Some players leave while A has the turn, or right after A's move. Checks who has the turn then, and whether the next
// move is the last.
TEST(ChaadarGameRoom, PassesTheTurnOnIfPlayersLeave) {
    struct {
        int32_t seats;
        bool hasMoved;
        const char* leaves;
        char turn;
        bool endsSoon;
    } const cases[] = {
        {3, false, "A", 'B', false}, {3, false, "B", 'A', false},  {3, true, "B", 'C', false},
        {3, true, "A", 'B', false},  {2, false, "A", 'B', true},   {2, false, "B", 'A', true},
        {2, true, "B", 'A', true},   {4, false, "ACD", 'B', true},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(std::string(c.leaves) + " of " + std::to_string(c.seats) + " leaves");
        ChaadarTable table(c.seats);
        if (c.hasMoved)
            table.play();
        // Whoever leaves gets the last place that is still free. If A, C and D leave a table of
        // four, they are placed 4th, 3rd and 2nd.
        int32_t place = c.seats;
        for (const char* name = c.leaves; *name != 0; ++name) {
            const int64_t leaver = table.players[static_cast<size_t>(*name - 'A')]->sid;
            table.room->removeUserFromRoom(leaver);
            EXPECT_EQ(table.room->getTournamentRoomRank(leaver), place--);
        }
        EXPECT_EQ(table.turn(), c.turn);
        // In every row exactly one move is made in total, either before the players leave or here.
        // After it, the game must end if a single player is left.
        if (!c.hasMoved)
            table.play();
        table.rig.runTo(*table.room, c.endsSoon ? ChaadarPhase::over : ChaadarPhase::turn);
        EXPECT_EQ(table.room->isGameOver(), c.endsSoon);
        if (c.endsSoon) {
            const int64_t last = table.state()->getPlayerHandList()[0]->id;
            EXPECT_EQ(table.room->getTournamentRoomRank(last), 1);
            EXPECT_GT(table.room->getPrizeAmount(last), 0);
        }
    }
}

// Twelve players use up the whole deck. If most of them leave, the game ends before the board is full.
TEST(ChaadarGameRoom, GameEndsIfTheRemainingPlayersHaveNoCards) {
    ChaadarTable table(12);
    // Twelve hands of 4 cards and the 4 on the board make 52.
    EXPECT_EQ(table.state()->getHandById(VADHandClass::deckId)->getNumCards(0), 0);
    for (size_t player = 2; player < 12; ++player)
        table.room->removeUserFromRoom(table.players[player]->sid);
    // The two remaining players have 4 cards each, which makes 8 moves. The board then has 4 + 8 =
    // 12 cards on its 40 cells, and no one can move anymore.
    for (int move = 0; move < 8; ++move) {
        table.play();
        table.rig.runTo(*table.room, move < 7 ? ChaadarPhase::turn : ChaadarPhase::over);
    }
    EXPECT_EQ(table.board().getNumCards(0), 12);
    EXPECT_TRUE(table.room->isGameOver());
    EXPECT_EQ(table.state()->getNumberOfPlayerHands(), 2) << "no player may be removed for inactivity";
}

TEST(ChaadarGameServer, CreatesRoomsForAnyBuyIn) {
    RoomRig rig("chaadar");
    ChaadarGameServer server(rig.config);
    const auto make = [&](int64_t money) {
        return server.createNewRoom(EGameId::CHAADAR, 7, 3, false, money, rig.config, EGameVariation::NONE);
    };
    EXPECT_EQ(make(0)->getMinBuyIn(), 1'000);
    EXPECT_EQ(make(777)->getMaxBuyIn(), 777);
    EXPECT_TRUE(make(777)->bots.empty());
    // The limits are the steps around the given amount. An amount that is itself a step, like
    // 5'000, belongs to the range that begins there.
    EXPECT_EQ(ChaadarGameRoom::getBuyInLimits(99), (std::pair<int64_t, int64_t>{1, 100}));
    EXPECT_EQ(ChaadarGameRoom::getBuyInLimits(5'000), (std::pair<int64_t, int64_t>{5'000, 10'000}));

    // The prizes in the list of tournaments must be those that the rooms pay.
    SitNGoConfigManager tournaments;
    tournaments.parseJsonData(EGameId::CHAADAR, RoomRig::readFile("chaadar_config_local.json"));
    EXPECT_EQ(tournaments.getAllConfigs(EGameId::CHAADAR).size(), 5u);
    for (const auto& tournament : tournaments.getAllConfigs(EGameId::CHAADAR)) {
        const auto room = make(tournament->buyInAmount);
        room->createGameStateOnGameStart();
        // With player 1 as the only winner, the prize isn't shared, so it can be compared with the
        // one in the list.
        room->roomStats->rankTable[1] = 1;
        EXPECT_EQ(tournament->prizeAmounts, std::vector<int64_t>{room->getPrizeAmount(1)});
    }

    // Thirteen players would need 13 * 4 + 4 = 56 cards, more than the deck has, so no room is
    // created. This comes last because `make` uses the changed config from here on.
    rig.config.max_players_in_room = 13;
    EXPECT_FALSE(make(777));
}
