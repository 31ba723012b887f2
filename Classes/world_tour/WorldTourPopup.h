#pragma once

#include "Classes/world_tour/EventLocationNodeState.h"
#include "app_core/events/Signal.h"
#include "app_core/ui_core/SlideInPopup.h"

#include <functional>
#include <map>
#include <memory>

namespace engine {
class Sprite;
} // namespace engine

class PanZoomLayerV2;
class SagaMapLocationInfo;
class UserSagaMapLocationInfo;

// The map of the world tour. Each location has two nodes that show the player's progress: a marker to tap ("low") and,
// above all markers, its texts ("high"); see WorldTourPopupLocations.cpp. Taps are handled in WorldTourPopupClicks.cpp.
class WorldTourPopup : public SlideInPopup {
public:
    using LocationPtr = std::shared_ptr<SagaMapLocationInfo>;
    using RecordPtr = std::shared_ptr<UserSagaMapLocationInfo>;

    // Returns null if the map can't be built.
    static engine::RefPtr<WorldTourPopup> show();
    // Opens the map, or a popup that says that it isn't available.
    static engine::RefPtr<Popup> showPopupOrError();
    static engine::RefPtr<WorldTourPopup> create();
    static void showInfoPopup();

    bool init() override;
    void onEnter() override;
    void update(float dt) override;
    void click(engine::Widget* sender, engine::ETouchPhase phase) override;
    void close(bool playSound) override;
    void closeOnBackButton() override;
    std::string getCSBFilePath() override;
    void extractElementsFromCSB() override;
    void setInAndOutPositions() override;
    AnimationCSBSpecs getSlideInOutAnimPaths() override;
    void runRepeatOrNonRepeatAnim() override;
    void onSlideOutStart() override;
    virtual void buyExtensionTimeCallback(engine::Widget* sender);

    // Updates the whole map. Nodes that haven't changed are kept, so that their animations continue.
    void refreshPathAndNodes();
    void autoZoomAtActiveLocation();
    void drawPaths();
    void checkAndWobbleAlbum();
    // Returns the file with the picture of a path whose length fits the distance best. `enabled` selects the glowing
    // one.
    static std::string getImageFileForDistance(bool enabled, float distance);

    void addLocationNodes();
    void checkAndUpdateLocationNode(const LocationPtr& location, const RecordPtr& record);
    void checkAndShowLocationUnlockAnimations();
    static void addOrRemoveHandPointerOnOnLocNode(engine::Node* node, bool add);

    // These return null if the map doesn't show the location.
    engine::Node* getLocNodeLowFromMap(int64_t locationId) const;
    engine::Node* getLocNodeHighFromMap(int64_t locationId) const;

    void clickOnLocation(engine::Widget* sender);
    void showRewardPopup(const LocationPtr& location, const RecordPtr& record, bool completed);

private:
    using Nodes = std::map<int64_t, engine::RefPtr<engine::Node>>;

    void initSignals();
    void alignHUDElements();
    static void fetchPostcards();
    void clickOnAlbum();
    void triggerNodeUpdatesIfEventNodeChanges();
    void drawPath(const SagaMapLocationInfo& from, const SagaMapLocationInfo& to);
    LocationPtr locationToZoomAt();

    void updatePathNode(const LocationPtr& location, const RecordPtr& record, bool high);
    void updateEventNode(const LocationPtr& location, const RecordPtr& record, bool high);
    engine::Node* addLocationNode(const std::string& file, const LocationPtr& location, bool high);
    void removeLocationNode(int64_t locationId, bool high);
    static void updateFlagImage(engine::Node* node, const SagaMapLocationInfo& location);
    static void updateProgressText(const SagaMapLocationInfo& location, const RecordPtr& record, engine::Node* node);
    void attachTimerInNode(const LocationPtr& location, engine::Node* node);

    float showCompletion(const LocationPtr& location, const std::string& file);
    void growPathFrom(int64_t locationId, float delaySeconds);
    void showUnlocking(const LocationPtr& location, const RecordPtr& record, const std::string& file,
                       float delaySeconds);
    void setLocationNodesVisible(int64_t locationId, bool visible);

    void clickOnUnknownLocation(const LocationPtr& location);
    void handleClickOnUnlockedLocation(const LocationPtr& location, const RecordPtr& record);
    void showBuyInPopup(const LocationPtr& location, const RecordPtr& record);
    void showAddTimeForLocation(const LocationPtr& location, const RecordPtr& record);

    engine::Button* infoButton = nullptr;
    engine::Node* albumFileNode = nullptr;
    PanZoomLayerV2* panZoomLayer = nullptr;
    engine::Node* locationNodesLow = nullptr;
    engine::Node* locationNodesHigh = nullptr;
    engine::Node* pathNodes = nullptr;

    // The locations' markers (low) and texts (high), and which state of an event each of them shows. Indexed by the
    // location's id.
    Nodes lowNodesById;
    Nodes highNodesById;
    std::map<int64_t, EventLocationNodeState> lowEventStates;
    std::map<int64_t, EventLocationNodeState> highEventStates;
    // The glowing paths, by the id of the location where they start.
    std::map<int64_t, engine::RefPtr<engine::Sprite>> enabledPathSpritesById;

    float eventCheckCountdown = 0;
    EventLocationNodeState lastEventLocationState = EventLocationNodeState::NOT_VIISBLE;
    ScopedConnection progressConnection;
    ScopedConnection claimConnection;
};
