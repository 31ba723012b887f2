/*
 * Feeds Chaadar phases to a table and checks what the player pays, wins and sees. The first test
 * follows the wallet from seating to the rank message and counts the buy-in signals. The second
 * follows the rules popup into the player's first turn.
 */
#include "Classes/rooms/SitNGoConfigManager.h"
#include "app_core/events/SignalManager.h"
#include "app_core/wallet/UserCurrencyManager.h"
#include "tests/table_games/chaadar/ChaadarRig.h"

namespace {

constexpr int64_t me = ChaadarRig::me;

// Checks how a whole game changes the wallet. Messages that arrive twice count once.
TEST(ChaadarPrize, TakesTheEntryFeeAndPaysThePrizeOnce) {
    struct Case {
        const char* what;
        std::vector<int32_t> phases;
        int rank;
        int64_t chips;
        int64_t gems;
        const char* told;
    };
    // The winner sees the locked phase three times and the late player sees a turn first, but both
    // must pay exactly one fee.
    const Case cases[] = {
        {"a winner", {ChaadarPhase::locked, ChaadarPhase::locked, ChaadarPhase::locked}, 1, 30'000, 2, "1st"},
        {"a player who joined late", {ChaadarPhase::turn, ChaadarPhase::locked}, 2, 0, 0, "2nd"},
    };
    for (const Case& c : cases) {
        ChaadarRig rig;
        const auto tournaments = std::make_shared<SitNGoConfigManager>();
        tournaments->currentConfig = std::make_shared<SitNGoConfig>();
        SitNGoConfigManager::setInstance(tournaments);
        UserCurrencyManager& wallet = UserCurrencyManager::getInstance();
        wallet.setUserBalance(ECurrency::COIN, 30'000, ECurrencySource::UNKOWN);
        // The entry fee. Setting it leaves the balance at 30'000, and the phases after seating
        // bring it down to 20'000.
        wallet.initializeInGameCurrency(ECurrency::COIN, 10'000);
        wallet.setUserBalance(ECurrency::GEMS, 5, ECurrencySource::UNKOWN);
        wallet.initializeInGameCurrency(ECurrency::GEMS, 0);
        int buyIns = 0;
        // The handler refers to buyIns, which is declared first and so outlives the connection in
        // each pass of the loop.
        const ScopedConnection connection = SignalManager::onBuyIn.connect([&](EGameId game, int64_t amount) {
            ++buyIns;
            EXPECT_EQ(game, EGameId::CHAADAR);
            EXPECT_EQ(amount, 10'000);
        });
        ChaadarRig::see(ChaadarMoment{.phase = ChaadarPhase::seating}.state());
        EXPECT_EQ(wallet.getUserBalance(ECurrency::COIN), 30'000) << c.what;
        for (const int32_t phase : c.phases)
            ChaadarRig::see(ChaadarMoment{.phase = phase}.state());
        EXPECT_EQ(wallet.getUserBalance(ECurrency::COIN), 20'000) << c.what;
        EXPECT_EQ(buyIns, 1) << c.what;
        rig.advance(2);
        EXPECT_EQ(rig.toastsNow(), std::vector<std::string>{"10K chips go into the prize pool"}) << c.what;

        ChaadarRig::see(ChaadarMoment{.phase = ChaadarPhase::ending}.state());
        flatbuffers::FlatBufferBuilder place;
        place.Finish(CreateFBSRoomRank(place, 501, me, c.rank, c.chips, 0));
        ChaadarRig::receive(MsgType::vadRoomRank, place);
        // The same message again. The winner must end with 20'000 + 30'000 = 50'000 chips and 5 +
        // 2 = 7 gems, without a second prize on top, and see one popup.
        ChaadarRig::receive(MsgType::vadRoomRank, place);
        rig.advance(10);
        EXPECT_EQ(wallet.getUserBalance(ECurrency::COIN), 20'000 + c.chips) << c.what;
        EXPECT_EQ(wallet.getUserBalance(ECurrency::GEMS), 5 + c.gems) << c.what;
        EXPECT_EQ(rig.popups(), 1) << c.what;
        EXPECT_EQ(rig.text("rank_label"), c.told);
    }
}

TEST(ChaadarHUDLayer, RulesOpenAutomaticallyOnlyAtTheFirstTable) {
    ChaadarRig rig;
    EXPECT_EQ(rig.popups(), 0);
    // Zero games played makes this the first table. It has to be set before the seating state,
    // which opens the rules.
    GameUserPreferences::Inst().setInt64ForKey(GameUserPreferencesKeys::NUM_TIMES_CHAADAR_PLAYED, 0);
    ChaadarRig::see(ChaadarMoment{.phase = ChaadarPhase::seating}.state());
    rig.advance(1);
    EXPECT_EQ(rig.text("title_label"), "How to play Chaadar");
    EXPECT_FALSE(rig.shows("your_turn_node"));

    // A slow reader needs part of the first turn, too. Then they see the board and what to do.
    ChaadarRig::see(ChaadarMoment{.phase = ChaadarPhase::locked}.state());
    ChaadarRig::see(ChaadarMoment{}.state());
    // Nobody closes the popup. It must still be open 8 seconds into the turn and gone after 12.
    rig.advance(8);
    EXPECT_EQ(rig.text("title_label"), "How to play Chaadar");
    rig.advance(4);
    EXPECT_EQ(rig.popups(), 0);
    EXPECT_EQ(rig.text("your_turn"), "Your turn: drag a card onto the board");
    // In Chaadar a bankruptcy notice has no effect.
    ChaadarRig::receive(MsgType::vadBankruptcyNotice);
    rig.advance(1);
    EXPECT_EQ(rig.popups(), 0);
}

} // namespace
