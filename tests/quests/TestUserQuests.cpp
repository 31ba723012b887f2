/*
 * Plays the life of daily and weekly quests: unlocking in batches, progress, claims, expiry and
 * restarts of the app. Code passed to inEarlierRun takes the part of a former run, and later code
 * sees only what that run has saved. A run usually starts the quests, publishes a configuration
 * and then moves the server's time or makes progress. The tests compare a short text of the quests
 * with the expected one, and check that a reward is paid once even if the app ends halfway.
 */
#include "app_core/account/UserDataDeletionManager.h"
#include "app_core/text/Utils.h"
#include "tests/app_core/account/AccountTest.h"
#include "tests/quests/BattlePassTest.h"
#include "tests/quests/QuestTest.h"

using enum EQuestDurationType;
using enum EUserQuestStatus;
using quests::claim;
using quests::player;
using quests::progress;
using quests::state;

namespace {

constexpr int64_t day = 86400;
// Wednesday, 1 July 2026, 0:00 GMT.
constexpr int64_t wednesday = 1782864000;

class UserQuests : public AccountTest {
protected:
    UserQuests() { PlayerAtScreen::setServerTime(wednesday + 10 * 3600); }

    // Starts the app, which then receives its quests.
    static void launch(int64_t xp = 60) {
        quests::start();
        // A negative balance means that no XP has been stored yet. In a later run the player keeps
        // the stored XP, and the argument is ignored.
        if (quests::balance(ECurrency::XP) < 0)
            quests::setBalance(ECurrency::XP, xp);
        quests::publish(TestQuests::numbered(1, 18), {TestQuests::numbered(101, 109).quests, 3, 6, 6, "[]"});
    }
    // Finishes and collects the given quests, and then asks for the next batch. The unlocking
    // comes last because a batch with an uncollected quest keeps the next one locked.
    static void playBatch(std::initializer_list<int32_t> ids) {
        for (const int32_t id : ids) {
            progress(id, 1);
            EXPECT_TRUE(claim(id)) << id;
        }
        UserQuestUnlocker::getInstance().unlockUserQuestsIfRequired();
    }
    static size_t events(int type) { return FutureEventsManager::getInstance().getFutureEventsByType(type).size(); }
    static int64_t coins() { return quests::balance(ECurrency::COIN); }
};

} // namespace

TEST_F(UserQuests, ContinueAfterRestartsAndOnLaterDays) {
    inEarlierRun([] {
        // 49 XP are one too few: the quests unlock at 50.
        launch(49);
        EXPECT_EQ(state(), "");
        quests::setBalance(ECurrency::XP, 50);
        UserQuestUnlocker::getInstance().unlockUserQuestsIfRequired();
        EXPECT_EQ(state(), "1:running 0, 2:running 0, 3:running 0");
        EXPECT_EQ(state(WEEKLY), "101:running 0, 102:running 0, 103:running 0");
        playBatch({1, 2});
        progress(3, 1);
        UserQuestUnlocker::getInstance().unlockUserQuestsIfRequired();
        // Quest 3 is complete but not collected, so the player stays in the first batch, number 0.
        EXPECT_EQ(player().getCurrentBatchNumber(DAILY), 0);
        engine::testing::step();
    });
    // The app was killed and starts again. The player can still collect the reward.
    launch();
    EXPECT_EQ(state(), "1:claimed 1, 2:claimed 1, 3:claimable 1");
    EXPECT_TRUE(claim(3));
    UserQuestUnlocker& unlocker = UserQuestUnlocker::getInstance();
    unlocker.unlockUserQuestsIfRequired();
    EXPECT_EQ(player().getCurrentBatchNumber(DAILY), 1);
    playBatch({4, 5, 6});
    playBatch({7, 8, 9});
    // The player has finished all free batches of quests, and can buy one more.
    EXPECT_EQ(player().getUserQuestMap().size(), 9 + 3);
    EXPECT_FALSE(unlocker.didUserUnlockAllTheQuestsAvailable(DAILY));
    // Quests 10 to 12 are the fourth batch. After it, nothing is left to unlock on this day, and
    // the batch number becomes -1.
    EXPECT_EQ(unlocker.unlockOneBatchOfQuests(DAILY), (std::vector{10, 11, 12}));
    EXPECT_TRUE(unlocker.didUserUnlockAllTheQuestsAvailable(DAILY));
    EXPECT_EQ(player().getCurrentBatchNumber(DAILY), -1);

    // The next day begins with the quests that follow these. The weekly quests stay.
    progress(101, 1);
    PlayerAtScreen::setServerTime(wednesday + day);
    quests::announce();
    EXPECT_TRUE(player().getUserQuest(10)) << "the last second still counts";
    PlayerAtScreen::setServerTime(wednesday + day + 1);
    quests::announce();
    EXPECT_EQ(state(), "13:running 0, 14:running 0, 15:running 0");
    EXPECT_EQ(state(WEEKLY), "101:claimable 1, 102:running 0, 103:running 0");
    // This is Monday, one second after midnight. The weekly quests have ended, and even 101 with
    // its uncollected reward makes room for the next batch.
    PlayerAtScreen::setServerTime(wednesday + 5 * day + 1);
    quests::announce();
    EXPECT_EQ(state(), "16:running 0, 17:running 0, 18:running 0");
    EXPECT_EQ(state(WEEKLY), "104:running 0, 105:running 0, 106:running 0");
    // Notes about former quests would pile up if the player never looked at the quests.
    EXPECT_EQ(events(UserQuestsDataManager::newEvent), 3 + 3);
    EXPECT_EQ(events(UserQuestsDataManager::progressEvent), 0);
    // The clock was five days ahead and is corrected. The player gets new quests now, not only after those five days.
    PlayerAtScreen::setServerTime(wednesday);
    quests::announce();
    // The list ends at quest 18. The next daily batch then starts at 7 rather than at 1, whereas
    // the weekly quests go on to 107.
    EXPECT_EQ(state(), "7:running 0, 8:running 0, 9:running 0");
    EXPECT_EQ(state(WEEKLY), "107:running 0, 108:running 0, 109:running 0");
}

