/*
 * Plays sequences of balance changes, kills and restarts against a simulated backend, then
 * compares what the device and the backend hold. Code passed to inEarlierRun() stands for a run of
 * the app that has ended, so the next launch() finds just what that run stored or reported. Within
 * a run, settle() gives calls time to finish before a test looks at callsTo() or atBackend().
 * Chips at a table are part of the balance: initializeInGameCurrency() sets the count with which
 * later counts are compared, so it comes first. A new player starts with 30000 coins and no gems.
 */
#include "app_core/account/UserDetailManager.h"
#include "app_core/collectables/UserCollectableManagerV2.h"
#include "app_core/http/ServerReports.h"
#include "app_core/settings/AppConfig.h"
#include "app_core/wallet/CurrencyGenerator.h"
#include "app_core/wallet/UserCurrencyManager.h"
#include "engine/store/Store.h"
#include "tests/EarlierRun.h"
#include "tests/app_core/account/PlayerStory.h"

using enum ECurrency;

namespace {

constexpr const char* registration = "/user/createOrUpdateV2";

class MoneyStories : public PlayerStory {
protected:
    static UserCurrencyManager& wallet() { return UserCurrencyManager::getInstance(); }
    static std::string report(ECurrency currency) {
        return "/user/" + std::to_string(UserDetailManager::localUserId()) + "/userCurrency/" +
               ECurrency_toString(currency);
    }
    // Returns -1 if the backend has no record of the currency, so that a missing report can be
    // told from a reported balance of 0.
    int64_t atBackend(ECurrency currency) const {
        return std::atoll(backend::Records(players)
                              .get(UserDetailManager::localUserId(), "currency", ECurrency_toString(currency), "-1")
                              .c_str());
    }
    // In the end, the app and the backend must have the same balances.
    void expectBackendAgrees() const {
        for (const ECurrency currency : {COIN, XP, GEMS, FAMEPOINTS, BATTLE_PASS_POINTS}) {
            // A currency without a record passes. This check alone therefore doesn't show that a
            // report has arrived; atBackend() or callsTo() does.
            const int64_t kept = atBackend(currency);
            EXPECT_TRUE(kept == -1 || kept == wallet().getUserBalance(currency))
                << ECurrency_toString(currency) << " " << kept;
        }
    }
};

TEST_F(MoneyStories, WalletFollowsTheChipsAtTheTable) {
    launch();
    std::vector<std::pair<int64_t, int64_t>> changes;
    const ScopedConnection listener = SignalManager::currencyBalanceChangedSignal.connect(
        [&](ECurrency, int64_t from, int64_t to, int, int, ECurrencySource, int64_t) {
            changes.emplace_back(from, to);
        });
    // Each step passes the total number of chips in front of the player, not the difference to the
    // step before.
    const auto table = [](int64_t chips) { return [chips] { wallet().saveOnInGameAmountChange(COIN, chips); }; };
    wallet().initializeInGameCurrency(COIN, 2000);
    // The balance moves by the difference to the last known chips. 2600 after 2000 adds 600, the
    // same count again adds nothing, and 0 takes all 2600 away: 30600 - 2600 = 28000. The buy-in
    // of 1000 raises the known chips without touching the balance, so the count of 1000 that
    // follows isn't taken for a win. 1700 then adds 700.
    const std::pair<std::function<void()>, int64_t> evening[] = {
        {table(2000), 30000},
        {table(2600), 30600},
        {table(2600), 30600},
        {table(0), 28000},
        {[] { wallet().onBuyIn(COIN, 1000); }, 28000},
        {table(1000), 28000},
        {table(1700), 28700},
    };
    for (const auto& [step, balance] : evening) {
        step();
        EXPECT_EQ(wallet().getUserBalance(COIN), balance);
    }
    // Steps that leave the balance as it is must not send the signal, so seven steps cause only
    // three changes.
    EXPECT_EQ(changes, (std::vector<std::pair<int64_t, int64_t>>{{30000, 30600}, {30600, 28000}, {28000, 28700}}));
    settle();
    // Changes at the table aren't reported one by one. They wait for flushPendingSyncs().
    EXPECT_TRUE(callsTo(report(COIN)).empty());

    // The second visit has nothing left to report. The number of calls must stay at two, which are
    // the rejected call and its repetition.
    for (int visit = 0; visit < 2; ++visit) {
        wallet().flushPendingSyncs();
        settle();
        // The first call of each run is rejected, since there is no login yet.
        const auto reports = callsTo(report(COIN));
        ASSERT_EQ(reports.size(), 2U);
        // The report after a flush carries the total balance. The single changes are no longer
        // known, hence the delta of 0 and the neutral source.
        EXPECT_TRUE(reports[1].starts_with("?balance=28700&delta=0&source=UNKOWN"));
    }
    expectBackendAgrees();
}

TEST_F(MoneyStories, BalanceIsKeptIfTheAppIsKilledAtTheTable) {
    inEarlierRun([this] {
        launch();
        // The player neither leaves the table nor flushes anything before this run ends, so the
        // win of 600 must have been stored when the chips changed.
        wallet().initializeInGameCurrency(COIN, 2000);
        wallet().saveOnInGameAmountChange(COIN, 2600);
        wallet().addToPendingCurrency(COIN, 700);
    });
    launch();
    EXPECT_EQ(wallet().getUserBalance(COIN), 30600);
    // The pending 700 are kept apart from the balance until they are credited. The first visit
    // makes 30600 + 700 = 31300 of it, and the second must find nothing to add.
    for (int visit = 0; visit < 2; ++visit) {
        wallet().addAllPendingCurrenciesToUserBalance();
        EXPECT_EQ(wallet().getUserBalance(COIN), 31300);
    }
    settle();
    expectBackendAgrees();
}

// Kills the app during and after an atomic write that marks a reward as claimed and pays it.
TEST_F(MoneyStories, RewardIsPaidOnceIfTheAppIsKilledWhileSaving) {
    // Both runs make the same claim and differ only in whether the process ends before the outer
    // write does. The checks at the start prove that no part of an earlier claim is left.
    const auto claim = [&](bool killedWithin) {
        inEarlierRun([&] {
            launch();
            EXPECT_FALSE(GameUserPreferences::Inst().getIsFacebookLoginRewardCollected());
            EXPECT_EQ(wallet().getUserBalance(COIN), 30000);
            EXPECT_EQ(wallet().getUserBalance(GEMS), 0);
            {
                const GameUserPreferences::OneWrite write;
                GameUserPreferences::Inst().setIsFacebookLoginRewardCollected(true);
                {
                    // The end of a nested write must not save anything by itself. Otherwise the
                    // killed run would leave 5 gems without the coins, and the next claim would
                    // not start with 0 gems.
                    const GameUserPreferences::OneWrite inner;
                    wallet().changeUserBalance(GEMS, 5, ECurrencySource::SPIN_WHEEL);
                }
                wallet().changeUserBalance(COIN, 500, ECurrencySource::SPIN_WHEEL);
                settle();
                // Reports must wait for the end of the outer write too. If they were sent now, the
                // backend would know of a reward that the device loses when it's killed.
                EXPECT_TRUE(callsTo(report(COIN)).empty() && callsTo(report(GEMS)).empty());
                // _exit() runs no destructors, so the outer write is never completed, just as if
                // the system had killed the app. The exit status passes on failed checks.
                if (killedWithin)
                    _exit(HasFailure() ? 1 : 0);
            }
            settle();
            EXPECT_FALSE(callsTo(report(COIN)).empty() || callsTo(report(GEMS)).empty());
        });
    };
    // The killed claim has to come first: the second one can then show that the reward is still
    // available. In the end it has been paid once, as 30000 + 500 coins and 5 gems.
    claim(true);
    claim(false);
    launch();
    EXPECT_TRUE(GameUserPreferences::Inst().getIsFacebookLoginRewardCollected());
    EXPECT_EQ(wallet().getUserBalance(COIN), 30500);
    EXPECT_EQ(wallet().getUserBalance(GEMS), 5);
    expectBackendAgrees();
}

TEST_F(MoneyStories, BackendGetsTheBalanceAfterALostReport) {
    launch();
    wallet().initializeInGameCurrency(COIN, 2000);
    wallet().saveOnInGameAmountChange(COIN, 2600);
    // Only the next report is lost. The backend still has no record afterwards, although the
    // device has 30600 coins.
    backend->breakNext(report(COIN));
    wallet().flushPendingSyncs();
    settle();
    EXPECT_EQ(atBackend(COIN), -1);

    wallet().changeUserBalance(COIN, 500, ECurrencySource::SPIN_WHEEL);
    settle();
    const auto reports = callsTo(report(COIN));
    // The first call is the lost one. The change of 500 then leads to a report that is sent twice
    // with equal parameters. It contains the whole balance, 30000 + 600 + 500 = 31100, so it also
    // makes up for the lost win.
    ASSERT_EQ(reports.size(), 3U);
    EXPECT_EQ(reports[1], reports[2]);
    EXPECT_EQ(atBackend(COIN), 31100);
    expectBackendAgrees();
}

TEST_F(MoneyStories, HigherBalanceFromTheBackendIsAdopted) {
    launch();
    // Sets the balance that the backend claims in its next answer to a registration, then
    // registers again so that the wallet has to deal with it.
    const auto answerWith = [this](int64_t coins) {
        backend->answerNext(registration, 200,
                            R"({"userId":)" + std::to_string(UserDetailManager::localUserId()) +
                                R"(,"existingUser":true,"userCoinBalance":)" + std::to_string(coins) + "}");
        UserDetailManager::inst()->createOrUpdateUserInfoOnRestServer();
        settle();
    };
    // Each case has the balance on the device, the one reported and the one expected. A lower
    // reported balance is ignored. A higher one is adopted in the first case, but not in the last:
    // 30000, the amount every new player gets, doesn't replace the 100 coins that are left.
    const std::array<int64_t, 3> cases[] = {
        {30000, 50000, 50000}, {30000, 25000, 30000}, {60000, 50000, 60000}, {100, 30000, 100}};
    for (const auto& [local, reported, result] : cases) {
        wallet().setUserBalance(COIN, local, ECurrencySource::SPIN_WHEEL);
        // The same answer a second time must not change the result, so the reported balance
        // replaces the local one and isn't added to it.
        for (int time = 0; time < 2; ++time) {
            answerWith(reported);
            EXPECT_EQ(wallet().getUserBalance(COIN), result)
                << local << " on the device, " << reported << " at the backend";
        }
    }

    // The player is at a table.
    wallet().setUserBalance(COIN, 30000, ECurrencySource::SPIN_WHEEL);
    // Adopting a balance must leave the known chips at 2000. The count of 2600 then adds 600 to
    // the adopted 50000.
    wallet().initializeInGameCurrency(COIN, 2000);
    answerWith(50000);
    wallet().saveOnInGameAmountChange(COIN, 2600);
    EXPECT_EQ(wallet().getUserBalance(COIN), 50600);
}

TEST_F(MoneyStories, PurchaseBeforeRegistrationAddsToTheOldBalance) {
    inEarlierRun([&] {
        launch();
        wallet().setUserBalance(COIN, 490'100, ECurrencySource::SPIN_WHEEL);
        wallet().setUserBalance(GEMS, 7, ECurrencySource::SPIN_WHEEL);
        settle();
        // The player reinstalls the game and buys something immediately.
        engine::store().wipe();
        // The preferences also keep values in memory, which would survive the wipe of the store
        // within this process.
        GameUserPreferences::Inst().clearAllCache();
        wallet().initUserBalanceForFirstTimeIfNeeded();
        for (const auto& [currency, amount] : {std::pair{COIN, 500'000}, {GEMS, 20}}) {
            // The payment and the note that it was bought belong in one write. If a kill could
            // separate them, the next start would not know which part of the balance to add to the
            // old one.
            const GameUserPreferences::OneWrite together;
            wallet().changeUserBalance(currency, amount, ECurrencySource::RAGULAR_INAPP);
            wallet().noteBought(currency, amount);
        }
        wallet().changeUserBalance(GEMS, -5, ECurrencySource::SPIN_WHEEL_TICKET);
    });
    // The old 490100 coins and the 500000 bought make 990100; the 30000 for a new player aren't
    // added. The second start must not add the purchase again.
    for (int start = 0; start < 2; ++start) {
        launch();
        EXPECT_EQ(wallet().getUserBalance(COIN), 990'100);
        EXPECT_EQ(wallet().getUserBalance(GEMS), 22) << "7 from before, and 15 that are left of the 20 bought";
        expectBackendAgrees();
    }
}

TEST_F(MoneyStories, LossIsKeptIfTheAppIsKilledAfterIt) {
    // Reports 60000 coins, then loses 50000 - 10000 = 40000 of them at the table. The backend
    // still has the old balance, because losses there aren't reported at once.
    const auto lose = [this] {
        wallet().setUserBalance(COIN, 60000, ECurrencySource::SPIN_WHEEL);
        settle();
        wallet().initializeInGameCurrency(COIN, 50000);
        wallet().saveOnInGameAmountChange(COIN, 10000);
        EXPECT_EQ(atBackend(COIN), 60000);
    };
    inEarlierRun([&] {
        launch();
        lose();
    });
    inEarlierRun([&] {
        launch();
        // The backend's 60000 is higher than the stored 20000 but must not undo the loss. The
        // launch reports the lower balance instead.
        EXPECT_EQ(wallet().getUserBalance(COIN), 20000);
        EXPECT_EQ(atBackend(COIN), 20000);
        lose();
    });
    // If the device loses its data, only the balance known to the backend is restored.
    engine::store().wipe();
    launch();
    EXPECT_EQ(wallet().getUserBalance(COIN), 60000);
}

TEST_F(MoneyStories, SpentGemsStaySpentIfTheAppIsKilled) {
    inEarlierRun([&] {
        launch();
        wallet().setUserBalance(GEMS, 10, ECurrencySource::SPIN_WHEEL);
        settle();
        // The app is killed before the report is sent.
        wallet().changeUserBalance(GEMS, -5, ECurrencySource::SPIN_WHEEL_TICKET);
    });
    // At the first start the backend still knows of 10 gems. The 5 on the device must win, and the
    // second start checks that this lasts.
    for (int start = 0; start < 2; ++start) {
        launch();
        EXPECT_EQ(wallet().getUserBalance(GEMS), 5);
        expectBackendAgrees();
    }
}

TEST_F(MoneyStories, SpendingWhileTheBackendRespondsIsKept) {
    launch();
    wallet().setUserBalance(COIN, 60000, ECurrencySource::SPIN_WHEEL);
    wallet().setUserBalance(GEMS, 10, ECurrencySource::SPIN_WHEEL);
    settle();
    // The request is under way while the player spends. Its answer is handled in settle(), after
    // both changes, and must not bring back the 60000 coins or 10 gems known before.
    UserDetailManager::inst()->createOrUpdateUserInfoOnRestServer();
    wallet().changeUserBalance(COIN, -20000, ECurrencySource::UNKOWN);
    wallet().changeUserBalance(GEMS, -4, ECurrencySource::SPIN_WHEEL_TICKET);
    settle();
    EXPECT_EQ(wallet().getUserBalance(COIN), 40000);
    EXPECT_EQ(wallet().getUserBalance(GEMS), 6);
    expectBackendAgrees();
}

TEST_F(MoneyStories, AListenerCanSpendDuringABalanceChange) {
    launch();
    const int64_t price = 100;
    const ScopedConnection listener = SignalManager::currencyBalanceChangedSignal.connect(
        [price](ECurrency, int64_t, int64_t, int, int, ECurrencySource source, int64_t) {
            // The listener's own change sends the same signal again. Without the check of the
            // source, it would call itself without end.
            if (source == ECurrencySource::SPIN_WHEEL)
                wallet().changeUserBalance(COIN, -price, ECurrencySource::UNKOWN);
        });
    wallet().changeUserBalance(COIN, 1000, ECurrencySource::SPIN_WHEEL);
    settle();
    // 30000 + 1000 - 100. The outer change must not write its own result over that of the nested
    // one.
    EXPECT_EQ(wallet().getUserBalance(COIN), 30900);
    EXPECT_EQ(atBackend(COIN), 30900);
}

TEST_F(MoneyStories, GemsAreGeneratedOnceAfterTwoDaysAway) {
    const auto start = [this] {
        launch();
        CurrencyGenerator::getInstance(GEMS).initialize(GEMS, 7200, 1, 3);
    };
    // Credits what is due first and updates the timer afterwards, since the new balance decides
    // whether it has to run.
    const auto collect = [] {
        CurrencyGenerator::getInstance(GEMS).applyGeneratedAmount(AppConfig::Ins().getCurrentServerTimeMs());
        CurrencyGenerator::getInstance(GEMS).checkAndResetTimer(AppConfig::Ins().getCurrentServerTimeMs());
        return wallet().getUserBalance(GEMS);
    };
    inEarlierRun([&] {
        start();
        // No timer has run yet, so nothing is due. This call starts it.
        EXPECT_EQ(collect(), 0);
    });
    // Two days contain 24 intervals of 7200 seconds, but the cap of 3 limits the credit.
    engine::testing::moveClocks(2 * 86400);
    inEarlierRun([&] {
        start();
        EXPECT_EQ(collect(), 3);
        EXPECT_EQ(collect(), 3);
        settle();
    });
    start();
    EXPECT_EQ(collect(), 3);
    settle();
    expectBackendAgrees();
}

TEST_F(MoneyStories, TrophiesWonBeforeTheListIsLoadedAreAdded) {
    auto& collectables = UserCollectableManagerV2::getInstance();
    const auto countOf = [&](int32_t trophy) {
        const auto record = collectables.getUserCollectableById(UserDetailManager::localUserId(), trophy);
        return record ? record->count : 0;
    };
    const auto kept = [this](const char* trophy) {
        return backend::Records(players).get(UserDetailManager::localUserId(), "collectableV2", trophy);
    };
    inEarlierRun([&] {
        // The player has no account yet.
        collectables.addMyUserCollectable(4001, true, false);
        launch();
        EXPECT_EQ(countOf(4001), 1);
        EXPECT_EQ(kept("4001"), "1");
        // The backend gets 9 of each of these trophies without the device knowing about them.
        for (const char* trophy : {"4002", "4003", "4004"})
            backend::Records(players).keep(UserDetailManager::localUserId(), "collectableV2", trophy, "9");
    });
    const auto listOf = [] {
        return "/userCollectablesV2/" + std::to_string(UserDetailManager::localUserId()) + "/userCollectable/getByType";
    };
    inEarlierRun([&] {
        launch();
        // The player wins trophies, but the list of those at the backend can't be loaded. Then the app is killed.
        for (const int32_t trophy : {4002, 4003, 4003}) {
            // Each win tries to load the list again, so the call has to be broken each time.
            backend->breakNext(listOf());
            collectables.addMyUserCollectable(trophy, true, false);
            settle();
        }
        // Without the list, the device counts only its own two wins.
        EXPECT_EQ(countOf(4003), 2);
        backend->breakNext(listOf());
        collectables.addMyUserCollectable(4004, false, false);
        settle();
        // The backend must keep its 9. Reporting the device's count of 1 now would erase the older
        // trophies.
        EXPECT_EQ(kept("4002"), "9");
    });
    launch();
    // Once the list can be loaded, the wins are added to it: 9 + 1 for 4002 and 9 + 2 for 4003.
    // 4004 was passed with false as the second argument and stays at 9.
    for (const auto& [trophy, count] : {std::pair{"4001", "1"}, {"4002", "10"}, {"4003", "11"}, {"4004", "9"}}) {
        EXPECT_EQ(kept(trophy), count) << trophy;
        EXPECT_EQ(std::to_string(countOf(std::atoi(trophy))), count) << trophy;
    }
    EXPECT_TRUE(ServerReports::getInstance().all(ServerReports::collectable).empty());
}

TEST_F(MoneyStories, TrophiesWonOfflineAreReportedLater) {
    const auto waiting = [] { return ServerReports::getInstance().all(ServerReports::collectable); };
    using Waiting = std::map<std::string, std::string>;
    const auto win = [](int32_t trophy) {
        UserCollectableManagerV2::getInstance().addMyUserCollectable(trophy, true, false);
        settle();
    };
    const auto start = [this] { launch(); };

    const auto add = [] {
        return "/userCollectablesV2/" + std::to_string(UserDetailManager::localUserId()) + "/userCollectable/add";
    };

    inEarlierRun([&] {
        start();
        for (int time = 0; time < 2; ++time) {
            backend->breakNext(add());
            win(4002);
        }
        // Two failed reports of one trophy share an entry, which holds the total count of 2.
        EXPECT_EQ(waiting(), (Waiting{{"4002", "2,0,0"}}));
    });
    inEarlierRun([&] {
        start();
        // The first call is rejected, since there is no login yet.
        const auto calls = callsTo(add());
        ASSERT_EQ(calls.size(), 2U);
        EXPECT_TRUE(calls[1].starts_with("?collectableId=4002&finalCount=2&isThisASyncRetry=true"));
        EXPECT_TRUE(waiting().empty());
    });
    // The report that succeeded in the run before must not be sent again.
    start();
    EXPECT_TRUE(callsTo(add()).empty());
    EXPECT_EQ(backend::Records(players).get(UserDetailManager::localUserId(), "collectableV2", "4002"), "2");

    // The report of the first trophy succeeds, that of the second fails.
    win(4003);
    EXPECT_TRUE(waiting().empty());
    backend->breakNext(add());
    win(4003);
    // The entry has the total of 2 and not just the one win that failed, so a later retry can send
    // it as the final count.
    EXPECT_EQ(waiting(), (Waiting{{"4003", "2,0,0"}}));
}

} // namespace
