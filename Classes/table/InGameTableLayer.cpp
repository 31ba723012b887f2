#include "Classes/table/InGameTableLayer.h"

#include "Classes/cards/VADGameStateClass.h"
#include "Classes/ring_feature/SitNGoAndChaadarUIHelper.h"
#include "Classes/rooms/SitNGoConfigManager.h"
#include "Classes/world_tour/SagaMapManager.h"
#include "app_core/content/TableAssetManager.h"
#include "app_core/content/TableLocationManager.h"
#include "app_core/settings/AppConfig.h"
#include "app_core/settings/Editions.h"
#include "app_core/ui_core/BaseSceneManager.h"
#include "engine/drawing/Sprite.h"
#include "engine/files/Files.h"

#include <array>

namespace {

constexpr const char* defaultTable = "csd_resources/ui/login_layer/table_bg.jpg";
constexpr const char* variationTable = "csd_resources/ui/login_layer/location_table_1.jpg";
constexpr const char* blindVariationTable = "csd_resources/ui/login_layer/table_bg_4x_blind.jpg";

struct TournamentRoom {
    int64_t highestBuyIn;
    const char* picture;
};
constexpr std::array<TournamentRoom, 5> tournamentRooms{{
    {100000, "cdn/room_themes/table_bgv2_sitngo_100000.jpg"},
    {1000000, "cdn/room_themes/table_bgv2_sitngo_1000000.jpg"},
    {10000000, "cdn/room_themes/table_bgv2_sitngo_10000000.jpg"},
    {100000000, "cdn/room_themes/table_bgv2_sitngo_100000000.jpg"},
    {INT64_MAX, "cdn/room_themes/table_bgv2_sitngo_1000000000.jpg"},
}};
// The types of tournament events that have a table picture of their own.
constexpr std::array eventTypesWithRoom{1, 3, 5};

// Number of poker tables that the player has joined since the start of the app. It selects the next table's background.
int pokerTables = 0;

} // namespace

bool InGameTableLayer::init() {
    if (!engine::Layer::init())
        return false;
    locationTakenFromState = false;
    addDefaultTableImage();
    addGameSpecificTableImage();
    return true;
}

void InGameTableLayer::fitAndAdd(const engine::RefPtr<engine::Sprite>& picture) {
    const engine::Size screen = AppConfig::Ins().screenSize;
    picture->setScale(screen.width / picture->size().width, screen.height / picture->size().height);
    picture->setNormalizedPosition({0.5f, 0.5f});
    addChild(picture);
}

void InGameTableLayer::addDefaultTableImage() {
    if (const auto picture = engine::Sprite::create(defaultTable))
        fitAndAdd(picture);
}

bool InGameTableLayer::doAddTableImage(const std::string& path) {
    const auto picture = path.empty() || !engine::files::exists(path) ? nullptr : engine::Sprite::create(path);
    if (picture)
        fitAndAdd(picture);
    return picture != nullptr;
}

void InGameTableLayer::addGameSpecificTableImage() {
    const int64_t location = SagaMapManager::getInstance().currentLocationId;
    if (location >= 0 && addSagamapTable(location))
        return;
    BaseSceneManager& table = *BaseSceneManager::getInst();
    const EConnectionMode connection = table.getCurrentConnectionMode();
    switch (table.getCurrentGameId()) {
    case EGameId::POKER:
        addPokerTableImage(connection);
        break;
    case EGameId::TEENPATTI:
        addTeenPattiBaseTableImage(table.getCurrentGameVariation(), connection);
        updateTeenPattiLocationTableImage(false, nullptr);
        break;
    case EGameId::SITNGO:
        addSitNGoTableImage(table.getBuyInAmount());
        break;
    default:
        break;
    }
}

bool InGameTableLayer::addSagamapTable(int64_t location) {
    return doAddTableImage(SagaMapManager::getInstance().getPathForTableBG(location));
}

bool InGameTableLayer::addPokerTableImage(EConnectionMode) {
    return doAddTableImage(TableAssetManager::getInstance().getRandomTableImagePath(
        EGameId::POKER, EGameVariation::NONE, 0, 0, pokerTables++));
}

bool InGameTableLayer::addSitNGoTableImage(int64_t buyIn) {
    const auto tournaments = SitNGoConfigManager::getInstance();
    const auto chosen = tournaments ? tournaments->currentConfig : nullptr;
    if (chosen && std::ranges::find(eventTypesWithRoom, chosen->eventType) != eventTypesWithRoom.end())
        return doAddTableImage(SitNGoAndChaadarUIHelper::getInstance().getPathForEventGameRoomTable());
    const auto* room = std::ranges::find_if(tournamentRooms,
                                            [buyIn](const TournamentRoom& each) { return buyIn <= each.highestBuyIn; });
    return doAddTableImage(room->picture);
}

bool InGameTableLayer::addTeenPattiBaseTableImage(EGameVariation variation, EConnectionMode) {
    if (!EGameVariation_isValid(static_cast<int>(variation)))
        return false;
    return doAddTableImage(variation == EGameVariation::TPT_4xBLIND ? blindVariationTable : variationTable);
}

bool InGameTableLayer::updateTeenPattiLocationTableImage(bool fromState,
                                                         const std::shared_ptr<VADGameStateClass>& state) {
    BaseSceneManager& table = *BaseSceneManager::getInst();
    if (locationTakenFromState || !isTeenPattiEdition() || SagaMapManager::getInstance().currentLocationId >= 0 ||
        table.getCurrentGameId() != EGameId::TEENPATTI || table.getCurrentGameVariation() != EGameVariation::NONE)
        return false;
    int64_t buyIn = table.getBuyInAmount();
    if (fromState && state) {
        // Each range of buy-ins has its own picture. This room's range begins just above its lowest buy-in.
        buyIn = state->minBuyIn + 1;
        locationTakenFromState = true;
    }
    return doAddTableImage(TableLocationManager::getInstance().getTableImagePathForBuyIn(buyIn));
}
