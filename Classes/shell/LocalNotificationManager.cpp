/*
 * Chooses texts and delays for reminders and hands them to LocalNotification. scheduleAll()
 * collects translated texts in notificationTexts, shuffles them and pairs them with fixed times,
 * while the secret gift and the entry bonus have their own texts and ids. Players in their first
 * days get all three kinds, and others get the gift and the general ones. The ids are fixed, so
 * cancelAll() can also find reminders that an earlier run has left. scheduleAll() doesn't cancel
 * anything itself.
 */
#include "Classes/shell/LocalNotificationManager.h"

#include "Classes/platform/LocalNotification.h"
#include "Classes/rewards/EntryBonusManagerV2.h"
#include "Classes/rewards/PiggyBankUIHelper.h"
#include "Classes/rewards/SecretGiftData.h"
#include "Classes/world_tour/FameSystemDataManager.h"
#include "Classes/world_tour/FameSystemUIHelper.h"
#include "Classes/world_tour/SagaMapManager.h"
#include "app_core/events/GameClock.h"
#include "app_core/settings/AppConfig.h"
#include "app_core/settings/Editions.h"
#include "app_core/settings/GameUserPreferences.h"
#include "app_core/text/LocalizationManager.h"
#include "app_core/text/Utils.h"
#include "engine/core/Core.h"

namespace {

// The device identifies reminders by these ids. General ones count up from firstGeneralId.
constexpr int firstGeneralId = 1000;
// This id and the next must stay outside the range that starts at firstGeneralId, or one reminder
// could be cancelled in place of another.
constexpr int secretGiftId = -1;
constexpr int entryBonusId = 100;

constexpr int hour = 3600;
constexpr int day = 24 * hour;

// Seconds until the general reminders: every other day for four weeks.
constexpr auto everyOtherDay = [] {
    // The first entry is 2 days (172'800 seconds) and the last is 28 days (2'419'200 seconds). The
    // size also sets how many general ids cancelAll() covers.
    std::array<int, 14> times{};
    for (size_t i = 0; i < times.size(); ++i)
        times[i] = static_cast<int>(i + 1) * 2 * day;
    return times;
}();
constexpr int laterToday = 8 * hour;
// Compared with the time since the first launch, as the server's clock tells it.
constexpr int64_t firstDays = int64_t{3} * day;

// Seconds until the reminder of the secret gift in a player's first days. Normally it comes after laterToday. If the
// reminder of the entry bonus comes in less than bonusIsSoon, it comes after giftAfterBonus instead.
constexpr int giftAfterBonus = 20 * hour;
// Together with giftAfterBonus, this keeps the two reminders more than four hours apart.
constexpr int bonusIsSoon = 16 * hour;

// Time from when the entry bonus becomes available until its reminder.
constexpr int afterBonusBegins = 4 * hour;
// Seconds until the reminder of a gift that is already available.
constexpr int readyGiftDelay = 900;
// Once this much time has passed since the first entry bonus, settledGiftDelay replaces the real
// waiting time for the gift.
constexpr int64_t settledPlayer = int64_t{4} * day;
constexpr int settledGiftDelay = 12 * hour;
// The gift's text names at least this many chips, even if the tiles hold less.
constexpr int64_t leastPromise = 1000;

struct GeneralText {
    const char* teenPatti;
    const char* poker;
    // The text for systems that can't show emojis.
    const char* plain;
    // Rows with false are left out in the Blackjack edition, which otherwise uses the poker or
    // plain texts.
    bool isForBlackjack = true;
};
constexpr GeneralText generalTexts[] = {
    {"Collect your Daily Bonus 🗓 before it expires! ⏰", "Collect your Daily Bonus 🗓 before it expires! ⏰",
     "Collect your Daily Bonus before it expires!"},
    {"Your friends 👫 are waiting for you, Come Join them! 🍻",
     "Your friends 👫 are waiting for you, Come Join them! 🍻", "Your friends are waiting for you, Come Join them!"},
    {"Teen Patti is a more fun 🎢 when you play Blind! 😄", "Poker is a more fun 🎢 when you bluff! 😄",
     "Poker is a more fun when you bluff!", false},
    {"Play at Royal Tables 👑 all around the world 🏖", "Play at Royal Tables 👑 all around the world 🏖",
     "Play at Royal Tables all around the world!", false},
    {"Play at different locations 🌍 with different range of Buy In 🗽",
     "Play at different locations 🌍 in Sit-N-Go. 🗽", "Play at different locations in Sit-N-Go.", false},
    // Listed twice, so that players see it twice as often.
    {"Spin the wheel 🎡 to double your chips 🤑", "Spin the wheel 🎡 to double your chips 🤑",
     "Spin the wheel to double your chips."},
    {"Spin the wheel 🎡 to double your chips 🤑", "Spin the wheel 🎡 to double your chips 🤑",
     "Spin the wheel to double your chips."},
};

// Logs whole hours, rounded toward zero. Both a delay of 900 seconds and the -1 for no reminder
// appear as 0.
void logTime(const LocalNotificationManager::Reminder& reminder) {
    engine::log("%s, AKAATime = %d", reminder.second.c_str(), reminder.first / hour);
}

} // namespace

