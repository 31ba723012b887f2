/*
 * Builds small scenes from sprites, widgets, clippers and shaders, draws them into a view of 100 x
 * 100 pixels and checks the result. The scene tests share the Canvas fixture, which keeps a copy
 * of the drawn pixels, so redraw() must be called between a change to the scene and the next
 * colorAt(). Where that copy isn't enough, tests look at the buffer of OpenGL, the window's
 * surface, the number of draw calls or the number of frames shown. The tests of Pixels use no view
 * and load picture files that are cut off or too large.
 */
#include "engine/app/SoftwareFrames.h"
#include "engine/app/Window.h"
#include "engine/drawing/Clipper.h"
#include "engine/drawing/ColorLayer.h"
#include "engine/drawing/FillSprite.h"
#include "engine/drawing/Particles.h"
#include "engine/drawing/Renderer.h"
#include "engine/drawing/SliceSprite.h"
#include "engine/drawing/Textures.h"
#include "engine/files/Files.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/ImageView.h"
#include "engine/widgets/LoadingBar.h"
#include "engine/widgets/ScrollView.h"
#include "engine/widgets/Text.h"
#include "engine/widgets/TextField.h"
#include "tests/engine/Stage.h"

#include <GLES2/gl2.h>
#include <SDL.h>
#include <sys/resource.h>
#include <zlib.h>

using namespace engine;
using namespace engine::testing;

namespace {

constexpr Color red{255, 0, 0, 255}, green{0, 255, 0, 255}, blue{0, 0, 255, 255};

// Draws a real picture of 100 x 100 pixels. One pixel is one unit of the scene.
class Canvas : public Stage {
protected:
    void SetUp() override {
        // If this fails, the assertion leaves SetUp and GoogleTest doesn't run the test's body.
        ASSERT_TRUE(createView("test", {0, 0, 100, 100}));
        Stage::SetUp();
        setDesignSize({100, 100});
        scene->setSize({100, 100});
    }

    // Returns the pixel as "r g b". y points up.
    std::string colorAt(int x, int y) {
        // The view is read on the first call and the copy is reused, so without redraw() a test
        // would still see the colours from before its last change.
        if (picture.empty())
            picture = readPixels();
        // Rows are stored from the top, so y is flipped: (21, 78) is in row 21, is pixel 2121 and
        // starts at byte 8484. Both coordinates must be between 0 and 99.
        const uint8_t* p = &picture.data[static_cast<size_t>(((99 - y) * 100 + x) * 4)];
        return std::to_string(p[0]) + " " + std::to_string(p[1]) + " " + std::to_string(p[2]);
    }
    // Draws nothing itself. It empties the copy, which makes the next colorAt() read the view
    // again.
    void redraw() { picture = {}; }
    // Returns whether any pixel has exactly this colour.
    bool shows(Color color) {
        // Drops the copy first, so callers needn't call redraw(). Blended pixels at the edges of
        // letters don't count, since all three channels must match.
        redraw();
        for (int y = 0; y < 100; ++y)
            for (int x = 0; x < 100; ++x)
                if (colorAt(x, y) ==
                    std::to_string(color.r) + " " + std::to_string(color.g) + " " + std::to_string(color.b))
                    return true;
        return false;
    }

    Pixels picture;
};

RefPtr<Texture> texture(int width, int height, const std::function<Color(int, int)>& colorAt) {
    Pixels pixels;
    pixels.width = width;
    pixels.height = height;
    for (int y = 0; y < height; ++y)
        for (int x = 0; x < width; ++x) {
            const Color c = colorAt(x, y);
            pixels.data.insert(pixels.data.end(), {c.r, c.g, c.b, c.a});
        }
    return Texture::create(pixels);
}

// Each call creates another texture. Sprites that are meant to share a draw call must therefore be
// given the same result, not two equal ones.
RefPtr<Texture> plain(Color color, int size = 10) {
    return texture(size, size, [&](int, int) { return color; });
}

} // namespace

