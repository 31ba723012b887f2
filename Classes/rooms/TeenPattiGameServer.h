#pragma once

#include "Classes/server/GameServer.h"

// The server of the Teen Patti tables, in all variations.
class TeenPattiGameServer : public GameServer {
public:
    explicit TeenPattiGameServer(ServerConfig& serverConfig) : GameServer(serverConfig) {}
    ~TeenPattiGameServer() override;

    std::unique_ptr<FlatBufferMessageValidator> createFlatbufferValidator() override;
    // Handles a client's message. After each bet, sends everybody the state, even if the room refused the bet.
    void onMessageFromClient(const std::shared_ptr<ClientInfo>& client, const std::shared_ptr<GameRoom>& room,
                             const std::shared_ptr<EncryptedSocket>& socket, const vadClientToServerMsg& header,
                             Bytes body) override;
    // Creates a room with bots. Returns null if there aren't enough cards for all seats.
    std::shared_ptr<GameRoom> createNewRoom(EGameId gameId, int32_t roomId, int32_t botCount, bool joinExistingRoom,
                                            int64_t money, const ServerConfig& roomConfig,
                                            EGameVariation variation) override;
};
