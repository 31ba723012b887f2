#pragma once

#include "Classes/server/BaseGameServer2.h"
#include "app_core/settings/EGameId.h"
#include "app_core/settings/EGameVariation.h"

struct FBSJoinRoomRequstReply;

// A game server with rooms. Each game derives its own server, which creates the validator and the rooms, handles the
// game's own messages, and passes all others to this class.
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

    // Creates a room with at most botCount bots and with stakes that fit the player's money. The room manager then adds
    // the player and starts the game. Returns null if there can't be such a room.
    virtual std::shared_ptr<GameRoom> createNewRoom(EGameId gameId, int32_t roomId, int32_t botCount,
                                                    bool joinExistingRoom, int64_t money,
                                                    const ServerConfig& roomConfig, EGameVariation variation) = 0;

    std::shared_ptr<GameRoom> findFreeRoomAndAddPlayer(int64_t preferredRoomId, bool joinExistingRoom,
                                                       const std::shared_ptr<ClientInfo>& client, int64_t friendUserId,
                                                       EGameVariation variation);

protected:
    // Adds the next bot from BotDetails to the room. Returns false if there is none.
    bool addBotFromRoster(GameRoom& room) const;

private:
    void checkRoom(GameRoom& room);
    void joinRoom(const std::shared_ptr<ClientInfo>& client, const FBSJoinRoomRequstReply& request);
    // Sends each client in the room the message that messageFor returns for it, unless it's empty.
    void sendToEachInRoom(GameRoom& room, const std::function<Bytes(int64_t sid)>& messageFor);
    // Returns a message with its header. If the body is too long to send, logs an error and returns an empty message.
    static std::vector<uint8_t> makeMessageForRoom(const GameRoom& room, MsgType type, Bytes body);

    // The client for which a room is being found, otherwise null. The bots of a new room are added before the client,
    // but shouldn't have the client's picture.
    std::shared_ptr<ClientInfo> joiningClient;
};
