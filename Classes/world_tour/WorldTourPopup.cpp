#include "Classes/world_tour/WorldTourPopup.h"

#include "Classes/world_tour/SagaMapConfig.h"
#include "Classes/world_tour/SagaMapLocationInfo.h"
#include "Classes/world_tour/SagaMapManager.h"
#include "Classes/world_tour/SagaMapUIUtils.h"
#include "Classes/world_tour/SagamapAlbumPopup.h"
#include "Classes/world_tour/UserSagaMapLocationInfo.h"
#include "Classes/world_tour/UserSagaMapLocationManager.h"
#include "app_core/content/AssetPathHelper.h"
#include "app_core/content/DownloadManager.h"
#include "app_core/events/SignalManager.h"
#include "app_core/settings/AppConfig.h"
#include "app_core/settings/GameUserPreferences.h"
#include "app_core/text/LocalizationManager.h"
#include "app_core/ui_core/PanZoomLayerV2.h"
#include "app_core/ui_core/PopupManager.h"
#include "app_core/ui_core/ZvUI.h"
#include "engine/actions/Scheduler.h"
#include "engine/drawing/Sprite.h"
#include "engine/files/Files.h"
#include "engine/widgets/Button.h"
#include "zvui/GenericTwoButtonPopupV2.h"

#include <numbers>

using GameUserPreferencesKeys::SAGAMAP_ALBUM_SEEN_PENDING;

namespace {

constexpr float largestScale = 1.5f;
constexpr float activeScale = 1.3f;
constexpr float eventCheckSeconds = 10;
// Once the player has opened the map this many times, it also zooms to events.
constexpr int openingsBeforeEvents = 3;

// Distances of the buttons and the album from the edges of the screen.
constexpr float buttonInset = 60;
constexpr float albumInset = 110;

constexpr uint8_t errorDimmer = 220;

// The popup type with which onGenericRewardPopupClaim reports the reward for completing a location.
constexpr int64_t completionReward = 1;

engine::Vec2 placeOf(const SagaMapLocationInfo& location) {
    return {location.coordinateX, location.coordinateY};
}

} // namespace

// Opening

engine::RefPtr<Popup> WorldTourPopup::showPopupOrError() {
    if (SagaMapManager::getInstance().canShowWorldTourPopup()) {
        const auto popup = show();
        SignalManager::refreshFUEPointer();
        return popup;
    }
    const auto popup = zvui::GenericTwoButtonPopupV2::show(
        {.title = translated("Error Occured!"),
         .text = translated("World Tour is not available at the moment.\n Please try after sometime.")});
    if (popup)
        popup->setBGLayerOpacity(errorDimmer);
    return popup;
}

engine::RefPtr<WorldTourPopup> WorldTourPopup::show() {
    SagaMapManager::getInstance().deleteAllUnusedAssets();
    UserSagaMapLocationManager::getInstance().checkAndUpdateAllUserLocationStates();
    const auto popup = create();
    if (!popup)
        return nullptr;
    PopupManager::open(popup, PopupIDs::SAGA_MAP_WORLD_TOUR_POPUP);
    if (const auto shown = UserSagaMapLocationManager::getInstance().getCurrentEventLocation())
        popup->closeWhenOutdated(
            [id = shown->locationId] {
                const auto event = UserSagaMapLocationManager::getInstance().getCurrentEventLocation();
                return event ? event->locationId : id;
            },
            [] { show(); });
    GameUserPreferences& preferences = GameUserPreferences::Inst();
    preferences.incrementNumOfTimesSagamapPopupSeen();
    if (preferences.getNumberOfTimesSagamapPopupSeen() == 1) {
        showInfoPopup();
        SagaMapUIUtils::showFUEPopup();
    }
    return popup;
}

engine::RefPtr<WorldTourPopup> WorldTourPopup::create() {
    const auto popup = engine::make<WorldTourPopup>();
    return popup->init() ? popup : nullptr;
}

