#include "Classes/rooms/BlackJackGameServer.h"
#include "app_core/events/SignalManager.h"
#include "app_core/wallet/UserCurrencyManager.h"
#include "tests/rooms/RoomRig.h"
#include "tests/table_games/RealTable.h"
#include "tests/table_games/blackjack/BlackJackRig.h"

#include <random>

namespace {

using ActionType = VadBetActionClass::ActionType;

// Processes some of the server's messages twice, which must not change the player's chips again. It also keeps the
// states as the server sent them, since the table's own state already contains the player's latest action.
class StutteringManager : public BlackJackGameManager {
public:
    using BlackJackGameManager::BlackJackGameManager;

    void OnServerResponse(MsgType type, Bytes body) override {
        BlackJackGameManager::OnServerResponse(type, body);
        if (type != MsgType::vadGameState && type != MsgType::vadBankruptcyNotice)
            return;
        if (dice() % 5 == 0)
            BlackJackGameManager::OnServerResponse(type, body);
        if (type == MsgType::vadGameState) {
            const auto state = deserializeGameStateFromServer(body.data());
            const std::lock_guard lock(mutex);
            told.push_back(state);
        }
    }
    std::vector<StatePtr> takeTold() {
        const std::lock_guard lock(mutex);
        return std::exchange(told, {});
    }

private:
    std::mt19937 dice{7};
    std::mutex mutex;
    std::vector<StatePtr> told;
};

// Returns whether the server has accepted the action of the button.
bool hasTaken(const std::string& button, const VADGameStateClass& state, const BlackJackHand& hand, int64_t bet) {
    if (button.starts_with("chip_") || button == "button_clear")
        return hand.getBetAmount(0) == bet;
    if (button == "button_deal")
        return hand.getBetState(0) == ActionType::DEAL;
    if (button == "yes_button" || button == "no_button")
        return hand.getInsuranceStatus(0) ==
               (button == "yes_button" ? EInsuranceStatus::INSURED : EInsuranceStatus::DECLINED);
    return state.phase == BlackJackPhase::action;
}

// A player taps buttons at random, on a real server. The wallet must always match the player's chips at the table, the
// chips outside of the table must change only by buy-ins, and the server must accept every enabled button.
TEST(BlackJackMoney, WalletAlwaysMatchesTheTable) {
    constexpr int64_t buyIn = 10'000;
    TableRig rig;
    TableRig::use<BlackJackCardLayer, BlackJackHUDLayer, StutteringManager>(EGameId::BLACKJACK);
    BotDetails::getIns().addGuestBots(66'100, 40, false, false, "Guest");
    ServerConfig config(ServerConfig::ESource::TEXT,
                        RoomRig::readFile("serverconfig_blackjack_local.conf") +
                            "game_server_port=0\nserver_log_level=0\nmain_loop_fps=2000\n");
    BlackJackGameServer server(config);
    const int port = server.startServer();
    ASSERT_NE(port, 0);

    UserCurrencyManager& wallet = UserCurrencyManager::getInstance();
    wallet.setUserBalance(ECurrency::COIN, 100 * buyIn, ECurrencySource::UNKOWN);
    wallet.initializeInGameCurrency(ECurrency::COIN, buyIn);
    SceneManager& scenes = TableRig::scenes();
    scenes.setContextVariables(EGameId::BLACKJACK, EGameVariation::NONE, EConnectionMode::ONLINE);
    scenes.setBuyInAmount(buyIn);
    TableRig::open(EGameId::BLACKJACK, port);

    int rounds = 0;
    int32_t phase = 0;
    int64_t outside = wallet.getOutsideGameCurrency(ECurrency::COIN);
    const ScopedConnection shown =
        SignalManager::onGameStateUpdate.connect([&](const auto& state, const auto&, int64_t me, bool isFromServer) {
            const auto own = state->getHandById(me);
            if (isFromServer && own) {
                const bool isOpen = state->phase == BlackJackPhase::betting;
                EXPECT_EQ(wallet.getInGameCurrency(ECurrency::COIN), own->balance + (isOpen ? own->getBetAmount(0) : 0))
                    << "round " << rounds << " phase " << state->phase;
            }
            if (std::exchange(phase, state->phase) != BlackJackPhase::clearing && phase == BlackJackPhase::clearing)
                ++rounds;
        });

    std::mt19937 dice(3);
    std::map<std::string, int> presses;
    PlayTime time(80);
    while (rounds < 30 && time.isLeft(rounds)) {
        engine::testing::step(0.1);
        std::this_thread::sleep_for(std::chrono::microseconds(300));
        for (const char* name : {"ok", "center_button"})
            if (rig.shows(name)) {
                rig.tap(name);
                outside = wallet.getOutsideGameCurrency(ECurrency::COIN);
            }
        EXPECT_EQ(wallet.getOutsideGameCurrency(ECurrency::COIN), outside) << "round " << rounds;

        const auto table = std::static_pointer_cast<StutteringManager>(TableRig::table());
        const int64_t me = table->getClientInfo()->sid;
        const auto state = table->currentGameState;
        const auto own = state ? state->getHandById(me) : nullptr;
        std::vector<std::string> buttons;
        for (const char* name : {"chip_0", "chip_1", "chip_2", "chip_3", "button_clear", "button_deal", "button_hit",
                                 "button_stand", "button_split", "button_double", "yes_button", "no_button"})
            if (own && rig.shows(name) && dynamic_cast<const engine::Widget*>(rig.node(name))->enabled())
                buttons.emplace_back(name);
        if (buttons.empty() || dice() % 3 == 0)
            continue;
        const std::string button = buttons[dice() % buttons.size()];
        const int64_t before = own->getBetAmount(0);
        // Skip taps that only show the player a message and send nothing.
        if ((button == "button_deal" && before == 0) || (button == "yes_button" && own->balance <= before / 2) ||
            (button == "chip_3" && dice() % 8 != 0))
            continue;
        const int32_t pressedIn = state->phase;
        table->takeTold();
        rig.tap(button);
        // A new state may have arrived in the same frame.
        const auto now = table->currentGameState->getHandById(me);
        const int64_t bet = now ? now->getBetAmount(0) : 0;
        if (button.starts_with("chip_") && bet == before)
            continue;
        ++presses[button];
        // The table may have continued before it received the message.
        EXPECT_TRUE(TableRig::waitFor([&] {
            return std::ranges::any_of(table->takeTold(), [&](const auto& told) {
                const auto hand = std::dynamic_pointer_cast<BlackJackHand>(told->getHandById(me));
                return told->phase != pressedIn || (hand && hasTaken(button, *told, *hand, bet));
            });
        })) << button
            << " was refused in round " << rounds;
    }
    EXPECT_TRUE(rounds < 30 || presses.size() >= 8) << presses.size();
    scenes.changeScene(SceneEnum::MAIN_MENU);
    engine::testing::step();
}

} // namespace
