#include "Classes/ui/TilePictures.h"

#include "app_core/events/SignalManager.h"
#include "engine/actions/Scheduler.h"
#include "engine/files/Files.h"

namespace {

constexpr float lookSeconds = 0.5f;

// What "tiles changed" is to the lobby.
constexpr int tilesSignal = 0;

// Looks for the pictures until the scene changes: the next lobby fills its tiles anew.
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
        // A tile that is refreshed may ask for the next picture.
        const size_t arrived = std::erase_if(paths, engine::files::exists);
        if (paths.empty())
            stop();
        if (arrived > 0)
            SignalManager::onTimeOverSignal(tilesSignal);
    }

    std::set<std::string> paths;
    float waited = 0;
};

} // namespace

void refreshTilesOnceThere(const std::string& path) {
    if (!path.empty() && !engine::files::exists(path))
        Watch::instance().add(path);
}
