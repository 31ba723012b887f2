/*
 * Fetches a version string and, if it differs from the recorded one, a zip package, which is
 * unpacked into a directory. start() copies the settings into a new run, which then passes from
 * step to step: version, package, unpacking, result. The transfers report on the network thread,
 * unpacking happens on the processing thread, and the caller's functions run on the main thread. A
 * step hands the run on as its last action, so two steps don't use it at once. The versions are
 * kept in a JSON file in each directory, which is read anew whenever it's needed.
 */
#include "engine/http/BundleDownload.h"

#include "engine/core/Core.h"
#include "engine/core/Json.h"
#include "engine/files/Files.h"
#include "engine/http/HttpClient.h"
#include "engine/http/Transfers.h"
#include "engine/http/Unpack.h"

#include <unistd.h>

namespace engine {

namespace {

constexpr size_t longestVersion = 4096;
// The size limit for all unpacked packages together, in bytes. Ten times what they take today.
constexpr int64_t roomForPackages = 64 << 20;
// finish() calls onSuccess for this code and onError for all others, so it must differ from
// sameVersion and from the values of EError.
constexpr int success = -1;

using Versions = std::map<std::string, std::string>;

// Returns the versions of a directory's packages, by zip address.
Versions readContents(const std::string& directory) {
    const std::string text = files::readText(directory + "/" + BundleDownload::contentsFile);
    Versions versions;
    // A missing file gives an empty map without a log entry, since the directory simply has no
    // packages yet.
    if (text.empty())
        return versions;
    try {
        rapidjson::Document document;
        document.Parse(text);
        for (const auto& [address, version] : document.GetObject())
            versions[address.GetString()] = version.GetString();
    } catch (const std::logic_error&) {
        // Entries that were read before the damaged one stay in the map.
        log("bundle: %s/%s is damaged", directory.c_str(), BundleDownload::contentsFile);
    }
    return versions;
}

// Replaces the whole list. Callers therefore change a map from readContents(), or the versions of
// the directory's other packages would be lost.
bool writeContents(const std::string& directory, const Versions& versions) {
    rapidjson::Document document(rapidjson::kObjectType);
    auto& allocator = document.GetAllocator();
    for (const auto& [address, version] : versions)
        document.AddMember(rapidjson::Value(address, allocator), rapidjson::Value(version, allocator), allocator);
    rapidjson::StringBuffer buffer;
    rapidjson::Writer<rapidjson::StringBuffer> writer(buffer);
    document.Accept(writer);
    return files::writeText(directory + "/" + BundleDownload::contentsFile, {buffer.GetString(), buffer.GetSize()});
}

// An unknown address gives an empty string. It can't be mistaken for the server's version, since
// fetchVersion() refuses an empty one before it compares.
std::string versionIn(const std::string& directory, const std::string& zipUrl) {
    const Versions versions = readContents(directory);
    const auto found = versions.find(zipUrl);
    return found == versions.end() ? "" : found->second;
}

// Returns the size of all directories with packages, except the one that will be emptied.
int64_t bytesOfPackages(const std::string& emptied) {
    const std::string root = files::writablePath();
    const std::vector<std::string> names = files::list(root, true);
    std::set<std::string> directories;
    for (const std::string& name : names)
        if (const std::filesystem::path path(root + name); path.filename() == BundleDownload::contentsFile)
            directories.insert(path.parent_path().lexically_normal());
    // Adding "/." and taking the parent gives the same form with and without a slash at the end:
    // "/data/maps" and "/data/maps/" both become "/data/maps", as in the set. An empty argument
    // becomes "/".
    directories.erase(std::filesystem::path(emptied + "/.").lexically_normal().parent_path());
    int64_t bytes = 0;
    for (const std::string& name : names) {
        const std::filesystem::path path = std::filesystem::path(root + name).lexically_normal();
        // Goes up from the file to the nearest directory with packages and stops there, so nested
        // ones don't count a file twice: with lists in /a and /a/b, the file /a/b/c is added once.
        // Files outside such directories, such as saved games, don't count.
        for (auto above = path.parent_path(); above.has_relative_path(); above = above.parent_path()) {
            if (!directories.contains(above))
                continue;
            if (!files::isDirectory(path))
                bytes += files::sizeOf(path);
            break;
        }
    }
    return bytes;
}

bool isBelowWritablePath(const std::string& directory) {
    // With the writable path "/data/app/", the directory "/data/app/maps" gives "maps" and is
    // accepted. "/data/app/../x" gives "../x", and "/data/app" itself gives "."; both are refused.
    // Emptying the writable path itself would delete everything that the app has saved.
    const std::filesystem::path root = std::filesystem::path(files::writablePath()).lexically_normal();
    const std::filesystem::path below = std::filesystem::path(directory).lexically_normal().lexically_relative(root);
    return files::isAbsolute(directory) && !below.empty() && *below.begin() != "." && *below.begin() != "..";
}

// Creates a temporary file without a name. The system deletes it when it's closed, even after a crash.
std::shared_ptr<std::FILE> makeTemporaryFile() {
    std::string name = files::writablePath() + "package-XXXXXX";
    // mkstemp() replaces the X characters in the string, so unlink() gets the real name.
    const int descriptor = mkstemp(name.data());
    if (descriptor < 0)
        return nullptr;
    unlink(name.c_str());
    return {fdopen(descriptor, "w+b"), std::fclose};
}

} // namespace

// Settings and progress of a download. Each start() works on its own copy, which is passed from thread to thread.
struct BundleDownload::Work {
    struct Listeners {
        std::function<void(int)> onError;
        std::function<void(float)> onProgress;
        std::function<void()> onSuccess;
    };
    using Run = std::shared_ptr<Work>;

