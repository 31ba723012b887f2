#include "Classes/lobby/WhatsNewManager.h"

#include "Classes/lobby/WhatsNewConfig.h"
#include "app_core/content/AssetDownloadQueueV2.h"
#include "app_core/content/EAssetDownloadType.h"
#include "app_core/content/GenericFeatureConfigManager.h"
#include "app_core/events/GameClock.h"
#include "app_core/events/TimeUtils.h"
#include "app_core/settings/AppConfig.h"
#include "app_core/settings/Editions.h"
#include "app_core/settings/GameUserPreferencesKeys.h"
#include "app_core/text/ZvFileUtils.h"
#include "engine/files/Files.h"

using GameUserPreferencesKeys::LAST_WHATSNEWPOPUP_SEEN_TIMESTAMP;

namespace {

constexpr int64_t secondsBetweenDownloads = 1800;
constexpr int32_t packagePriority = 5;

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