LocalNotificationManager& LocalNotificationManager::getinstance() {
    static LocalNotificationManager instance;
    return instance;
}

// Cancels by id without knowing which reminders exist. The general ids run from 1000 to 1013, so
// scheduleAll() must not use more than 14 general times.
void LocalNotificationManager::cancelAll() {
    for (size_t i = 0; i < everyOtherDay.size(); ++i)
        LocalNotification::cancel(firstGeneralId + static_cast<int>(i));
    LocalNotification::cancel(secretGiftId);
    LocalNotification::cancel(entryBonusId);
}

void LocalNotificationManager::scheduleAll() {
    // The manager lives as long as the app, so texts of an earlier call would otherwise pile up
    // and be shown again.
    notificationTexts.clear();
    addGeneralNotifications();
    addFameLevelRelatedNotification();
    addWorldTourRelatedNotification();
    if (!isTeenPattiEdition() && !isBlackjackEdition())
        addTrophyrelatedNotification();
    addPiggyBankRelatedNotification();
    // Must come after the last text is added and before scheduling, because the texts are used
    // from the front of the list.
    shuffleTexts();

    const int64_t firstLaunch = GameUserPreferences::Inst().getFirstLaunchServerTimeStamp();
    const auto [bonusTime, bonusText] = getEntryBonusNotifTimeAndText();
    // Only the text is used here, since the delay is chosen below. It is empty if there is no
    // gift, and then scheduleANotif() does nothing.
    const std::string giftText = getSecretGiftNotifTimeAndText().second;

    // A player whose first launch or current server time is unknown is treated like one who is
    // past the first days.
    if (firstLaunch < 1 || !GameClock::isServerTimeKnown() || GameClock::secondsSince(firstLaunch) >= firstDays) {
        // The reminder of the secret gift gets one of the first two times, and the general reminders get the rest.
        std::vector<int> times{laterToday};
        // Now holds 15 times: 8 hours, then 2, 4 and so on up to 28 days.
        times.insert(times.end(), everyOtherDay.begin(), everyOtherDay.end());
        // Picks either 8 hours or 2 days.
        const auto forGift = times.begin() + engine::random31() % 2;
        scheduleANotif(giftText, *forGift, secretGiftId);
        // Erase only after the time has been read, since this invalidates the iterator. It leaves
        // 14 times, which matches the ids that cancelAll() knows.
        times.erase(forGift);
        scheduleGeneralNotifs(times);
        return;
    }
    scheduleANotif(bonusText, bonusTime, entryBonusId);
    // If the bonus reminder comes in 10 hours, the gift follows in 20. If it comes in 18 hours or
    // not at all (-1), the gift's reminder comes first, in 8 hours.
    scheduleANotif(giftText, bonusTime >= 1 && bonusTime < bonusIsSoon ? giftAfterBonus : laterToday, secretGiftId);
    scheduleGeneralNotifs(everyOtherDay);
}

// A Fisher-Yates shuffle: each step swaps position k with a random one from k to the end.
void LocalNotificationManager::shuffleTexts() {
    const size_t count = notificationTexts.size();
    // Written as k + 1 < count because count - 1 would wrap around for an empty list.
    for (size_t k = 0; k + 1 < count; ++k) {
        // Scales a 31-bit random number to the range from 0 to count - k - 1 without a modulo.
        // With 7 texts left and the random number 2^30, this gives 7 * 2^30 / 2^31, rounded down
        // to 3. The product needs 64 bits.
        const auto j = static_cast<size_t>((count - k) * static_cast<uint64_t>(engine::random31()) >> 31U);
        if (j != 0)
            std::swap(notificationTexts[k], notificationTexts[k + j]);
    }
}

// Skips empty texts, so the sources can return one when they have nothing to say.
void LocalNotificationManager::add(const std::string& text, int64_t end) {
    if (!text.empty())
        notificationTexts.push_back({translated(text), end});
}

void LocalNotificationManager::addGeneralNotifications() {
    // OS type 0 gets the plain texts, except in the Teen Patti edition, which has no plain
    // variant.
    const bool showsPictures = AppConfig::Ins().getOSType() != 0;
    for (const GeneralText& text : generalTexts)
        if (text.isForBlackjack || !isBlackjackEdition())
            add(isTeenPattiEdition() ? text.teenPatti : showsPictures ? text.poker : text.plain);
}

