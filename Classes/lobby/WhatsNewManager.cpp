#include "Classes/lobby/WhatsNewManager.h"

#include "Classes/lobby/WhatsNewConfig.h"
#include "Classes/store/ShopMainPopup.h"
#include "Classes/ui/Destinations.h"
#include "app_core/content/AssetDownloadQueueV2.h"
#include "app_core/content/EAssetDownloadType.h"
#include "app_core/content/GenericFeatureConfigManager.h"
#include "app_core/events/GameClock.h"
#include "app_core/events/SignalManager.h"
#include "app_core/events/TimeUtils.h"
#include "app_core/settings/AppConfig.h"
#include "app_core/settings/Editions.h"
#include "app_core/settings/GameUserPreferencesKeys.h"
#include "app_core/text/ZvFileUtils.h"
#include "app_core/ui_core/PopupID.h"
#include "app_core/ui_core/PopupManager.h"
#include "app_core/ui_core/ZvSignalConnectionControllerNode.h"
#include "engine/files/Files.h"
#include "zvui/GenericTwoButtonPopupV2.h"
#include "zvui/PopupButton.h"

using GameUserPreferencesKeys::LAST_WHATSNEWPOPUP_SEEN_TIMESTAMP;
using zvui::GenericTwoButtonPopupV2;

namespace {

constexpr int64_t secondsBetweenDownloads = 1800;
constexpr int32_t packagePriority = 5;

// Screens that the popup's button can open, indexed by the number in the configuration.
constexpr EDestination destinations[] = {EDestination::NONE, EDestination::WORLD_TOUR, EDestination::BLACKJACK,
                                         EDestination::SHOP_CHIPS};

void goTo(int destination) {
    if (destination < 0 || destination >= std::ssize(destinations))
        return;
    Destinations::open(destinations[destination]);
    // If the button has opened the shop, close it once the player buys the VIP membership.
    if (auto* shop = dynamic_cast<ShopMainPopup*>(PopupManager::getInstance()->getTopPopup()))
        ZvSignalConnectionControllerNode::listen(shop, SignalManager::onVIPMembershipGained,
                                                 [shop] { shop->slideOut(); });
}

} // namespace

WhatsNewManager& WhatsNewManager::getInstance() {
    static WhatsNewManager instance;
    return instance;
}

WhatsNewManager::WhatsNewManager() {
    GenericFeatureConfigManager::getInstance().registerFeatureConfigParserCallback(
        EAppFeature::WHATS_NEW,
        [](const rapidjson::Document& document) { return WhatsNewConfig::createFromJsonObject(document); });
}

std::shared_ptr<WhatsNewConfig> WhatsNewManager::getConfig() const {
    return std::dynamic_pointer_cast<WhatsNewConfig>(
        GenericFeatureConfigManager::getInstance().getFeatureConfig(EAppFeature::WHATS_NEW));
}

bool WhatsNewManager::sanityCheck() const {
    const AppConfig& app = AppConfig::Ins();
    const auto config = getConfig();
    return config && (app.app_id == Editions::poker || app.app_id == Editions::poker2) &&
           GameClock::isServerTimeKnown() && config->allConditionsSatisfied();
}

void WhatsNewManager::checkAndDownloadBasePackageAsset() {
    const int64_t now = TimeUtils::steadySecs();
    if (now - lastDownloadAttempt < secondsBetweenDownloads || !sanityCheck())
        return;
    lastDownloadAttempt = now;
    const auto config = getConfig();
    AssetDownloadQueueV2& queue = AssetDownloadQueueV2::inst();
    queue.checkAndAddTask(AssetDownloadTask::create(config->assetsZIPURL, EAssetDownloadType::WHATS_NEW,
                                                    packagePriority, config->assetsVersionURL, config->assetsZIPURL,
                                                    config->assetsLocalStoragePath));
    queue.checkAndStartNewDownload();
}

bool WhatsNewManager::isBasePackageAssetDownloading() const {
    return sanityCheck() && AssetDownloadQueueV2::inst().isDownloading(getConfig()->assetsZIPURL, true);
}

bool WhatsNewManager::isBasePackageAssetDownloaded() const {
    return sanityCheck() && !isBasePackageAssetDownloading() && !getPathForBasePackage().empty() &&
           engine::files::exists(getPathForWhatsNewPopupCSB());
}

std::string WhatsNewManager::getPathForBasePackage() const {
    const auto config = getConfig();
    return config && ZvFileUtils::isStoragePathAllowed(config->assetsLocalStoragePath) ? config->assetsLocalStoragePath
                                                                                       : "";
}

std::string WhatsNewManager::getPathForWhatsNewPopupCSB() const {
    return getPathForBasePackage() + "/WhatsNewPopup.csb";
}

void WhatsNewManager::checkAndShowWhatsNewPopupV2() {
    WhatsNewManager& news = getInstance();
    if (!news.qualifiesForPopupShow() || !news.isBasePackageAssetDownloaded())
        return;
    const auto popup =
        GenericTwoButtonPopupV2::showTextOnlyPopup(news.getPathForWhatsNewPopupCSB(), PopupIDs::WHATS_NEW_POPUP);
    if (!popup)
        return;
    popup->setPopupMode(GenericTwoButtonPopupV2::MODE::MODE_CENTER_BUTTON);
    news.onPopupShow();
    popup->setClaimCallbackType2([&news](const engine::Widget* button) {
        if (button && button->tag() == zvui::PopupButton::CENTER)
            goTo(news.getPopupButtonDestination());
    });
}

bool WhatsNewManager::qualifiesForPopupShow() const {
    return sanityCheck() && GameClock::getMoment(LAST_WHATSNEWPOPUP_SEEN_TIMESTAMP) < getConfig()->getStartTime();
}

void WhatsNewManager::onPopupShow() {
    GameClock::setMomentToNow(LAST_WHATSNEWPOPUP_SEEN_TIMESTAMP);
}

int WhatsNewManager::getPopupButtonDestination() const {
    const auto config = getConfig();
    return config ? config->buttonDestination : 0;
}