void WorldTourPopup::showInfoPopup() {
    const auto popup = zvui::GenericTwoButtonPopupV2::showTextOnlyPopup(
        SagaMapManager::getInstance().getPathForInfoPopupCSB(), PopupIDs::SAGAMAP_INFO_POPUP);
    if (!popup)
        return;
    popup->setPopupMode(zvui::GenericTwoButtonPopupV2::MODE::MODE_CENTER_BUTTON);
    popup->closeOnBackgroundTouch = true;
}

bool WorldTourPopup::init() {
    if (!SlideInPopup::init() || !panZoomLayer)
        return false;
    setBGLayerOpacity(255);
    eventCheckCountdown = eventCheckSeconds;
    return true;
}

std::string WorldTourPopup::getCSBFilePath() {
    return SagaMapManager::getInstance().getPathForMapPopupCSB();
}

SlideInPopup::AnimationCSBSpecs WorldTourPopup::getSlideInOutAnimPaths() {
    AnimationCSBSpecs specs{getCSBFilePath(), "center_pop_in", "center_pop_out"};
    specs.repeatAnim = "animation0";
    return specs;
}

// Between its slides, the map's own animation moves only clouds and ships.
void WorldTourPopup::runRepeatOrNonRepeatAnim() {
    SlideInPopup::runRepeatOrNonRepeatAnim();
    engine::Scheduler::setDecorative(bgNode);
}

void WorldTourPopup::onSlideOutStart() {
    engine::Scheduler::setDecorative(bgNode, false);
    SlideInPopup::onSlideOutStart();
}

void WorldTourPopup::setInAndOutPositions() {
    const engine::Size screen = AppConfig::Ins().screenSize;
    inPosition = outPosition = {screen.width / 2, screen.height / 2};
}

void WorldTourPopup::extractElementsFromCSB() {
    const engine::Size screen = AppConfig::Ins().screenSize;
    if (engine::Node* hud = bgNode->child("hud")) {
        albumFileNode = hud->child("FileNode_Layer_albumbutton");
        ZvUI::findAndAttachTesselButton(albumFileNode, "album_button", [this](engine::Widget*) { clickOnAlbum(); });
        infoButton = attachButton("info_button");
    }
    alignHUDElements();

    engine::RefPtr<engine::Node> map = bgNode->child("map_elements");
    if (!map || !bg2Node)
        return;
    locationNodesLow = map->child("location_nodes_low");
    locationNodesHigh = map->child("location_nodes_high");
    pathNodes = map->child("path_nodes");
    if (!locationNodesLow || !locationNodesHigh || !pathNodes)
        return;

    // Put the origin of the map's layer in the corner of the screen.
    const auto holder = engine::makeAndInit<engine::Node>();
    holder->setPosition((bg2Node->size().width - screen.width) / 2, (bg2Node->size().height - screen.height) / 2);
    engine::Node* parent = bg2Node->child("pan_zoom_parent");
    (parent ? parent : bg2Node)->addChild(holder);
    const auto layer = PanZoomLayerV2::create();
    panZoomLayer = layer.get();
    layer->SetMaxScale(largestScale);
    layer->SetPanBoundsRect({0, 0, screen.width, screen.height});
    holder->addChild(layer);
    map->removeFromParentAndCleanup(false);
    map->setPosition(screen.width / 2, screen.height / 2);
    layer->addChild(map);

    refreshPathAndNodes();
    autoZoomAtActiveLocation();
    checkAndWobbleAlbum();
    fetchPostcards();
}

// Downloads the pictures that players get as rewards early, so that they are ready when the player collects one.
void WorldTourPopup::fetchPostcards() {
    for (const auto& record : UserSagaMapLocationManager::getInstance().getAllUserLocations()) {
        const auto location = SagaMapManager::getInstance().getLocation(record->locationId);
        const std::string id = location ? GenericPrize::getCollectableIDFromVector(location->completionRewards) : "";
        const std::string path = AssetPathHelper::getPathForCollectableImageForAlbum(id);
        if (!id.empty() && !engine::files::exists(path))
            DownloadManager::getinstance().downloadFileTakeURLFromPath(path);
    }
}

