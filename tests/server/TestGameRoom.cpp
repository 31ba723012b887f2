#include "tests/server/ServerRig.h"

#include "Classes/server/UserServerHistoryManager.h"

using GameRooms = ServerTest;

namespace {

std::shared_ptr<ClientInfo> makeClient(int64_t money, int64_t userId = 0) {
    const auto client = ClientInfo::createNew(nullptr);
    client->money = money;
    client->userId = userId;
    client->name = "P" + std::to_string(client->sid);
    client->gameId = EGameId::POKER;
    return client;
}

using Ids = std::vector<int64_t>;

} // namespace

// Follows one table from the first player to the last. Players join, lose all their chips, buy in again or are idle,
// and a bot gets rich.
TEST_F(GameRooms, PlayersJoinAndLeaveBetweenRounds) {
    BotDetails::getIns().addGuestBots(66100, 5, false, false, "Guest");
    const ServerConfig config(ServerConfig::ESource::TEXT, testConfig("max_players_in_room=4\n"));
    // The blind is 1000. A player with fewer chips is bankrupt.
    TestRoom room(1, true, 50000, 5000000, config, EGameVariation::NONE);
    const auto a = makeClient(60000);
    const auto b = makeClient(70000);
    const auto late = makeClient(80000);
    const auto poor = makeClient(900);
    room.addPlayer(a);
    room.addBot(66100, "");
    room.startGame();
    EXPECT_EQ(room.gameState->getHandById(a->sid)->balance, 60000);

    // Players who join during a round wait. They sit down before the next round if there is a seat. Joining twice
    // changes nothing.
    room.addWaitingPlayer(b, nullptr);
    room.addWaitingPlayer(b, nullptr);
    room.addWaitingPlayer(poor, nullptr);
    room.addWaitingPlayer(late, nullptr);
    EXPECT_EQ(room.waitingPlayers.size(), 3U);
    room.addRemoveHandsOnStart();
    EXPECT_EQ(room.players, (Ids{a->sid, b->sid}));
    EXPECT_EQ(room.waitingPlayers, Ids{late->sid});
    EXPECT_EQ(room.bankruptPlayers, Ids{poor->sid});
    EXPECT_FALSE(room.bankruptcyNoticePending);

    // A player who has lost everything leaves the table and gets a notice. A bot with more than four full buy-ins
    // leaves as well.
    room.applyDeltaToHandAndClientInfo(a->sid, -59000);
    room.gameState->getHandById(66100)->balance = 4 * 5000000 + 1;
    room.addRemoveHandsOnStart();
    EXPECT_TRUE(room.bankruptcyNoticePending);
    EXPECT_EQ(room.players, (Ids{b->sid, late->sid}));
    EXPECT_EQ(room.bankruptPlayers, (Ids{poor->sid, a->sid}));
    EXPECT_TRUE(room.bots.empty());
    EXPECT_EQ(room.gameState->getHandById(a->sid), nullptr);

    // One of the bankrupt players buys in and returns to the table. The other one takes too long and is removed.
    engine::testing::moveClocks(61);
    a->bankruptSince = Utils::getTimeInMillis();
    room.onBuyInFromUser(a->sid, 50000);
    room.addRemoveHandsOnStart();
    EXPECT_EQ(room.players, (Ids{b->sid, late->sid, a->sid}));
    EXPECT_EQ(room.gameState->getHandById(a->sid)->balance, 51000);
    EXPECT_TRUE(room.bankruptPlayers.empty());
    EXPECT_EQ(poor->kickReason, EKickReason::BANKRUPT);
    EXPECT_EQ(a->kickReason, EKickReason::NONE);

    // Idle players lose their seat, but the room keeps their record until they are disconnected.
    room.gameState->getHandById(b->sid)->timeoutCount = 3;
    room.gameState->getHandById(late->sid)->timeoutCount = 2;
    room.kickOutIdle();
    EXPECT_EQ(room.players, (Ids{late->sid, a->sid}));
    EXPECT_EQ(room.kickedIdlePlayers, Ids{b->sid});
    EXPECT_EQ(room.getClientOfId(b->sid), b);

    // Only the two players who still have seats have chips at the table.
    EXPECT_EQ(room.chips(), 80000 + 51000);
    for (const auto& client : {a, b, late, poor}) {
        room.removeUserFromRoom(client->sid);
        room.removeUserFromRoom(client->sid);
    }
    EXPECT_EQ(room.chips(), 0);
    EXPECT_TRUE(room.clients.empty());
    EXPECT_EQ(room.kickedIdlePlayers, Ids{b->sid});
}

