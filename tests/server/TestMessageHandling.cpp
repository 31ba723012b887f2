/*
 * Checks how the game server treats messages that are false, senseless or too frequent, and
 * players who must not be admitted. Most tests start a server in a `Rig`, let players connect,
 * send a message and then look at what another player received or what the server recorded. A
 * dropped message leaves no trace, so tests that expect one use `waitForAnswerTo` before they
 * count. The last two tests call the rate limits and the abuse reports directly and move the
 * clocks instead of waiting. Ban lists and abuse reports are singletons, so their contents don't
 * belong to a single `Rig`.
 */
#include "Classes/server/BannedUserDetails.h"
#include "Classes/server/ReportAbuseHistoryManager.h"
#include "tests/server/RawPeer.h"

using MessageHandling = ServerTest;

namespace {

using Builder = flatbuffers::FlatBufferBuilder;

struct Rig {
    // The additional settings have one name=value pair per line, and each line needs its line
    // break.
    explicit Rig(const std::string& more = "")
        : config(ServerConfig::ESource::TEXT, testConfig("max_timeouts_to_kick=1000000\n" + more)), server(config),
          port(server.startServer()) {}

    // Returns the server's record of a player.
    std::shared_ptr<ClientInfo> record(const TestPlayer& player) {
        // The lock covers only the lookup. The shared pointer keeps the record alive after that,
        // even if the server removes the player from its table.
        std::lock_guard lock(server.getLock());
        return server.getClientTable()->getClientOfId(player.sid());
    }

    // The order of these members matters. They are initialized from top to bottom, and the server
    // needs the configuration, as the port needs the server. On destruction, the server goes
    // before the configuration.
    ServerConfig config;
    TestServer server;
    const int port;
};

// Sends a request and waits for the response. Since the server handles messages in order, the player has then received
// everything that was sent to them before, and the server has handled all their messages.
void waitForAnswerTo(TestPlayer& player) {
    Builder request;
    request.Finish(CreateFBSUsersRoomStatsRequest(request, player.sid()));
    // Count before sending. Otherwise a quick response could already be included, and the wait
    // would be for a second one that never comes.
    const int answers = player.count(MsgType::vadUsersRoomStats);
    player.send(MsgType::vadUsersRoomStatsRequest, request);
    // A failure here ends only this function. The calling test goes on, but is reported as failed.
    ASSERT_TRUE(waitUntil([&] { return player.count(MsgType::vadUsersRoomStats) > answers; }));
}

} // namespace

// Messages to other players are delivered if the player names themselves as the sender, and dropped if they name
// somebody else.
TEST_F(MessageHandling, DropsMessagesWithAFalseSender) {
    Rig rig("ingamegift_msg_rate_limit=100\n");
    TestPlayer sender(rig.port, 11);
    TestPlayer other(rig.port, 12);
    ASSERT_TRUE(sender.join());
    ASSERT_TRUE(other.join());

    const int64_t to = other.sid();
    // Each `write` puts `from` where that kind of message names its sender. Types 33 and 34 have
    // the same body, but in 34 the sender is the second player, so the ids are swapped.
    const struct {
        int type;
        std::function<void(Builder& builder, int64_t from)> write;
    } cases[] = {
        {24, [&](auto& b, int64_t from) { ChatMessage::create("hello", from, -1, -1)->serializeToFlatBuffer(b); }},
        {26, [&](auto& b, int64_t from) { b.Finish(CreateFBSInGameGift(b, from, to, 3)); }},
        {32,
         [&](auto& b, int64_t from) { b.Finish(CreateFBSLikeGameMessage(b, from, b.CreateVector(std::vector{to}))); }},
        {33, [&](auto& b, int64_t from) { b.Finish(CreateFBSFriendRequest(b, from, to)); }},
        {34, [&](auto& b, int64_t from) { b.Finish(CreateFBSFriendRequest(b, to, from)); }},
        {60, [&](auto& b, int64_t from) { b.Finish(CreateFBSReportAbuseMsg(b, from, to, 11, 12)); }},
        {61, [&](auto& b, int64_t from) { b.Finish(CreateFBSChatEmoji(b, from, 5)); }},
    };
    for (const auto& each : cases) {
        const auto type = static_cast<MsgType>(each.type);
        // The true sender comes last. The expected counts are therefore 0, 0 and 1, and the final
        // 1 proves that the message was well formed, so that the zeros before it can only be due
        // to the false sender.
        for (const int64_t from : {to, int64_t{-1}, sender.sid()}) {
            // Wait until none of the rate limits applies.
            engine::testing::moveClocks(600);
            Builder builder;
            each.write(builder, from);
            sender.send(type, builder);
            // The sender must come first. Only when the server has handled their message is it
            // certain that the other player's answer comes after anything that was passed on to
            // them.
            waitForAnswerTo(sender);
            waitForAnswerTo(other);
            EXPECT_EQ(other.count(type), from == sender.sid() ? 1 : 0) << each.type << " " << from;
        }
    }
}