// Feeds a quest of five tasks with increments and final values, starting each case at four
// completed tasks. An increment of 3 would give 7, which is cut to 5, so the listeners are told 1.
// One second after the quest's end, the same increment changes nothing. A negative increment or a
// lower final value does reduce the count, but the listeners aren't told.
TEST_F(UserQuests, CountCompletedTasks) {
    quests::start();
    quests::publish({{{.id = 1, .tasks = 5}}}, {});
    std::vector<int64_t> told;
    const ScopedConnection listener =
        SignalManager::onUserQuestTaskUpdate.connect([&](int, int64_t delta) { told.push_back(delta); });
    struct Case {
        bool isFinalValue;
        int64_t value;
        // Seconds after the quest's end.
        int64_t late;
        int64_t count;
        EUserQuestStatus status;
        std::vector<int64_t> told;
        int64_t pending;
    };
    const Case cases[] = {
        {false, 3, 0, 5, CLAIMABLE, {1}, 1}, {false, 3, 1, 4, RUNNING, {}, 0}, {false, 0, 0, 4, RUNNING, {}, 0},
        {false, -1, 0, 3, RUNNING, {}, 0},   {true, 2, 0, 2, RUNNING, {}, 0},  {true, 7, 0, 5, CLAIMABLE, {1}, 1},
    };
    for (const Case& c : cases) {
        player().addUserQuest(1, RUNNING, wednesday);
        const auto quest = player().getUserQuest(1);
        quest->numTasksCompleted = 4;
        PlayerAtScreen::setServerTime(wednesday + c.late);
        const auto update = c.isFinalValue ? &UserQuestsDataManager::updateNumberOfTasksWithFinalValue
                                           : &UserQuestsDataManager::updateNumberOfTasksWithDelta;
        (player().*update)(quest, quests::offers().getQuestByID(1), c.value);
        const std::string name = (c.isFinalValue ? "= " : "+ ") + std::to_string(c.value);
        EXPECT_EQ(quest->numTasksCompleted, c.count) << name;
        EXPECT_EQ(quest->status, c.status) << name;
        // The exchange also empties the list for the next case.
        EXPECT_EQ(std::exchange(told, {}), c.told) << name;
        EXPECT_EQ(events(UserQuestsDataManager::doneEvent), c.status == CLAIMABLE) << name;
        EXPECT_EQ(player().getPendingProgressDeltaForUserQuest(1), c.pending) << name;
        // Without this, the event of a completed case would still be counted in the next one.
        player().clearFutureEventForUserQuestCompleted(1);
    }
    // If a quest progresses twice before the first step has been shown, only the second step is shown.
    player().addUserQuest(1, RUNNING, wednesday);
    PlayerAtScreen::setServerTime(wednesday);
    progress(1, 1);
    progress(1, 2);
    EXPECT_EQ(events(UserQuestsDataManager::progressEvent), 1);
    // The steps were 1 and 2. The later one replaces the earlier, so 2 is pending and not 3.
    // Reading the value also clears it, as the next line shows.
    EXPECT_EQ(player().getPendingProgressDeltaForUserQuest(1), 2);
    EXPECT_EQ(player().getPendingProgressDeltaForUserQuest(1), 0);
}

