#include "app_core/account/UserConnectionStatus.h"

#include "app_core/text/JsonMembers.h"
#include "app_core/text/JsonText.h"

std::shared_ptr<UserConnectionStatus> UserConnectionStatus::createFromJsonObject(const rapidjson::Value& json) {
    auto status = std::make_shared<UserConnectionStatus>();
    std::string variation = EGameVariation_toString(status->gameVariation);
    readMember(json, "userId", status->userId);
    readMemberOrNull(json, "roomId", status->roomId);
    readMember(json, "connected", status->connected);
    readMember(json, "roomMinBuyIn", status->roomMinBuyIn);
    readMember(json, "roomMaxBuyIn", status->roomMaxBuyIn);
    readMember(json, "tcpServerIP", status->tcpServerIP);
    readMember(json, "tcpServerPort", status->tcpServerPort);
    readMember(json, "gameId", status->gameId);
    readMemberOrNull(json, "gameVariation", variation);
    status->gameVariation = EGameVariation_fromString(variation);
    return status;
}

void UserConnectionStatus::getJsonObject(rapidjson::Value& object,
                                         rapidjson::Document::AllocatorType& allocator) const {
    object.AddMember("userId", userId, allocator);
    object.AddMember("roomId", roomId, allocator);
    object.AddMember("connected", connected, allocator);
    object.AddMember("roomMinBuyIn", roomMinBuyIn, allocator);
    object.AddMember("roomMaxBuyIn", roomMaxBuyIn, allocator);
    object.AddMember("tcpServerIP", rapidjson::Value(tcpServerIP, allocator), allocator);
    object.AddMember("tcpServerPort", tcpServerPort, allocator);
    object.AddMember("gameId", rapidjson::Value(gameId, allocator), allocator);
    object.AddMember("gameVariation", rapidjson::Value(EGameVariation_toString(gameVariation), allocator), allocator);
}

std::string UserConnectionStatus::getJsonString() const {
    rapidjson::Document document(rapidjson::kObjectType);
    getJsonObject(document, document.GetAllocator());
    return toJsonText(document);
}

std::string UserConnectionStatus::getJsonStringForVector(const std::vector<UserConnectionStatus>& statuses) {
    rapidjson::Document document(rapidjson::kArrayType);
    for (const UserConnectionStatus& status : statuses) {
        rapidjson::Value object(rapidjson::kObjectType);
        status.getJsonObject(object, document.GetAllocator());
        document.PushBack(object, document.GetAllocator());
    }
    return toJsonText(document);
}