// Messages with a valid body, but with values that make no sense.
TEST_F(MessageHandling, DropsMessagesWithInvalidValues) {
    Rig rig;
    TestPlayer sender(rig.port, 11);
    TestPlayer other(rig.port, 12);
    ASSERT_TRUE(sender.join());
    ASSERT_TRUE(other.join());
    const int64_t from = sender.sid();
    const std::vector<int64_t> ten(10, other.sid());
    // Each function writes the body of one message and returns its type. All of them name the true
    // sender, so that the messages can't be dropped for a false one.
    const std::function<MsgType(Builder&)> messages[] = {
        [&](auto& b) {
            // The text is left out. Such a buffer is still valid, but the server gets a null
            // pointer when it reads the field. The same goes for the list in the first of the two
            // likes below.
            b.Finish(CreateFBSChatMessage(b, from));
            return MsgType::vadChatMessage;
        },
        [&](auto& b) {
            b.Finish(CreateFBSChatEmoji(b, from, -1));
            return MsgType::vadChatEmoji;
        },
        [&](auto& b) {
            b.Finish(CreateFBSLikeGameMessage(b, from));
            return MsgType::vadLikeGame;
        },
        [&](auto& b) {
            // Every id in this list belongs to a real player, so what's wrong is the repetition
            // and the length of the list.
            b.Finish(CreateFBSLikeGameMessage(b, from, b.CreateVector(ten)));
            return MsgType::vadLikeGame;
        },
        [&](auto& b) {
            // No player has the session id 5, since the server gives out ids above 1000.
            b.Finish(CreateFBSFriendRequest(b, from, 5));
            return MsgType::vadFriendRequest;
        },
        [&](auto& b) {
            // The sender's user id is 11. The session id is right here, but the user id 99
            // contradicts it.
            b.Finish(CreateFBSReportAbuseMsg(b, from, other.sid(), 99, 12));
            return MsgType::vadReportAbuse;
        },
        [&](auto& b) {
            b.Finish(CreateFBSReportAbuseMsg(b, from, 0, 11, 12));
            return MsgType::vadReportAbuse;
        },
    };
    for (const auto& write : messages) {
        engine::testing::moveClocks(600);
        Builder builder;
        const MsgType type = write(builder);
        sender.send(type, builder);
        waitForAnswerTo(sender);
        waitForAnswerTo(other);
        EXPECT_EQ(other.count(type), 0) << static_cast<int>(type);
    }
    // Senseless values cost the sender only the message, not the connection.
    EXPECT_EQ(sender.connection->state(), EServerConnectionState::CONNECTED);
}

TEST_F(MessageHandling, AcceptsOnlyValidBuyIns) {
    // The results must be the same with and without the additional check.
    for (const bool isSafe : {false, true}) {
        Rig rig(std::string("vad_buyin_money_exploit_safety_enabled=") + (isSafe ? "true" : "false") + "\n");
        TestPlayer player(rig.port, 7);
        ASSERT_TRUE(player.join());
        // The amounts add up in one session, so each row starts from the result of the one before.
        // Adding INT64_MAX to 50000 would overflow, so it must be refused like 0 and -100. Then
        // 50000 + 300 = 50300.
        const struct {
            int64_t amount;
            int64_t expected;
        } cases[] = {{0, 50000}, {-100, 50000}, {INT64_MAX, 50000}, {300, 50300}};
        for (const auto& each : cases) {
            Builder builder;
            builder.Finish(CreateFBSBuyInMoney(builder, each.amount));
            player.send(MsgType::vadBuyInMoney, builder);
            waitForAnswerTo(player);
            EXPECT_EQ(rig.record(player)->money, each.expected) << each.amount;
        }
        // The player's own view of their chips arrives separately from the server's record, so
        // wait for it.
        EXPECT_TRUE(waitUntil([&] { return player.balance() == 50300; }));
    }
}

