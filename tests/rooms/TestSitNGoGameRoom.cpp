/*
 * Plays tournaments in test rooms and checks when they lock, which blinds, places and prizes they
 * give, and who keeps a seat. A RoomRig moves a room on by frames or up to a given phase, and
 * between these steps the tests change chips, connections or pings. OnlineTournament adds sockets
 * and pings for the tests that run with both Sit-and-Go and Chaadar. The last test plays through a
 * real server over TCP instead of calling the room directly.
 */
#include "Classes/cards/TableTime.h"
#include "Classes/rooms/ChaadarGameRoom.h"
#include "Classes/rooms/SitNGoConfigManager.h"
#include "Classes/rooms/SitNGoGameRoom.h"
#include "Classes/rooms/SitNGoGameServer.h"
#include "Classes/server/Bot.h"
#include "Classes/server/EncryptedSocket.h"
#include "Classes/server/RoomStats.h"
#include "tests/rooms/CallingPlayer.h"

#include <gtest/gtest.h>

namespace {

using ActionType = VadBetActionClass::ActionType;

std::shared_ptr<SitNGoConfigManager> packagedTournaments() {
    auto store = std::make_shared<SitNGoConfigManager>();
    store->parseJsonData(EGameId::SITNGO, RoomRig::readFile("sitngo_config_local.json"));
    return store;
}

// Creates the first of the packaged tournaments, without a server.
std::shared_ptr<SitNGoGameRoom> makeRoom(const RoomRig& rig) {
    // The expected values in these tests come from this tournament: 3000 chips at the start, and
    // prizes of 400,000, 200,000 and 100,000 for the first three places.
    return std::make_shared<SitNGoGameRoom>(
        1, false, rig.config, packagedTournaments()->getConfigAtIndex(EGameId::SITNGO, 0), EGameVariation::NONE);
}

// A tournament whose server expects pings.
struct OnlineTournament {
    // The number of seats decides when the table is full, so the tests can start a tournament with
    // two to four players. The cast gives both branches of the conditional a common type.
    OnlineTournament(bool isChaadar, int seats)
        : rig(isChaadar ? "chaadar" : "poker", "ping_enabled=1\nmax_players_in_room=" + std::to_string(seats) + "\n"),
          room(isChaadar ? std::static_pointer_cast<GameRoom>(std::make_shared<ChaadarGameRoom>(
                               1, false, 1'000, 1'000, rig.config, EGameVariation::NONE))
                         : makeRoom(rig)) {}

