#include "Classes/world_tour/SagaMapConfig.h"
#include "Classes/world_tour/SagaMapLocationInfo.h"
#include "Classes/world_tour/SagaMapManager.h"
#include "Classes/world_tour/SagaMapUIUtils.h"
#include "Classes/world_tour/UserSagaMapLocationInfo.h"
#include "Classes/world_tour/UserSagaMapLocationManager.h"
#include "Classes/world_tour/WorldTourPopup.h"
#include "app_core/events/GameClock.h"
#include "app_core/settings/GameUserPreferences.h"
#include "app_core/text/LocalizationManager.h"
#include "app_core/ui_core/PanZoomLayerV2.h"
#include "app_core/ui_core/ZvTimerControllerNode.h"
#include "app_core/ui_core/ZvUI.h"
#include "engine/actions/Actions.h"
#include "engine/actions/Scheduler.h"
#include "engine/drawing/FillSprite.h"
#include "engine/drawing/Sprite.h"
#include "engine/files/Files.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/ImageView.h"
#include "engine/widgets/Text.h"

using GameUserPreferencesKeys::LAST_LEAF_NODES_IN_SAGAMAP;
using GameUserPreferencesKeys::NUM_TIMES_SAGAMAP_LOCATIONS_CLICKED;

namespace {

constexpr float wayGrowsSeconds = 2;
constexpr const char* fireworks[] = {"fireworks1", "fireworks2", "fireworks3"};

constexpr const char* handPointerFile = "csd_resources/hand_pointer_green.csb";
constexpr const char* handPointerName = "hand_pointer";
// Offset from the position of a location's marker to the place at which the hand points.
constexpr engine::Vec2 handPointerPlace{16, 40};

ESagaMapUserLocationState stateOf(const SagaMapLocationInfo& location, const WorldTourPopup::RecordPtr& record) {
    if (record)
        return record->progressState;
    return UserSagaMapLocationManager::getInstance().isUserLocationComplete(location.locationId)
               ? ESagaMapUserLocationState::COMPLETE_REWARD_COLLECTED
               : ESagaMapUserLocationState::LOCKED;
}

std::string fileFor(const SagaMapLocationInfo& location, ESagaMapUserLocationState state, bool high) {
    const SagaMapManager& tour = SagaMapManager::getInstance();
    return high ? tour.getPathForLocationNodeHigh(location.locationId, state)
                : tour.getPathForLocationNodeLow(location.locationId, state);
}

engine::Node* nodeOf(const std::map<int64_t, engine::RefPtr<engine::Node>>& nodes, int64_t locationId) {
    const auto found = nodes.find(locationId);
    return found == nodes.end() ? nullptr : found->second.get();
}

// Writes into the text node with this name. Does nothing if the scene file of the location's state doesn't have it.
void write(engine::Node* node, const char* name, const std::string& words) {
    auto* text = ZvUI::findOptional<engine::Text>(node, name);
    if (!text || text->string() == words)
        return;
    LocalizationManager::getInstance().setFontAndStringForUIText(text, words);
    ZvUI::scaleToFitUITextUsingComExtension(text, true);
}

} // namespace

engine::Node* WorldTourPopup::getLocNodeLowFromMap(int64_t locationId) const {
    return nodeOf(lowNodesById, locationId);
}

engine::Node* WorldTourPopup::getLocNodeHighFromMap(int64_t locationId) const {
    return nodeOf(highNodesById, locationId);
}

void WorldTourPopup::addLocationNodes() {
    const auto config = SagaMapManager::getInstance().getConfig();
    if (!config)
        return;
    for (const auto& location : config->locationInfos)
        checkAndUpdateLocationNode(
            location, UserSagaMapLocationManager::getInstance().getUserSagaMapLocationInfo(location->locationId));
}

