/*
 * Opens the bonus popups in a running lobby and taps them as a player would: daily bonus, entry
 * bonus, festive bonus and secret gift. The server's time, the stored preferences and the signals
 * influence what the lobby offers, so the tests set them and then advance the game until the popup
 * is there. Several tests change the time while a popup is open or tap more than once, because a
 * popup must pay what it offered, and only once.
 */
#include "Classes/rewards/DailyBonusData.h"
#include "Classes/rewards/DailyBonusPopup.h"
#include "Classes/rewards/EntryBonusConfigManager.h"
#include "Classes/rewards/EntryBonusManagerV2.h"
#include "Classes/rewards/FestiveBonusManager.h"
#include "Classes/rewards/SecretGiftData.h"
#include "Classes/rewards/SecretGiftPopupV2.h"
#include "Classes/shell/LoadingTables.h"
#include "app_core/events/SignalManager.h"
#include "app_core/settings/SessionVariables.h"
#include "tests/lobby/LobbyRig.h"
#include "zvui/GenericTwoButtonPopupV2.h"

namespace {

constexpr int64_t today = 1'700'000'000;

// Returns a letter for each visible day: "c" if it's collected, "T" if it can be collected now, "N" for the next one
// and "L" for a locked one.
std::string calendar(const LobbyRig& game) {
    std::string marks;
    for (int day = 1; day <= 4; ++day) {
        const std::string name = "day" + std::to_string(day);
        // The first visible mark decides, so the order matters if a day shows more than one. A day
        // without any of them gives a question mark, which makes the comparison fail.
        marks += game.shows(name + "_particle")    ? 'T'
                 : game.shows(name + "_next_mark") ? 'N'
                 : game.shows(name + "_lock")      ? 'L'
                 : game.shows(name + "_tile_grey") ? 'c'
                                                   : '?';
    }
    return marks;
}

} // namespace

TEST(DailyBonusPopup, ShowsTheStreak) {
    LobbyRig game({1040, 608});
    game.enter();
    DailyBonusPopup::show();
    game.advance(0.5);
    EXPECT_EQ(game.text("bottom_lbl"), "Please connect to the internet to collect your bonus.");
    game.tap("close_button");
    game.advance(0.5);

    struct Row {
        int collectedDays;
        int64_t hoursLater;
        const char* marks;
        const char* says;
    };
    // The earlier bonuses are all collected at the time today, and the popup opens hoursLater.
    // After one hour, 11 of the 12 hours are left, and the popup has been open for two seconds
    // when its text is read, hence 10:59:58. The calendar has four places, so after six collected
    // days it shows three ticked ones, and the seventh bonus takes the last place.
    const Row rows[] = {
        {0, 0, "TLLL", "You are rewarded 10,000 chips"},
        {2, 1, "ccNL", "Come back after 10:59:58 to collect your next bonus."},
        {2, 12, "ccTL", "You are rewarded 30,000 chips"},
        {6, 12, "cccT", "You are rewarded 50,000 chips"},
    };
    for (const Row& row : rows) {
        // The index -1 stands for no collected bonus, so the streak of the previous row doesn't
        // carry over.
        GameUserPreferences::Inst().setIntegerForKey(GameUserPreferencesKeys::KEY_LAST_DAILY_BONUS_PRIZE_INDEX, -1);
        GameRig::setServerTime(today);
        for (int day = 0; day < row.collectedDays; ++day)
            DailyBonusData::getIns().afterGivingDailyBonus();
        GameRig::setServerTime(today + row.hoursLater * 3600);
        DailyBonusPopup::show();
        game.advance(2);
        EXPECT_EQ(calendar(game), row.marks);
        EXPECT_EQ(game.text("bottom_lbl"), row.says);
        game.savePicture("daily_bonus_" + std::string(row.marks));
        game.back();
        game.advance(0.5);
    }
}

