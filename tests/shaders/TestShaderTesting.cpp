/*
 * Draws small pictures on a test screen through ShaderTesting, then checks either the colour of
 * one pixel read back or the program set on each sprite. Pictures are found by their node name in
 * the scene, so a sprite must be named and added before a shader is applied. Both tests go through
 * the same shared ShaderTesting instance.
 */
#include "Classes/shaders/ShaderTesting.h"

#include "engine/drawing/Sprite.h"
#include "engine/widgets/Text.h"
#include "tests/ScreenRig.h"

#include <gtest/gtest.h>

namespace {

using EShader = ShaderTesting::EShader;

// Draws a picture of a single colour with each shader and reads it back.
TEST(ShaderTesting, EachShaderDrawsTheExpectedColour) {
    struct Case {
        EShader shader;
        engine::Color picture;
        std::array<int, 3> drawn;
    };
    // GREY_SCALE weighs the channels instead of averaging them: pure red gives 54, about 0.21 of
    // 255, where an average would give 85. BRIGHT_SILHOUETTE turns the opaque grey white but
    // leaves the fully transparent picture black.
    const Case cases[] = {
        {EShader::GREY_SCALE, {255, 0, 0, 255}, {54, 54, 54}},
        {EShader::BRIGHT_SILHOUETTE, {128, 128, 128, 255}, {255, 255, 255}},
        {EShader::BRIGHT_SILHOUETTE, {0, 0, 0, 0}, {0, 0, 0}},
        {EShader::COLOR_BURN, {255, 200, 255, 255}, {255, 100, 255}},
        {EShader::PLAIN, {10, 200, 30, 255}, {10, 200, 30}},
    };
    ScreenRig rig({.draws = true});
    for (const Case& c : cases) {
        engine::Pixels pixels;
        pixels.width = pixels.height = 8;
        for (int i = 0; i < 64; ++i)
            pixels.data.insert(pixels.data.end(), {c.picture.r, c.picture.g, c.picture.b, c.picture.a});
        const auto sprite = engine::Sprite::create(engine::Texture::create(pixels));
        sprite->setName("picture");
        rig.add(sprite);
        // Grey comes first in every case, so that each shader has to replace an earlier one.
        // Otherwise PLAIN would pass even if it did nothing.
        ShaderTesting::getInstance().applyShaderToImages(rig.scene(), "picture", EShader::GREY_SCALE);
        ShaderTesting::getInstance().applyShaderToImages(rig.scene(), "picture", c.shader);
        engine::testing::step();
        const engine::Pixels drawn = engine::testing::readPixels();
        // Row 304, column 520 is the middle of a 1040 x 608 screen, at four bytes per pixel.
        const uint8_t* middle = &drawn.data[static_cast<size_t>((304 * drawn.width + 520) * 4)];
        for (size_t i = 0; i < 3; ++i)
            EXPECT_NEAR(middle[i], c.drawn[i], 2) << "shader " << static_cast<int>(c.shader) << " channel " << i;
        sprite->removeFromParent();
    }
}

TEST(ShaderTesting, ChangesTheFirstMatchingPictureOrAll) {
    ScreenRig rig({.draws = true});
    std::vector<engine::RefPtr<engine::Sprite>> sprites;
    // The text shares the name and is added first. If it counted as the match, the first sprite
    // would get no program.
    const auto text = engine::Text::create("icon");
    text->setName("icon");
    rig.add(text);
    for (int i = 0; i < 2; ++i) {
        sprites.push_back(engine::Sprite::create("ui/golden_coin.png"));
        sprites.back()->setName("icon");
        rig.add(sprites.back());
    }
    ShaderTesting& shaders = ShaderTesting::getInstance();
    shaders.applyShaderToImages(rig.scene(), "icon", EShader::GREY_SCALE);
    EXPECT_TRUE(sprites[0]->program());
    EXPECT_FALSE(sprites[1]->program());
    shaders.applyShaderToImages(rig.scene(), "icon", EShader::GREY_SCALE, true);
    EXPECT_EQ(sprites[1]->program(), sprites[0]->program()) << "all pictures must share one program";
}

} // namespace
