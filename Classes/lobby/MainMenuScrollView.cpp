#include "Classes/lobby/MainMenuScrollView.h"

#include "Classes/lobby/MainMenuScrollTile.h"
#include "Classes/ui/Destinations.h"
#include "app_core/settings/AppConfig.h"
#include "app_core/settings/Editions.h"
#include "app_core/ui_core/ZvUI.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/ImageView.h"
#include "engine/widgets/ScrollView.h"

namespace {

constexpr const char* sceneFile = "csd_resources/MainMenuScrollView.csb";

using Type = EMainMenuCenterButtonType;

// Returns the tiles in their order on the screen. Events have a tile only while they are running.
std::vector<Type::Enum> tilesOfEdition(int appId) {
    switch (appId) {
    case Editions::poker:
    case Editions::poker2:
        return {Type::POKER_ONLINE, Type::SAGAMAP,       Type::BLACKJACK_ONLINE, Type::SITNGO_EVENT_TILE,
                Type::MINI_GAME,    Type::SITNGO_ONLINE, Type::CHAADAR_ONLINE,   Type::TRELLANO};
    case Editions::blackjack:
        return {Type::DUSKARA, Type::BLACKJACK_ONLINE, Type::SPIN_WHEEL};
    case Editions::teenPatti:
        return {Type::TEENPATTI_ONLINE,      Type::SAGAMAP, Type::TPT_4xBLIND, Type::POKER_ONLINE, Type::CHAADAR_ONLINE,
                Type::TPT_VARIATIONS_ONLINE, Type::VELMORA};
    default:
        return {};
    }
}

} // namespace

engine::RefPtr<MainMenuScrollView> MainMenuScrollView::create() {
    const auto root = ZvUI::createNodeFromTessel(sceneFile);
    const engine::RefPtr<engine::ScrollView> scrollView = ZvUI::find<engine::ScrollView>(root, "scroll_view", false);
    if (!scrollView)
        return nullptr;
    scrollView->removeFromParentAndCleanup(false);
    const auto strip = engine::make<MainMenuScrollView>();
    return strip->init(scrollView) ? strip : nullptr;
}

bool MainMenuScrollView::init(const engine::RefPtr<engine::ScrollView>& scrollView) {
    const engine::Vec2 anchorInFile = scrollView ? scrollView->anchor() : engine::Vec2{};
    if (!BaseScrollViewWithSpinner::init(scrollView))
        return false;
    // The lobby positions other nodes relative to the strip's vertical centre.
    setAnchor(anchorInFile);
    addButtons();
    checkDataAndRefreshUI(false);
    return true;
}

void MainMenuScrollView::addButtons() {
    tileTypes.clear();
    for (const Type::Enum tile : tilesOfEdition(AppConfig::Ins().app_id))
        if (Destinations::isThere(Type::getDestination(tile)))
            tileTypes.push_back(tile);
    innerScrollView->setScrollBar(false);
}

engine::RefPtr<engine::Widget> MainMenuScrollView::createNewTile(int index) {
    const auto tile = MainMenuScrollTile::create(engine::as<engine::ImageView>(sampleTile->clone()),
                                                 tileTypes[static_cast<size_t>(index)]);
    if (tile && index == 0)
        tile->takeTheLead();
    return tile;
}

engine::RefPtr<engine::Widget> MainMenuScrollView::pictureOf(Type::Enum type) {
    const auto found = std::find(tileTypes.begin(), tileTypes.end(), type);
    if (found == tileTypes.end())
        return nullptr;
    const auto tile = createNewTile(static_cast<int>(found - tileTypes.begin()));
    if (auto* button = ZvUI::find<engine::Button>(tile, "play_button"))
        button->setTouchEnabled(false);
    return tile;
}

int MainMenuScrollView::numberOfTiles() {
    addButtons();
    return static_cast<int>(tileTypes.size());
}

void MainMenuScrollView::checkDataAndRefreshUI(bool) {
    hideSpinner();
    repopulateTiles();
}

bool MainMenuScrollView::isTile(engine::Node* node) {
    return dynamic_cast<MainMenuScrollTile*>(node) != nullptr;
}