TEST_F(Canvas, ChildrenInheritOpacityAndColourIfEnabled) {
    auto parent = put(Node::create(), {0, 0});
    // Without cascading, even a fully transparent parent leaves its child at full opacity.
    parent->setOpacity(0);
    auto sprite = Sprite::create(plain(Color::white, 20));
    sprite->setPosition(50, 50);
    parent->addChild(sprite);
    EXPECT_EQ(colorAt(50, 50), "255 255 255");

    redraw();
    parent->setCascadeOpacity(true);
    parent->setCascadeColor(true);
    parent->setOpacity(128);
    parent->setColor({255, 0, 255, 255});
    // White times magenta is magenta, and an opacity of 128 over black leaves 255 * 128 / 255 =
    // 128 in red and blue.
    EXPECT_EQ(colorAt(50, 50), "128 0 128");
    // The sprite is 20 wide and centred at 50, so it starts at x = 40.
    EXPECT_EQ(colorAt(39, 50), "0 0 0");
}

TEST_F(Canvas, ATitleTakesTheButtonsColourIfThatCascades) {
    const auto button = Button::create();
    button->setTitle("III");
    button->setTitleSize(60);
    button->setPosition(50, 50);
    button->setColor(green);
    scene->addChild(button);
    // The title is white by itself, so exactly one of the two colours must be found in each pass.
    for (const bool cascades : {true, false}) {
        button->setCascadeColor(cascades);
        step();
        EXPECT_EQ(shows(green), cascades);
        EXPECT_EQ(shows(Color::white), !cascades);
    }
}

TEST_F(Canvas, AFieldShowsItsHintUntilThePlayerTypes) {
    const auto field = TextField::create("III", "", 60);
    field->setPlaceholderColor(red);
    field->setPosition(50, 50);
    scene->addChild(field);
    // An open keyboard alone must not hide the hint. Only the typed text does.
    field->openKeyboard();
    step();
    EXPECT_TRUE(shows(red));
    type("I");
    step();
    EXPECT_FALSE(shows(red));
}

TEST_F(Canvas, SlicedSpritesKeepTheirCornersWhenStretched) {
    // Red corners of 4 pixels around a green cross.
    const auto corners =
        texture(12, 12, [](int x, int y) { return (x < 4 || x >= 8) && (y < 4 || y >= 8) ? red : green; });
    auto slice = SliceSprite::create();
    slice->setTexture(corners);
    slice->setSlice({4, 4, 4, 4});
    slice->setSize({60, 60});
    put(slice, {50, 50});
    // The slice covers 20 to 79 in both directions and its corners stay 4 units wide, so red ends
    // at x = 23. If the whole picture were stretched five times, red would reach x = 39 and (35,
    // 78) would be red too.
    EXPECT_EQ(colorAt(21, 78), "255 0 0");
    EXPECT_EQ(colorAt(35, 78), "0 255 0");
    EXPECT_EQ(colorAt(78, 21), "255 0 0");

    redraw();
    slice->removeFromParent();
    auto view = ImageView::create();
    view->sprite()->setTexture(corners);
    view->setSize({60, 60});
    put(view, {50, 50});
    // An ImageView without a slice does stretch the whole picture, so its corners grow to 20 units
    // and this point is red.
    EXPECT_EQ(colorAt(35, 75), "255 0 0");
}

// Otherwise the round ends would be squeezed into something that looks like an eye.
TEST_F(Canvas, VeryShortLoadingBarsShowOnlyTheirBeginning) {
    Pixels pixels;
    pixels.width = pixels.height = 12;
    for (int i = 0; i < 12 * 12; ++i) {
        // Each row has a red beginning, a green middle and a blue end of 4 pixels each, which
        // match the slice set below.
        const Color c = i % 12 < 4 ? red : i % 12 < 8 ? green : blue;
        pixels.data.insert(pixels.data.end(), {c.r, c.g, c.b, c.a});
    }
    ASSERT_TRUE(pixels.savePng("bar.png"));
    const auto bar = put(LoadingBar::create(files::writablePath() + "bar.png"), {50, 50});
    bar->setSlice({4, 4, 4, 4});
    bar->setSize({100, 12});
    for (const float percent : {3.0f, 50.0f}) {
        bar->setPercent(percent);
        step();
        EXPECT_TRUE(shows(red));
        // At 3 percent the bar is 3 units long, less than its beginning of 4, so the blue end must
        // be missing. At 50 percent there is room for both ends.
        EXPECT_EQ(shows(blue), percent == 50);
    }
}

