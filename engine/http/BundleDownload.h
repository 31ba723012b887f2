#pragma once

#include "engine/core/RefPtr.h"

#include <functional>
#include <memory>
#include <string>

namespace engine {

// Brings a zipped package to the device: fetches the version text; equal to the one in the store for this zip address,
// it ends with code 2. Else it downloads, unpacks, then stores the version. Exactly one final call for each start,
// never inside start(); it holds itself until that call returned.
//
// It refuses entries with an absolute path, ".." or links, too much content, and directories not below the writable
// path.
class BundleDownload : public Ref {
public:
    static constexpr int sameVersion = 2;
    // All other codes are above 2.
    enum EError : int { NO_VERSION = 3, NO_PACKAGE = 4, BAD_PACKAGE = 5, BAD_DIRECTORY = 6, NOT_WRITTEN = 7 };

    static RefPtr<BundleDownload> create(const std::string& zipUrl, const std::string& versionUrl,
                                         const std::string& directory, std::function<void(int code)> onError,
                                         std::function<void(float percent)> onProgress,
                                         std::function<void()> onSuccess);

    // Deletes the directory's content before unpacking.
    void setEmptyFirst(bool empty);
    void start();
    // The stored version of this zip address, or an empty text.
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