    static void fetchVersion(const Run& run);
    static void fetchPackage(const Run& run);
    static void unpackPackage(const Run& run);
    void showProgress(int64_t received, int64_t total);
    void fail(int code, const std::string& reason);
    void fail(int code, const Transfer::End& end);
    bool isAnswer(const Transfer::End& end) const;
    void finish(int code);

    std::string zipUrl;
    std::string versionUrl;
    std::string directory;
    std::shared_ptr<Listeners> listeners;
    bool emptyFirst = false;

    // Set only in the copies that start() makes. In the object's own Work, it would be a reference
    // to itself, and the object would never be destroyed.
    RefPtr<BundleDownload> owner;
    std::string version;
    std::shared_ptr<std::FILE> package;
    int64_t packageSize = 0;
    // The percentage reported last. It starts at -1, so that 0 is reported too.
    int64_t percent = -1;
};

void BundleDownload::Work::fetchVersion(const Run& run) {
    Transfer transfer;
    transfer.url = run->versionUrl;
    transfer.onBody = [run](std::string_view part) {
        // The part is added before the check, so a version that's too long stays recognizable for
        // isAnswer(). Error pages also arrive here, which is why onEnd looks at the status first.
        run->version += part;
        return run->version.size() <= longestVersion;
    };
    transfer.onEnd = [run](const Transfer::End& end) {
        if (end.status != 200 || run->version.empty())
            run->fail(NO_VERSION, end);
        else if (run->version.find('<') != std::string::npos)
            run->fail(NO_ANSWER, "the login page of a public Wi-Fi instead of the version");
        else if (run->version == versionIn(run->directory, run->zipUrl))
            run->finish(sameVersion);
        else
            fetchPackage(run);
    };
    transfers().start(std::move(transfer));
}

void BundleDownload::Work::fetchPackage(const Run& run) {
    run->package = makeTemporaryFile();
    if (!run->package)
        return run->fail(NOT_WRITTEN, "cannot write the package to a temporary file");
    Transfer transfer;
    transfer.url = run->zipUrl;
    transfer.onBody = [run](std::string_view part) {
        // Counts the refused part too, so that isAnswer() sees that the limit was passed. This
        // limits the zip file itself; unpackPackage() limits its content.
        run->packageSize += static_cast<int64_t>(part.size());
        return run->packageSize <= roomForPackages &&
               std::fwrite(part.data(), 1, part.size(), run->package.get()) == part.size();
    };
    transfer.onProgress = [run](int64_t received, int64_t total) { run->showProgress(received, total); };
    // Flushing reveals write errors that buffering has delayed, such as a full disk. Unpacking
    // moves to another thread, since it would hold up all other transfers here.
    transfer.onEnd = [run](const Transfer::End& end) {
        if (end.status != 200)
            run->fail(NO_PACKAGE, end);
        else if (std::fflush(run->package.get()) != 0)
            run->fail(NOT_WRITTEN, "cannot write the package to a temporary file");
        else
            transfers().process([run] { unpackPackage(run); });
    };
    transfers().start(std::move(transfer));
}

void BundleDownload::Work::unpackPackage(const Run& run) {
    // If other packages take 40 MiB, 24 MiB are left. Old files in this directory count too,
    // unless it's emptied first. If more than the limit is in use, the result is negative, and
    // max() makes it 0; the cast alone would turn it into a huge number.
    const int64_t room = roomForPackages - bytesOfPackages(run->emptyFirst ? run->directory : "");
    // Read before unpacking, so that a file of the same name in the package can't add entries to
    // the list.
    Versions versions = readContents(run->directory);
    const EUnpackResult result =
        unpack(run->package.get(), run->directory, run->emptyFirst, static_cast<uint64_t>(std::max<int64_t>(room, 0)),
               [] { return transfers().isStopping(); });
    if (result == EUnpackResult::BAD_ARCHIVE)
        return run->fail(BAD_PACKAGE, "the package is damaged or refused");
    if (result == EUnpackResult::NOT_WRITTEN)
        return run->fail(NOT_WRITTEN, "cannot write the unpacked files");
    if (run->emptyFirst)
        versions.clear();
    // Recorded only after unpacking has succeeded. If the app is killed earlier, the new version
    // isn't noted, and the next start() downloads the package again.
    versions[run->zipUrl] = run->version;
    if (!writeContents(run->directory, versions))
        return run->fail(NOT_WRITTEN, "cannot write the unpacked files");
    run->finish(success);
}

void BundleDownload::Work::showProgress(int64_t received, int64_t total) {
    // The total is above 0, since takeProgress() drops other calls. 1 MiB of 3 MiB gives 33, and
    // the next report follows at 34, so the main thread gets few calls even if many small parts
    // arrive.
    const int64_t now = received * 100 / total;
    if (std::exchange(percent, now) == now)
        return;
    onMainThread([told = listeners, now] {
        if (told->onProgress)
            told->onProgress(static_cast<float>(now));
    });
}

void BundleDownload::Work::fail(int code, const std::string& reason) {
    // The query is left out of the log. Without a "?", find() returns npos, and substr() keeps the
    // whole address.
    log("bundle %s: %s", zipUrl.substr(0, zipUrl.find('?')).c_str(), reason.c_str());
    finish(code);
}

// Keeps the caller's code only if the server really answered: for a package, status 404 gives
// NO_PACKAGE, while status 503 or a lost connection (-1) gives NO_ANSWER.
void BundleDownload::Work::fail(int code, const Transfer::End& end) {
    fail(isAnswer(end) ? code : NO_ANSWER, end.status < 0 ? end.error : "status " + std::to_string(end.status));
}

// Returns whether the server responded without an error of its own (status 500 or above). Returns true also if the
// transfer was cancelled here, because the response was too long or couldn't be saved.
bool BundleDownload::Work::isAnswer(const Transfer::End& end) const {
    const bool isCancelled = version.size() > longestVersion || packageSize > roomForPackages ||
                             (package && std::ferror(package.get()) != 0);
    return isCancelled || (end.status >= 0 && end.status < 500);
}

// Reports the result on the main thread, and destroys the callbacks there too.
void BundleDownload::Work::finish(int code) {
    // Moving empties both fields, so a run may call this only once, and showProgress() not after
    // it. Another thread that lets go of the run last then has no object or callbacks left to
    // destroy.
    onMainThread([held = std::move(owner), told = std::move(listeners), code] {
        if (code == success && told->onSuccess)
            told->onSuccess();
        else if (code != success && told->onError)
            told->onError(code);
    });
}

BundleDownload::BundleDownload() : work(std::make_shared<Work>()) {}
BundleDownload::~BundleDownload() = default;

RefPtr<BundleDownload> BundleDownload::create(const std::string& zipUrl, const std::string& versionUrl,
                                              const std::string& directory, std::function<void(int code)> onError,
                                              std::function<void(float percent)> onProgress,
                                              std::function<void()> onSuccess) {
    auto bundle = make<BundleDownload>();
    bundle->work->zipUrl = zipUrl;
    bundle->work->versionUrl = versionUrl;
    bundle->work->directory = directory;
    bundle->work->listeners = std::make_shared<Work::Listeners>(
        Work::Listeners{std::move(onError), std::move(onProgress), std::move(onSuccess)});
    return bundle;
}

void BundleDownload::setEmptyFirst(bool empty) {
    work->emptyFirst = empty;
}

void BundleDownload::start() {
    // Later calls of setEmptyFirst() don't change this run. The object's own Work never receives
    // progress, so each copy starts with an empty version and a size of 0.
    auto run = std::make_shared<Work>(*work);
    run->owner = RefPtr<BundleDownload>(this);
    if (isBelowWritablePath(run->directory))
        Work::fetchVersion(run);
    else
        run->fail(BAD_DIRECTORY, "refused the directory");
}

std::string BundleDownload::version() const {
    return versionIn(work->directory, work->zipUrl);
}

void BundleDownload::forgetVersion() {
    if (Versions versions = readContents(work->directory); versions.erase(work->zipUrl) > 0)
        writeContents(work->directory, versions);
}

} // namespace engine