TEST_F(Canvas, FillSpritesFillClockwiseFromTheTop) {
    auto fill = put(FillSprite::create(Sprite::create(plain(red, 40))), {50, 50});
    // 30 percent of a turn is 108 degrees. Seen from the centre, (60, 60) is at 45 degrees and
    // (68, 45) at about 104, so both are filled, while (55, 35) at about 160 and (40, 60) at 315
    // are not.
    fill->setPercent(30);
    EXPECT_EQ(colorAt(60, 60), "255 0 0");
    EXPECT_EQ(colorAt(68, 45), "255 0 0");
    EXPECT_EQ(colorAt(55, 35), "0 0 0");
    EXPECT_EQ(colorAt(40, 60), "0 0 0");

    redraw();
    // The percentage is kept when the kind changes. The bar grows from the left edge at x = 30 by
    // 30 percent of 40 units, so it ends at x = 42.
    fill->setKind(FillSprite::EKind::BAR);
    fill->setMidpoint({0, 0});
    fill->setGrowth({1, 0});
    EXPECT_EQ(colorAt(40, 50), "255 0 0");
    EXPECT_EQ(colorAt(44, 50), "0 0 0");
}

TEST_F(Canvas, ScrollViewsAndClippersClipWhenRotatedAndNested) {
    auto view = ScrollView::create();
    view->setSize({40, 40});
    view->setScrollBar(false);
    put(view, {50, 50});
    // The content is much larger than the view, so the edges seen are those of the clipping, which
    // lie at 30 and 70.
    view->addChild(ColorLayer::create(red, {300, 300}));
    EXPECT_EQ(colorAt(32, 32), "255 0 0");
    EXPECT_EQ(colorAt(28, 50), "0 0 0");

    redraw();
    view->setRotation(45);
    // The turned square reaches about 28 units from its centre along the axes. It now leaves out
    // (32, 32) but includes (50, 76), which a clipping area with upright edges at 30 and 70 could
    // not do.
    EXPECT_EQ(colorAt(32, 32), "0 0 0");
    EXPECT_EQ(colorAt(50, 76), "255 0 0");

    // Draws the upper half of a rotated view, except for a hole in the middle.
    redraw();
    auto hole = Clipper::create(Sprite::create(plain(Color::white, 10)));
    hole->stencil()->setPosition(50, 60);
    // Inverted, the clipper shows its content everywhere except in the stencil, here a square from
    // 45 to 55 and from 55 to 65.
    hole->setInverted(true);
    auto half = Clipper::create(ColorLayer::create(Color::white, {100, 50}));
    half->stencil()->setPosition(0, 50);
    // The view must leave the scene before it gets a new parent. It keeps its rotation and ends up
    // inside both clippers.
    view->removeFromParent();
    half->addChild(hole);
    hole->addChild(view);
    put(half, {0, 0});
    // This point is above the hole and in the upper half. The next one is in the hole, and the
    // last one is removed only by the outer clipper, so both clippers must work together.
    EXPECT_EQ(colorAt(50, 70), "255 0 0");
    EXPECT_EQ(colorAt(50, 60), "0 0 0");
    EXPECT_EQ(colorAt(50, 40), "0 0 0");
}

TEST_F(Canvas, ShadersUseTheirUniformsAndInvalidOnesAreNull) {
    EXPECT_EQ(Program::create("", "no shader"), nullptr);
    // Red and green come from the picture and blue from the uniform, so a red picture turns
    // magenta only if both reach the shader.
    const auto program =
        Program::create("", "precision mediump float; uniform sampler2D image; uniform float blue;"
                            "varying vec2 uv; varying vec4 tint;"
                            "void main() { gl_FragColor = vec4(texture2D(image, uv).rg, blue, 1.0); }");
    ASSERT_NE(program, nullptr);
    auto sprite = put(Sprite::create(plain(red)), {50, 50});
    sprite->setProgram(program);
    program->setUniform("blue", 1.0f);
    EXPECT_EQ(colorAt(50, 50), "255 0 255");

    redraw();
    auto grey = ImageView::create();
    grey->sprite()->setTexture(plain(green));
    grey->setSize({10, 10});
    grey->setGrey(true);
    put(grey, {20, 20});
    // Green is weighted by its brightness: 182 is about 0.71 of 255, whereas a plain average of
    // the channels would be 85.
    EXPECT_EQ(colorAt(20, 20), "182 182 182");
}

