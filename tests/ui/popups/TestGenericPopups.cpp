/*
 * Opens the generic popups on a test screen, taps their buttons and checks the texts, callbacks,
 * wallet balance and signals that result. Time is advanced between opening and tapping, because a
 * popup that is still opening may ignore a tap. The reward tests share one wallet singleton and
 * therefore compare balances with one read beforehand. The last test needs no screen and checks
 * how popup numbers become names.
 */
#include "tests/ScreenRig.h"

#include "Classes/ui/popups/GameSpecificPopupIDConverter.h"
#include "Classes/ui/popups/GenericRewardPopupWithTiles.h"
#include "Classes/ui/popups/GenericTextPopup.h"
#include "Classes/ui/unused/GenericTwoButtonPopup.h"
#include "Classes/ui/unused/InGameSoundManager.h"
#include "app_core/events/SignalManager.h"
#include "app_core/wallet/ECurrency.h"
#include "app_core/wallet/ECurrencySource.h"
#include "app_core/wallet/GenericPrize.h"
#include "app_core/wallet/UserCurrencyManager.h"
#include "engine/widgets/Button.h"

#include <gtest/gtest.h>

namespace {

TEST(GenericTextPopup, OkButtonCallsTheCallbackAndCloses) {
    ScreenRig rig;
    std::string told;
    const auto popup =
        GenericTextPopup::show(4, "Need more XP", "Play some hands first.", [&told] { told += "plain "; });
    EXPECT_EQ(popup->tag(), 4);
    // Replaces the callback given to show, so the tap must add "popup " and not "plain ".
    popup->setOkCallback([&told](GenericTextPopup*) { told += "popup "; });
    EXPECT_EQ(ScreenRig::textsOn(popup), (std::vector<std::string>{"Need more XP", "Play some hands first."}));
    engine::Node* ok = nullptr;
    // Returning false keeps the search going through the whole popup, and `ok` keeps the last
    // button with this title.
    popup->find("//.*", [&ok](engine::Node* node) {
        auto* button = dynamic_cast<engine::Button*>(node);
        ok = button && button->title() == "OK" ? node : ok;
        return false;
    });
    ASSERT_TRUE(ok);
    rig.advance(2);
    engine::testing::tap(ok);
    rig.advance(0.1);
    EXPECT_EQ(told, "popup ");
    EXPECT_EQ(rig.popups(), 0);
}

TEST(GenericTwoButtonPopup, ACallbackKeepsItsTargetAlive) {
    // The popup can share ownership of an Owner because it is a Ref. The tag is written to a
    // variable of the test, which can still be read when the Owner is gone.
    struct Owner : engine::Ref {
        explicit Owner(int& tapped) : last(tapped) {}
        void onButton(engine::Widget* button) { last = button->tag(); }
        int& last;
    };
    ScreenRig rig;
    int last = 0;
    for (const int tag : {1, 2}) {
        auto owner = engine::make<Owner>(last);
        const auto popup = GenericTwoButtonPopup::show("Title", "Text", "Left", "Right");
        popup->setButtonCallback(owner.get(), &Owner::onButton);
        // Drops the test's own reference, so the Owner now lives only if the popup holds it.
        // Otherwise the tap below would call a method of a destroyed object.
        owner = nullptr;
        rig.advance(2);
        engine::Node* button = nullptr;
        // Stops at the first node with this tag. A node with another tag resets the pointer to
        // null, so a failed search can't leave a wrong button behind.
        popup->find("//.*", [&button, tag](engine::Node* node) {
            button = node->tag() == tag ? node : nullptr;
            return button != nullptr;
        });
        engine::testing::tap(button);
        rig.advance(0.1);
        EXPECT_EQ(last, tag);
        EXPECT_EQ(rig.popups(), 0);
    }
}

TEST(GenericRewardPopupWithTiles, NamesThePrizeInThePlayersLanguage) {
    ScreenRig rig({.language = ELanguage::FRENCH});
    const auto popup = GenericRewardPopupWithTiles::show(
        GenericRewardPopupWithTiles::EPopupType::SPIN_WHEEL, "csd_resources/GenericRewardPopup_no_header.csb",
        {{0, "csd_resources/layer_reward_tile_coin_1_1.csb"}}, {},
        {std::make_shared<GenericPrize>(GenericPrize::EType::CURRENCY, 0, 500)},
        GenericRewardPopupWithTiles::ETileAlignment::ALIGN_HORIZONTAL);
    popup->refreshTiles();
    EXPECT_EQ(rig.text("amount_label"), "500 Jetons");
}

TEST(GenericRewardPopupWithTiles, GrantsItsPrizesOnce) {
    ScreenRig rig;
    const ECurrency chips{0};
    UserCurrencyManager& wallet = UserCurrencyManager::getInstance();
    wallet.changeUserBalance(chips, 100, ECurrencySource::UNKOWN);
    // Read after the deposit, so the checks below don't depend on the balance that the wallet
    // started with.
    const int64_t before = wallet.getUserBalance(chips);
    int64_t claimed = 0;
    // Appends each claim's type as a decimal digit, which records both the number of claims and
    // their types. Two claims of type 3 give 0 * 10 + 3 = 3 and then 3 * 10 + 3 = 33.
    const ScopedConnection claims =
        SignalManager::onGenericRewardPopupClaim.connect([&claimed](int64_t type) { claimed = claimed * 10 + type; });

    // The treasure box gets no text among the tiles and adds no chips, so the expected payment is
    // 500 + 1 = 501.
    const GenericRewardPopupWithTiles::Prizes prizes{
        std::make_shared<GenericPrize>(GenericPrize::EType::CURRENCY, 0, 500),
        std::make_shared<GenericPrize>(GenericPrize::EType::TREASURE_BOX, 1, 1),
        std::make_shared<GenericPrize>(GenericPrize::EType::CURRENCY, 0, 1)};
    const auto show = [&] {
        const auto popup = GenericRewardPopupWithTiles::show(
            GenericRewardPopupWithTiles::EPopupType::SPIN_WHEEL, "csd_resources/GenericRewardPopup_no_header.csb",
            {{0, "csd_resources/layer_reward_tile_coin_1_1.csb"}}, {}, prizes,
            GenericRewardPopupWithTiles::ETileAlignment::ALIGN_HORIZONTAL);
        popup->centerHorizonallyOnScreen();
        // Set before refreshTiles lays out the tiles. Without padding, the right edge of the first
        // tile must meet the left edge of the second.
        popup->tilePadding = 0;
        popup->refreshTiles();
        return popup;
    };
    const auto popup = show();
    EXPECT_EQ(ScreenRig::textsOn(popup), (std::vector<std::string>{"500 Chips", "1 Chip", "COLLECT"}));
    const engine::Rect first = rig.node("reward_container")->children()[0]->boundingBox();
    const engine::Rect second = rig.node("reward_container")->children()[1]->boundingBox();
    EXPECT_FLOAT_EQ(first.right(), second.x);

    rig.tap("collect_btn");
    EXPECT_EQ(wallet.getUserBalance(chips), before) << "prizes must not be paid before the popup has opened";
    rig.advance(0.4);
    // The back key and two taps come in a row, but together they may pay the prizes just once.
    rig.back();
    rig.tap("collect_btn");
    rig.tap("collect_btn");
    rig.advance(0.5);
    EXPECT_EQ(rig.popups(), 0);
    EXPECT_EQ(wallet.getUserBalance(chips), before + 501);

    int calls = 0;
    // This popup has a callback, which takes over the payment. The claim signal is still sent, and
    // that is the second 3 in `claimed`.
    show()->setClaimCallbackType2([&calls](GenericRewardPopupWithTiles*) { ++calls; });
    rig.advance(0.4);
    rig.tap("collect_btn");
    EXPECT_EQ(calls, 1);
    EXPECT_EQ(wallet.getUserBalance(chips), before + 501) << "if there's a callback, the popup must not pay the prizes";
    EXPECT_EQ(claimed, 33);
}

TEST(GameSpecificPopupIDConverter, ReturnsTheNamesOfTheGamesPopups) {
    auto* converter = GameSpecificPopupIDConverter::getInstance();
    // The base class has no instance until initialize registers the game's converter, so this
    // check has to come first.
    EXPECT_FALSE(PopupIDConverter::getInstance());
    static_cast<GameSpecificPopupIDConverter*>(converter)->initialize();
    EXPECT_EQ(PopupIDConverter::getInstance(), converter);
    EXPECT_EQ(converter->convertToString(10001), "SAGA_MAP_INTRO_POPUP");
    EXPECT_EQ(converter->convertToString(10004), "SIT_N_GO_EVENT");
    // 10005 has no name and gets the fallback text, while 7 isn't one of the game's own numbers
    // and still gets its general name.
    EXPECT_EQ(converter->convertToString(10005), "ENUM_NONDEFINED");
    EXPECT_EQ(converter->convertToString(7), "DAILY_BONUS_POPUP");
}

} // namespace
