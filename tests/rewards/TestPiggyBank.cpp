/*
 * Checks how the piggy bank fills, when it reminds the player, and how a purchase pays it out.
 * Game events and purchases are sent as signals; the tests then read the saved amount, the level,
 * the waiting animations or the player's chips. `install` supplies the limits and factors, so it
 * runs before the bank is used. The bank and its helper are shared instances, so the order of the
 * steps within a test matters: a changed amount, level or configuration stays in force for the
 * next step.
 */
#include "Classes/rewards/PiggyBankDataManager.h"
#include "Classes/rewards/PiggyBankUIHelper.h"
#include "Classes/shell/LoadingTables.h"
#include "Classes/store/InAppItemV2.h"
#include "Classes/store/InAppItemsManagerV2.h"
#include "app_core/events/FutureEventsManager.h"
#include "app_core/events/SignalManager.h"
#include "tests/EarlierRun.h"
#include "tests/lobby/LobbyRig.h"
#include "tests/rewards/PlacedConfig.h"

namespace {

PiggyBankDataManager& bank() {
    return PiggyBankDataManager::getInstance();
}

// The limits, free amounts and upper limits for a single addition depend on the edition, while the
// factors are the same for all editions.
void install(int edition) {
    const LoadingTables::PiggyBank table = LoadingTables::piggyBank(edition);
    bank().intializeData(table.storageLimits, LoadingTables::piggyBankFactors(), table.oneTimeAdditions,
                         table.deltaUpperLimits);
}

size_t waitingAnimations() {
    return FutureEventsManager::getInstance().getFutureEventsByType(101).size();
}

// Adds a pack of 1,000,000 chips and 25 XP, which is sold for the piggy bank at all levels.
void sellPack() {
    // The pack's own 1,000,000 chips are the amount with which the popup compares the bank's
    // content.
    auto pack = std::make_unique<InAppItemV2>("piggy", "$1.99", 1'000'000, true, EInAppType::PIGGY_BANK);
    pack->addExtraReward(
        std::make_shared<GenericPrize>(GenericPrize::EType::CURRENCY, static_cast<int32_t>(ECurrency::XP), 25));
    InAppItemsManagerV2::getInstance().addInAppItem(std::move(pack));
}

} // namespace

TEST(PiggyBank, SavesAFractionOfWinsLossesAndBuyIns) {
    engine::testing::startTest();
    install(6);
    struct Row {
        int64_t saved;
        std::function<void()> event;
        int64_t then;
    };
    // Returns a function instead of sending the signal at once, because the row's starting amount
    // has to be set first.
    const auto win = [](EGameId game, int64_t chips) { return [=] { SignalManager::onPotWin(game, chips); }; };
    // A poker win of 100,000 adds 512,650, and so do a poker loss and a Sit'n'Go buy-in of that
    // size. A win ten times as large adds only 3,235,612, so the addition doesn't grow in
    // proportion. In the third row the bank stops at its limit of 13,925,130. The rows with an
    // unchanged 150,000 are events that save nothing for their game.
    const Row rows[] = {
        {150'000, win(EGameId::POKER, 100'000), 662'650},
        {150'000, win(EGameId::POKER, 1'000'000), 3'385'612},
        {13'900'000, win(EGameId::TEENPATTI, 1'000'000), 13'925'130},
        {150'000, win(EGameId::SITNGO, 100'000), 150'000},
        {150'000, [] { SignalManager::onPotLose(EGameId::POKER, 100'000); }, 662'650},
        {150'000, [] { SignalManager::onPotLose(EGameId::TEENPATTI, 100'000); }, 150'000},
        {150'000, [] { SignalManager::onBuyIn(EGameId::SITNGO, 100'000); }, 662'650},
        {150'000, [] { SignalManager::onBuyIn(EGameId::POKER, 100'000); }, 150'000},
    };
    EXPECT_EQ(bank().getSavedAmountInPiggyBank(), 150'000) << "the initial amount of a new player";
    for (size_t i = 0; i < std::size(rows); ++i) {
        bank().setSavedAmountInPiggyBank(rows[i].saved);
        rows[i].event();
        EXPECT_EQ(bank().getSavedAmountInPiggyBank(), rows[i].then) << "row " << i;
    }
    // Five of the rows raised the amount, yet only one animation may wait.
    EXPECT_EQ(waitingAnimations(), 1) << "the lobby must play a single animation for all";
}