TEST_F(Canvas, SpritesWithTheSameTextureShareADrawCall) {
    const auto shared = plain(blue);
    for (int i = 0; i < 20; ++i)
        put(Sprite::create(shared), {static_cast<float>(i), 50});
    for (int i = 0; i < 20; ++i)
        put(Text::create("text " + std::to_string(i)), {50, static_cast<float>(i * 5)});
    // This sprite is far outside the picture, so it must not cause a draw call.
    put(Sprite::create(plain(red)), {500, 500});
    step();
    drawFrame(false);
    // One call draws all the blue sprites and another all the texts.
    EXPECT_EQ(Renderer::instance().drawCalls(), 2);
}

TEST_F(Canvas, AFrameIsShownOnlyIfSomethingChanged) {
    window::setSeen(true);
    const auto painted = plain(red);
    // The uniform isn't set yet and starts as 0 in OpenGL, so setting it to 1 later is a real
    // change.
    const auto program = Program::create("", "precision mediump float; uniform float blue;"
                                             "void main() { gl_FragColor = vec4(0.0, 0.0, blue, 1.0); }");
    auto text = put(Text::create("12"), {50, 20});
    auto cut = Clipper::create(Sprite::create(plain(Color::white)));
    cut->setAlphaThreshold(0.5f);
    cut->addChild(Sprite::create(painted));
    put(cut, {50, 50});
    auto shaded = put(Sprite::create(plain(green)), {50, 80});
    shaded->setProgram(program);
    step();

    // Each entry changes a single thing and is run once, in this order. Some leave every node as
    // it was and change only a texture, a uniform or the window.
    const std::pair<const char*, std::function<void()>> changes[] = {
        {"text", [&] { text->setString("13"); }},
        {"place", [&] { cut->setPosition(40, 50); }},
        {"threshold", [&] { cut->setAlphaThreshold(0.6f); }},
        {"uniform", [&] { program->setUniform("blue", 1.0f); }},
        {"a part of a picture",
         [&] {
             Pixels dot;
             dot.width = dot.height = 1;
             dot.data.assign(4, 255);
             painted->update(0, 0, dot);
         }},
        {"a window that was uncovered",
         [] {
             SDL_Event event{};
             event.type = SDL_WINDOWEVENT;
             event.window.event = SDL_WINDOWEVENT_EXPOSED;
             SDL_PushEvent(&event);
         }},
        {"a screenshot", [] { readPixels(); }},
    };
    for (const auto& [name, change] : changes) {
        // The first advance lets the frame caused by the previous change pass. The second must
        // show nothing, and after the change there must be exactly one more frame.
        advance(0.1);
        const int64_t before = window::shownFrames();
        advance(0.1);
        EXPECT_EQ(window::shownFrames(), before) << "before " << name;
        change();
        advance(0.1);
        EXPECT_EQ(window::shownFrames(), before + 1) << name;
    }
}

TEST_F(Canvas, OnlyChangedAreasAreDrawnAgain) {
    window::setSeen(true);
    const auto dot = put(Sprite::create(plain(red, 10)), {20, 20});
    step();
    // The next frame is drawn into the same buffer, so a stain remains wherever nothing is redrawn.
    const auto stainAndStep = [] {
        // glClear respects the scissor rectangle, so a scissor test that is still enabled would
        // keep the stain from covering the whole buffer.
        glDisable(GL_SCISSOR_TEST);
        glClearColor(0, 1, 0, 1);
        glClear(GL_COLOR_BUFFER_BIT);
        step();
    };
    // Reads the buffer directly, because readPixels() itself causes another frame. OpenGL counts
    // rows from the bottom, so y needs no flip here.
    const auto shown = [](int x, int y) {
        Color pixel;
        glReadPixels(x, y, 1, 1, GL_RGBA, GL_UNSIGNED_BYTE, &pixel);
        return pixel;
    };
    const Color black{0, 0, 0};
    // The sprite moves from 15 to 25 over to 25 to 35, so (18, 20) belongs only to its old place.
    dot->setPosition(30, 20);
    stainAndStep();
    EXPECT_EQ(shown(30, 20), red);
    EXPECT_EQ(shown(18, 20), black) << "the sprite's old place must be cleared";
    EXPECT_EQ(shown(90, 90), green) << "unchanged areas must not be drawn again";
    EXPECT_EQ(shown(30, 40), green);

    // This node is added before the white sprite but shown after it, so its picture appears in the
    // middle of the drawing order.
    const auto between = put(Sprite::create(plain(blue, 10)), {60, 50});
    between->setVisible(false);
    put(Sprite::create(plain(Color::white, 10)), {50, 80});
    step();
    between->setVisible(true);
    stainAndStep();
    EXPECT_EQ(shown(60, 50), blue);
    EXPECT_EQ(shown(50, 80), green) << "a new picture must not redraw the others";
    // Two distant areas change in the same frame, and both old places must be cleared while the
    // white sprite stays stained.
    between->setVisible(false);
    dot->setPosition(40, 20);
    stainAndStep();
    EXPECT_EQ(shown(60, 50), black);
    EXPECT_EQ(shown(30, 20), black);
    EXPECT_EQ(shown(40, 20), red);
    EXPECT_EQ(shown(50, 80), green);

    const auto cut = Clipper::create(Sprite::create(plain(Color::white, 10)));
    cut->addChild(Sprite::create(plain(blue, 10)));
    put(cut, {90, 90});
    stainAndStep();
    EXPECT_EQ(shown(10, 50), black) << "a new mask must redraw everything";
}