TEST_F(UserQuests, KeepTheirProgressIfTheAppIsKilled) {
    const auto start = [] {
        quests::start();
        quests::setBalance(ECurrency::XP, 60);
        quests::publish({{{.id = 1, .tasks = 10}}}, {});
    };
    inEarlierRun([&] {
        start();
        // Let the quest arrive before the progress, as in the app, where it arrives before the first hand.
        engine::testing::step();
        progress(1, 7);
        engine::testing::step();
    });
    start();
    // The second start has published the same quest again, which must not set the stored count
    // back to 0.
    EXPECT_EQ(state(), "1:running 7");
}

// The app is killed at two moments of the claim: when the lobby is notified, and when the chips are paid.
TEST_F(UserQuests, PayARewardOnceEvenIfTheAppIsKilled) {
    // The handlers end the process with _exit, which runs no destructors or exit handlers, so
    // nothing is saved on the way out. Each handler is tried in a run of its own.
    const std::function<void()> waysToDie[] = {
        [] { SignalManager::currencyBalanceChangedSignal.connect([status = 0](auto&&...) { _exit(status); }); },
        [] {
            SignalManager::OnFutureEventChanged.connect([lastEvent = UserQuestsDataManager::doneEvent](int type) {
                if (type == lastEvent)
                    _exit(0);
            });
        },
    };
    inEarlierRun([] {
        quests::setBalance(ECurrency::COIN, 1000);
        launch();
        progress(2, 1);
        engine::testing::step();
    });
    for (const auto& prepareToDie : waysToDie)
        inEarlierRun([&] {
            launch();
            // The handler is connected after the launch, so that only signals from the claim can
            // end the app.
            prepareToDie();
            claim(2);
            ADD_FAILURE() << "the app must have been killed";
        });
    inEarlierRun([] {
        launch();
        // Both interrupted claims have left the balance at 1000 and the reward uncollected. Quest
        // 2 pays 200 chips, and now the claim goes through.
        EXPECT_EQ(coins(), 1000);
        EXPECT_TRUE(claim(2));
        EXPECT_EQ(coins(), 1200);
    });
    launch();
    EXPECT_EQ(coins(), 1200);
    EXPECT_FALSE(claim(2));
    EXPECT_EQ(events(UserQuestsDataManager::doneEvent), 0u) << "the lobby must not announce a collected reward";
}

// The player completes a quest and returns after forty days. The app is killed while it pays the reward.
TEST_F(UserQuests, PayARewardOnceIfTheyExpireUncollected) {
    // No configuration is published here, so the app has its stored quests but can't look up what
    // they pay.
    const auto comeBack = [] {
        PlayerAtScreen::setServerTime(wednesday + 40 * day);
        quests::start();
        UserQuestUnlocker::getInstance().unlockUserQuestsIfRequired();
    };
    inEarlierRun([] {
        quests::setBalance(ECurrency::COIN, 1000);
        launch();
        progress(2, 1);
        engine::testing::step();
    });
    inEarlierRun([&] {
        comeBack();
        EXPECT_TRUE(player().getUserQuest(2)) << "its reward isn't known yet";
        player().checkAndSaveDataToFile();
    });
    const std::function<void()> waysToDie[] = {
        [] { SignalManager::currencyBalanceChangedSignal.connect([status = 0](auto&&...) { _exit(status); }); },
        [] {
            SignalManager::OnFutureEventChanged.connect([lastEvent = UserQuestsDataManager::doneEvent](int type) {
                if (type == lastEvent)
                    _exit(0);
            });
        },
    };
    for (const auto& prepareToDie : waysToDie)
        inEarlierRun([&] {
            comeBack();
            // Here the handler is connected before the launch, because the payment follows from
            // the configuration that launch publishes, without any claim.
            prepareToDie();
            launch();
            ADD_FAILURE() << "the app must have been killed";
        });
    comeBack();
    launch();
    EXPECT_EQ(coins(), 1200);
    EXPECT_EQ(state(), "4:running 0, 5:running 0, 6:running 0");

    // The next day's configuration no longer contains the quest.
    progress(5, 1);
    PlayerAtScreen::setServerTime(wednesday + 41 * day + 1);
    quests::publish(TestQuests::numbered(7, 18), {});
    // A numbered quest pays a hundred chips times its number, so quest 5 adds 500 to the 1200. The
    // new list starts at 7, so the amount must come from the earlier configuration.
    EXPECT_EQ(coins(), 1700);

    // This time, the new configuration arrives on the same day.
    FutureEventsManager::getInstance().clearAllFutureEventsByType(UserQuestsDataManager::paidEvent);
    // Six daily quests have been given out so far, so the next is the seventh of the list from 7
    // to 18, which is 13.
    EXPECT_EQ(state(), "13:running 0, 14:running 0, 15:running 0");
    progress(13, 1);
    progress(14, 1);
    for (int i = 0; i < 2; ++i)
        quests::publish(TestQuests::numbered(14, 18), {});
    // Quest 13 has left the list and is paid at once: 1700 + 1300. Publishing the same list again
    // adds nothing. Quest 14 is complete too, but it's still offered and waits for its claim.
    EXPECT_EQ(coins(), 3000);
    EXPECT_EQ(state(), "14:claimable 1, 15:running 0");
    EXPECT_EQ(events(UserQuestsDataManager::paidEvent), 1) << "the lobby must report it";
}

