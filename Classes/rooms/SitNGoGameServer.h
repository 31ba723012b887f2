#pragma once

#include "Classes/rooms/PokerGameServer.h"

class SitNGoConfigManager;

// The server of the tournaments: the buy-in chooses which one is played.
class SitNGoGameServer : public PokerGameServer {
public:
    // Without a store the installed one is asked for each new room.
    explicit SitNGoGameServer(ServerConfig& serverConfig, std::shared_ptr<SitNGoConfigManager> tournaments = nullptr);
    ~SitNGoGameServer() override;

    std::unique_ptr<FlatBufferMessageValidator> createFlatbufferValidator() override;
    // Null when no tournament costs that much. Bots join later.
    std::shared_ptr<GameRoom> createNewRoom(EGameId gameId, int32_t roomId, int32_t botCount, bool joinExistingRoom,
                                            int64_t money, const ServerConfig& roomConfig,
                                            EGameVariation variation) override;

private:
    std::shared_ptr<SitNGoConfigManager> store;
};
