/*
 * Decides whether the player gets an offer now, opens its popup and handles the tap on its button.
 * Most functions follow the same path: leave if the offer doesn't suit the player or its files
 * aren't there, leave if the last one was too recent, open the popup, and note that it was seen.
 * The moments and flags are kept in the preferences, so the pauses outlast a restart. A tap on the
 * center button leads to a purchase or another screen.
 */
#include "Classes/lobby/LobbyOffers.h"

#include "Classes/lobby/MainMenuScrollView.h"
#include "Classes/lobby/TableLocationPromotionHelper.h"
#include "Classes/lobby/WhatsNewManager.h"
#include "Classes/rewards/PiggyBankDataManager.h"
#include "Classes/rewards/PiggyBankUIHelper.h"
#include "Classes/store/InAppItemV2.h"
#include "Classes/store/InAppItemsManagerV2.h"
#include "Classes/store/PurchaseHelper.h"
#include "Classes/store/PurchasePopupTile2.h"
#include "Classes/store/SaleInAppItemV2.h"
#include "Classes/store/SaleManager.h"
#include "Classes/store/SalePopupNew.h"
#include "Classes/store/ShopMainPopup.h"
#include "Classes/ui/Destinations.h"
#include "Classes/ui/popups/GameSpecificPopupIDConverter.h"
#include "Classes/world_tour/SagaMapManager.h"
#include "app_core/account/UserDetailManager.h"
#include "app_core/events/GameClock.h"
#include "app_core/events/SignalManager.h"
#include "app_core/settings/AppConfig.h"
#include "app_core/settings/Editions.h"
#include "app_core/settings/GameUserPreferences.h"
#include "app_core/text/Utils.h"
#include "app_core/ui_core/PopupID.h"
#include "app_core/ui_core/PopupManager.h"
#include "app_core/ui_core/ZvSignalConnectionControllerNode.h"
#include "app_core/ui_core/ZvUI.h"
#include "zvui/GenericTwoButtonPopupV2.h"
#include "zvui/PopupButton.h"

using namespace GameUserPreferencesKeys;
using zvui::GenericTwoButtonPopupV2;

namespace {

// Minimum seconds between two popups of the same kind, even across visits.
constexpr int64_t piggyBankPause = 14401;
// One second more than an hour, as piggyBankPause is one more than four hours: rested() accepts
// the exact number, so the extra second makes the pause longer than the full hours.
constexpr int64_t salePause = 3601;
// The same for the VIP popup and for Blackjack, and visits to the lobby before the first VIP popup. Used if the
// configuration has no value.
constexpr int64_t vipPause = 432000;
constexpr int visitsBeforeVip = 11;
constexpr int64_t blackjackPromotionPause = 172800;

constexpr size_t longestNameInIntro = 20;

// Screens that the button of the news popup can open, indexed by the number in its configuration.
constexpr EDestination newsDestinations[] = {EDestination::NONE, EDestination::WORLD_TOUR, EDestination::BLACKJACK,
                                             EDestination::SHOP_CHIPS};

// Callbacks get the tapped button, and null counts as not the center, so nothing is bought or
// opened then.
bool isCenter(const engine::Widget* button) {
    return button && button->tag() == zvui::PopupButton::CENTER;
}

// Returns whether the popup was last seen at least `pause` seconds ago.
bool rested(const char* lastSeenKey, int64_t pause) {
    return GameClock::secondsSince(lastSeenKey) >= pause;
}

void goToNews(int destination) {
    // The number comes from a configuration, so it may be outside the table. With four entries, 2
    // opens Blackjack, while -1 and 4 do nothing.
    if (destination < 0 || destination >= std::ssize(newsDestinations))
        return;
    // Open the screen first, since the check below looks at the popup that is on top afterwards.
    // For a destination other than the shop, the cast gives null and nothing is connected.
    Destinations::open(newsDestinations[destination]);
    // If the player buys the VIP membership there, the shop closes.
    if (auto* shop = dynamic_cast<ShopMainPopup*>(PopupManager::getInstance()->getTopPopup()))
        ZvSignalConnectionControllerNode::listen(shop, SignalManager::onVIPMembershipGained,
                                                 [shop] { shop->slideOut(); });
}

} // namespace

