/*
 * Puts popups, toasts and effects in front of a table background and writes what is drawn to
 * picture files. Each test runs once for every Screen in the list at the end, which sets the size
 * and the language. Most pictures go through lookAt, which lets time pass, saves the picture and
 * closes the popups, so that the next one starts with an empty table. There are few assertions,
 * because the pictures themselves are the result.
 */
#include "tests/ui/popups/ToastRig.h"

#include "Classes/ui/popups/GenericRewardPopupWithTiles.h"
#include "Classes/ui/popups/GenericTextPopup.h"
#include "Classes/ui/unused/GenericTwoButtonPopup.h"
#include "app_core/text/LocalizationManager.h"
#include "app_core/text/Utils.h"
#include "app_core/ui_core/ActivityIndicator.h"
#include "app_core/ui_core/PopupManager.h"
#include "app_core/ui_core/ZvAnimationUtils.h"
#include "app_core/ui_core/ZvHUDWalletAnimationHandler.h"
#include "app_core/ui_core/ZvUI.h"
#include "app_core/wallet/GenericPrize.h"
#include "cmake/Places.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/ImageView.h"
#include "zvui/GenericPopupWithTextField.h"
#include "zvui/GenericTwoButtonPopupV2.h"
#include "zvui/ToastUtils.h"

#include <gtest/gtest.h>

// Saves pictures to be checked by a person: each generic popup, toast, indicator and effect, on a phone and on a large
// screen, in a language with short words and in one with long words. They are saved in build/pictures.
namespace {

using zvui::GenericTwoButtonPopupV2;

// One variant of the tests. The name ends both the test's name and the picture's file name, so it
// has to be unique and may contain only letters, digits and underscores.
struct Screen {
    engine::Size pixels;
    ELanguage language;
    const char* name;
};

// GoogleTest finds this by argument lookup, so it has to stay in the namespace of Screen. Without
// it, failures would show the struct as raw bytes.
void PrintTo(const Screen& screen, std::ostream* out) {
    *out << screen.name;
}

class ToolkitPictures : public testing::TestWithParam<Screen> {
protected:
    ToolkitPictures()
        : rig(withToastLayer({.screen = GetParam().pixels, .draws = true, .language = GetParam().language})) {
        // Added first, so that whatever a test adds later is drawn over it.
        const auto felt = engine::ImageView::create("csd_resources/ui/login_layer/table_bg.jpg");
        felt->setSize(rig.size());
        rig.add(felt);
    }

    bool german() const { return GetParam().language == ELanguage::GERMAN; }
    // For example, "popup_rewards" on the German phone is saved as "popup_rewards_phone_de".
    void save(const std::string& what) { rig.savePictureTo(inSource("/build/pictures"), what + "_" + GetParam().name); }
    // Uses long frames, since drawing is slow without a graphics card.
    static void pass(double seconds) {
        // The last step takes what is left: 0.6 seconds become steps of 0.25, 0.25 and 0.1.
        for (; seconds > 0; seconds -= 0.25)
            engine::testing::step(std::min(seconds, 0.25));
    }
    // Saves a picture after `after` seconds, then closes all popups.
    void lookAt(const std::string& what, double after = 1) {
        pass(after);
        save(what);
        // stash has to take the popup off the top at once, since no time passes inside this loop
        // and it would otherwise never end.
        while (Popup* popup = rig.topPopup())
            popup->stash();
        pass(0.2);
    }