TEST_F(Canvas, WithoutAGraphicsCardTheWindowReceivesOnlyChanges) {
    SDL_Window* const opened = SDL_GL_GetCurrentWindow();
    if (!softwareFrames::areUsed(opened))
        GTEST_SKIP() << "a graphics card displays the frames";
    window::setSeen(true);
    put(Sprite::create(plain(green, 10)), {50, 80});
    const auto dot = put(Sprite::create(plain(red, 10)), {20, 20});
    step();
    // Returns a reference so that the test can also write to the window's surface. The pitch is in
    // bytes, hence the division by 4 for pixels of 32 bits, and rows start at the top.
    const auto pixel = [&](int x, int y) -> uint32_t& {
        const SDL_Surface* content = SDL_GetWindowSurface(opened);
        return static_cast<uint32_t*>(content->pixels)[(99 - y) * content->pitch / 4 + x];
    };
    // The highest byte isn't part of the colour, so it is masked out.
    const auto shown = [&](int x, int y) { return pixel(x, y) & 0xffffff; };
    EXPECT_EQ(shown(50, 80), 0x00ff00U);
    EXPECT_EQ(shown(20, 20), 0xff0000U);

    // This colour occurs nowhere in the scene. If the area were copied again, green would replace
    // it.
    constexpr uint32_t stain = 0x123456;
    pixel(50, 80) = stain;
    // The sprite now covers y from 18 to 27, so row 27 is red and row 29 is not. Moving it
    // vertically as well reveals rows that are copied to the wrong height.
    dot->setPosition(30, 23);
    step();
    EXPECT_EQ(shown(30, 27), 0xff0000U);
    EXPECT_EQ(shown(30, 29), 0U);
    EXPECT_EQ(shown(18, 20), 0U) << "the sprite's old place must be cleared";
    EXPECT_EQ(shown(50, 80), stain) << "unchanged areas must not be copied again";
}

TEST_F(Canvas, NodesBehindAnOpaquePictureAreNotDrawn) {
    struct Counted : Node {
        void draw() override { ++draws; }
        int draws = 0;
    };
    // Issues no draw call of its own. It only counts how often the renderer visits it.
    const auto behind = put(make<Counted>(), {50, 50});
    for (int i = 0; i < 5; ++i)
        put(Sprite::create(plain(red)), {50, 50});
    auto cover = put(Sprite::create(plain(blue, 100)), {50, 50});
    const auto drawCalls = [] {
        drawFrame(false);
        return Renderer::instance().drawCalls();
    };
    EXPECT_EQ(drawCalls(), 1);
    EXPECT_EQ(colorAt(50, 50), "0 0 255");

    // Each change stops the cover from hiding everything, if only by one level of opacity, one
    // column or one pixel. The functions capture the variable by reference, so they act on the
    // cover that was put up last.
    const std::pair<const char*, std::function<void()>> gaps[] = {
        {"opacity", [&] { cover->setOpacity(254); }},
        {"place", [&] { cover->setPosition(51, 50); }},
        {"turn", [&] { cover->setRotation(45); }},
        {"blend", [&] { cover->setBlend(GL_ONE, GL_ONE); }},
        {"a hole",
         [&] { cover->setTexture(texture(100, 100, [](int x, int) { return x ? blue : Color{0, 0, 0, 0}; })); }},
        {"a hole made later",
         [&] {
             Pixels hole;
             hole.width = hole.height = 1;
             hole.data.assign(4, 0);
             cover->texture()->update(0, 0, hole);
         }},
    };
    for (const auto& [name, open] : gaps) {
        open();
        // The five red sprites have a texture each, which makes five calls, and the cover is the
        // sixth.
        EXPECT_EQ(drawCalls(), 6) << name;
        cover->removeFromParent();
        // A new cover undoes the change, so the next entry starts with everything hidden again.
        cover = put(Sprite::create(plain(blue, 100)), {50, 50});
        EXPECT_EQ(drawCalls(), 1) << name;
    }
    const int before = behind->draws;
    drawCalls();
    EXPECT_EQ(behind->draws, before) << "hidden nodes must not be visited";
}

