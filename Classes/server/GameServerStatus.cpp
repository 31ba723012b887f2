// The status report for the server's administrator.

#include "Classes/server/GameServer.h"

#include "Classes/server/ClientInfo.h"
#include "Classes/server/GameRoom.h"
#include "Classes/server/RoomManager.h"
#include "Classes/server/RoomStats.h"
#include "Classes/server/ServerClientInfoManager.h"
#include "app_core/text/JsonText.h"

#include <sstream>

namespace {

// Returns the text as a JSON string, with its quotes. The value only refers to the text's bytes
// instead of copying them, which works because the text outlives the whole expression. Passing the
// size keeps any zero bytes in the text.
std::string quoted(const std::string& text) {
    return toJsonText(rapidjson::Value(rapidjson::StringRef(text.data(), text.size())));
}

// Builds one JSON object by hand. Numbers are written bare, while strings must go through
// quoted(), since a quote or backslash in a player's name would otherwise break the JSON. A client
// with SID 7 and user id 42 starts with {"sid":7, "userId":42.
std::string describeClient(const ClientInfo& client) {
    return "{\"sid\":" + std::to_string(client.sid) + ", \"userId\":" + std::to_string(client.userId) +
           ", \"ip_address\":" + quoted(client.ipAddress) + ", \"name\":" + quoted(client.name) +
           ", \"nameV2\":" + quoted(client.nameV2) + ", \"money\":" + std::to_string(client.money) +
           ", \"appVersion\":" + std::to_string(client.appVersion) + ", \"fbID\":" + quoted(client.fbId) + "}";
}

// Writes one name=value pair per line, followed by the room's clients as a JSON array. The room
// must have its roomStats, which are used without a null check. The caller must hold the server's
// lock, so that the containers don't change while they are counted and iterated.
std::string describeRoom(const GameRoom& room) {
    const RoomStats& stats = *room.roomStats;
    std::ostringstream text;
    text << "------stats for roomid=" << room.getId() << "------\n"
         << "numPlayers=" << room.players.size() << '\n'
         << "numBots=" << room.bots.size() << '\n'
         << "numWaitingPlayers=" << room.waitingPlayers.size() << '\n'
         << "SpectatingUsers=" << room.spectators.size() << '\n'
         << "BankRuptPlayers()=" << room.bankruptPlayers.size() << '\n'
         << "minBuyIn=" << room.getMinBuyIn() << '\n'
         << "maxBuyIn=" << room.getMaxBuyIn() << '\n'
         << "isHackerRoom=" << (room.isHackerRoom ? "true" : "false") << '\n'
         << "numGamesPlayed=" << stats.numGamesPlayed << '\n'
         << "numUsersJoined=" << stats.numUsersJoined << '\n'
         << "numBotsJoined=" << stats.numBotsJoined << '\n'
         << "totalMoneyWon=" << stats.totalMoneyWon << '\n'
         << "totalUnclaimedMoney=" << stats.totalUnclaimedMoney << '\n'
         << "lastRoundHumanNetDelta=" << stats.lastRoundHumanNetDelta << '\n'
         << "lastRoundBotNetDelta=" << stats.lastRoundBotNetDelta << '\n'
         << "totalHumanNetDelta=" << stats.totalHumanNetDelta << '\n'
         << "totalBotNetDelta=" << stats.totalBotNetDelta << '\n'
         << "lastRoundBotNetDeltaByLevel=" << stats.getLastRoundBotNetDeltaByLevelString() << '\n'
         << "totalBotNetDeltaByLevel=" << stats.getTotalBotNetDeltaByLevelString() << '\n'
         << "lastRoundBotHandsByLevel=" << stats.getLastRoundBotHandsByLevelString() << '\n'
         << "totalRemovedBotContribution=" << stats.totalRemovedBotContribution << '\n'
         << "totalRemovedBotHands=" << stats.totalRemovedBotHands << '\n'
         << "totalRemovedBotContributionByLevel=" << stats.getTotalRemovedBotContributionByLevelString() << '\n'
         << "client info:\n[";
    // Empty only before the first client, so that commas stand just between objects: two clients
    // give [{...},{...}], and an empty room gives [].
    const char* separator = "";
    for (const auto& [sid, client] : room.clients) {
        text << separator << describeClient(*client);
        separator = ",";
    }
    text << "]\n";
    return text.str();
}

} // namespace

// Holds the lock until the whole report is built, so that the totals at the top match the rooms
// listed below them. Without rooms, the report ends after the two totals.
std::string GameServer::getServerStatus() {
    std::lock_guard lock(serverMutex);
    const auto& rooms = roomManager->getRooms();
    std::string text = "size of roomIdRoomMap=" + std::to_string(rooms.size()) +
                       "\nsize of _SIDClientMap=" + std::to_string(clientTable->getClients().size()) + "\n\n";
    for (const auto& [id, room] : rooms)
        text += describeRoom(*room);
    return text;
}
