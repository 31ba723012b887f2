/*
 * Plays a poker table against a scripted server up to a chosen moment, leaves it, opens a table at
 * a second server and checks that nothing of the first one shows there or stays in memory. playTo
 * brings the rig to the moment, and leaveAt leaves, joins again and does the checks. In two of the
 * moments a Flood sends messages from its own thread, even after the player has left. The last
 * test uses a real server instead and looks at its rooms and clients.
 */
#include "Classes/server/ChatMessage.h"
#include "Classes/table/ChatListPopup.h"
#include "Classes/table/CommonHUDLayer.h"
#include "engine/actions/Scheduler.h"
#include "tests/server/ServerRig.h"
#include "tests/table/TableRig.h"

// A player leaves a table at every moment at which threads of that table are still running, and joins the next one in
// the same frame. Built with a sanitizer, these tests also check for data races.

namespace {

// Counts the card layers that still exist.
class MortalCardLayer : public SampleCardLayer {
public:
    static engine::RefPtr<MortalCardLayer> create() { return engine::makeAndInit<MortalCardLayer>(); }
    MortalCardLayer() { ++alive; }
    ~MortalCardLayer() override { --alive; }

    static inline std::atomic<int> alive{0};
};

// Sends all messages that a server can send, again and again: some hundred for each frame, so that a slow machine can
// still keep up.
class Flood {
public:
    // Builds the messages before the thread starts, so that the thread only reads the list and
    // needs no lock. The server is kept by reference and must outlive the Flood.
    explicit Flood(ScriptedServer& server) {
        const auto add = [this](MsgType type, const auto& write) {
            flatbuffers::FlatBufferBuilder builder;
            write(builder);
            const Bytes body = finishedBody(builder);
            messages.push_back({type, {body.begin(), body.end()}});
        };
        constexpr int64_t own = ScriptedServer::clientSid;
        for (const int players : {9, 8, 5}) {
            add(MsgType::vadClientList,
                [&](auto& b) { b.Finish(TableRig::clients(players).serializeToFlatBuffer(b)); });
            add(MsgType::vadGameState, [&](auto& b) { TableRig::state(players)->serializeToFlatBufferFinal(b); });
        }
        add(MsgType::vadChatMessage,
            [](auto& b) { ChatMessage::create("Nice Hand", own + 1, -1, 1)->serializeToFlatBuffer(b); });
        add(MsgType::vadChatEmoji, [](auto& b) { b.Finish(CreateFBSChatEmoji(b, own + 2, 3, 2)); });
        add(MsgType::vadLikeGame, [](auto& b) {
            const std::vector<int64_t> liked{own, own + 1};
            b.Finish(CreateFBSLikeGameMessage(b, own + 3, b.CreateVector(liked)));
        });
        add(MsgType::vadInGameGift, [](auto& b) { b.Finish(CreateFBSInGameGift(b, own + 1, -1, 1)); });
        add(MsgType::vadFriendRequest, [](auto& b) { b.Finish(CreateFBSFriendRequest(b, own + 1, own)); });
        add(MsgType::vadFriendRequestAccept, [](auto& b) { b.Finish(CreateFBSFriendRequest(b, own, own + 1)); });
        // Sets the allowance instead of adding to it, so unused messages don't pile up. The list
        // has 12 messages, so 300 are 25 rounds.
        engine::scheduler().add(this, [this](float) { left = 300; });
        thread = std::thread([this, &server] {
            for (size_t i = 0; !ended; ++i) {
                // Without the check of ended, the thread would wait here forever once the
                // destructor has removed the refill.
                while (left <= 0 && !ended)
                    std::this_thread::yield();
                --left;
                const auto& message = messages[i % messages.size()];
                server.send(message.type, message.body);
            }
        });
    }
    // The refill goes first because it uses this object. The flag must be set before join(), which
    // otherwise would not return.
    ~Flood() {
        engine::scheduler().remove(this);
        ended = true;
        thread.join();
    }

private:
    std::vector<ScriptedServer::Message> messages;
    std::atomic<int> left{300};
    std::atomic<bool> ended{false};
    std::thread thread;
};

enum class EMoment {
    BEFORE_THE_THREAD_RUNS,
    SILENT_SERVER,
    BEFORE_THE_ANSWER,
    FLOOD,
    FLOOD_BY_QUIT_QUESTION,
    AS_THE_CONNECTION_BREAKS,
    WHILE_RECONNECTING,
};

// Opens a table and plays until that moment.
void playTo(TableRig& rig, EMoment moment, std::unique_ptr<Flood>& flood) {
    using EManners = ScriptedServer::EManners;
    switch (moment) {
    case EMoment::BEFORE_THE_THREAD_RUNS:
        rig.open();
        break;
    case EMoment::SILENT_SERVER:
        rig.server.manners = EManners::SILENT;
        rig.open();
        ASSERT_TRUE(rig.waitFor([&] { return rig.server.clients() == 1; }));
        break;
    case EMoment::BEFORE_THE_ANSWER:
        rig.server.manners = EManners::SHAKES_HANDS;
        rig.open();
        ASSERT_TRUE(rig.waitFor([&] { return rig.server.receivedTypes() == std::vector{12, 21}; }));
        break;
    case EMoment::FLOOD:
    case EMoment::FLOOD_BY_QUIT_QUESTION:
        rig.join();
        flood = std::make_unique<Flood>(rig.server);
        // Waits until states reach the card layer, so that the player leaves while messages are
        // being handled and not just sent.
        ASSERT_TRUE(rig.waitFor([&] { return rig.cards().statesShown > 5; }));
        break;
    case EMoment::AS_THE_CONNECTION_BREAKS:
        rig.join();
        // There is no wait after this, so the player may leave before the client has noticed the
        // break.
        rig.server.breakOff();
        break;
    case EMoment::WHILE_RECONNECTING:
        rig.join();
        // Silence must come before the break, or the new connection could succeed at once. The
        // count of 2 below includes the first connection.
        rig.server.manners = EManners::SILENT;
        rig.server.breakOff();
        ASSERT_TRUE(rig.waitFor([&] { return rig.server.clients() == 2; }));
        rig.advance(2);
        EXPECT_TRUE(rig.shows("reconnection_node"));
        break;
    }
}

void leaveAt(EMoment moment) {
    TableRig rig;
    rig.use<MortalCardLayer, SampleHUDLayer, PokerGameManager>(EGameId::POKER);
    // Declared after the rig and so destroyed before it: if an ASSERT ends this function early,
    // the thread stops before its server goes away.
    std::unique_ptr<Flood> flood;
    playTo(rig, moment, flood);
    const std::weak_ptr<GameManager> oldTable = rig.table();

    if (moment == EMoment::FLOOD_BY_QUIT_QUESTION) {
        rig.back();
        rig.tap("left_button");
    } else {
        rig.scenes().changeScene(SceneEnum::MAIN_MENU);
    }
    ASSERT_EQ(rig.scenes().getCurrentScene(), SceneEnum::MAIN_MENU);
    ScriptedServer next;
    // No step lies between leaving and this call, so both happen in one frame. A flood still goes
    // to the first server.
    rig.open(EGameId::POKER, next.port);
    engine::testing::step();
    EXPECT_EQ(MortalCardLayer::alive, 1) << "the old layers must be destroyed with their scene";

    // The player has joined the new table, which hasn't sent a state yet. Nothing from the old table may appear there.
    EXPECT_TRUE(rig.waitFor([&] { return rig.table()->canSend(); }));
    // Gives late messages and callbacks of the old table some frames in which they could appear.
    for (int i = 0; i < 20; ++i)
        engine::testing::step();
    EXPECT_EQ(rig.cards().statesShown, 0);
    EXPECT_TRUE(rig.cards().getProfilePics().empty());
    EXPECT_EQ(ChatListPopup::create()->numberOfCellsInTableView(nullptr), 0);
    EXPECT_TRUE(rig.textsOn(rig.toastLayer()).empty());
    EXPECT_EQ(rig.popups(), 1) << "only the sign that the table is connecting may show";
    EXPECT_FALSE(rig.shows("reconnection_node"));

    rig.scenes().changeScene(SceneEnum::MAIN_MENU);
    // The flood lasts until here, so it also covers the whole stay at the second table.
    flood = nullptr;
    // A thread that still held the old table would keep it from expiring, so the threads must end
    // first.
    EXPECT_TRUE(GameThreads::waitForAll(10)) << GameThreads::count() << " threads";
    engine::testing::step();
    EXPECT_TRUE(oldTable.expired());
    EXPECT_EQ(MortalCardLayer::alive, 0);
}

} // namespace