TEST_F(Canvas, TransparentPicturesAreDrawnOnlyAsMasks) {
    const Color clear{0, 0, 0, 0};
    put(Sprite::create(plain(red)), {50, 50});
    put(Sprite::create(plain(clear)), {50, 50});
    drawFrame(false);
    drawFrame(false);
    EXPECT_EQ(Renderer::instance().drawCalls(), 1);

    // The clipper has no alpha threshold, so even a transparent stencil marks its whole square.
    // Skipping it like an ordinary transparent sprite would hide the blue content.
    const auto hole = Clipper::create(Sprite::create(plain(clear)));
    hole->addChild(Sprite::create(plain(blue)));
    put(hole, {50, 50});
    drawFrame(false);
    drawFrame(false);
    EXPECT_EQ(colorAt(50, 50), "0 0 255");
}

TEST_F(Canvas, ShrunkPicturesAreSmooth) {
    Pixels stripes;
    stripes.width = 64;
    stripes.height = 32;
    // Every fourth column is opaque white and the others are transparent, so the average over
    // black is about 255 / 4 = 64. Picking single pixels would give 0 or 255 instead.
    for (int i = 0; i < stripes.width * stripes.height; ++i)
        stripes.data.insert(stripes.data.end(), 4, i % stripes.width % 4 == 0 ? 255 : 0);
    ASSERT_TRUE(stripes.savePng("stripes.png"));
    const std::string path = files::writablePath() + "stripes.png";

    for (const bool fromFile : {true, false})
        for (const bool wasLarge : {false, true}) {
            // Forgets the texture of the previous pass, so that the file is loaded anew and hasn't
            // been drawn at any size yet.
            textures().remove(path);
            auto sprite = put(Sprite::create(fromFile ? textures().load(path) : Texture::create(stripes)), {50, 50});
            // Draws the sprite at full size first, so the texture is already in use when it is
            // shrunk.
            if (wasLarge)
                readPixels();
            sprite->setScale(0.1f);
            redraw();
            const int shade = std::atoi(colorAt(50, 50).c_str());
            EXPECT_NEAR(shade, 64, 20) << fromFile << wasLarge;
            sprite->removeFromParent();
        }
}

TEST_F(Canvas, APictureCanBeDestroyedRightAfterDrawing) {
    struct Painter : Node {
        void draw() override {
            // The sprite and its texture lose their last reference here when draw() returns, so
            // the renderer must keep what it needs until the drawing is carried out.
            const auto sprite = Sprite::create(plain(green));
            Renderer::instance().drawPart(sprite);
        }
    };
    put(make<Painter>(), {50, 50});
    EXPECT_EQ(colorAt(52, 52), "0 255 0");
}

