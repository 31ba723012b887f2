#pragma once

#include "Classes/rooms/PokerGameServer.h"

class SitNGoConfigManager;

// The server of the tournaments. The buy-in decides which one is played.
class SitNGoGameServer : public PokerGameServer {
public:
    // If `tournaments` is null, each new room uses the current SitNGoConfigManager::getInstance().
    explicit SitNGoGameServer(ServerConfig& serverConfig, std::shared_ptr<SitNGoConfigManager> tournaments = nullptr);
    ~SitNGoGameServer() override;

    std::unique_ptr<FlatBufferMessageValidator> createFlatbufferValidator() override;
    // Creates a room without bots, which join later. Returns null if no tournament has this buy-in.
    std::shared_ptr<GameRoom> createNewRoom(EGameId gameId, int32_t roomId, int32_t botCount, bool joinExistingRoom,
                                            int64_t money, const ServerConfig& roomConfig,
                                            EGameVariation variation) override;

private:
    std::shared_ptr<SitNGoConfigManager> store;
};
