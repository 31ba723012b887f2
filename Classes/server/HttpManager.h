#pragma once

#include <cstdint>
#include <string>

class BaseGameServer2;
struct mg_connection;
struct mg_context;

// A game server's HTTP endpoints for its administrator, with responses in plain text. Every request must contain the
// administrator's credential.
class HttpManager {
public:
    HttpManager(BaseGameServer2& gameServer, int32_t listenPort) : server(gameServer), port(listenPort) {}
    HttpManager(const HttpManager&) = delete;
    HttpManager& operator=(const HttpManager&) = delete;
    ~HttpManager() { stopServer(); }

    // If the port is taken, the game server runs without the endpoints.
    void startServer();
    // Waits for running requests, so never call it while holding the game server's lock.
    void stopServer();
    // Returns 0 if the server isn't listening.
    int32_t getPort() const;

    std::string getServerStatus();
    std::string reloadServerConfig();
    std::string reloadBotDetails();
    std::string reloadBannedList();
    std::string reloadAbusiveWordList();
    std::string getServerChatHistory();
    // Returns false if there is no such client.
    bool sendAdminChat(const std::string& text, const std::string& toSid);
    std::string kickUserWithSID(const std::string& sid, const std::string& hashKey);

private:
    static int start_server_callback(mg_connection* connection);
    void answer(mg_connection* connection);
    bool isAuthorized(const mg_connection* connection) const;

    BaseGameServer2& server;
    const int32_t port;
    mg_context* webServer = nullptr;
};
