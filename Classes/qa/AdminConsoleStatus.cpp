/*
 * Turns the server's JSON into rooms and players. TCPServerStatus reads the rooms, each RoomInfo
 * reads its players, and both use readList for this. The game and the position of a room are
 * handed down to its players, so a player can be understood without the room. At the end,
 * createDerivedData() copies all players into one flat list.
 */
#include "Classes/qa/AdminConsoleStatus.h"

#include "app_core/text/ZvJsonUtils.h"

namespace {

// Reads the elements of a JSON array. `read` gets each element and its index.
template <typename T, typename Read>
void readList(const rapidjson::Value& json, const char* key, std::vector<T>& out, const Read& read) {
    const auto member = json.FindMember(key);
    // A missing list, or one that isn't an array, counts as empty and isn't an error.
    if (member == json.MemberEnd() || !member->value.IsArray())
        return;
    for (const rapidjson::Value& element : member->value.GetArray()) {
        if (!element.IsObject())
            throw std::runtime_error(std::string("an element of ") + key + " is no object");
        // The size before the insertion is the index of the element. Since a bad element throws
        // and is never skipped, it matches the index in the JSON.
        out.push_back(read(element, static_cast<int64_t>(out.size())));
    }
}

} // namespace

AdminConsoleClientInfo AdminConsoleClientInfo::createFromJsonObject(const rapidjson::Value& json, EGameId game,
                                                                    int64_t position) {
    AdminConsoleClientInfo info;
    info.gameId = game;
    info.roomPosition = position;
    ZvJsonUtils::extractInt64FromJson(json, info.sid, "sid");
    ZvJsonUtils::extractInt64FromJson(json, info.userId, "userId");
    ZvJsonUtils::extractStringFromJson(json, info.name, "name");
    ZvJsonUtils::extractInt64FromJson(json, info.money, "money");
    // Accept only a number with a decimal point. Integers are ignored.
    if (const auto ratio = json.FindMember("money_ratio"); ratio != json.MemberEnd() && ratio->value.IsDouble())
        info.moneyRatio = static_cast<float>(ratio->value.GetDouble());
    return info;
}

namespace AdminConsole {

RoomInfo RoomInfo::createFromJsonObject(const rapidjson::Value& json, int64_t position) {
    RoomInfo room;
    room.roomPosition = position;
    // The JSON holds the game as a number. Starting from the default keeps POKER if "gameID" is
    // missing.
    auto game = static_cast<int32_t>(room.gameId);
    ZvJsonUtils::extractInt64FromJson(json, room.roomId, "roomID");
    ZvJsonUtils::extractInt32FromJson(json, game, "gameID");
    // This must come before the players are read, since each of them gets a copy of the game.
    room.gameId = EGameId{game};
    ZvJsonUtils::extractInt64FromJson(json, room.minBuyIn, "minBuyIn");
    ZvJsonUtils::extractInt64FromJson(json, room.maxBuyIn, "maxBuyIn");
    ZvJsonUtils::extractBoolFromJson(json, room.isHackerRoom, "isHackerRoom");
    readList(json, "clientInfoVector", room.clients, [&room](const rapidjson::Value& player, int64_t) {
        return AdminConsoleClientInfo::createFromJsonObject(player, room.gameId, room.roomPosition);
    });
    return room;
}

TCPServerStatus TCPServerStatus::createFromJsonObject(const rapidjson::Value& json) {
    TCPServerStatus status;
    // Both counts are taken as the server reports them and aren't compared with the lists.
    ZvJsonUtils::extractInt32FromJson(json, status.numRooms, "numRooms");
    ZvJsonUtils::extractInt32FromJson(json, status.numUsers, "numUsers");
    readList(json, "roomInfos", status.rooms, &RoomInfo::createFromJsonObject);
    status.createDerivedData();
    return status;
}

// Needs `rooms` to be filled. With three players in the first room and two in the second, indexes
// 0 to 2 belong to the first and 3 to 4 to the second. The entries are copies, so call this again
// after changing a room; clearing the list first keeps players from appearing twice.
void TCPServerStatus::createDerivedData() {
    allPlayers.clear();
    for (const RoomInfo& room : rooms)
        allPlayers.insert(allPlayers.end(), room.clients.begin(), room.clients.end());
}

} // namespace AdminConsole
