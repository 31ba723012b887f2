/*
 * Checks the rules of the bonuses without a screen: when each is due, how much it pays and how
 * long the player waits for the next. The rules depend on the server's time, the configuration and
 * what was collected before, so each test begins with start() and then sets the time itself. The
 * entry bonus also needs the server's answer to the registration and isn't due before it. A
 * payment is reported to the bonus with a call such as afterGivingDailyBonus, and the next state
 * follows from that.
 */
#include "Classes/rewards/DailyBonusData.h"
#include "Classes/rewards/EntryBonusConfigManager.h"
#include "Classes/rewards/EntryBonusManager.h"
#include "Classes/rewards/EntryBonusManagerV2.h"
#include "Classes/rewards/FestiveBonusManager.h"
#include "Classes/rewards/SecretGiftData.h"
#include "Classes/shell/LoadingTables.h"
#include "app_core/events/SignalManager.h"
#include "tests/GameRig.h"

#include <gtest/gtest.h>

namespace {

// A Tuesday, 12:00 GMT.
constexpr int64_t noon = 1'700'568'000;
constexpr int64_t hour = 3600;

void start(int edition) {
    engine::testing::startTest();
    AppConfig::Ins().app_id = edition;
}

void answerRegistration(int64_t requestedId, bool existingUser) {
    SignalManager::onUserCreateOnServer(requestedId, 77, existingUser);
}

} // namespace

