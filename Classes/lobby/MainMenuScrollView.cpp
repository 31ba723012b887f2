#include "Classes/lobby/MainMenuScrollView.h"

#include "Classes/lobby/MainMenuScrollTile.h"
#include "Classes/ring_feature/SitNGoAndChaadarUIHelper.h"
#include "Classes/ui/Destinations.h"
#include "app_core/content/EAssetDownloadType.h"
#include "app_core/content/ECDNConfigType.h"
#include "app_core/events/FutureEventTypes.h"
#include "app_core/events/SignalManager.h"
#include "app_core/settings/AppConfig.h"
#include "app_core/settings/Editions.h"
#include "app_core/ui_core/ZvAnimationUtils.h"
#include "app_core/ui_core/ZvSignalConnectionControllerNode.h"
#include "app_core/ui_core/ZvUI.h"
#include "engine/drawing/Sprite.h"
#include "engine/http/BundleDownload.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/ImageView.h"
#include "engine/widgets/ScrollView.h"

namespace {

constexpr const char* sceneFile = "csd_resources/MainMenuScrollView.csb";
constexpr const char* glareImage = "csd_resources/ui/common/glare.png";

// When the lobby opens, the strip scrolls a little to show that it can be scrolled.
constexpr float scrollHintPercent = 20;
constexpr float scrollHintSeconds = 1;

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

// Nodes that stand on both sides of the tiles if there are few.
constexpr const char* decorations[] = {"stage_dealer", "stage_sign"};

// Shows the decorations, scaled down to fit narrow screens.
void standBesideTiles(engine::Node* lobby, float room) {
    for (const char* name : decorations) {
        engine::Node* prop = ZvUI::findNodeWithName(lobby, name);
        if (!prop)
            continue;
        const float share = std::min(room / (prop->size().width * prop->scale()), 1.0f);
        const float lower = prop->size().height * prop->scale() * (1 - share) / 2;
        const float x = prop->position().x;
        prop->setPosition(std::copysign(std::min(std::abs(x), room / 2), x), prop->position().y - lower);
        prop->setScale(prop->scale() * share);
        prop->setVisible(true);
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
    // Restore the anchor from the scene file, which the base class has changed. The lobby positions other nodes
    // relative to the strip's vertical centre.
    setAnchor(anchorInFile);
    connectSignals();
    addButtons();
    checkDataAndRefreshUI(false);
    return true;
}

void MainMenuScrollView::addTo(engine::Node* lobby) {
    arrange(lobby);
    if (room == 0) {
        innerScrollView->scrollTo(scrollHintPercent);
        innerScrollView->scrollTo(0, scrollHintSeconds, false);
    }
    lobby->addChild(this);
}

void MainMenuScrollView::arrange(engine::Node* lobby) {
    const float screen = AppConfig::Ins().screenSize.width;
    const float width = std::min(innerScrollView->innerSize().width, screen);
    const float before = std::exchange(room, (screen - width) / 2);
    innerScrollView->setClipping(room == 0);
    innerScrollView->setSize({width, size().height});
    setSize(innerScrollView->size());
    setPositionX(position().x + room - before);
    if (room > 0)
        // The decorations may also cover the empty margins before the first tile and after the last one.
        standBesideTiles(lobby, room + getStartXPadding());
    else
        for (const char* name : decorations)
            ZvUI::findAndSetNodeVisible(lobby, name, false);
}

void MainMenuScrollView::repopulateTiles() {
    BaseScrollViewWithSpinner::repopulateTiles();
    // Events may have begun since the lobby opened.
    if (room > 0 && innerScrollView->innerSize().width > innerScrollView->size().width) {
        arrange(parent());
        SignalManager::refreshFUEPointer();
    }
}

void MainMenuScrollView::addGlare(engine::Node* lobby) {
    const auto glare = engine::Sprite::create(glareImage);
    if (!glare || isTeenPattiEdition())
        return;
    const float width = AppConfig::Ins().screenSize.width;
    const float height = size().height;
    const float y = position().y - 0.015f * height;
    const auto at = [&](float share) { return engine::Vec2{(share + 0.075f) * width, y}; };
    ZvAnimationUtils::addGlare(lobby, glareImage, 1, 0.9f * height / glare->size().height, 0, at(0), at(0.2f), at(0.8f),
                               at(1), 0, 0.5f, 1, 0.5f, 3);
}

void MainMenuScrollView::connectSignals() {
    const auto listen = [this](auto& signal, auto fn) {
        ZvSignalConnectionControllerNode::listen(this, signal, std::move(fn));
    };
    const auto refresh = [this] { checkDataAndRefreshUI(true); };
    listen(SignalManager::OnFutureEventChanged, [refresh](int type) {
        if (type == FutureEventTypes::miniGameKeys)
            refresh();
    });
    listen(SignalManager::onParsingCDNConfigJsonFile,
           [refresh](int type, bool ok, const std::shared_ptr<GenericFeatureConfig>& config) {
               if (ok && config && ECDNConfigType{type} == ECDNConfigType::META_GAME_SYSTEM_CONFIG)
                   refresh();
           });
    listen(SignalManager::onAssetDownloadQueueV2DownloadResult,
           [this](int status, int type, const std::string&, int64_t configType, const std::string&) {
               onPackageDownloaded(status, type, configType);
           });
    listen(SignalManager::onTimeOverSignal, [refresh](int what) {
        if (what == SignalManager::lobbyTiles)
            refresh();
    });
    listen(SignalManager::onTrophyPointsProgress, [refresh](int64_t, int64_t, int64_t) { refresh(); });
}

void MainMenuScrollView::onPackageDownloaded(int status, int downloadType, int64_t configType) {
    const bool isReady = status < 0 || status == engine::BundleDownload::sameVersion;
    if (EAssetDownloadType{downloadType} != EAssetDownloadType::FEATURE_BASE_PACKAGE || !isReady || !isRunning())
        return;
    const auto package = static_cast<ECDNConfigType>(configType);
    if (package == ECDNConfigType::SITNGO_EVENT_CONFIG)
        SitNGoAndChaadarUIHelper::getInstance().removeTextureForSitngoEvent();
    if (package == ECDNConfigType::SITNGO_EVENT_CONFIG || package == ECDNConfigType::META_GAME_SYSTEM_CONFIG)
        checkDataAndRefreshUI(true);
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
