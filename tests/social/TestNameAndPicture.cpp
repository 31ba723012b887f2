/*
 * Checks the popups in which players choose their name and picture: the first-time sequence, the
 * rejection of bad names, and the look in three languages. The fixture counts the signals for
 * changed names and pictures, so a test can tell a mere selection from a saved change. Popups open
 * and close with an animation, so the tests advance the time before they look at the screen or tap
 * again.
 */
#include "Classes/social/EditUserNamePopupV2.h"
#include "Classes/social/ProfilePicSelectionPopup.h"
#include "app_core/account/UserDetailManager.h"
#include "app_core/events/SignalManager.h"
#include "app_core/settings/GameUserPreferences.h"
#include "engine/input/KeyEvent.h"
#include "engine/widgets/TextField.h"
#include "tests/ScreenRig.h"

#include <gtest/gtest.h>

using namespace GameUserPreferencesKeys;

namespace {

class NameAndPicture : public testing::Test {
protected:
    NameAndPicture() {
        UserDetailManager::initSharedInstance(nullptr);
        nameHeard = SignalManager::onNameChanged.connect([this] { ++names; });
        pictureHeard = SignalManager::onProfilePicChanged.connect([this] { ++pictures; });
    }
    // Closes the keyboard after typing, as a player would before looking at the popup, and gives
    // the popup time to react. Tests that need the keyboard open type directly instead.
    void typeName(const std::string& name) const {
        rig.tap("button_edit_textfield");
        engine::testing::type(name);
        engine::TextField::active()->closeKeyboard();
        rig.advance(0.4);
    }
    static std::string name() { return UserDetailManager::inst()->getName(); }
    // Returns -1 as long as no picture has been saved.
    static int picture() { return GameUserPreferences::Inst().getIntegerForKey(KEY_PROFILE_PIC_ID, -1); }

    ScreenRig rig;
    int names = 0;
    int pictures = 0;
    // The connections are declared after the counters and the rig, so they're destroyed first and
    // no late signal can reach a counter that is gone.
    boost::signals2::scoped_connection nameHeard;
    boost::signals2::scoped_connection pictureHeard;
};

} // namespace

TEST_F(NameAndPicture, AreAskedForOnce) {
    EditUserNamePopupV2::checkAndShowForTheFirstTime();
    rig.advance(0.5);
    ASSERT_EQ(rig.popups(), 1);
    // The keyboard doesn't move the popup here, so the first tap on OK works.
    const engine::Vec2 place = rig.node("center_button")->toWorld({});
    ASSERT_TRUE(engine::TextField::active());
    EXPECT_EQ(engine::TextField::active()->placeholder(), "Enter Name");
    EXPECT_EQ(rig.text("guest_note"), "Or close this and play as " + name() + ".");
    rig.tap("button_edit_textfield");
    // Opening the keyboard must leave the button where it was, or a tap aimed at the old place
    // would miss it.
    EXPECT_EQ(rig.node("center_button")->toWorld({}), place);
    engine::testing::type("Asha 7");
    rig.tap("center_button");
    rig.advance(0.8);
    EXPECT_EQ(name(), "Asha 7");
    EXPECT_EQ(names, 1);

    // Tapping a picture only selects it. Nothing is saved yet.
    auto* chooser = dynamic_cast<ProfilePicSelectionPopup*>(rig.topPopup());
    // Confirming the name opens the choice of pictures by itself, without a call from the test.
    ASSERT_TRUE(chooser);
    // Pictures are numbered from 1 and children from 0, so picture 7 is child 6. The list is
    // looked up at each touch, so this also works for the second popup below.
    const auto touch = [&](int number) {
        engine::Node* avatar = rig.node("scroll_view")->children().at(static_cast<size_t>(number - 1)).get();
        engine::testing::tap(avatar);
        engine::testing::step();
        EXPECT_TRUE(avatar->child("tick_mark")->visible());
    };
    touch(2);
    touch(7);
    EXPECT_EQ(pictures, 0);
    rig.tap("center_button");
    rig.advance(0.5);
    // Of the two selected pictures, the last one counts, and the signal comes once for both.
    EXPECT_EQ(picture(), 7);
    EXPECT_EQ(pictures, 1);
    EXPECT_EQ(rig.popups(), 0);

    // The first-time popup has been shown, so this call must do nothing.
    EditUserNamePopupV2::checkAndShowForTheFirstTime();
    EXPECT_EQ(rig.popups(), 0);

    // Closing the popup discards the selection.
    ProfilePicSelectionPopup::show();
    rig.advance(0.5);
    touch(8);
    rig.tap("close_button");
    rig.advance(0.5);
    EXPECT_EQ(picture(), 7);
}

TEST_F(NameAndPicture, AnInvalidNameIsNotSaved) {
    UserDetailManager::inst()->setNameInPreferences("Asha");
    // The popup counts as shown before. That's why the note for guests is missing and no choice of
    // pictures follows at the end.
    GameUserPreferences::Inst().setIntegerForKey(NUM_TIMES_EDITUSERNAME_SHOWN, 1);
    const auto popup = EditUserNamePopupV2::show();
    rig.advance(0.5);
    EXPECT_EQ(popup->getTextFieldString(), "Asha");
    EXPECT_FALSE(rig.shows("red_note"));
    EXPECT_FALSE(rig.shows("guest_note"));

    typeName("7up");
    EXPECT_EQ(rig.toasts(), std::vector<std::string>{"Name should start with an alphabet."});
    EXPECT_TRUE(rig.shows("red_note"));
    // Neither the button nor the Enter key may close the popup while the name is invalid.
    rig.tap("center_button");
    engine::testing::key(engine::enterKey);
    rig.advance(0.5);
    EXPECT_EQ(rig.popups(), 1);

    rig.tap("button_edit_textfield");
    engine::testing::type("Ben");
    // The warning follows the text while it's typed and doesn't wait for the keyboard to close.
    EXPECT_FALSE(rig.shows("red_note")) << "the name is valid now, although the keyboard is still open";

    // An abusive name is discarded without a message. The player isn't asked for a picture again.
    typeName("fuck");
    engine::testing::key(engine::enterKey);
    rig.advance(0.5);
    EXPECT_EQ(name(), "Asha");
    // The popup closes as if the name had been accepted, but no change is announced.
    EXPECT_EQ(names, 0);
    EXPECT_EQ(rig.popups(), 0);
}

TEST(NameAndPictureLook, SavesPicturesInEachLanguage) {
    for (const ELanguage language : {ELanguage::ENGLISH, ELanguage::GERMAN, ELanguage::HINDI}) {
        // A new rig for each language, with drawing switched on, because the pictures need a
        // rendered screen.
        ScreenRig rig({.screen = {1040, 608}, .draws = true, .language = language});
        // With a count of 0, the popup appears as it does for a new player.
        GameUserPreferences::Inst().setIntegerForKey(NUM_TIMES_EDITUSERNAME_SHOWN, 0);
        EditUserNamePopupV2::show();
        rig.advance(0.6);
        rig.savePicture("name_" + ELanguage_toString(language));
        ProfilePicSelectionPopup::show();
        rig.advance(0.6);
        rig.savePicture("picture_" + ELanguage_toString(language));
    }
}