TEST(DailyBonusData, GrowsWithTheStreak) {
    start(6);
    DailyBonusData& bonus = DailyBonusData::getIns();
    using Bonus = std::pair<int, int64_t>;
    EXPECT_EQ(bonus.getTodaysBonus(), Bonus(-1, 0)) << "without the server's time";
    EXPECT_EQ(bonus.getTimeRemainingForNextBonus(), -1);
    EXPECT_EQ(bonus.getLastCollectedBonusIndex(), -1) << "no day is ticked off before the first bonus";

    // Seconds since the last collection, the bonus that can be collected then, and the seconds until the next.
    struct Row {
        int64_t later;
        Bonus due;
        int64_t wait;
    };
    // The times count from the last collected bonus, not from the previous row. Two rows are too
    // early, since 12 hours must pass. At exactly 48 hours the streak continues with the third
    // bonus, but one second more and it starts again at index 0 with 10,000. From the fourth bonus
    // on, the amount stays at 50,000.
    const Row rows[] = {
        {0, {0, 10'000}, 0},         {hour, {-1, 0}, 11 * hour},      {12 * hour - 1, {-1, 0}, 1},
        {12 * hour, {1, 20'000}, 0}, {48 * hour, {2, 30'000}, 0},     {20 * hour, {3, 50'000}, 0},
        {20 * hour, {4, 50'000}, 0}, {48 * hour + 1, {0, 10'000}, 0},
    };
    int64_t collected = noon;
    for (const Row& row : rows) {
        GameRig::setServerTime(collected + row.later);
        // Asking twice shows that the question itself doesn't use up the bonus.
        for (int asked = 0; asked < 2; ++asked)
            EXPECT_EQ(bonus.getTodaysBonus(), row.due) << row.later;
        EXPECT_EQ(bonus.getTimeRemainingForNextBonus(), row.wait) << row.later;
        if (row.due.first == -1)
            continue;
        // Before the collection, the index below the due one counts as the last. In the final row
        // this is -1 again, because the streak has been broken.
        EXPECT_EQ(bonus.getLastCollectedBonusIndex(), row.due.first - 1);
        bonus.afterGivingDailyBonus();
        EXPECT_EQ(bonus.getLastCollectedBonusIndex(), row.due.first);
        collected += row.later;
    }
}

TEST(EntryBonus, IsPaidOnceForEachGameDay) {
    start(6);
    EntryBonusManagerV2& bonus = EntryBonusManagerV2::getInstance();
    for (const auto& day : LoadingTables::entryBonus(6))
        EntryBonusConfigManager::getInstance().addBonusSpec(day);
    bonus.enabled = true;
    GameRig::setServerTime(noon);
    EXPECT_EQ(bonus.getNextBonusIndex(), -1) << "before the server has answered";
    answerRegistration(0, false);

    // The day of this bonus starts at 13:00. The player misses some days.
    struct Row {
        int64_t later;
        int day;
        int64_t chips;
        int64_t untilNext;
    };
    // The player registers at noon, and day 1 begins an hour later. Day n begins 1 + 24 * (n - 1)
    // hours after noon. So 50 hours fall into day 3, which began at 49 and ends at 73, and 23
    // hours are left. Day 7 is the last one with chips, so there is no next bonus and the wait is
    // -1.
    const Row rows[] = {{0, 0, 250'000, hour},
                        {hour, 1, 500'000, 24 * hour},
                        {50 * hour, 3, 100'000, 23 * hour},
                        {150 * hour, 7, 50'000, -1},
                        {170 * hour, 8, 0, -1}};
    for (const Row& row : rows) {
        GameRig::setServerTime(noon + row.later);
        EXPECT_EQ(bonus.getNextBonusIndex(), row.day);
        EXPECT_EQ(bonus.getNextBonusAmount(), row.chips) << row.day;
        EXPECT_EQ(bonus.getTimeRemainingForNextNextBonus(), row.untilNext) << row.day;
        // Day 8 pays 0 chips but is claimable all the same, so this answer alone doesn't mean that
        // there is something to pay.
        EXPECT_TRUE(bonus.isBonusClaimable(row.day));
        bonus.onBonusClaimed(row.day);
        EXPECT_FALSE(bonus.isBonusClaimable(row.day));
    }

    // In the Teen Patti edition, the day of this bonus starts at 3:00.
    AppConfig::Ins().app_id = 9;
    // 3:00 is nine hours before noon. One second earlier, the day that began 33 hours before noon
    // is still running.
    for (const auto& [later, dayStart] : {std::pair{-9 * hour - 1, -33 * hour}, {-9 * hour, -9 * hour}}) {
        GameRig::setServerTime(noon + later);
        EXPECT_EQ(bonus.getTodaysDayStartTimestamp(), noon + dayStart);
    }
}

TEST(EntryBonus, FirstVersionIsPaidToNewPlayersOnce) {
    start(6);
    EntryBonusManager& bonus = EntryBonusManager::getInstance();
    EXPECT_FALSE(bonus.shouldGiveEntryBonus());
    answerRegistration(0, false);
    EXPECT_TRUE(bonus.shouldGiveEntryBonus());
    bonus.onEntryBonusGiven();
    answerRegistration(0, false);
    EXPECT_FALSE(bonus.shouldGiveEntryBonus());
}

// The player collects bonuses while the clock is days ahead. When it's corrected, the daily bonus and the gift count as
// collected at that moment, or the player would have to wait for days. The entry bonus is paid once for each day.
TEST(Bonuses, ContinueAfterTheDateWasAhead) {
    start(6);
    for (const auto& day : LoadingTables::entryBonus(6))
        EntryBonusConfigManager::getInstance().addBonusSpec(day);
    EntryBonusManagerV2& entry = EntryBonusManagerV2::getInstance();
    DailyBonusData& daily = DailyBonusData::getIns();
    entry.enabled = true;
    answerRegistration(0, false);
    GameRig::setServerTime(noon);
    EXPECT_EQ(entry.getNextBonusIndex(), 0);

    GameRig::setServerTime(noon + 3 * 24 * hour);
    // Three days ahead, this pays the entry bonus of day 3, which is why only that day is refused
    // in the loop below.
    entry.onBonusClaimed(entry.getNextBonusIndex());
    daily.afterGivingDailyBonus();
    SecretGiftData::onGiftGiven();

    GameRig::setServerTime(noon);
    // The wait is the usual 12 hours from now, not the 84 hours that the time of the collection
    // would give.
    EXPECT_EQ(daily.getTimeRemainingForNextBonus(), 12 * hour);
    EXPECT_EQ(SecretGiftData::getRemainingTime(), 120);
    GameRig::setServerTime(noon + 24 * hour);
    // The streak survives the correction and goes on with the second bonus.
    EXPECT_EQ(daily.getTodaysBonus().first, 1);
    EXPECT_TRUE(SecretGiftData::isSecretGiftReadyToClaim());
    EXPECT_TRUE(entry.isBonusClaimable(0)) << "its popup may still be open";
    for (const int day : {0, 1, 2, 3, 4}) {
        GameRig::setServerTime(noon + day * 24 * hour);
        EXPECT_EQ(entry.getNextBonusIndex(), day);
        EXPECT_EQ(entry.isBonusClaimable(day), day != 3) << day;
        entry.onBonusClaimed(day);
        EXPECT_FALSE(entry.isBonusClaimable(day));
    }
}

// An earlier version of the app stored only the last day that it had paid. It's the fifth, since the clock was ahead.
// That version is installed again in between, and pays the third day.
TEST(EntryBonus, PaysEachDayOnceAfterAnEarlierVersion) {
    start(6);
    EntryBonusManagerV2& bonus = EntryBonusManagerV2::getInstance();
    answerRegistration(0, false);
    bonus.enabled = true;
    GameRig::setServerTime(noon);
    EXPECT_EQ(bonus.getNextBonusIndex(), 0);
    const auto payWithEarlierVersion = [](int day) {
        // Writes only the preference that the earlier version knew, without a call to the manager,
        // which must notice the change itself.
        GameUserPreferences::Inst().setInt64ForKey(GameUserPreferencesKeys::ENTRY_BONUSV2_LAST_BONUS_CLAIMED_INDEX,
                                                   day);
    };
    payWithEarlierVersion(4);
    std::vector<int> paid;
    for (const int day : {0, 1, 2, 3, 4, 5}) {
        GameRig::setServerTime(noon + day * 24 * hour);
        if (day == 2)
            payWithEarlierVersion(day);
        if (!bonus.isBonusClaimable(day))
            continue;
        bonus.onBonusClaimed(day);
        paid.push_back(day);
    }
    // Day 4 was paid while the clock was ahead, and day 2 by the version installed in between. Day
    // 0, on which the manager first meets the stored index 4, isn't paid either.
    EXPECT_EQ(paid, (std::vector{1, 3, 5}));
}

TEST(FestiveBonus, IsPaidOnceForEachHoliday) {
    start(6);
    AppConfig& config = AppConfig::Ins();
    config.festive_bonus_enabled = true;
    config.festive_bonus_chip_amount = 500;
    config.festive_bonus_time_start_secs = noon;
    config.festive_bonus_time_end_secs = noon + 100;
    FestiveBonusManager& bonus = FestiveBonusManager::getInstance();
    GameRig::setServerTime(noon + 50);
    // The registration of a new player was sent twice. The second response says that the player already exists.
    answerRegistration(0, false);
    answerRegistration(0, true);
    EXPECT_FALSE(bonus.shouldGiveBonus()) << "before the configuration has arrived";
    SignalManager::onConfigUpdateFromServer();
    // Both ends of the period are excluded: the bonus isn't due in the second of its start, nor in
    // that of its end.
    for (const auto& [second, due] : {std::pair{0, false}, {1, true}, {99, true}, {100, false}}) {
        GameRig::setServerTime(noon + second);
        EXPECT_EQ(bonus.shouldGiveBonus(), due) << second;
    }
    GameRig::setServerTime(noon + 50);
    bonus.onBonusGiven();
    EXPECT_FALSE(bonus.shouldGiveBonus());
    // Another festive bonus has started since.
    config.festive_bonus_time_start_secs = noon + 60;
    GameRig::setServerTime(noon + 70);
    EXPECT_TRUE(bonus.shouldGiveBonus());
}

TEST(FestiveBonus, IsNotPaidAgainAfterANewInstallation) {
    start(6);
    AppConfig& config = AppConfig::Ins();
    config.festive_bonus_enabled = true;
    config.festive_bonus_chip_amount = 500;
    config.festive_bonus_time_start_secs = noon;
    config.festive_bonus_time_end_secs = noon + 1000;
    FestiveBonusManager& bonus = FestiveBonusManager::getInstance();
    GameRig::setServerTime(noon + 50);
    SignalManager::onConfigUpdateFromServer();
    // The player already exists, but this installation has no record of a payment. The running
    // bonus may have been paid before, so it's withheld. Here the configuration arrives before the
    // answer, the other way round than in the test above.
    answerRegistration(0, true);
    EXPECT_FALSE(bonus.shouldGiveBonus());
    // The next festive bonus, which starts later, is paid.
    config.festive_bonus_time_start_secs = noon + 100;
    GameRig::setServerTime(noon + 200);
    SignalManager::onConfigUpdateFromServer();
    EXPECT_TRUE(bonus.shouldGiveBonus());
}

TEST(SecretGiftData, WaitsLongerWithEachGift) {
    start(6);
    EXPECT_EQ(SecretGiftData::getRemainingTime(), -1);
    GameRig::setServerTime(noon);
    EXPECT_EQ(SecretGiftData::getRemainingTime(), 120) << "the countdown must start with the first call";
    GameRig::setServerTime(noon + 119);
    EXPECT_FALSE(SecretGiftData::isSecretGiftReadyToClaim());
    GameRig::setServerTime(noon + 120);
    EXPECT_TRUE(SecretGiftData::isSecretGiftReadyToClaim());
    // The waits after each gift are three times 2 minutes, three times 15 minutes, and then 1, 2
    // and 3 hours, twice each.
    const int waits[] = {120, 120, 120, 900, 900, 900, 3600, 3600, 7200, 7200, 10'800, 10'800};
    for (const int wait : waits) {
        // The clock stands still while the gifts are given, so the remaining time equals the full
        // wait.
        SecretGiftData::onGiftGiven();
        EXPECT_EQ(SecretGiftData::getRemainingTime(), wait) << SecretGiftData::getLastGiftIndex();
    }
    for (int shuffled = 0; shuffled < 20; ++shuffled) {
        std::vector<int64_t> amounts = SecretGiftData::getTileAmounts();
        // The order of the tiles is random, so the amounts are sorted before they are compared.
        std::ranges::sort(amounts);
        EXPECT_EQ(amounts, (std::vector<int64_t>{5'000, 10'000, 50'000, 200'000}));
    }
}