// A room never forgets who was kicked. That mustn't make its broadcasts slower.
TEST_F(GameRooms, NoStateIsWrittenForPlayersWhoHaveLeft) {
    ServerConfig config(ServerConfig::ESource::TEXT, testConfig());
    TestServer server(config);
    const auto client = ClientInfo::createNew(std::make_shared<EncryptedSocket>());
    client->money = 50000;
    server.getClientTable()->addNewClient(client);
    const auto room = server.findFreeRoomAndAddPlayer(-1, true, client, -1, EGameVariation::NONE);
    room->kickedIdlePlayers.assign(100, client->sid + 1);
    TestGameState::written = 0;
    server.broadCastGameStateInRoom(*room);
    EXPECT_EQ(TestGameState::written, 1);
}

// A player who buys in again gets the same seat. Otherwise all others would change places on that player's screen.
TEST_F(GameRooms, RebuyKeepsTheSeat) {
    const ServerConfig config(ServerConfig::ESource::TEXT, testConfig());
    TestRoom room(1, true, 50000, 5000000, config, EGameVariation::NONE);
    const auto a = makeClient(60000);
    const auto b = makeClient(70000);
    room.addPlayer(a);
    room.addPlayer(b);
    room.startGame();
    const int64_t seat = room.gameState->getHandById(a->sid)->tableIndex;
    for (int times = 0; times < 5; ++times) {
        room.applyDeltaToHandAndClientInfo(a->sid, -room.gameState->getHandById(a->sid)->balance);
        room.addRemoveHandsOnStart();
        ASSERT_EQ(room.gameState->getHandById(a->sid), nullptr);
        room.onBuyInFromUser(a->sid, 50000);
        room.addRemoveHandsOnStart();
        EXPECT_EQ(room.gameState->getHandById(a->sid)->tableIndex, seat);
    }
}

TEST_F(GameRooms, BankruptcyDependsOnChipsAndStakes) {
    const ServerConfig config(ServerConfig::ESource::TEXT, testConfig());
    const struct {
        int64_t minBuyIn;
        int64_t money;
        bool isBankrupt;
    } cases[] = {
        {50000, 1000, true},
        {50000, 1001, false},
        {50000, 20000000000000, true},
        {50000000000, 20000000000000, false},
    };
    for (const auto& each : cases) {
        TestRoom room(1, true, each.minBuyIn, each.minBuyIn * 100, config, EGameVariation::NONE);
        room.startGame();
        EXPECT_EQ(room.isBankRupt(*makeClient(each.money)), each.isBankrupt) << each.money;
    }
}

TEST_F(GameRooms, PendingAmountsAreAppliedByKindOrAllTogether) {
    const ServerConfig config(ServerConfig::ESource::TEXT, testConfig());
    TestRoom room(1, true, 1000, 100000, config, EGameVariation::NONE);
    const auto client = makeClient(5000);
    room.addPlayer(client);
    room.startGame();
    const int64_t sid = client->sid;
    room.addPendingDeltaAmount(sid, 1, 100);
    room.addPendingDeltaAmount(sid, 2, 50);
    room.addPendingDeltaAmount(sid, 1, 30);
    room.addPendingDeltaAmount(999, 2, 1000);
    room.applyPendingDeltaForHand(sid, 1);
    EXPECT_EQ(client->money, 5130);
    room.applyAllPendingDeltaAmounts();
    room.applyAllPendingDeltaAmounts();
    EXPECT_EQ(client->money, 5180);
    EXPECT_EQ(room.gameState->getHandById(sid)->balance, 5180);
}

