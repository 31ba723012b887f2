#include "Classes/server/FlatBufferMessageValidator.h"

#include "Classes/server/schemas/Messages_generated.h"
#include "app_core/http/ServerLog.h"

#include <algorithm>
#include <iterator>

namespace {

struct Rule {
    int type;
    bool needsRoom;
    // Null where the body is not looked at.
    bool (*isValid)(Bytes body);
};

constexpr Rule rules[] = {
    {11, false, nullptr},
    {12, false, isValidBody<FBSClientInfo>},
    {14, false, nullptr},
    {16, true, isValidBody<FBSBetAction>},
    {17, true, isValidBody<FBSBuyInMoney>},
    {19, false, nullptr},
    {20, false, nullptr},
    {21, false, isValidBody<FBSJoinRoomRequstReply>},
    {24, true, isValidBody<FBSChatMessage>},
    {25, false, nullptr},
    {26, true, isValidBody<FBSInGameGift>},
    // The request's only field is the first of the answer's table.
    {27, true, isValidBody<FBSUsersRoomStats>},
    {30, true, isValidBody<FBSForwardBetAction>},
    {32, true, isValidBody<FBSLikeGameMessage>},
    {33, false, isValidBody<FBSFriendRequest>},
    {34, false, isValidBody<FBSFriendRequest>},
    {37, false, isValidBody<FBSHandshakeMsg>},
    {51, false, isValidBody<FBSConnectionCloseMessage>},
    {60, true, isValidBody<FBSReportAbuseMsg>},
    {61, true, isValidBody<FBSChatEmoji>},
};

} // namespace

bool FlatBufferMessageValidator::checkMessageValidityForRoom(const IGameRoom* room, const vadClientToServerMsg& header,
                                                             Bytes body) const {
    const auto rule = std::find_if(std::begin(rules), std::end(rules),
                                   [&](const Rule& each) { return each.type == static_cast<int>(header.type); });
    if (rule == std::end(rules)) {
        ServerLog::log(LOGLEVEL::INFO, "message validation failed: default message");
        return false;
    }
    return (room || !rule->needsRoom) && (!rule->isValid || rule->isValid(body));
}
