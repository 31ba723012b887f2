/*
 * Runs ready-made actions on a node, or adds particles, a ripple or an arrow to it, and prepares
 * pictures and texts for display. The particle effects go through addParticles(), which places
 * them, and passingParticles(), which makes limited ones clean up after themselves. The pulses
 * take the node's current scale as its resting scale. createCircularTexture() looks in the texture
 * cache first, and otherwise masks the pixels, crops them with cropTextureDataToSquare() and
 * stores the result. Both font methods share shrinkFont() and differ only in how they measure.
 */
#include "app_core/ui_core/ZvAnimationUtils.h"

#include "app_core/ui_core/ZvUI.h"
#include "engine/actions/Actions.h"
#include "engine/core/Core.h"
#include "engine/drawing/Label.h"
#include "engine/drawing/Particles.h"
#include "engine/drawing/Pixels.h"
#include "engine/drawing/Textures.h"
#include "engine/scenefile/Timeline.h"
#include "engine/widgets/Text.h"

namespace {

// High enough to draw the particles above a node's ordinary children.
constexpr int particleZ = 20000;
constexpr float degreesPerRadian = 57.29578f;

// Creates a particle effect. If its duration is limited, it removes itself when it ends.
engine::RefPtr<engine::Particles> passingParticles(const char* file) {
    const auto particles = engine::Particles::create(file);
    // An effect with a negative duration is endless. It keeps its settings and stays until
    // something else removes it.
    if (particles && particles->settings().duration >= 0) {
        engine::ParticleSettings settings = particles->settings();
        settings.removeWhenDone = true;
        particles->setSettings(settings);
    }
    return particles;
}

void addParticles(engine::Node* node, const char* file, engine::Vec2 position, bool normalized, int z) {
    // The node is checked first, so that no file is loaded for a null node.
    const auto particles = node ? passingParticles(file) : nullptr;
    if (!particles)
        return;
    if (normalized)
        particles->setNormalizedPosition(position);
    else
        particles->setPosition(position);
    node->addChild(particles, z);
}

// Shrinks the font by a tenth at a time until the size returned by measured() fits.
template <typename T, typename Fn>
void shrinkFont(T* text, engine::Size size, const Fn& measured) {
    // Ten steps leave about 35% of the font size, since 0.9 to the power of 10 is 0.35. A text
    // that is still too large then keeps that size.
    constexpr int steps = 10;
    for (int i = 0; i < steps; ++i) {
        const engine::Size natural = measured();
        // Leaves a margin of one unit: in a box 100 wide, the text may be 99 wide.
        if (natural.width <= size.width - 1 && natural.height <= size.height - 1)
            return;
        text->setFontSize(0.9f * text->fontSize());
    }
}

} // namespace

void ZvAnimationUtils::fadeInAndOut(engine::Node* node, float fadeIn, float fadeOut, bool) {
    if (node)
        node->run(engine::sequence(engine::fadeIn(fadeIn), engine::fadeOut(fadeOut), engine::removeSelf()));
}

void ZvAnimationUtils::fadeInAndOutForever(engine::Node* node, float fadeIn, float fadeOut) {
    if (node)
        node->run(engine::forever(engine::sequence(engine::fadeIn(fadeIn), engine::fadeOut(fadeOut))));
}

void ZvAnimationUtils::cleanupSprite(engine::Node* node) {
    if (node)
        node->removeFromParent();
}

void ZvAnimationUtils::addBounceAnimationOnNode(engine::Node* node) {
    // Any running action blocks the pulse. If a second one started halfway, it would read a
    // momentary scale as the resting one, such as 0.8 instead of 1, and the node would end up
    // smaller for good.
    if (!node || node->runningActions() > 0)
        return;
    const float s = node->scale();
    // The first step takes no time, so the node jumps to 80% and then swings back to its own scale
    // for two seconds.
    node->run(engine::sequence(engine::scaleTo(0, 0.8f * s), engine::elasticOut(engine::scaleTo(2, s), 0.5f)));
}

void ZvAnimationUtils::addHeartBeatAnimationOnNode(engine::Node* node) {
    if (!node || node->runningActions() > 0)
        return;
    const float s = node->scale();
    // One round takes 4.3 seconds, of which the node rests for the first 2.5. At a resting scale
    // of 0.5 it goes to 0.65, 0.6, 0.65 and back to 0.5, so that the next round starts where this
    // one did.
    node->run(engine::forever(engine::sequence(engine::delay(2.5f), engine::scaleTo(0.2f, 1.3f * s),
                                               engine::scaleTo(0.4f, 1.2f * s), engine::scaleTo(0.2f, 1.3f * s),
                                               engine::scaleTo(1, s))));
}

