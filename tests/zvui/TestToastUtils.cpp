#include "zvui/ToastUtils.h"

#include "app_core/ui_core/ActivityIndicator.h"
#include "engine/widgets/ImageView.h"
#include "engine/widgets/Text.h"
#include "tests/ScreenRig.h"

#include <gtest/gtest.h>

namespace {

TEST(ToastUtils, ShowsMovesAndRemovesAToast) {
    ScreenRig rig;
    zvui::ToastUtils::show("Saved");
    ASSERT_EQ(rig.toastLayer()->children().size(), 1u);
    const engine::RefPtr<engine::Node> toast = rig.toastLayer()->children()[0];
    const float middle = rig.size().height / 2;
    EXPECT_EQ(toast->position().y, middle);
    rig.advance(0.2);
    EXPECT_EQ(toast->opacity(), 255);
    rig.advance(2);
    EXPECT_NEAR(toast->position().y, middle + 150, 5);
    rig.advance(0.6);
    EXPECT_TRUE(rig.toastLayer()->children().empty());
    EXPECT_EQ(toast->referenceCount(), 1);
    zvui::ToastUtils::addToastToLayer(nullptr, zvui::ToastUtils::getDefaultToastConfig("nowhere"));
}

TEST(ToastUtils, ANewNoticeReplacesTheLastOne) {
    ScreenRig rig;
    for (const char* text : {"Coming Soon", "Coming Soon", "Emojis : Off"})
        zvui::ToastUtils::show(text);
    EXPECT_EQ(ScreenRig::textsOn(rig.toastLayer()), std::vector<std::string>{"Emojis : Off"});
}

TEST(ToastUtils, TranslatesShortTexts) {
    ScreenRig rig({.language = ELanguage::GERMAN});
    zvui::ToastUtils::show("Coming Soon");
    EXPECT_EQ(ScreenRig::textsOn(rig.toastLayer()), std::vector<std::string>{"Kommt bald"});
    BaseSceneManager::notify("Error Occurred!");
    EXPECT_EQ(rig.toasts(), std::vector<std::string>{"Ein Fehler!"});
    const auto indicator = ActivityIndicator::show("Processing...");
    EXPECT_EQ(ScreenRig::textsOn(indicator), std::vector<std::string>{"Einen Moment …"});
}

TEST(ToastUtils, ALongTextIsShrunkToFit) {
    ScreenRig rig;
    zvui::_toastConfig config = zvui::ToastUtils::getDefaultToastConfig(
        "A text that is far too long for one line of a toast in this size, so it shrinks");
    config.position = {0, 300};
    config.removeWhenDone = false;
    zvui::ToastUtils::addToastToLayer(rig.toastLayer(), config);
    const auto* toast = dynamic_cast<const engine::ImageView*>(rig.toastLayer()->children()[0].get());
    EXPECT_EQ(toast->position(), (engine::Vec2{0, 300}));
    EXPECT_LE(toast->size().width, config.maxSize.width);
    const engine::Size text = toast->children()[0]->size();
    EXPECT_FLOAT_EQ(toast->size().width, text.width + config.padding.width);
    rig.advance(5);
    EXPECT_EQ(rig.toastLayer()->children().size(), 1u);
}

} // namespace