TEST_F(Canvas, EverythingIsDrawnAgainIfTheSystemHasReplacedTheGraphicsContext) {
    // The shade tells the squares apart, and green rises from 0 to 240 across the columns, so a
    // mirrored or shifted picture is noticed.
    const auto square = [](uint8_t shade) {
        Pixels pixels;
        pixels.width = pixels.height = 16;
        for (int i = 0; i < 16 * 16; ++i)
            pixels.data.insert(pixels.data.end(), {shade, static_cast<uint8_t>(i % 16 * 16), 0, 255});
        return pixels;
    };
    ASSERT_TRUE(square(200).savePng("square.png"));
    const std::string path = files::writablePath() + "square.png";
    put(Sprite::create(textures().load(path)), {20, 80});
    put(Sprite::create(Texture::create(square(100))), {50, 80});
    put(Sprite::create(Texture::create(square(255))), {80, 80})->setScale(0.3f);
    put(ColorLayer::create(blue, {10, 10}), {5, 50});
    put(Text::create("Wg"), {50, 20});
    const auto masked = put(Clipper::create(Sprite::create(plain(Color::white))), {80, 50});
    masked->setAlphaThreshold(0.5f);
    masked->addChild(Sprite::create(plain(green, 30)));
    const auto program = Program::create("", "precision mediump float; uniform float blue;"
                                             "void main() { gl_FragColor = vec4(0.0, 0.0, blue, 1.0); }");
    program->setUniform("blue", 0.5f);
    put(Sprite::create(plain(red)), {50, 50})->setProgram(program);
    auto old = Sprite::create(plain(red));
    put(old, {20, 20});
    // Draws the old sprite once, so its texture exists in the first context. It is then hidden and
    // doesn't appear in the picture used for comparison.
    readPixels();
    old->setVisible(false);
    const Pixels before = readPixels();

    SDL_Window* const window = SDL_GL_GetCurrentWindow();
    // The second round checks that objects restored after the first loss can be restored again.
    for (int i = 0; i < 2; ++i) {
        // Deleting the context destroys its textures, buffers and programs. The event below tells
        // the engine, as the system would.
        SDL_GL_DeleteContext(SDL_GL_GetCurrentContext());
        ASSERT_TRUE(SDL_GL_CreateContext(window));
        SDL_Event event{.type = SDL_RENDER_DEVICE_RESET};
        SDL_PushEvent(&event);
        step();
        EXPECT_TRUE(readPixels().data == before.data);
    }
    // New objects can have the same names in OpenGL as those of the old context.
    old->removeFromParent();
    // Releases the texture from the first context. If that deleted an object of the current one,
    // the picture would change.
    old = nullptr;
    EXPECT_TRUE(readPixels().data == before.data);
}

// A phone takes the context from an app in the background, where posted tasks still run.
TEST_F(Canvas, AProgramCanBeCreatedWithoutAGraphicsContext) {
    SDL_Window* const window = SDL_GL_GetCurrentWindow();
    const SDL_GLContext context = SDL_GL_GetCurrentContext();
    // Without a current context nothing can be compiled, so the program and its uniform must wait
    // until the first drawing after the context returns.
    SDL_GL_MakeCurrent(window, nullptr);
    const auto program = Program::create("", "precision mediump float; uniform float blue;"
                                             "void main() { gl_FragColor = vec4(0.0, 0.0, blue, 1.0); }");
    ASSERT_TRUE(program);
    program->setUniform("blue", 1);
    put(Sprite::create(plain(red)), {50, 50})->setProgram(program);
    SDL_GL_MakeCurrent(window, context);
    EXPECT_EQ(colorAt(50, 50), "0 0 255");
}

TEST(Pixels, AreEmptyIfThePictureFileIsTruncated) {
    startTest();
    Pixels pixels;
    pixels.width = pixels.height = 8;
    pixels.data.assign(8 * 8 * 4, 200);
    ASSERT_TRUE(pixels.savePng("whole.png"));
    const std::string path = files::writablePath() + "cut.png";
    const std::string whole = files::readText(files::writablePath() + "whole.png");
    // Tries every length from an empty file to one missing byte. A partly decoded picture counts
    // as a failure, and the complete file is loaded last to show that only the cut mattered.
    for (size_t length = 0; length < whole.size(); ++length) {
        files::writeText(path, whole.substr(0, length));
        EXPECT_TRUE(Pixels::load(path).empty()) << length << " of " << whole.size();
    }
    files::writeText(path, whole);
    EXPECT_EQ(Pixels::load(path).data, pixels.data);
}

