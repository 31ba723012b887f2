#include "desktop/DataFolder.h"

#include <fcntl.h>
#include <sys/file.h>
#include <sys/stat.h>
#include <unistd.h>

namespace desktop {

namespace fs = std::filesystem;

namespace {

void make(const fs::path& folder) {
    std::error_code error;
    fs::create_directories(folder.parent_path(), error);
    ::mkdir(folder.c_str(), 0700);
}

bool canWrite(const fs::path& folder) {
    const std::string file = (folder / "trial.tmp").string();
    const int trial = ::open(file.c_str(), O_WRONLY | O_CREAT | O_TRUNC | O_CLOEXEC, 0600);
    if (trial < 0)
        return false;
    const bool written = ::write(trial, "x", 1) == 1;
    ::close(trial);
    ::unlink(file.c_str());
    return written;
}

// Removes half-written files and packages that were being unpacked.
void cleanUp(const fs::path& folder) {
    std::error_code error;
    fs::remove_all(folder / "unpacking", error);
    std::vector<fs::path> left;
    for (fs::recursive_directory_iterator entry(folder, error), end; !error && entry != end; entry.increment(error))
        if (entry->path().extension() == ".tmp")
            left.push_back(entry->path());
    for (const fs::path& file : left)
        fs::remove(file, error);
}

} // namespace

DataFolder::DataFolder(const std::string& path) {
    const fs::path folder = fs::path(path + "/").lexically_normal().parent_path();
    make(folder);
    lock = ::open(folder.c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC);
    // If the file system has no locks, start anyway. A second running game isn't detected then.
    ours = ::flock(lock, LOCK_EX | LOCK_NB) == 0 || errno != EWOULDBLOCK;
    if (!ours)
        return;
    cleanUp(folder);
    writable = canWrite(folder);
    // Both files hold the password of the player's account. Earlier versions made them readable for everybody.
    for (const char* name : {"device_id", "store.json"})
        ::chmod((folder / name).c_str(), 0600);
}

DataFolder::~DataFolder() {
    if (lock >= 0)
        ::close(lock);
}

} // namespace desktop
