/*
 * Draws a red box into a view with twice the design size and checks that the scene is scaled to
 * the view's pixels.
 */
#include "engine/app/Scene.h"
#include "engine/drawing/ColorLayer.h"
#include "engine/testing/Testing.h"

#include <gtest/gtest.h>

using namespace engine;
using namespace engine::testing;

TEST(Frame, ReachesTheScreen) {
    startTest();
    ASSERT_TRUE(createView("test", {0, 0, 200, 100}));
    setDesignSize({100, 50});
    const auto scene = Scene::create();
    const auto box = ColorLayer::create({255, 0, 0, 255}, {10, 10});
    scene->addChild(box);
    showScene(scene);
    step();
    const Pixels picture = readPixels();
    ASSERT_EQ(picture.width, 200);
    const auto pixel = [&](int x, int y) { return picture.data[static_cast<size_t>((y * 200 + x) * 4)]; };
    // The box covers 20 pixels from the bottom left, so columns 0 to 19 and rows 80 to 99.
    EXPECT_EQ(pixel(10, 90), 255);
    EXPECT_EQ(pixel(30, 90), 0);
    EXPECT_EQ(pixel(10, 70), 0);
}
