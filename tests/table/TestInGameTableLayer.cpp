#include "Classes/rooms/SitNGoConfigManager.h"
#include "Classes/table/InGameTableLayer.h"
#include "app_core/AppConfig.h"
#include "app_core/TableAssetManager.h"
#include "engine/drawing/Sprite.h"
#include "tests/ScreenRig.h"

#include <gtest/gtest.h>

namespace {

constexpr const char* plain = "table_bg.jpg";

std::vector<std::string> pictures(const engine::Node& layer) {
    std::vector<std::string> names;
    for (const auto& child : layer.children()) {
        const std::string& path = static_cast<engine::Sprite*>(child.get())->image();
        names.push_back(path.substr(path.rfind('/') + 1));
    }
    return names;
}

} // namespace

TEST(InGameTableLayer, LaysTheFittingTableOverThePlainOne) {
    ScreenRig rig;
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
        BaseSceneManager::getInst()->setContextVariables(each.game, each.variation, EConnectionMode::ONLINE);
        BaseSceneManager::getInst()->setBuyInAmount(each.buyIn);
        const auto layer = InGameTableLayer::create();
        EXPECT_EQ(pictures(*layer), each.expected) << static_cast<int>(each.game) << " " << each.buyIn;
        for (const auto& picture : layer->children())
            EXPECT_EQ(picture->boundingBox().size(), rig.size()) << "as large as the screen";
    }

    // An event without its picture does not look like the tournament of that buy-in.
    SitNGoConfigManager::setInstance(std::make_shared<SitNGoConfigManager>());
    SitNGoConfigManager::getInstance()->currentConfig = std::make_shared<SitNGoConfig>();
    SitNGoConfigManager::getInstance()->currentConfig->eventType = 3;
    BaseSceneManager::getInst()->setContextVariables(EGameId::SITNGO, EGameVariation::NONE, EConnectionMode::ONLINE);
    EXPECT_EQ(pictures(*InGameTableLayer::create()), std::vector<std::string>{plain});
}
