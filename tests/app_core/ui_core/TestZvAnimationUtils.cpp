/*
 * Tests the helpers that add effects to nodes, cut pictures into circles and shrink texts. Effects
 * are started on a node in a ScreenRig, and after some time the tests check what is left of them:
 * child nodes, running actions or a changed position. The circle is checked in the pixels that
 * were really drawn, the texts by their measured width and font size.
 */
#include "app_core/ui_core/ZvAnimationUtils.h"

#include "engine/drawing/Particles.h"
#include "engine/drawing/Texture.h"
#include "engine/widgets/Text.h"
#include "tests/ScreenRig.h"

#include <gtest/gtest.h>

namespace {

// Counts all descendants but not the node itself: a node with two children, one of which has a
// child of its own, gives (1 + 1) + (1 + 0) = 3.
int countBelow(const engine::Node* node) {
    int count = 0;
    for (const auto& child : node->children())
        count += 1 + countBelow(child);
    return count;
}

TEST(ZvAnimationUtils, FinishedEffectsLeaveNoNodesBehind) {
    struct Case {
        const char* name;
        // The time after which the effect must have removed everything it added.
        double seconds;
        std::function<void(engine::Node*)> start;
    };
    using U = ZvAnimationUtils;
    const Case cases[] = {
        {"smoke", 1.5, [](engine::Node* n) { U::addSmokeAround(n); }},
        {"stamp", 2, [](engine::Node* n) { U::addStampAnimation(n, 2, 1); }},
        {"stars", 2, [](engine::Node* n) { U::addWinParticleEffect(n, {}); }},
        {"hearts", 2.5, [](engine::Node* n) { U::addWinParticleEffectWithHearts(n, {}); }},
        {"gift", 2, [](engine::Node* n) { U::addInGameGiftParticle(n, {}); }},
        {"side show", 2, [](engine::Node* n) { U::addSideShowWinParticle(n, {}); }},
        {"ripple", 0.4, [](engine::Node* n) { U::addTouchAnimation1(n, {}); }},
        {"curved coins", 5.2, [](engine::Node* n) { U::moveRewardCoinsTowardsProgressBar(n, {}, {300, 200}); }},
        {"straight coins", 1.7,
         [](engine::Node* n) {
             U::moveCoinsTowardsAnimationStraightLine(n, "ui/golden_coin.png", {}, {9, 9}, 1, 0.1f, 0.5f, 0.3f, 2.5f,
                                                      1);
             // The coins must exist as soon as the call returns, so they are counted before any
             // time passes.
             EXPECT_EQ(n->children().size(), 3u);
         }},
        {"four flames", 2.5, [](engine::Node* n) { U::showBlastFireAtPosition3(n, {}, 1, -100, -100, 100, 100, 200); }},
        {"two flames", 2.5, [](engine::Node* n) { U::showBlastFireAtPosition2(n, 1, {}, {50, 0}, {0, 50}); }},
    };
    ScreenRig rig;
    for (const Case& c : cases) {
        // Each effect gets a node of its own, so that leftovers can be traced to the case that
        // caused them.
        const auto node = engine::Node::create();
        node->setSize({100, 100});
        rig.add(node);
        c.start(node);
        rig.advance(0.05);
        // The stamp is the one effect that must not have added anything after 0.05 seconds.
        // Building a std::string makes this a comparison of the text and not of pointers.
        EXPECT_EQ(countBelow(node) > 0, c.name != std::string("stamp")) << c.name;
        rig.advance(c.seconds);
        EXPECT_EQ(countBelow(node), 0) << c.name;
        node->removeFromParent();
    }
    const auto node = engine::Node::create();
    rig.add(node);
    // The two phases of 2 seconds are over after 4.1, and the node must then have left its parent.
    ZvAnimationUtils::fadeInAndOut(node, 2, 2, true);
    rig.advance(4.1);
    EXPECT_FALSE(node->parent());
}

TEST(ZvAnimationUtils, RepeatedCallsStartOnlyOnePulse) {
    ScreenRig rig;
    const auto node = engine::Node::create();
    rig.add(node);
    // Both helpers are called again in every frame. They must notice the pulse that is already
    // running, even if the other helper started it.
    for (int i = 0; i < 5; ++i) {
        ZvAnimationUtils::addHeartBeatAnimationOnNode(node);
        ZvAnimationUtils::addBounceAnimationOnNode(node);
        engine::testing::step();
    }
    EXPECT_EQ(node->runningActions(), 1);
}

TEST(ZvAnimationUtils, CutsACircleOutOfAPicture) {
    // Drawing is switched on because the pixels are read back below.
    ScreenRig rig({.draws = true});
    const auto texture = ZvAnimationUtils::createCircularTexture("csd_resources/ui/common/coin_pile2.png", 1);
    ASSERT_TRUE(texture);
    EXPECT_EQ(texture->size(), (engine::Size{120, 120}));
    // The same texture comes back although the second argument differs, so the result of the first
    // call is reused for this path.
    EXPECT_EQ(ZvAnimationUtils::createCircularTexture("csd_resources/ui/common/coin_pile2.png", 0.5f), texture);
    EXPECT_FALSE(ZvAnimationUtils::createCircularTexture("no such picture.png", 1));

    ScreenRig::file("white.png", "");
    engine::Pixels white;
    white.width = 40;
    white.height = 20;
    // Four bytes per pixel, all 255, make the picture white and opaque.
    white.data.assign(40 * 20 * 4, 255);
    ASSERT_TRUE(white.savePng("white.png"));
    const auto sprite = engine::Sprite::create(ZvAnimationUtils::createCircularTexture("white.png", 1));
    ASSERT_TRUE(sprite);
    rig.add(sprite);
    engine::testing::step();
    const engine::Pixels drawn = engine::testing::readPixels();
    // Pixels are stored row by row with red as their first byte.
    const auto red = [&drawn](int x, int y) { return drawn.data[static_cast<size_t>((y * drawn.width + x) * 4)]; };
    EXPECT_GT(red(520, 304), 250) << "the middle of the picture must be visible";
    // This point is 9 pixels from the middle in both directions. That is within the 20 pixels of
    // the picture's height, but about 12.7 from the middle and so outside a circle of radius 10.
    EXPECT_LT(red(511, 295), 5) << "the corner must be cut off";
}

TEST(ZvAnimationUtils, ShrinksATextUntilItFits) {
    const auto text = engine::Text::create("A long sentence that says very little", "", 30);
    const float width = text->size().width;
    ZvAnimationUtils::changeFontSizeToFitRecursive(text, {width + 5, 60});
    EXPECT_EQ(text->fontSize(), 30);
    ZvAnimationUtils::changeFontSizeToFitRecursive(text, {width * 0.7f, 60});
    EXPECT_LT(text->size().width, width * 0.7f);
    // The lower limit makes sure that the text isn't shrunk much further than needed.
    EXPECT_GT(text->size().width, width * 0.55f);
    // No font size fits this, so only the limit on the steps ends the shrinking.
    ZvAnimationUtils::changeFontSizeToFitRecursive(text, {1, 1});
    EXPECT_GT(text->fontSize(), 30 * 0.2f) << "a text is shrunk in at most ten steps";

    // A text in a box is wrapped before it's shrunk.
    const auto box = engine::Text::create("A long sentence that says very little", "", 30);
    box->setAutoSize(false);
    // The height of 200 has room for several lines, so wrapping is enough. With a height of 40
    // below, the wrapped lines no longer fit and the font must shrink.
    ZvAnimationUtils::changeFontSizeToFitRecursive(box, {width * 0.6f, 200});
    EXPECT_EQ(box->fontSize(), 30);
    ZvAnimationUtils::changeFontSizeToFitRecursive(box, {width * 0.6f, 40});
    EXPECT_LT(box->fontSize(), 30);
}

TEST(ZvAnimationUtils, ArrowPointsAtTheSideOfANode) {
    ScreenRig rig;
    const auto node = engine::Node::create();
    node->setSize({200, 100});
    rig.add(node);
    const engine::Sprite* arrow = ZvAnimationUtils::addArrowPointerToNode(node, {1, 0.5f}, {30, 30});
    ASSERT_TRUE(arrow);
    // The arrow starts at the given fraction of the node's size: 1 * 200 and 0.5 * 100.
    EXPECT_EQ(arrow->position(), (engine::Vec2{200, 50}));
    EXPECT_EQ(arrow->rotation(), 0);
    rig.advance(0.5);
    // It moves away from the side by the offset, 200 + 30. The vertical offset has no effect at
    // this side, so y stays 50.
    EXPECT_NEAR(arrow->position().x, 230, 1);
    EXPECT_EQ(arrow->position().y, 50);
}

} // namespace
