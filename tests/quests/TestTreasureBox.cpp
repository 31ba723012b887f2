/*
 * Checks the treasure boxes at three levels: the prizes that are drawn, their payment when a box
 * is opened, and the texts of the info popup. Each test fills the shared StaticTreasureBoxData
 * before it asks for a box. The first test works on the data alone, whereas the other two run a
 * lobby and let its time pass.
 */
#include "Classes/quests/StaticTreasureBoxData.h"
#include "Classes/quests/TreasureBoxDataManager.h"
#include "Classes/quests/TreasureBoxUIHelper.h"
#include "app_core/events/SignalManager.h"
#include "tests/rewards/WheelTest.h"

TEST(TreasureBox, PrizesAreWithinTheirLimits) {
    engine::testing::startTest();
    StaticTreasureBoxData::getInstance().initializeAllData();
    const TreasureBoxDataManager& boxes = TreasureBoxDataManager::getInstance();
    // The largest and smallest possible amounts of chips and gems.
    using Range = std::pair<int64_t, int64_t>;
    struct Row {
        int box;
        Range chips;
        Range gems;
    };
    const Row rows[] = {{0, {250'000, 50'000}, {10, 6}},
                        {1, {2'000'000, 500'000}, {50, 20}},
                        {2, {20'000'000, 5'000'000}, {200, 100}},
                        {3, {0, 0}, {0, 0}}};
    for (const Row& row : rows) {
        EXPECT_EQ(boxes.getMaxAndMinAmountUserCanWinInTreasureBox(row.box, ECurrency::COIN), row.chips);
        EXPECT_EQ(boxes.getMaxAndMinAmountUserCanWinInTreasureBox(row.box, ECurrency::GEMS), row.gems);
        for (int draw = 0; draw < 30; ++draw) {
            const auto prizes = boxes.getRandomRewardVecOfATreasureBox(row.box);
            // Box 3 is empty. The ASSERT ends the test here, because the loop below would check
            // nothing if prizes were missing.
            ASSERT_EQ(prizes.size(), row.box == 3 ? 0 : 2);
            for (const auto& prize : prizes) {
                const Range& range = prize->prizeID == 0 ? row.chips : row.gems;
                // The pairs hold the larger amount first, so second is the lower limit.
                EXPECT_TRUE(range.second <= prize->amount && prize->amount <= range.first) << prize->amount;
            }
        }
    }
}

TEST(TreasureBox, PaysItsPrizesBeforeTheAnimation) {
    LobbyRig game({1040, 608});
    StaticTreasureBoxData::getInstance().initializeAllData();
    int opened = 0;
    // Counts only openings of box 1 that carry the caller's text, which shows that the texts reach
    // the listeners.
    const ScopedConnection connection = SignalManager::onTreasureBoxOpen.connect(
        [&opened](int box, int, const auto& texts) { opened += box == 1 && texts.at("from") == "test"; });
    const auto open = [] {
        TreasureBoxUIHelper::getInstance().showTreasureBoxPopup(1, ECurrencySource::QA_INTERFACE, {{"from", "test"}});
    };
    game.enter();
    const int64_t chips = balance(ECurrency::COIN);
    const int64_t gems = balance(ECurrency::GEMS);
    open();
    // No time passes between the opening and this line, so the prizes must be paid within the
    // call, not by the animation.
    const int64_t won = balance(ECurrency::COIN) - chips;
    EXPECT_GE(won, 500'000);
    EXPECT_GE(balance(ECurrency::GEMS) - gems, 20);
    EXPECT_EQ(opened, 1);
    game.advance(0.4);
    game.savePicture("treasure_box_1");
    game.advance(1.6);
    game.savePicture("treasure_box_2");
    game.advance(2);
    game.savePicture("treasure_box_3");
    game.tap("center_button");
    game.advance(0.5);
    EXPECT_EQ(game.popups(), 0);
    // The tap that closes the popup must not pay the chips a second time.
    EXPECT_EQ(balance(ECurrency::COIN) - chips, won);
}

TEST(TreasureBox, InfoPopupShowsThePossiblePrizes) {
    LobbyRig game({1040, 608});
    StaticTreasureBoxData::getInstance().initializeAllData();
    game.enter();
    TreasureBoxUIHelper::getInstance().showTreasureBoxInfoPopup(2);
    game.advance(0.5);
    game.savePicture("treasure_box_info");
    EXPECT_EQ(game.text("treasure_box_name"), "GOLDEN BRIEFCASE");
    using Texts = std::vector<std::string>;
    // The panel puts the smaller amount first, unlike the pairs in the first test.
    EXPECT_EQ(PlayerAtScreen::textsOn(game.node("coin_panel")), Texts{"5M - 20M CHIPS"});
    EXPECT_EQ(PlayerAtScreen::textsOn(game.node("gems_panel")), Texts{"100 - 200 GEMS"});
}