void WorldTourPopup::checkAndUpdateLocationNode(const LocationPtr& location, const RecordPtr& record) {
    if (!location)
        return;
    for (const bool high : {false, true}) {
        if (location->locationType == ESagaMapLocationType::PATH)
            updatePathNode(location, record, high);
        else
            updateEventNode(location, record, high);
    }
    updateProgressText(*location, record, getLocNodeHighFromMap(location->locationId));
}

// Shows the state of a location on the path. Each state has its own scene file. The node's name is the state that it
// shows.
void WorldTourPopup::updatePathNode(const LocationPtr& location, const RecordPtr& record, bool high) {
    const int64_t now = GameClock::nowMs();
    const bool valid = high ? location->isActiveWRTTime(now) : location->isStartEndTimeValid(now);
    const ESagaMapUserLocationState state = stateOf(*location, record);
    const std::string name = ESagaMapUserLocationState_toString(state);
    engine::Node* node = nodeOf(high ? highNodesById : lowNodesById, location->locationId);
    if (node && (!valid || node->name() != name)) {
        removeLocationNode(location->locationId, high);
        node = nullptr;
    }
    if (node || !valid)
        return;
    const std::string file = fileFor(*location, state, high);
    node = addLocationNode(file, location, high);
    if (!node)
        return;
    node->setName(name);
    ZvUI::runRepeatOrNonRepeatAnim(node, file, true, true, "non_repeat_anim", "repeat_anim");
}

// Shows the state of an event. All states share one scene file, which has an animation for each.
void WorldTourPopup::updateEventNode(const LocationPtr& location, const RecordPtr& record, bool high) {
    auto& states = high ? highEventStates : lowEventStates;
    const int64_t id = location->locationId;
    const EventLocationNodeState state = SagaMapManager::getInstance().getEventLocationState(location);
    if (state == EventLocationNodeState::NOT_VIISBLE) {
        removeLocationNode(id, high);
        states.erase(id);
        return;
    }
    const std::string file = fileFor(*location, stateOf(*location, record), high);
    engine::Node* node = nodeOf(high ? highNodesById : lowNodesById, id);
    const bool isNew = !node;
    if (isNew)
        node = addLocationNode(file, location, high);
    if (!node)
        return;
    if (!high)
        attachTimerInNode(location, node);
    const auto known = states.find(id);
    if (!isNew && known != states.end() && known->second == state)
        return;
    states[id] = state;
    node->stopAll();
    ZvUI::runRepeatOrNonRepeatAnim(node, file, false, true, "", EventLocationNodeState_toString(state));
}

engine::Node* WorldTourPopup::addLocationNode(const std::string& file, const LocationPtr& location, bool high) {
    const auto node = engine::files::exists(file) ? ZvUI::createNodeFromTessel(file) : nullptr;
    if (!node)
        return nullptr;
    const int64_t id = location->locationId;
    node->setTag(static_cast<int>(id));
    node->setPosition(location->coordinateX, location->coordinateY);
    if (high) {
        SagaMapUIUtils::replaceTravelPointIconRecursive(node, id);
    } else {
        updateFlagImage(node, *location);
        const auto onClick = [this](engine::Widget* sender) {
            if (!panZoomLayer->fingerMoved(sender->touchStartPosition()))
                clickOnLocation(sender);
        };
        // Pass touches on to the map, so that the player can move it with a finger that starts on a location.
        if (engine::Button* button =
                ZvUI::findAndAttachTesselButton(node, "button", onClick, ZvUI::buttonZoom, true, static_cast<int>(id)))
            button->setPassTouches(true);
    }
    ZvUI::translateAndFit(node);
    ZvUI::runInnerLoopActionAnimationOnFileNodeChildren(node, file, "loop_action");
    engine::Scheduler::setDecorative(node.get());
    (high ? locationNodesHigh : locationNodesLow)->addChild(node);
    (high ? highNodesById : lowNodesById)[id] = node;
    return node.get();
}

