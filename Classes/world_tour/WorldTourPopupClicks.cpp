#include "Classes/buy_in/WayToTable.h"
#include "Classes/store/InAppItemV2.h"
#include "Classes/store/InAppItemsManagerV2.h"
#include "Classes/store/PurchaseHelper.h"
#include "Classes/store/TimeExtensionByPackSpecs.h"
#include "Classes/ui/popups/ComingSoon.h"
#include "Classes/ui/popups/GenericRewardPopupWithTiles.h"
#include "Classes/world_tour/SagaMapConfig.h"
#include "Classes/world_tour/SagaMapLocationInfo.h"
#include "Classes/world_tour/SagaMapManager.h"
#include "Classes/world_tour/SagaMapUIUtils.h"
#include "Classes/world_tour/UserSagaMapLocationInfo.h"
#include "Classes/world_tour/UserSagaMapLocationManager.h"
#include "Classes/world_tour/WorldTourPopup.h"
#include "app_core/content/AssetPathHelper.h"
#include "app_core/events/GameClock.h"
#include "app_core/settings/AppConfig.h"
#include "app_core/settings/Editions.h"
#include "app_core/settings/GameUserPreferences.h"
#include "app_core/text/LocalizationManager.h"
#include "app_core/text/Utils.h"
#include "app_core/ui_core/BaseSceneManager.h"
#include "app_core/ui_core/GameSoundManager.h"
#include "app_core/wallet/ECurrency.h"
#include "zvui/GenericTwoButtonPopupV2.h"
#include "zvui/ToastUtils.h"

using enum EventLocationNodeState;

namespace {

constexpr const char* locked = "Location Locked";
constexpr const char* comingSoon = "Coming Soon";
constexpr const char* complete = "Location Complete";
constexpr const char* downloading = "Assets Downloading, Please wait..";

constexpr int64_t usualExtension = 86400;
constexpr uint8_t questionDimmer = 220;

// Shows a toast with the location's name and the message.
void tell(const SagaMapLocationInfo& location, const char* message) {
    auto toast = zvui::ToastUtils::getDefaultToastConfig(location.getVisibleName() + ": " + translated(message));
    toast.backgroundImage = "ui/toast_bg4.png";
    toast.capInsets = {124, 0, 122, 23};
    toast.padding = {250, 2};
    toast.fontSize = 24;
    toast.outlineSize = 0;
    toast.shadowOffset = {0, 0};
    toast.fontFile = "csd_resources/fonts/Roboto-Medium.ttf";
    zvui::ToastUtils::addToastToLayer(BaseSceneManager::getInst()->getToastLayer(), toast);
}

// Returns the state that decides what happens when the player taps the location. Locations on the path are treated like
// events without an end.
EventLocationNodeState stateOf(const WorldTourPopup::LocationPtr& location, ESagaMapUserLocationState progress) {
    if (location->locationType == ESagaMapLocationType::EVENT)
        return SagaMapManager::getInstance().getEventLocationState(location);
    switch (progress) {
    case ESagaMapUserLocationState::UNLOCKED:
        return UNLOCKED;
    case ESagaMapUserLocationState::COMPLETE_REWARD_NOT_COLLECTED:
        return COLLECT_COMPLETION_PRIZE;
    case ESagaMapUserLocationState::COMPLETE_REWARD_COLLECTED:
        return PRIZE_COLLECTED;
    default:
        return LOCKED;
    }
}

InAppItemV2* timeExtension() {
    const auto items = InAppItemsManagerV2::getInstance().getAllItems(EInAppType::SAGAMAP_TIME_EXTENSION_PACK);
    return items.empty() ? nullptr : items.front();
}

} // namespace

void WorldTourPopup::clickOnLocation(engine::Widget* sender) {
    const auto config = SagaMapManager::getInstance().getConfig();
    const auto location = config && sender ? config->getLocationInfoForID(sender->tag()) : nullptr;
    if (!location || markedToClose())
        return;
    GameUserPreferences::Inst().incrementIntegerForKey(GameUserPreferencesKeys::NUM_TIMES_SAGAMAP_LOCATIONS_CLICKED, 0);
    const auto record = UserSagaMapLocationManager::getInstance().getUserSagaMapLocationInfo(location->locationId);
    if (!record) {
        clickOnUnknownLocation(location);
        return;
    }
    if (location->locationType == ESagaMapLocationType::PATH)
        addOrRemoveHandPointerOnOnLocNode(getLocNodeLowFromMap(location->locationId), false);
    switch (stateOf(location, record->progressState)) {
    case NOT_VIISBLE:
    case LOCKED:
        tell(*location, locked);
        break;
    case UNLOCKED:
        handleClickOnUnlockedLocation(location, record);
        break;
    case ADD_TIME:
        showAddTimeForLocation(location, record);
        break;
    case COLLECT_PARTICIPATION_PRIZE:
        showRewardPopup(location, record, false);
        break;
    case COLLECT_COMPLETION_PRIZE:
        showRewardPopup(location, record, true);
        break;
    case PRIZE_COLLECTED:
        tell(*location, complete);
        break;
    }
}

// Handles a tap on a location for which the player has no record.
void WorldTourPopup::clickOnUnknownLocation(const LocationPtr& location) {
    const bool open = location->releaseState == ESagaMapLocationReleaseState::RELEASED &&
                      GameClock::isOver(location->startTime) && !GameClock::isOver(location->endTime);
    if (UserSagaMapLocationManager::getInstance().isUserLocationComplete(location->locationId))
        tell(*location, complete);
    else
        tell(*location, open ? locked : comingSoon);
}

