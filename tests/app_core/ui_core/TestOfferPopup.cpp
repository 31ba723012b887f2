/*
 * Keeps the README and the compiled example identical, then builds the popup from the JSON in the
 * README and buys an offer in it. A change to OfferPopup.h therefore has to be copied to the
 * README as well.
 */
#include "tests/app_core/ui_core/OfferPopup.h"

#include "cmake/Places.h"
#include "tests/ScreenRig.h"

#include <fstream>
#include <gtest/gtest.h>

namespace {

std::string readSource(const std::string& path) {
    std::ifstream file(inSource("/") + path);
    return {std::istreambuf_iterator<char>(file), {}};
}

// The README shows the code of OfferPopup.h, which is tested here.
TEST(OfferPopup, MatchesTheExampleInTheReadme) {
    const std::string readme = readSource("app_core/ui_core/README.md");
    const std::string code = readSource("tests/app_core/ui_core/OfferPopup.h");
    // Everything from the class to the end of the file must occur in the README character by
    // character, including white space.
    EXPECT_NE(readme.find(code.substr(code.find("class OfferPopup"))), std::string::npos);
    EXPECT_LE(std::count(code.begin(), code.end(), '\n'), 60 + 9)
        << "the example must have at most 60 lines, without its includes";

    ScreenRig rig;
    // The layout begins after the 8 characters of the opening fence, line break included, and ends
    // before the next fence.
    const size_t start = readme.find("```json\n") + 8;
    ScreenRig::file("csd_resources/OfferPopup.csb", readme.substr(start, readme.find("```", start) - start));
    std::string bought;
    const auto show = [&bought] {
        return OfferPopup::show({"30K Chips", "2.5M Chips"}, 60,
                                [&bought](const std::string& offer) { bought = offer; });
    };
    const auto popup = show();
    ASSERT_TRUE(popup);
    rig.advance(0.5);
    // The texts are expected in this order. The 60 seconds passed to show() appear as "00:01:00".
    EXPECT_EQ(ScreenRig::textsOn(popup),
              (std::vector<std::string>{"Today's offers", "30K Chips", "2.5M Chips", "00:01:00", "Buy", "Close"}));
    rig.tap("buy_button");
    rig.advance(0.5);
    EXPECT_EQ(bought, "30K Chips");
    EXPECT_EQ(rig.popups(), 0);
}

} // namespace
