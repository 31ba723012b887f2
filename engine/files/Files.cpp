#include "engine/files/Files.h"

#include "engine/core/Log.h"

#include <fcntl.h>
#include <regex>
#include <sys/stat.h>
#include <unistd.h>

namespace engine::files {

namespace fs = std::filesystem;

namespace {

struct Places {
    std::mutex mutex;
    std::string writable;
    std::string package;
    std::vector<std::string> search;
};

Places& places() {
    static auto& known = *new Places;
    return known;
}

std::string withSlash(std::string directory) {
    if (!directory.empty() && directory.back() != '/')
        directory += '/';
    return directory;
}

std::string writeTarget(const std::string& path) {
    return isAbsolute(path) ? path : writablePath() + path;
}

// Reads the whole file. If that fails, the buffer is left empty.
template <typename Buffer>
bool readInto(const std::string& path, Buffer& buffer) {
    const std::string found = fullPath(path);
    const int descriptor = found.empty() ? -1 : ::open(found.c_str(), O_RDONLY | O_CLOEXEC);
    if (descriptor < 0)
        return false;
    struct stat info{};
    bool whole = ::fstat(descriptor, &info) == 0 && S_ISREG(info.st_mode);
    if (whole) {
        buffer.resize(static_cast<size_t>(info.st_size));
        size_t at = 0;
        while (at < buffer.size()) {
            const ssize_t got = ::read(descriptor, buffer.data() + at, buffer.size() - at);
            if (got < 0 && errno == EINTR)
                continue;
            whole = got >= 0;
            if (got <= 0)
                break;
            at += static_cast<size_t>(got);
        }
        buffer.resize(whole ? at : 0);
        if (!whole)
            warn("files: cannot read %s", found.c_str());
    }
    ::close(descriptor);
    return whole;
}

bool writeAll(int descriptor, std::string_view content) {
    while (!content.empty()) {
        const ssize_t put = ::write(descriptor, content.data(), content.size());
        if (put < 0 && errno == EINTR)
            continue;
        if (put <= 0)
            return false;
        content.remove_prefix(static_cast<size_t>(put));
    }
    return true;
}

bool replaceFile(const std::string& path, std::string_view content, bool waitsForDisk) {
    const std::string target = writeTarget(path);
    // Each call uses its own temporary file, so that two threads can't mix their content.
    static std::atomic<uint32_t> serial{0};
    const std::string temporary = target + "." + std::to_string(::getpid()) + "." + std::to_string(++serial) + ".tmp";

    const int descriptor = ::open(temporary.c_str(), O_WRONLY | O_CREAT | O_TRUNC | O_CLOEXEC, 0600);
    if (descriptor < 0) {
        warn("files: cannot write %s", target.c_str());
        return false;
    }
    const bool written = writeAll(descriptor, content) && (!waitsForDisk || ::fsync(descriptor) == 0);
    const bool closed = ::close(descriptor) == 0;
    if (written && closed && ::rename(temporary.c_str(), target.c_str()) == 0)
        return true;
    ::unlink(temporary.c_str());
    warn("files: cannot write %s", target.c_str());
    return false;
}

} // namespace

std::string writablePath() {
    std::lock_guard lock(places().mutex);
    return places().writable;
}

void setWritablePath(const std::string& directory) {
    makeDirectory(directory);
    std::lock_guard lock(places().mutex);
    places().writable = withSlash(directory);
}

std::string packagePath() {
    std::lock_guard lock(places().mutex);
    return places().package;
}

void setPackagePath(const std::string& directory) {
    std::lock_guard lock(places().mutex);
    std::erase(places().search, places().package);
    places().package = withSlash(directory);
    places().search.push_back(places().package);
}

void addSearchPath(const std::string& directory, bool first) {
    std::lock_guard lock(places().mutex);
    auto& search = places().search;
    const std::string entry = withSlash(directory);
    std::erase(search, entry);
    search.insert(first ? search.begin() : search.end(), entry);
}

std::vector<std::string> searchPaths() {
    std::lock_guard lock(places().mutex);
    return places().search;
}

bool exists(const std::string& path) {
    return !fullPath(path).empty();
}

bool isDirectory(const std::string& path) {
    std::error_code error;
    return fs::is_directory(fullPath(path), error);
}

std::string fullPath(const std::string& path) {
    if (path.empty())
        return "";
    if (isAbsolute(path))
        return ::access(path.c_str(), F_OK) == 0 ? path : "";
    for (const std::string& directory : searchPaths()) {
        std::string candidate = directory + path;
        if (::access(candidate.c_str(), F_OK) == 0)
            return candidate;
    }
    return "";
}

bool isAbsolute(const std::string& path) {
    return !path.empty() && path.front() == '/';
}

int64_t sizeOf(const std::string& path) {
    std::error_code error;
    const auto size = fs::file_size(fullPath(path), error);
    return error ? -1 : static_cast<int64_t>(size);
}

std::string readText(const std::string& path) {
    std::string text;
    readInto(path, text);
    return text;
}

std::vector<uint8_t> readBytes(const std::string& path) {
    std::vector<uint8_t> bytes;
    readInto(path, bytes);
    return bytes;
}

bool writeText(const std::string& path, std::string_view content) {
    return replaceFile(path, content, true);
}

bool writeUnsynced(const std::string& path, std::string_view content) {
    return replaceFile(path, content, false);
}

bool appendText(const std::string& path, std::string_view content) {
    const int descriptor = ::open(writeTarget(path).c_str(), O_WRONLY | O_APPEND | O_CLOEXEC);
    if (descriptor < 0)
        return false;
    const off_t size = ::lseek(descriptor, 0, SEEK_END);
    const bool written = writeAll(descriptor, content);
    if (!written && ::ftruncate(descriptor, size) != 0)
        warn("files: %s ends with an incomplete change", path.c_str());
    return ::close(descriptor) == 0 && written;
}

bool syncFile(const std::string& path) {
    const int descriptor = ::open(writeTarget(path).c_str(), O_WRONLY | O_CLOEXEC);
    if (descriptor < 0)
        return false;
    const bool synced = ::fdatasync(descriptor) == 0;
    return ::close(descriptor) == 0 && synced;
}

bool syncDirectory(const std::string& path) {
    const int descriptor = ::open(writeTarget(path).c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC);
    if (descriptor < 0)
        return false;
    // Some file systems, such as folders shared with a virtual machine, can't do that, and report EINVAL.
    const bool synced = ::fsync(descriptor) == 0 || errno == EINVAL;
    return ::close(descriptor) == 0 && synced;
}

bool makeDirectory(const std::string& path) {
    const std::string target = writeTarget(path);
    std::error_code error;
    fs::create_directories(target, error);
    return fs::is_directory(target, error);
}

bool removeDirectory(const std::string& path) {
    const std::string target = writeTarget(path);
    std::error_code error;
    if (!fs::is_directory(target, error))
        return false;
    fs::remove_all(target, error);
    return !error;
}

bool removeFile(const std::string& path) {
    return ::unlink(writeTarget(path).c_str()) == 0;
}

bool isTemporary(const std::string& name) {
    static const std::regex temporary(R"(.+\.\d+\.\d+\.tmp)");
    return name.ends_with(".tmp") && std::regex_match(name, temporary);
}

void removeTemporaryFiles(const std::string& directory) {
    for (const std::string& name : list(directory, true))
        if (isTemporary(name))
            removeFile(directory + "/" + name);
}

std::vector<std::string> list(const std::string& path, bool recursive) {
    std::vector<std::string> names;
    const fs::path root = fullPath(path);
    std::error_code error;
    if (recursive) {
        for (fs::recursive_directory_iterator entry(root, error), end; !error && entry != end; entry.increment(error))
            names.push_back(entry->path().lexically_relative(root).string());
    } else {
        for (fs::directory_iterator entry(root, error), end; !error && entry != end; entry.increment(error))
            names.push_back(entry->path().filename().string());
    }
    std::sort(names.begin(), names.end());
    return names;
}

} // namespace engine::files
