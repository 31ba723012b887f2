/*
 * Turns the presence of players in rooms into status records and writes them as JSON through two
 * reports, one for a single player and one for a whole list. A change for one player is written at
 * once, while the periodic check gathers the connected clients whose room exists. Both paths build
 * their records with the same helper, so they have the same fields. The time of the last full
 * report is the only state.
 */
#include "Classes/server/UserConnectionStatusUpdater.h"

#include "Classes/cards/TableTime.h"
#include "Classes/server/ClientInfo.h"
#include "Classes/server/EncryptedSocket.h"
#include "Classes/server/GameRoom.h"
#include "Classes/server/RoomManager.h"
#include "Classes/server/ServerConfig.h"
#include "Classes/server/StatisticsReport.h"
#include "app_core/account/UserConnectionStatus.h"
#include "app_core/http/ServerLog.h"

namespace {

constexpr StatisticsReport oneUser{1, "/tcpserverinfo/userconnectionstatus/submit", "userConnectionStatus",
                                   EKafkaLogType::LIVE_STATUS_PER_USER};
constexpr StatisticsReport allUsers{1, "/tcpserverinfo/userconnectionstatus/submitperiodic", "userConnectionStatus",
                                    EKafkaLogType::LIVE_STATUS_PER_USER};

UserConnectionStatus makeStatus(int64_t userId, bool connected, const GameRoom& room, const ServerConfig& config) {
    return {userId,
            room.getId(),
            room.getMinBuyIn(),
            room.getMaxBuyIn(),
            connected,
            config.my_public_ip_address,
            static_cast<uint32_t>(config.my_public_port),
            EGameId_toString(config.game_id),
            room.getGameVariation()};
}

} // namespace

UserConnectionStatusUpdater& UserConnectionStatusUpdater::getInstance() {
    static UserConnectionStatusUpdater instance;
    return instance;
}

void UserConnectionStatusUpdater::updateConnectionForUser(int64_t userId, bool connected, const GameRoom& room,
                                                          const ServerConfig& config) {
    // The switches come from the room's own config, but the address, port and game in the record
    // come from the config that was passed in.
    const ServerConfig& switches = room.getServerConfig();
    if (switches.user_live_status_collection_enabled) {
        oneUser.write(config, switches.httpsend_user_live_status_enabled, switches.kafka_user_live_status_enabled,
                      makeStatus(userId, connected, room, config).getJsonString());
    }
}

void UserConnectionStatusUpdater::periodicCheck(const ServerClientInfoManager::ClientMap& clients,
                                                const RoomManager& roomManager, const ServerConfig& config) {
    // The interval must be exceeded, not just reached: with an interval of 60 and a last report at
    // 1000, the next one is due at 1061. Since the time starts at 0, the first check reports right
    // away.
    if (config.user_live_status_collection_enabled &&
        tableSecs() - lastUpdateSecs > config.user_connection_status_interval) {
        updateConnectionStatusForAllUsers(clients, roomManager, config);
        // Set after every attempt, even if there were no clients or an exception was caught, so a
        // failed report is not repeated in the next frame but waits for a full interval.
        lastUpdateSecs = tableSecs();
    }
}

void UserConnectionStatusUpdater::updateConnectionStatusForAllUsers(const ServerClientInfoManager::ClientMap& clients,
                                                                    const RoomManager& roomManager,
                                                                    const ServerConfig& config) {
    if (clients.empty())
        return;
    // A standard exception while building or writing the report costs only this report. It is
    // logged here and doesn't reach the game loop that called periodicCheck.
    try {
        std::vector<UserConnectionStatus> statuses;
        for (const auto& [sid, client] : clients) {
            // Can be null, for example for a client whose room id matches no room, hence the check
            // below.
            const auto room = roomManager.getRoomWithId(client->roomId);
            // Leave out players who have lost their connection. Their seat is kept, but they may already play
            // elsewhere.
            if (client->userId > 0 && room && client->socket->isConnected)
                statuses.push_back(makeStatus(client->userId, true, *room, config));
        }
        allUsers.write(config, config.httpsend_user_live_status_enabled, config.kafka_user_live_status_enabled,
                       UserConnectionStatus::getJsonStringForVector(statuses));
    } catch (const std::exception&) {
        ServerLog::log(LOGLEVEL::ERROR,
                       "UserConnectionStatusUpdate: updateConnectionStatusForAllUsers : catch block!!");
    }
}
