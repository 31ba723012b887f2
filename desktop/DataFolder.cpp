#include "desktop/DataFolder.h"

#include "engine/files/Files.h"

#include <fcntl.h>
#include <sys/file.h>
#include <sys/stat.h>
#include <unistd.h>

namespace desktop {

namespace fs = std::filesystem;

namespace {

constexpr const char* trialFile = "trial.tmp";

void make(const fs::path& folder) {
    std::error_code error;
    fs::create_directories(folder.parent_path(), error);
    ::mkdir(folder.c_str(), 0700);
}

// Returns whether the folder is empty or the game has used it before. The log file alone is enough to recognise such a
// folder, since the first start may have been killed before it wrote device_id and store.json.
bool isForTheGame(const fs::path& folder) {
    const std::vector<std::string> names = engine::files::list(folder.string());
    const auto isUnfinished = [](const std::string& name) {
        return name == trialFile || engine::files::isTemporary(name);
    };
    return std::ranges::all_of(names, isUnfinished) || std::ranges::any_of(names, [](const std::string& name) {
               return name == "marigold.log" || name == "device_id" || name == "store.json";
           });
}

bool canWrite(const fs::path& folder) {
    const std::string file = (folder / trialFile).string();
    const int trial = ::open(file.c_str(), O_WRONLY | O_CREAT | O_TRUNC | O_CLOEXEC, 0600);
    if (trial < 0)
        return false;
    const bool written = ::write(trial, "x", 1) == 1;
    ::close(trial);
    ::unlink(file.c_str());
    return written;
}

// Returns the path of a file that exists but can't be used, or an empty string. Such a file would look like a damaged
// one later, and the game would replace the player's account.
std::string unusableFile(const fs::path& folder) {
    constexpr std::pair<const char*, int> needed[] = {{"device_id", R_OK},
                                                      {"store.json", R_OK},
                                                      {"backend.db", R_OK | W_OK},
                                                      // The database's journal, which remains if the game was killed.
                                                      {"backend.db-wal", R_OK | W_OK},
                                                      {"backend.db-shm", R_OK | W_OK}};
    for (const auto& [name, access] : needed) {
        const std::string file = (folder / name).string();
        if (::access(file.c_str(), access) != 0 && errno != ENOENT)
            return file;
    }
    return "";
}

// Locks the folder and prepares it for this run. Returns the problem, or an empty string.
std::string prepare(const std::string& folder, int lock) {
    const std::string cannotSave = "The game can't save anything in this folder:\n" + folder;
    if (lock < 0)
        return cannotSave;
    // If the file system has no locks, start anyway. A second running game isn't detected then.
    if (::flock(lock, LOCK_EX | LOCK_NB) != 0 && errno == EWOULDBLOCK)
        return "The game is already open.";
    if (!isForTheGame(folder))
        return "The game needs a folder of its own, but there are other files in this one:\n" + folder;

    // The backend's database, device_id and store.json contain the password of the player's account. Earlier versions
    // let everybody read them.
    ::chmod(folder.c_str(), 0700);
    for (const char* name : {"device_id", "store.json"})
        ::chmod((folder + "/" + name).c_str(), 0600);
    const std::string unusable = unusableFile(folder);
    if (!unusable.empty())
        return "The game can't use this file, which may belong to another user:\n" + unusable;
    engine::files::removeDirectory(folder + "/unpacking");
    engine::files::removeTemporaryFiles(folder);
    return canWrite(folder) ? "" : cannotSave;
}

} // namespace

DataFolder::DataFolder(const std::string& path) {
    const fs::path folder = fs::path(path + "/").lexically_normal().parent_path();
    make(folder);
    lock = ::open(folder.c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC);
    reason = prepare(folder.string(), lock);
}

DataFolder::~DataFolder() {
    if (lock >= 0)
        ::close(lock);
}

} // namespace desktop
