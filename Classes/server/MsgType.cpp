#include "Classes/server/MsgType.h"

#include "Classes/server/MessageBody.h"
#include "Classes/server/schemas/Messages_generated.h"

#include <algorithm>
#include <iterator>

namespace {

using enum MsgType;
using enum MessageForm::ESender;

constexpr MessageForm forms[] = {
    {vadPing, BOTH, false, nullptr},
    {rfbclientidentity, BOTH, false, isValidBody<FBSClientInfo>},
    // Not checked here, since each game has its own format.
    {vadGameState, SERVER, false, nullptr},
    {MsgType{14}, CLIENT, false, nullptr},
    {vadBetAction, CLIENT, true, isValidBody<FBSBetAction>},
    {vadBuyInMoney, CLIENT, true, isValidBody<FBSBuyInMoney>},
    {MsgType{19}, CLIENT, false, nullptr},
    {MsgType{20}, BOTH, false, nullptr},
    {vadJoinRoomRequestReply, CLIENT, false, isValidBody<FBSJoinRoomRequstReply>},
    {vadClientList, SERVER, false, isValidBody<FBSClientList>},
    {vadChatMessage, BOTH, true, isValidBody<FBSChatMessage>},
    {MsgType{25}, CLIENT, false, nullptr},
    {vadInGameGift, BOTH, true, isValidBody<FBSInGameGift>},
    // A request contains only the first field of the response, so the same check works for both.
    {vadUsersRoomStatsRequest, CLIENT, true, isValidBody<FBSUsersRoomStats>},
    {vadUsersRoomStats, SERVER, false, isValidBody<FBSUsersRoomStats>},
    {vadBankruptcyNotice, SERVER, false, nullptr},
    {vadForwardBetAction, CLIENT, true, isValidBody<FBSForwardBetAction>},
    {vadLikeGame, BOTH, true, isValidBody<FBSLikeGameMessage>},
    {vadFriendRequest, BOTH, false, isValidBody<FBSFriendRequest>},
    {vadFriendRequestAccept, BOTH, false, isValidBody<FBSFriendRequest>},
    {vadRoomRank, SERVER, false, isValidBody<FBSRoomRank>},
    // Only listed for clients. The server sends a handshake too, but the client reads it before it handles other
    // messages.
    {vadHandshake, CLIENT, false, isValidBody<FBSHandshakeMsg>},
    {vadConnectionClose, BOTH, false, isValidBody<FBSConnectionCloseMessage>},
    {vadReportAbuse, BOTH, true, isValidBody<FBSReportAbuseMsg>},
    {vadChatEmoji, BOTH, true, isValidBody<FBSChatEmoji>},
};

} // namespace

const MessageForm* findMessageForm(MsgType type, MessageForm::ESender sender) {
    const auto found = std::find_if(std::begin(forms), std::end(forms), [&](const MessageForm& each) {
        return each.type == type && (each.sender & sender) != 0;
    });
    return found == std::end(forms) ? nullptr : found;
}

std::vector<MsgType> getTypesForClients() {
    std::vector types{vadCouldNotConnect, vadDisconnected, vadDisconnectedRetrying};
    for (const MessageForm& form : forms)
        if ((form.sender & SERVER) != 0)
            types.push_back(form.type);
    return types;
}
