#include "desktop/RemoteServers.h"

#include "Classes/rooms/BlackJackRoom.h"
#include "Classes/rooms/PokerGameRoom.h"
#include "Classes/rooms/TeenPattiGameRoom.h"
#include "Classes/server/Bot.h"
#include "Classes/server/BotDetails.h"
#include "Classes/server/ClientInfo.h"
#include "Classes/server/EncryptedSocket.h"
#include "Classes/server/GameServer.h"
#include "Classes/server/RoomManager.h"
#include "Classes/server/ServerConfig.h"
#include "Classes/server/ServerConnection.h"
#include "Classes/server/ServerHttpExecutor.h"
#include "Classes/server/ZvHttpRequest.h"
#include "Classes/shell/HostedServer.h"
#include "app_core/account/User.h"
#include "app_core/account/UserConnectionStatus.h"
#include "app_core/settings/AppConfig.h"
#include "desktop/Ports.h"
#include "engine/core/Log.h"

namespace desktop {

namespace {

constexpr const char* tournamentPath = "/stats/roomStats/submitongameover";

// Seconds for which a seat is kept after the player's game has given up reconnecting.
constexpr int32_t seatsOutlastTries = 5;
// Pings that a client may send per minute, in addition to the player's own messages.
constexpr int64_t pings = 60;

// A server and its config file. `game` and `port` replace the values in that file.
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

constexpr const char* ownAddress = "127.0.0.1";

// Guards `running`, since the backend's threads read it too.
std::mutex runningMutex;
// The running servers, or null.
const std::vector<std::unique_ptr<HostedServer>>* running = nullptr;

// Describes a seat in this room, for the backend. The caller still has to set the id of the user who sits there.
UserConnectionStatus placeAt(HostedServer& hosted, int64_t room, std::pair<int64_t, int64_t> limits,
                             EGameVariation variation) {
    const auto [minimum, maximum] = limits;
    return {-1,
            room,
            minimum,
            maximum < 0 ? std::numeric_limits<int64_t>::max() : maximum,
            true,
            ownAddress,
            static_cast<uint32_t>(hosted.config().game_server_port),
            EGameId_toString(hosted.config().game_id),
            variation};
}

// Returns the connected players and the bots in the server's rooms, by user id.
std::map<int64_t, UserConnectionStatus> seatedAt(HostedServer& hosted) {
    std::map<int64_t, UserConnectionStatus> seated;
    std::lock_guard lock(hosted.server().getLock());
    for (const auto& [id, room] : hosted.server().getRoomManager()->getRooms()) {
        UserConnectionStatus place =
            placeAt(hosted, id, {room->getMinBuyIn(), room->getMaxBuyIn()}, room->getGameVariation());
        const auto add = [&](int64_t userId) {
            place.userId = userId;
            seated[userId] = place;
        };
        // Leave out players who have lost their connection. Their seat is kept, but they may already play elsewhere.
        for (const auto& [sid, client] : room->clients)
            if (client->socket->isConnected)
                add(client->userId);
        for (const auto& bot : room->bots)
            add(bot->userId);
    }
    return seated;
}

std::pair<int64_t, int64_t> limitsFor(EGameId game, int64_t chips) {
    return game == EGameId::BLACKJACK   ? BlackJackRoom::getBuyInLimits(chips)
           : game == EGameId::TEENPATTI ? TeenPattiGameRoom::getBuyInLimits(chips)
                                        : PokerGameRoom::getBuyInLimits(chips);
}

// The simulated friend takes a seat only when a player joins them.
void expectFriend(const std::string& json) {
    rapidjson::Document document;
    const auto user = User::createFromJsonObject(document.Parse(json));
    BotDetails::getIns().addFriend({.name = user->getName(),
                                    .profilePicId = user->getFinalProfilePicIDToDisplay(),
                                    .botId = user->getUserId(),
                                    .userId = user->getUserId()});
}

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
        ServerConfig& config = hosted->config();
        config.game_id = row.game;
        config.stats_enabled_on_game_end = true;
        config.httpsend_stats_enabled_on_game_end = true;
        config.game_server_port = portInPlaceOf(row.port);
        // Pings find out who has lost the connection. They are off in the config files, which are also used for the
        // tables inside the app: there, nobody may lose their seat because the phone freezes the app.
        config.ping_enabled = true;
        config.all_msg_rate_limit += pings;
        config.socket_reconnect_timeout_secs = ServerConnection::getReConnectTimeout(row.game) + seatsOutlastTries;
        // The port may be taken by another running game until that ends.
        if (hosted->server().startServer() == 0)
            engine::warn(
                "desktop: port %d is in use, probably by another copy of the game. Online %s is played at its tables",
                config.game_server_port, EGameId_toString(row.game).c_str());
        hosted->server().startMonitorThread();
        servers.push_back(std::move(hosted));
    }
    std::lock_guard lock(runningMutex);
    running = &servers;
}

RemoteServers::~RemoteServers() {
    {
        std::lock_guard lock(runningMutex);
        running = nullptr;
    }
    for (const auto& hosted : servers)
        hosted->server().closeDown();
    ServerHttpExecutor::getInstance().receive(tournamentPath, nullptr);
}

GameServer* RemoteServers::find(EGameId game) const {
    const auto found =
        std::ranges::find_if(servers, [game](const auto& hosted) { return hosted->config().game_id == game; });
    return found == servers.end() ? nullptr : &(*found)->server();
}

std::string RemoteServers::placesOf(const std::string& question) {
    std::lock_guard lock(runningMutex);
    if (!running)
        return "";
    std::map<int64_t, UserConnectionStatus> seated;
    HostedServer* ofMainGame = nullptr;
    for (const auto& hosted : *running) {
        seated.merge(seatedAt(*hosted));
        if (hosted->config().game_id == AppConfig::Ins().getMainGameId())
            ofMainGame = hosted.get();
    }

    std::vector<UserConnectionStatus> places;
    std::istringstream lines(question);
    int64_t userId = 0;
    int64_t chips = 0;
    std::string user;
    while (lines >> userId >> chips && std::getline(lines, user)) {
        if (const auto found = seated.find(userId); found != seated.end()) {
            places.push_back(found->second);
        } else if (chips > 0 && ofMainGame) {
            places.push_back(
                placeAt(*ofMainGame, -1, limitsFor(ofMainGame->config().game_id, chips), EGameVariation::NONE));
            places.back().userId = userId;
            expectFriend(user);
        }
    }
    return UserConnectionStatus::getJsonStringForVector(places);
}

} // namespace desktop