// A player at a table can't change their chips by introducing themselves again. Otherwise one without chips could
// continue for free, even in a tournament.
TEST_F(MessageHandling, SeatedPlayersCannotChangeTheirChips) {
    Rig rig;
    TestPlayer player(rig.port, 7);
    ASSERT_TRUE(player.join());
    player.money = 90000;
    player.sendInfo();
    // The second identity shows that the server has handled the new introduction. Without this
    // wait, the check below could pass simply because it came too early.
    ASSERT_TRUE(waitUntil([&] { return player.count(MsgType::rfbclientidentity) == 2; }));
    EXPECT_EQ(rig.record(player)->money, 50000);
}

// A connection can't change its user id. Otherwise one player could report somebody under many ids, until that player
// is muted.
TEST_F(MessageHandling, AConnectionCannotChangeItsUserId) {
    Rig rig;
    // With the user id 0, the player joins as a guest, so the first id sent in the loop is
    // accepted.
    TestPlayer sender(rig.port, 0);
    TestPlayer other(rig.port, 12);
    ASSERT_TRUE(sender.join());
    ASSERT_TRUE(other.join());
    for (const int64_t user : {20, 21, 22}) {
        sender.userId = user;
        sender.sendInfo();
        Builder builder;
        builder.Finish(CreateFBSReportAbuseMsg(builder, sender.sid(), other.sid(), user, 12));
        sender.send(MsgType::vadReportAbuse, builder);
        waitForAnswerTo(sender);
        waitForAnswerTo(other);
        // The report as user 20 is delivered. Those as 21 and 22 don't match the recorded id and
        // are dropped, so the count stays at 1. The rate limit can't be the reason, since it lets
        // four reports through.
        EXPECT_EQ(other.count(MsgType::vadReportAbuse), 1) << user;
    }
    // Only the first id counts. Guests get theirs after they have connected.
    EXPECT_EQ(rig.record(sender)->userId, 20);
}

// The name can come from an older version of the app, or from a changed one.
TEST_F(MessageHandling, HidesAbusiveNames) {
    Rig rig;
    // The second name must remain as it is, which shows that the server doesn't simply replace
    // every name.
    for (const auto& [name, shown] : {std::pair("You Bastard", "Player"), {"Ben", "Ben"}}) {
        TestPlayer player(rig.port, 11);
        player.name = name;
        ASSERT_TRUE(player.join());
        EXPECT_EQ(rig.record(player)->name, shown);
    }
}

// The card model throws an exception for a card set that a hand doesn't have. That must only end the sender's
// connection, not the server.
TEST_F(MessageHandling, AnExceptionDisconnectsOnlyTheSender) {
    Rig rig;
    TestPlayer player(rig.port, 7);
    ASSERT_TRUE(player.join());
    Builder builder;
    // The 7 is the card set. With 0 in its place, the same bet is accepted in the tests about
    // leaving.
    builder.Finish(CreateFBSBetAction(builder, 4, 7, 10));
    player.send(MsgType::vadBetAction, builder);
    EXPECT_TRUE(waitUntil([&] { return player.count(MsgType::vadDisconnectedRetrying) == 1; }));
    // A new player can join only if the server still runs after the exception.
    TestPlayer next(rig.port, 8);
    EXPECT_TRUE(next.join());
}

