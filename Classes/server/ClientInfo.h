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

// A participant at a table: a connected player or a bot. The server keeps these records and sends them to the other
// players. Always owned by a shared pointer. On a server, guarded by the server's lock.
class ClientInfo {
public:
    ClientInfo() = default;
    ClientInfo(int64_t clientId, std::shared_ptr<EncryptedSocket> clientSocket);

    // Creates a client with a new id, which is unique among the clients and bots of all servers of the process.
    static std::shared_ptr<ClientInfo> createNew(std::shared_ptr<EncryptedSocket> socket);
    static std::shared_ptr<ClientInfo> createNewWithBotId(int64_t botId);
    static int64_t generateUniqueClientId();
    static bool doesListIncludeSID(const std::vector<std::shared_ptr<ClientInfo>>& list, int64_t sid);

    // Aborts the connection. If mayReconnect is true, the player's place is kept for a while.
    void markClosed(bool mayReconnect);
    // Closes the connection cleanly, so that the client doesn't try to reconnect.
    void refuse();

    std::string getCDNProfilePicID() const { return cdnProfilePicId; }
    // Uses picture 1 if the id is unknown.
    void setProfilePicId(int64_t id);
    void setProfilePicIdV2(int64_t id) { profilePicIdV2 = id; }
    int64_t getFinalProfilePicIdToShow() const;
    std::string getDescriptionForLogs() const;

    // The full form also contains the seat's secret, the app's version and whether the client reconnects. It's only
    // exchanged between the client itself and the server.
    flatbuffers::Offset<FBSClientInfo> serializeToFlatBuffer(flatbuffers::FlatBufferBuilder& builder,
                                                             bool fullForm) const;
    // Writes a complete message body and returns its length. If it doesn't fit, writes nothing and returns 0.
    size_t serializeToBuffer(std::span<uint8_t> destination, bool fullForm) const;
    bool deserializeFromBuffer(const FBSClientInfo& table);

    // Null for bots, and on the client's side.
    std::shared_ptr<EncryptedSocket> socket;
    EKickReason kickReason = EKickReason::NONE;
    // When the player ran out of chips, in milliseconds since 1970, or -1 if they are seated. Set by the room.
    int64_t bankruptSince = -1;
    bool roomSwitched = false;
    // True once the client has identified itself and may play.
    bool isAccepted = false;
    // Set for suspected cheaters, who only play with each other.
    bool isHacker = false;
    std::string ipAddress;
    // If true, the player's place is kept when the connection is lost.
    bool allowReconnect = true;
    int64_t famePoints = -1;
    ClientMsgHistory history;
    // Identifies the client and its hand. For a bot it's the bot id.
    int64_t sid = -1;
    int64_t roomId = -1;
    // The id of the player's account.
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
    // Chosen by the client and never sent to others. A player who reconnects needs it to get their seat back. 0 if
    // there is none, as in older apps.
    int64_t seatSecret = 0;
    std::string cdnProfilePicId;
    // Shown instead of the name unless it's empty.
    std::string nameV2;
    int64_t profilePicIdV2 = -1;
};

// Returns the id if there is such a built-in picture, otherwise 1.
int64_t getSanityCheckedPicId1(int64_t id);
