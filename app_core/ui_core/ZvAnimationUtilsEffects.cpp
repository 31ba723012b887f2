/*
 * Builds lights, coins, flames and stars from sprites and particles that run their own actions.
 * Both shines come from addShines() and differ in opacity, speed and pulse. Flames come from
 * createFireArm(), and addClippedArm() wraps those that must stay inside a stencil. Flying coins
 * and flames end their sequence by removing themselves, while shines, glares and bouncing coins
 * loop until their node goes away. Positions, sizes and delays of coins vary through chance() and
 * between().
 */
#include "app_core/ui_core/ZvAnimationUtils.h"

#include "app_core/ui_core/Decoration.h"
#include "engine/actions/Actions.h"
#include "engine/core/Core.h"
#include "engine/drawing/Clipper.h"
#include "engine/drawing/Particles.h"
#include "engine/drawing/Textures.h"

#include <GLES2/gl2.h>

namespace {

constexpr float degreesPerRadian = 57.29578f;
constexpr const char* goldenCoin = "ui/golden_coin.png";
// Three layers of this colour add up to a warm light.
constexpr engine::Color shineColor{120, 88, 36, 255};

// Returns a random number from 0 to 1, excluding 1.
float chance() {
    return static_cast<float>(engine::random31()) / 2147483648.0f;
}

// Also works if `from` is the larger bound. With a chance of 0.25, the range from 10 to 50 gives
// 20. Equal bounds return that value exactly, which addBouncingCoinsMultiple() uses to keep a coin
// in its column.
float between(float from, float to) {
    return from == to ? from : from + chance() * (to - from);
}

// Rotation that turns a picture pointing right into the given direction. Straight up is {0, 1} and
// gives -90, since rotations count clockwise.
float towards(engine::Vec2 way) {
    return -degreesPerRadian * std::atan2(way.y, way.x);
}

// Adds a shining light behind the node: three overlapping pictures, each rotated by another 90 degrees. pulse(scale)
// returns the animation of a picture.
template <typename Fn>
engine::Node* addShines(engine::Node* node, float containerScale, uint8_t opacity, float turnSeconds, const Fn& pulse) {
    if (!node)
        return nullptr;
    const auto container = engine::Node::create();
    // With the node's size and a central anchor, the container covers the node, and its scale
    // grows it evenly from the centre.
    container->setSize(node->size());
    container->setAnchor({0.5f, 0.5f});
    container->setScale(containerScale);
    for (int i = 0; i < 3; ++i) {
        const auto shine = engine::Sprite::create("csd_resources/ui/rounded_shine.png");
        // If the picture is missing, the caller still gets a container, but an empty one.
        if (!shine)
            break;
        // Makes the picture 1.3 times as wide as the node's longer side. For a node of 100 by 60
        // and a picture 260 wide, the scale is 0.5.
        const float scale = 1.3f * std::max(node->size().width, node->size().height) / shine->size().width;
        shine->setScale(scale);
        shine->setOpacity(opacity);
        shine->setCascadeOpacity(true);
        shine->setNormalizedPosition({0.5f, 0.5f});
        // Adds the light to what is behind it instead of covering it. Where three white areas
        // overlap at full opacity, the colour sums to 360, 264 and 108, which is capped at 255,
        // 255 and 108.
        shine->setBlend(GL_ONE, GL_ONE);
        shine->setColor(shineColor);
        shine->setRotation(static_cast<float>(i) * 90);
        container->addChild(shine);
        // The middle picture turns against the other two, so their rays keep crossing.
        shine->run(engine::forever(engine::rotateBy(turnSeconds, i == 1 ? 360.0f : -360.0f)));
        // Runs alongside the rotation. The pulse needs the picture's own scale, because scaleTo()
        // sets an absolute value.
        shine->run(engine::forever(pulse(scale)));
    }
    container->setNormalizedPosition({0.5f, 0.5f});
    node->addChild(container, -1);
    return container;
}

// Creates a flame that grows to the given length and shrinks again.
engine::RefPtr<engine::Sprite> createFireArm(float length) {
    const auto fire = engine::Sprite::create("ui/pieces/blast_fire.png");
    if (!fire)
        return nullptr;
    // Anchored at the middle of its left edge, the flame grows away from its origin instead of to
    // both sides.
    fire->setAnchor({0, 0.5f});
    fire->setScale(0, 1);
    // Takes 0.85 + 0.5 + 0.85 = 2.2 seconds, which must stay below fireSeconds. A picture 100 wide
    // is stretched to a scale of 2.5 for a length of 250, while its thickness shrinks to half.
    fire->run(engine::sequence(engine::easeIn(engine::scaleTo(0.85f, length / fire->size().width, 0.5f), 0.3f),
                               engine::delay(0.5f), engine::easeOut(engine::scaleTo(0.85f, 0, 1), 0.3f),
                               engine::removeSelf()));
    return fire;
}

// Lifetime of a flame and of the node that contains it, in seconds.
constexpr float fireSeconds = 2.3f;

// Adds a flame in the given direction, which is drawn only inside a stencil. The stencil extends `reach` to each side
// or, if this is 0, has the size of its picture.
void addClippedArm(engine::Node* node, int zOrder, engine::Vec2 origin, engine::Vec2 way, float length, float reach) {
    const auto fire = createFireArm(length);
    const auto stencil = engine::Sprite::create("ui/pieces/bomb_stencil.png");
    if (!fire || !stencil)
        return;
    // For a reach of 150 and a picture 100 wide, the scale is 3, so the stencil is 300 wide and
    // covers 150 on each side of the origin.
    if (reach > 0)
        stencil->setScale(2 * reach / stencil->size().width);
    const auto clipper = engine::Clipper::create(stencil);
    clipper->setCascadeOpacity(true);
    clipper->setAlphaThreshold(0.1f);
    clipper->setPosition(origin);
    // Turns the stencil and the flame together, so the flame itself can always point right.
    clipper->setRotation(towards(way));
    clipper->addChild(fire);
    node->addChild(clipper, zOrder);
    // The flame is gone after 2.2 seconds, so removing the clipper after 2.3 doesn't cut it off.
    clipper->run(engine::sequence(engine::delay(fireSeconds), engine::removeSelf()));
}

} // namespace