void LobbyOffers::checkAndShowSalePopup() {
    // There may be no active sale, so the pointer is checked before its files are.
    // LAST_SALE_POPUP_SEEN is only read in this function.
    SaleInAppItemV2* sale = SaleManager::getInstance().getOneActiveSale();
    if (sale && !AppConfig::isPurchaseBannedInLocale() && SaleManager::getInstance().areSaleAssetsReady(sale) &&
        rested(LAST_SALE_POPUP_SEEN, salePause))
        SalePopupNew::show(sale);
}

void LobbyOffers::checkAndShowPurchaseVIPPopup() {
    GameUserPreferences& preferences = GameUserPreferences::Inst();
    if (AppConfig::isPurchaseBannedInLocale() || preferences.getBoolForKey(HAS_VIP_MEMBERSHIP, false))
        return;
    const int64_t configured = AppConfig::Ins().cool_down_period_between_two_vip_purchase_popup;
    // A configured value below 1 counts as missing. The default is 432,000 seconds, or five days,
    // and the popup comes after 432,001 because of the 1 added below.
    const int64_t pause = configured >= 1 ? configured : vipPause;
    // The popup is possible from the visit at which the counter reaches 11.
    if (preferences.getNumberOfMainMenuVisits() < visitsBeforeVip || !rested(LAST_VIP_PURCHSE_POPUP_SEEN, pause + 1))
        return;
    PurchasePopupTile2::showVIPInfoPopup();
    GameClock::setMomentToNow(LAST_VIP_PURCHSE_POPUP_SEEN);
}

void LobbyOffers::checkAndShowPiggyBankFullPopup() {
    if (AppConfig::isPurchaseBannedInLocale() || !rested(LAST_PIGGY_BANK_FULL_POPUP_SEEN, piggyBankPause) ||
        !PiggyBankDataManager::getInstance().isPiggyBankFull())
        return;
    PiggyBankUIHelper::getInstance().showPiggyBankPopup();
    // Starts the next pause. Without it, a full piggy bank would open the popup at each check.
    GameClock::setMomentToNow(LAST_PIGGY_BANK_FULL_POPUP_SEEN);
}

void LobbyOffers::checkAndShowTableLocationPromotion() {
    const auto popup = isTeenPattiEdition() && TableLocationPromotionHelper::shouldShowPopup()
                           ? TableLocationPromotionHelper::showPopup()
                           : nullptr;
    if (!popup)
        return;
    // The item is looked up when the player taps, not when the popup opens. Another button or an
    // unknown product gives null, and no payment starts.
    popup->setClaimCallbackType2([](const engine::Widget* button) {
        const InAppItemV2* item =
            isCenter(button)
                ? InAppItemsManagerV2::getInstance().getItemWithId(TableLocationPromotionHelper::getInappProductID())
                : nullptr;
        if (item)
            PurchaseHelper::getInstance().payForProductId(item->getProductId(), item->getValidatedByServer());
    });
    // Reached only if the popup opened, so a failed attempt isn't counted as shown.
    TableLocationPromotionHelper::onPopupShown();
}

