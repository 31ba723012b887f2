#include "Classes/world_tour/SagaMapUIUtils.h"

#include "Classes/buy_in/BuyInSettingsPopup.h"
#include "Classes/buy_in/WayToTable.h"
#include "Classes/ui/popups/GameSpecificPopupIDConverter.h"
#include "Classes/world_tour/SagaMapLocationInfo.h"
#include "Classes/world_tour/SagaMapManager.h"
#include "Classes/world_tour/UserSagaMapLocationInfo.h"
#include "Classes/world_tour/UserSagaMapLocationManager.h"
#include "app_core/account/UserDetailManager.h"
#include "app_core/content/AssetPathHelper.h"
#include "app_core/events/GameClock.h"
#include "app_core/events/SignalManager.h"
#include "app_core/settings/Editions.h"
#include "app_core/settings/GameUserPreferences.h"
#include "app_core/text/LocalizationManager.h"
#include "app_core/text/Utils.h"
#include "app_core/ui_core/ZvComExtensionData.h"
#include "app_core/ui_core/ZvContainer.h"
#include "app_core/ui_core/ZvTimerControllerNode.h"
#include "app_core/ui_core/ZvUI.h"
#include "app_core/wallet/ECurrency.h"
#include "engine/files/Files.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/ListView.h"
#include "engine/widgets/LoadingBar.h"
#include "engine/widgets/Text.h"
#include "zvui/GenericTwoButtonPopupV2.h"

namespace {

constexpr const char* overlayFile = "csd_resources/MainMenuScrollViewTile_sagamap.csb";
constexpr const char* overlayName = "sagamap_event_tile_ui";
constexpr const char* rewardFile = "csd_resources/feature_sagamap/sagamap_reward.csb";
constexpr const char* albumIcon = "csd_resources/feature_pofile_banner/images/ui_ellements/album_icon.png";
constexpr const char* usualPointsIcon = "csd_resources/ui/common/travelpoint_icon.png";
// Players don't see this title. The popup in the tour's content hides it, since it already names the tour and the city.
constexpr const char* buyInTitle = "Vivid Idoz Izerizido";
constexpr const char* introFile = "csd_resources/feature_sagamap/sagamap_fue_intro.csb";

// In percent. Progress below `leastProgress` would be invisible, so the bar shows `shownLeastProgress` instead.
constexpr float leastProgress = 5;
constexpr float shownLeastProgress = 4;

constexpr float rewardGap = 8;

constexpr size_t longestNameInIntro = 20;

constexpr int firstPage = 1;
constexpr int behindLastPage = 5;
constexpr float teenPattiTitleScale = 0.44f;

void showProgress(engine::Node* tile, const SagaMapLocationInfo& location, int64_t points) {
    const int64_t required = location.pointsRequiredToComplete;
    const bool completed = points >= required;
    ZvUI::setuiTextRecursive(tile, "progress_text",
                             completed ? "COMPLETED"
                                       : SagaMapManager::getInstance().getProgressTextForLocation(location.locationId));
    if (auto* bar = ZvUI::find<engine::LoadingBar>(tile, "progress_bar")) {
        const float percent = completed ? 100 : static_cast<float>(points) * 100 / static_cast<float>(required);
        bar->setPercent(percent < leastProgress ? shownLeastProgress : percent);
    }
    ZvUI::findAndSetNodeVisible(tile, "check_mark", completed);
    ZvUI::findAndSetNodeVisible(tile, "box_image", !completed);
}

engine::RefPtr<engine::Node> createReward(const GenericPrize& prize) {
    const bool isCurrency = prize.type == GenericPrize::EType::CURRENCY;
    const auto item =
        isCurrency || prize.type == GenericPrize::EType::COLLECTABLE ? ZvUI::createNodeFromTessel(rewardFile) : nullptr;
    if (!item)
        return nullptr;
    item->setAnchor({0.5f, 0.5f});
    const auto currency = static_cast<ECurrency>(prize.prizeID);
    ZvUI::setuiImageTextureRecursive(item, "currency_image",
                                     isCurrency ? AssetPathHelper::getIconPathForCurrency(currency, prize.amount)
                                                : albumIcon);
    ZvUI::setuiTextRecursive(item, "amount", isCurrency ? shortAmount(prize.amount, 3) : translated("Pic"));
    if (auto* list = ZvUI::find<engine::ListView>(item, "listview")) {
        ZvUI::adjustListViewSizeToFitChildren(list);
        item->setSize({list->size().width + rewardGap, item->size().height});
        list->setPosition(item->size().width / 2, item->size().height / 2);
    }
    return item;
}

void showRewards(engine::Node* tile, const std::vector<GenericPrize>& rewards) {
    engine::Node* panel = ZvUI::findNodeWithName(tile, "reward_list_panel");
    if (!panel)
        return;
    const auto list = ZvContainer::create();
    for (const GenericPrize& prize : rewards)
        if (const auto item = createReward(prize))
            list->addChild(item);
    list->alignItemsHorizontallyWithPadding(0);
    list->setAnchor({0.5f, 0.5f});
    list->setPosition(panel->size().width / 2, panel->size().height / 2);
    if (list->size().width > panel->size().width)
        list->setScale(panel->size().width / list->size().width);
    panel->addChild(list);
}

} // namespace

