/*
 * Extends the lobby rig with what the fame leagues need: level tables, rewards and a server that
 * announces seasons. The constructor loads the tables, and a test then sets points and calls
 * season to start or change a season. season answers the config request itself and returns once
 * the answer has been taken in. The managers are singletons, so most helpers are static and only
 * shorten the access to them.
 */
#pragma once

#include "Classes/shell/LoadingTables.h"
#include "Classes/world_tour/FameSystemController.h"
#include "Classes/world_tour/FameSystemDataManager.h"
#include "app_core/content/GenericFeatureConfigManager.h"
#include "app_core/events/FutureEventHelper.h"
#include "app_core/http/GameHttpHelper.h"
#include "app_core/wallet/CurrencyLevelBenefitsDataManager.h"
#include "app_core/wallet/DbCurrencyLevel.h"
#include "tests/EarlierRun.h"
#include "tests/lobby/LobbyRig.h"

// The lobby, for tests of the fame leagues. Seasons last 100 seconds.
class LeagueRig : public LobbyRig {
public:
    // A season that starts at 1000 ends at 1100, so a test can let the next one start at 1100
    // without a gap.
    static constexpr int64_t seasonSeconds = 100;

    // With the directory of an earlier run, the rig finds the files which that run has saved.
    explicit LeagueRig(engine::Size pixels = {600, 270}, const std::string& directory = "")
        : LobbyRig(pixels, directory) {
        loadTables();
    }

    // Sets the server's time to `now` and lets the server announce a season that begins at `start`. Both are in
    // seconds.
    static void season(int64_t start, int64_t now) {
        // The clock is moved before the request, so the code that handles the answer already sees
        // the new time.
        setServerTime(now);
        // The answer stays installed after this function has returned, so it holds `start` by
        // value. Any other request fails with -1 and an empty body.
        engine::http().setAnswer([start](const engine::RefPtr<engine::HttpRequest>& request) {
            const bool isSeason = request->url().find("featureName=FAME_SYSTEM") != std::string::npos;
            return engine::make<engine::HttpResponse>(request, isSeason ? 200 : -1, isSeason ? configOf(start) : "");
        });
        GenericFeatureConfigManager& configs = GenericFeatureConfigManager::getInstance();
        configs.fetchFeatureConfig(EAppFeature::FAME_SYSTEM);
        // Waits for both: the levels must know the new start, and no request may still be under
        // way when the test goes on.
        EXPECT_TRUE(engine::testing::stepUntil(
            [&] { return levels().getSeasonStartTime() == start && GameHttpHelper::inst().isIdle(); }));
    }

    static FameSystemDataManager& levels() { return FameSystemDataManager::getInstance(); }
    static UserCurrencyManager& wallet() { return UserCurrencyManager::getInstance(); }
    static int64_t points() { return wallet().getUserBalance(ECurrency::FAMEPOINTS); }
    static void setPoints(int64_t points) {
        wallet().setUserBalance(ECurrency::FAMEPOINTS, points, ECurrencySource::INIT_USER_BALANCE);
    }
    // The level must exist, since the result is used without a check. Levels count from 1.
    static int64_t startOf(int level) { return DbCurrencyLevel::getLevelByLevelId(ECurrency::FAMEPOINTS, level)->min; }

private:
    // Prepares the levels and their rewards, as the loading screen does.
    static void loadTables() {
        levels().conversionMode = 1;
        for (const auto& range : LoadingTables::maxFameFill())
            levels().addMaxFillPercentageRanges(range);
        int level = 0;
        // The position in the table gives the level, starting with 1, and all four kinds of
        // benefit get the same percentage.
        for (const int64_t percent : LoadingTables::levelBenefits()) {
            const auto benefits = CurrencyLevelBenefits::create(++level);
            for (const int32_t kind : {0, 1, 2, 3})
                benefits->addBenefit(CurrencyLevelBenefits::ECurrencyLevelBenefits{kind}, percent);
            CurrencyLevelBenefitsDataManager::getInstance().addLevelCurrencyBenefit(level, benefits);
        }
        // Called just to create the helper before a test wins points; the result isn't needed.
        FutureEventHelper::getInstance();
    }
    // Builds the answer with the two season times in numberConfigMap. A start of 1000 gives a
    // season_start_time of 1000 and a season_end_time of 1100.
    static std::string configOf(int64_t start) {
        const std::string times = R"("season_start_time": )" + std::to_string(start) + R"(, "season_end_time": )" +
                                  std::to_string(start + seasonSeconds);
        return R"({"isActive": true, "startTime": -1, "endTime": -1, "minAppVersion": -1, "maxAppVersion": -1,
            "minCurrency0": -1, "maxCurrency0": -1, "minCurrency1": -1, "maxCurrency1": -1, "minCurrency2": -1,
            "maxCurrency2": -1, "strConfigMap": {"current_season_name": "Season of Hearts",
            "previous_season_name": "Season of Diamonds"}, "numberConfigMap": {)" +
               times + R"(}, "floatConfigMap": {}, "boolConfigMap": {}, "numberConfigList1": [],
            "numberConfigList2": []})";
    }
};