TEST(PiggyBank, EveryLevelCanBeFilled) {
    engine::testing::startTest();
    for (const int edition : {6, 9}) {
        install(edition);
        for (int level = 0; level < 6; ++level) {
            bank().setPiggyBankLevel(level);
            // Starts each level with its free amount, as a player would after breaking the bank
            // before it.
            bank().setSavedAmountInPiggyBank(bank().getOneTimeFreeAmountInPiggyBankForCurrentLevel());
            // The bound of 100 wins makes the test fail, instead of running forever, if a level
            // can't be filled.
            for (int won = 0; won < 100 && !bank().isPiggyBankFull(); ++won)
                SignalManager::onPotWin(EGameId::POKER, 12'345'678);
            EXPECT_TRUE(bank().isPiggyBankFull()) << "level " << level << " of edition " << edition;
            EXPECT_EQ(bank().getSavedAmountInPiggyBank(), bank().getMaxStorageForCurrentPiggyLevel());
            // Removes the animations of the wins so far. A win with a full bank must then neither
            // raise the amount nor queue a new animation.
            FutureEventsManager::getInstance().clearAllFutureEventsByType(101);
            SignalManager::onPotWin(EGameId::POKER, 12'345'678);
            EXPECT_EQ(bank().getSavedAmountInPiggyBank(), bank().getMaxStorageForCurrentPiggyLevel());
            EXPECT_EQ(waitingAnimations(), 0);
        }
    }
}

TEST(PiggyBank, IgnoresInvalidConfigurations) {
    engine::testing::startTest();
    install(6);
    // The configuration, and the resulting limit of the first level.
    const std::pair<const char*, int64_t> rows[] = {
        {R"({"piggyBankStorageLimitsForEachLevel": [5]})", 13'925'130},
        {R"({"piggyBankStorageLimitsForEachLevel": [5], "deltaUpperLimits": [1, 2.5]})", 13'925'130},
        {"no json", 13'925'130},
        {R"({"piggyBankStorageLimitsForEachLevel": [1.5, 700], "deltaUpperLimits": [1]})", 700},
        {R"({"deltaUpperLimits": []})", 0},
    };
    // The rows build on each other. The first three leave the installed limit in force: one has no
    // upper limits, one has two of them for a single level, and one can't be parsed. In the
    // fourth, 1.5 is passed over, so 700 becomes the first limit and matches the single upper
    // limit. The last row leaves no level at all, which gives a limit of 0.
    for (const auto& [text, holds] : rows) {
        placeConfig(ECDNConfigType::PIGGY_BANK_CONFIG, text);
        EXPECT_EQ(bank().getMaxStorageForCurrentPiggyLevel(), holds) << text;
    }
    // With a limit of 0, any saved amount would reach it, but a bank without levels must not count
    // as full. The win also has to be handled without a level to look up.
    SignalManager::onPotWin(EGameId::POKER, 100'000);
    EXPECT_FALSE(bank().isPiggyBankFull());
}

TEST(PiggyBank, AcceptsWholeNumbersAsFactors) {
    engine::testing::startTest();
    install(6);
    // The text in the first list is skipped, so 2 is the factor for poker: a win of 1,000 saves
    // 2,000. For blackjack the first factor is 0.5, which adds 500 and gives 2,500. Both limits
    // are 9,000, high enough not to cut these amounts.
    placeConfig(ECDNConfigType::PIGGY_BANK_CONFIG,
                R"({"piggyBankStorageLimitsForEachLevel": [9000], "deltaUpperLimits": [9000],
                    "contributionFactorMap": {"POKER_POT_WIN": ["no number", 2], "BLACKJACK_HAND": [0.5, 3]}})");
    bank().setSavedAmountInPiggyBank(0);
    SignalManager::onPotWin(EGameId::POKER, 1000);
    EXPECT_EQ(bank().getSavedAmountInPiggyBank(), 2000);
    SignalManager::onPotWin(EGameId::BLACKJACK, 1000);
    EXPECT_EQ(bank().getSavedAmountInPiggyBank(), 2500);
}

TEST(PiggyBank, RemindsOfABankThatIsNearlyFull) {
    engine::testing::startTest();
    install(6);
    sellPack();
    // The limit is 13,925,130. The first amount is exactly 60% of it and brings no reminder; the
    // second is the smallest whole number that reaches 61%. A full bank has a text of its own.
    const std::pair<int64_t, const char*> rows[] = {{8'355'078, ""},
                                                    {8'494'330, "Your PiggyBank is 61% full, play and fill it"},
                                                    {13'925'130, "Your Piggy Bank is full, break it and fill again."}};
    for (const auto& [saved, text] : rows) {
        bank().setSavedAmountInPiggyBank(saved);
        EXPECT_EQ(PiggyBankUIHelper::getInstance().getPiggyBankRelatedLocalNotification(), text);
    }
}

