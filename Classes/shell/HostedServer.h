#pragma once

#include <memory>
#include <string>

class GameServer;
class ServerConfig;
enum class EGameId : int32_t;

// A game server in this process, with the configuration that it runs on.
class HostedServer {
public:
    // From a packaged file. Null, and a line in the log, when the game has no server or the file is of no use.
    static std::unique_ptr<HostedServer> create(EGameId game, const std::string& configFile);
    ~HostedServer();

    ServerConfig& config() { return *settings; }
    GameServer& server() { return *gameServer; }

private:
    HostedServer();

    std::unique_ptr<ServerConfig> settings;
    std::unique_ptr<GameServer> gameServer;
};
