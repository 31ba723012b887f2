/*
 * Creates the records of players and bots, ends their connections and converts the records to and
 * from FlatBuffers. A player gets a fresh id and a socket, while a bot uses its bot id and has no
 * socket, so the methods that end a connection check for null first. Some pictures and names are
 * adjusted on reading, because they come from the other side.
 */
#include "Classes/server/ClientInfo.h"

#include "Classes/server/BotDetails.h"
#include "Classes/server/EncryptedSocket.h"
#include "Classes/server/schemas/Messages_generated.h"
#include "app_core/text/Utils.h"

#include <algorithm>
#include <atomic>
#include <cstring>

namespace {

// The last id that was assigned. Clients get ids from 1001 on.
std::atomic<int64_t> lastClientId{1000};
constexpr size_t maxCdnPictureLength = 30;

// Applied both on sending and on reading. The sender's own record keeps the full id.
std::string cutCdnPictureId(const std::string& id) {
    return Utils::truncateStringToMaxLength(id, maxCdnPictureLength, true);
}

std::string textOf(const flatbuffers::String* text) {
    return text ? text->str() : std::string();
}

} // namespace

// The condition covers both alternatives: 14 and 1600 are returned unchanged, while -1 and 15
// become 1.
int64_t getSanityCheckedPicId1(int64_t id) {
    return (id >= 0 && id <= 14) || id == 1600 ? id : 1;
}

ClientInfo::ClientInfo(int64_t clientId, std::shared_ptr<EncryptedSocket> clientSocket)
    : socket(std::move(clientSocket)), sid(clientId) {}

std::shared_ptr<ClientInfo> ClientInfo::createNew(std::shared_ptr<EncryptedSocket> socket) {
    return std::make_shared<ClientInfo>(generateUniqueClientId(), std::move(socket));
}

std::shared_ptr<ClientInfo> ClientInfo::createNewWithBotId(int64_t botId) {
    return std::make_shared<ClientInfo>(botId, nullptr);
}

// The atomic increment gives each caller a different number, even if several threads ask at once.
// If 1001 and 1002 belong to bots, the first client gets 1003.
int64_t ClientInfo::generateUniqueClientId() {
    // Skip the ids of bots, since rooms distinguish players and bots only by these ids.
    int64_t id = 0;
    do {
        id = ++lastClientId;
    } while (BotDetails::getIns().isBotId(id));
    return id;
}

bool ClientInfo::doesListIncludeSID(const std::vector<std::shared_ptr<ClientInfo>>& list, int64_t sid) {
    return std::any_of(list.begin(), list.end(), [sid](const auto& client) { return client->sid == sid; });
}

// Sets the flag before the socket is marked, so that it's already valid when the closing is
// noticed. For a bot, only the flag changes.
void ClientInfo::markClosed(bool mayReconnect) {
    allowReconnect = mayReconnect;
    if (socket)
        socket->markToClose(false);
}

void ClientInfo::refuse() {
    allowReconnect = false;
    if (socket) {
        // Set before closing, so that messages that have already arrived are ignored too.
        socket->ignoresPeer = true;
        socket->Close();
    }
}

void ClientInfo::setProfilePicId(int64_t id) {
    profilePicId = getSanityCheckedPicId1(id);
}

// A profilePicIdV2 of 0 or more wins and is returned unchecked. The other id is checked again
// here, since the field is public and can be set without setProfilePicId().
int64_t ClientInfo::getFinalProfilePicIdToShow() const {
    return profilePicIdV2 >= 0 ? profilePicIdV2 : getSanityCheckedPicId1(profilePicId);
}

std::string ClientInfo::getDescriptionForLogs() const {
    return "SID: " + std::to_string(sid) + ", _userId: " + std::to_string(userId) + ", _name: " + name +
           ", _isHacker: " + (isHacker ? "true" : "false") + ", _msgHistory: " + history.getDescriptionForLogs();
}

flatbuffers::Offset<FBSClientInfo> ClientInfo::serializeToFlatBuffer(flatbuffers::FlatBufferBuilder& builder,
                                                                     bool fullForm) const {
    // All strings have to be finished before the table is started, because FlatBuffers doesn't
    // allow nesting them.
    const auto nameText = builder.CreateString(name);
    const auto fbIdText = builder.CreateString(fbId);
    const auto cdnPictureText = builder.CreateString(cutCdnPictureId(cdnProfilePicId));
    const auto nameV2Text = builder.CreateString(nameV2);

    FBSClientInfoBuilder table(builder);
    table.add_sid(sid);
    table.add_roomId(roomId);
    table.add_userId(userId);
    table.add_money(money);
    table.add_name(nameText);
    table.add_fbId(fbIdText);
    table.add_profilePicId(profilePicId);
    table.add_gameId(static_cast<int32_t>(gameId));
    table.add_level(level);
    table.add_isVIP(isVIP);
    // Fields that aren't added read as their schema defaults, so deserializeFromBuffer() can
    // handle both forms.
    if (fullForm) {
        table.add_isReconnecting(isReconnecting);
        table.add_appVersion(appVersion);
        table.add_seatSecret(seatSecret);
    }
    table.add_cdnProfilePicId(cdnPictureText);
    table.add_nameV2(nameV2Text);
    table.add_profilePicIdV2(profilePicIdV2);
    table.add_famePoints(famePoints);
    return table.Finish();
}

// Builds the body in separate memory first, so its size is known before the destination is
// touched. A body of 300 bytes for a destination of 256 gives 0.
size_t ClientInfo::serializeToBuffer(std::span<uint8_t> destination, bool fullForm) const {
    flatbuffers::FlatBufferBuilder builder(bodyBuilderSize);
    builder.Finish(serializeToFlatBuffer(builder, fullForm));
    const Bytes body = finishedBody(builder);
    if (body.size() > destination.size())
        return 0;
    std::memcpy(destination.data(), body.data(), body.size());
    return body.size();
}

// Overwrites everything that the table can hold, including the sid. Other members, such as the
// socket, isAccepted and the history, keep their values.
bool ClientInfo::deserializeFromBuffer(const FBSClientInfo& table) {
    sid = table.sid();
    roomId = table.roomId();
    userId = table.userId();
    money = table.money();
    name = textOf(table.name());
    fbId = textOf(table.fbId());
    // Goes through the setter, so an unknown picture such as 20 is stored as 1.
    setProfilePicId(table.profilePicId());
    gameId = static_cast<EGameId>(table.gameId());
    level = table.level();
    isVIP = table.isVIP();
    isReconnecting = table.isReconnecting();
    appVersion = table.appVersion();
    cdnProfilePicId = cutCdnPictureId(textOf(table.cdnProfilePicId()));
    nameV2 = Utils::toSingleLine(textOf(table.nameV2()));
    profilePicIdV2 = table.profilePicIdV2();
    famePoints = table.famePoints();
    seatSecret = table.seatSecret();
    return true;
}
