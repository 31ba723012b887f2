#include "Classes/ui/TilePictures.h"

#include "app_core/content/DownloadManager.h"
#include "app_core/events/SignalManager.h"
#include "engine/actions/Scheduler.h"
#include "engine/files/Files.h"

namespace {

constexpr float lookSeconds = 0.5f;

// Regularly checks whether the pictures that the lobby's tiles still lack have been downloaded, and requests them again
// if not. Stops when the scene changes, since the next lobby fills its tiles again anyway.
class Watch {
public:
    static Watch& instance() {
        static auto& watch = *new Watch;
        return watch;
    }

    void add(const std::string& path) {
        if (paths.empty())
            engine::scheduler().add(this, [this](float dt) { update(dt); });
        paths.insert(path);
    }

private:
    Watch() {
        SignalManager::onSceneChangeStart.connect([this](int, int) { stop(); });
    }

    void stop() {
        paths.clear();
        engine::scheduler().remove(this);
    }

    void update(float dt) {
        waited += dt;
        if (waited < lookSeconds)
            return;
        waited = 0;
        // Finish with the list of paths before sending the signal, since a refreshed tile may add another picture to
        // it.
        const size_t arrived = std::erase_if(paths, engine::files::exists);
        for (const std::string& path : paths)
            DownloadManager::getinstance().downloadFileTakeURLFromPath(path);
        if (paths.empty())
            stop();
        if (arrived > 0)
            SignalManager::onTimeOverSignal(SignalManager::lobbyTiles);
    }

    std::set<std::string> paths;
    float waited = 0;
};

} // namespace

void refreshTilesOnceThere(const std::string& path) {
    if (!path.empty() && !engine::files::exists(path))
        Watch::instance().add(path);
}