void WorldTourPopup::removeLocationNode(int64_t locationId, bool high) {
    Nodes& nodes = high ? highNodesById : lowNodesById;
    const auto found = nodes.find(locationId);
    if (found == nodes.end())
        return;
    found->second->removeFromParent();
    nodes.erase(found);
}

void WorldTourPopup::updateFlagImage(engine::Node* node, const SagaMapLocationInfo& location) {
    const std::string flag = SagaMapManager::getInstance().getPathForLocationFlag(location.locationId);
    if (auto* image = ZvUI::find<engine::ImageView>(node, "flag"); image && engine::files::exists(flag))
        image->setImage(flag);
}

void WorldTourPopup::updateProgressText(const SagaMapLocationInfo& location, const RecordPtr& record,
                                        engine::Node* node) {
    if (!node)
        return;
    write(node, "location_name", location.getVisibleName());
    if (record)
        write(node, "progress_text", SagaMapManager::getInstance().getProgressTextForLocation(location.locationId));
}

void WorldTourPopup::attachTimerInNode(const LocationPtr& location, engine::Node* node) {
    const int64_t seconds = SagaMapManager::getInstance().getRemainingTimeToShow(location, GameClock::nowMs());
    if (seconds <= 0)
        return;
    // Start the countdowns even if they have finished, since the event may have been extended.
    for (engine::Node* match : ZvUI::findAllNodesWithName(node, "timer_text"))
        ZvTimerControllerNode::run(dynamic_cast<engine::Text*>(match), seconds, ZvTimerControllerNode::FULL,
                                   [this](ZvTimerControllerNode*) { refreshPathAndNodes(); });
}

void WorldTourPopup::setLocationNodesVisible(int64_t locationId, bool visible) {
    for (engine::Node* node : {getLocNodeLowFromMap(locationId), getLocNodeHighFromMap(locationId)})
        if (node)
            node->setVisible(visible);
}

// Opening a location: the previous one gets its stamp, the path grows, and the lock opens.

void WorldTourPopup::checkAndShowLocationUnlockAnimations() {
    GameUserPreferences& preferences = GameUserPreferences::Inst();
    const SagaMapManager& tour = SagaMapManager::getInstance();
    const std::vector<int64_t> known = preferences.getint64VectorForKey(LAST_LEAF_NODES_IN_SAGAMAP, {});
    std::vector<int64_t> unlocked;
    bool isAnyNew = false;
    for (const auto& record : UserSagaMapLocationManager::getInstance().getAllUnlockedLocations()) {
        unlocked.push_back(record->locationId);
        const auto location = tour.getLocation(record->locationId);
        if (!location || location->locationType == ESagaMapLocationType::EVENT ||
            std::ranges::find(known, location->locationId) != known.end())
            continue;
        isAnyNew = true;
        const std::string file = tour.getPathForUnlockAnimation(location->locationId);
        const auto previous = tour.getLocation(tour.getPreviousLocation(location->locationId));
        const float seconds = previous ? showCompletion(previous, file) : 0;
        if (previous)
            growPathFrom(previous->locationId, seconds);
        showUnlocking(location, record, file, seconds + wayGrowsSeconds);
    }
    if (isAnyNew)
        preferences.setint64VectorForKey(LAST_LEAF_NODES_IN_SAGAMAP, unlocked);
}

// Plays the animation of a completed location in place of its nodes. Returns its length in seconds, or 0 if there is
// none.
float WorldTourPopup::showCompletion(const LocationPtr& location, const std::string& file) {
    const int64_t id = location->locationId;
    engine::Node* low = getLocNodeLowFromMap(id);
    if (!low || !getLocNodeHighFromMap(id))
        return 0;
    float seconds = 0;
    const auto node = ZvUI::getAnimatedNodeFromTessel(
        file, "anim_complete", false, true, [this, id] { setLocationNodesVisible(id, true); }, &seconds);
    // Don't hide the location's nodes if there is no animation, since only the end of the animation shows them again.
    if (!node || seconds <= 0)
        return 0;
    updateFlagImage(node, *location);
    for (const char* name : fireworks)
        ZvUI::hideParticleRecursive(node, name);
    setLocationNodesVisible(id, false);
    node->setPosition(low->position());
    low->parent()->addChild(node);
    return seconds;
}