engine::Node* ZvAnimationUtils::addRoundedShineAround(engine::Node* node, float scale) {
    // A turn and a pulse both take 2 seconds, so they stay in step.
    return addShines(node, scale, 150, 2,
                     [](float s) { return engine::sequence(engine::scaleTo(1, 0.8f * s), engine::scaleTo(1, s)); });
}

engine::Node* ZvAnimationUtils::addHeartBeatShineAround(engine::Node* node) {
    // The turn lasts as long as one round of the pulse: 4 + 4 seconds and two beats of 0.7 make
    // 9.4. Change both together to keep them in step.
    return addShines(node, 1, 255, 9.4f, [](float s) {
        // Builds a new action on each call, so the sequence doesn't contain the same object twice.
        const auto beat = [s] {
            return engine::sequence(engine::scaleTo(0.1f, 0.95f * s), engine::scaleTo(0.1f, s), engine::delay(0.5f));
        };
        return engine::sequence(engine::scaleTo(4, 0.7f * s), engine::scaleTo(4, s), beat(), beat());
    });
}

void ZvAnimationUtils::addGlare(engine::Node* node, const std::string& image, float scaleX, float scaleY, float,
                                engine::Vec2 p1, engine::Vec2 p2, engine::Vec2 p3, engine::Vec2 p4, float startDelay,
                                float t1, float t2, float t3, float t4) {
    if (!node)
        return;
    // The delay runs on the node itself, so the pulses that require a node without actions do
    // nothing during this time. The lambda runs after this method has returned and therefore
    // copies its arguments.
    node->run(engine::sequence(
        engine::delay(startDelay), engine::callWithNode([=](engine::Node* target) {
            const auto glare = engine::Sprite::create(image);
            if (!glare)
                return;
            glare->setScale(scaleX, scaleY);
            // Adds the glare multiplied by the colour behind it: bright areas light up, and black
            // stays black.
            glare->setBlend(GL_DST_COLOR, GL_ONE);
            glare->setPosition(p1);
            glare->setOpacity(0);
            Decoration::mark(glare);
            target->addChild(glare);
            // The glare fades in on the way to p2 and out on the way to p4. It returns to p1
            // unseen, so t4 is in effect the pause between two passes.
            glare->run(engine::forever(engine::sequence(
                engine::together(engine::moveTo(t1, p2), engine::fadeIn(t1)), engine::moveTo(t2, p3),
                engine::together(engine::moveTo(t3, p4), engine::fadeOut(t3)), engine::moveTo(t4, p1))));
        })));
}

