/*
 * Shows toasts on the game's own layer and checks which of them exist, which are visible and what
 * they say. The fixture gives each test a fresh screen with such a layer, and its helpers read the
 * layer's texts after time has passed. Toasts come in two kinds: standalone ones are removed when
 * they end, while the others stay in the tree with opacity 0 until a new toast of their style
 * replaces them. Several tests depend on this difference.
 */
#include "tests/ui/popups/ToastRig.h"

#include "app_core/events/SignalManager.h"
#include "app_core/ui_core/CardSprite.h"
#include "app_core/ui_core/ZvMenuItem.h"
#include "app_core/wallet/ECurrency.h"
#include "app_core/wallet/ECurrencySource.h"

#include <gtest/gtest.h>

namespace {

// Builds the rig with withToastLayer, which is what makes the cast in layer() valid.
class ToastLayerTest : public testing::Test {
protected:
    // Asks the rig each time instead of keeping a reference, because a scene change brings a new
    // layer.
    ToastLayer& layer() { return static_cast<ToastLayer&>(*rig.toastLayer()); }
    // Shows a toast for one second without a delay. The result is null if the style has no toast.
    engine::Node* show(const std::string& text, EToastStyle style, bool standalone,
                       const std::vector<uint16_t>& cards = {}) {
        return layer().showToastMessage(text, 1, 0, style, standalone, cards);
    }
    std::vector<std::string> texts() { return ScreenRig::textsOn(&layer()); }