void WorldTourPopup::growPathFrom(int64_t locationId, float delaySeconds) {
    const auto found = enabledPathSpritesById.find(locationId);
    if (found == enabledPathSpritesById.end() || !found->second->parent())
        return;
    const engine::RefPtr<engine::Sprite> way = found->second;
    way->removeFromParentAndCleanup(false);
    const auto growing = engine::FillSprite::create(way, engine::FillSprite::EKind::BAR);
    growing->setMidpoint({0, 0.5f});
    growing->setGrowth({1, 0});
    growing->setAnchor(way->anchor());
    growing->setScale(way->scaleX(), way->scaleY());
    growing->setPosition(way->position());
    growing->setRotation(way->rotation());
    pathNodes->addChild(growing);
    growing->run(engine::sequence(engine::delay(delaySeconds), engine::progress(wayGrowsSeconds, 0, 100),
                                  engine::call([this, way] { pathNodes->addChild(way); }), engine::removeSelf()));
}

void WorldTourPopup::showUnlocking(const LocationPtr& location, const RecordPtr& record, const std::string& file,
                                   float delaySeconds) {
    const int64_t id = location->locationId;
    engine::Node* low = getLocNodeLowFromMap(id);
    if (!low || !getLocNodeHighFromMap(id))
        return;
    const auto lock = ZvUI::getAnimatedNodeFromTessel(file, "anim_locked_state", true);
    if (!lock)
        return;
    setLocationNodesVisible(id, false);
    updateFlagImage(lock, *location);
    updateProgressText(*location, record, lock);
    for (const char* name : fireworks)
        ZvUI::hideParticleRecursive(lock, name);
    lock->setPosition(low->position());
    low->parent()->addChild(lock);

    // The popup owns the node, so both exist whenever these callbacks run.
    const auto showPlace = [this, id, node = lock.get()] {
        const engine::RefPtr<engine::Node> held = node;
        node->removeFromParent();
        setLocationNodesVisible(id, true);
        addOrRemoveHandPointerOnOnLocNode(getLocNodeLowFromMap(id), true);
    };
    lock->run(engine::sequence(engine::delay(delaySeconds), engine::call([node = lock.get(), file, showPlace] {
                                   const engine::RefPtr<engine::Node> held = node;
                                   node->stopAll();
                                   if (!ZvUI::runRepeatOrNonRepeatAnim(node, file, true, false, "anim_unlock", "",
                                                                       showPlace)) {
                                       showPlace();
                                       return;
                                   }
                                   for (const char* name : fireworks)
                                       ZvUI::runParticleNodeFromTimeLine(node, file, name, "anim_unlock");
                               })));
}

void WorldTourPopup::addOrRemoveHandPointerOnOnLocNode(engine::Node* node, bool add) {
    if (!node)
        return;
    engine::Node* pointer = ZvUI::findOptional(node, handPointerName);
    if (!add) {
        if (pointer)
            pointer->removeFromParent();
        return;
    }
    // The pointer shows new players that they can tap a location. Those who have done so before don't need it.
    if (pointer || GameUserPreferences::Inst().getIntegerForKey(NUM_TIMES_SAGAMAP_LOCATIONS_CLICKED, 0) != 0)
        return;
    const auto hand = ZvUI::getAnimatedNodeFromTessel(handPointerFile, "animation0", true);
    if (!hand)
        return;
    hand->setName(handPointerName);
    ZvUI::findAndSetNodeVisible(hand, "circle_node", false);
    hand->setScale(0.6f);
    hand->setPosition(handPointerPlace);
    engine::Scheduler::setDecorative(hand.get());
    node->addChild(hand);
}
