#pragma once

#include "Classes/server/ServerConfig.h"
#include "app_core/wallet/UserCurrencyManager.h"
#include "tests/rooms/RoomRig.h"
#include "tests/table/TableRig.h"

#include <random>

// A game manager that processes some of the server's messages twice. Tests use it to check that a repeated message
// doesn't pay or deduct chips again.
template <typename Manager>
class Stuttering : public Manager {
public:
    using Manager::Manager;

    void OnServerResponse(MsgType type, Bytes body) override {
        Manager::OnServerResponse(type, body);
        const bool isNotice = type == MsgType::vadBankruptcyNotice;
        if ((isNotice || type == MsgType::vadGameState) && dice() % (isNotice ? 2 : 6) == 0)
            Manager::OnServerResponse(type, body);
    }

private:
    std::mt19937 dice{7};
};

// The real time for playing rounds at a table. A busy machine plays fewer of them in that time, which isn't a fault.
class PlayTime {
public:
    explicit PlayTime(int seconds) : end(Clock::now() + std::chrono::seconds(seconds)) {}

    // Returns whether there is time for another round, and false after a failure. `rounds` is the number of rounds so
    // far. If it hasn't grown for 40 seconds, the table has stopped, and the test fails.
    bool isLeft(int rounds) {
        const auto now = Clock::now();
        if (std::exchange(lastRounds, rounds) != rounds)
            lastChange = now;
        if (now - lastChange > std::chrono::seconds(40))
            ADD_FAILURE() << "the table has stopped after " << rounds << " rounds";
        return now < end && !testing::Test::HasFailure();
    }

private:
    using Clock = std::chrono::steady_clock;

    const Clock::time_point end;
    Clock::time_point lastChange = Clock::now();
    int lastRounds = 0;
};

// The game's real server with its bots, and the player, who joins one of its tables.
template <typename Server>
class RealTable {
public:
    // `chips` are all the player's chips, including the buy-in.
    RealTable(EGameId game, EGameVariation variation, const std::string& configuration, int64_t chips, int64_t buyIn)
        : config(ServerConfig::ESource::TEXT, RoomRig::readFile("serverconfig_" + configuration + "_local.conf") +
                                                  "game_server_port=0\nserver_log_level=0\nmain_loop_fps=2000\n"),
          server(config) {
        BotDetails::getIns().addGuestBots(66'100, 40, false, false, "Guest");
        const int port = server.startServer();
        EXPECT_NE(port, 0);
        UserCurrencyManager& wallet = UserCurrencyManager::getInstance();
        wallet.setUserBalance(ECurrency::COIN, chips, ECurrencySource::UNKOWN);
        wallet.initializeInGameCurrency(ECurrency::COIN, buyIn);
        SceneManager& scenes = TableRig::scenes();
        scenes.setContextVariables(game, variation, EConnectionMode::ONLINE);
        scenes.setBuyInAmount(buyIn);
        scenes.setCustomTCPServerIP("127.0.0.1");
        scenes.setCustomTCPServerPort(static_cast<uint32_t>(port));
        scenes.changeScene(SceneEnum::IN_GAME);
    }

private:
    ServerConfig config;

public:
    Server server;
};
