/*
 * Finds the game's factory in a fixed table, reads the configuration from the given text file and
 * builds the server from it. HostedServer holds both objects, and because its header declares the
 * settings before the server, the server is destroyed first.
 */
#include "Classes/shell/HostedServer.h"

#include "Classes/rooms/BlackJackGameServer.h"
#include "Classes/rooms/ChaadarGameServer.h"
#include "Classes/rooms/SitNGoGameServer.h"
#include "Classes/rooms/TeenPattiGameServer.h"
#include "Classes/server/ServerConfig.h"
#include "engine/core/Core.h"
#include "engine/files/Files.h"

namespace {

template <typename Server>
std::unique_ptr<GameServer> make(ServerConfig& config) {
    return std::make_unique<Server>(config);
}

struct Maker {
    EGameId game;
    std::unique_ptr<GameServer> (*make)(ServerConfig& config);
};
constexpr Maker makers[] = {
    {EGameId::POKER, make<PokerGameServer>},         {EGameId::SITNGO, make<SitNGoGameServer>},
    {EGameId::BLACKJACK, make<BlackJackGameServer>}, {EGameId::TEENPATTI, make<TeenPattiGameServer>},
    {EGameId::CHAADAR, make<ChaadarGameServer>},
};

} // namespace

HostedServer::HostedServer() = default;

// Defined here because the header only declares the two classes, and unique_ptr needs the full
// types to delete them.
HostedServer::~HostedServer() = default;

std::unique_ptr<HostedServer> HostedServer::create(EGameId game, const std::string& configFile) {
    const auto maker =
        std::find_if(std::begin(makers), std::end(makers), [&](const Maker& m) { return m.game == game; });
    // Checked before the file is read, so for a game without a server the file doesn't matter.
    if (maker == std::end(makers)) {
        engine::log("HostedServer: there is no server for %s", EGameId_toString(game).c_str());
        return nullptr;
    }
    // The constructor is private, which rules out make_unique.
    std::unique_ptr<HostedServer> hosted(new HostedServer);
    try {
        hosted->settings =
            std::make_unique<ServerConfig>(ServerConfig::ESource::TEXT, engine::files::readText(configFile));
    } catch (const std::exception& problem) {
        engine::log("HostedServer: %s cannot be used: %s", configFile.c_str(), problem.what());
        return nullptr;
    }
    hosted->gameServer = maker->make(*hosted->settings);
    return hosted;
}
