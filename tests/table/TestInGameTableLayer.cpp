/*
 * Checks which pictures the table layer stacks for a game, its variation and its stakes. The tests
 * fill the shared managers first and create the layer afterwards, because the layer picks its
 * pictures from them when it is created. The results are compared by file name in the order of the
 * children: the plain table comes first, and a more specific picture, if there is one, follows it.
 * The last test also updates an existing layer with the state of a room.
 */
#include "Classes/cards/VADGameStateClass.h"
#include "Classes/rooms/SitNGoConfigManager.h"
#include "Classes/table/InGameTableLayer.h"
#include "app_core/content/TableAssetManager.h"
#include "app_core/content/TableLocationManager.h"
#include "app_core/settings/AppConfig.h"
#include "engine/drawing/Sprite.h"
#include "engine/files/Files.h"
#include "tests/ScreenRig.h"

#include <gtest/gtest.h>

namespace {

constexpr const char* plain = "table_bg.jpg";

// Returns the file names without their folders, in child order. The cast is unchecked, so each
// child of the layer must be a Sprite. For a path without a slash, rfind gives npos, and adding 1
// wraps to 0, so the whole path is kept.
std::vector<std::string> pictures(const engine::Node& layer) {
    std::vector<std::string> names;
    for (const auto& child : layer.children()) {
        const std::string& path = static_cast<engine::Sprite*>(child.get())->image();
        names.push_back(path.substr(path.rfind('/') + 1));
    }
    return names;
}

} // namespace

TEST(InGameTableLayer, ShowsTheTablePictureOfEachGame) {
    ScreenRig rig;
    // The number in a tournament picture's name is the highest buy-in that it serves: 100,000
    // still gets the 100000 picture, but 100,001 gets the 1000000 one. With a buy-in of -1 the
    // tournament gets the lowest picture.
    const struct {
        EGameId game;
        EGameVariation variation = EGameVariation::NONE;
        int64_t buyIn = -1;
        std::vector<std::string> expected;
    } cases[] = {
        {EGameId::CHAADAR, EGameVariation::NONE, -1, {plain}},
        {EGameId::POKER, EGameVariation::NONE, -1, {plain}},
        {EGameId::SITNGO, EGameVariation::NONE, -1, {plain, "table_bgv2_sitngo_100000.jpg"}},
        {EGameId::SITNGO, EGameVariation::NONE, 100'000, {plain, "table_bgv2_sitngo_100000.jpg"}},
        {EGameId::SITNGO, EGameVariation::NONE, 100'001, {plain, "table_bgv2_sitngo_1000000.jpg"}},
        {EGameId::SITNGO, EGameVariation::NONE, 100'000'001, {plain, "table_bgv2_sitngo_1000000000.jpg"}},
        {EGameId::TEENPATTI, EGameVariation::TPT_999, -1, {plain}},
        {EGameId::TEENPATTI, EGameVariation::TPT_4xBLIND, -1, {plain, "table_bg_4x_blind.jpg"}},
        {EGameId::TEENPATTI, EGameVariation::NONE, -1, {plain}},
    };
    for (const auto& each : cases) {
        // The manager is shared by all the cases, so each one sets the game, the variation and the
        // buy-in. Otherwise the 100,000,001 of one case could still be there in the next.
        BaseSceneManager::getInst()->setContextVariables(each.game, each.variation, EConnectionMode::ONLINE);
        BaseSceneManager::getInst()->setBuyInAmount(each.buyIn);
        const auto layer = InGameTableLayer::create();
        EXPECT_EQ(pictures(*layer), each.expected) << static_cast<int>(each.game) << " " << each.buyIn;
        for (const auto& picture : layer->children())
            EXPECT_EQ(picture->boundingBox().size(), rig.size()) << "as large as the screen";
    }

    // A tournament event without its own picture must not look like the normal tournament with the same buy-in.
    SitNGoConfigManager::setInstance(std::make_shared<SitNGoConfigManager>());
    SitNGoConfigManager::getInstance()->currentConfig = std::make_shared<SitNGoConfig>();
    SitNGoConfigManager::getInstance()->currentConfig->eventType = 3;
    // The first tournament case used the same context and got the 100000 picture. The event type
    // is what leaves only the plain table here.
    BaseSceneManager::getInst()->setContextVariables(EGameId::SITNGO, EGameVariation::NONE, EConnectionMode::ONLINE);
    EXPECT_EQ(pictures(*InGameTableLayer::create()), std::vector<std::string>{plain});
}

TEST(InGameTableLayer, AlternatesDownloadedPokerTables) {
    ScreenRig rig;
    AppConfig::Ins().tableImageCount = 2;
    const std::string picture = engine::files::readText("csd_resources/ui/login_layer/table_bg.jpg");
    // Both files are put where the asset manager looks for them, so they count as downloaded.
    // Their content is the same, as only the names are compared.
    for (const int number : {1, 2})
        ScreenRig::file(TableAssetManager::getInstance().getLocalStoraFilePath(EGameId::POKER, number), picture);
    BaseSceneManager::getInst()->setCurrentGameId(EGameId::POKER);
    // The turn passes from one layer to the next and starts again after tableImageCount pictures:
    // 1, 2, then 1.
    for (const char* expected : {"table_bg_POKER_1.jpg", "table_bg_POKER_2.jpg", "table_bg_POKER_1.jpg"})
        EXPECT_EQ(pictures(*InGameTableLayer::create()), (std::vector<std::string>{plain, expected}));
}

// In the Teen Patti edition, the picture behind a plain Teen Patti table depends on the stakes. At first these are the
// stakes chosen in the lobby, then those of the room.
TEST(InGameTableLayer, TeenPattiStakesDecideTheLocation) {
    ScreenRig rig;
    AppConfig::Ins().app_id = 9;
    const std::string picture = engine::files::readText("csd_resources/ui/login_layer/table_bg.jpg");
    // The first two numbers of a location bound its stakes, and -1 leaves the upper end open. The
    // 500 chosen in the lobby therefore falls into the cheap location.
    TableLocationManager::getInstance().addTableLocation({0, 1001, ScreenRig::file("cheap.jpg", picture), "Cheap"});
    TableLocationManager::getInstance().addTableLocation({1001, -1, ScreenRig::file("dear.jpg", picture), "Dear"});
    BaseSceneManager::getInst()->setCurrentGameId(EGameId::TEENPATTI);
    BaseSceneManager::getInst()->setBuyInAmount(500);
    const auto layer = InGameTableLayer::create();
    const auto state = std::make_shared<VADGameStateClass>(5, 10, 1000, 100'000, 8000);
    // The first state puts the dear picture on top and returns true. The cheap one stays beneath
    // it, and the repeated call adds no fourth picture.
    EXPECT_TRUE(layer->updateTeenPattiLocationTableImage(true, state));
    EXPECT_FALSE(layer->updateTeenPattiLocationTableImage(true, state)) << "later states change nothing";
    EXPECT_EQ(pictures(*layer), (std::vector<std::string>{plain, "cheap.jpg", "dear.jpg"}));
}
