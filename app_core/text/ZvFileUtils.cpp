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

// Preferences with the text of a file that isn't written yet. The file's path follows this prefix. It's relative to the
// writable folder, since that can be moved.
constexpr const char* unwritten = "UNWRITTEN_FILE_";
// Preferences with the fingerprints of the contents that such a text replaces. If the file has another content, an
// earlier version of the game, which doesn't know these preferences, has written it since. The first version that saved
// such texts had no fingerprints.
constexpr const char* replacedContents = "REPLACED_CONTENTS_";

// Held while files are written on another thread, so that they can't appear again after their deletion.
std::mutex writing;
// The number of calls to moveToFiles() that aren't finished.
std::atomic<int> unfinishedMoves{0};

std::string keyFor(const char* prefix, const std::string& path) {
    const std::string root = files::writablePath();
    return prefix + (path.starts_with(root) ? path.substr(root.size()) : path);
}

// Fingerprints are stored, so don't change how they are calculated.
std::string fingerprint(std::string_view content) {
    uint64_t hash = 14'695'981'039'346'656'037U;
    for (const char c : content)
        hash = (hash ^ static_cast<uint8_t>(c)) * 1'099'511'628'211U;
    return std::to_string(hash) + " ";
}

// Returns whether the preferences have a newer text than the file.
bool isUnwritten(const std::string& path) {
    if (!engine::store().has(keyFor(unwritten, path)))
        return false;
    const std::string content = files::readText(path);
    const std::string replaced = keyFor(replacedContents, path);
    return content.empty() || !engine::store().has(replaced) ||
           engine::store().getString(replaced).find(fingerprint(content)) != std::string::npos;
}

// The preferences reach the disk first.
bool writeFile(const std::string& path, const std::string& encrypted) {
    const std::string directory = Utils::getDirectoryPathFromFilePath(path);
    return files::makeDirectory(directory) && engine::store().sync() && files::writeText(path, encrypted) &&
           files::syncDirectory(directory);
}

} // namespace

ZvFileUtils& ZvFileUtils::getInstance() {
    static ZvFileUtils instance;
    return instance;
}

std::string ZvFileUtils::getDecryptedStringFromEncryptedFile(const std::string& path) const {
    const std::string text =
        isUnwritten(path) ? engine::store().getString(keyFor(unwritten, path)) : files::readText(path);
    return EncryptionUtils::getDecipheredValue(text, AppConfig::Ins().fileKey, "");
}

bool ZvFileUtils::saveStringToEncryptedFile(const std::string& path, const std::string& text) const {
    // If there is no key, the encrypted text would be empty and overwrite the file.
    const std::string& key = AppConfig::Ins().fileKey;
    if (key.empty() || !writeFile(path, EncryptionUtils::getCipheredValue(text, key, "")))
        return false;
    engine::store().remove(keyFor(unwritten, path));
    return true;
}

bool ZvFileUtils::saveStringQuickly(const std::string& path, const std::string& text) {
    const std::string& key = AppConfig::Ins().fileKey;
    if (key.empty())
        return false;
    // Another thread may flush in between.
    engine::store().hold();
    if (!isUnwritten(path))
        engine::store().setString(keyFor(replacedContents, path), fingerprint(files::readText(path)));
    engine::store().setString(keyFor(unwritten, path), EncryptionUtils::getCipheredValue(text, key, ""));
    engine::store().release();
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

void ZvFileUtils::writeFiles() {
    engine::Store& store = engine::store();
    for (const std::string& key : store.keysWith(unwritten)) {
        const std::string path = files::writablePath() + key.substr(std::strlen(unwritten));
        if (!isUnwritten(path)) {
            store.remove(key);
            continue;
        }
        // If the text changes while the file is written, the next one replaces this one.
        const std::string contents = keyFor(replacedContents, path);
        store.setString(contents, store.getString(contents, fingerprint(files::readText(path))) +
                                      fingerprint(store.getString(key)));
        moveToFiles(key, {path});
    }
    engine::transfers().save([] {
        engine::store().sync();
        // If a power cut takes this change, the same files are only written again.
        engine::store().flush();
    });
}

void ZvFileUtils::moveToFiles(const std::string& key, const std::vector<std::string>& paths) {
    engine::Store& store = engine::store();
    store.flush();
    // Otherwise, the files could mark rewards as collected whose chips aren't saved.
    if (!store.has(key) || store.wasRefused())
        return;
    ++unfinishedMoves;
    engine::transfers().save([key, paths, text = store.getString(key)] {
        const std::lock_guard lock(writing);
        // If the text has changed, the new one can be another player's. It's written when the app is left again.
        if (engine::store().getString(key) == text &&
            std::ranges::all_of(paths, [&](const std::string& path) { return writeFile(path, text); }))
            engine::store().removeIf(key, text);
        --unfinishedMoves;
    });
}

bool ZvFileUtils::areFilesWritten() {
    return unfinishedMoves == 0;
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
    const std::lock_guard lock(writing);
    // Otherwise, the next writeFiles() would create the files again.
    for (const std::string& key : engine::store().keysWith(keyFor(unwritten, std::filesystem::path(directory) / "")))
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
