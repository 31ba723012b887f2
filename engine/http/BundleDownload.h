#pragma once

#include "engine/core/RefPtr.h"

#include <functional>
#include <memory>
#include <string>

namespace engine {

// Download of a zipped package, which is then unpacked into a directory. The version string is fetched first. If the
// directory already has that version from the same zip address, the download stops with the code sameVersion. Each
// start() leads to exactly one call of onError or onSuccess, later and on the main thread. The object keeps itself
// alive until then.
//
// A file in the directory lists its packages. The download fails if an entry is a link or has an absolute path or one
// with "..", if the directory is outside the writable path, or if all packages together would exceed the size limit.
class BundleDownload : public Ref {
public:
    static constexpr int sameVersion = 2;
    // The name of the file that lists a directory's packages.
    static constexpr const char* contentsFile = ".packages.json";
    // Codes that onError receives for failures. It also receives sameVersion, which means that there was nothing to
    // download. After NO_ANSWER, another attempt may succeed: the response was missing or incomplete, or the server had
    // an error.
    enum EError : int {
        NO_VERSION = 3,
        NO_PACKAGE = 4,
        BAD_PACKAGE = 5,
        BAD_DIRECTORY = 6,
        NOT_WRITTEN = 7,
        NO_ANSWER = 8,
    };

    static RefPtr<BundleDownload> create(const std::string& zipUrl, const std::string& versionUrl,
                                         const std::string& directory, std::function<void(int code)> onError,
                                         std::function<void(float percent)> onProgress,
                                         std::function<void()> onSuccess);

    // If set, the package replaces the directory's whole content.
    void setEmptyFirst(bool empty);
    void start();
    // Returns the version that the directory has from this zip address, or an empty string.
    std::string version() const;
    // Makes the next start() download the package again.
    void forgetVersion();

    BundleDownload();

protected:
    ~BundleDownload() override;

private:
    struct Work;
    std::shared_ptr<Work> work;
};

} // namespace engine