TEST_F(UserQuests, BringPointsOnlyInTheSeasonInWhichTheyEnd) {
    // A quest that ends in the very second in which a season starts brings no points. If the
    // season began one second earlier, it brings all 5.
    constexpr int64_t end = wednesday + 10 * 3600;
    for (const auto& [start, points] : {std::pair{end - 1, 5}, {end, 0}})
        inEarlierRun([start = start, points = points] {
            battle_pass::start();
            quests::start();
            quests::setBalance(ECurrency::XP, 60);
            quests::publish({{{.id = 1, .battlePassPoints = 5}}}, {});
            player().addUserQuest(1, CLAIMABLE, end);
            battle_pass::publish({.start = start});
            UserQuestUnlocker::getInstance().unlockUserQuestsIfRequired();
            EXPECT_EQ(quests::balance(ECurrency::BATTLE_PASS_POINTS), points);
        });
}

TEST_F(UserQuests, AreDeletedPermanently) {
    inEarlierRun([] {
        launch();
        progress(1, 1);
        player().checkAndSaveDataToFile();
        // The text must have this order and no spaces.
        const std::string text = ZvFileUtils::getInstance().getDecryptedStringFromEncryptedFile(
            engine::files::writablePath() + "cdn_others/user_quests/user_quests.json");
        // The expiry time is the midnight after the start: 1782864000 + 86400 = 1782950400. Status
        // 3 is CLAIMABLE, as the next run confirms.
        const std::string first =
            R"({"userQuests":[{"questID":1,"status":3,"numTasksCompleted":1,"expiryTime":1782950400},)";
        const std::string last = R"("numQuestsPlayedMap":{"1":3,"2":3},"userQuestsExtraData":[]})";
        EXPECT_TRUE(text.starts_with(first) && text.ends_with(last)) << text;
    });
    inEarlierRun([] {
        quests::start();
        EXPECT_EQ(player().getUserQuest(1)->status, CLAIMABLE);
        EXPECT_EQ(player().getNumberOfQuestsPlayedForType(DAILY), 3);
        // The quests are deleted permanently, even if changes were still to be saved.
        player().setUserQuestStatus(1, CLAIMED);
        // The changed status may still be unsaved at this point. Neither the move to the
        // background nor the next step may write the old quests back.
        UserDataDeletionManager::getInstance().deleteAllDataOnDevice();
        SignalManager::applicationDidEnterBackground();
        engine::testing::step();
    });
    quests::start();
    EXPECT_TRUE(player().getUserQuestMap().empty());
    EXPECT_EQ(player().getNumberOfQuestsPlayedForType(DAILY), 0);
}

TEST_F(UserQuests, EstimateTheirPositionFromXPIfDataWasCleared) {
    GameUserPreferences::Inst().checkAndSetClearDataFlag(true);
    launch(1050);
    // 1050 XP are taken as 40 daily quests and one weekly quest already played. The launch then
    // adds the first batch of three for each type.
    EXPECT_EQ(player().getNumberOfQuestsPlayedForType(DAILY), 40 + 3);
    EXPECT_EQ(player().getNumberOfQuestsPlayedForType(WEEKLY), 1 + 3);
}
