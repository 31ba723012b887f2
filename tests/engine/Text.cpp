/*
 * Measures labels without a scene or any pixels: a text is created, and its width or height is
 * compared with that of another text, with a sum of parts or with a range. The exact widths depend
 * on the fonts, so few numbers are fixed. Each test calls startTest before it creates its first
 * label.
 */
#include "engine/widgets/Text.h"

#include "engine/files/Files.h"
#include "engine/widgets/RichText.h"
#include "tests/engine/Stage.h"

using namespace engine;
using namespace engine::testing;

namespace {

float widthOf(const std::string& text, float fontSize = 20) {
    return Text::create(text, "", fontSize)->size().width;
}

} // namespace

TEST(Text, HasItsRenderedSizeImmediately) {
    startTest();
    auto text = Text::create("1,234", "", 20);
    const Size size = text->size();
    EXPECT_GT(size.width, 40);
    EXPECT_LT(size.width, 70);
    EXPECT_GE(size.height, 20);

    // Automatic sizing is on here, so setting a size has no effect. The wrapping test below
    // switches it off first, and then the same call counts.
    text->setSize({500, 500});
    EXPECT_EQ(text->size(), size);
    text->setString("1,234,567");
    // Nine characters instead of five are about 1.8 times as wide. The factor 1.5 leaves room for
    // the narrow comma.
    EXPECT_GT(text->size().width, size.width * 1.5f);
    EXPECT_NEAR(widthOf("chips", 40), 2 * widthOf("chips"), 0.1f);
    // A font that can't be found is replaced by the default one, so the text still has a usable
    // size.
    EXPECT_EQ(Text::create("chips", "fonts/unknown.ttf")->size(), Text::create("chips")->size());
    EXPECT_EQ(widthOf(""), 0);

    // Kerning moves some letters closer together.
    EXPECT_LT(widthOf("AV"), widthOf("A") + widthOf("V") - 0.3f);
}

TEST(Text, WrapsAtSpacesAndBreaksLongWords) {
    startTest();
    auto text = Text::create("Wait for the next hand");
    const float line = text->size().height;
    text->setAutoSize(false);
    text->setSize({100, 200});
    // The size is now the box that was set, and the rendered size is what the lines take up inside
    // it: three of them here.
    EXPECT_EQ(text->size(), (Size{100, 200}));
    EXPECT_NEAR(text->renderedSize().height, 3 * line, 0.1f);
    EXPECT_LE(text->renderedSize().width, 100);
    text->setString("Donaudampfschifffahrtsgesellschaft");
    EXPECT_GT(text->renderedSize().height, 2 * line);
    EXPECT_LE(text->renderedSize().width, 100);
}

TEST(Text, ShapesManyScriptsAndReplacesInvalidUtf8) {
    startTest();
    // Joined letters are narrower than separate ones, and a family emoji is a single picture.
    EXPECT_LT(widthOf("क्ष"), widthOf("क") + widthOf("ष"));
    EXPECT_LT(widthOf("سلام"), widthOf("س") + widthOf("ل") + widthOf("ا") + widthOf("م"));
    EXPECT_EQ(widthOf("👨‍👩‍👧"), widthOf("😀"));
    // A flag consists of two code points that become one picture.
    EXPECT_EQ(widthOf("🇮🇳"), widthOf("😀"));
    EXPECT_EQ(widthOf("a\xff"), widthOf("a�"));
    // These are the first two bytes of a three-byte character. The incomplete sequence gives one
    // replacement character, not one per byte.
    EXPECT_EQ(widthOf("a\xe2\x82"), widthOf("a�"));
}

TEST(Text, AmountsAtTheBeginningHaveTheirOwnFont) {
    startTest();
    const auto width = [](const char* text) {
        return Text::create(text, "csd_resources/fonts/Roboto-Medium.ttf", 20)->size().width;
    };
    // An amount at the beginning of a text has a font of its own, with other widths. Digits in a name keep the font of
    // its letters.
    const float small = width("x100") - width("x");
    const float large = width("100");
    // The difference proves that two fonts are in use. The next check keeps them within 15% of
    // each other.
    EXPECT_GT(std::abs(large - small), 0.5f);
    EXPECT_NEAR(large, small, small * 0.15f) << "both fonts must need about the same width";
    // The words after the amount cancel out, which leaves the width of the amount minus that of
    // the x.
    EXPECT_NEAR(width("100 players left") - width("x players left"), large - width("x"), 0.5f);
    EXPECT_NEAR(width("Score: 100") - width("Score: "), large, 0.5f);
    EXPECT_NEAR(width("100chips") - width("chips"), small, 1) << "a name must keep the font of its letters";
}

// Phones have none of these fonts.
TEST(Text, PrefersFontsInThePackage) {
    startTest();
    const std::string package = files::writablePath() + "package/";
    files::makeDirectory(package + "fonts/truetype/lato");
    // A narrow font is stored under the other font's name, so a narrow result proves that the
    // package's file was used. The directory must exist before the copy.
    std::filesystem::copy("/usr/share/fonts/opentype/bebas-neue/BebasNeue-Bold.otf",
                          package + "fonts/truetype/lato/Lato-Heavy.ttf");
    files::addSearchPath(package);
    const auto width = [](const char* font) { return Text::create("chips", font)->size().width; };
    EXPECT_LT(width("csd_resources/fonts/Roboto-Bold.ttf"), 0.9f * width("csd_resources/fonts/Arimo-Bold.ttf"));
}

TEST(RichText, ReadsColoursSizesAndLineBreaks) {
    startTest();
    const auto plain = Text::create("Win double now");
    const auto rich = RichText::create("Win <font color=\"#ffcc00\">double</font> now");
    EXPECT_NEAR(rich->size().width, plain->size().width, 1);
    EXPECT_EQ(rich->size().height, plain->size().height);
    EXPECT_NEAR(RichText::create("a<br/>b &lt; c")->size().height, 2 * plain->size().height, 0.1f);
    // The default font size is 20, so 40 doubles the height of the line.
    EXPECT_NEAR(RichText::create("<font size=\"40\">a</font>")->size().height, 2 * plain->size().height, 0.1f);
    // Text that isn't valid XML is shown unchanged.
    EXPECT_GT(RichText::create("5 < 6")->size().width, Text::create("5  6")->size().width);
}