TEST_F(GameRooms, BotsJoinOnlyIfPlayersAreMissing) {
    const ServerConfig config(ServerConfig::ESource::TEXT, testConfig("min_players_to_add_bot=3\n"));
    BotDetails::getIns().addGuestBots(66100, 5, false, false, "Guest");
    TestRoom room(1, true, 1000, 100000, config, EGameVariation::NONE);
    room.addPlayer(makeClient(5000));
    engine::testing::moveClocks(10);
    EXPECT_FALSE(room.shouldAddBot());
    engine::testing::moveClocks(1);
    EXPECT_TRUE(room.shouldAddBot());
    room.addBot(66100, "");
    room.addWaitingPlayer(makeClient(5000), nullptr);
    EXPECT_FALSE(room.shouldAddBot());
}

TEST_F(GameRooms, FriendSetsMergeAndDissolve) {
    RoomFriendSetManager friends;
    friends.addUserIdsToFriendSet(1, 2);
    friends.addUserIdsToFriendSet(3, 4);
    friends.addUserIdsToFriendSet(1, 2);
    EXPECT_EQ(friends.getFriendSetContainingUserId(1).second->size(), 2U);
    friends.addUserIdsToFriendSet(1, 3);
    EXPECT_EQ(friends.getFriendSetContainingUserId(4).second->size(), 4U);
    for (const int64_t userId : {2, 3, 4}) {
        EXPECT_TRUE(friends.hasAnyFriend(1));
        friends.removeUserId(userId);
    }
    EXPECT_FALSE(friends.hasAnyFriend(1));
    EXPECT_EQ(friends.getFriendSetContainingUserId(1).first, -1);
}

// Choosing rooms

namespace {

// A server that is never started. Only its room manager is used.
class RoomChoice {
public:
    explicit RoomChoice(const std::string& more = "")
        : config(ServerConfig::ESource::TEXT, testConfig(more)), server(config) {}

    std::shared_ptr<GameRoom> addRoom(int players, int bots = 0, int64_t money = 50000,
                                      EGameVariation variation = EGameVariation::NONE) {
        const auto room = server.createNewRoom(EGameId::POKER, BaseRoomManager::getIncrementedRoomId(), bots, true,
                                               money, config, variation);
        for (int i = 0; i < players; ++i) {
            const auto client = makeClient(money);
            client->roomId = room->getId();
            room->addPlayer(client);
        }
        manager().addNewRoom(room);
        room->startGame();
        return room;
    }
    std::shared_ptr<GameRoom> join(const std::shared_ptr<ClientInfo>& client, int64_t preferred = -1,
                                   bool existing = true, const std::shared_ptr<ClientInfo>& friendClient = nullptr,
                                   EGameVariation variation = EGameVariation::NONE) {
        const auto room =
            manager().findFreeRoomAndAddPlayer(preferred, existing, client, friendClient, server, variation, history);
        if (room)
            client->roomId = room->getId();
        return room;
    }
    RoomManager& manager() { return *server.getRoomManager(); }

    ServerConfig config;
    TestServer server;
    UserServerHistoryManager history;
};

} // namespace