void LocalNotificationManager::addFameLevelRelatedNotification() {
    const FameSystemUIHelper& fame = FameSystemUIHelper::getInstance();
    // Both texts are about the current season, so they must not appear after it ends.
    // scheduleGeneralNotifs() checks this.
    const int64_t seasonEnd = FameSystemDataManager::getInstance().getSeasonEndTime();
    add(fame.getFameLevelNotificationForCrossingcheckPoint(), seasonEnd);
    add(fame.getFameLevelNotificationForLevelUp(), seasonEnd);
}

void LocalNotificationManager::addWorldTourRelatedNotification() {
    add(SagaMapManager::getInstance().getLocalNotificationString());
}

void LocalNotificationManager::addTrophyrelatedNotification() {
    add("Play SIT-N-GO Tournaments & Win Trophies");
}

void LocalNotificationManager::addPiggyBankRelatedNotification() {
    add(PiggyBankUIHelper::getInstance().getPiggyBankRelatedLocalNotification());
}

LocalNotificationManager::Reminder LocalNotificationManager::getEntryBonusNotifTimeAndText() const {
    EntryBonusManagerV2& bonus = EntryBonusManagerV2::getInstance();
    const int tomorrow = bonus.getNextNextBonusIndex();
    // A bonus without an amount gets no reminder.
    if (bonus.getBonusAmountForIndex(tomorrow) <= 0)
        return {-1, ""};
    // If the bonus becomes available in 2 hours, the reminder comes in 6.
    return {static_cast<int>(bonus.getTimeRemainingForNextNextBonus()) + afterBonusBegins,
            translated(bonus.getNotificationTextForBonus(tomorrow))};
}

LocalNotificationManager::Reminder LocalNotificationManager::getSecretGiftNotifTimeAndText() const {
    int64_t delay = SecretGiftData::getRemainingTime();
    // Zero means that the gift is ready now. This has to come before the next check, which treats
    // values below 1 as no gift.
    if (delay == 0)
        delay = readyGiftDelay;
    if (delay < 1)
        return {-1, ""};
    // Promises the largest tile, so tiles of 500 and 20'000 give 20'000.
    int64_t promised = leastPromise;
    for (const int64_t amount : SecretGiftData::getTileAmounts())
        promised = std::max(promised, amount);
    // Comes after the check for a missing gift, so that a settled player without a gift still gets
    // no reminder.
    if (getTimeSinceAppLaunchInSecs() > settledPlayer)
        delay = settledGiftDelay;
    // The text is translated before the amount is filled in, so a translation has to keep the %s.
    return {static_cast<int>(delay),
            Utils::fillPlaceholders(translated("Hit the jackpot and get %s Chips!"),
                                    {Utils::int64ToCommaFormattedV2(promised, AppConfig::Ins().numericSystem)})};
}

// Counts from the stored time of the first entry bonus, not from a launch of the app.
int64_t LocalNotificationManager::getTimeSinceAppLaunchInSecs() const {
    // Don't pass the key, or GameClock would correct a moment in the future. EntryBonusManagerV2 does that.
    return GameClock::secondsSince(
        GameUserPreferences::Inst().getInt64ForKey(GameUserPreferencesKeys::ENTRY_BONUSV2_FIRST_BONUS_TIME, -1));
}

// The callers rely on these checks and pass on the pair of -1 and an empty text without looking at
// it.
void LocalNotificationManager::scheduleANotif(const std::string& text, int delaySeconds, int id) const {
    if (delaySeconds > 0 && !text.empty())
        LocalNotification::show(text, delaySeconds, id);
}

void LocalNotificationManager::scheduleGeneralNotifs(std::span<const int> times) const {
    // Text i belongs to time i and id 1000 + i. An outdated text leaves its time unused instead of
    // moving the others up: if a season ends in 5 days, its text can appear on day 4 but not on
    // day 6. The shorter list sets the end, so 7 texts with everyOtherDay reach day 14.
    for (size_t i = 0; i < std::min(notificationTexts.size(), times.size()); ++i)
        if (const auto& [text, end] = notificationTexts[i]; GameClock::secondsUntil(end) > times[i])
            scheduleANotif(text, times[i], firstGeneralId + static_cast<int>(i));
}

// Uses the gift's own delay, unlike scheduleAll(), but the same id. The log line is written even
// if nothing was scheduled.
void LocalNotificationManager::scheduleForSecretGift() const {
    const Reminder reminder = getSecretGiftNotifTimeAndText();
    scheduleANotif(reminder.second, reminder.first, secretGiftId);
    logTime(reminder);
}

void LocalNotificationManager::scheduleForEntryBonus() const {
    const Reminder reminder = getEntryBonusNotifTimeAndText();
    scheduleANotif(reminder.second, reminder.first, entryBonusId);
    logTime(reminder);
}
