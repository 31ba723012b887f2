#pragma once

#include <cstdint>
#include <string>

class BaseGameServer;
struct mg_connection;
struct mg_context;

// A game server's plain-text endpoints for its administrator. Every request must carry his credential.
class HttpManager {
public:
    HttpManager(BaseGameServer& gameServer, int32_t listenPort) : server(gameServer), port(listenPort) {}
    HttpManager(const HttpManager&) = delete;
    HttpManager& operator=(const HttpManager&) = delete;
    ~HttpManager() { stopServer(); }

    // False when the port is taken: the game server goes on without.
    bool startServer();
    // Waits for a running request, so never call it while holding the game server's lock.
    void stopServer();
    // The one that the system chose for port 0.
    int32_t getPort() const { return port; }

    std::string getServerStatus();
    std::string reloadServerConfig();
    std::string reloadBotDetails();
    std::string reloadBannedList();
    std::string reloadAbusiveWordList();
    std::string getServerChatHistory() const { return "sample chat"; }
    bool sendAdminChat(const std::string& text, const std::string& toSid);
    std::string kickUserWithSID(const std::string& sid, const std::string& hashKey);

    // Answers one request.
    int handleRequest(mg_connection* connection);

private:
    bool isAuthorized(mg_connection* connection) const;

    BaseGameServer& server;
    int32_t port;
    mg_context* webServer = nullptr;
};
