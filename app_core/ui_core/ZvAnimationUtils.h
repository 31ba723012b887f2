#pragma once

#include "engine/core/Color.h"
#include "engine/core/RefPtr.h"
#include "engine/core/Size.h"
#include "engine/core/Vec2.h"
#include "engine/drawing/Frames.h"

#include <cstdint>
#include <string>
#include <vector>

namespace engine {
class Label;
class Node;
class Particles;
class Sprite;
class Text;
class Texture;
} // namespace engine

// Ready-made effects for any node. Each hangs below the node that it is given; those that end remove what they added.
// Places are the node's own, normalised ones are shares of its size.
class ZvAnimationUtils {
public:
    // Fades and pulses. A pulse does nothing while the node moves already.

    // Then removes the node.
    static void fadeInAndOut(engine::Node* node, float fadeIn, float fadeOut, bool flag = true);
    static void fadeInAndOutForever(engine::Node* node, float fadeIn, float fadeOut);
    static void cleanupSprite(engine::Node* node);
    static void addBounceAnimationOnNode(engine::Node* node);
    static void addHeartBeatAnimationOnNode(engine::Node* node);
    static void addHeartBeatAndRotateAnimationOnNode(engine::Node* node, bool repeat);

    // Particles.
    static void addSmokeAround(engine::Node* node);
    static void addStampAnimation(engine::Node* node, float startScale, float endScale);
    static void addWinParticleEffect(engine::Node* node, engine::Vec2 position);
    static void addWinParticleEffectWithHearts(engine::Node* node, engine::Vec2 position);
    static void addInGameGiftParticle(engine::Node* node, engine::Vec2 normalizedPosition);
    static void addSideShowWinParticle(engine::Node* node, engine::Vec2 normalizedPosition);
    static engine::RefPtr<engine::Particles> createStarEmitter(const std::string& texturePath, float radius);

    // Shines. They give the node that holds them.
    static engine::Node* addRoundedShineAround(engine::Node* node, float scale);
    static engine::Node* addHeartBeatShineAround(engine::Node* node);
    // The picture sweeps from p1 over p2 and p3 to p4, for ever.
    static void addGlare(engine::Node* node, const std::string& image, float scaleX, float scaleY, float unused,
                         engine::Vec2 p1, engine::Vec2 p2, engine::Vec2 p3, engine::Vec2 p4, float startDelay, float t1,
                         float t2, float t3, float t4);

    // Coins.
    static void addBouncingCoinsSingle(engine::Node* node, engine::Sprite* coin, float xFrom, float xTo, float yBase,
                                       float yTop, int zOrder);
    static void addBouncingCoinsMultiple(engine::Node* node, int zOrder);
    static void moveRewardCoinsTowardsProgressBar(engine::Node* node, const std::string& image, engine::Vec2 from,
                                                  engine::Vec2 to);
    static void moveRewardCoinsTowardsProgressBar(engine::Node* node, engine::Vec2 from, engine::Vec2 to);
    static void moveCoinsTowardsAnimationStraightLine(engine::Node* node, const std::string& image, engine::Vec2 from,
                                                      engine::Vec2 to, float targetScale, float startDelay,
                                                      float moveTime, float delayPerCoin, float count, int zOrder);

    // Touches and pointers.
    static void addTouchAnimation(engine::Node*, engine::Vec2) {}
    // The ripple of a tap.
    static void addTouchAnimation1(engine::Node* node, engine::Vec2 position);
    // An arrow at a normalised point of the node, bobbing away from its middle.
    static engine::Sprite* addArrowPointerToNode(engine::Node* node, engine::Vec2 point, engine::Size size);

    // Blasts on a board.
    static void showAfterBlastSpotAtPosition(engine::Node* node, engine::Vec2 position);
    // Four arms, cut at the board's bounds.
    static void showBlastFireAtPosition3(engine::Node* node, engine::Vec2 centre, int zOrder, float left, float bottom,
                                         float right, float top, float length);
    // Two arms towards two points.
    static void showBlastFireAtPosition2(engine::Node* node, int zOrder, engine::Vec2 origin, engine::Vec2 target1,
                                         engine::Vec2 target2);

    // Pictures and texts.

    // The format has one place for the number, like "coin_%d.png". Frames that are missing are skipped.
    static std::vector<engine::Frame> getSpriteFramsFromCache(const std::string& format, int first, int last);
    // The picture cut to a circle of that share of its shorter side; cached by path. Null when it cannot be read.
    static engine::RefPtr<engine::Texture> createCircularTexture(const std::string& path, float diameter);
    // The middle square of an RGBA buffer.
    static std::vector<uint8_t> cropTextureDataToSquare(const std::vector<uint8_t>& pixels, int width, int height,
                                                        int& outWidth, int& outHeight);
    // Shrinks the font in steps of a tenth, ten at most, until the text fits.
    static void changeFontSizeToFitRecursive(engine::Text* text, engine::Size size);
    static void changeFontSizeToFitRecursive(engine::Label* label, engine::Size size);
};
