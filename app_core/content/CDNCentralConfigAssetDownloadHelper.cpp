#include "app_core/content/CDNCentralConfigAssetDownloadHelper.h"

#include "app_core/content/AssetDownloadQueueV2.h"
#include "app_core/content/GenericFeatureConfig.h"
#include "app_core/events/SignalManager.h"
#include "app_core/events/TimeUtils.h"
#include "app_core/text/ZvFileUtils.h"
#include "engine/files/Files.h"

namespace {

constexpr int64_t secondsBetweenChecks = 1800;
constexpr int32_t basePackagePriority = 22;

} // namespace

CDNCentralConfigAssetDownloadHelper& CDNCentralConfigAssetDownloadHelper::getInstance() {
    static auto& instance = *new CDNCentralConfigAssetDownloadHelper;
    return instance;
}

CDNCentralConfigAssetDownloadHelper::CDNCentralConfigAssetDownloadHelper() {
    parsedConfigs = SignalManager::onParsingCDNConfigJsonFile.connect(
        [this](int type, bool, const std::shared_ptr<GenericFeatureConfig>& config) {
            if (!config)
                return;
            const auto configType = static_cast<ECDNConfigType>(type);
            const std::shared_ptr<GenericFeatureConfig> former = std::exchange(configs[configType], config);
            // A package is checked at most every half hour. If the new configuration has another package, check that
            // one now.
            if (former && former->getAssetZipURL() != config->getAssetZipURL())
                setLastAssetDownloadCheckTimeMap(configType, -1);
            checkAndDownloadBasePackageAsset(configType);
        });
}

void CDNCentralConfigAssetDownloadHelper::checkAndDownloadBasePackageAsset(ECDNConfigType type) {
    const int64_t now = TimeUtils::steadySecs();
    if (!qualifiesForBasePackageAssetDownload(type) ||
        now - getLastAssetDownloadCheckTimeMap(type) < secondsBetweenChecks)
        return;
    // Remember the time of this check even if there turns out to be nothing to download.
    setLastAssetDownloadCheckTimeMap(type, now);

    const GenericFeatureConfig& config = *getConfig(type);
    const std::string zipAddress = config.getAssetZipURL();
    const std::string versionAddress = config.getVersionURL();
    const std::string storagePath = config.getAssetsLocalStoragePath();
    if (zipAddress.empty() || versionAddress.empty() || storagePath.empty())
        return;
    const auto task = AssetDownloadTask::create(zipAddress, EAssetDownloadType::FEATURE_BASE_PACKAGE,
                                                basePackagePriority, versionAddress, zipAddress, storagePath);
    task->tag = static_cast<int64_t>(type);
    task->shouldDeletePreviousDirectory = true;
    AssetDownloadQueueV2::inst().checkAndAddTask(task);
    AssetDownloadQueueV2::inst().checkAndStartNewDownload();
}

bool CDNCentralConfigAssetDownloadHelper::qualifiesForBasePackageAssetDownload(ECDNConfigType type) const {
    const std::shared_ptr<GenericFeatureConfig> config = getConfig(type);
    return config && config->allConditionsSatisfied();
}

bool CDNCentralConfigAssetDownloadHelper::isBasePackageAssetDownloaded(ECDNConfigType type) const {
    if (!qualifiesForBasePackageAssetDownload(type))
        return false;
    const GenericFeatureConfig& config = *getConfig(type);
    const std::string storagePath = config.getAssetsLocalStoragePath();
    if (!ZvFileUtils::isStoragePathAllowed(storagePath) || !engine::files::exists(storagePath))
        return false;
    const std::string proof = config.getFileNameForAssetIntegrityVerification();
    return proof.empty() || engine::files::exists(storagePath + "/" + proof);
}

bool CDNCentralConfigAssetDownloadHelper::isBasePackageAssetDownloading(ECDNConfigType type) const {
    return qualifiesForBasePackageAssetDownload(type) &&
           AssetDownloadQueueV2::inst().isDownloading(getConfig(type)->getAssetZipURL(), true);
}

std::shared_ptr<GenericFeatureConfig> CDNCentralConfigAssetDownloadHelper::getConfig(ECDNConfigType type) const {
    const auto found = configs.find(type);
    return found == configs.end() ? nullptr : found->second;
}

int64_t CDNCentralConfigAssetDownloadHelper::getLastAssetDownloadCheckTimeMap(ECDNConfigType type) const {
    const auto found = lastAssetDownloadCheckTimes.find(type);
    return found == lastAssetDownloadCheckTimes.end() ? -1 : found->second;
}

void CDNCentralConfigAssetDownloadHelper::setLastAssetDownloadCheckTimeMap(ECDNConfigType type, int64_t seconds) {
    lastAssetDownloadCheckTimes[type] = seconds;
}
