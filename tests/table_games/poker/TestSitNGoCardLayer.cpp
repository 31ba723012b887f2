/*
 * Checks how the player's client handles the money and the stored progress of a tournament: the
 * entry fee, the prize and the record of an unfinished game. The fixture prepares the wallet and a
 * tournament, and each test then shows states phase by phase, starting with filling or locked. The
 * fee is taken once the table is locked, and repeated states or messages must not take or pay
 * anything again.
 */
#include "Classes/ring_feature/SitNGoEventConfig.h"
#include "Classes/ring_feature/SitNGoEventDataManager.h"
#include "Classes/rooms/SitNGoConfigManager.h"
#include "Classes/table/TableLedger.h"
#include "Classes/table/TableToast.h"
#include "app_core/events/FutureEventsManager.h"
#include "app_core/events/SignalManager.h"
#include "app_core/ui_core/PopupManager.h"
#include "app_core/wallet/UserCurrencyManager.h"
#include "tests/table_games/poker/PokerRig.h"
#include "zvui/GenericTwoButtonPopupV2.h"

namespace {

using Lines = std::vector<std::string>;

constexpr int64_t me = PokerRig::me;

PokerMoment table(int32_t phase) {
    return {.phase = phase, .players = {{.id = me, .chips = 1'500}, {.id = PokerRig::ann, .chips = 1'500}}};
}

class SitNGoTable : public testing::Test {
protected:
    // Runs after the members below are ready, so the rig already exists. Tests that want no event
    // set the event type to 0 themselves.
    SitNGoTable() {
        auto tournaments = std::make_shared<SitNGoConfigManager>();
        tournaments->currentConfig = std::make_shared<SitNGoConfig>();
        tournaments->currentConfig->collectableID = 77;
        tournaments->currentConfig->eventType = 5;
        tournaments->parseJsonData(EGameId::SITNGO, "[]");
        tournaments->addConfig(EGameId::SITNGO, tournaments->currentConfig);
        SitNGoConfigManager::setInstance(tournaments);
        wallet.setUserBalance(ECurrency::COIN, 30'000, ECurrencySource::UNKOWN);
        // These 10,000 are part of the 30,000, not added to them, and become the entry fee.
        wallet.initializeInGameCurrency(ECurrency::COIN, 10'000);
    }
    static size_t unfinishedGames() { return FutureEventsManager::getInstance().getFutureEventsByType(230).size(); }
    // Each call moves the clock by a second, so two calls never look at the same moment.
    Lines toasts() {
        rig.advance(1);
        return rig.textsOn(PokerRig::scenes().getToastLayer());
    }

    PokerRig rig{EGameId::SITNGO};
    UserCurrencyManager& wallet = UserCurrencyManager::getInstance();
    // Must stand before the connection whose callback fills it, because members are destroyed in
    // reverse order.
    std::vector<int64_t> buyIns;
    ScopedConnection connection =
        SignalManager::onBuyIn.connect([this](EGameId, int64_t amount) { buyIns.push_back(amount); });
};

TEST_F(SitNGoTable, TakesTheEntryFeeAndPaysThePrizeOnce) {
    SitNGoConfigManager::getInstance()->currentConfig->eventType = 0;
    rig.show(table(PokerPhase::filling));
    EXPECT_EQ(wallet.getUserBalance(ECurrency::COIN), 30'000);
    // The locked state comes twice, but the fee is due once: 30,000 - 10,000 = 20,000, with a
    // single buy-in reported.
    for (const int32_t phase : {PokerPhase::locked, PokerPhase::locked, PokerPhase::betweenHands, PokerPhase::betting})
        rig.show(table(phase));
    EXPECT_EQ(wallet.getUserBalance(ECurrency::COIN), 20'000);
    EXPECT_EQ(wallet.getInGameCurrency(ECurrency::COIN), 0);
    EXPECT_EQ(buyIns, std::vector<int64_t>{10'000});
    EXPECT_EQ(toasts(), Lines{"10K chips go into the prize pool"});
    EXPECT_EQ(unfinishedGames(), 0U) << "without an event";

    flatbuffers::FlatBufferBuilder place;
    place.Finish(CreateFBSRoomRank(place, 501, me, 1, 45'000, 0));
    rig.server.send(MsgType::vadRoomRank, place);
    // The same prize arrives twice and must be paid once: 20,000 + 45,000 = 65,000, not 110,000.
    rig.server.send(MsgType::vadRoomRank, place);
    rig.show(table(PokerPhase::result));
    rig.show(table(PokerPhase::betweenHands));
    EXPECT_EQ(wallet.getUserBalance(ECurrency::COIN), 65'000);
    EXPECT_EQ(rig.text("rank_label"), "1st");
    EXPECT_EQ(rig.text("chip_label"), "45,000");
}

// The usual strip at the upper edge is transparent, so that its text would mix with the popup's title.
TEST_F(SitNGoTable, ReportsTheEntryFeeLegiblyAboveAPopup) {
    SitNGoConfigManager::getInstance()->currentConfig->eventType = 0;
    rig.show(table(PokerPhase::filling));
    zvui::GenericTwoButtonPopupV2::show({.title = "Profile"});
    rig.show(table(PokerPhase::locked));
    EXPECT_EQ(toasts(), Lines{"10K chips go into the prize pool"});
    // Holds the node itself, because its opacity is read again after the popup has closed, when
    // the layer may no longer list it.
    const engine::RefPtr<engine::Node> fee = PokerRig::scenes().getToastLayer()->children().back();
    EXPECT_LT(fee->size().width, rig.size().width);
    showTableToast("The next hand begins", 3, 0, EToastStyle::MID_TOP_BAR);
    EXPECT_EQ(toasts(), Lines{"10K chips go into the prize pool"}) << "the other message is hidden below the popup";
    rig.topPopup()->close(false);
    rig.advance(0.5);
    EXPECT_EQ(fee->opacity(), 0) << "the other message is visible now, and covers it";
}

TEST_F(SitNGoTable, StoresTheUnfinishedGameOfAStreak) {
    const auto event = std::make_shared<SitNGoEventConfig>();
    SitNGoEventDataManager::getInstance().eventConfig = event;
    rig.show(table(PokerPhase::locked));
    // Other texts, such as the one about the fee, may stand before the warning, so only the last
    // is compared.
    EXPECT_EQ(toasts().back(), "Your streak progress will be reset if you exit the game before completing it!");
    rig.show(table(PokerPhase::betweenHands));
    // Stops the test if nothing was stored, because front() needs an entry.
    ASSERT_EQ(unfinishedGames(), 1U);
    const auto stored = FutureEventsManager::getInstance().getFutureEventsByType(230).front();
    EXPECT_EQ(stored->getIntegerFromMap("collectableId", 0), 77);
    EXPECT_EQ(stored->expiryTime, event->getEndTime());

    // If the server ends the game, the player keeps their streak.
    rig.table()->ledger().takeBackStake();
    EXPECT_EQ(unfinishedGames(), 0U);
    // This is the phase that stored the game above. Once the stake has been taken back, it must
    // not do so again.
    rig.show(table(PokerPhase::betweenHands));
    EXPECT_EQ(unfinishedGames(), 0U) << "a state that had arrived before is shown later";
}

} // namespace
