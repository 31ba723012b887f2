#include "Classes/rooms/SitNGoConfigManager.h"
#include "Classes/rooms/SitNGoGameServer.h"
#include "Classes/server/RoomManager.h"
#include "Classes/server/ServerClientInfoManager.h"
#include "Classes/table/TableLedger.h"
#include "app_core/events/SignalManager.h"
#include "tests/rooms/RoomRig.h"
#include "tests/table_games/poker/PokerRig.h"

namespace {

// How the player leaves after their place has been decided.
enum class EExit { AT_ONCE, AFTER_A_WHILE, AFTER_A_LOST_CONNECTION, WHEN_TOLD };

// A tournament with three players on a real server. The player always goes all in.
class Tournament {
public:
    static constexpr int64_t buyIn = 100'000;

    Tournament() {
        TableRig::use<SitNGoCardLayer, PokerHUDLayer, SitNGoGameManager>(EGameId::SITNGO);
        BotDetails::getIns().addGuestBots(66'100, 40, false, false, "Guest");
        tournaments->parseJsonData(EGameId::SITNGO, RoomRig::readFile("sitngo_config_local.json"));
        SitNGoConfigManager::setInstance(tournaments);
        port = server.startServer();
    }

    // Plays a tournament. Returns what the wallet has gained, and what it should have gained according to the server.
    std::pair<int64_t, int64_t> play(EExit way) {
        wallet.setUserBalance(ECurrency::COIN, 10 * buyIn, ECurrencySource::UNKOWN);
        wallet.initializeInGameCurrency(ECurrency::COIN, buyIn);
        SceneManager& scenes = TableRig::scenes();
        scenes.setContextVariables(EGameId::SITNGO, EGameVariation::NONE, EConnectionMode::ONLINE);
        scenes.setBuyInAmount(buyIn);
        tournaments->currentConfig = tournaments->getConfigForBuyIn(EGameId::SITNGO, buyIn);
        scenes.setCustomTCPServerIP("127.0.0.1");
        scenes.setCustomTCPServerPort(static_cast<uint32_t>(port));
        scenes.changeScene(SceneEnum::IN_GAME);

        playUntilDecided(way == EExit::AFTER_A_LOST_CONNECTION);
        if (!TableRig::table())
            return {0, -1};
        const int64_t prize = getPrize();
        if (way == EExit::AFTER_A_WHILE)
            pass(3.5);
        if (way == EExit::WHEN_TOLD)
            pass(12);
        scenes.changeScene(SceneEnum::MAIN_MENU);
        pass(1);
        return {std::exchange(earned, 0), prize - buyIn};
    }

private:
    static void pass(double seconds) {
        for (double passed = 0; passed < seconds; passed += 0.1) {
            engine::testing::step(0.1);
            std::this_thread::sleep_for(std::chrono::microseconds(500));
        }
    }

    // Plays until the player's place is decided. If missesResults is set, they lose the connection in hands in which
    // their last chips are at stake, and miss the results.
    void playUntilDecided(bool missesResults) {
        const auto table = TableRig::table();
        std::shared_ptr<VADGameStateClass> answered;
        const auto end = std::chrono::steady_clock::now() + std::chrono::seconds(40);
        while (std::chrono::steady_clock::now() < end && TableRig::table()) {
            pass(0.1);
            const auto state = table->currentGameState;
            const auto own = state ? state->getHandById(table->getClientInfo()->sid) : nullptr;
            if (own && state->phase == PokerPhase::betting && state->turnHandId == own->id && state != answered) {
                table->SendBetActionToServer(own->balance, VadBetActionClass::ActionType::ALLIN);
                answered = state;
            }
            if (missesResults && own && own->balance == 0 && state->phase == PokerPhase::showdown) {
                settleWithoutHim();
                letHimComeBack();
            }
            if (table->ledger().isOver() || (own && isDecided(*state, *own))) {
                // The message with the place follows right after the state.
                std::this_thread::sleep_for(std::chrono::milliseconds(20));
                return;
            }
        }
        ADD_FAILURE() << "the tournament does not end";
    }
    static bool isDecided(const VADGameStateClass& state, const VADHandClass& own) {
        const auto players = state.getPlayerHandList();
        return state.phase == PokerPhase::result &&
               (own.balance == 0 ||
                std::ranges::count_if(players, [](const auto& hand) { return hand->balance > 0; }) == 1);
    }
    // Interrupts the player's connection, and ends the hand before they are back.
    void settleWithoutHim() {
        std::lock_guard lock(server.getLock());
        for (const auto& [sid, client] : server.getClientTable()->getClients())
            client->socket->markToClose(false);
        engine::testing::moveClocks(2.1);
        server.periodicCheck();
    }
    // Waits until the player has reconnected, however long a busy machine needs, while the server keeps their seat.
    static void letHimComeBack() {
        const auto isThere = [] { return !TableRig::table() || TableRig::table()->canSend(); };
        TableRig::waitFor([&] { return !isThere(); });
        for (double passed = 0; passed < 8 && TableRig::table(); passed += 0.1) {
            engine::testing::step(0.1);
            TableRig::waitFor(isThere, 0.3);
        }
    }
    int64_t getPrize() {
        std::lock_guard lock(server.getLock());
        const int64_t sid = TableRig::table()->getClientInfo()->sid;
        for (const auto& [id, room] : server.getRoomManager()->getRooms())
            if (room->getClientOfId(sid))
                return room->getPrizeAmount(sid);
        ADD_FAILURE() << "the player's room no longer exists";
        return 0;
    }

    TableRig rig;
    UserCurrencyManager& wallet = UserCurrencyManager::getInstance();
    // The chips gained at the table, without those from other sources, such as new levels.
    int64_t earned = 0;
    ScopedConnection earning = SignalManager::currencyBalanceChangedSignal.connect(
        [this](ECurrency currency, int64_t before, int64_t now, int, int, ECurrencySource source, int64_t) {
            if (currency == ECurrency::COIN && source == ECurrencySource::INGAME_EARNING)
                earned += now - before;
        });
    std::shared_ptr<SitNGoConfigManager> tournaments = std::make_shared<SitNGoConfigManager>();
    ServerConfig config{ServerConfig::ESource::TEXT,
                        RoomRig::readFile("serverconfig_poker_local.conf") +
                            "game_id=SITNGO\ngame_server_port=0\nserver_log_level=0\nmain_loop_fps=2000\n"
                            "max_players_in_room=3\nsitngo_players_add_duration_millis=500\n"};
    SitNGoGameServer server{config, tournaments};
    int port = 0;
};

TEST(SitNGoPrizes, ArePaidHoweverThePlayerLeaves) {
    Tournament tournament;
    for (const EExit way : {EExit::AT_ONCE, EExit::AT_ONCE, EExit::AFTER_A_WHILE, EExit::AFTER_A_LOST_CONNECTION,
                            EExit::AFTER_A_LOST_CONNECTION, EExit::WHEN_TOLD}) {
        const auto [gained, expected] = tournament.play(way);
        EXPECT_EQ(gained, expected) << "way " << static_cast<int>(way);
        EXPECT_GE(expected, 0) << "each of the three places pays";
    }
}

} // namespace
