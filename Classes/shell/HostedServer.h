#pragma once

#include <memory>
#include <string>

class GameServer;
class ServerConfig;
enum class EGameId : int32_t;

// A game server in this process, with its configuration.
class HostedServer {
public:
    // Creates a server from a packaged configuration file. Logs an error and returns null if the game has no server or
    // the file is invalid.
    static std::unique_ptr<HostedServer> create(EGameId game, const std::string& configFile);
    ~HostedServer();

    ServerConfig& config() { return *settings; }
    GameServer& server() { return *gameServer; }

private:
    HostedServer();

    std::unique_ptr<ServerConfig> settings;
    std::unique_ptr<GameServer> gameServer;
};
