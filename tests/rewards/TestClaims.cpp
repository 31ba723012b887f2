/*
 * Checks that chips owed to a player are credited exactly once even if the app dies on the way.
 * One run offers a reward and ends before or during its payment; a later run over the same
 * writable directory must then reach the full amount and keep it on a second visit to the lobby.
 * The last test follows a player with an empty wallet until a wheel spin brings chips.
 */
#include "Classes/rewards/DailyBonusData.h"
#include "Classes/rewards/EntryBonusConfigManager.h"
#include "Classes/rewards/EntryBonusManagerV2.h"
#include "Classes/rewards/FestiveBonusManager.h"
#include "Classes/rewards/GameSpecificInboxTileActionHandler.h"
#include "Classes/rewards/InboxFeatureDataManager.h"
#include "Classes/rewards/InboxFeatureUIHelper.h"
#include "Classes/rewards/PiggyBankDataManager.h"
#include "Classes/rewards/PiggyBankUIHelper.h"
#include "Classes/rewards/SecretGiftData.h"
#include "Classes/rewards/SecretGiftPopupV2.h"
#include "Classes/rewards/SpinWheelPopup.h"
#include "Classes/rewards/SpinWheelPopupV3.h"
#include "Classes/rewards/unused/SpinWheelPopupV2.h"
#include "Classes/shell/LoadingTables.h"
#include "Classes/store/InAppItemV2.h"
#include "Classes/store/InAppItemsManagerV2.h"
#include "app_core/events/FutureEventHelper.h"
#include "app_core/events/SignalManager.h"
#include "app_core/wallet/DbCurrencyLevel.h"
#include "tests/EarlierRun.h"
#include "tests/rewards/PlacedConfig.h"
#include "tests/rewards/WheelTest.h"
#include "zvui/GenericTwoButtonPopupV2.h"

namespace {

constexpr int64_t today = 1'700'000'000;

void answerRegistration() {
    SignalManager::onUserCreateOnServer(7, 7, true);
}

// Uses up the daily bonus so that it doesn't get in the way of the reward under test. The offers
// below skip it in the second run, which relies on what the shared directory remembers.
void takeDailyBonus() {
    DailyBonusData::getIns().afterGivingDailyBonus();
}

// The daily bonus is itself the reward here, so it must not be used up in either run and the flag
// is ignored.
void offerDailyBonus(LobbyRig& game, bool) {
    game.enter();
    game.advance(3);
}

void offerEntryBonus(LobbyRig& game, bool firstRun) {
    if (firstRun)
        takeDailyBonus();
    for (const auto& day : LoadingTables::entryBonus(6))
        EntryBonusConfigManager::getInstance().addBonusSpec(day);
    EntryBonusManagerV2::getInstance().enabled = true;
    answerRegistration();
    game.enter();
    game.advance(8);
}

void offerFestiveBonus(LobbyRig& game, bool firstRun) {
    if (firstRun)
        takeDailyBonus();
    AppConfig& config = AppConfig::Ins();
    config.festive_bonus_enabled = true;
    config.festive_bonus_chip_amount = 300;
    config.festive_bonus_time_start_secs = today - 1000;
    config.festive_bonus_time_end_secs = today + 1000;
    // The manager can't hear a signal sent before it exists, so it is created ahead of the two
    // calls below.
    FestiveBonusManager::getInstance();
    answerRegistration();
    SignalManager::onConfigUpdateFromServer();
    game.enter();
    game.advance(20);
}

void offerInboxGift(LobbyRig& game, bool firstRun) {
    if (firstRun)
        takeDailyBonus();
    GameSpecificInboxTileActionHandler::createInstance();
    InboxFeatureDataManager::getInstance();
    game.enter();
    // A bound of -1 sets no limit: as a real time, an endTime of -1 would be long past.
    placeConfig(ECDNConfigType::INBOX_CONFIG, R"({"isActive": true, "startTime": -1, "endTime": -1,
        "minAppVersion": -1, "maxAppVersion": -1, "minCurrency0": -1, "maxCurrency0": -1, "minCurrency1": -1,
        "maxCurrency1": -1, "minCurrency2": -1, "maxCurrency2": -1, "strConfigMap": {}, "numberConfigMap": {},
        "floatConfigMap": {}, "boolConfigMap": {}, "numberConfigList1": [], "numberConfigList2": [],
        "inbox_tile_specs": [{"uniqueID": "gift", "tileType": 10, "title": "Gift", "message": "M",
        "buttonText": "Collect", "rewards": [{"type": 0, "prizeID": 0, "amount": 500}]}]})");
    InboxFeatureUIHelper::getInstance().showMainPopup();
    game.advance(1);
}

