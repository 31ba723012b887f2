/*
 * Creates each tournament room from the config whose buy-in equals the requested money.
 */
#include "Classes/rooms/SitNGoGameServer.h"

#include "Classes/rooms/SitNGoConfigManager.h"
#include "Classes/rooms/SitNGoFlatBufferValidator.h"
#include "Classes/rooms/SitNGoGameRoom.h"

SitNGoGameServer::SitNGoGameServer(ServerConfig& serverConfig, std::shared_ptr<SitNGoConfigManager> tournaments)
    : PokerGameServer(serverConfig), store(std::move(tournaments)) {}

SitNGoGameServer::~SitNGoGameServer() {
    // Stop here and not just in the base class: once this destructor has ended, `store` is gone
    // and virtual calls no longer reach createNewRoom().
    stopForGood();
}

std::unique_ptr<FlatBufferMessageValidator> SitNGoGameServer::createFlatbufferValidator() {
    return std::make_unique<SitNGoFlatBufferValidator>();
}

std::shared_ptr<GameRoom> SitNGoGameServer::createNewRoom(EGameId, int32_t roomId, int32_t, bool joinExistingRoom,
                                                          int64_t money, const ServerConfig& roomConfig,
                                                          EGameVariation variation) {
    const auto tournaments = store ? store : SitNGoConfigManager::getInstance();
    // The amount must match exactly. The room shares the config, so it keeps its blinds and prizes
    // even if the store replaces the tournament later.
    const auto tournament = tournaments ? tournaments->getConfigForBuyIn(EGameId::SITNGO, money) : nullptr;
    if (!tournament)
        return nullptr;
    return std::make_shared<SitNGoGameRoom>(roomId, joinExistingRoom, roomConfig, tournament, variation);
}
