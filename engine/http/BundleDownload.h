#pragma once

#include "engine/core/RefPtr.h"

#include <functional>
#include <memory>
#include <string>

namespace engine {

// Brings a zipped package to the device: fetches the version text; when the directory holds that version of this zip
// address already, it ends with code 2. Else it downloads and unpacks. Exactly one final call for each start, never
// inside start(); it holds itself until that call returned.
//
// Which packages a directory holds stands in it, in a file of its own. It refuses entries with an absolute path, ".."
// or links, directories not below the writable path, and what all packages together have no room for.
class BundleDownload : public Ref {
public:
    static constexpr int sameVersion = 2;
    // The file that names a directory's packages.
    static constexpr const char* contentsFile = ".packages.json";
    // All other codes are above 2.
    enum EError : int { NO_VERSION = 3, NO_PACKAGE = 4, BAD_PACKAGE = 5, BAD_DIRECTORY = 6, NOT_WRITTEN = 7 };

    static RefPtr<BundleDownload> create(const std::string& zipUrl, const std::string& versionUrl,
                                         const std::string& directory, std::function<void(int code)> onError,
                                         std::function<void(float percent)> onProgress,
                                         std::function<void()> onSuccess);

    // Deletes the directory's content before unpacking.
    void setEmptyFirst(bool empty);
    void start();
    // The version of this zip address that the directory holds, or an empty text.
    std::string version() const;
    // The next start downloads again.
    void forgetVersion();

    BundleDownload();

protected:
    ~BundleDownload() override;

private:
    struct Work;
    std::shared_ptr<Work> work;
};

} // namespace engine
