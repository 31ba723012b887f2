/*
 * Tests a popup in which a slider picks one of several amounts. BuyIn takes the amounts in its
 * constructor and gives access to the inherited slider, so a test can load a layout from text, let
 * go of the slider at some percentage and read the amount and the position to which it snapped.
 */
#include "app_core/ui_core/unused/DiscreteSelectionPopup.h"

#include "app_core/ui_core/PopupManager.h"
#include "app_core/ui_core/ZvUI.h"
#include "engine/widgets/Slider.h"
#include "tests/ScreenRig.h"

#include <gtest/gtest.h>

namespace {

// bg starts with six children, but the first test expects 4 + 2n for n amounts, so the sample
// marker and its text must not come on top of the new ones: four amounts give 12.
constexpr const char* scene = R"({ "root": { "size": [1040, 608], "children": [
    { "type": "ImageView", "name": "bg", "position": [520, 304], "image": "csd_resources/ui/popup/background_small.png", "children": [
        { "type": "Button", "name": "close_button", "position": [600, 380], "image": "csd_resources/ui/popup/close_button.png" },
        { "type": "Button", "name": "ok_button", "position": [320, 80], "image": "csd_resources/ui/popup/button.png" },
        { "type": "Slider", "name": "slider", "position": [320, 220], "size": [400, 20], "image": "csd_resources/ui/popup/scroll_bg.png", "ballImage": "ui/golden_coin.png" },
        { "type": "Text", "name": "selected_amount" },
        { "type": "ImageView", "name": "sample_marker", "position": [0, 200], "image": "ui/golden_coin.png" },
        { "type": "Text", "name": "sample_marker_text", "position": [0, 170] } ] } ] } })";

class BuyIn : public DiscreteSelectionPopup {
public:
    explicit BuyIn(std::vector<int64_t> offered) : offer(std::move(offered)) {}
    // offer is set in the constructor, so it is ready before load() initialises the popup.
    void populateAmountsToShow() override { amounts = offer; }
    bool load(const std::string& text) {
        return initWithRootNode(ZvUI::createNodeFromTessel(ScreenRig::file("buy_in.csb", text)));
    }
    // Setting the percentage does not count as letting go, so the release event is sent by hand.
    void letGo(int percent) {
        slider->setPercent(percent);
        sliderEvent(slider, engine::Slider::RELEASED);
    }
    int percent() const { return slider->percent(); }

private:
    std::vector<int64_t> offer;
};

TEST(DiscreteSelectionPopup, SnapsToTheNearestAmount) {
    struct Case {
        std::vector<int64_t> amounts;
        int released;
        int64_t amount;
        int percent;
    };
    const std::vector<int64_t> four{100, 5000, 10000, 100000};
    // The stops are spread evenly by index, not by value. With four amounts, 49 * 3 / 100 = 1.47
    // rounds to stop 1 at 33 percent, while 50 gives 1.5 and goes up to stop 2 at 66. With one
    // amount or none, the slider rests in the middle, and an empty list selects 0.
    const Case cases[] = {{four, 49, 5000, 33}, {four, 50, 10000, 66}, {four, 100, 100000, 100}, {{1, 2}, 49, 1, 0},
                          {{1, 2}, 50, 2, 100}, {{7}, 10, 7, 50},      {{}, 80, 0, 50}};
    ScreenRig rig;
    for (const Case& c : cases) {
        const auto popup = engine::make<BuyIn>(c.amounts);
        ASSERT_TRUE(popup->load(scene));
        popup->letGo(c.released);
        EXPECT_EQ(popup->getSelectedAmount(), c.amount);
        EXPECT_EQ(popup->percent(), c.percent);
        // The scene file has four nodes. The popup adds a marker and a text for each amount.
        EXPECT_EQ(popup->children().back()->child("bg")->children().size(), 4 + 2 * c.amounts.size());
    }
}

TEST(DiscreteSelectionPopup, ReportsHowItWasClosed) {
    ScreenRig rig;
    for (const bool ok : {true, false}) {
        const auto popup = engine::make<BuyIn>(std::vector<int64_t>{100, 5000});
        ASSERT_TRUE(popup->load(scene));
        std::string told;
        // Runs for both buttons, and isOkChosen() tells them apart.
        popup->setOKCallback([&told](DiscreteSelectionPopup* self) { told += self->isOkChosen() ? "ok" : "closed"; });
        PopupManager::open(popup, -1);
        rig.advance(0.5);
        rig.tap(ok ? "ok_button" : "close_button");
        rig.advance(0.1);
        EXPECT_EQ(told, ok ? "ok" : "closed");
        EXPECT_EQ(rig.popups(), 0);
    }
}

TEST(DiscreteSelectionPopup, IsNotCreatedWithoutSliderOrMarkers) {
    ScreenRig rig;
    for (const char* name : {"bg", "slider", "sample_marker", "sample_marker_text"}) {
        std::string broken = scene;
        // The quotes keep sample_marker from matching sample_marker_text. Each round renames one
        // node in a fresh copy of the scene, so a single required name is missing.
        const std::string quoted = std::string("\"") + name + "\"";
        broken.replace(broken.find(quoted), quoted.size(), "\"other\"");
        EXPECT_FALSE(engine::make<BuyIn>(std::vector<int64_t>{1})->load(broken)) << name;
        rig.mayMiss(name);
    }
}

} // namespace