void ZvAnimationUtils::addBouncingCoinsSingle(engine::Node* node, engine::Sprite* given, float xFrom, float xTo,
                                              float yBase, float yTop, int zOrder) {
    // A given coin is only animated, not added to the node, so it must already have a parent. A
    // new one is added here.
    engine::RefPtr<engine::Sprite> coin = given;
    if (!coin) {
        coin = node ? engine::Sprite::create(goldenCoin) : nullptr;
        if (!coin)
            return;
        node->addChild(coin);
    }
    coin->setPosition(between(xFrom, xTo), yBase);
    // Between 0.4 and 0.6.
    coin->setScale(0.6f - chance() / 5);
    coin->setZ(zOrder);
    // One to three full turns per second.
    coin->run(engine::forever(engine::rotateBy(1, 360.0f * static_cast<float>(engine::random31() % 3 + 1))));
    // Both moves cancel out, so the coin is back at yBase after each second. Only there does it
    // jump to a new column, and never in mid-air.
    coin->run(engine::forever(engine::sequence(
        engine::easeOut(engine::moveBy(0.5f, {0, yTop - yBase}), 3),
        engine::easeIn(engine::moveBy(0.5f, {0, yBase - yTop}), 3),
        engine::callWithNode([xFrom, xTo](engine::Node* bouncing) { bouncing->setPositionX(between(xFrom, xTo)); }))));
}

void ZvAnimationUtils::addBouncingCoinsMultiple(engine::Node* node, int zOrder) {
    if (!node)
        return;
    const engine::Size size = node->boundingBox().size();
    const auto add = [&](float x) {
        // Each coin keeps its column and bounces from 20 below the top edge to 30 above it. At a
        // height of 200, that is from 180 to 230.
        addBouncingCoinsSingle(node, nullptr, x, x, size.height - 20, size.height + 30, zOrder);
    };
    // One coin near each side, and then five in random columns.
    add(20);
    add(size.width - 20);
    for (int i = 0; i < 5; ++i)
        add(between(10, size.width - 20));
}

void ZvAnimationUtils::moveRewardCoinsTowardsProgressBar(engine::Node* node, const std::string& image,
                                                         engine::Vec2 from, engine::Vec2 to) {
    constexpr int coins = 25;
    if (!node)
        return;
    for (int i = 0; i < coins; ++i) {
        const float wait = chance() * 3;
        // The random divisor goes from 40 to 59, so the scale lies between about 0.64 and 0.8.
        const float scale = 20.0f / static_cast<float>(engine::random31() % 20 + 40) + 0.3f;
        const float spread = chance() * 50;
        const auto coin = engine::Sprite::create(image);
        if (!coin)
            return;
        coin->setScale(scale);
        coin->setPosition(from);
        // Keeps the coin invisible while it waits for up to 3 seconds, or all coins would lie in a
        // heap at the start.
        coin->setOpacity(0);
        node->addChild(coin);

        const engine::Vec2 third = (to - from) / 3;
        // Both control points lie on the straight line, at one and two thirds, and are then
        // shifted to opposite sides, which bends the path into an S. From {0, 0} to {300, 0} with
        // a spread of 0, they are {100, 100} and {200, -100}.
        const engine::Vec2 control1 = from + third + engine::Vec2{spread + 100, spread + 100};
        const engine::Vec2 control2 = from + third * 2 + engine::Vec2{spread - 100, spread - 100};
        // Squeezing the width to 0 and back looks like a coin turning over. Four flips of 0.4
        // seconds fit into the flight of 2 seconds.
        const auto flip = engine::sequence(engine::scaleTo(0.2f, 0, scale), engine::scaleTo(0.2f, scale, scale));
        coin->run(engine::sequence(engine::delay(wait),
                                   engine::together(engine::bezierTo(2, control1, control2, to), engine::fadeIn(0.1f),
                                                    engine::repeat(flip, 4)),
                                   engine::removeSelf()));
    }
}

void ZvAnimationUtils::moveRewardCoinsTowardsProgressBar(engine::Node* node, engine::Vec2 from, engine::Vec2 to) {
    moveRewardCoinsTowardsProgressBar(node, goldenCoin, from, to);
}