TEST_F(MessageHandling, JoiningTwiceDisconnectsThePlayer) {
    Rig rig;
    TestPlayer player(rig.port, 7);
    ASSERT_TRUE(player.join());
    player.sendJoin();
    EXPECT_TRUE(waitUntil([&] { return player.count(MsgType::vadDisconnectedRetrying) == 1; }));
    // No seat is kept in this case, unlike after a lost connection. As the player was alone, the
    // room must disappear too. The lock is taken anew at each check, so that the server can work
    // in between.
    EXPECT_TRUE(waitUntil([&] {
        std::lock_guard lock(rig.server.getLock());
        return rig.server.getClientTable()->getClients().empty() && rig.server.getRoomManager()->getRooms().empty();
    }));
}

TEST_F(MessageHandling, RejectsBannedAndInvalidPlayers) {
    // Entries of the wrong type are skipped without spoiling the rest of the list: user 5 is
    // banned, but the string "7" doesn't ban user 7.
    BannedUserDetails::getIns().readDetailsFromData(
        R"({"permanentBannedUserIds":[5,"7",8.5],"hackersIsolated":[6],"bannedIPAddresses":["10.0.0.1",3]})");
    // Where a limit is tested, the rows lie on both sides of it: version 299 is rejected and 300,
    // the minimum itself, is admitted. In the last row, the address check is on, but the peer
    // connects from another address than the banned one.
    const struct {
        const char* setting;
        int64_t userId;
        int64_t money;
        std::string name;
        int32_t appVersion;
        bool isAdmitted;
    } cases[] = {
        {"ban_by_user_id_enabled=true", 5, 100, "A", 400, false},
        {"ban_by_user_id_enabled=true", 7, 100, "A", 400, true},
        {"ban_by_user_id_enabled=false", 5, 100, "A", 400, true},
        {"", 1, 0, "A", 400, false},
        {"", 1, 100, "A\x01", 400, false},
        {"", 1, 100, std::string("\xff\xfe"), 400, false},
        {"kick_by_malicious_name_enabled=false", 1, 100, "A\x01", 400, true},
        {"kick_low_app_version_enabled=true\nmin_app_version_to_kick=300", 1, 100, "A", 299, false},
        {"kick_low_app_version_enabled=true\nmin_app_version_to_kick=300", 1, 100, "A", 300, true},
        {"ban_by_ip_address=true", 1, 100, "A", 400, true},
    };
    for (const auto& each : cases) {
        Rig rig(std::string(each.setting) + "\n");
        RawPeer peer(rig.port);
        ClientInfo info;
        info.userId = each.userId;
        info.money = each.money;
        info.name = each.name;
        info.appVersion = each.appVersion;
        // The introduction alone decides about admission, so no request to join follows.
        peer.sendInfo(info);
        if (each.isAdmitted)
            EXPECT_EQ(peer.readType(), static_cast<int>(MsgType::rfbclientidentity)) << each.setting;
        else
            EXPECT_EQ(peer.waitForEnd(), RawPeer::EEnd::CLEAN) << each.setting << " " << each.userId;
    }

    // A file that isn't a JSON object leaves the lists unchanged.
    BannedUserDetails::getIns().readDetailsFromData("[]");
    // This text starts with a valid, empty object. A reader that stopped there would take it for a
    // file with empty lists.
    BannedUserDetails::getIns().readDetailsFromData("{} x");
    EXPECT_TRUE(BannedUserDetails::getIns().isUserBanned(5));
    EXPECT_TRUE(BannedUserDetails::getIns().isHackerIsolated(6));
    EXPECT_TRUE(BannedUserDetails::getIns().isIpAddressBanned("10.0.0.1"));
}

// Limits

