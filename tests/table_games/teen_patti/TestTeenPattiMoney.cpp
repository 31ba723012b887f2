/*
 * Plays up to five rounds against a real server with random taps, once for each variation. Every
 * game state that arrives is checked in a signal handler, which compares the wallet with the
 * player's chips and counts the finished rounds. Meanwhile the loop advances the game in small
 * steps, answers side show requests, and taps one of the enabled buttons when the menu has been
 * open for long enough. After a tap that ends the turn or reveals the cards, it waits for a newer
 * state that proves that the server accepted it.
 */
#include "Classes/rooms/TeenPattiGameServer.h"
#include "app_core/events/SignalManager.h"
#include "app_core/wallet/UserCurrencyManager.h"
#include "tests/rooms/Variations.h"
#include "tests/table_games/RealTable.h"
#include "tests/table_games/teen_patti/TeenPattiRig.h"

#include <random>

namespace {

class TeenPattiMoney : public testing::TestWithParam<EGameVariation> {};

// A player taps buttons at random, on a real server. The server must accept every enabled button, the wallet must
// always match the player's chips at the table, and the chips outside of the table must change only by buy-ins.
TEST_P(TeenPattiMoney, WalletAlwaysMatchesTheTable) {
    constexpr int64_t buyIn = 10'000;
    TableRig rig;
    TableRig::use<TeenPattiCardLayer, TeenPattiHUDLayer, Stuttering<TeenPattiGameManager>>(EGameId::TEENPATTI);
    const RealTable<TeenPattiGameServer> table(EGameId::TEENPATTI, GetParam(), "teenpatti", 5 * buyIn, buyIn);
    const UserCurrencyManager& wallet = UserCurrencyManager::getInstance();

    int rounds = 0;
    int32_t phase = 0;
    int64_t outside = wallet.getOutsideGameCurrency(ECurrency::COIN);
    // The handler captures the counters above by reference. The connection is declared after them,
    // so it's destroyed before they are.
    const ScopedConnection shown =
        SignalManager::onGameStateUpdate.connect([&](const auto& state, const auto&, int64_t me, bool) {
            EXPECT_EQ(state->gameVariation, GetParam());
            // A state may come without a hand for the player. Then there are no chips to compare.
            if (const auto own = state->getHandById(me)) {
                EXPECT_EQ(wallet.getInGameCurrency(ECurrency::COIN), own->balance) << "round " << rounds;
            }
            // std::exchange stores the new phase and returns the old one. So a round counts once,
            // when its result first appears, even if more states follow in the same phase.
            if (std::exchange(phase, state->phase) != TeenPattiPhase::result && phase == TeenPattiPhase::result)
                ++rounds;
        });

    // The fixed seed gives the same sequence of random numbers in each run.
    std::mt19937 dice(3);
    const auto now = [] { return std::static_pointer_cast<TeenPattiGameState>(TableRig::table()->currentGameState); };
    // The buttons ignore taps that come too soon after a popup has closed automatically.
    constexpr int stepsToNotice = 5;
    int steps = 0;
    PlayTime time(60);
    while (rounds < 5 && time.isLeft(rounds)) {
        engine::testing::step(0.1);
        std::this_thread::sleep_for(std::chrono::microseconds(300));
        // The chips outside may change only by a buy-in, and that takes all of them, so the only
        // new value allowed is 0.
        if (const int64_t left = wallet.getOutsideGameCurrency(ECurrency::COIN); left != outside) {
            EXPECT_EQ(left, 0) << "Teen Patti must buy in with all chips";
            outside = left;
        }
        // The title is checked as well, so that a random tap can't land on a different popup that
        // also has a left button.
        if (rig.popups() > 0 && rig.shows("left_button") && rig.text("title_label") == "Side Show Requested") {
            rig.tap(dice() % 2 ? "left_button" : "right_button");
            continue;
        }
        const bool canAct = rig.popups() == 0 && rig.shows("button_pack");
        // Only consecutive steps count. A popup or the end of the turn starts the count again, and
        // five steps make 0.5 of game time.
        steps = canAct ? steps + 1 : 0;
        if (steps < stepsToNotice)
            continue;

        // It's the player's turn. They rarely pack.
        std::vector<std::string> buttons;
        for (const char* name : {"button_see", "button_blind", "button_chaal", "button_show", "button_sideshow",
                                 "button_plus", "button_minus", "button_pack"})
            if (rig.shows(name) && dynamic_cast<engine::Widget*>(rig.node(name))->enabled())
                buttons.emplace_back(name);
        std::string button = buttons[dice() % buttons.size()];
        // Three of four times, packing is replaced by the first button. That's never the pack
        // button itself, since it's last in the list and there are at least two. With four
        // buttons, the player packs in 1 of 16 cases.
        if (button == "button_pack" && buttons.size() > 1 && dice() % 4)
            button = buttons.front();
        // This must be taken before the tap, since the wait below recognizes a response by a
        // different state object.
        const auto before = now();
        const int64_t me = TableRig::table()->getClientInfo()->sid;
        rig.tap(button);
        // These only change the bet in the menu, so there is no response to wait for.
        if (button == "button_plus" || button == "button_minus")
            continue;
        const bool looks = button == "button_see";
        EXPECT_TRUE(TableRig::waitFor([&] {
            const auto state = now();
            const auto own = std::static_pointer_cast<TeenPattiHand>(state->getHandById(me));
            // Looking at the cards doesn't end the turn, so the hand itself must show it. After
            // other actions the turn moves on, or the betting phase ends while the turn is still
            // the player's, as in a side show.
            return state != before && own &&
                   (looks ? own->cardsSeen : state->turnHandId != me || state->phase != TeenPattiPhase::betting);
        })) << button
            << " was refused in round " << rounds;
    }
    TableRig::scenes().changeScene(SceneEnum::MAIN_MENU);
    engine::testing::step();
}

// Names each test after its variation, so that a failure shows which rules were played.
constexpr auto nameOf = [](const auto& one) { return EGameVariation_toString(one.param); };
INSTANTIATE_TEST_SUITE_P(Plain, TeenPattiMoney, testing::Values(EGameVariation::NONE), nameOf);
INSTANTIATE_TEST_SUITE_P(Variations, TeenPattiMoney, testing::ValuesIn(allVariations()), nameOf);

} // namespace
