/*
 * Starts one win/lose tag or chip effect after another on an empty node and follows it through its
 * delay, its display and its end. The cases share one rig and one table node, so an effect that
 * stayed behind would make the next case fail.
 */
#include "Classes/table_games/blackjack/BlackJackCardLayerTesselUtils.h"
#include "engine/widgets/Text.h"
#include "tests/ScreenRig.h"

#include <gtest/gtest.h>

namespace {

// Each effect is centred on its position and disappears automatically.
TEST(BlackJackCardLayerTesselUtils, EffectsAreCentredAndDisappear) {
    ScreenRig rig;
    const auto& effects = BlackJackCardLayerTesselUtils::getInstance();
    engine::Node* table = rig.add(engine::Node::create());
    constexpr engine::Vec2 at{100, 50};
    // Zero counts as a gain and gets a plus sign. Amounts are shortened, so 1,500 reads "1.5K" in
    // both directions.
    const struct {
        std::function<void()> add;
        const char* text;
    } cases[] = {
        {[&] { effects.addWinLoseTagAnimation(1, table, at, 1, 0, 0.2f); }, "Won"},
        {[&] { effects.addWinLoseTagAnimation(2, table, at, 1, 0, 0.2f); }, "Lost"},
        {[&] { effects.addWinLoseTagAnimation(3, table, at, 1, 0, 0.2f); }, "Tie"},
        {[&] { effects.addWinLoseTagAnimation(7, table, at, 1, 0, 0.2f); }, "Bust"},
        {[&] { effects.addChipGainTossUpAnimation(table, at, 0.5f, 0, 0.2f, 1'500); }, "+ 1.5K"},
        {[&] { effects.addChipGainTossUpAnimation(table, at, 0.5f, 0, 0.2f, -1'500); }, "- 1.5K"},
        {[&] { effects.addChipGainTossUpAnimation(table, at, 0.5f, 0, 0.2f, 0); }, "+ 0"},
    };
    for (const auto& [add, text] : cases) {
        add();
        // The 0.2 passed by each case lies between the two checks: at 0.1 s the table must still
        // be empty, at 0.6 s the effect must be there.
        rig.advance(0.1);
        EXPECT_TRUE(table->children().empty()) << text << " must wait";
        rig.advance(0.5);
        ASSERT_EQ(table->children().size(), 1U) << text;
        const engine::Node* effect = table->children().front();
        EXPECT_EQ(rig.textsOn(effect), std::vector<std::string>{text});
        const engine::Rect box = effect->boundingBox();
        EXPECT_NEAR(box.center().x, at.x, 0.01);
        EXPECT_NEAR(box.center().y, at.y, 0.01);
        rig.advance(4);
        EXPECT_TRUE(table->children().empty()) << text << " must disappear";
    }
}

} // namespace