void ZvAnimationUtils::moveCoinsTowardsAnimationStraightLine(engine::Node* node, const std::string& image,
                                                             engine::Vec2 from, engine::Vec2 to, float targetScale,
                                                             float startDelay, float moveTime, float delayPerCoin,
                                                             float count, int zOrder) {
    if (!node)
        return;
    // A fractional count is rounded up: 2.5 gives three coins. Zero or less gives none.
    for (int i = 0; static_cast<float>(i) < count; ++i) {
        const auto coin = engine::Sprite::create(image);
        if (!coin)
            return;
        coin->setScale(0);
        coin->setPosition(from);
        node->addChild(coin, zOrder);
        // With a start delay of 1 and 0.1 per coin, the third coin sets off after 1.2 seconds. The
        // easing spans growing, moving and shrinking as a whole, so the coin speeds up over all
        // three.
        coin->run(
            engine::sequence(engine::delay(startDelay + delayPerCoin * static_cast<float>(i)),
                             engine::easeIn(engine::sequence(engine::scaleTo(0.05f, targetScale),
                                                             engine::moveTo(moveTime, to), engine::scaleTo(0.3f, 0)),
                                            1.5f),
                             engine::removeSelf()));
    }
}

void ZvAnimationUtils::showAfterBlastSpotAtPosition(engine::Node* node, engine::Vec2 position) {
    const auto spot = node ? engine::Sprite::create("csd_resources/ui/common/after_blast_spot.png") : nullptr;
    if (!spot)
        return;
    spot->setScale(0.7f);
    spot->setOpacity(150);
    const auto container = engine::Node::create();
    container->setPosition(position);
    container->addChild(spot);
    node->addChild(container);
}

void ZvAnimationUtils::showBlastFireAtPosition3(engine::Node* node, engine::Vec2 centre, int zOrder, float left,
                                                float bottom, float right, float top, float length) {
    if (!node)
        return;
    // The flames appear even if the explosion can't be loaded.
    if (const auto explosion = engine::Particles::create("csd_resources/ui/particles/explosion.plist")) {
        explosion->setPosition(centre);
        node->addChild(explosion);
        explosion->run(engine::sequence(engine::delay(fireSeconds), engine::removeSelf()));
    }
    // Each flame may be longer than the board, because its stencil ends at the edge in its
    // direction. With the centre at x = 200 and the right edge at 500, the reach is 300.
    addClippedArm(node, zOrder, centre, {length, 0}, length, std::abs(right - centre.x));
    addClippedArm(node, zOrder, centre, {0, length}, length, std::abs(top - centre.y));
    addClippedArm(node, zOrder, centre, {-length, 0}, length, std::abs(left - centre.x));
    addClippedArm(node, zOrder, centre, {0, -length}, length, std::abs(centre.y - bottom));
}

void ZvAnimationUtils::showBlastFireAtPosition2(engine::Node* node, int zOrder, engine::Vec2 origin,
                                                engine::Vec2 target1, engine::Vec2 target2) {
    if (!node)
        return;
    // Only the first flame is clipped, by the stencil in its picture's size. The second one hangs
    // directly in the node and removes itself.
    addClippedArm(node, zOrder, origin, target1 - origin, (target1 - origin).length(), 0);
    if (const auto fire = createFireArm((target2 - origin).length())) {
        fire->setPosition(origin);
        fire->setRotation(towards(target2 - origin));
        node->addChild(fire, zOrder);
    }
}

engine::RefPtr<engine::Particles> ZvAnimationUtils::createStarEmitter(const std::string& texturePath, float radius) {
    // The emitter has no parent yet, so the caller must add it to a node and keep the returned
    // reference until then.
    const auto stars = engine::Particles::create();
    engine::ParticleSettings settings;
    settings.count = 50;
    settings.rate = 8;
    // A star lives for 3 to 5 seconds. At 8 new ones per second, at most about 40 exist at once,
    // which stays below the count of 50.
    settings.life = 4;
    settings.lifeSpread = 1;
    settings.angleSpread = 360;
    settings.startSize = 20;
    settings.startSizeSpread = 5;
    settings.endSpin = 2000;
    settings.endColor = {26, 26, 26, 0};
    settings.additive = true;
    // The stars circle at this distance, by 100 degrees per second.
    settings.orbitRadius = radius;
    // In an average life of 4 seconds, a star travels 400 degrees, a little more than a full
    // circle.
    settings.orbitTurn = 100;
    settings.startColor = engine::Color::black;
    // Starting from black, the spread gives each star a random colour. It is 0 for alpha, so all
    // stars start equally opaque.
    settings.startColorSpread = {255, 255, 255, 0};
    stars->setSettings(settings);
    stars->setTexture(engine::textures().load(texturePath));
    // A fixed default place. To show the stars elsewhere, set the position after this call.
    stars->setPosition(160, 240);
    return stars;
}
