/*
 * Sends HTTP requests to the administrator's interface of a running game server and checks the
 * replies. The helper `get` opens a connection for each request and splits the response into
 * status and body. The first test needs a player who has joined over the game port, since several
 * requests name their session id, and it kicks that player only after the requests that need them.
 * The other tests check that one request ends the whole process, and that the HTTP port opens and
 * closes with the server.
 */
#include "Classes/server/HttpManager.h"
#include "engine/files/Files.h"
#include "tests/server/RawPeer.h"

using HttpManagers = ServerTest;

namespace {

// A status of 0 means that no usable response arrived. The table below uses it for a request that
// the server doesn't answer.
struct Answer {
    int status = 0;
    std::string body;
    // All that the server sent. Empty if it didn't respond.
    std::string raw;
};

Answer get(int port, const std::string& path, const std::string& credential) {
    // The credential is the whole header value, including the scheme. If it's empty, the header is
    // left out.
    RawPeer peer(port);
    peer.send("GET " + path + " HTTP/1.1\r\nHost: x\r\n" +
              (credential.empty() ? "" : "Authorization: " + credential + "\r\n") + "\r\n");
    Answer answer;
    answer.raw = peer.readAll();
    // In "HTTP/1.1 401", the digits are the characters 9 to 11. Without this check, `substr` would
    // throw an exception for an empty response.
    if (answer.raw.size() > 12) {
        answer.status = std::stoi(answer.raw.substr(9, 3));
        answer.body = answer.raw.substr(answer.raw.find("\r\n\r\n") + 4);
    }
    return answer;
}

} // namespace

TEST_F(HttpManagers, RespondsOnlyToTheAdministrator) {
    const std::string file = engine::files::writablePath() + "server.conf";
    const std::string settings =
        testConfig("admin_http_credential=secret\nadmin_kick_enabled=true\nadmin_kick_divisor=7\n");
    engine::files::writeText(file, settings);
    ServerConfig config(ServerConfig::ESource::PATH, file);
    TestServer server(config);
    const int gamePort = server.startServer();
    TestPlayer player(gamePort, 7);
    player.money = 60000;
    ASSERT_TRUE(player.join());
    const std::string sid = std::to_string(player.sid());
    // The key is the session id divided by admin_kick_divisor, without the remainder: 1001 / 7 =
    // 143. So the table's sid=70 has the right key with 10, and fails for lack of such a player.
    const std::string key = std::to_string(player.sid() / 7);

    HttpManager manager(server, 0);
    manager.startServer();
    const int port = manager.getPort();
    ASSERT_NE(port, 0);

    const struct {
        std::string path;
        const char* credential;
        int status;
        std::string body;
    } cases[] = {
        {"/status", "", 401, ""},
        {"/status", "secret", 401, ""},
        {"/status", "Bearer secret2", 401, ""},
        {"/status", "Bearer secreT", 401, ""},
        {"/die", "Basic secret", 401, ""},
        {"/chat?x=1", "Bearer secret", 200, "sample chat"},
        {"/Status", "Bearer secret", 0, ""},
        {"/reloadconfig", "Bearer secret", 200, "done"},
        {"/reloadbotdetails", "Bearer secret", 200, "done"},
        {"/reloadbannedlist", "Bearer secret", 200, "done"},
        {"/reloadabusivewordlist", "Bearer secret", 200, "done"},
        {"/sendadminchat?chatstr=hello&tosid=" + sid, "Bearer secret", 200, "success"},
        {"/sendadminchat?chatstr=hello&tosid=5", "Bearer secret", 200, "failed"},
        {"/sendadminchat?tosid=" + sid, "Bearer secret", 200, "failed"},
        {"/sendadminchat?chatstr=" + std::string(1000, 'x') + "&tosid=" + sid, "Bearer secret", 200, "failed"},
        {"/kickuser", "Bearer secret", 200, "failed"},
        {"/kickuser?sid=" + sid + "&hashkey=1", "Bearer secret", 200, "hash key failed"},
        {"/kickuser?sid=70&hashkey=10", "Bearer secret", 200, "failed"},
    };
    for (const auto& each : cases) {
        const Answer answer = get(port, each.path, each.credential);
        EXPECT_EQ(answer.status, each.status) << each.path;
        EXPECT_EQ(answer.body, each.body) << each.path;
    }
    // A status of 0 could also come from a very short response, so check that nothing at all was
    // sent.
    EXPECT_EQ(get(port, "/Status", "Bearer secret").raw, "");
    EXPECT_TRUE(waitUntil([&] { return player.count(MsgType::vadChatMessage) == 1; }));

    const std::string status = get(port, "/status?again", "Bearer secret").body;
    EXPECT_NE(status.find("size of roomIdRoomMap=1\nsize of _SIDClientMap=1\n\n------stats for roomid="),
              std::string::npos);
    EXPECT_NE(status.find("\n[{\"sid\":" + sid +
                          ", \"userId\":7, \"ip_address\":\"127.0.0.1\", \"name\":\"Player7\", "
                          "\"nameV2\":\"\", \"money\":60000, \"appVersion\":400, \"fbID\":\"\"}]\n"),
              std::string::npos)
        << status;

    // The parameter is also accepted as SID, whereas the path /Status got no response.
    EXPECT_EQ(get(port, "/kickuser?SID=" + sid + "&hashkey=" + key, "Bearer secret").body, "done");
    EXPECT_TRUE(waitUntil([&] { return player.count(MsgType::vadDisconnectedRetrying) == 1; }));

    // An invalid file is reported. If the file contains no credential, nobody gets access.
    engine::files::writeText(file, "main_loop_fps=3\n");
    EXPECT_EQ(get(port, "/reloadconfig", "Bearer secret").body, "failed");
    engine::files::writeText(file, testConfig());
    ServerConfig open(ServerConfig::ESource::PATH, file);
    TestServer other(open);
    HttpManager closed(other, 0);
    closed.startServer();
    // This header equals the scheme plus an empty credential. A plain comparison with a credential
    // that isn't set would accept it.
    EXPECT_EQ(get(closed.getPort(), "/status", "Bearer ").status, 401);
}