TEST_F(GameRooms, PlayersGetASuitableRoom) {
    BotDetails::getIns().addGuestBots(66100, 40, false, false, "Guest");
    RoomChoice choice("deny_duplicate_names_a_room=true\ndeny_duplicate_user_id_in_a_room=true\n"
                      "max_buy_in_hard_limit=100000000\n");
    const auto full = choice.addRoom(7);
    const auto withBots = choice.addRoom(5, 2);
    const auto rich = choice.addRoom(1, 0, 5000000);
    const auto quiet = choice.addRoom(1);
    const auto isNew = [&](const auto& room) {
        return room != full && room != withBots && room != rich && room != quiet && room->players.size() == 1;
    };

    // The player gets the first room with a free seat, or with a bot that can leave.
    const auto first = makeClient(50000, 11);
    first->name = "First";
    EXPECT_EQ(choice.join(first), withBots);
    EXPECT_EQ(withBots->bots.size(), 1U);
    EXPECT_EQ(withBots->waitingPlayers, Ids{first->sid});
    // The room depends on the player's chips, or on the room that they ask for.
    EXPECT_EQ(choice.join(makeClient(5000000, 12)), rich);
    EXPECT_EQ(choice.join(makeClient(50000, 13), quiet->getId()), quiet);
    EXPECT_TRUE(isNew(choice.join(makeClient(50000), -1, false)));
    EXPECT_TRUE(isNew(choice.join(makeClient(50000), quiet->getId(), true, nullptr, EGameVariation::TPT_AK47)));
    EXPECT_EQ(choice.join(makeClient(200000000)), nullptr);
    // Players don't join a room in which somebody has the same name or account.
    const auto twin = makeClient(50000, 11);
    twin->name = "Second";
    EXPECT_EQ(choice.join(twin), quiet);
    // Players join their friend even if the room is full. But players marked as hackers get separate rooms, even
    // without their friends.
    const auto host = full->clients.begin()->second;
    host->userId = 21;
    EXPECT_EQ(choice.join(makeClient(50000, 22), -1, true, host), full);
    EXPECT_TRUE(full->hasAnyFriendInRoom(21));
    const auto guest = rich->clients.begin()->second;
    EXPECT_NE(choice.join(makeClient(50000, 26), -1, true, guest), rich) << "the player can't afford the stakes there";
    const auto hacker = makeClient(50000, 23);
    hacker->isHacker = true;
    const auto apart = choice.join(hacker, -1, true, host);
    EXPECT_TRUE(isNew(apart));
    EXPECT_TRUE(apart->isHackerRoom);

    // Only players who bring the entry fee get into a tournament, whatever room or friend they ask for.
    static_cast<TestRoom&>(*rich).isTournament = true;
    EXPECT_NE(choice.join(makeClient(50000, 24), rich->getId(), true, guest), rich);
    EXPECT_EQ(choice.join(makeClient(5000000, 25), rich->getId(), true, guest), rich);

    // Rooms without players are removed.
    const size_t rooms = choice.manager().getRooms().size();
    apart->removeUserFromRoom(hacker->sid);
    choice.manager().removeEmptyRooms();
    EXPECT_EQ(choice.manager().getRooms().size(), rooms - 1);
}

// The table is full, so each player gets the seat of a bot. The second one has no friends.
TEST_F(GameRooms, PlayersMeetASimulatedFriendAtATableThatHasEnoughBots) {
    constexpr int64_t omar = 900001;
    BotDetails::getIns().addGuestBots(66100, 40, false, false, "Guest");
    BotDetails::getIns().addFriend({.name = "Omar", .botId = omar, .userId = omar});
    RoomChoice choice;
    const auto room = choice.addRoom(1, 5);
    for (const int64_t friendUserId : {omar, int64_t{-1}, omar}) {
        EXPECT_EQ(
            choice.server.findFreeRoomAndAddPlayer(-1, true, makeClient(50000), friendUserId, EGameVariation::NONE),
            room);
        EXPECT_EQ(std::ranges::count(room->bots, omar, [](const auto& bot) { return bot->userId; }), 1);
    }
}

TEST_F(GameRooms, PlayersMeetASimulatedFriendWhoIsPlayingWithOthers) {
    constexpr int64_t omar = 900001;
    BotDetails::getIns().addGuestBots(66100, 40, false, false, "Guest");
    BotDetails::getIns().addFriend({.name = "Omar", .botId = omar, .userId = omar});
    RoomChoice choice;
    choice.addRoom(1, 2);
    const auto room = choice.addRoom(1, 4);
    BotDetails::getIns().seatFriend(omar);
    room->addBot(omar, "");
    EXPECT_EQ(choice.server.findFreeRoomAndAddPlayer(-1, true, makeClient(50000), omar, EGameVariation::NONE), room);
    // The stakes there are too high for some players.
    EXPECT_NE(choice.server.findFreeRoomAndAddPlayer(-1, true, makeClient(500), omar, EGameVariation::NONE), room);
}