TEST_F(MessageHandling, EachKindOfMessageHasItsRateLimit) {
    ClientMsgHistory history;
    // Tries to send a message and returns whether it was let through. Blocked attempts aren't
    // recorded, so they don't prolong the block.
    const auto take = [](bool isFlooding, const std::function<void()>& record) {
        if (!isFlooding)
            record();
        return !isFlooding;
    };
    const auto like = [&] { return take(history.isFloodingLikeMsgs(), [&] { history.onLikeMsg(); }); };
    const auto report = [&] { return take(history.isFloodingAbuseMsgs(), [&] { history.onReportAbuseMsg(); }); };
    const auto gift = [&] {
        return take(history.isFloodingInGameGiftMsgs(60, 5), [&] { history.onInGameGiftMsg(60, 5); });
    };
    const auto chat = [&] { return take(history.isFloodingChatMsgs(), [&] { history.onchatMsg(); }); };
    // Unlike the others, this limit checks and records in one call.
    const auto all = [&] { return !history.onAllMsg(60, 10); };
    // `letThrough` is the number of messages accepted in quick succession. After `blockedSeconds`
    // the next is still refused, and one second later it's accepted: likes are blocked at 19
    // seconds and possible at 20. Gifts get six through with a limit of 5, because the check comes
    // before the recording.
    const struct {
        const char* what;
        std::function<bool()> send;
        int letThrough;
        double blockedSeconds;
    } cases[] = {
        {"like", like, 3, 19}, {"report", report, 4, 499}, {"gift", gift, 6, 59},
        {"chat", chat, 1, 1},  {"any", all, 10, 0},
    };
    for (const auto& each : cases) {
        for (int i = 0; i < each.letThrough; ++i)
            EXPECT_TRUE(each.send()) << each.what << i;
        EXPECT_FALSE(each.send()) << each.what;
        engine::testing::moveClocks(each.blockedSeconds);
        // For "any", the clocks haven't moved and a message is expected to pass: the eleventh is
        // refused, but the twelfth is accepted immediately.
        EXPECT_EQ(each.send(), each.blockedSeconds == 0) << each.what;
        engine::testing::moveClocks(1);
        EXPECT_TRUE(each.send()) << each.what;
    }
}

TEST_F(MessageHandling, ManyReportsMuteAPlayerForAnHour) {
    ServerConfig config(ServerConfig::ESource::TEXT, testConfig());
    ReportAbuseHistoryManager& reports = ReportAbuseHistoryManager::getIns();
    // Lets each reporter in the range report user 5 twice. The second report returns false,
    // because each reporter counts only once.
    const auto report = [&](int64_t from, int64_t upTo) {
        for (int64_t reporter = from; reporter <= upTo; ++reporter) {
            EXPECT_TRUE(reports.onReportAbuse(reporter, 5, -1));
            EXPECT_FALSE(reports.onReportAbuse(reporter, 5, -1));
        }
    };
    {
        // This server is never started. It only has to exist, since the limits apply during its
        // lifetime.
        const TestServer server(config);
        // These are 10 reporters, which isn't enough. The 11th, number 110, blocks the chat.
        // Likewise, 20 reporters up to 119 don't cause a shadow ban, but the 21st does.
        report(100, 109);
        EXPECT_FALSE(reports.shouldBlockUsersChat(5));
        report(110, 110);
        EXPECT_TRUE(reports.shouldBlockUsersChat(5));
        report(111, 119);
        EXPECT_FALSE(reports.shouldShadowBanUser(5));
        report(120, 120);
        EXPECT_TRUE(reports.shouldShadowBanUser(5));

        // Both penalties end an hour after the last report that counted.
        engine::testing::moveClocks(3599);
        // Reporter 100 has been counted already, so this report must not extend the penalties. If
        // it did, they would still apply one second later.
        reports.onReportAbuse(100, 5, -1);
        EXPECT_TRUE(reports.shouldBlockUsersChat(5) && reports.shouldShadowBanUser(5));
        engine::testing::moveClocks(1);
        EXPECT_FALSE(reports.shouldBlockUsersChat(5) || reports.shouldShadowBanUser(5));

        // After a day without reports, the history is deleted.
        engine::testing::moveClocks(86400 - 3600);
        reports.periodicCleanup();
        EXPECT_NE(reports.getUserAbuseHistoryObj(5), nullptr);
        engine::testing::moveClocks(299);
        reports.periodicCleanup();
        EXPECT_NE(reports.getUserAbuseHistoryObj(5), nullptr);
        engine::testing::moveClocks(1);
        reports.periodicCleanup();
        EXPECT_EQ(reports.getUserAbuseHistoryObj(5), nullptr);
        // The count starts again from zero, so it takes 11 reporters to block the chat once more.
        // This block is still active when the server is destroyed, which the last check needs.
        report(1, 11);
        EXPECT_TRUE(reports.shouldBlockUsersChat(5));
    }
    // The limits ended with their server.
    EXPECT_FALSE(reports.shouldBlockUsersChat(5));
}
