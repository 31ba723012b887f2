#pragma once

#include "Classes/cards/FlatBuffers.h"
#include "Classes/server/ClientMsgHistory.h"
#include "Classes/server/EKickReason.h"
#include "app_core/settings/EGameId.h"

#include <cstdint>
#include <memory>
#include <span>
#include <string>
#include <vector>

class EncryptedSocket;
struct FBSClientInfo;

// Who sits at a table: a connected player or a bot, as the server keeps him and as the others see him. Always owned by
// a shared pointer. On a server it is used under the server's lock only.
class ClientInfo {
public:
    ClientInfo() = default;
    ClientInfo(int64_t clientId, std::shared_ptr<EncryptedSocket> clientSocket);

    // With a new id, unique among the clients and bots of all servers of the process.
    static std::shared_ptr<ClientInfo> createNew(std::shared_ptr<EncryptedSocket> socket);
    static std::shared_ptr<ClientInfo> createNewWithBotId(int64_t botId);
    static int64_t generateUniqueClientId();
    static bool doesListIncludeSID(const std::vector<std::shared_ptr<ClientInfo>>& list, int64_t sid);

    // Breaks the connection off. With the right to reconnect the player's place is kept for a while.
    void markClosed(bool mayReconnect);
    // Ends it cleanly, which tells a client that coming back is of no use.
    void refuse();

    std::string getCDNProfilePicID() const { return cdnProfilePicId; }
    // An unknown number becomes 1.
    void setProfilePicId(int64_t id);
    void setProfilePicIdV2(int64_t id) { profilePicIdV2 = id; }
    int64_t getFinalProfilePicIdToShow() const;
    std::string getDescriptionForLogs() const;

    // The full form, which goes between the client and the server only, also has the seat's secret, the app's version,
    // and whether the client reconnects.
    flatbuffers::Offset<FBSClientInfo> serializeToFlatBuffer(flatbuffers::FlatBufferBuilder& builder,
                                                             bool fullForm) const;
    // Writes a finished body. Returns its length, or 0 and writes nothing when it does not fit.
    size_t serializeToBuffer(std::span<uint8_t> destination, bool fullForm) const;
    bool deserializeFromBuffer(const FBSClientInfo& table);

    // Null for bots and on a client.
    std::shared_ptr<EncryptedSocket> socket;
    EKickReason kickReason = EKickReason::NONE;
    // Milliseconds since 1970, kept by the room; -1 while seated.
    int64_t bankruptSince = -1;
    bool roomSwitched = false;
    // The client said who he is, and may play.
    bool isAccepted = false;
    // Plays apart from the others.
    bool isHacker = false;
    std::string ipAddress;
    // The place is kept after the connection was lost.
    bool allowReconnect = true;
    int64_t famePoints = -1;
    ClientMsgHistory history;
    // The client's id on the servers, and that of its hand. A bot's is its bot id.
    int64_t sid = -1;
    int64_t roomId = -1;
    // The account.
    int64_t userId = 0;
    int64_t money = 0;
    std::string name = "JOKER";
    std::string fbId;
    int64_t profilePicId = 1;
    EGameId gameId = EGameId::INVALID;
    int64_t level = 1;
    bool isVIP = false;
    bool isReconnecting = false;
    int32_t appVersion = 0;
    // Made by the client, and known to nobody else: whoever comes back to his seat must have it. 0 is none, as older
    // apps have it.
    int64_t seatSecret = 0;
    std::string cdnProfilePicId;
    // Shown instead of the name when not empty.
    std::string nameV2;
    int64_t profilePicIdV2 = -1;
};

// The built-in picture with that number, or 1 when there is none.
int64_t getSanityCheckedPicId1(int64_t id);
