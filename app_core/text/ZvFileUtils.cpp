#include "app_core/text/ZvFileUtils.h"

#include "app_core/settings/AppConfig.h"
#include "app_core/text/EncryptionUtils.h"
#include "app_core/text/Utils.h"
#include "app_core/ui_core/DebugLogging.h"
#include "engine/core/Core.h"
#include "engine/files/Files.h"
#include "engine/store/Store.h"

namespace files = engine::files;

namespace {

constexpr std::string_view playersFolders[] = {"cdn_others/future_events/", "cdn_others/user_quests/",
                                               "cdn_others/user_selections/"};

} // namespace

ZvFileUtils& ZvFileUtils::getInstance() {
    static ZvFileUtils instance;
    return instance;
}

std::string ZvFileUtils::getDecryptedStringFromEncryptedFile(const std::string& path) const {
    return EncryptionUtils::getDecipheredValue(files::readText(path), AppConfig::Ins().fileKey, "");
}

bool ZvFileUtils::saveStringToEncryptedFile(const std::string& path, const std::string& text) const {
    // If there is no key, the encrypted text would be empty and overwrite the file.
    const std::string& key = AppConfig::Ins().fileKey;
    if (key.empty())
        return false;
    const std::string directory = Utils::getDirectoryPathFromFilePath(path);
    files::makeDirectory(directory);
    // Sync both at the same time, since the game stands still meanwhile.
    if (!files::writeText(path, EncryptionUtils::getCipheredValue(text, key, ""), [] { engine::store().sync(); }))
        return false;
    engine::store().noteReplaced(directory);
    return true;
}

void ZvFileUtils::deleteDirectory(const std::string& path) const {
    const std::filesystem::path root = files::writablePath();
    const std::string below = files::isAbsolute(path)
                                  ? std::filesystem::path(path).lexically_normal().lexically_relative(root).string()
                                  : path;
    if (!isStoragePathAllowed(below)) {
        engine::log("ZvFileUtils: refused to remove %s, since it is not inside the writable folder", path.c_str());
        return;
    }
    const std::string directory = (root / below).lexically_normal();
    if (!files::exists(directory))
        return;
    const bool removed = files::removeDirectory(directory);
    DebugLogging::getInstance().debugLog("removing directory : " + path + ", success = " + (removed ? "true" : "false"),
                                         true);
}

bool ZvFileUtils::isStoragePathAllowed(const std::string& path) {
    if (path.empty() || files::isAbsolute(path))
        return false;
    const std::filesystem::path first = *std::filesystem::path(path).lexically_normal().begin();
    return first != "." && first != "..";
}

bool ZvFileUtils::holdsPlayersFiles(const std::string& path) {
    const std::string folder = (std::filesystem::path(path) / "").lexically_normal();
    return std::ranges::any_of(playersFolders, [&](std::string_view own) { return own.starts_with(folder); });
}

bool ZvFileUtils::isPlainPath(const std::string& path) {
    const std::filesystem::path parts(path);
    return !path.empty() && !files::isAbsolute(path) && std::ranges::find(parts, "..") == parts.end();
}