    // Each new player counts as responsive, so fillFor keeps their pings recent. A test erases
    // them from the set to let the app fall silent, and sets isConnected to false to cut the
    // connection.
    std::shared_ptr<ClientInfo> joins() {
        const auto client = RoomRig::player(1'000);
        client->socket = std::make_shared<EncryptedSocket>();
        client->socket->isConnected = true;
        room->addPlayer(client);
        responsive.insert(client);
        return client;
    }
    // Lets this much time pass, or less if the table locks earlier, which starts the tournament.
    void fillFor(double seconds) {
        // A second has 20 frames, so fillFor(0.5) runs at most 10. The lock is checked before each
        // frame, so nothing is played after the frame in which the table locks.
        for (int frames = 0; frames < seconds * 20 && !room->isLocked(); ++frames) {
            for (const auto& client : responsive)
                client->socket->lastPingTime = tableMillis();
            rig.frame(*room);
        }
    }

    // This must stay declared before the room: members are initialized in the order of their
    // declaration, and the room is created from the configuration of the rig.
    RoomRig rig;
    const std::shared_ptr<GameRoom> room;
    // The players whose apps send pings.
    std::set<std::shared_ptr<ClientInfo>> responsive;
};

} // namespace

TEST(SitNGoGameRoom, FillsUpWithBotsAndLocks) {
    RoomRig rig("poker", "game_id=SITNGO\nsitngo_players_add_duration_millis=4000\n");
    const auto room = makeRoom(rig);
    const auto joins = [&](int64_t money) {
        const auto client = RoomRig::player(money);
        room->addPlayer(client);
        return client;
    };
    // The player brings 500,000 but sits down with the starting chips of the tournament.
    const auto first = joins(500'000);
    EXPECT_EQ(first->money, 3000);
    room->startGame();
    rig.runTo(*room, PokerPhase::filling);

    // Each player who joins delays the next bot.
    rig.frame(*room, 3000);
    joins(500'000);
    // By now 6900 ms have passed since the first player joined, but only 3900 since the second,
    // which is less than the delay of 4000. The next 200 ms exceed it.
    rig.frame(*room, 3900);
    EXPECT_FALSE(room->shouldAddBot());
    rig.frame(*room, 200);
    // Five bots and two players fill the seven seats. shouldAddBot returns true once per delay and
    // then starts a new one, so the second call in a row must return false. The 4100 ms at the end
    // of each pass let the next delay run out.
    for (int64_t bot = 66100; bot < 66105; ++bot) {
        EXPECT_TRUE(room->shouldAddBot());
        EXPECT_FALSE(room->shouldAddBot());
        room->addBot(bot, "");
        EXPECT_EQ(room->bots.back()->iq, 55);
        rig.frame(*room, 4100);
    }
    EXPECT_FALSE(room->shouldAddBot()) << "the room is full";
    EXPECT_FALSE(room->isLocked()) << "players may still take a bot's place";
    // Together with the 4100 ms after the last bot, this makes 7000 ms in which the full table
    // stays open. It must be locked at 7200.
    rig.frame(*room, 2900);
    EXPECT_FALSE(room->isLocked());
    rig.frame(*room, 200);
    EXPECT_TRUE(room->isLocked());

    // Players can't buy in again during a tournament.
    EXPECT_EQ(room->getBuyInMoneyRejectReason(first->sid, 3000), "buy_in_sent_for_tournament_room");
    room->onBuyInFromUser(first->sid, 3000);
    EXPECT_EQ(first->money, 3000);

    // The blinds of the first four hands.
    for (const int64_t smallBlind : {50, 50, 50, 100}) {
        rig.runTo(*room, PokerPhase::betting);
        EXPECT_EQ(room->gameState->smallBlindOrBoot, smallBlind);
        // Leaves this hand, so that the next pass checks the blind of a new one.
        rig.runTo(*room, PokerPhase::betweenHands);
    }
}

// Sets up the chips at the end of a hand and lets the room rank everyone, including those who have
// no hand anymore and are known only by their entry in the rank table.
TEST(SitNGoGameRoom, RanksPlayersByTheirChips) {
    struct Player {
        int64_t id;
        int64_t chips;
        int64_t chipsBefore;
        int32_t rank;
    };
    // More chips give a better place. Players without chips are ranked by what they had before the
    // hand: in the second row, 800 beats 500, so player 3 is second and player 1 third. Equal
    // chips before the hand give a shared place, as in the third row, but equal chips of players
    // who are still in don't. In the last row two players remain, so the one who left as second
    // moves to 3.
    struct {
        std::vector<Player> players;
        // Players who have already left: their id, their rank so far, and the expected new one. It's never better than
        // before.
        std::vector<std::array<int32_t, 3>> gone;
    } const cases[] = {
        {{{1, 500, 0, 2}, {2, 900, 0, 1}, {3, 400, 0, 3}}, {}},
        {{{1, 0, 500, 3}, {2, 900, 0, 1}, {3, 0, 800, 2}}, {{4, 4, 4}, {5, 5, 5}}},
        {{{1, 0, 500, 2}, {2, 900, 0, 1}, {3, 0, 500, 2}}, {{4, 4, 4}}},
        {{{2, 900, 0, 1}, {3, 900, 0, 2}}, {{4, 2, 3}, {5, 5, 5}, {6, 5, 5}, {7, 7, 7}}},
    };
    for (const auto& c : cases) {
        RoomRig rig;
        const auto room = makeRoom(rig);
        // The game isn't started here, so the state must be created before hands can be added.
        room->createGameStateOnGameStart();
        std::map<int64_t, int32_t> expected;
        for (const Player& player : c.players) {
            const auto hand = room->gameState->addHand(player.id, false);
            hand->balance = player.chips;
            hand->balanceAtRoundStart = player.chipsBefore;
            expected[player.id] = player.rank;
        }
        for (const auto& [id, oldRank, newRank] : c.gone) {
            room->roomStats->rankTable[id] = oldRank;
            expected[id] = newRank;
        }
        room->setRoomRankingsAtRoundEnd();
        EXPECT_EQ(room->roomStats->rankTable, expected);
        // Player 2 is the sole first in each row, and 99 is nobody's id. getRewardPoints takes a
        // place instead of an id: 7 is the last valid one, while 0 and 8 are out of range and give
        // -1.
        EXPECT_EQ(room->getPrizeAmount(2), 400'000);
        EXPECT_EQ(room->getPrizeAmount(99), 0);
        EXPECT_EQ(room->getRewardPoints(7), 0);
        EXPECT_EQ(room->getRewardPoints(0), -1);
        EXPECT_EQ(room->getRewardPoints(8), -1);
    }
}

// Players who are eliminated together share the prizes of their places.
TEST(SitNGoGameRoom, TiedPlayersShareThePrizesOfTheirPlaces) {
    // Ranks have no gaps after a tie, so the prize depends on how many players are ahead. With
    // ranks 1, 2, 2, 3, the tied players take places 2 and 3 and get (200,000 + 100,000) / 2 =
    // 150,000 each. The player with rank 3 is in fourth place and gets nothing. Three players who
    // share place 3 get 100,000 / 3, rounded down to 33,333.
    const struct {
        // By player, starting with id 1.
        std::vector<int32_t> ranks;
        std::vector<int64_t> prizes;
    } cases[] = {
        {{1, 2, 3, 4}, {400'000, 200'000, 100'000, 0}},
        {{1, 2, 2, 3}, {400'000, 150'000, 150'000, 0}},
        {{1, 2, 3, 3, 3}, {400'000, 200'000, 33'333, 33'333, 33'333}},
        {{2, 1, 2, 2, 2, 2, 2}, {50'000, 400'000, 50'000, 50'000, 50'000, 50'000, 50'000}},
        {{1, 2, 2, 3, 4}, {400'000, 150'000, 150'000, 0, 0}},
    };
    RoomRig rig;
    const auto room = makeRoom(rig);
    for (const auto& [ranks, expected] : cases) {
        room->roomStats->rankTable.clear();
        for (size_t i = 0; i < ranks.size(); ++i)
            room->roomStats->rankTable[static_cast<int64_t>(i) + 1] = ranks[i];
        // All ranks must be set before the first prize is asked for, because a share depends on
        // how many others have the same rank.
        std::vector<int64_t> prizes;
        for (size_t i = 0; i < ranks.size(); ++i)
            prizes.push_back(room->getPrizeAmount(static_cast<int64_t>(i) + 1));
        EXPECT_EQ(prizes, expected);
    }
}

// If one of the last two players leaves, the other one has won, no matter who has more chips.
TEST(SitNGoGameRoom, LastPlayerWinsIfTheOtherOneLeaves) {
    for (const bool leaverHasMore : {true, false}) {
        // With two seats, the two players fill the table and no bot is needed.
        RoomRig rig("poker", "game_id=SITNGO\nmax_players_in_room=2\n");
        const auto room = makeRoom(rig);
        const auto stays = RoomRig::player(0);
        const auto leaves = RoomRig::player(0);
        room->addPlayer(stays);
        room->addPlayer(leaves);
        room->startGame();
        rig.runTo(*room, PokerPhase::showdown);
        // Both players keep some chips, so neither is eliminated by this hand and neither place is
        // final at the result. The place is decided by who leaves.
        room->gameState->getHandById(stays->sid)->balance = leaverHasMore ? 100 : 5'000;
        room->gameState->getHandById(leaves->sid)->balance = leaverHasMore ? 5'000 : 100;
        rig.runTo(*room, PokerPhase::result);
        EXPECT_FALSE(room->isPlaceFinal(stays->sid) || room->isPlaceFinal(leaves->sid));
        room->removeUserFromRoom(leaves->sid);
        rig.runTo(*room, PokerPhase::betweenHands);
        EXPECT_TRUE(room->isGameOver() && room->isPlaceFinal(stays->sid));
        EXPECT_EQ(room->getTournamentRoomRank(stays->sid), 1);
        EXPECT_EQ(room->getPrizeAmount(stays->sid), 400'000);
    }
}

// Two players are eliminated in the same hand, and the one with the lower place is still at the table when the others
// have left.
TEST(SitNGoGameRoom, FinalPlacesDoNotChangeIfOthersLeave) {
    RoomRig rig("poker", "game_id=SITNGO\nmax_players_in_room=3\n");
    const auto room = makeRoom(rig);
    // The chips before the hand add up to 9000, three times the starting chips. The third player
    // wins them all, and the first gets place 2 because their 2000 beat the 1000 of the second.
    const int64_t chips[] = {2'000, 1'000, 6'000};
    std::vector<int64_t> ids;
    for (size_t i = 0; i < std::size(chips); ++i) {
        const auto client = RoomRig::player(0);
        ids.push_back(client->sid);
        room->addPlayer(client);
    }
    room->startGame();
    rig.runTo(*room, PokerPhase::showdown);
    for (size_t i = 0; i < ids.size(); ++i) {
        const auto hand = room->gameState->getHandById(ids[i]);
        hand->balanceAtRoundStart = chips[i];
        hand->balance = i == 2 ? 9'000 : 0;
    }
    rig.runTo(*room, PokerPhase::result);
    // The winner and the second leave, so the player in third place is alone at the table. Unlike
    // the last player in the test above, they have been eliminated and must not move up to first,
    // not even when the room is about to be destroyed.
    room->removeUserFromRoom(ids[0]);
    room->removeUserFromRoom(ids[2]);
    room->beforeDestroy();
    EXPECT_EQ(room->roomStats->rankTable, (std::map<int64_t, int32_t>{{ids[0], 2}, {ids[1], 3}, {ids[2], 1}}));
}

TEST(SitNGoGameRoom, EndsIfTheOthersLeaveBetweenHands) {
    RoomRig rig("poker", "game_id=SITNGO\nmax_players_in_room=2\n");
    const auto room = makeRoom(rig);
    const auto stays = RoomRig::player(0);
    const auto leaves = RoomRig::player(0);
    room->addPlayer(stays);
    room->addPlayer(leaves);
    room->startGame();
    rig.runTo(*room, PokerPhase::betweenHands);
    room->removeUserFromRoom(leaves->sid);
    // Instead of dealing a hand to a single player, the room must end the tournament within this
    // time.
    rig.frame(*room, 5100);
    EXPECT_TRUE(room->isGameOver());
    EXPECT_TRUE(room->bankruptcyNoticePending) << "the winner must be notified";
    EXPECT_EQ(room->getPrizeAmount(stays->sid), 400'000);
    // The prize is not added to the chips at the table.
    EXPECT_EQ(stays->money, 3000);
}

// With two players the dealer pays the small blind, here 50, and has only 30. The hand must
// neither stop nor wait for the dealer, who can't act anymore.
TEST(SitNGoGameRoom, HandGoesOnIfTheBlindPutsTheDealerAllIn) {
    for (const bool bothAllIn : {false, true}) {
        RoomRig rig("poker", "game_id=SITNGO\nmax_players_in_room=2\n");
        const auto room = makeRoom(rig);
        room->addPlayer(RoomRig::player(0));
        room->addPlayer(RoomRig::player(0));
        room->startGame();
        rig.runTo(*room, PokerPhase::betweenHands);
        // The first dealer sits at the higher seat.
        const auto& dealer = room->gameState->hands[0];
        const auto& other = room->gameState->hands[1];
        // The seats are set explicitly, so that the first hand in the list is the dealer, wherever
        // the players were placed.
        dealer->tableIndex = 1;
        other->tableIndex = 0;
        dealer->balance = 30;
        // With 5970 the other player still has chips after the big blind of 100 and gets a turn.
        // With exactly 100 the blind takes everything. The dealer matches 30 of it, so the pot is
        // 60 and 70 go back.
        other->balance = bothAllIn ? 100 : 5970;
        if (bothAllIn) {
            // Nobody can act, so the whole board is dealt.
            rig.runTo(*room, PokerPhase::runOut);
            EXPECT_EQ(room->gameState->getHandById(VADHandClass::potId)->balance, 60);
            EXPECT_EQ(other->balance, 70) << "chips that nobody can match must be returned";
            continue;
        }
        rig.runTo(*room, PokerPhase::betting);
        EXPECT_EQ(dealer->balance, 0);
        EXPECT_EQ(room->gameState->turnHandId, other->id);
    }
}

// If an app ends before it has seen the table lock, it refunds the entry fee. So a player whose connection is lost or
// unresponsive must not play for the prizes.
TEST(TournamentRooms, AnUnresponsivePlayerDelaysTheStart) {
    for (const bool isChaadar : {false, true}) {
        SCOPED_TRACE(isChaadar ? "Chaadar" : "Sit-and-Go");
        OnlineTournament table(isChaadar, 3);
        const auto& room = table.room;
        table.joins();
        const auto gone = table.joins();
        room->startGame();
        table.fillFor(5);
        // This app has sent pings for five seconds, so its silence now counts as unresponsive. The
        // app that joins last has never sent one and doesn't delay the lock.
        table.responsive.erase(gone);
        table.joins();
        table.fillFor(5);
        EXPECT_FALSE(room->isLocked()) << "an unresponsive player must delay the start";
        EXPECT_EQ(room->gameState->getNumberOfPlayerHands(), 3);
        gone->socket->isConnected = false;
        table.fillFor(5);
        EXPECT_FALSE(room->isLocked());
        // The lost player's seat was freed before the lock, so another player can take it.
        EXPECT_EQ(room->gameState->getNumberOfPlayerHands(), 2);
        EXPECT_FALSE(gone->allowReconnect) << "the player's seat is taken, so they must not reconnect";
        // An older app, which never sends pings.
        table.responsive.erase(table.joins());
        table.fillFor(5);
        EXPECT_TRUE(room->isLocked());
        EXPECT_EQ(room->gameState->getNumberOfPlayerHands(), 3);
    }
}

// Two apps send a single ping each, before they get their seats. When the server disconnects them, they come back
// immediately.
TEST(TournamentRooms, StartDespiteUnresponsivePlayersWhoReconnect) {
    for (const bool isChaadar : {false, true}) {
        for (const bool withBot : {false, true}) {
            SCOPED_TRACE(std::string(isChaadar ? "Chaadar" : "Sit-and-Go") + (withBot ? " with a bot" : ""));
            // There is a seat for the responsive player, for each of the two unresponsive ones
            // and, if used, for the bot. The table is full whenever both have joined.
            OnlineTournament table(isChaadar, withBot ? 4 : 3);
            table.joins();
            if (withBot)
                table.room->addBot(66100, "");
            table.room->startGame();
            table.fillFor(1);
            const int64_t start = tableMillis();
            while (!table.room->isLocked() && tableMillis() - start < 60'000) {
                // Each pass stands for one more connection of the same two apps. Joining makes
                // them responsive, so they are erased again before the next frame.
                const auto unresponsive = {table.joins(), table.joins()};
                for (const auto& client : unresponsive) {
                    // A ping from shortly before marks them as apps that send pings. Without it
                    // they would look like older apps, and the table would lock without a delay.
                    client->socket->lastPingTime = tableMillis() - 100;
                    table.responsive.erase(client);
                }
                table.fillFor(15);
                // If the table is still open after 15 seconds, both are disconnected, and the next
                // half second lets the room free their seats. Once it has locked, they stay
                // connected.
                for (const auto& client : unresponsive)
                    client->socket->isConnected = table.room->isLocked();
                table.fillFor(0.5);
            }
            // The first pass takes 15.5 seconds without a lock, so the lock comes about 4.5
            // seconds into the second. The waiting time must therefore go on across reconnects, or
            // it would start again with each pass and the tournament would never begin.
            EXPECT_NEAR(static_cast<double>(tableMillis() - start), 20'000, 1'000);
            EXPECT_EQ(table.room->gameState->getNumberOfPlayerHands(), withBot ? 4 : 3);
        }
    }
}

// The app tries to reconnect for 100 seconds. With two players, that's several turns.
TEST(TournamentRooms, KeepTheSeatWhileThePlayerMayReconnect) {
    for (const bool isChaadar : {false, true}) {
        SCOPED_TRACE(isChaadar ? "Chaadar" : "Sit-and-Go");
        OnlineTournament table(isChaadar, 2);
        const auto stays = table.joins();
        const auto lost = table.joins();
        table.room->startGame();
        table.fillFor(5);
        ASSERT_TRUE(table.room->isLocked());
        lost->socket->isConnected = false;
        // This is null for Chaadar, which skips the bets below.
        const auto poker = std::dynamic_pointer_cast<PokerGameRoom>(table.room);
        for (int frames = 0; frames < 100 * 20; ++frames) {
            table.rig.frame(*table.room);
            // In poker, the other player calls or checks. In Chaadar they do nothing, so reset their number of missed
            // turns.
            if (poker && !poker->onBetActionFromClient(stays->sid, 0, 0, ActionType::CALL))
                poker->onBetActionFromClient(stays->sid, 0, 0, ActionType::CHECK);
            table.room->gameState->getHandById(stays->sid)->timeoutCount = 0;
        }
        // The hand must still exist after 100 seconds, and the turns missed during that time must
        // not have been counted.
        const auto hand = table.room->gameState->getHandById(lost->sid);
        ASSERT_TRUE(hand);
        EXPECT_EQ(hand->timeoutCount, 0) << "the next missed turn would cost the seat";
    }
}

// The others may play on for longer than players without chips usually stay.
TEST(TournamentRooms, KeepThePlaceWhileThePlayerMayReconnect) {
    OnlineTournament table(false, 3);
    const auto lost = table.joins();
    table.joins();
    table.joins();
    table.room->startGame();
    table.fillFor(5);
    ASSERT_TRUE(table.room->isLocked());
    lost->socket->isConnected = false;
    // Takes all the chips of the lost player, who is thereby out of the tournament while the other
    // two play on.
    table.room->applyDeltaToHandAndClientInfo(lost->sid, -table.room->gameState->getHandById(lost->sid)->balance);
    for (int frames = 0; frames < 100 * 20; ++frames) {
        table.rig.frame(*table.room);
        // Nobody acts in this test, so without the reset the others would lose their seats for
        // missed turns and the tournament would end early.
        for (const auto& hand : table.room->gameState->getPlayerHandList())
            hand->timeoutCount = 0;
    }
    EXPECT_EQ(table.room->gameState->getNumberOfPlayerHands(), 2);
    EXPECT_TRUE(table.room->isPlaceFinal(lost->sid));
    // The hand is gone and the place is final, but the player must not have been kicked, since
    // they may still come back to see their place.
    EXPECT_EQ(lost->kickReason, EKickReason::NONE);
}

// Seven bots play many tournaments. Each must have one winner with all the chips, after a reasonable number of hands.
TEST(SitNGoGameRoom, BotsFinishTheirTournaments) {
    std::vector<int32_t> hands;
    for (uint32_t seed = 1; seed <= 20; ++seed) {
        RoomRig rig("poker", "game_id=SITNGO\n", seed);
        const auto room = makeRoom(rig);
        room->startGame();
        const int64_t start = engine::clock().wallMicros();
        // Gives up after an hour on the game's clock, so that a tournament that never ends fails
        // the check below instead of blocking the test.
        while (!room->isGameOver() && engine::clock().wallMicros() - start < 3'600'000'000) {
            if (room->shouldAddBot())
                room->addBot(BotDetails::getIns().getRandomBotId(room->getBotIds(), rig.config), "");
            rig.frame(*room, 100);
        }
        ASSERT_TRUE(room->isGameOver()) << "seed " << seed;
        const auto players = room->gameState->getPlayerHandList();
        ASSERT_EQ(players.size(), 1u);
        // The winner holds the starting chips of all seven players, 21,000, so no chips were lost
        // or created in split pots, blinds or returned bets.
        EXPECT_EQ(players[0]->balance, 7 * 3000);
        EXPECT_EQ(room->getTournamentRoomRank(players[0]->id), 1);
        // The counter is 0 in the first hand, hence the 1.
        hands.push_back(room->roundCounter + 1);
    }
    const auto [fewest, most] = std::ranges::minmax(hands);
    RecordProperty("hands", std::to_string(fewest) + " to " + std::to_string(most));
    EXPECT_LE(most, 40);
}

TEST(SitNGoGameServer, PlaysATournamentOverTcp) {
    // With port 0 the system picks a free port, and startServer returns the one that was chosen.
    RoomRig rig("poker", "game_id=SITNGO\ngame_server_port=0\nserver_log_level=0\nmain_loop_fps=2000\n");
    {
        const auto tournaments = packagedTournaments();
        SitNGoGameServer server(rig.config, tournaments);
        EXPECT_EQ(server.createNewRoom(EGameId::SITNGO, 1, 4, false, 12345, rig.config, EGameVariation::NONE), nullptr);
        const int port = server.startServer();
        ASSERT_NE(port, 0);
        CallingPlayer one(port, EGameId::SITNGO, 100'000);
        CallingPlayer two(port, EGameId::SITNGO, 100'000);
        // Rank 0 means that the player hasn't been told a place yet, so this waits for both.
        ASSERT_TRUE(
            playUntil(rig, {&one, &two}, 50, [&] { return one.toldPlace().rank != 0 && two.toldPlace().rank != 0; }));

        const auto config = tournaments->getConfigForBuyIn(EGameId::SITNGO, 100'000);
        for (const CallingPlayer* player : {&one, &two}) {
            const auto [rank, prize, points] = player->toldPlace();
            // The place in the message must agree with what the player saw at the table. Places
            // start at 1 and the lists at 0, and places after the third have no prize.
            EXPECT_EQ(rank, player->whatHeSaw().place);
            EXPECT_EQ(prize, rank <= 3 ? config->prizeAmounts[static_cast<size_t>(rank) - 1] : 0);
            EXPECT_EQ(points, config->rewardPoints[static_cast<size_t>(rank) - 1]);
        }
    }
    // The server and the players are destroyed at the end of the block above, so their threads
    // must be able to finish by now.
    EXPECT_TRUE(GameThreads::waitForAll(10));
}
