#include "app_core/text/ZvFileUtils.h"

#include "app_core/settings/AppConfig.h"
#include "app_core/text/EncryptionUtils.h"
#include "app_core/text/Utils.h"
#include "app_core/ui_core/DebugLogging.h"
#include "engine/core/Core.h"
#include "engine/files/Files.h"
#include "engine/http/Transfers.h"
#include "engine/store/Store.h"

namespace files = engine::files;

namespace {

constexpr std::string_view playersFolders[] = {"cdn_others/future_events/", "cdn_others/user_quests/",
                                               "cdn_others/user_selections/"};

// Preferences with the text of a file. The file's path follows this prefix. It's relative to the writable folder, since
// that can be moved.
constexpr const char* textPrefix = "UNWRITTEN_FILE_";

// Held while another thread copies texts to files, so that the files can't appear again after their deletion.
std::mutex copying;

std::string keyFor(const std::string& path) {
    const std::string root = files::writablePath();
    return textPrefix + (path.starts_with(root) ? path.substr(root.size()) : path);
}

} // namespace

ZvFileUtils& ZvFileUtils::getInstance() {
    static ZvFileUtils instance;
    return instance;
}

std::string ZvFileUtils::getDecryptedStringFromEncryptedFile(const std::string& path) const {
    const std::string key = keyFor(path);
    const std::string text = engine::store().has(key) ? engine::store().getString(key) : files::readText(path);
    return EncryptionUtils::getDecipheredValue(text, AppConfig::Ins().fileKey, "");
}

bool ZvFileUtils::saveStringToEncryptedFile(const std::string& path, const std::string& text) const {
    // If there is no key, the encrypted text would be empty and overwrite the file.
    const std::string& key = AppConfig::Ins().fileKey;
    if (key.empty() || !files::makeDirectory(Utils::getDirectoryPathFromFilePath(path)) ||
        !files::writeText(path, EncryptionUtils::getCipheredValue(text, key, "")))
        return false;
    engine::store().remove(keyFor(path));
    return true;
}

bool ZvFileUtils::saveWithPreferences(const std::string& path, const std::string& text) {
    const std::string& key = AppConfig::Ins().fileKey;
    if (key.empty())
        return false;
    engine::store().setString(keyFor(path), EncryptionUtils::getCipheredValue(text, key, ""));
    engine::store().flush();
    syncPreferencesSoon();
    return true;
}

void ZvFileUtils::syncPreferencesSoon() {
    // Wait for the next frame, since the game often saves several things in this one.
    if (!std::exchange(isSyncPosted, true))
        engine::onMainThread([this] {
            isSyncPosted = false;
            engine::transfers().save([] { engine::store().sync(); });
        });
}

void ZvFileUtils::copyToFiles() {
    engine::transfers().save([] {
        // An earlier version's file is the only home of its text until the preferences are on the disk.
        if (!engine::store().sync())
            return;
        const std::lock_guard lock(copying);
        for (const std::string& key : engine::store().keysWith(textPrefix)) {
            const std::string path = key.substr(std::strlen(textPrefix));
            files::makeDirectory(Utils::getDirectoryPathFromFilePath(path));
            files::writeUnsynced(path, engine::store().getString(key));
        }
    });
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
    const std::lock_guard lock(copying);
    for (const std::string& key :
         engine::store().keysWith(keyFor((std::filesystem::path(below) / "").lexically_normal())))
        engine::store().remove(key);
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