// On wide screens, moves the buttons to the edges.
void WorldTourPopup::alignHUDElements() {
    const float half = AppConfig::Ins().screenSize.width / 2;
    for (engine::Node* button :
         {static_cast<engine::Node*>(bgNode->child("close_button")), static_cast<engine::Node*>(infoButton)})
        if (button)
            button->setPositionX(std::max(button->position().x, half - buttonInset));
    if (albumFileNode)
        albumFileNode->setPositionX(std::min(albumFileNode->position().x, -(half - albumInset)));
}

void WorldTourPopup::onEnter() {
    initSignals();
    SlideInPopup::onEnter();
}

void WorldTourPopup::initSignals() {
    progressConnection = SignalManager::onUserSagaMapLocationInfoChanged.connect([this] { refreshPathAndNodes(); });
    claimConnection = SignalManager::onGenericRewardPopupClaim.connect([this](int64_t type) {
        if (type != completionReward)
            return;
        GameUserPreferences::Inst().setBoolForKey(SAGAMAP_ALBUM_SEEN_PENDING, true);
        checkAndWobbleAlbum();
    });
}

void WorldTourPopup::refreshPathAndNodes() {
    // The map is closing, so don't change it any more.
    if (!panZoomLayer || markedToClose())
        return;
    addLocationNodes();
    drawPaths();
    checkAndShowLocationUnlockAnimations();
}

// The first view

void WorldTourPopup::autoZoomAtActiveLocation() {
    const LocationPtr location = locationToZoomAt();
    if (!location || !getLocNodeLowFromMap(location->locationId))
        return;
    const engine::Size screen = AppConfig::Ins().screenSize;
    panZoomLayer->autoZoomAt(engine::Vec2{screen.width / 2, screen.height / 2} + placeOf(*location), activeScale);
}

WorldTourPopup::LocationPtr WorldTourPopup::locationToZoomAt() {
    using enum EventLocationNodeState;
    SagaMapManager& tour = SagaMapManager::getInstance();
    const auto unlocked = UserSagaMapLocationManager::getInstance().getAllUnlockedLocations();
    const auto all = UserSagaMapLocationManager::getInstance().getAllUserLocations();

    // First choice: the location whose table the player has just left, but only once.
    if (!tour.hasAutoZoomed)
        for (const auto& record : unlocked)
            if (record->locationId == tour.locationIdToFocus || record->locationId == tour.currentLocationId) {
                tour.hasAutoZoomed = true;
                if (auto location = tour.getLocation(record->locationId))
                    return location;
                break;
            }
    // Second choice: a location on the path with a reward to collect.
    for (const auto& record : all) {
        auto location = tour.getLocation(record->locationId);
        if (location && location->locationType == ESagaMapLocationType::PATH &&
            record->progressState == ESagaMapUserLocationState::COMPLETE_REWARD_NOT_COLLECTED)
            return location;
    }
    // Third choice: an event, if the player already knows the map.
    if (GameUserPreferences::Inst().getNumberOfTimesSagamapPopupSeen() >= openingsBeforeEvents)
        for (const auto& record : all) {
            auto location = tour.getLocation(record->locationId);
            if (!location || location->locationType != ESagaMapLocationType::EVENT)
                continue;
            const EventLocationNodeState state = tour.getEventLocationState(location);
            if (state >= UNLOCKED && state <= COLLECT_COMPLETION_PRIZE)
                return location;
            break;
        }
    for (const auto& record : unlocked)
        if (auto location = tour.getLocation(record->locationId))
            return location;
    return nullptr;
}

// Paths

void WorldTourPopup::drawPaths() {
    const auto config = SagaMapManager::getInstance().getConfig();
    if (!config)
        return;
    const std::vector<int64_t>& ids = config->mapPathLocationIDs;
    for (size_t i = 1; i < ids.size(); ++i) {
        const auto from = config->getLocationInfoForID(ids[i - 1]);
        const auto to = config->getLocationInfoForID(ids[i]);
        if (!from || !to)
            continue;
        if (!enabledPathSpritesById.contains(from->locationId))
            drawPath(*from, *to);
        const auto way = enabledPathSpritesById.find(from->locationId);
        if (way == enabledPathSpritesById.end())
            continue;
        const UserSagaMapLocationManager& player = UserSagaMapLocationManager::getInstance();
        const auto record = player.getUserSagaMapLocationInfo(to->locationId);
        way->second->setVisible(player.isUserLocationComplete(to->locationId) ||
                                (record && record->progressState != ESagaMapUserLocationState::LOCKED));
    }
}