// Bots can play at several tables. The first ones have another variation, or other stakes.
TEST_F(GameRooms, PlayersMeetASimulatedFriendWhoAlsoPlaysAtUnsuitableTables) {
    constexpr int64_t omar = 900001;
    BotDetails::getIns().addGuestBots(66100, 40, false, false, "Guest");
    BotDetails::getIns().addFriend({.name = "Omar", .botId = omar, .userId = omar});
    RoomChoice choice;
    const auto addFriendsRoom = [&](int64_t money, EGameVariation variation = EGameVariation::NONE) {
        BotDetails::getIns().seatFriend(omar);
        return choice.addRoom(1, 5, money, variation);
    };
    const auto expectMeetingIn = [&](const std::shared_ptr<GameRoom>& room) {
        EXPECT_EQ(choice.server.findFreeRoomAndAddPlayer(-1, true, makeClient(500000), omar, EGameVariation::NONE),
                  room);
        EXPECT_EQ(std::ranges::count(room->bots, omar, [](const auto& bot) { return bot->userId; }), 1);
    };
    addFriendsRoom(500000, EGameVariation::TPT_AK47);
    addFriendsRoom(5000);
    addFriendsRoom(50000000);
    const auto other = choice.addRoom(1, 5, 500000);
    expectMeetingIn(other);
    other->removeBot(omar);
    expectMeetingIn(addFriendsRoom(500000));
}

// The friend is the only bot at a full table, and would have to leave it.
TEST_F(GameRooms, PlayersMeetASimulatedFriendAtANewTableIfTheirsIsFullOfPlayers) {
    constexpr int64_t omar = 900001;
    BotDetails::getIns().addGuestBots(66100, 40, false, false, "Guest");
    BotDetails::getIns().addFriend({.name = "Omar", .botId = omar, .userId = omar});
    BotDetails::getIns().seatFriend(omar);
    RoomChoice choice("starting_room_bots=2\n");
    const auto full = choice.addRoom(6, 1);
    const auto room = choice.server.findFreeRoomAndAddPlayer(-1, true, makeClient(50000), omar, EGameVariation::NONE);
    EXPECT_NE(room, full);
    for (const auto& each : {full, room})
        EXPECT_EQ(std::ranges::count(each->bots, omar, [](const auto& bot) { return bot->userId; }), 1);
}

// With the player, the first table would be full of real players. The second one has a seat for the friend, too.
TEST_F(GameRooms, PlayersMeetASimulatedFriendWhereBothHaveASeat) {
    constexpr int64_t omar = 900001;
    BotDetails::getIns().addGuestBots(66100, 40, false, false, "Guest");
    BotDetails::getIns().addFriend({.name = "Omar", .botId = omar, .userId = omar});
    RoomChoice choice("starting_room_bots=2\n");
    choice.addRoom(6, 1);
    const auto room = choice.addRoom(5, 2);
    for (const bool isExisting : {true, false}) {
        const auto joined =
            choice.server.findFreeRoomAndAddPlayer(-1, true, makeClient(50000), omar, EGameVariation::NONE);
        EXPECT_EQ(joined == room, isExisting);
        EXPECT_EQ(std::ranges::count(joined->bots, omar, [](const auto& bot) { return bot->userId; }), 1);
    }
}

// Bots can be friends, too. The second player has another friend there than the first one.
TEST_F(GameRooms, PlayersGetTheSeatOfAnotherBotThanTheirFriend) {
    BotDetails::getIns().addGuestBots(66100, 40, false, false, "Guest");
    RoomChoice choice;
    const auto room = choice.addRoom(1, 6);
    std::set<int64_t> friends;
    for (const size_t left : {5, 4}) {
        const int64_t bot = room->bots.back()->userId;
        friends.insert(bot);
        EXPECT_EQ(choice.server.findFreeRoomAndAddPlayer(-1, true, makeClient(50000), bot, EGameVariation::NONE), room);
        EXPECT_EQ(room->bots.size(), left);
        EXPECT_EQ(std::ranges::count_if(room->bots, [&](const auto& other) { return friends.contains(other->userId); }),
                  std::ssize(friends));
    }
}

