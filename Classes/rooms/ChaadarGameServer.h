#pragma once

#include "Classes/server/GameServer.h"

// The server of the Chaadar tables: one room for each game, for whatever buy-in the player brings.
class ChaadarGameServer : public GameServer {
public:
    explicit ChaadarGameServer(ServerConfig& serverConfig) : GameServer(serverConfig) {}
    ~ChaadarGameServer() override;

    std::unique_ptr<FlatBufferMessageValidator> createFlatbufferValidator() override;
    void onMessageFromClient(const std::shared_ptr<ClientInfo>& client, const std::shared_ptr<GameRoom>& room,
                             const std::shared_ptr<EncryptedSocket>& socket, const vadClientToServerMsg& header,
                             Bytes body) override;
    // Null when the deck does not serve all seats. Bots join later.
    std::shared_ptr<GameRoom> createNewRoom(EGameId gameId, int32_t roomId, int32_t botCount, bool joinExistingRoom,
                                            int64_t money, const ServerConfig& roomConfig,
                                            EGameVariation variation) override;
};
