#pragma once

#include "Classes/quests/BattlePassDataManager.h"
#include "Classes/store/InAppItemsManagerV2.h"
#include "Classes/store/LocalInAppItemDefinitions.h"
#include "app_core/account/UserDetailManager.h"
#include "app_core/collectables/UserCollectableManagerV2.h"
#include "app_core/content/CDNCentralConfigManager.h"
#include "app_core/events/FutureEventTypes.h"
#include "app_core/events/FutureEventsManager.h"
#include "app_core/events/SignalManager.h"
#include "app_core/http/RestAPIDataState.h"
#include "app_core/settings/AppConfig.h"
#include "app_core/settings/GameUserPreferences.h"
#include "app_core/text/Utils.h"
#include "app_core/text/ZvFileUtils.h"
#include "app_core/wallet/GenericPrizeValidator.h"
#include "app_core/wallet/UserCurrencyManager.h"
#include "engine/files/Files.h"
#include "tests/EarlierRun.h"
#include "tests/PlayerAtScreen.h"

// The configuration of a Battle Pass season, in the format of the content network. The chips for each tier and level
// are a different power of two, so the balance shows which rewards were collected.
struct TestSeason {
    static constexpr int64_t firstStart = 1782864000;
    static constexpr int64_t length = 28 * 86400;

    std::vector<int64_t> points{0, 100, 300};
    int64_t start = firstStart;
    bool isActive = true;
    int64_t freePoints = 0;
    // A JSON list of prizes that replaces the chips of tier 1.
    std::string prizes;
    std::string levels = R"([{"prizes":[],"stringToInt64Map":{}},
        {"prizes":[{"type":0,"prizeID":2,"amount":50},{"type":0,"prizeID":2,"amount":5}],
         "stringToInt64Map":{"storeDiscount":10,"wheelExtraPercent":20,"secretGiftExtraPercent":30,
                             "dailyBonusExtraPercent":40}}])";
    // More JSON members: `strings` for "strConfigMap", and `more` for the season itself, each with a comma before it.
    std::string strings;
    std::string more;

    static int64_t chips(int tier, int level) { return int64_t{1} << (2 * tier + level); }
    std::string tile(int tier, int level) const {
        return R"({"battlePassLevel":)" + std::to_string(level) + R"(,"titleText":"Tile )" + std::to_string(tier) +
               "/" + std::to_string(level) + R"(","rewards":)" +
               (tier == 1 && !prizes.empty()
                    ? prizes
                    : R"([{"type":0,"prizeID":0,"amount":)" + std::to_string(chips(tier, level)) + "}]") +
               "}";
    }
    std::string json() const {
        std::string tiers;
        for (int i = 0; i < std::ssize(points); ++i)
            tiers += (i > 0 ? "," : "") + (R"({"Id":)" + std::to_string(i)) + R"(,"numOfBPPointsRequired":)" +
                     std::to_string(points[static_cast<size_t>(i)]) + R"(,"tileSpecs":[)" + tile(i, 0) + "," +
                     tile(i, 1) + "]}";
        return R"({"isActive":)" + std::string(isActive ? "true" : "false") + R"(,"startTime":0,"endTime":)" +
               std::to_string(start + length) +
               R"(,"minAppVersion":-1,"maxAppVersion":-1,"minCurrency0":-1,"maxCurrency0":-1,"minCurrency1":-1,)" +
               R"("maxCurrency1":-1,"minCurrency2":-1,"maxCurrency2":-1,"numberConfigMap":{},"floatConfigMap":{},)" +
               R"("boolConfigMap":{},"numberConfigList1":[],"numberConfigList2":[],"strConfigMap":{)" + strings +
               R"(},"seasonId":1,"currentSeasonName":"Now","previousSeasonName":"Before","seasonStartTime":)" +
               std::to_string(start) + R"(,"seasonEndTime":)" + std::to_string(start + length) +
               R"(,"initialFreeBPPs":)" + std::to_string(freePoints) +
               R"(,"sitngoBuyInBppRewardMap":{"1000":7},"inAppProductIDBppRewardMap":{"v2_regular_inapp_3":9},)" +
               R"("battlePassMileStones":[)" + tiers + R"(],"battlePassLevels":)" + levels + more + "}";
    }
};