    ScreenRig rig;
};

TEST_P(ToolkitPictures, Popups) {
    const std::string title = german() ? "Tisch wirklich verlassen?" : "Leave the table?";
    const std::string text =
        german() ? "Deine Chips vom Tisch kommen zurück in dein Guthaben, und die laufende Runde ist verloren. Du "
                   "kannst dich jederzeit an einen anderen Tisch setzen. Möchtest du wirklich gehen?"
                 : "Your chips on the table go back to your wallet, and the hand that you play now is lost. You can "
                   "join another table at any time from the lobby. Do you want to?";
    GenericTwoButtonPopupV2::show({.title = title,
                                   .text = text,
                                   .left = german() ? "Ja, Tisch verlassen" : "YES",
                                   .right = german() ? "Nein, weiterspielen" : "NO"});
    lookAt("popup_two_buttons");
    // Without labels for the left and right buttons, the same popup gets a single button.
    GenericTwoButtonPopupV2::show({.title = title, .text = text});
    lookAt("popup_one_button");
    GenericTextPopup::show(title, text);
    lookAt("popup_plain_text", 3);
    GenericTwoButtonPopup::show(title, text, german() ? "Verlassen" : "YES", german() ? "Weiterspielen" : "NO");
    lookAt("popup_plain_two_buttons", 3);
    zvui::GenericPopupWithTextField::show();
    lookAt("popup_text_field");
    ActivityIndicator::show(german() ? "Verbindung zum Spieltisch wird hergestellt …" : "Connecting to the table...");
    lookAt("activity_indicator");
}

TEST_P(ToolkitPictures, Rewards) {
    // A long amount next to the singular "1", to see how tiles with very different text widths
    // look side by side.
    const GenericRewardPopupWithTiles::Prizes prizes{
        std::make_shared<GenericPrize>(GenericPrize::EType::CURRENCY, 0, 2'500'000),
        std::make_shared<GenericPrize>(GenericPrize::EType::CURRENCY, 0, 1)};
    const auto popup = GenericRewardPopupWithTiles::show(
        GenericRewardPopupWithTiles::EPopupType::SPIN_WHEEL, "csd_resources/GenericRewardPopup_with_header.csb",
        {{0, "csd_resources/layer_reward_tile_coin_1_1.csb"}}, {}, prizes,
        GenericRewardPopupWithTiles::ETileAlignment::ALIGN_HORIZONTAL);
    // Stops here if the layout couldn't be loaded, before the pointer is used.
    ASSERT_TRUE(popup);
    popup->centerHorizonallyOnScreen();
    popup->refreshTiles();
    lookAt("popup_rewards");
}

TEST_P(ToolkitPictures, BonusHolders) {
    // The text is translated while it still has its placeholder, and the number is filled in for
    // each holder below.
    const std::string text = translated("BONUS  +%s%%");
    // The first kind is 300 to the left of the centre and the second is in the centre, each with
    // one holder 50 above the middle and one 50 below.
    float x = -300;
    // std::string rather than auto, because the names are joined with + below and two string
    // literals can't be.
    for (const std::string kind : {"fame", "battle_pass"}) {
        for (const bool plate : {true, false}) {
            const auto holder =
                rig.add(ZvUI::createNodeFromTessel("csd_resources/frames/" + kind + "_bonus_holder.csb"));
            holder->setPosition(rig.size().width / 2 + x, rig.size().height / 2 + (plate ? 50.f : -50.f));
            ZvUI::setuiTextRecursive(holder, kind + "_bonus_value_text", Utils::fillPlaceholders(text, {"25"}));
            // The upper holder keeps this image and the lower one hides it, so the text can be
            // judged with and without it.
            ZvUI::findNodeWithName(holder, "Image_2")->setVisible(plate);
        }
        x += 300;
    }
    lookAt("bonus_holders", 0.1);
}

TEST_P(ToolkitPictures, Toasts) {
    const std::string text = german() ? "Deine Einladung wurde erfolgreich verschickt" : "Your invitation was sent";
    // The toast lasts 1.5 seconds and the picture is taken after one. The wait of three seconds
    // then lets the toast end, so that it isn't in the next picture.
    const auto show = [&](EToastStyle style, const std::vector<uint16_t>& cards = {}) {
        BaseSceneManager::getInst()->showToastMessage(text, 1.5f, 0, style, true, cards);
        // The suffix keeps the picture with cards from overwriting the one without, since both
        // have the same style number.
        lookAt("toast_style_" + std::to_string(static_cast<int>(style)) + (cards.empty() ? "" : "_cards"), 1);
        pass(3);
    };
    show(EToastStyle::MID_TOP_BAR);
    show(EToastStyle::MID_TOP_IMAGE);
    show(EToastStyle::WHITE_RIBBON);
    show(EToastStyle::TOP_STRIP);
    show(EToastStyle::NOTICE);
    show(EToastStyle::NOTICE, {1, 27, 52});

    // This is a static setting and has to be made before the toast is created.
    zvui::ToastUtils::setDefaultFontSize(20);
    zvui::ToastUtils::show(text);
    lookAt("toast_default", 1);
    pass(3);
    zvui::ToastUtils::addToastToLayer(rig.toastLayer(), zvui::ToastUtils::getToastCofigTypeA(text));
    lookAt("toast_type_a", 1);
}

TEST_P(ToolkitPictures, Effects) {
    // Takes the position as fractions of the screen, so that the arrangement is the same on the
    // phone and on the large screen. The plain pointer stays valid because the scene now owns the
    // button.
    const auto put = [&](float x, float y) {
        const auto button = engine::Button::create("csd_resources/ui/popup/button.png");
        rig.add(button)->setPosition(rig.size().width * x, rig.size().height * y);
        return button.get();
    };
    const auto shone = put(0.15f, 0.75f);
    ZvAnimationUtils::addRoundedShineAround(shone, 1);
    ZvAnimationUtils::addHeartBeatShineAround(put(0.42f, 0.75f));
    ZvAnimationUtils::addArrowPointerToNode(put(0.7f, 0.75f), {1, 0.5f}, {40, 40});
    ZvAnimationUtils::addArrowPointerToNode(put(0.7f, 0.4f), {0.5f, 1}, {40, 40});
    ZvAnimationUtils::addBouncingCoinsMultiple(put(0.15f, 0.3f), 1);
    ZvAnimationUtils::addWinParticleEffect(rig.scene(), {rig.size().width * 0.4f, rig.size().height * 0.4f});
    ZvAnimationUtils::addWinParticleEffectWithHearts(rig.scene(), {rig.size().width * 0.55f, rig.size().height * 0.3f});
    ZvAnimationUtils::addTouchAnimation1(rig.scene(), {rig.size().width * 0.4f, rig.size().height * 0.2f});
    lookAt("effects", 0.15);
    // lookAt lets another 0.2 seconds pass after saving, so this picture shows the effects at 0.15
    // + 0.2 + 0.1 = 0.45 seconds.
    lookAt("effects_later", 0.1);

    ZvAnimationUtils::showBlastFireAtPosition3(rig.scene(), {rig.size().width / 2, rig.size().height / 2}, 5, 200, 50,
                                               rig.size().width - 200, rig.size().height - 50, 400);
    lookAt("effects_blast", 0.8);
    // Gives the blast time to end before the flight to the wallet is photographed.
    pass(2);
    // The target is near the top right corner, where y is close to the screen's height.
    const engine::Vec2 wallet{rig.size().width - 220, rig.size().height - 60};
    // These are waits between pictures, not times since the start: the pictures show the flight
    // after 0.3, 1.2 and 1.6 seconds. The file names are made from the waits and end in 3, 9 and
    // 4.
    for (const double moment : {0.3, 0.9, 0.4}) {
        // Starts the flight in the first round only. Comparing doubles is exact here, since both
        // sides come from the same literal.
        if (moment == 0.3)
            ZvHUDWalletAnimationHandler::getInstance().createAndAnimateNode(
                rig.scene(), {300, 200}, wallet, 1, 1,
                ZvHUDWalletAnimationHandler::getInstance().getCsbFilePathForCurrency(ECurrency{0}), 30000, 2530000);
        pass(moment);
        save("wallet_flight_" + std::to_string(static_cast<int>(moment * 10)));
    }
}

// Each of the five tests runs on four screens, which makes 20 runs. The last argument uses the
// screen's name in place of an index.
INSTANTIATE_TEST_SUITE_P(, ToolkitPictures,
                         testing::Values(Screen{{1266, 585}, ELanguage::ENGLISH, "phone_en"},
                                         Screen{{1266, 585}, ELanguage::GERMAN, "phone_de"},
                                         Screen{{2560, 1440}, ELanguage::ENGLISH, "large_en"},
                                         Screen{{2560, 1440}, ELanguage::GERMAN, "large_de"}),
                         [](const auto& screen) { return screen.param.name; });

} // namespace
