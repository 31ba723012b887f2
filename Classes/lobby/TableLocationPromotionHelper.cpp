#include "Classes/lobby/TableLocationPromotionHelper.h"

#include "Classes/store/InAppItemV2.h"
#include "Classes/store/InAppItemsManagerV2.h"
#include "Classes/store/PurchaseHelper.h"
#include "app_core/content/TableLocationManager.h"
#include "app_core/events/GameClock.h"
#include "app_core/settings/AppConfig.h"
#include "app_core/settings/Editions.h"
#include "app_core/settings/GameUserPreferences.h"
#include "app_core/settings/SessionVariables.h"
#include "app_core/text/LocalizationManager.h"
#include "app_core/text/Utils.h"
#include "app_core/wallet/UserCurrencyManager.h"
#include "zvui/GenericTwoButtonPopupV2.h"
#include "zvui/PopupButton.h"

using GameUserPreferencesKeys::LAST_TABLE_PROMOTION_SEEN;
using zvui::GenericTwoButtonPopupV2;

namespace {

constexpr const char* popupFile = "csd_resources/TableLocationMarketingPurchasePopup.csb";
constexpr int dimmerOpacity = 155;
constexpr float buttonZoom = -0.05f;

constexpr int64_t secondsPerDay = 86400;
// Last day of the offer, counted from the first launch.
constexpr int64_t lastDay = 5;
constexpr int64_t minSessionSecs = 900;

TableLocationSpec locationFor(const InAppItemV2& item) {
    return TableLocationManager::getInstance().getTableSpecForBuyIn(item.getCurrency1Amount());
}

InAppItemV2* offeredItem() {
    return InAppItemsManagerV2::getInstance().getItemWithId(TableLocationPromotionHelper::getInappProductID());
}

} // namespace

void TableLocationPromotionHelper::checkAndShowTableLocationPromotion() {
    const auto popup = isTeenPattiEdition() && shouldShowPopup() ? showPopup() : nullptr;
    if (!popup)
        return;
    popup->setClaimCallbackType2([](const engine::Widget* button) {
        const InAppItemV2* item = button && button->tag() == zvui::PopupButton::CENTER ? offeredItem() : nullptr;
        if (item)
            PurchaseHelper::getInstance().payForProductId(item->getProductId(), item->getValidatedByServer());
    });
    onPopupShown();
}

std::string TableLocationPromotionHelper::getInappProductID() {
    return "v2_regular_inapp_2";
}

bool TableLocationPromotionHelper::shouldShowPopup() {
    return shouldShowPopup(offeredItem());
}

engine::RefPtr<GenericTwoButtonPopupV2> TableLocationPromotionHelper::showPopup() {
    return showPopup(offeredItem());
}

bool TableLocationPromotionHelper::shouldShowPopup(const InAppItemV2* item) {
    if (!GameClock::isServerTimeKnown() || !item)
        return false;
    GameUserPreferences& preferences = GameUserPreferences::Inst();
    const int64_t age = GameClock::secondsSince(preferences.getFirstLaunchServerTimeStamp());
    if (age < secondsPerDay || age > lastDay * secondsPerDay ||
        GameClock::secondsSince(LAST_TABLE_PROMOTION_SEEN) < secondsPerDay ||
        SessionVariables::getInstance().getSessionLength() < minSessionSecs)
        return false;

    // Make the offer only if the player has too few chips for the location now, and the right amount after the
    // purchase.
    const TableLocationSpec location = locationFor(*item);
    const int64_t balance = UserCurrencyManager::getInstance().getUserBalance(ECurrency::COIN);
    const int64_t after = balance + item->getCurrency1Amount();
    return balance < location.minBuyIn && after > location.minBuyIn && after < location.maxBuyIn;
}

engine::RefPtr<GenericTwoButtonPopupV2> TableLocationPromotionHelper::showPopup(const InAppItemV2* item) {
    if (!item)
        return nullptr;
    const TableLocationSpec location = locationFor(*item);
    if (location.locationName.empty() || location.imagePath.empty())
        return nullptr;
    auto popup = GenericTwoButtonPopupV2::showTextOnlyPopup(popupFile, -1);
    if (!popup)
        return nullptr;
    popup->setPopupMode(GenericTwoButtonPopupV2::MODE::MODE_CENTER_BUTTON);
    popup->setCenterButtonText(translated("For ") + item->getPriceStr());
    popup->setTitleLabelText(location.locationName);
    popup->setCenterLabelText(
        Utils::int64ToCommaFormattedV2(item->getCurrency1Amount(), AppConfig::Ins().numericSystem));
    popup->centerHorizonallyOnScreen();
    popup->setBGLayerOpacity(dimmerOpacity);
    popup->setButtonZoomScale(buttonZoom);
    popup->refreshUIAndTranslations();
    return popup;
}

void TableLocationPromotionHelper::onPopupShown() {
    GameClock::setMomentToNow(LAST_TABLE_PROMOTION_SEEN);
}
