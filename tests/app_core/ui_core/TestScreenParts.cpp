/*
 * Tests the layer, scene, label, timer button and scene manager on their own. Each test creates
 * its own ScreenRig, and where animations or timers matter, advance() lets time pass before the
 * results are checked. The scene manager is reached through getInst() instead of being created, so
 * its test depends on the values it starts with.
 */
#include "app_core/ui_core/AdsInterface.h"
#include "app_core/ui_core/BaseSceneManager.h"
#include "app_core/ui_core/ZvLabelWithBackground.h"
#include "app_core/ui_core/ZvLayer.h"
#include "app_core/ui_core/unused/ZvMenuItemWithTimer.h"
#include "engine/drawing/Label.h"
#include "engine/drawing/SliceSprite.h"
#include "tests/ScreenRig.h"

#include <gtest/gtest.h>

namespace {

TEST(ZvLayer, PlaysItsEnterAnimationsEachTime) {
    ScreenRig rig;
    const auto layer = ZvLayer::create();
    const auto tile = engine::Node::create();
    const auto gone = engine::Node::create();
    tile->setPosition(100, 304);
    layer->addChild(tile);
    layer->addChild(gone);
    layer->addAnimationToNode(tile, ZvLayer::AnimationType::POP);
    // Two animations share this node, and together they must still bring it back to exactly 304.
    layer->addAnimationToNode(tile, ZvLayer::AnimationType::SLIDE_UP);
    layer->addAnimationToNode(gone, ZvLayer::AnimationType::SLIDE_UP);
    // Its animation stays registered when the node leaves the layer, so entering must leave the
    // node at y = 0.
    gone->removeFromParent();
    // The second entry proves that the start is derived from the resting place: y is again 304
    // less the height, not lower by another height.
    for (int entry = 0; entry < 2; ++entry) {
        rig.add(layer);
        EXPECT_FLOAT_EQ(tile->position().y, 304 - rig.size().height);
        EXPECT_EQ(gone->position().y, 0);
        rig.advance(0.8);
        EXPECT_EQ(tile->position().y, 304);
        layer->removeFromParent();
    }
}

TEST(ZvScene, ShowsNoAdsIfALayerForbidsThem) {
    struct Busy : ZvLayer {
        bool canAdsBeShown() override { return false; }
    };
    ScreenRig rig;
    EXPECT_TRUE(rig.scene()->canAdsBeShown());
    rig.add(engine::make<Busy>());
    EXPECT_FALSE(rig.scene()->canAdsBeShown());
}

TEST(ZvLabelWithBackground, GrowsWithItsText) {
    ScreenRig rig;
    const auto node =
        ZvLabelWithBackground::create("csd_resources/ui/common/toast_bg3.png", {32, 19, 118, 19}, 20, "", 25, 5);
    engine::Size text = node->getLabel()->size();
    // The paddings 25 and 5 count on both sides, which gives 50 and 10. With this first text the
    // background is 30 wider than the node; with "2.5M" it follows the paddings exactly.
    EXPECT_EQ(node->size(), (engine::Size{text.width + 50, text.height + 10}));
    EXPECT_EQ(node->getBackground()->size(), (engine::Size{text.width + 80, text.height + 10}));
    node->setString("2.5M");
    text = node->getLabel()->size();
    EXPECT_EQ(node->getBackground()->size(), (engine::Size{text.width + 50, text.height + 10}));

    node->usePerSidePaddings = true;
    node->leftPadding = 40;
    node->rightPadding = 100;
    node->topPadding = node->bottomPadding = 5;
    // The paddings were assigned as fields, so the layout is recalculated here: 40 + 100 = 140 in
    // width, with the label's centre moved by the left padding only.
    node->refreshSize();
    EXPECT_EQ(node->size(), (engine::Size{text.width + 140, text.height + 10}));
    EXPECT_EQ(node->getLabel()->position(), (engine::Vec2{40 + text.width / 2, 5 + text.height / 2}));
}

TEST(ZvMenuItemWithTimer, EndsOnceEvenAfterTheDeviceSlept) {
    ScreenRig rig;
    int ends = 0;
    const auto button = ZvMenuItemWithTimer::create(
        "csd_resources/ui/popup/button.png", 65, [&ends](ZvMenuItemWithTimer*) { ++ends; }, false);
    rig.add(button);
    rig.advance(1.1);
    // One whole second of the 65 has passed, and 64 seconds are 1 minute and 4 seconds.
    EXPECT_EQ(ScreenRig::textsOn(button), std::vector<std::string>{"00:01:04"});
    button->setRemainingTime(500);
    engine::testing::moveClocks(300);
    rig.advance(2.1);
    EXPECT_EQ(ends, 1);
    EXPECT_EQ(button->getTimeRemainingInSeconds(), 0);
    EXPECT_TRUE(ScreenRig::textsOn(button).empty());
    // A timer that has ended can be started again, and then reports its end a second time.
    button->setRemainingTime(2);
    rig.advance(3.1);
    EXPECT_EQ(ends, 2);
}

TEST(BaseSceneManager, RemembersTheNextTable) {
    ScreenRig rig;
    BaseSceneManager& manager = *BaseSceneManager::getInst();
    // These two checks need a manager whose context nobody has set yet.
    EXPECT_EQ(static_cast<int>(manager.getCurrentConnectionMode()), 2);
    EXPECT_EQ(manager.getBuyInAmount(), -1);
    manager.setContextVariables(EGameId::BLACKJACK, EGameVariation::NONE, EConnectionMode{0});
    manager.setCustomTCPServerPort(5003);
    EXPECT_EQ(manager.getCurrentGameId(), EGameId::BLACKJACK);
    EXPECT_EQ(static_cast<int>(manager.getCurrentConnectionMode()), 0);
    manager.clearConnectionContext();
    EXPECT_EQ(manager.getCurrentGameId(), EGameId::INVALID);
    EXPECT_EQ(manager.getCustomTCPServerPort(), 0u);
}

} // namespace