// Runs the Battle Pass without its screens.
namespace battle_pass {

constexpr int64_t me = 11;
constexpr const char* product = "v2_battle_pass_1";

inline BattlePassDataManager& manager() {
    return BattlePassDataManager::getInstance();
}
inline int64_t balance(ECurrency currency) {
    return UserCurrencyManager::getInstance().getUserBalance(currency);
}
inline void earn(int64_t points) {
    UserCurrencyManager::getInstance().changeUserBalance(ECurrency::BATTLE_PASS_POINTS, points,
                                                         ECurrencySource::QUEST_COMPLETION_REWARD);
}

// Prepares the Battle Pass as the app does at its start, and sets the time to the season's second day.
inline void start() {
    AppConfig::Ins().battlepass_feature_enabled = true;
    engine::files::addSearchPath(engine::files::writablePath(), true);
    PlayerAtScreen::setServerTime(TestSeason::firstStart + 86400);
    UserDetailManager::initSharedInstance(nullptr);
    GameUserPreferences::Inst().setInt64ForKey(GameUserPreferencesKeys::KEY_USER_ID_V2, me);
    const auto validator = std::make_shared<GenericPrizeValidator>();
    for (const ECurrency currency : {ECurrency::COIN, ECurrency::GEMS, ECurrency::BATTLE_PASS_POINTS})
        validator->addValidCurrency(currency);
    for (const int box : {0, 1, 2})
        validator->addValidTreasureBoxes(box);
    validator->addValidCollectableV2Range(2001, 8000);
    manager().rewardValidator = validator;
    LocalInAppItemDefinitions::getInstance().initializeInAppItems();
    for (const ECurrency currency : {ECurrency::COIN, ECurrency::GEMS, ECurrency::BATTLE_PASS_POINTS})
        if (balance(currency) < 0)
            UserCurrencyManager::getInstance().setUserBalance(currency, 0, ECurrencySource::INIT_USER_BALANCE);

    UserCollectableManagerV2& collectables = UserCollectableManagerV2::getInstance();
    for (const auto& [id, type] : {std::pair{10101, ECollectableTypeV2::BATTLE_PASS},
                                   {10103, ECollectableTypeV2::BATTLE_PASS},
                                   {2101, ECollectableTypeV2::PROFILE_BANNER},
                                   {4101, ECollectableTypeV2::PROFILE_TAG}})
        collectables.addOrUpdateCollectableInVector(
            CollectableV2::create(id, type, "Item " + std::to_string(id), "", -1, 1, "", 0, "", 0, 1));
    collectables.getCollectableDataState().successFullyFetched();
}

// Simulates the server's response that the player owns no collectables.
inline void learnOwned() {
    UserCollectableManagerV2::getInstance().OnUserCollectablesFromServer(rapidjson::Document(rapidjson::kArrayType),
                                                                         true, me);
}

// Installs the configuration as if it had just been downloaded, and runs the frame in which it takes effect.
inline void publishText(const std::string& text) {
    CDNCentralConfigManager& content = CDNCentralConfigManager::getInstance();
    ZvFileUtils::getInstance().saveStringToEncryptedFile(
        content.getLocalPathForJsonEncryptedFile(ECDNConfigType::BATTLE_PASS_CONFIG, ""), text);
    content.getDataState(ECDNConfigType::BATTLE_PASS_CONFIG)->successFullyFetched();
    engine::testing::step();
}
inline void publish(const TestSeason& season) {
    publishText(season.json());
}

inline void buy() {
    SignalManager::onPurchaseSuccess(product);
}
// Returns the rewards that can be claimed, such as "0/0 1/0". Each is "tier/level".
inline std::string waiting() {
    std::vector<std::string> tiles;
    for (int tier = 0; tier < 20; ++tier)
        for (int level = 0; level < 4; ++level)
            if (manager().isMileStoneRewardsClaimable(tier, level))
                tiles.push_back(std::to_string(tier) + "/" + std::to_string(level));
    return Utils::join(tiles, " ");
}
inline size_t events() {
    return FutureEventsManager::getInstance().getFutureEventsByType(FutureEventTypes::battlePassReward).size();
}

} // namespace battle_pass