TEST(Pixels, AreNotDecodedIfThePictureIsTooLarge) {
    startTest();
    using namespace std::string_literals;
    // A grey PNG of 40,000 x 40,000 pixels, cut off where they would start. They would need 1.6 GB.
    files::writeText("large.png", "\x89PNG\r\n\x1a\n\0\0\0\x0dIHDR\0\0\x9c\x40\0\0\x9c\x40\x08\0\0\0\0\x74\x67\x51\xd9"
                                  "\0\0\0\0IDAT\x35\xaf\x06\x1e\0\0\0\0IEND\xae\x42\x60\x82"s);
    // A WebP of 16,383 x 16,383 pixels, all of one colour.
    files::writeText("large.webp", "RIFF\x22\0\0\0WEBPVP8L"
                                   "\x15\0\0\0\x2f\xfe\xbf\xff\x0f\xa8\x56\x91\xeb\xd1\xff\x02\0\0\0\0\0\0\0\0\0\0"s);
    // This is the highest use of memory so far and never falls, so a large buffer is noticed even
    // if it was freed before the second call.
    const auto peak = [] {
        rusage used{};
        getrusage(RUSAGE_SELF, &used);
        return used.ru_maxrss; // kilobytes
    };
    const long before = peak();
    for (const char* name : {"large.png", "large.webp"})
        EXPECT_TRUE(Pixels::load(files::writablePath() + name).empty()) << name;
    EXPECT_LT(peak() - before, 100'000);
}

TEST_F(Canvas, ADamagedPictureShowsABoxAndIsLogged) {
    window::setSeen(true);
    Pixels pixels;
    pixels.width = pixels.height = 20;
    pixels.data.assign(20 * 20 * 4, 255);
    ASSERT_TRUE(pixels.savePng("whole.png"));
    std::string file = files::readText(files::writablePath() + "whole.png");
    // The file has all its chunks, with the right checksums, but one contains garbage.
    const size_t name = file.find("IDAT");
    // IEND follows the 4 bytes of its length, and before those are the 4 bytes of the checksum of
    // IDAT, so this is where that checksum starts.
    const size_t end = file.find("IEND") - 8;
    file.replace(name + 4, 8, 8, 'x');
    // A PNG checksum covers the chunk's type and data but not its length. It is stored with the
    // highest byte first, hence the shifts by 24, 16, 8 and 0.
    const uLong sum = crc32(0, reinterpret_cast<const Bytef*>(&file[name]), static_cast<uInt>(end - name));
    for (size_t i = 0; i < 4; ++i)
        file[end + i] = static_cast<char>(sum >> (24 - 8 * i));
    const std::string path = files::writablePath() + "damaged.png";
    files::writeText(path, file);

    put(Sprite::create(path), {50, 50});
    EXPECT_NE(colorAt(50, 50), "0 0 0");
    EXPECT_NE(colorAt(50, 50), "255 255 255");
    EXPECT_TRUE(logged("damaged.png"));
}

TEST_F(Canvas, AMissingPictureShowsABoxAndIsLoggedOnce) {
    for (int i = 0; i < 3; ++i)
        put(ImageView::create("ui/missing.png"), {50, 50});
    EXPECT_NE(colorAt(50, 50), "0 0 0");
    const auto lines = logLines();
    EXPECT_EQ(std::count_if(lines.begin(), lines.end(),
                            [](const std::string& line) { return line.find("ui/missing.png") != line.npos; }),
              1);
    // Unlike the ImageView, a sprite with a missing file isn't created at all.
    EXPECT_EQ(Sprite::create("ui/missing.png"), nullptr);
}

TEST_F(Canvas, ParticlesAreLoadedFromAFileAndRemovedAtTheEnd) {
    files::writeText("sparks.json", R"({"count": 20, "life": 0.5, "duration": 1, "speed": 0, "startSize": 30,
        "startColor": "#00ff00", "endColor": "#00ff00", "removeWhenDone": true, /* round */ "area": [2, 2],})");
    auto particles = Particles::create(files::writablePath() + "sparks.json");
    ASSERT_NE(particles, nullptr);
    particles->setTexture(plain(Color::white));
    put(particles, {50, 50});
    // No particle has reached its life of 0.5 seconds yet. With no speed and a tiny area they all
    // stay around the centre, where green tints the white texture.
    advance(0.4);
    EXPECT_GT(particles->alive(), 10);
    EXPECT_EQ(colorAt(50, 50), "0 255 0");
    // Now 1.9 seconds have passed. Emission ends after 1 second and the last particles die by 1.5,
    // so the node must have removed itself.
    advance(1.5);
    EXPECT_EQ(particles->parent(), nullptr);

    files::writeText("broken.json", R"({"count": "many"})");
    EXPECT_EQ(Particles::create(files::writablePath() + "broken.json"), nullptr);
}
