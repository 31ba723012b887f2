/*
 * Puts the testers' options into effect by changing settings files, by posting work to the main
 * thread, or by waiting until the loading scene is left. AdminAccess connects two sides: open()
 * writes two new credentials into the settings and remembers the same pair, and tell() answers
 * only a request that repeats it. Its mutex guards the pair and the pointer to the server, while
 * the server's own lock guards the rooms during a report.
 */
#include "desktop/TestersTools.h"

#include "Classes/qa/Test_GameManager.h"
#include "Classes/server/ClientInfo.h"
#include "Classes/server/GameRoom.h"
#include "Classes/server/GameServer.h"
#include "Classes/server/RoomManager.h"
#include "app_core/content/FullResourceDownloadManager.h"
#include "app_core/events/SignalManager.h"
#include "app_core/settings/AppConfig.h"
#include "app_core/settings/GameUserPreferences.h"
#include "app_core/settings/PlatformUtilities.h"
#include "app_core/ui_core/SceneEnum.h"
#include "desktop/Ports.h"
#include "desktop/Settings.h"
#include "engine/core/Core.h"
#include "engine/core/Json.h"

namespace desktop {

namespace {

constexpr const char* protectedSettings = "protected.ini";
constexpr const char* thisMachine = "127.0.0.1:";
constexpr int onlinePokerPort = 5013;

std::string newCredential() {
    // Leaves out i, l, o, 0 and 1, which are easily mistaken for one another.
    constexpr std::string_view signs = "abcdefghjkmnpqrstuvwxyz23456789";
    std::string text;
    while (text.size() < 5)
        text += signs[engine::deviceRandom() % signs.size()];
    return text;
}

using JsonWriter = rapidjson::Writer<rapidjson::StringBuffer>;

void write(JsonWriter& json, const char* key, int64_t value) {
    json.Key(key);
    json.Int64(value);
}

void writePlayer(JsonWriter& json, const ClientInfo& client, const GameRoom& room) {
    json.StartObject();
    write(json, "sid", client.sid);
    write(json, "userId", client.userId);
    json.Key("name");
    json.String(client.name);
    write(json, "money", client.money);
    json.Key("money_ratio");
    // 500 chips at a maximum buy-in of 1000 give 0.5. The lower bound of 1 prevents a division by
    // zero, whose result JSON can't express.
    json.Double(static_cast<double>(client.money) / static_cast<double>(std::max<int64_t>(room.getMaxBuyIn(), 1)));
    json.EndObject();
}

void writeRoom(JsonWriter& json, const GameRoom& room) {
    json.StartObject();
    write(json, "roomID", room.getId());
    write(json, "gameID", static_cast<int64_t>(room.getGameId()));
    write(json, "minBuyIn", room.getMinBuyIn());
    write(json, "maxBuyIn", room.getMaxBuyIn());
    json.Key("isHackerRoom");
    json.Bool(room.isHackerRoom);
    json.Key("clientInfoVector");
    json.StartArray();
    // Seated, waiting and bankrupt players go into one array, in this order, without a mark that
    // tells them apart.
    for (const std::vector<int64_t>* seats : {&room.players, &room.waitingPlayers, &room.bankruptPlayers})
        for (const auto& client : room.getClientsOfId(*seats))
            writePlayer(json, *client, room);
    json.EndArray();
    json.EndObject();
}

} // namespace

void openTestersMode() {
    changeSetting("appconfig.base.ini", "qa_interface_enabled", "true");
    changeSetting(protectedSettings, "qa_device_ids", PlatformUtilities::getDeviceId1());
}

void offerTestDownloads(int backendPort) {
    engine::onMainThread([port = std::to_string(backendPort)] {
        if (GameUserPreferences::Inst()
                .getStringForKey(GameUserPreferencesKeys::FULL_RESOURCE_DOWNLOAD_PORT, "")
                .empty())
            FullResourceDownloadManager::getInstance().setPortInPreferences(port);
    });
}

void AdminAccess::open(const std::string& code, int backendPort) {
    const std::string first = newCredential();
    const std::string second = newCredential();
    const std::pair<const char*, std::string> settings[] = {
        {"admin_access_code", code},
        {"admin_status_host", thisMachine + std::to_string(backendPort)},
        {"admin_status_credential1", first},
        {"admin_status_credential2", second},
        {"admin_join_server", thisMachine + std::to_string(portInPlaceOf(onlinePokerPort))}};
    for (const auto& [key, value] : settings)
        changeSetting(protectedSettings, key, value);
    engine::onMainThread([] { AppConfig::Ins().adminModeAllowed = true; });
    std::lock_guard lock(mutex);
    // tell() compares the whole text, so a request must have the same order, one line break
    // between the two and none at the end.
    expected = first + "\n" + second;
}

void AdminAccess::watch(GameServer* pokerTables) {
    // Waits for a report in progress, because tell() holds this mutex to its end. After
    // watch(nullptr) returns, no report uses the old server.
    std::lock_guard lock(mutex);
    tables = pokerTables;
}

std::string AdminAccess::tell(const std::string& credentials) const {
    std::lock_guard lock(mutex);
    // Before open(), `expected` is empty and an empty request would equal it, so that case is
    // refused first.
    if (expected.empty() || credentials != expected || !tables)
        return "";
    rapidjson::StringBuffer text;
    JsonWriter json(text);
    // Taken after this object's mutex and held until the JSON is complete, since the rooms are
    // read in place. A thread that holds the server's lock must not call watch() or tell(), or the
    // two could block each other.
    std::lock_guard players(tables->getLock());
    const auto& rooms = tables->getRoomManager()->getRooms();
    int64_t users = 0;
    for (const auto& [id, room] : rooms)
        users += room->getTotalParticipants(true, false, true);
    json.StartObject();
    write(json, "numRooms", static_cast<int64_t>(rooms.size()));
    write(json, "numUsers", users);
    json.Key("roomInfos");
    json.StartArray();
    for (const auto& [id, room] : rooms)
        writeRoom(json, *room);
    json.EndArray();
    json.EndObject();
    return text.GetString();
}

TestClients::TestClients(int count) {
    // `before` is the scene that was left. The lambdas copy `count` instead of using `this`, so
    // the posted task doesn't need this object.
    connection = SignalManager::onSceneChangeEnd.connect([count](int before, int) {
        if (before == SceneEnum::LOADING)
            engine::onMainThread([count] { Test_GameManager::startTestClients(count); });
    });
}

} // namespace desktop