// Enters the lobby, and in the first run buys a piggy bank, which opens a popup. If the app is killed before the popup
// has paid the chips, the lobby pays them in the next run.
void offerPiggyBank(LobbyRig& game, bool firstRun) {
    PiggyBankDataManager::getInstance().intializeData({5000}, {}, {700}, {100});
    InAppItemsManagerV2::getInstance().addInAppItem(
        std::make_unique<InAppItemV2>("piggy", "$1", 100, true, EInAppType::PIGGY_BANK));
    PiggyBankUIHelper::getInstance();
    if (firstRun)
        takeDailyBonus();
    // In the second run this call can already pay the chips, which is why the test reads the
    // balance before it calls the offer.
    game.enter();
    if (firstRun)
        SignalManager::onPurchaseSuccess("piggy");
    game.advance(1);
}

// Plays a wheel up to a chosen moment. The player gets exactly one gem, so a later balance of zero
// proves that the spin was paid for. After 1 second the wheel still turns; after 8 or 9 it shows
// its win.
template <typename Wheel = SpinWheelPopupV3>
void spin(LobbyRig& game, uint32_t drawn, double seconds) {
    setGems(1);
    Wheel::show();
    game.advance(0.6);
    engine::testing::nextRandom({slice(drawn)});
    game.tap("button_spin");
    game.advance(seconds);
}

void openGift(LobbyRig& game) {
    // Must be the seed that the test uses before it reads the tile amounts, or the second card
    // would hold another amount than expected.
    engine::seedRandom(7);
    SecretGiftPopupV2::show();
    game.advance(4);
}

// If firstRun is false, the offer leaves out the steps whose effect must come from storage, such
// as the purchase of the piggy bank.
struct Claim {
    const char* name;
    void (*offer)(LobbyRig& game, bool firstRun);
    const char* button;
    int64_t chips;
};

