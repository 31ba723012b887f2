#pragma once

#include "Classes/server/GameServer.h"

// The server of the Chaadar tables. Each room plays one game, with the buy-in that its first player brings.
class ChaadarGameServer : public GameServer {
public:
    explicit ChaadarGameServer(ServerConfig& serverConfig) : GameServer(serverConfig) {}
    ~ChaadarGameServer() override;

    std::unique_ptr<FlatBufferMessageValidator> createFlatbufferValidator() override;
    void onMessageFromClient(const std::shared_ptr<ClientInfo>& client, const std::shared_ptr<GameRoom>& room,
                             const std::shared_ptr<EncryptedSocket>& socket, const vadClientToServerMsg& header,
                             Bytes body) override;
    // Creates a room without bots, which join later. Returns null if there aren't enough cards for all seats.
    std::shared_ptr<GameRoom> createNewRoom(EGameId gameId, int32_t roomId, int32_t botCount, bool joinExistingRoom,
                                            int64_t money, const ServerConfig& roomConfig,
                                            EGameVariation variation) override;
};
