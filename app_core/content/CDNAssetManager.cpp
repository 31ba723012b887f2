#include "app_core/content/CDNAssetManager.h"

#include "app_core/content/AssetDownloadQueueV2.h"
#include "app_core/content/DownloadableAssetPathDefinitions.h"
#include "app_core/settings/AppConfig.h"
#include "engine/files/Files.h"

using Names = DownloadableAssetPathDefinitions;

namespace {

constexpr int32_t assetPriority = 7;

struct Replaceable {
    std::string_view packagedPath;
    const char* package;
    const char* file;
};

constexpr Replaceable replaceables[] = {
    {"particles/home_screen.plist", Names::DASHBOARD_ASSETS_PACKAGE_NAME, Names::DASHBOARD_PARTICLE_NAME},
    {"csd_resources/ui/cards/back.png", Names::DASHBOARD_ASSETS_PACKAGE_NAME, Names::DASHBOARD_ASSETS_CARD_BACK},
    {"ui/spinwheel/wheel.png", Names::SPINWHEEL_ASSETS_PACKAGE_NAME, Names::SPINWHEEL_CIRCULARWHEEL_ASSET_NAME},
    {"ui/spinwheel/wheel_bg_center.png", Names::SPINWHEEL_ASSETS_PACKAGE_NAME,
     Names::SPINWHEEL_WHEEL_CENTER_BG_ASSET_NAME},
};

} // namespace

CDNAssetManager& CDNAssetManager::getInstance() {
    static CDNAssetManager instance;
    return instance;
}

void CDNAssetManager::initializeAssetDownloadQueue() {
    addTaskForPathSuffix(Names::DASHBOARD_ASSETS_PACKAGE_NAME);
    addTaskForPathSuffix(Names::SPINWHEEL_ASSETS_PACKAGE_NAME);
    AssetDownloadQueueV2::inst().checkAndStartNewDownload();
}

void CDNAssetManager::addTaskForPathSuffix(const std::string& packageName) {
    const std::string zipAddress = getZIPURL(packageName);
    AssetDownloadQueueV2::inst().checkAndAddTask(
        AssetDownloadTask::create(zipAddress, EAssetDownloadType::CDN_ASSETS, assetPriority, getVersionURL(packageName),
                                  zipAddress, getLocalStoragePath(packageName)));
}

std::string CDNAssetManager::replacePathWithDownloadedPath(const std::string& packagedPath) const {
    const auto* found = std::ranges::find(replaceables, packagedPath, &Replaceable::packagedPath);
    if (found == std::end(replaceables))
        return packagedPath;
    const std::string downloaded = getLocalStoragePath(found->package) + found->package + "/" + found->file;
    return engine::files::exists(downloaded) ? downloaded : packagedPath;
}

std::string CDNAssetManager::getCDNURLPrefix() const {
    return AppConfig::Ins().cdn_other_assets_url_prefix;
}

std::string CDNAssetManager::getZIPURL(const std::string& packageName) const {
    return getCDNURLPrefix() + packageName + ".zip";
}

std::string CDNAssetManager::getVersionURL(const std::string& packageName) const {
    return getCDNURLPrefix() + packageName + ".version";
}

std::string CDNAssetManager::getLocalStoragePath(const std::string&) const {
    return std::string(Names::CDN_ASSETS_OTHER_DIRECTORY) + "/";
}
