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

// Ready-made effects for any node. Each effect is added as a child of the given node and removes itself when it ends.
// Positions are in the node's coordinates; normalised ones are fractions of its size.
class ZvAnimationUtils {
public:
    // Fades and pulses. A pulse does nothing if the node already runs an action.

    // Removes the node afterwards. The flag is ignored.
    static void fadeInAndOut(engine::Node* node, float fadeIn, float fadeOut, bool flag = true);
    static void fadeInAndOutForever(engine::Node* node, float fadeIn, float fadeOut);
    static void cleanupSprite(engine::Node* node);
    static void addBounceAnimationOnNode(engine::Node* node);
    static void addHeartBeatAnimationOnNode(engine::Node* node);
    static void addHeartBeatAndRotateAnimationOnNode(engine::Node* node, bool repeat);

    // Particles and stamps.
    static void addSmokeAround(engine::Node* node);
    static void addStampAnimation(engine::Node* node, float startScale, float endScale);
    static void addWinParticleEffect(engine::Node* node, engine::Vec2 position);
    static void addWinParticleEffectWithHearts(engine::Node* node, engine::Vec2 position);
    static void addInGameGiftParticle(engine::Node* node, engine::Vec2 normalizedPosition);
    static void addSideShowWinParticle(engine::Node* node, engine::Vec2 normalizedPosition);
    static engine::RefPtr<engine::Particles> createStarEmitter(const std::string& texturePath, float radius);

    // Shining lights. addRoundedShineAround() and addHeartBeatShineAround() return the node that contains the effect.
    static engine::Node* addRoundedShineAround(engine::Node* node, float scale);
    static engine::Node* addHeartBeatShineAround(engine::Node* node);
    // Moves a picture, such as a reflection of light, across the node: from p1 over p2 and p3 to p4, in an endless
    // loop.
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
    // Shows a ripple where the player tapped.
    static void addTouchAnimation1(engine::Node* node, engine::Vec2 position);
    // Adds an arrow at a normalised point of the node, which bobs away from the node's centre.
    static engine::Sprite* addArrowPointerToNode(engine::Node* node, engine::Vec2 point, engine::Size size);

    // Explosions on a board.
    static void showAfterBlastSpotAtPosition(engine::Node* node, engine::Vec2 position);
    // Shows four flames, clipped to the board's bounds.
    static void showBlastFireAtPosition3(engine::Node* node, engine::Vec2 centre, int zOrder, float left, float bottom,
                                         float right, float top, float length);
    // Shows two flames, one towards each target.
    static void showBlastFireAtPosition2(engine::Node* node, int zOrder, engine::Vec2 origin, engine::Vec2 target1,
                                         engine::Vec2 target2);

    // Pictures and texts.

    // The format contains one placeholder for the number, as in "coin_%d.png". Missing frames are skipped.
    static std::vector<engine::Frame> getSpriteFramsFromCache(const std::string& format, int first, int last);
    // Returns the picture cropped to a circle, or null if it can't be read. The diameter is a fraction of the picture's
    // shorter side. Cached by path.
    static engine::RefPtr<engine::Texture> createCircularTexture(const std::string& path, float diameter);
    // Returns the central square of an RGBA buffer.
    static std::vector<uint8_t> cropTextureDataToSquare(const std::vector<uint8_t>& pixels, int width, int height,
                                                        int& outWidth, int& outHeight);
    // Shrinks the font by a tenth, up to ten times, until the text fits.
    static void changeFontSizeToFitRecursive(engine::Text* text, engine::Size size);
    static void changeFontSizeToFitRecursive(engine::Label* label, engine::Size size);
};