    ScreenRig rig{withToastLayer()};
};

using Texts = std::vector<std::string>;

TEST_F(ToastLayerTest, ANewToastReplacesTheLastOneOfItsStyle) {
    show("first", EToastStyle::NOTICE, false);
    show("alone", EToastStyle::NOTICE, true);
    EXPECT_EQ(texts(), Texts{"alone"}) << "a new toast must replace the last one of its style";
    // "alone" is standalone, so "second" leaves it in place. "third" then replaces "second", which
    // isn't standalone, and "ribbon" is untouched because it has another style.
    show("second", EToastStyle::NOTICE, false);
    show("ribbon", EToastStyle::WHITE_RIBBON, false);
    show("third", EToastStyle::NOTICE, true);
    EXPECT_EQ(texts(), (Texts{"alone", "ribbon", "third"}));
    rig.advance(3);
    EXPECT_EQ(texts(), Texts{"ribbon"}) << "only standalone toasts must be removed when they end";
    EXPECT_EQ(layer().children()[0]->opacity(), 0);
    // These style numbers have no toast, so nothing may be created for them.
    for (const int style : {3, 4, 99})
        EXPECT_FALSE(show("nothing", EToastStyle{style}, true));
}

TEST_F(ToastLayerTest, TopStripDisappearsIfANoticeNeedsItsPlace) {
    const engine::Size screen = layer().size();
    // The first notice is in the middle of the screen, away from the strip. The second is 20 below
    // the top edge, where the strip is, since y grows upwards.
    const struct {
        engine::Vec2 notice;
        bool stripStays;
    } cases[] = {{{screen.width / 2, screen.height / 2}, true}, {{screen.width / 2, screen.height - 20}, false}};
    for (const auto& one : cases) {
        // Lasts 9 seconds, far longer than the 3.5 seconds of one round, so the strip can't
        // disappear just because its time is over.
        const engine::Node* strip = layer().showToastMessage("strip", 9, 0, EToastStyle::TOP_STRIP, false, {});
        rig.advance(2);
        // The notice has a delay of one second: after 0.5 seconds it still waits, and after 1.5
        // seconds it is on the screen.
        layer().showToastMessage("notice", 3, 1, EToastStyle::NOTICE, true, {}, one.notice);
        rig.advance(0.5);
        EXPECT_EQ(strip->opacity(), 255) << "the strip must stay until the notice is shown";
        rig.advance(1);
        EXPECT_EQ(strip->opacity(), one.stripStays ? 255 : 0);
    }
}

TEST_F(ToastLayerTest, AnInvisibleToastDoesNotBlockTaps) {
    int taps = 0;
    const auto button = ZvMenuItem::create("csd_resources/ui/popup/button.png");
    button->onClick([&taps](engine::Widget*) { ++taps; });
    rig.add(button);
    engine::Node* toast = show("Your cards", EToastStyle::WHITE_RIBBON, false, {1, 14, 27});
    const engine::Node* card = nullptr;
    toast->find("//.*", [&card](engine::Node* node) {
        card = dynamic_cast<CardSprite*>(node);
        return card != nullptr;
    });
    ASSERT_TRUE(card);
    // The toast has ended by now, but it isn't standalone and so its cards are still in the tree,
    // with the button put right under one of them.
    rig.advance(4);
    button->setPosition(card->toWorld({card->size().width / 2, card->size().height / 2}));
    engine::testing::tap(button);
    EXPECT_EQ(taps, 1);
}

TEST(ToastLayer, CardsOfAWaitingToastAreInvisible) {
    // Comparing pixels needs a rig that really draws, so this test doesn't use the fixture.
    ScreenRig rig(withToastLayer({.draws = true}));
    rig.advance(1);
    const engine::Pixels before = engine::testing::readPixels();
    const auto show = [&rig](float delay) {
        static_cast<ToastLayer&>(*rig.toastLayer())
            .showToastMessage("Pair,  kicker:", 2, delay, EToastStyle::NOTICE, true, {1});
        rig.advance(1);
        return engine::testing::readPixels().data;
    };
    // One second into a delay of five, the picture must be the same as without a toast. Without a
    // delay, it must differ.
    EXPECT_EQ(show(5), before.data);
    EXPECT_NE(show(0), before.data);
}

TEST_F(ToastLayerTest, ATextFromAnotherThreadSurvivesASceneChange) {
    // join only waits until the call has returned. The scene changes right afterwards, so the text
    // has to reach the new layer and not the old one.
    std::thread([] { SignalManager::showToast("Downloaded"); }).join();
    // Holds the old layer, so that its texts can still be read after the scene change.
    const engine::RefPtr<ZvLayer> old = rig.toastLayer();
    rig.changeScene();
    EXPECT_EQ(texts(), Texts{"Downloaded"});
    EXPECT_EQ(ScreenRig::textsOn(old), Texts{});
}

TEST_F(ToastLayerTest, AnnouncesPurchasedChips) {
    const auto change = [](int currency, int64_t before, int64_t after, ECurrencySource source) {
        SignalManager::currencyBalanceChangedSignal(ECurrency{currency}, before, after, 1, 1, source, 0);
    };
    // Only the gain counts: 11 - 10 = 1 gives the singular "CHIP". The third change is in another
    // currency and the fourth isn't a purchase, so neither is announced.
    change(0, 10, 11, ECurrencySource::RAGULAR_INAPP);
    change(0, 0, 5000, ECurrencySource::SALE_INAPP);
    change(2, 0, 5000, ECurrencySource::SALE_INAPP);
    change(0, 0, 5000, ECurrencySource::UNKOWN);
    EXPECT_EQ(rig.toasts(), (Texts{"1 CHIP ADDED", "5,000 CHIPS ADDED"}));

    // A direct call shows the gain even though its source isn't a purchase.
    layer().showCurrencyGain(ECurrency{0}, 25, ECurrencySource::UNKOWN);
    layer().showCurrencyGain(ECurrency{1}, 25, ECurrencySource::UNKOWN);
    EXPECT_EQ(texts().back(), "+ 25 XP");
}

TEST_F(ToastLayerTest, EveryTapMakesARipple) {
    const size_t before = layer().children().size();
    // The ripple is one more child of the layer, and it must remove itself within half a second.
    engine::testing::press(0, {200, 200});
    engine::testing::lift(0, {200, 200});
    EXPECT_EQ(layer().children().size(), before + 1);
    rig.advance(0.5);
    EXPECT_EQ(layer().children().size(), before);
}

} // namespace
