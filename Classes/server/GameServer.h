#pragma once

#include "Classes/server/BaseGameServer2.h"
#include "app_core/settings/EGameId.h"
#include "app_core/settings/EGameVariation.h"

struct FBSJoinRoomRequstReply;

// A game server with rooms, whatever is played in them. A game derives from it and brings its validator, its rooms, and
// the handling of its own messages; all others it passes on to this class.
class GameServer : public BaseGameServer2 {
public:
    explicit GameServer(ServerConfig& serverConfig);

    std::string getServerStatus() override;
    void broadCastBufferInRoom(GameRoom& room, Bytes bytes) override;
    void onMessageFromClient(const std::shared_ptr<ClientInfo>& client, const std::shared_ptr<GameRoom>& room,
                             const std::shared_ptr<EncryptedSocket>& socket, const vadClientToServerMsg& header,
                             Bytes body) override;
    void periodicCheck() override;
    void actionOnSocketClose(const std::shared_ptr<ClientInfo>& client) override;
    void broadCastGameStateInRoom(GameRoom& room) override;
    void broadCastClientListInRoom(GameRoom& room) override;
    void broadCastBankRutpcyNotice(GameRoom& room) override;

    // A new room of the game with that id and variation, for stakes that fit the money, with that many bots at most.
    // The room manager takes care of everything else. Null when there can be no such room.
    virtual std::shared_ptr<GameRoom> createNewRoom(EGameId gameId, int32_t roomId, int32_t botCount,
                                                    bool joinExistingRoom, int64_t money,
                                                    const ServerConfig& roomConfig, EGameVariation variation) = 0;

    std::shared_ptr<GameRoom> findFreeRoomAndAddPlayer(int64_t preferredRoomId, bool joinExistingRoom,
                                                       const std::shared_ptr<ClientInfo>& client, int64_t friendUserId,
                                                       EGameVariation variation);

protected:
    // The next bot of the roster joins the room. False when there is none.
    bool addBotFromRoster(GameRoom& room) const;

private:
    void checkRoom(GameRoom& room);
    void joinRoom(const std::shared_ptr<ClientInfo>& client, const FBSJoinRoomRequstReply& request);
    // The message that this gives for each client. An empty one is not sent.
    void sendToEachInRoom(GameRoom& room, const std::function<Bytes(int64_t sid)>& messageFor);
    // Empty when the body is too long to send, which is logged.
    static std::vector<uint8_t> makeMessageForRoom(const GameRoom& room, MsgType type, Bytes body);

    // Who is looking for a room: the bots of a new one come before he is in it. Null at other times.
    std::shared_ptr<ClientInfo> joiningClient;
};