void WorldTourPopup::handleClickOnUnlockedLocation(const LocationPtr& location, const RecordPtr& record) {
    SagaMapManager& tour = SagaMapManager::getInstance();
    if (location->releaseState != ESagaMapLocationReleaseState::RELEASED) {
        tell(*location, comingSoon);
    } else if (tour.isLocationAssetDownloading(location->locationId)) {
        tell(*location, downloading);
    } else if (tour.isLocationAssetDownloaded(location->locationId)) {
        showBuyInPopup(location, record);
    } else {
        // The package is missing, so download it again.
        tour.doStartDownloadingLocationAsset(location->locationId);
        tell(*location, downloading);
    }
}

void WorldTourPopup::showBuyInPopup(const LocationPtr& location, const RecordPtr& record) {
    const EGameId game = isTeenPattiEdition() ? EGameId::TEENPATTI : EGameId::POKER;
    BaseSceneManager::getInst()->setContextVariables(game, EGameVariation::NONE, EConnectionMode::ONLINE);
    if (WayToTable::checkBalance())
        SagaMapUIUtils::showBuyInPopup(*location, *record);
}

// More time for an event

void WorldTourPopup::showAddTimeForLocation(const LocationPtr& location, const RecordPtr& record) {
    if (!location || !record || AppConfig::Ins().isPurchaseBannedInLocale())
        return;
    const InAppItemV2* item = timeExtension();
    if (!item) {
        sayComingSoon();
        return;
    }
    const int64_t seconds =
        location->timeExtensionPackSpecs ? location->timeExtensionPackSpecs->packExtensionPeriod : usualExtension;
    const auto popup = zvui::GenericTwoButtonPopupV2::show(
        {.title = "Add Time",
         .text = Utils::fillPlaceholders(translated("Buy additional %s to complete this event?"),
                                         {translated(Utils::int64SecondsToMinsOrHrsOrDays(seconds, 59, 47))}),
         .left = translated("For ") + item->getPriceStr(),
         .picture = "time.png"});
    if (!popup)
        return;
    popup->setBGLayerOpacity(questionDimmer);
    popup->setButtonCallback(this, &WorldTourPopup::buyExtensionTimeCallback);
}

void WorldTourPopup::buyExtensionTimeCallback(engine::Widget* sender) {
    const InAppItemV2* item = timeExtension();
    if (!item || !sender || sender->tag() != zvui::PopupButton::CENTER)
        return;
    // The offer may have ended while the popup was open.
    const SagaMapManager& tour = SagaMapManager::getInstance();
    const auto record = UserSagaMapLocationManager::getInstance().getCurrentEventLocation();
    if (!record || tour.getEventLocationState(tour.getLocation(record->locationId)) != ADD_TIME)
        BaseSceneManager::notify("Event time is over!");
    else
        PurchaseHelper::getInstance().payForProductId(item->getProductId(), item->getValidatedByServer());
}

// Rewards

void WorldTourPopup::showRewardPopup(const LocationPtr& location, const RecordPtr& record, bool completed) {
    if (!location || !record)
        return;
    const SagaMapManager& tour = SagaMapManager::getInstance();
    std::map<int, std::string> currencyTiles;
    for (const ECurrency currency : {ECurrency::COIN, ECurrency::GEMS})
        currencyTiles[static_cast<int>(currency)] = completed
                                                        ? tour.getPathForCompletionRewardCurrencyTile(currency)
                                                        : tour.getPathForParticipationRewardCurrencyTile(currency);
    const std::map<std::string, std::string> collectableTiles{
        {"collectable_tile_csb_path", completed ? tour.getPathForCompletionRewardCollectableTile()
                                                : tour.getPathForParticipationRewardCollectableTile()}};
    GenericRewardPopupWithTiles::Prizes prizes;
    std::map<std::string, std::string> pictures;
    for (const GenericPrize& prize : completed ? location->completionRewards : location->participationPrizes) {
        prizes.push_back(std::make_shared<GenericPrize>(prize));
        if (prize.type == GenericPrize::EType::COLLECTABLE)
            pictures[prize.prizeIDString] = AssetPathHelper::getPathForCollectableImageForAlbum(prize.prizeIDString);
    }

    using Type = GenericRewardPopupWithTiles::EPopupType;
    const auto popup = GenericRewardPopupWithTiles::show(
        completed ? Type::WORLD_TOUR_LOCATION : Type::WORLD_TOUR_REWARD,
        completed ? tour.getPathForCompletionRewardPopupCSB() : tour.getPathForParticipationRewardPopupCSB(),
        currencyTiles, collectableTiles, prizes, GenericRewardPopupWithTiles::ETileAlignment::ALIGN_HORIZONTAL);
    if (!popup)
        return;
    popup->closeWhenOutdated([id = location->locationId] { return SagaMapUIUtils::isPlayersLocation(id); });
    popup->centerHorizonallyOnScreen();
    popup->setCollectableIDImagePathMap(pictures);
    popup->tilePadding = 0;
    popup->refreshTiles();
    const engine::Size screen = AppConfig::Ins().screenSize;
    const engine::Vec2 middle{screen.width / 2, screen.height / 2};
    popup->setInOutPosition(middle, middle);
    popup->setBGLayerOpacity(0);
    popup->setClaimCallbackType2([id = location->locationId, completed](GenericRewardPopupWithTiles*) {
        SagaMapManager& manager = SagaMapManager::getInstance();
        manager.claimRewards(id, completed);
        GameSoundManager::getInstance().playEffect("sounds/positive2.mp3");
        // If the next location isn't open yet, say so, since the player may expect it to be unlocked.
        const auto next = manager.getLocation(manager.getNextLocation(id));
        if (next && next->releaseState != ESagaMapLocationReleaseState::RELEASED)
            tell(*next, comingSoon);
    });
}