void ZvAnimationUtils::addHeartBeatAndRotateAnimationOnNode(engine::Node* node, bool repeat) {
    if (!node || node->runningActions() > 0)
        return;
    const float s = node->scale();
    // A weaker beat than in addHeartBeatAnimationOnNode(), with peaks of 1.1 times the scale. It
    // ends at the resting scale, so it can be played once as well as repeated.
    const auto beat = engine::sequence(engine::delay(2.5f), engine::scaleTo(0.2f, 1.1f * s), engine::scaleTo(0.4f, s),
                                       engine::scaleTo(0.2f, 1.1f * s), engine::scaleTo(1, s));
    node->run(repeat ? engine::forever(beat) : beat);
}

void ZvAnimationUtils::addSmokeAround(engine::Node* node) {
    addParticles(node, "particles/stamp_smoke.plist", {0.5f, 0.5f}, true, 0);
}

void ZvAnimationUtils::addStampAnimation(engine::Node* node, float startScale, float endScale) {
    if (!node)
        return;
    node->setScale(startScale);
    // The smoke must come last in the sequence, so that it appears when the stamp has reached its
    // final scale after half a second.
    node->run(engine::sequence(engine::easeOut(engine::scaleTo(0.5f, endScale), 0.5f),
                               engine::callWithNode([](engine::Node* stamp) { addSmokeAround(stamp); })));
}

void ZvAnimationUtils::addWinParticleEffect(engine::Node* node, engine::Vec2 position) {
    addParticles(node, "csd_resources/ui/particles/win_stars.plist", position, false, particleZ);
}

void ZvAnimationUtils::addWinParticleEffectWithHearts(engine::Node* node, engine::Vec2 position) {
    addParticles(node, "csd_resources/ui/particles/win_particle_left.plist", position, false, particleZ);
    addParticles(node, "csd_resources/ui/particles/win_particle_right.plist", position, false, particleZ);
}

void ZvAnimationUtils::addInGameGiftParticle(engine::Node* node, engine::Vec2 normalizedPosition) {
    // The negative z puts the particles behind the node.
    addParticles(node, "csd_resources/ui/particles/ingame_gift_particle.plist", normalizedPosition, true, -2);
}

void ZvAnimationUtils::addSideShowWinParticle(engine::Node* node, engine::Vec2 normalizedPosition) {
    addParticles(node, "csd_resources/ui/particles/win_stars.plist", normalizedPosition, true, particleZ);
}

void ZvAnimationUtils::addTouchAnimation1(engine::Node* node, engine::Vec2 position) {
    constexpr const char* csbPath = "csd_resources/ClickEffectNode.csb";
    if (!node || node->referenceCount() == 0)
        return;
    const auto ripple = ZvUI::getAnimatedNodeFromTessel(csbPath, "anim0", false, true);
    if (!ripple)
        return;
    ripple->setPosition(position);
    node->addChild(ripple);
}

engine::Sprite* ZvAnimationUtils::addArrowPointerToNode(engine::Node* node, engine::Vec2 point, engine::Size size) {
    const auto arrow = node ? engine::Sprite::create("csd_resources/ui/arrow.png") : nullptr;
    if (!arrow)
        return nullptr;
    const engine::Size picture = arrow->size();
    // Only the width of the requested size counts, and the height follows from the picture. A
    // picture 80 wide gets a scale of 0.5 for a width of 40.
    const float scale = size.width / picture.width;
    // Direction from the node's centre to the point: {1, 0.5} gives 0 and {0.5, 1} gives a quarter
    // turn. The centre itself also gives 0, because atan2(0, 0) is 0.
    const float angle = std::atan2(point.y - 0.5f, point.x - 0.5f);
    arrow->setScale(scale);
    arrow->setPosition(point.x * node->size().width, point.y * node->size().height);
    // Rotations count clockwise, but atan2() counts anticlockwise, hence the minus.
    arrow->setRotation(-degreesPerRadian * angle);
    node->addChild(arrow);

    // With a scaled picture 40 wide and an angle of 0, the arrow moves 40 to the right. The second
    // move is the exact reverse of the first, so the arrow doesn't drift over many rounds.
    const engine::Vec2 way{scale * picture.width * std::cos(angle), scale * picture.height * std::sin(angle)};
    arrow->run(engine::forever(engine::sequence(engine::easeInOut(engine::moveBy(0.5f, way), 1.5f),
                                                engine::easeInOut(engine::moveBy(0.5f, -way), 1.5f))));
    return arrow;
}