TEST(PiggyBank, ShowsItsChipsAndPaysThemOnce) {
    LobbyRig game({1040, 608});
    install(6);
    sellPack();
    PiggyBankUIHelper::getInstance();
    game.enter();
    bank().setSavedAmountInPiggyBank(800'000);
    PiggyBankUIHelper::getInstance().showPiggyBankPopup();
    game.advance(0.5);
    EXPECT_FALSE(game.shows("percentage_text")) << "the bank has no more than the pack brings anyway";
    game.tap("close_button");
    game.advance(0.5);

    // The percentage is what the bank holds beyond the pack's chips: (3,000,000 - 1,000,000) /
    // 1,000,000 = 200%. With 800,000 there was nothing to gain, so the text was hidden.
    bank().setSavedAmountInPiggyBank(3'000'000);
    PiggyBankUIHelper::getInstance().showPiggyBankPopup();
    game.advance(0.5);
    EXPECT_EQ(game.text("chips_amount"), "3,000,000");
    EXPECT_EQ(game.text("percentage_text"), "200%");
    EXPECT_EQ(game.text("xp_amount"), "25");
    EXPECT_EQ(game.text("right_button"), "$1.99");
    game.savePicture("piggy_bank");
    game.tap("left_button");
    game.advance(0.5);
    game.savePicture("piggy_bank_info");
    game.tap("center_button");
    game.advance(0.5);

    const int64_t before = LobbyRig::chips();
    // A purchase of some other item comes first and must not break the bank. Only "piggy" raises
    // the level, and by one.
    SignalManager::onPurchaseSuccess("another");
    SignalManager::onPurchaseSuccess("piggy");
    game.advance(1);
    EXPECT_EQ(bank().getPiggyBankLevel(), 1);
    // The chips are not in the balance yet, and the popup still shows the old 3,000,000 although
    // the bank has moved on to its next level.
    EXPECT_EQ(LobbyRig::chips(), before);
    EXPECT_EQ(game.text("chips_amount"), "3,000,000");
    game.savePicture("piggy_bank_broken");
    game.tap("center_button");
    game.advance(1);
    EXPECT_EQ(game.popups(), 0) << "the popup must close when the chips are collected";
    // Entering the lobby again must not pay a second time. The player gets the 3,000,000 of the
    // bank, without the pack's 1,000,000 on top.
    game.enter();
    EXPECT_EQ(LobbyRig::chips(), before + 3'000'000);
}

// The player bought the pack on another phone, where the piggy bank had a higher level.
TEST(PiggyBank, IsUnchangedByAPackOfAnotherLevel) {
    LobbyRig game;
    install(6);
    sellPack();
    InAppItemsManagerV2::getInstance().addInAppItem(
        std::make_unique<InAppItemV2>("piggy of level 2", "$4.99", 5'000'000, true, EInAppType::PIGGY_BANK));
    // The result isn't used. The call makes sure that the helper exists before the purchase is
    // reported.
    PiggyBankUIHelper::getInstance();
    bank().setSavedAmountInPiggyBank(800'000);
    const int64_t before = LobbyRig::chips();
    SignalManager::onPurchaseSuccess("piggy of level 2");
    game.enter();
    // Here the pack's own 5,000,000 are paid, since the bank on this phone is not the one that was
    // sold. Its level and its 800,000 stay as they were.
    EXPECT_EQ(LobbyRig::chips(), before + 5'000'000);
    EXPECT_EQ(bank().getPiggyBankLevel(), 0);
    EXPECT_EQ(bank().getSavedAmountInPiggyBank(), 800'000);
}

// At a table, the payment must not open a popup, since that could cover the player's turn.
TEST(PiggyBank, PaysInTheLobbyIfBoughtElsewhere) {
    LobbyRig game;
    install(6);
    sellPack();
    PiggyBankUIHelper::getInstance();
    // The rig starts in the loading scene, so only the second round has to open another one.
    for (const int scene : {SceneEnum::LOADING, SceneEnum::IN_GAME}) {
        if (scene == SceneEnum::IN_GAME) {
            SceneManager::getInst()->setCurrentGameId(EGameId::POKER);
            GameRig::open(scene);
        }
        ASSERT_EQ(GameRig::scene(), scene);
        // Calculated anew in each round, because the first purchase changes both the chips and the
        // bank. What is due is the bank's content, not the pack's 1,000,000.
        const int64_t after = LobbyRig::chips() + bank().getSavedAmountInPiggyBank();
        SignalManager::onPurchaseSuccess("piggy");
        EXPECT_EQ(game.popups(), 0);
        // The first visit to the lobby brings the chips, and the second must not bring them again.
        for (int visits = 0; visits < 2; ++visits) {
            game.enter();
            EXPECT_EQ(LobbyRig::chips(), after);
        }
    }
}