TEST_F(HttpManagers, DieEndsTheProcess) {
    // The server runs threads, so the child process starts the test program afresh instead of
    // continuing from a fork. If `get` returned without the exit, the test would fail.
    testing::FLAGS_gtest_death_test_style = "threadsafe";
    EXPECT_EXIT(
        {
            ServerConfig config(ServerConfig::ESource::TEXT, testConfig("admin_http_credential=secret\n"));
            TestServer server(config);
            server.startServer();
            HttpManager manager(server, 0);
            manager.startServer();
            get(manager.getPort(), "/die", "Bearer secret");
        },
        testing::ExitedWithCode(1), "");
}

// If the configuration enables the interface, it starts and stops with the server.
TEST_F(HttpManagers, StartsAndStopsWithTheServer) {
    ServerConfig config(ServerConfig::ESource::TEXT,
                        testConfig("enable_http_server=1\nadmin_http_credential=secret\n"));
    {
        // Find a free port.
        TestServer finder(config);
        // The finder must not open an HTTP port itself. It's destroyed at the end of this block,
        // so that the real server can use its port.
        config.enable_http_server = false;
        config.http_listen_port = finder.startServer();
        config.enable_http_server = true;
    }
    TestServer server(config);
    // Repeated starts show that stopping really releases the port.
    for (int i = 0; i < 3; ++i) {
        ASSERT_NE(server.startServer(), 0);
        EXPECT_EQ(get(config.http_listen_port, "/chat", "Bearer secret").body, "sample chat");
        server.stopServer();
        EXPECT_EQ(get(config.http_listen_port, "/chat", "Bearer secret").raw, "");
    }
}