TEST(DailyBonusPopup, TwoOpenPopupsPayOnlyOnce) {
    LobbyRig game;
    game.enter();
    GameRig::setServerTime(today);
    // The last bonus was the second one, index 1, and was collected a day ago. So index 2 with
    // 30,000 chips is due.
    GameUserPreferences::Inst().setInt64ForKey(GameUserPreferencesKeys::KEY_LAST_DAILY_BONUS_TIME, today - 86'400);
    GameUserPreferences::Inst().setIntegerForKey(GameUserPreferencesKeys::KEY_LAST_DAILY_BONUS_PRIZE_INDEX, 1);
    const int64_t before = LobbyRig::chips();
    for (int i = 0; i < 2; ++i) {
        const auto popup = DailyBonusPopup::show();
        popup->setClaimCallback([bonus = popup.get()] { giveDailyBonus(*bonus); });
    }
    // The player leaves the popups open, and taps only three days later.
    GameRig::setServerTime(today + 3 * 86'400);
    for (int i = 0; i < 2; ++i) {
        game.advance(0.5);
        game.tap("claim_button");
    }
    game.advance(0.5);
    EXPECT_EQ(game.popups(), 0);
    // Four days after the last collection the streak is over, and a newly opened popup would offer
    // 10,000. The first popup still pays the 30,000 that it offered, and the second pays nothing.
    EXPECT_EQ(LobbyRig::chips(), before + 30'000);
}

TEST(FestiveBonus, OpensAfterTheOtherBonuses) {
    LobbyRig game;
    for (const auto& day : LoadingTables::entryBonus(6))
        EntryBonusConfigManager::getInstance().addBonusSpec(day);
    EntryBonusManagerV2::getInstance().enabled = true;
    // The manager has to exist before the signals below are sent, or it would miss them.
    FestiveBonusManager::getInstance();
    AppConfig& config = AppConfig::Ins();
    config.festive_bonus_enabled = true;
    config.festive_bonus_chip_amount = 300;
    config.festive_bonus_time_start_secs = today - 1000;
    config.festive_bonus_time_end_secs = today + 1000;
    GameRig::setServerTime(today);
    SignalManager::onUserCreateOnServer(0, 7, false);
    SignalManager::onConfigUpdateFromServer();
    SessionVariables::getInstance().onSessionStart();
    engine::testing::moveClocks(30);
    game.enter();
    game.advance(2);
    // The popups come one after the other: first the daily bonus, then the entry bonus and at last
    // the festive one.
    game.tap("claim_button");
    game.advance(6);
    EXPECT_EQ(game.text("center_button"), "Collect 250,000 Chips");
    game.tap("center_button");
    game.advance(6);
    EXPECT_EQ(game.text("center_button"), "Collect");
    // The bonus period has ended by the time that the player taps.
    GameRig::setServerTime(today + 2000);
    const int64_t before = LobbyRig::chips();
    engine::testing::sounds().clear();
    game.tap("center_button");
    EXPECT_EQ(LobbyRig::chips(), before + 300);
    ASSERT_EQ(engine::testing::sounds().size(), 1U);
    EXPECT_EQ(engine::testing::sounds()[0].path, "sounds/positive2.mp3");
}

TEST(EntryBonus, WaitsUntilNoOtherPopupIsOpen) {
    LobbyRig game({1040, 608});
    for (const auto& day : LoadingTables::entryBonus(6))
        EntryBonusConfigManager::getInstance().addBonusSpec(day);
    EntryBonusManagerV2::getInstance().enabled = true;
    game.enter();
    // The server responds to the player's registration only after ten seconds.
    game.advance(10);
    GameRig::setServerTime(today);
    SignalManager::onUserCreateOnServer(0, 7, false);
    const int64_t before = LobbyRig::chips();
    zvui::GenericTwoButtonPopupV2::show({.text = "Something else"});
    game.advance(5);
    // The entry bonus is due by now but waits behind the open popup, so there is still just one.
    EXPECT_EQ(game.popups(), 1);
    game.tap("center_button");
    game.advance(2);
    EXPECT_EQ(game.text("center_button"), "Collect 250,000 Chips");
    game.savePicture("entry_bonus_1");
    // The back key must not take the bonus away: the button is still there afterwards and pays.
    game.back();
    game.advance(1);
    game.tap("center_button");
    game.advance(10);
    EXPECT_EQ(game.popups(), 0);
    EXPECT_EQ(LobbyRig::chips(), before + 250'000);

    // On the second day, the gems generated overnight and the daily bonus come first.
    GameRig::setServerTime(today + 24 * 3600);
    game.enter();
    game.advance(6);
    game.tap("claim_button");
    // Wait until the lobby has counted up the chips.
    game.advance(3);
    EXPECT_EQ(game.popups(), 0);
    game.advance(3);
    EXPECT_EQ(game.text("center_button"), "Collect 500,000 Chips");
    game.savePicture("entry_bonus_2");
    // The third day begins while the popup is open.
    GameRig::setServerTime(today + 48 * 3600);
    game.tap("center_button");
    game.advance(1);
    // The sum is the first day's 250,000, the daily bonus of 10,000 and the second day's 500,000.
    // The entry popup pays for the day on which it opened, although the third day has begun.
    EXPECT_EQ(LobbyRig::chips(), before + 250'000 + 510'000);
}

TEST(SecretGiftPopupV2, PaysThePickedCardOnce) {
    LobbyRig game({1040, 608});
    game.enter();
    GameRig::setServerTime(today);
    int asked = 0;
    const ScopedConnection connection =
        SignalManager::OnAskNotificationPermissionOpportunity.connect([&asked] { ++asked; });
    // After the 18th gift, the app may ask for the permission to show notifications.
    SecretGiftData::setLastGiftIndex(16);
    ASSERT_TRUE(SecretGiftPopupV2::show());
    // Indexes count from zero, so 17 is the 18th gift.
    EXPECT_EQ(SecretGiftData::getLastGiftIndex(), 17) << "the gift must count as soon as the popup opens";
    const int64_t before = LobbyRig::chips();
    const int64_t xp = UserCurrencyManager::getInstance().getUserBalance(ECurrency::XP);
    const auto tapCard = [&game](int card) {
        const engine::Node* place = game.node("layer_secretgift_card" + std::to_string(card));
        // The position is looked up for each tap, so a card that is still moving is hit where it
        // is at that moment.
        engine::testing::press(0, place->toWorld({0, 0}));
        engine::testing::lift(0, place->toWorld({0, 0}));
        engine::testing::step();
    };
    game.advance(0.5);
    tapCard(0);
    game.savePicture("secret_gift_1");
    game.advance(2);
    game.savePicture("secret_gift_2");
    EXPECT_FALSE(game.shows("text_chip_amount")) << "no card can be picked while they are dealt";
    tapCard(2);
    // Card 2 has been picked, so this tap must change nothing.
    tapCard(1);
    game.advance(1);
    const std::string won = game.text("text_chip_amount");
    game.savePicture("secret_gift_3");
    // The balance is compared only at the end, so a gift that the back key lost or paid twice
    // would show there.
    game.back();
    game.advance(2);
    game.savePicture("secret_gift_4");
    game.tap("center_button");
    game.advance(1);
    EXPECT_FALSE(game.shows("layer_secretgift_card0"));
    const std::map<std::string, int64_t> amounts = {{"5K", 5'000}, {"10K", 10'000}, {"50K", 50'000}, {"200K", 200'000}};
    // The label abbreviates the amount. The lookup with at() throws for any text but these four,
    // so an unexpected label fails the test.
    EXPECT_EQ(LobbyRig::chips() - before, amounts.at(won));
    EXPECT_EQ(UserCurrencyManager::getInstance().getUserBalance(ECurrency::XP), xp + 5);
    EXPECT_EQ(asked, 1);
}