TEST(LeavingATable, IsSafeBeforeTheConnectionThreadRuns) {
    leaveAt(EMoment::BEFORE_THE_THREAD_RUNS);
}

TEST(LeavingATable, IsSafeIfTheServerIsUnresponsive) {
    leaveAt(EMoment::SILENT_SERVER);
}

TEST(LeavingATable, IsSafeBeforeTheServerResponds) {
    leaveAt(EMoment::BEFORE_THE_ANSWER);
}

TEST(LeavingATable, IsSafeDuringAFloodOfMessages) {
    leaveAt(EMoment::FLOOD);
}

TEST(LeavingATable, IsSafeInTheQuitPopupDuringAFlood) {
    leaveAt(EMoment::FLOOD_BY_QUIT_QUESTION);
}

TEST(LeavingATable, IsSafeWhenTheConnectionBreaks) {
    leaveAt(EMoment::AS_THE_CONNECTION_BREAKS);
}

TEST(LeavingATable, IsSafeWhileReconnecting) {
    leaveAt(EMoment::WHILE_RECONNECTING);
}

// At a real server, a player who leaves while getting a seat must not keep it.
TEST(LeavingATable, FreesTheSeatAtARealServer) {
    TableRig rig;
    ServerConfig config(ServerConfig::ESource::TEXT, testConfig());
    TestServer server(config);
    const int port = server.startServer();
    // The server's own threads change the rooms, so the lock is needed. A room without a game
    // state counts as empty.
    const auto seated = [&] {
        std::lock_guard lock(server.getLock());
        for (const auto& [id, room] : server.getRoomManager()->getRooms())
            if (room->gameState && !room->gameState->getPlayerHandList().empty())
                return true;
        return false;
    };
    const auto known = [&] {
        std::lock_guard lock(server.getLock());
        return !server.getClientTable()->getClients().empty();
    };
    // From the earliest moment to the latest: at once, when the server knows the client, when a
    // hand exists, and when a state is on the screen.
    const std::function<bool()> moments[] = {
        [] { return true; },
        known,
        seated,
        [&] { return rig.cards().statesShown > 0; },
    };
    for (const auto& moment : moments) {
        // From the second round on, this replaces a table that is still open, so the player moves
        // on without a stop in the main menu.
        rig.open(EGameId::POKER, port);
        EXPECT_TRUE(playUntil([&] {
            engine::testing::step(0);
            return moment();
        })) << &moment - moments;
    }
    rig.scenes().changeScene(SceneEnum::MAIN_MENU);
    // A seat or client left over from any of the four visits would keep this from becoming true.
    EXPECT_TRUE(playUntil([&] { return !seated() && !known(); }));
}
