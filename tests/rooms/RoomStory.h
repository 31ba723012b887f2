#pragma once

#include "Classes/server/Bot.h"
#include "Classes/server/EncryptedSocket.h"
#include "tests/rooms/RoomRig.h"

#include <gtest/gtest.h>

#include <cstdlib>
#include <tuple>

// Runs one table for hours of game time, with bots, and with clients who do anything that a client can do, at any
// moment. Each game derives its own class, which lets the clients act and checks the table after every possible change.
// To play with another random seed, set the environment variable STORY_SEED to a number.
class RoomStory {
public:
    using ActionType = VadBetActionClass::ActionType;

    explicit RoomStory(const std::string& game, const std::string& settings = "")
        : rig(game, "max_timeout_after_bankrupt=20000\n" + settings, seed()) {}
    virtual ~RoomStory() = default;

    static uint32_t seed() {
        const char* given = std::getenv("STORY_SEED");
        return given ? static_cast<uint32_t>(std::stoul(given)) : 1;
    }

    void tell(double hours) {
        std::printf("STORY_SEED=%u\n", seed());
        SCOPED_TRACE("STORY_SEED=" + std::to_string(seed()));
        const double end = now() + hours * 3'600'000;
        while (now() < end && !testing::Test::HasFailure()) {
            prepareStep();
            rig.advance(chance(20) ? 1000 : 50 + draw(300));
            change([this] { room->periodicCheck(); });
            doServerDuties();
            if (chance(15))
                clientsAct();
            if (chance(1))
                comeAndGo();
            checkProgress();
        }
    }

protected:
    virtual void prepareStep() {}
    // Checks the rules of the game. Called after every change, once the players' chips at the table have been compared
    // with their clients' records.
    virtual void check() = 0;
    virtual void clientsAct() = 0;
    // Returns a random number of chips, for a player who joins or buys in.
    virtual int64_t drawMoney() = 0;
    // Returns whether at least two players are connected, so that the table must not stop. Players without a socket
    // count as connected, since most players in these tests have none.
    virtual bool canPlay() {
        return std::ranges::count_if(room->gameState->getPlayerHandList(), [this](const auto& hand) {
                   const auto client = room->getClientOfId(hand->id);
                   return !client || !client->socket;
               }) >= 2;
    }
    // Returns the chips that a new hand brought to the table. Games override this if the hand may already have paid a
    // blind.
    virtual int64_t chipsOf(const VADHandClass& hand) const { return hand.balance; }

    static double now() { return static_cast<double>(engine::clock().wallMicros()) / 1000; }
    int draw(int count) { return rig.random.random31() % count; }
    bool chance(int percent) { return draw(100) < percent; }

    std::shared_ptr<ClientInfo> anyClient() {
        if (room->clients.empty())
            return nullptr;
        return std::next(room->clients.begin(), draw(static_cast<int>(room->clients.size())))->second;
    }
    // Returns whether the client acts when it's their turn. Every fifth client usually lets the time run out.
    bool isAwake(const ClientInfo& client) const { return client.sid % 5 != 0; }

    // Opens the room with one player and these bots.
    void open(std::shared_ptr<GameRoom> newRoom, int botCount) {
        room = std::move(newRoom);
        stacks.clear();
        chips = 0;
        room->addPlayer(RoomRig::player(drawMoney()));
        for (int i = 0; i < botCount; ++i)
            addBot();
        change([this] { room->startGame(); });
        progressTime = now();
    }

    // Runs an event that may change the table, then updates the number of chips that belong there: new hands bring
    // theirs, and removed hands take theirs with them.
    template <typename Event>
    void change(Event event) {
        event();
        before.swap(stacks);
        stacks.clear();
        for (const auto& hand : room->gameState->hands) {
            if (hand->id < 1)
                continue;
            stacks.push_back(hand);
            if (!contains(before, hand->id))
                chips += chipsOf(*hand);
            const auto client = room->getClientOfId(hand->id);
            ASSERT_GE(hand->balance, 0) << "phase " << room->gameState->phase;
            ASSERT_TRUE(!client || client->money == hand->balance) << "phase " << room->gameState->phase;
        }
        for (const auto& hand : before) {
            if (!contains(stacks, hand->id))
                chips -= hand->balance;
        }
        check();
    }

    void buyIn(int64_t id, int64_t amount) {
        if (room->gameState->getHandById(id))
            chips += amount;
        change([&] { room->onBuyInFromUser(id, amount); });
    }

    RoomRig rig;
    std::shared_ptr<GameRoom> room;
    // The chips that belong on the table: those that players brought, less those that they took with them.
    int64_t chips = 0;

private:
    using Stacks = VADGameStateClass::HandList;

    static bool contains(const Stacks& list, int64_t id) {
        return std::ranges::find(list, id, &VADHandClass::id) != list.end();
    }

    void addBot() {
        const int64_t bot = BotDetails::getIns().getRandomBotId(room->getBotIds(), rig.config);
        if (bot != -1)
            room->addBot(bot, "");
    }

    // Does what a game server does between two checks: adds bots and removes kicked players.
    void doServerDuties() {
        if (room->shouldAddBot())
            addBot();
        for (const int64_t id : std::exchange(room->kickedIdlePlayers, {}))
            change([&] { room->removeUserFromRoom(id); });
        const auto kicked = std::ranges::find_if(
            room->clients, [](const auto& entry) { return entry.second->kickReason != EKickReason::NONE; });
        if (kicked != room->clients.end())
            change([id = kicked->first, this] { room->removeUserFromRoom(id); });
    }

    void comeAndGo() {
        const auto client = anyClient();
        if (chance(50) || !client)
            join();
        else if (chance(40))
            // Break the client's connection, or restore it. In these tests, a player without a socket counts as
            // connected.
            client->socket = client->socket ? nullptr : std::make_shared<EncryptedSocket>();
        else if (chance(40))
            change([&] { room->removeUserFromRoom(client->sid); });
        else if (const int64_t amount = drawMoney(); room->getBuyInMoneyRejectReason(client->sid, amount).empty())
            buyIn(client->sid, amount);
    }

    // Lets a player join as the room manager does: a bot makes room for them. Sometimes players wait at a table that is
    // full of players, as friends may.
    void join() {
        if (room->isLocked() || (room->isFull(true, false, true) && !chance(20)))
            return;
        const auto client = RoomRig::player(drawMoney());
        change([&] {
            if (room->isFull(true, true, true))
                room->removeOneBotAndItsHand();
            if (room->players.empty())
                room->addPlayer(client);
            else
                room->addWaitingPlayer(client, nullptr);
        });
    }

    void checkProgress() {
        const auto& state = *room->gameState;
        const Progress seen{room.get(), state.phase, state.turnHandId, state.turnSetIndex};
        if (seen != progress || !canPlay()) {
            progress = seen;
            progressTime = now();
        }
        ASSERT_LT(now() - progressTime, 60'000) << "the table hangs in phase " << state.phase;
    }

    using Progress = std::tuple<const GameRoom*, int32_t, int64_t, int32_t>;

    Stacks stacks;
    Stacks before;
    Progress progress;
    double progressTime = 0;
};
