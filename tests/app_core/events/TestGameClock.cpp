/*
 * Checks how the game's clock copes with a device whose date is wrong. A test gives the device and
 * the server their times through set(), then asks GameClock for the current time, a stored moment
 * or a stored period. What was stored under a key carries over from one set() to the next, so the
 * order of the steps within a test matters.
 */
#include "app_core/events/GameClock.h"
#include "app_core/settings/AppConfig.h"
#include "app_core/settings/GameUserPreferences.h"
#include "engine/testing/Testing.h"

#include <gtest/gtest.h>

namespace {

constexpr int64_t now = 1'700'000'000;
constexpr int64_t day = 86'400;

struct Clocks {
    const char* what;
    int64_t device;
    // -1 if the server's time isn't known yet.
    int64_t server;
};

// The clocks take different units: the device's seconds become microseconds, the server's become
// milliseconds stored as text. An unknown server time has to stay -1, as scaling it would store
// -1000.
void set(const Clocks& clocks) {
    engine::testing::setWallMicros(clocks.device * 1'000'000);
    AppConfig::Ins().setValueForKey("server_unix_timestamp",
                                    std::to_string(clocks.server < 0 ? -1 : clocks.server * 1000));
}

} // namespace

TEST(GameClock, UsesTheServersTimeIfItIsKnown) {
    engine::testing::startTest();
    const Clocks cases[] = {
        {"the server's time is not known yet", now, -1},
        {"the device agrees", now, now},
        {"the device is a month ahead", now + 30 * day, now},
        {"the device starts at 1970", 0, now},
    };
    for (const Clocks& clocks : cases) {
        SCOPED_TRACE(clocks.what);
        set(clocks);
        EXPECT_EQ(GameClock::now(), now);
        EXPECT_EQ(GameClock::secondsUntil(now + 5), 5);
        EXPECT_EQ(GameClock::secondsSince(now - 5), 5);
        EXPECT_EQ(GameClock::secondsSince(now + 5), 0);
        // A moment of -1 isn't subtracted like an ordinary time, which would give now + 1.
        EXPECT_EQ(GameClock::secondsSince(int64_t{-1}), now);
        EXPECT_FALSE(GameClock::isOver(now + 1));
        EXPECT_TRUE(GameClock::isOver(now));
        // isOver() is content with the device's time, but isSurelyOver() needs the server's, so
        // it's false in the first case.
        EXPECT_EQ(GameClock::isSurelyOver(now), clocks.server > 0);
    }
}

TEST(GameClock, CorrectsATimeStoredWithAWrongClock) {
    engine::testing::startTest();
    // The game stores the current time while the device's date is a month ahead. It can't detect this until it knows
    // the server's time.
    set({"", now + 30 * day, -1});
    GameClock::setMomentToNow("gift");
    set({"", now, -1});
    EXPECT_EQ(GameClock::getMoment("gift"), now + 30 * day);
    // The stored moment lies a month ahead, so the negative difference is returned as 0.
    EXPECT_EQ(GameClock::secondsSince("gift"), 0);

    // As soon as the server's time is known, the wrong time is replaced by the current one.
    set({"", now, now});
    EXPECT_EQ(GameClock::secondsSince("gift"), 0);
    engine::testing::moveClocks(60);
    // If the moment were still a month ahead, this would be 0 again.
    EXPECT_EQ(GameClock::secondsSince("gift"), 60);
    EXPECT_EQ(GameClock::getMoment("never"), -1);
}

TEST(GameClock, ForgetsAPeriodStoredWithAWrongClock) {
    engine::testing::startTest();
    set({"", now, now});
    struct Case {
        const char* what;
        int64_t noted;
        int64_t last;
    };
    const Case cases[] = {
        {"none yet", -1, -1},
        {"the one before", now - day, now - day},
        {"the clock went back over midnight", now + day, now + day},
        {"a month ahead", now + 30 * day, -1},
    };
    for (const Case& one : cases) {
        SCOPED_TRACE(one.what);
        GameUserPreferences::Inst().setInt64ForKey("period", one.noted);
        EXPECT_EQ(GameClock::getLastPeriod("period", now, day), one.last);
        // The default of 0 differs from -1, so the last case shows that -1 was written over the
        // forgotten period.
        EXPECT_EQ(GameUserPreferences::Inst().getInt64ForKey("period", 0), one.last);
    }
}

// A feature stores the running period if getLastPeriod() returns an earlier one or none, as battle pass and leagues do.
TEST(GameClock, ReturnsToTheLastPeriodAfterTheClockWasBehind) {
    engine::testing::startTest();
    set({"", now, now});
    const auto isNew = [](const char* key, int64_t running) {
        const int64_t last = GameClock::getLastPeriod(key, running, day);
        if (last < running)
            GameUserPreferences::Inst().setInt64ForKey(key, running);
        // Without an earlier period (-1) the running one is stored but not reported as new.
        return last != -1 && last < running;
    };
    // As a time this is near the end of 1979. Added twice to now, it gives a clock about twenty
    // years ahead.
    constexpr int64_t longAgo = 10 * 365 * day;
    struct Case {
        const char* what;
        std::vector<int64_t> running;
        std::vector<bool> isNew;
    };
    const Case cases[] = {
        {"it was behind", {now, longAgo, longAgo, now, now + day}, {false, false, false, false, true}},
        {"a period ended meanwhile", {now, longAgo, now + day}, {false, false, true}},
        {"it was behind at the first start", {longAgo, now, now + day}, {false, false, true}},
        {"it was far ahead", {now, now + 2 * longAgo, now, now + day}, {false, false, false, true}},
        {"it was ahead at the first start",
         {now + 3 * day, now, now + day, now + 2 * day, now + 3 * day, now + 4 * day},
         {false, false, true, true, true, true}},
    };
    for (const Case& one : cases) {
        // The case's description is also its key, so no case sees the periods stored by another.
        std::vector<bool> answers;
        for (const int64_t running : one.running)
            answers.push_back(isNew(one.what, running));
        EXPECT_EQ(answers, one.isNew) << one.what;
    }
}
