#include "app_core/content/TableAssetManager.h"

#include "app_core/content/AssetDownloadQueueV2.h"
#include "app_core/settings/AppConfig.h"
#include "app_core/settings/Editions.h"
#include "app_core/text/Utils.h"
#include "engine/files/Files.h"

namespace {

constexpr int32_t backgroundPriority = 50;

} // namespace

TableAssetManager& TableAssetManager::getInstance() {
    static TableAssetManager instance;
    return instance;
}

void TableAssetManager::initializeAssetDownload() {
    std::vector<EGameId> games = {EGameId::POKER};
    if (isTeenPattiEdition())
        games.push_back(EGameId::TEENPATTI);
    AssetDownloadQueueV2& queue = AssetDownloadQueueV2::inst();
    for (const EGameId game : games) {
        for (int number = 1; number <= AppConfig::Ins().tableImageCount; ++number)
            queue.checkAndAddTask(AssetDownloadTask::create(
                getUniqueDownloadID(game, number), EAssetDownloadType::IMAGES, backgroundPriority,
                getVersionFileURL(game, number), getZIPURL(game, number), getLocalStoraDirectoryPath(game, number)));
    }
    queue.checkAndStartNewDownload();
}

std::string TableAssetManager::getRandomTableImagePath(EGameId, EGameVariation, int64_t, int64_t, int seed) const {
    const EGameId game = isTeenPattiEdition() ? EGameId::TEENPATTI : EGameId::POKER;
    std::vector<std::string> present;
    for (int number = 1; number <= AppConfig::Ins().tableImageCount; ++number) {
        if (const std::string path = getLocalStoraFilePath(game, number); engine::files::exists(path))
            present.push_back(path);
    }
    return present.empty() ? "" : present[static_cast<uint64_t>(int64_t{seed}) % present.size()];
}

std::string TableAssetManager::getFileNameWithoutExtension(EGameId game, int number) const {
    return "table_bg_" + EGameId_toString(game) + "_" + Utils::intToString(number);
}

std::string TableAssetManager::getFileName(EGameId game, int number) const {
    return getFileNameWithoutExtension(game, number) + ".jpg";
}

std::string TableAssetManager::getUniqueDownloadID(EGameId game, int number) const {
    return getFileName(game, number);
}

std::string TableAssetManager::getLocalStoraDirectoryPath(EGameId game, int number) const {
    return "cdn_table_bgs/" + getFileNameWithoutExtension(game, number);
}

std::string TableAssetManager::getLocalStoraFilePath(EGameId game, int number) const {
    return getLocalStoraDirectoryPath(game, number) + "/" + getFileName(game, number);
}

std::string TableAssetManager::getZIPURL(EGameId game, int number) const {
    return AppConfig::Ins().table_bg_asset_url_prefix + getFileName(game, number) + ".zip";
}

std::string TableAssetManager::getVersionFileURL(EGameId game, int number) const {
    return AppConfig::Ins().table_bg_asset_url_prefix + getFileName(game, number) + ".version";
}