std::vector<engine::Frame> ZvAnimationUtils::getSpriteFramsFromCache(const std::string& format, int first, int last) {
    std::vector<engine::Frame> found;
    // Only the first placeholder is replaced, and numbers get no leading zeros. Without a
    // placeholder, each number looks up the same name.
    const size_t place = format.find("%d");
    for (int number = first; number <= last; ++number) {
        std::string name = format;
        if (place != std::string::npos)
            name.replace(place, 2, std::to_string(number));
        if (const engine::Frame* frame = engine::frames().find(name))
            found.push_back(*frame);
    }
    return found;
}

engine::RefPtr<engine::Texture> ZvAnimationUtils::createCircularTexture(const std::string& path, float diameter) {
    // The key doesn't contain the diameter, so the one from the first call applies for as long as
    // the texture is cached.
    const std::string key = "circular_image_" + path;
    if (auto known = engine::textures().find(key))
        return known;
    const engine::Pixels source = engine::Pixels::load(path);
    // A failure isn't cached, so the next call tries to load the picture again.
    if (source.empty())
        return nullptr;

    // Cropping must be fast, since the pictures of all players at a table are cropped in the same frame.
    const int channels = source.channels();
    // A picture with one channel repeats its value for red, green and blue.
    const bool grey = channels == 1;
    const float radius = static_cast<float>(std::min(source.width, source.height)) * diameter * 0.5f;
    // Pixels count from 0, so the middle of 200 columns lies at 99.5. For a picture of 200 by 100
    // and a diameter of 1, the radius is 50 around {99.5, 49.5}.
    const engine::Vec2 center{static_cast<float>(source.width - 1) / 2, static_cast<float>(source.height - 1) / 2};
    engine::Pixels cut;
    cut.width = source.width;
    cut.height = source.height;
    cut.data.resize(static_cast<size_t>(source.width) * static_cast<size_t>(source.height) * 4);
    const uint8_t* from = source.data.data();
    uint8_t* to = cut.data.data();
    for (int y = 0; y < source.height; ++y)
        for (int x = 0; x < source.width; ++x, from += channels, to += 4) {
            const engine::Vec2 way = engine::Vec2{static_cast<float>(x), static_cast<float>(y)} - center;
            to[0] = from[0];
            to[1] = from[grey ? 0 : 1];
            to[2] = from[grey ? 0 : 2];
            // Comparing squares saves a square root per pixel. The mask replaces any alpha that
            // the source has.
            to[3] = way.x * way.x + way.y * way.y <= radius * radius ? 255 : 0;
        }

    // The circle is centred in the whole picture, so the central square still contains all of it.
    if (cut.width != cut.height)
        cut.data = cropTextureDataToSquare(cut.data, source.width, source.height, cut.width, cut.height);
    const auto texture = engine::textures().add(key, std::move(cut));
    // The same picture is shown large in the profile and small in the lobby.
    texture->smoothWhenSmall();
    return texture;
}

std::vector<uint8_t> ZvAnimationUtils::cropTextureDataToSquare(const std::vector<uint8_t>& pixels, int width,
                                                               int height, int& outWidth, int& outHeight) {
    const int side = std::min(width, height);
    outWidth = side;
    outHeight = side;
    std::vector<uint8_t> square;
    square.reserve(static_cast<size_t>(side) * static_cast<size_t>(side) * 4);
    for (int y = 0; y < side; ++y) {
        // Start of the row in bytes, at 4 per pixel. For 200 by 100, the square begins at column
        // 50, so row 1 starts at (200 + 50) * 4 = 1000. If the difference of the sides is odd, the
        // division rounds down, and the extra column or row is cut off at the end.
        const auto row = pixels.begin() + ((y + (height - side) / 2) * width + (width - side) / 2) * 4;
        square.insert(square.end(), row, row + side * 4);
    }
    return square;
}

void ZvAnimationUtils::changeFontSizeToFitRecursive(engine::Text* text, engine::Size size) {
    if (!text)
        return;
    text->setSize(size);
    // Use the size as drawn: a text in a box wraps, so only its height can be too large.
    shrinkFont(text, size, [text, size] {
        const engine::Size natural = text->label()->renderedSize();
        // Capping the width at the allowed maximum makes the width check pass, which leaves the
        // decision to the height.
        return text->autoSize() ? natural : engine::Size{std::min(natural.width, size.width - 1), natural.height};
    });
}

void ZvAnimationUtils::changeFontSizeToFitRecursive(engine::Label* label, engine::Size size) {
    if (label)
        shrinkFont(label, size, [label] { return label->renderedSize(); });
}