bool SagaMapUIUtils::isPlayersLocation(int64_t locationId) {
    return UserSagaMapLocationManager::getInstance().getUserSagaMapLocationInfo(locationId) != nullptr;
}

void SagaMapUIUtils::showBuyInPopup(const SagaMapLocationInfo& location, const UserSagaMapLocationInfo& userLocation) {
    SagaMapManager& worldTour = SagaMapManager::getInstance();
    const auto popup = WayToTable::askForBuyIn(worldTour.getPathForBuyInPopupCSB(),
                                               [&worldTour, id = location.locationId](BuyInSettingsPopup*) {
                                                   worldTour.currentLocationId = id;
                                                   worldTour.hasAutoZoomed = false;
                                               });
    if (!popup)
        return;
    popup->closeWhenOutdated([id = location.locationId] { return isPlayersLocation(id); },
                             [] { WayToTable::finishBuyIn(false, 0); });
    const auto reward = [&location](ECurrency currency) {
        return GenericPrize::getCurrencyPrizeFromVector(location.completionRewards, static_cast<int32_t>(currency));
    };
    popup->changeLocationTexture(worldTour.getPathForBuyInPopupLocationImage(userLocation.locationId));
    popup->setLocationName(location.getVisibleNameCaps());
    popup->setProgressPoints(userLocation.pointsCollected, location.pointsRequiredToComplete);
    if (isTeenPattiEdition())
        ZvUI::setuiTextRecursive(popup, "title_0", buyInTitle, false, true);
    popup->setRewardChipsAmount(reward(ECurrency::COIN));
    popup->setRewardGemsAmount(reward(ECurrency::GEMS));
    replaceTravelPointIconRecursive(popup, location.locationId);
}

void SagaMapUIUtils::replaceTravelPointIconRecursive(engine::Node* root, int64_t locationId) {
    const SagaMapManager& tour = SagaMapManager::getInstance();
    const std::string icon = tour.getPathForEventLocationPointsIcon(locationId);
    if (icon.empty() || !engine::files::exists(icon))
        return;
    for (const std::string& usual :
         {std::string(usualPointsIcon), tour.getPathForDefaultPointsIcon(), tour.getPathForDefaultPointsIconV2()})
        ZvUI::setuiImageTextureByFilePathRecursive(root, usual, icon, true);
}

