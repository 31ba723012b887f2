/*
 * Checks a map that is moved with one finger and zoomed with two. The tests send touches to the
 * engine and compare the map's position and scale, or convert points between map and world to see
 * what lies under the fingers. Touches that are still down affect later moves, so the order of
 * press, move and lift matters.
 */
#include "app_core/ui_core/PanZoomLayerV2.h"

#include "tests/ScreenRig.h"

#include <gtest/gtest.h>

namespace {

using engine::testing::lift;
using engine::testing::move;
using engine::testing::press;

class PanZoomTest : public testing::Test {
protected:
    // The map is twice as large as its bounds. At scale 1 its position can range from -1040 to 0
    // and from -608 to 0, and the start near the middle leaves room in each direction.
    PanZoomTest() {
        const auto made = PanZoomLayerV2::create();
        map = rig.add(made);
        map->setSize({2080, 1216});
        map->SetPanBoundsRect({0, 0, 1040, 608});
        map->setScale(1);
        map->setPosition({-500, -300});
    }

    ScreenRig rig;
    PanZoomLayerV2* map = nullptr;
};

TEST_F(PanZoomTest, AlwaysFillsItsBounds) {
    for (const engine::Vec2 far : {engine::Vec2{900, 500}, {-3000, -3000}, {0, 0}}) {
        map->setPosition(far);
        EXPECT_LE(map->position().x, 0);
        EXPECT_LE(map->position().y, 0);
        EXPECT_GE(map->position().x + 2080, 1040);
        EXPECT_GE(map->position().y + 1216, 608);
    }
    map->SetPanBoundsRect({0, 0, 2080, 1216});
    EXPECT_FLOAT_EQ(map->GetMinScale(), 2);
}

TEST_F(PanZoomTest, APinchKeepsThePointUnderTheFingers) {
    press(0, {400, 300});
    press(1, {600, 300});
    // The middle between the fingers moves from 500 to 600 while their distance doubles. The map
    // point that was under the old middle must now be under the new one.
    const engine::Vec2 before = map->toLocal({500, 300});
    move(1, {800, 300});
    EXPECT_GT(map->scale(), 1.5f);
    const engine::Vec2 after = map->toLocal({600, 300});
    EXPECT_NEAR(after.x, before.x, 0.5f);
    EXPECT_NEAR(after.y, before.y, 0.5f);

    // The system cancels one touch. The other finger pans again.
    engine::testing::cancel(1);
    const float scale = map->scale();
    const float x = map->position().x;
    move(0, {380, 300});
    EXPECT_EQ(map->scale(), scale);
    EXPECT_FLOAT_EQ(map->position().x, x - 20);
    lift(0, {380, 300});
}

TEST_F(PanZoomTest, MovesAndZoomsExactlyWithTwoFingers) {
    press(0, {400, 300});
    press(1, {600, 300});
    const engine::Vec2 start = map->position();
    // Both fingers move in one event and keep their distance, so this must pan by exactly 40
    // without any zoom.
    for (const float way : {20.f, 40.f})
        engine::testing::moveTogether({{0, {400 + way, 300 + way}}, {1, {600 + way, 300 + way}}});
    EXPECT_EQ(map->scale(), 1);
    EXPECT_NEAR(map->position().x, start.x + 40, 0.01f);
    EXPECT_NEAR(map->position().y, start.y + 40, 0.01f);

    // The distance grows from 200 to 200 + 2 * 50 = 300, which gives 300 / 200 = 1.5.
    for (const float apart : {10.f, 30.f, 50.f})
        engine::testing::moveTogether({{0, {440 - apart, 340}}, {1, {640 + apart, 340}}});
    EXPECT_NEAR(map->scale(), 1.5f, 0.001f);
    // A finger that doesn't move still counts for the pinch.
    move(1, {840, 340});
    // The resting finger is at 390, so the distance is now 840 - 390 = 450, and 450 / 200 = 2.25.
    EXPECT_NEAR(map->scale(), 2.25f, 0.001f);
}

TEST_F(PanZoomTest, TwoFingersOnOnePointChangeNothing) {
    press(0, {400, 300});
    press(1, {400, 300});
    // The pinch starts with a distance of 0, which can't serve as a divisor for the scale.
    move(1, {500, 300});
    EXPECT_EQ(map->scale(), 1);
    EXPECT_TRUE(std::isfinite(map->position().x));
}

// Fingers never move exactly horizontally.
TEST_F(PanZoomTest, ASwipeIsAsLongToTheLeftAsToTheRight) {
    // Returns how far the map glides after the finger is lifted; the way it was dragged before
    // isn't included. The y value alternates between 300 and 301 to imitate an unsteady finger.
    const auto swipe = [this](float step) {
        map->setPosition({-500, -300});
        press(0, {500, 300});
        for (int i = 1; i <= 6; ++i)
            move(0, {500 + step * static_cast<float>(i), i % 2 == 0 ? 300.f : 301.f});
        const float start = map->position().x;
        lift(0, {500 + step * 6, 300});
        rig.advance(0.2);
        return std::abs(map->position().x - start);
    };
    const float right = swipe(8);
    EXPECT_GT(right, 0);
    EXPECT_NEAR(swipe(-8), right, 1);
}

TEST_F(PanZoomTest, KeepsMovingAfterASwipeAndZoomsToAPoint) {
    press(0, {600, 300});
    for (int i = 1; i <= 5; ++i) {
        move(0, {600 - 20.f * static_cast<float>(i), 300});
        engine::testing::step();
    }
    lift(0, {500, 300});
    const float thrown = map->position().x;
    rig.advance(0.2);
    EXPECT_LT(map->position().x, thrown);

    map->setPosition({-300, -200});
    press(0, {10, 10});
    lift(0, {10, 10});
    map->autoZoomAt({800, 600}, 1.3f);
    rig.advance(1.1);
    EXPECT_NEAR(map->scale(), 1.3f, 0.02f);
    // The chosen map point must end up near the middle of the bounds, 1040 / 2 = 520 and 608 / 2 =
    // 304.
    const engine::Vec2 shown = map->toWorld({800, 600});
    EXPECT_NEAR(shown.x, 520, 12);
    EXPECT_NEAR(shown.y, 304, 12);
}

} // namespace
