#include "Classes/quests/BattlePassLevel.h"
#include "Classes/quests/BattlePassMileStone.h"
#include "Classes/quests/BattlePassTileSpec.h"
#include "app_core/collectables/CollectableIDHelper.h"
#include "app_core/wallet/EBattlePassLevelBenefits.h"
#include "backend/Content.h"
#include "cmake/Places.h"
#include "tests/app_core/account/AccountTest.h"
#include "tests/quests/BattlePassTest.h"

namespace {

class BattlePassConfigs : public AccountTest {
protected:
    BattlePassConfigs() { battle_pass::start(); }

    static std::shared_ptr<BattlePassConfig> read(const std::string& text) {
        rapidjson::Document document;
        document.Parse(text);
        return BattlePassConfig::createFromJsonObject(document, battle_pass::manager().rewardValidator);
    }
    static std::string replaced(std::string text, const std::string& from, const std::string& to) {
        const size_t at = text.find(from);
        EXPECT_NE(at, std::string::npos) << from;
        return at == std::string::npos ? text : text.replace(at, from.size(), to);
    }
};

} // namespace

TEST_F(BattlePassConfigs, AreRejectedIfRequiredFieldsAreMissing) {
    const std::string whole = TestSeason().json();
    const auto season = read(whole);
    ASSERT_TRUE(season);
    EXPECT_EQ(season->seasonStartTime, TestSeason::firstStart);
    EXPECT_EQ(season->backgroundImagePath, "");
    // A configuration is valid if it has at least one of three parts: the common members, the tiers or the levels.
    const std::string noCommon = replaced(whole, "minAppVersion", "else");
    const std::string noTiers = replaced(noCommon, "battlePassMileStones", "else");
    EXPECT_TRUE(read(noCommon));
    EXPECT_TRUE(read(noTiers));
    EXPECT_FALSE(read(replaced(noTiers, "battlePassLevels", "else")));
    for (const char* key : {"seasonId", "seasonStartTime", "seasonEndTime", "currentSeasonName", "previousSeasonName",
                            "initialFreeBPPs", "sitngoBuyInBppRewardMap", "inAppProductIDBppRewardMap"})
        EXPECT_FALSE(read(replaced(whole, key, "else"))) << key;
    for (const char* text : {"", "{", "[]", "5"})
        EXPECT_FALSE(read(text)) << text;
}

TEST_F(BattlePassConfigs, DamagedEntriesDoNotShiftTheOthers) {
    const std::string whole = TestSeason().json();
    const auto season =
        read(replaced(replaced(whole, R"("battlePassMileStones":[)", R"("battlePassMileStones":[5,{"Id":1},)"),
                      R"("battlePassLevels":[)", R"("battlePassLevels":[{"prizes":5},)"));
    ASSERT_TRUE(season);
    for (const int empty : {-1, 0, 1, 5})
        EXPECT_FALSE(season->getBattlePassMileStone(empty)) << empty;
    ASSERT_TRUE(season->getBattlePassMileStone(3));
    EXPECT_EQ(season->getBattlePassMileStone(3)->numOfBPPointsRequired, 100);
    EXPECT_EQ(season->getBattlePassMileStone(3)->getTileSpec(1)->titleText, "Tile 1/1");
    EXPECT_FALSE(season->getBattlePassMileStone(3)->getTileSpec(2));
    EXPECT_FALSE(season->getBattlePassLevel(0));
    using enum EBattlePassLevelBenefits;
    EXPECT_EQ(season->getBattlePassLevel(1)->getIntegerFromMap(storeDiscount, 3), 3);
    EXPECT_EQ(season->getBattlePassLevel(2)->getIntegerFromMap(secretGiftExtraPercent, 3), 30);

    // Prizes that the pass may not give are left out, but the tile stays.
    TestSeason odd;
    odd.prizes = R"([{"type":0,"prizeID":1,"amount":5},{"type":2,"prizeID":1001,"amount":1}])";
    EXPECT_TRUE(read(odd.json())->getBattlePassMileStone(1)->getTileSpec(0)->rewards.empty());
}

