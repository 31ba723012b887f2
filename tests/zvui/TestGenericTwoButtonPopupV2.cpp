#include "zvui/GenericTwoButtonPopupV2.h"

#include "app_core/ui_core/Hold.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Text.h"
#include "tests/ScreenRig.h"

#include <gtest/gtest.h>

namespace {

using zvui::GenericTwoButtonPopupV2;

class TwoButtonPopupTest : public testing::Test {
protected:
    // Returns the title, the text, and the left, right and centre buttons. Hidden buttons are "-".
    static std::string layout(const engine::RefPtr<GenericTwoButtonPopupV2>& popup) {
        std::string all;
        for (const char* name : {"title_label", "center_label", "left_button", "right_button", "center_button"}) {
            const engine::Node* node = popup->getBgNode()->child(name);
            const auto texts = ScreenRig::textsOn(node);
            all += (texts.empty() ? "-" : texts.front()) + " ";
        }
        return all;
    }

    ScreenRig rig;
};

TEST_F(TwoButtonPopupTest, ShowsItsTextsInTheRightPlaces) {
    using P = GenericTwoButtonPopupV2;
    const std::string file = "csd_resources/GenericTwoButtonPopup.csb";
    EXPECT_EQ(layout(P::show({.title = "T", .text = "x", .left = "l", .right = "r"})), "T x l r - ");
    EXPECT_EQ(layout(P::show({.title = "T", .text = "x", .left = "c"})), "T x - - c ");
    EXPECT_EQ(P::show({.sceneFile = file, .id = 23})->popupId, 23);
    const auto texts = P::showTextOnlyPopup(file, 5);
    texts->setText("no such text", 1);
    texts->setCenterButtonText("OK");
    EXPECT_EQ(layout(texts), "- - - - OK ");
    const auto withButton = P::showSceneFile(file, "c", 5);
    EXPECT_EQ(layout(withButton), "- - - - c ");
    EXPECT_EQ(withButton->popupId, 5);
    EXPECT_TRUE(P::showSceneFile(file)->getBgNode()->child("right_button")->visible()) << "the file decides";
    EXPECT_EQ(rig.popups(), 6);
    EXPECT_FALSE(P::show({.sceneFile = "no such file.csb"}));
    EXPECT_FALSE(P::showSceneFile("no such file.csb", "c"));
    EXPECT_EQ(rig.popups(), 6);
}

TEST_F(TwoButtonPopupTest, ReportsWhichButtonWasTapped) {
    struct Owner : engine::Ref {
        void onButton(engine::Widget* button) { tags += std::to_string(button->tag()) + " "; }
        std::string tags;
    };
    const auto owner = engine::make<Owner>();
    for (const char* name : {"left_button", "right_button", "center_button"}) {
        const bool centre = name == std::string("center_button");
        const auto popup =
            GenericTwoButtonPopupV2::show({.title = "T", .text = "x", .left = "l", .right = centre ? "" : "r"});
        popup->setButtonCallback(owner.get(), &Owner::onButton);
        rig.advance(0.4);
        rig.tap(name);
        rig.advance(0.4);
        EXPECT_EQ(rig.popups(), 0);
        EXPECT_EQ(owner->referenceCount(), 1);
    }
    EXPECT_EQ(owner->tags, "1 2 3 ");

    int clicks = 0;
    const auto popup = GenericTwoButtonPopupV2::show({.title = "T", .text = "x", .left = "l", .right = "r"});
    popup->setClaimCallbackType2([&clicks](engine::Widget*) { ++clicks; });
    popup->setCloseOnButtonClick(false);
    rig.advance(0.4);
    rig.tap("left_button");
    rig.advance(0.4);
    EXPECT_EQ(rig.popups(), 1);
    rig.tap("close_button");
    rig.advance(0.4);
    EXPECT_EQ(rig.popups(), 0);
    EXPECT_EQ(clicks, 2) << "the close button must call the callback too";
}

TEST_F(TwoButtonPopupTest, IsNotAnsweredByTheDoubleTapThatOpensIt) {
    int answers = 0;
    const auto ask = [&answers](engine::Widget*) {
        GenericTwoButtonPopupV2::show({.title = "T", .text = "x", .left = "Buy"})
            ->setClaimCallbackType2([&answers](engine::Widget*) { ++answers; });
    };
    ask(nullptr);
    rig.advance(0.4);
    const engine::Vec2 place = rig.node("center_button")->toWorld({20, 20});
    rig.tap("close_button");
    rig.advance(0.4);
    answers = 0;

    auto* icon = rig.add(engine::Button::create("ui/golden_coin.png"));
    icon->setPosition(place);
    icon->onClick(ask);
    const auto touch = [this, place] {
        engine::testing::press(0, place);
        engine::testing::step();
        engine::testing::lift(0, place);
        rig.advance(0.3);
    };
    touch();
    touch();
    EXPECT_EQ(answers, 0);
    touch();
    EXPECT_EQ(answers, 1);
}

TEST_F(TwoButtonPopupTest, ClosesAutomatically) {
    const auto popup = GenericTwoButtonPopupV2::show({.title = "T", .text = "x", .left = "l", .right = "r"});
    rig.advance(2);
    popup->enableAutoClose(3);
    rig.advance(0.9);
    EXPECT_EQ(rig.popups(), 1);
    rig.advance(0.5);
    EXPECT_EQ(rig.popups(), 0) << "the time must count from the opening";
}

TEST(TwoButtonPopup, LongGermanTextsFitTheirPlaces) {
    ScreenRig rig({.language = ELanguage::GERMAN});
    const std::string sentence = "Möchtest du den Tisch wirklich schon verlassen und alle Einsätze verlieren? ";
    const auto popup = GenericTwoButtonPopupV2::show({.title = "Verbindungsunterbrechung beim Spielen",
                                                      .text = sentence + sentence + sentence,
                                                      .left = "Jetzt Tisch verlassen",
                                                      .right = "Lieber weiterspielen"});
    const engine::Node* bg = popup->getBgNode();
    for (const char* name : {"title_label", "center_label"}) {
        const auto* text = dynamic_cast<const engine::Text*>(bg->child(name));
        EXPECT_LE(text->label()->renderedSize().width, text->size().width) << name;
        EXPECT_LE(text->label()->renderedSize().height, text->size().height) << name;
        EXPECT_GT(text->fontSize(), 18) << name;
    }
    const engine::Node* left = bg->child("left_button");
    const engine::Node* right = bg->child("right_button");
    EXPECT_LT(left->boundingBox().right(), right->boundingBox().x);
    for (const engine::Node* button : {left, right}) {
        const engine::Rect text = button->child("text")->boundingBox();
        EXPECT_GE(text.x, 12);
        EXPECT_LE(text.right(), button->size().width - 12);
    }
    popup->setLeftButtonText("OK");
    EXPECT_EQ(left->child("text")->scaleX(), 1) << "a short text after a long one must have its full size";
}

TEST_F(TwoButtonPopupTest, GrowsForTheNoteBelowItsText) {
    const auto look = [](const char* note, const char* picture) {
        const auto popup = GenericTwoButtonPopupV2::show(
            {.title = "T", .text = "Do you want to leave the table?", .left = "l", .picture = picture, .note = note});
        const engine::Node* bg = popup->getBgNode();
        const engine::Rect text = bg->child("note_label")->boundingBox();
        EXPECT_GE(text.y + text.height / 2, bg->child("center_button")->boundingBox().top()) << note;
        return bg->size().height;
    };
    const char* longest = "What you have bet stays in the pot: 1,000,000,000 chips, and one more line of words";
    EXPECT_GT(look("Your entry is lost", ""), look("", ""));
    EXPECT_GT(look(longest, "leave.png"), look("", ""));
}

} // namespace