// Draws a pale path between two locations, and above it a glowing one that is shown once the player can take it.
void WorldTourPopup::drawPath(const SagaMapLocationInfo& from, const SagaMapLocationInfo& to) {
    const engine::Vec2 way = placeOf(to) - placeOf(from);
    for (const bool enabled : {false, true}) {
        const auto sprite = engine::Sprite::create(getImageFileForDistance(enabled, way.length()));
        if (!sprite)
            continue;
        sprite->setScaleX(way.length() / sprite->size().width);
        sprite->setRotation(-std::atan2(way.y, way.x) * 180 / std::numbers::pi_v<float>);
        sprite->setPosition(placeOf(from));
        sprite->setAnchor({0, 0.5f});
        pathNodes->addChild(sprite);
        if (enabled)
            enabledPathSpritesById[from.locationId] = sprite;
    }
}

std::string WorldTourPopup::getImageFileForDistance(bool enabled, float distance) {
    const char* length = distance > 200   ? "_11.png"
                         : distance > 150 ? "_09.png"
                         : distance > 100 ? "_07.png"
                         : distance > 50  ? "_05.png"
                                          : "_04.png";
    return SagaMapManager::getInstance().getPathForBasePackage() + "/paths/" + (enabled ? "glow" : "un_glow") + length;
}

// Buttons

void WorldTourPopup::checkAndWobbleAlbum() {
    if (!albumFileNode)
        return;
    const bool pending = GameUserPreferences::Inst().getBoolForKey(SAGAMAP_ALBUM_SEEN_PENDING, false);
    albumFileNode->stopAll();
    if (pending)
        ZvUI::runInnerLoopActionAnimationOnFileNode(albumFileNode, getCSBFilePath(), "loop_action");
    else
        ZvUI::runInnerNonLoopActionOnFileNode(albumFileNode, getCSBFilePath(), "anim_stopper");
    for (engine::Node* badge : ZvUI::findAllNodesWithName(albumFileNode, "notif_parent"))
        badge->setVisible(pending);
}

void WorldTourPopup::clickOnAlbum() {
    if (markedToClose())
        return;
    GameUserPreferences::Inst().setBoolForKey(SAGAMAP_ALBUM_SEEN_PENDING, false);
    SagamapAlbumPopup::show();
    checkAndWobbleAlbum();
}

void WorldTourPopup::click(engine::Widget* sender, engine::ETouchPhase phase) {
    if (phase == engine::ETouchPhase::ENDED && sender) {
        if (sender == infoButton)
            showInfoPopup();
        if (sender == closeButton)
            SagaMapManager::getInstance().locationIdToFocus = -1;
    }
    SlideInPopup::click(sender, phase);
}

// Updates

void WorldTourPopup::update(float dt) {
    eventCheckCountdown -= dt;
    if (eventCheckCountdown < 0) {
        triggerNodeUpdatesIfEventNodeChanges();
        eventCheckCountdown = eventCheckSeconds;
    }
    SlideInPopup::update(dt);
}

void WorldTourPopup::triggerNodeUpdatesIfEventNodeChanges() {
    const auto record = UserSagaMapLocationManager::getInstance().getCurrentEventLocation();
    if (!record)
        return;
    const SagaMapManager& tour = SagaMapManager::getInstance();
    const EventLocationNodeState state = tour.getEventLocationState(tour.getLocation(record->locationId));
    if (std::exchange(lastEventLocationState, state) != state)
        refreshPathAndNodes();
}

void WorldTourPopup::close(bool playSound) {
    SagaMapManager::getInstance().deleteAllUnusedAssets();
    SlideInPopup::close(playSound);
}

void WorldTourPopup::closeOnBackButton() {
    close(false);
}
