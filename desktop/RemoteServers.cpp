#include "desktop/RemoteServers.h"

#include "Classes/server/GameServer.h"
#include "Classes/server/ServerConfig.h"
#include "Classes/server/ServerHttpExecutor.h"
#include "Classes/server/ZvHttpRequest.h"
#include "Classes/shell/HostedServer.h"
#include "desktop/Ports.h"
#include "engine/core/Log.h"

namespace desktop {

namespace {

constexpr const char* tournamentPath = "/stats/roomStats/submitongameover";

// Game and port take the place of those in the file.
struct Row {
    EGameId game;
    const char* configFile;
    int port;
};
constexpr Row rows[] = {
    {EGameId::POKER, "serverconfig_poker_local.conf", 5013},
    {EGameId::SITNGO, "serverconfig_poker_local.conf", 5017},
    {EGameId::BLACKJACK, "serverconfig_blackjack_local.conf", 5014},
    {EGameId::TEENPATTI, "serverconfig_teenpatti_local.conf", 5015},
    {EGameId::CHAADAR, "serverconfig_chaadar_local.conf", 5016},
};

} // namespace

RemoteServers::RemoteServers(Listener onTournamentOver) {
    ServerHttpExecutor::getInstance().receive(
        tournamentPath, [listener = std::move(onTournamentOver)](const ZvHttpRequest& request) {
            if (const auto report = request.params.find("roomStats"); report != request.params.end())
                listener(report->second);
        });
    for (const Row& row : rows) {
        auto hosted = HostedServer::create(row.game, row.configFile);
        if (!hosted)
            continue;
        hosted->config().game_id = row.game;
        hosted->config().stats_enabled_on_game_end = true;
        hosted->config().httpsend_stats_enabled_on_game_end = true;
        hosted->config().game_server_port = portInPlaceOf(row.port);
        if (hosted->server().startServer() == 0)
            engine::warn("desktop: port %d is taken, %s has no online tables", portInPlaceOf(row.port),
                         EGameId_toString(row.game).c_str());
        servers.push_back(std::move(hosted));
    }
}

RemoteServers::~RemoteServers() {
    for (const auto& hosted : servers)
        hosted->server().stopServer();
    ServerHttpExecutor::getInstance().receive(tournamentPath, nullptr);
}

GameServer* RemoteServers::find(EGameId game) const {
    const auto found =
        std::ranges::find_if(servers, [game](const auto& hosted) { return hosted->config().game_id == game; });
    return found == servers.end() ? nullptr : &(*found)->server();
}

} // namespace desktop