TEST_F(GameRooms, PlayersDoNotReturnToTheirLastRooms) {
    RoomChoice choice("room_joining_algorithm_version=1\n");
    const auto a = choice.addRoom(1);
    const auto b = choice.addRoom(1);
    const auto c = choice.addRoom(1);
    const auto joinAgain = [&] { return choice.join(makeClient(50000, 5)); };
    EXPECT_EQ(joinAgain(), a);
    EXPECT_EQ(joinAgain(), b);
    EXPECT_EQ(joinAgain(), c);
    // The player has been in all rooms, so they get a new one. After that, they can return to the first.
    const auto own = joinAgain();
    EXPECT_EQ(own->players.size(), 1U);
    EXPECT_EQ(joinAgain(), a);
}

TEST_F(GameRooms, CrowdedRoomIsSplitWithoutLosingChips) {
    BotDetails::getIns().addGuestBots(66100, 40, false, false, "Guest");
    RoomChoice choice("max_players_in_room=6\nstarting_room_bots=4\n");
    const auto room = choice.addRoom(3);
    std::vector<std::shared_ptr<ClientInfo>> waiting;
    for (int i = 0; i < 4; ++i) {
        waiting.push_back(makeClient(50000, 30 + i));
        room->addWaitingPlayer(waiting.back(), nullptr);
    }
    choice.manager().checkAndSwitchUsers(choice.server);
    ASSERT_EQ(choice.manager().getRooms().size(), 2U);
    const auto other = choice.manager().getRooms().rbegin()->second;
    EXPECT_EQ(other->players, (Ids{waiting[0]->sid, waiting[1]->sid, waiting[2]->sid}));
    EXPECT_EQ(other->bots.size(), 2U);
    EXPECT_EQ(waiting[0]->roomId, other->getId());
    EXPECT_TRUE(waiting[0]->roomSwitched);
    EXPECT_EQ(room->players.size(), 3U);
    EXPECT_EQ(room->waitingPlayers, Ids{waiting[3]->sid});
    EXPECT_EQ(std::static_pointer_cast<TestRoom>(other)->chips(), 3 * 50000 + 2 * 2 * other->getMinBuyIn());
}

// If a player got a hand without a seat, the table would throw an exception, which would end the game loop.
TEST_F(GameRooms, PlayersWaitIfThereIsNoFreeSeat) {
    BotDetails::getIns().addGuestBots(66100, 40, false, false, "Guest");
    RoomChoice choice("max_players_in_room=4\nstarting_room_bots=4\n");
    const auto room = choice.join(makeClient(50000));
    EXPECT_EQ(room->bots.size(), 3U);

    // Friends have followed each other into this room, far more than the next table has seats for.
    for (int i = 0; i < 12; ++i)
        room->addWaitingPlayer(makeClient(50000), nullptr);
    choice.manager().checkAndSwitchUsers(choice.server);
    EXPECT_EQ(choice.manager().getRooms().rbegin()->second->players.size(), 4U);

    // If a reloaded configuration has larger tables, that applies only to new rooms.
    choice.config.max_players_in_room = 7;
    room->addRemoveHandsOnStart();
    EXPECT_EQ(room->gameState->getNumberOfPlayerHands(), 4);
}

TEST_F(GameRooms, RichPlayersMoveToTablesWithHigherStakes) {
    RoomChoice choice("switch_users_basedon_money=true\n");
    const auto poor = choice.addRoom(2);
    const auto rich = choice.addRoom(1, 0, 5000000);
    const auto client = poor->clients.begin()->second;
    poor->applyDeltaToHandAndClientInfo(client->sid, 1000000);
    choice.manager().checkAndSwitchUsers(choice.server);
    EXPECT_EQ(client->roomId, rich->getId());
    EXPECT_EQ(rich->waitingPlayers, Ids{client->sid});
    EXPECT_EQ(poor->players.size(), 1U);
    EXPECT_EQ(client->money, 1050000);
}
