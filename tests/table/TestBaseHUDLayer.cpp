#include "app_core/events/SignalManager.h"
#include "app_core/settings/AppSettings.h"
#include "engine/widgets/Button.h"
#include "tests/table/TableRig.h"

namespace {

// A HUD layer with the usual chat buttons.
class ChattyHUDLayer : public SampleHUDLayer {
public:
    static engine::RefPtr<ChattyHUDLayer> create() { return engine::makeAndInit<ChattyHUDLayer>(); }
    bool init() override {
        if (!SampleHUDLayer::init())
            return false;
        initSignalConnections();
        addChatShortCuts(4, 70);
        return true;
    }
    void checkAndShowBuyIn() override { ++buyIns; }
    void onBankruptcyNotice() override { BaseHUDLayer::onBankruptcyNotice(); }
    void talk() { offerPhrases({"Lucky!", "Nice Hand!", "Well Played!", "I got lucky!"}); }
    const std::vector<engine::Button*>& buttons() const { return chatShortcutButtons; }
    engine::Button* like() const { return likeButton; }
    void setLikeTargets(const std::vector<std::shared_ptr<ClientInfo>>& players) { likeTargets = players; }

    int buyIns = 0;
};

ChattyHUDLayer& hud() {
    return *static_cast<ChattyHUDLayer*>(SceneManager::getInst()->getGameHUDLayer());
}

} // namespace

TEST(BaseHUDLayer, PhraseButtonsSendTheirTextAndDisappear) {
    // In German, two of the phrases have the same text.
    TableRig rig({.language = ELanguage::GERMAN});
    rig.use<SampleCardLayer, ChattyHUDLayer, PokerGameManager>(EGameId::POKER);
    rig.join();
    rig.show(TableRig::state(2));
    const float width = rig.size().width;
    for (size_t i = 0; i < 4; ++i)
        EXPECT_EQ(hud().buttons()[i]->position(), (engine::Vec2{width + 87, 70 + 56 * static_cast<float>(i)}));
    EXPECT_EQ(hud().like()->position(), (engine::Vec2{width + 87, 70}));

    hud().setLikeTargets(TableRig::clients(2).getClients());
    hud().talk();
    hud().slideInLikeButton();
    rig.advance(2.6);
    EXPECT_LT(hud().buttons()[0]->position().x, width + 60);
    EXPECT_EQ(hud().buttons()[1]->position().x, width + 87) << "the buttons must appear one after the other";
    AppSettings::getInstance().setIsChatOn(false);
    rig.server.forget();
    // This button has only just appeared, so the tap was meant for the one that was there before. It must send nothing.
    rig.advance(0.6);
    engine::testing::tap(hud().buttons()[0]);
    rig.advance(1.7);
    EXPECT_EQ(hud().buttons()[3]->position().x, width - 56);
    EXPECT_EQ(hud().like()->position().x, width - 195) << "the like button must be next to the phrases";

    // Tap each button twice, as impatient players do.
    for (engine::Button* button : {hud().buttons()[0], hud().buttons()[0], hud().like(), hud().like()})
        engine::testing::tap(button);
    rig.table()->sendBuyInMessage(1);
    ASSERT_TRUE(rig.waitFor([&] {
        const auto types = rig.server.receivedTypes();
        return !types.empty() && types.back() == 17;
    }));
    EXPECT_EQ(rig.server.receivedTypes(), (std::vector{24, 32, 17}));
    EXPECT_EQ(rig.server.received()[0]->as<FBSChatMessage>().text()->str(), "Lucky!")
        << "must be sent in English, even if chat is off";
    EXPECT_EQ(rig.server.received()[1]->as<FBSLikeGameMessage>().likedSids()->size(), 2U);
    EXPECT_EQ(PlayerAtScreen::textsOn(rig.toastLayer()), std::vector<std::string>{"Das hast du ausgeschaltet"});
    rig.advance(0.5);
    EXPECT_EQ(hud().buttons()[3]->position().x, width + 87);
}

TEST(BaseHUDLayer, HandlesPurchasedChipsAndBankruptcy) {
    TableRig rig;
    rig.use<SampleCardLayer, ChattyHUDLayer, PokerGameManager>(EGameId::POKER);
    rig.sitDown(2, TableRig::state(2));
    const auto buy = [](ECurrency currency, ECurrencySource source) {
        SignalManager::currencyBalanceChangedSignal(currency, 0, 100, 0, 0, source, 0);
    };
    buy(ECurrency::GEMS, ECurrencySource::RAGULAR_INAPP);
    buy(ECurrency::COIN, ECurrencySource::POKER_POT_WIN);
    EXPECT_EQ(hud().buyIns, 0);
    buy(ECurrency::COIN, ECurrencySource::RAGULAR_INAPP);
    buy(ECurrency::COIN, ECurrencySource::SALE_INAPP);
    EXPECT_EQ(hud().buyIns, 2);

    hud().onBankruptcyNotice();
    rig.advance(0.5);
    EXPECT_EQ(rig.text("title_label"), "Insufficient Chips");
    rig.tap("center_button");
    EXPECT_EQ(rig.scenes().getCurrentScene(), SceneEnum::MAIN_MENU);
}