void SagaMapUIUtils::updateUIOnDashboardTile(engine::Node* tile) {
    const SagaMapManager& tour = SagaMapManager::getInstance();
    const auto record = UserSagaMapLocationManager::getInstance().getCurrentEventLocation();
    const auto location = record ? tour.getLocation(record->locationId) : nullptr;
    if (!tile || !location || !tour.shouldShowEventTileOnDashboard())
        return;

    const std::string picture = tour.getPathForLocationSpecificDashboardTile(location->locationId);
    if (auto* button = ZvUI::find<engine::Button>(tile, "play_button")) {
        button->setImage(picture);
        button->setPressedImage(picture);
    }
    engine::RefPtr<engine::Node> overlay = ZvUI::findOptional(tile, overlayName);
    if (!overlay) {
        overlay = ZvUI::createNodeFromTessel(overlayFile);
        if (!overlay)
            return;
        tile->addChild(overlay);
        replaceTravelPointIconRecursive(tile, location->locationId);
        showRewards(tile, location->completionRewards);
        ZvUI::setuiTextRecursive(overlay, "location_name", location->getVisibleNameCaps());
    }
    // Update the points even if the tile already has the overlay that shows them.
    showProgress(tile, *location, record->pointsCollected);
    ZvUI::translateAndFit(overlay);

    auto* text = ZvUI::find<engine::Text>(tile, "timer_text");
    if (!text)
        return;
    const int64_t seconds = tour.getRemainingTimeToShow(location, GameClock::nowMs());
    // The countdown hides its text at the end, so show it again.
    ZvTimerControllerNode::run(text, seconds, ZvTimerControllerNode::FULL, [text](ZvTimerControllerNode*) {
        text->setVisible(true);
        text->setString("--:--");
    });
}

void SagaMapUIUtils::checkAndShowSagaMapIntroPopup(const std::function<engine::RefPtr<engine::Node>()>& createTile) {
    const SagaMapManager& tour = SagaMapManager::getInstance();
    GameUserPreferences& preferences = GameUserPreferences::Inst();
    if (!tour.isBasePackageAssetDownloaded(true) || !tour.shouldShowTileOnDashboard() ||
        preferences.getNumberOfTimesSagamapPopupSeen() != 0 || preferences.getHasSeenSagaMapIntro())
        return;
    const auto popup = zvui::GenericTwoButtonPopupV2::showTextOnlyPopup(tour.getPathForIntroPopupCSB(),
                                                                        PopupIDs::SAGA_MAP_INTRO_POPUP);
    if (!popup)
        return;
    preferences.setHasSeenSagaMapIntro();
    popup->setPopupMode(zvui::GenericTwoButtonPopupV2::MODE::MODE_CENTER_BUTTON);
    popup->setText(Utils::truncateStringToMaxLength(UserDetailManager::inst()->getName(), longestNameInIntro, false),
                   0);
    popup->closeOnBackgroundTouch = false;
    if (engine::Node* holder = ZvUI::findOptional(popup, "tile_place"))
        if (const auto tile = createTile())
            holder->addChild(tile);
    SignalManager::analytics_logPopupOpen(
        GameSpecificPopupIDConverter::getInstance()->convertToString(PopupIDs::SAGA_MAP_INTRO_POPUP), "");
}

void SagaMapUIUtils::showFUEPopup() {
    const auto popup = zvui::GenericTwoButtonPopupV2::showTextOnlyPopup(introFile, PopupIDs::SAGAMAP_FUE_POPUP);
    engine::Node* bg = popup ? popup->getBgNode() : nullptr;
    ZvComExtensionData* pages = ZvComExtensionData::of(bg);
    if (!pages)
        return;
    if (isTeenPattiEdition()) {
        const auto replace = [bg](const char* name, const std::string& from, const std::string& to) {
            auto* text = ZvUI::find<engine::Text>(bg, name);
            if (text)
                text->setString(Utils::replaceSubstring(text->string(), from, to));
            return text;
        };
        if (auto* title = replace("main_text_header", "Poker", "Teen Patti"))
            title->setScale(teenPattiTitleScale);
        replace("main_para_1_text", "You've been chosen for The Grand Poker",
                "You've been chosen for Grand Teen Patti");
    }
    pages->currentVisualState = 0;
    pages->visualStateEnabled = true;
    ZvUI::changeVisualStateWithAnimation(bg, introFile, firstPage);
    ZvUI::findAndAttachTesselButton(bg, "ok_button", [popup = popup.get(), bg, pages](engine::Widget*) {
        if (popup->markedToClose())
            return;
        const int page = pages->currentVisualState + 1;
        if (page >= behindLastPage)
            popup->close(true);
        else
            ZvUI::changeVisualStateWithAnimation(bg, introFile, page);
    });
}