// Checks the seasons of the local backend.
TEST_F(BattlePassConfigs, OfTheLocalBackendAreValid) {
    engine::files::addSearchPath(inBuild("/assets"));
    rapidjson::Document tables;
    tables.Parse(engine::files::readText("sitngo_config_local.json"));
    std::set<std::string> buyIns;
    for (const auto& table : tables.GetArray())
        buyIns.insert(std::to_string(table["buyInAmount"].GetInt64()));

    backend::Content content(inSource("/backend/content"), [] { return std::string("http://here"); });
    rapidjson::Document catalogue;
    catalogue.Parse(content.json("configs/collectablev2_config/collectablev2_config.json").value_or(""));
    std::set<int32_t> known;
    for (const auto& entry : catalogue["collectables"].GetArray())
        known.insert(entry["collectableId"].GetInt());

    std::set<std::string> names;
    for (const int32_t turn : {1, 2}) {
        SCOPED_TRACE(turn);
        content.setTurn(turn);
        const std::string text = content.json("configs/battle_pass_config/battle_pass_config.json").value_or("");
        const auto season = read(text);
        ASSERT_TRUE(season);
        rapidjson::Document json;
        json.Parse(text);
        rapidjson::Document common;
        EXPECT_TRUE(GenericFeatureConfig::createFromJsonObject(json)) << "the common part is incomplete";
        EXPECT_TRUE(names.insert(season->currentSeasonName).second);
        EXPECT_EQ(season->seasonEndTime - season->seasonStartTime, 28 * 86400);
        EXPECT_EQ(season->endTime, season->seasonEndTime);

        ASSERT_EQ(season->battlePassMileStones.size(), 13U);
        int64_t before = -1;
        for (int tier = 0; tier < 13; ++tier) {
            SCOPED_TRACE(tier);
            const auto mileStone = season->getBattlePassMileStone(tier);
            ASSERT_TRUE(mileStone);
            EXPECT_GT(mileStone->numOfBPPointsRequired, std::exchange(before, mileStone->numOfBPPointsRequired));
            for (const int level : {0, 1}) {
                const auto tile = mileStone->getTileSpec(level);
                // The free tile of tier 0 is missing, since that tier takes no points.
                ASSERT_EQ(tile != nullptr, tier > 0 || level > 0);
                if (!tile)
                    continue;
                ASSERT_EQ(tile->rewards.size(), 1U) << "there must be exactly one valid prize";
                EXPECT_FALSE(tile->titleText.empty());
                const GenericPrize& prize = *tile->rewards.front();
                EXPECT_FALSE(prize.type == GenericPrize::EType::CURRENCY &&
                             ECurrency{prize.prizeID} == ECurrency::BATTLE_PASS_POINTS);
                if (prize.type != GenericPrize::EType::COLLECTABLE_V2)
                    continue;
                EXPECT_TRUE(known.contains(prize.prizeID));
                EXPECT_TRUE(
                    engine::files::exists(inSource("/backend/content/files/cdn_others/collectablev2/coll_img_main_") +
                                          std::to_string(prize.prizeID) + ".png"));
            }
        }
        for (const auto& [buyIn, points] : season->sitngoBuyInBppRewardMap)
            EXPECT_TRUE(buyIns.contains(buyIn)) << buyIn;
        EXPECT_EQ(season->sitngoBuyInBppRewardMap.size(), buyIns.size());
        for (const auto& [id, points] : season->inAppProductIDBppRewardMap)
            EXPECT_TRUE(InAppItemsManagerV2::getInstance().getItemWithId(id)) << id;
        ASSERT_TRUE(season->getBattlePassLevel(1));
        EXPECT_EQ(season->getBattlePassLevel(1)->prizes.size(), 2U);

        // The pictures are in the season's package.
        const std::string address = season->getAssetZipURL();
        const std::string package =
            inSource("/backend/content/files/") + Utils::removeFileExtension(Utils::getFileNameFromPath(address)) + "/";
        EXPECT_TRUE(engine::files::exists(package + season->getFileNameForAssetIntegrityVerification()));
        for (const std::string& path : {season->backgroundImagePath, season->backgroundTopBarImagePath,
                                        season->backgroundSideBarImagePath, season->loadingLayerImagePath}) {
            EXPECT_TRUE(path.starts_with(season->getAssetsLocalStoragePath() + "/")) << path;
            EXPECT_TRUE(engine::files::exists(package + Utils::getFileNameFromPath(path))) << path;
        }
    }
}