constexpr Claim claims[] = {
    {"daily bonus", offerDailyBonus, "claim_button", 10'000},
    {"entry bonus", offerEntryBonus, "center_button", 250'000},
    {"festive bonus", offerFestiveBonus, "center_button", 300},
    {"inbox gift", offerInboxGift, "tile_action_button", 500},
    {"piggy bank", offerPiggyBank, "center_button", 700},
};

} // namespace

TEST(Claims, ArePaidOnceIfTheAppIsKilled) {
    for (const Claim& claim : claims) {
        SCOPED_TRACE(claim.name);
        engine::testing::startTest();
        const std::string directory = engine::files::writablePath();
        // The app is killed while the chips are being paid.
        inEarlierRun([&] {
            LobbyRig game({600, 270}, directory);
            GameRig::setServerTime(today);
            claim.offer(game, true);
            // Connected after the offer, so that a balance change on the way to the popup doesn't
            // end the run too early. _exit skips destructors and exit handlers, as a kill does. It
            // ends the whole process, so the lambda must run in one of its own.
            const ScopedConnection kill = SignalManager::currencyBalanceChangedSignal.connect(
                [](ECurrency, int64_t, int64_t, int, int, ECurrencySource, int64_t) { _exit(0); });
            game.tap(claim.button);
            game.advance(1);
            ADD_FAILURE() << "nothing was credited";
        });
        inEarlierRun([&] {
            LobbyRig game({600, 270}, directory);
            GameRig::setServerTime(today);
            // Read before the offer because entering the lobby can already pay. An inbox gift must
            // lead to before + 500 in the first visit and leave it there in the second.
            const int64_t before = LobbyRig::chips();
            for (int visits = 0; visits < 2; ++visits) {
                claim.offer(game, false);
                // The button can be missing if the lobby has paid by itself or the first visit has
                // used up the reward.
                if (game.shows(claim.button))
                    game.tap(claim.button);
                game.advance(1);
                EXPECT_EQ(LobbyRig::chips(), before + claim.chips) << "visit " << visits;
            }
        });
    }
}

// The lobby pays the chips for a new level automatically.
TEST(Claims, ChipsOfANewLevelArePaidOnceIfTheAppIsKilled) {
    engine::testing::startTest();
    const std::string directory = engine::files::writablePath();
    const auto visit = [](LobbyRig& game) {
        takeDailyBonus();
        game.enter();
        game.advance(10);
    };
    inEarlierRun([&] {
        LobbyRig game({600, 270}, directory);
        GameRig::setServerTime(today);
        // Set before the handler is connected, as this changes the balance itself.
        LobbyRig::setChips(500);
        // Rising from level 1 to 5 earns the rewards of levels 2, 3, 4 and 5. The run dies at the
        // first credit, and the restarted app must still pay all four.
        FutureEventHelper::getInstance().createRewardForCurrencyLevelUp(ECurrency::XP, 1, 5);
        const ScopedConnection kill = SignalManager::currencyBalanceChangedSignal.connect(
            [](ECurrency, int64_t, int64_t, int, int, ECurrencySource, int64_t) { _exit(0); });
        visit(game);
        ADD_FAILURE() << "nothing was credited";
    });
    LobbyRig game({600, 270}, directory);
    GameRig::setServerTime(today);
    int64_t chips = 500;
    for (int level = 2; level <= 5; ++level)
        chips += DbCurrencyLevel::getLevelByLevelId(ECurrency::XP, level)->rewardAmount1;
    for (int visits = 0; visits < 2; ++visits) {
        visit(game);
        EXPECT_EQ(LobbyRig::chips(), chips) << "visit " << visits;
    }
}

// Spins and gifts that were paid for or granted, but not collected, are paid when the player enters the lobby.
TEST(Claims, SpinsAndGiftsArePaidAfterTheAppWasKilled) {
    struct Case {
        const char* name;
        void (*play)(LobbyRig& game);
        int64_t chips;
    };
    engine::testing::startTest();
    engine::seedRandom(7);
    const int64_t secondCard = SecretGiftData::getTileAmounts()[1];
    // A wheel that is cut off while turning must pay the slice that was drawn, so the result has
    // to be stored before the wheel stops. Closed cards pay 5'000 although none was picked.
    const Case cases[] = {
        {"a turning wheel", [](LobbyRig& game) { spin(game, 7, 1); }, 45'000},
        {"a jackpot", [](LobbyRig& game) { spin(game, 0, 9); }, 100'000},
        {"the first wheel, turning", [](LobbyRig& game) { spin<SpinWheelPopup>(game, 9, 1); }, 100'000},
        {"its win", [](LobbyRig& game) { spin<SpinWheelPopup>(game, 4, 8); }, 75'000},
        {"the earlier wheel, turning", [](LobbyRig& game) { spin<SpinWheelPopupV2>(game, 1, 1); }, 25'000},
        {"closed cards", openGift, 5'000},
        {"a picked card",
         [](LobbyRig& game) {
             openGift(game);
             // The card is touched at its own origin. The short wait ends the run before the pick
             // is credited, which the check for 700 chips needs.
             const engine::Vec2 card = game.node("layer_secretgift_card1")->toWorld({0, 0});
             engine::testing::press(0, card);
             engine::testing::lift(0, card);
             game.advance(0.2);
         },
         secondCard},
    };
    for (const Case& c : cases) {
        SCOPED_TRACE(c.name);
        engine::testing::startTest();
        const std::string directory = engine::files::writablePath();
        inEarlierRun([&] {
            LobbyRig game({600, 270}, directory);
            GameRig::setServerTime(today);
            takeDailyBonus();
            game.enter();
            LobbyRig::setChips(700);
            c.play(game);
            EXPECT_EQ(LobbyRig::chips(), 700);
        });
        inEarlierRun([&] {
            LobbyRig game({600, 270}, directory);
            // For the turning wheel both visits must show 700 + 45'000 = 45'700: the first pays,
            // the second adds nothing.
            for (int visits = 0; visits < 2; ++visits) {
                game.enter();
                EXPECT_EQ(LobbyRig::chips(), 700 + c.chips);
            }
            // The gem stays spent: the player gets the win, not a refund as well.
            EXPECT_EQ(balance(ECurrency::GEMS), 0);
        });
    }
}

TEST(Rewards, APlayerWithoutChipsCanWinNewOnes) {
    GameRig game({600, 270});
    game.launch();
    GameRig::setUserId(42);
    GameRig::setServerTime(today);
    // Waits at most 60 steps of half a second, which is 30 seconds.
    for (int i = 0; i < 60 && GameRig::scene() == SceneEnum::LOADING; ++i)
        engine::testing::step(0.5);
    UserCurrencyManager& wallet = UserCurrencyManager::getInstance();
    for (const ECurrency currency : {ECurrency::COIN, ECurrency::GEMS})
        wallet.setUserBalance(currency, 0, ECurrencySource::UNKOWN);
    takeDailyBonus();
    // With the gift and the daily bonus used up, no chips should arrive before the wheel is
    // played. The zero balance after 20 seconds confirms it.
    SecretGiftData::setLastGiftIndex(30);
    SecretGiftData::onGiftGiven();
    GameRig::open(SceneEnum::MAIN_MENU);
    game.advance(20);
    EXPECT_EQ(wallet.getUserBalance(ECurrency::COIN), 0);

    // Two hours later the wheel can be spun although the player has no gems.
    engine::testing::moveClocks(2 * 3600);
    game.advance(3);
    game.tap("wheel_node/button");
    game.advance(1);
    game.tap("button_spin");
    game.advance(9);
    if (game.shows("text_reward"))
        game.tap("center_button");
    game.advance(1);
    // The draw isn't fixed in this test, so the check is a lower bound.
    EXPECT_GE(wallet.getUserBalance(ECurrency::COIN), 2'500);
}