void LobbyOffers::checkAndShowBlackJackPromotionPopup() {
    const AppConfig& config = AppConfig::Ins();
    const int64_t firstLaunch = GameUserPreferences::Inst().getFirstLaunchServerTimeStamp();
    // The pause is measured in server time, so both the first launch and the current time must be
    // known.
    if (isTeenPattiEdition() || firstLaunch < 0 || !GameClock::isServerTimeKnown())
        return;
    const int64_t pause =
        config.blackjack_promo_popup_interval >= 1 ? config.blackjack_promo_popup_interval : blackjackPromotionPause;
    // -1 means that no moment is stored yet. The pause then runs from the first launch, so new
    // players aren't bothered at once: with the default, nothing opens 172,800 seconds after it,
    // but at 172,801 the popup does.
    const int64_t last = GameClock::getMoment(BLACKJACK_LAST_INTERACTION_TIME);
    if (GameClock::secondsSince(last == -1 ? firstLaunch : last) <= pause)
        return;
    GameClock::setMomentToNow(BLACKJACK_LAST_INTERACTION_TIME);
    GenericTwoButtonPopupV2::show({.title = "BLACK JACK PROMOTION",
                                   .left = "Give it a Shot!",
                                   .sceneFile = "csd_resources/blackjack_promotion_popup.csb"},
                                  [](const engine::Widget* button) {
                                      if (isCenter(button))
                                          Destinations::open(EDestination::BLACKJACK);
                                  });
}

void LobbyOffers::checkAndShowSagaMapIntroPopup(MainMenuScrollView* strip) {
    const SagaMapManager& worldTour = SagaMapManager::getInstance();
    GameUserPreferences& preferences = GameUserPreferences::Inst();
    // The popup's scene file belongs to the downloaded package, so the package must be there
    // first. The other conditions limit the intro to players who can see the tile and haven't seen
    // the popup.
    if (!worldTour.isBasePackageAssetDownloaded(true) || !worldTour.shouldShowTileOnDashboard() ||
        preferences.getNumberOfTimesSagamapPopupSeen() != 0 || preferences.getHasSeenSagaMapIntro())
        return;
    const auto popup =
        GenericTwoButtonPopupV2::showTextOnlyPopup(worldTour.getPathForIntroPopupCSB(), PopupIDs::SAGA_MAP_INTRO_POPUP);
    if (!popup)
        return;
    // Set only after the popup has opened. If it was set earlier, a failed attempt would use up
    // the only showing.
    preferences.setHasSeenSagaMapIntro();
    popup->setPopupMode(GenericTwoButtonPopupV2::MODE::MODE_CENTER_BUTTON);
    popup->setText(Utils::truncateStringToMaxLength(UserDetailManager::inst()->getName(), longestNameInIntro, false),
                   0);
    popup->closeOnBackgroundTouch = false;
    // The tile is an extra. If the popup has no place for it, or the strip is missing or has no
    // picture, the popup opens without it.
    if (engine::Node* holder = ZvUI::findOptional(popup, "tile_place"))
        if (const auto tile = strip ? strip->pictureOf(EMainMenuCenterButtonType::SAGAMAP) : nullptr)
            holder->addChild(tile);
    SignalManager::analytics_logPopupOpen(
        GameSpecificPopupIDConverter::getInstance()->convertToString(PopupIDs::SAGA_MAP_INTRO_POPUP), "");
}

void LobbyOffers::checkAndShowWhatsNewPopupV2() {
    WhatsNewManager& news = WhatsNewManager::getInstance();
    if (!news.qualifiesForPopupShow() || !news.isBasePackageAssetDownloaded())
        return;
    const auto popup =
        GenericTwoButtonPopupV2::showTextOnlyPopup(news.getPathForWhatsNewPopupCSB(), PopupIDs::WHATS_NEW_POPUP);
    if (!popup)
        return;
    popup->setPopupMode(GenericTwoButtonPopupV2::MODE::MODE_CENTER_BUTTON);
    // Report the popup only once it exists, so that a failed attempt doesn't count as shown.
    news.onPopupShow();
    // `news` can be captured by reference because the manager is a singleton and not a local
    // object. The destination is read at the tap.
    popup->setClaimCallbackType2([&news](const engine::Widget* button) {
        if (isCenter(button))
            goToNews(news.getPopupButtonDestination());
    });
}
