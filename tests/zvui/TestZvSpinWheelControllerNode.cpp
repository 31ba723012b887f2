#include "zvui/ZvSpinWheelControllerNode.h"

#include "app_core/ui_core/ZvUI.h"
#include "tests/ScreenRig.h"

#include <gtest/gtest.h>

namespace {

TEST(ZvSpinWheelControllerNode, StopsAtTheWinningSlice) {
    ScreenRig rig;
    const auto root = engine::Node::create();
    for (const char* name : {"panel_wheel", "pointer_sprite"}) {
        const auto part = engine::Node::create();
        part->setName(name);
        root->addChild(part);
    }
    rig.add(root);

    struct Case {
        int64_t slices;
        std::vector<int32_t> weights;
        float seconds;
        float rest;
    };
    const Case cases[] = {{10, {0, 0, 0, 5, 0, 0, 0, 0, 0, 0}, 2, 126 + 1080},
                          {10, {-5, -5, -5, 1, -5, -5, -5, -5, -5, -5}, 5, 126 + 1080},
                          {7, {1, 0, 0, 0, 0, 0, 0}, 2, 25 + 1080}};
    for (const Case& c : cases) {
        std::string told;
        const auto wheel = ZvSpinWheelControllerNode::create(c.seconds, 3, c.slices, c.weights,
                                                             "sounds/wheel_click.mp3", "panel_wheel", "pointer_sprite");
        wheel->eventCallback = [&told](auto*, ZvSpinWheelControllerNode::EEventType type, int64_t slice) {
            told += std::to_string(static_cast<int>(type)) + ":" + std::to_string(slice) + " ";
        };
        root->addChild(wheel);
        engine::testing::sounds().clear();
        wheel->startRotation();
        wheel->startRotation();
        rig.advance(c.seconds + 0.1);
        EXPECT_FLOAT_EQ(root->child("panel_wheel")->rotation(), c.rest);
        EXPECT_EQ(told, "0:0 1:" + std::to_string(c.slices == 7 ? 0 : 3) + " ");
        EXPECT_GT(engine::testing::sounds().size(), 5u) << "the pointer must click at the pegs";
        wheel->removeFromParent();
    }
}

TEST(ZvSpinWheelControllerNode, ChoosesTheSliceByWeight) {
    ScreenRig rig;
    const auto draw = [](int64_t slices, const std::vector<int32_t>& weights, uint32_t chance) {
        const auto wheel = ZvSpinWheelControllerNode::create(2, 3, slices, weights, "", "", "");
        engine::testing::nextRandom({chance});
        return wheel->getRandomDistribution();
    };
    EXPECT_EQ(draw(3, {1, 2, 1}, 0x3fffffff), 0);
    EXPECT_EQ(draw(3, {1, 2, 1}, 0x40000000), 1);
    EXPECT_EQ(draw(3, {1, 2, 1}, 0xbfffffff), 1);
    EXPECT_EQ(draw(3, {1, 2, 1}, 0xffffffff), 2);
    EXPECT_EQ(draw(4, {1, 2}, 0xffffffff), 3) << "if the number of weights is wrong, all slices must be equally likely";
    EXPECT_EQ(draw(2, {0, 0}, 0x80000000), 1);

    const auto none = ZvSpinWheelControllerNode::create(0);
    rig.add(none);
    none->startRotation();
    rig.advance(0.1);
    EXPECT_EQ(none->getCurrentSliceIndex(), -1);
    rig.mayMiss("panel_wheel");
    rig.mayMiss("pointer_sprite");
}

} // namespace
