#include "zvui/GenericPopupWithTextField.h"

#include "app_core/ui_core/PopupManager.h"
#include "engine/widgets/TextField.h"
#include "tests/ScreenRig.h"

#include <gtest/gtest.h>

namespace {

class CodePopup : public zvui::GenericPopupWithTextField {
public:
    int checkValidityOfInputString(const std::string& text) override { return text == "secret" ? 0 : 1; }
    void onValidStringEntered(const std::string& text) override { taken += text; }
    float fieldHeight() const { return textField->toWorld({0, textField->size().height / 2}).y; }

    std::string taken;
};

TEST(GenericPopupWithTextField, MovesAboveTheKeyboardAndChecksTheInput) {
    ScreenRig rig;
    engine::TextField::setKeyboardTakesRoom(true);
    const auto popup = engine::make<CodePopup>();
    ASSERT_TRUE(popup->init());
    PopupManager::open(popup, 5);
    rig.advance(0.4);

    rig.tap("button_edit_textfield");
    EXPECT_NEAR(popup->fieldHeight(), rig.size().height * 0.75f, 0.1f);
    engine::testing::type("wrong");
    engine::TextField::active()->closeKeyboard();
    rig.advance(0.3);
    EXPECT_EQ(popup->position().y, 0);
    EXPECT_EQ(rig.toasts(), std::vector<std::string>{"Error : wrong input!"});

    rig.tap("textfield_name");
    EXPECT_EQ(popup->getTextFieldString(), "");
    engine::testing::type("secret");
    // Closing the popup closes the keyboard and checks the text once.
    rig.tap("close_button");
    EXPECT_FALSE(engine::TextField::active());
    rig.advance(0.4);
    EXPECT_EQ(popup->taken, "secret");
    EXPECT_EQ(rig.popups(), 0);
    EXPECT_EQ(rig.toasts().size(), 1u);
}

// The tap closes the keyboard, and the popup moves down again.
TEST(GenericPopupWithTextField, StaysBelowAFingerThatPressesAButtonSlowly) {
    ScreenRig rig;
    engine::TextField::setKeyboardTakesRoom(true);
    const auto popup = zvui::GenericPopupWithTextField::show();
    rig.advance(0.4);
    rig.tap("textfield_name");
    const engine::Node* button = rig.node("close_button");
    const engine::Vec2 place = button->toWorld({button->size().width / 2, button->size().height / 2});
    engine::testing::press(0, place);
    rig.advance(0.5);
    engine::testing::lift(0, place);
    rig.advance(0.5);
    EXPECT_EQ(rig.popups(), 0);
}

TEST(GenericPopupWithTextField, LimitsItsTextToFifteenCharacters) {
    ScreenRig rig;
    const auto popup = zvui::GenericPopupWithTextField::show();
    rig.advance(0.4);
    rig.tap("textfield_name");
    engine::testing::type("0123456789abcdefgh");
    EXPECT_EQ(popup->getTextFieldString(), "0123456789abcde");
    popup->setNaximumLengthOfTextField(3);
    engine::TextField::active()->closeKeyboard();
    rig.tap("textfield_name");
    engine::testing::type("0123");
    EXPECT_EQ(popup->getTextFieldString(), "012");
}

} // namespace
