#include "desktop/AppBackend.h"
#include "desktop/JavaSide.h"
#include "desktop/Options.h"
#include "desktop/Walk.h"

#include "engine/app/App.h"
#include "engine/app/Scene.h"
#include "engine/core/Core.h"
#include "engine/files/Files.h"
#include "engine/scenefile/SceneFile.h"

namespace {

constexpr const char* title = "Marigold Cards";

// Shows one scene with each widget once.
class OpeningApp : public engine::App {
public:
    explicit OpeningApp(engine::Size size) : window(size) {}

    bool onLaunch() override {
        engine::createView(title, {0, 0, window.width, window.height});
        engine::setDesignSize({1040, 608});
        const auto scene = engine::Scene::create();
        scene->addChild(engine::SceneFile::load("csd_resources/opening.csb"));
        engine::showScene(scene);
        return true;
    }

private:
    engine::Size window;
};

// The usual per-user folder, or a new one for a walk.
std::string dataFolder(const desktop::Options& options) {
    if (!options.data.empty())
        return std::filesystem::absolute(options.data).string();
    if (!options.walk.empty()) {
        std::string name = std::filesystem::temp_directory_path().string() + "/marigold-XXXXXX";
        return mkdtemp(name.data());
    }
    const char* home = std::getenv("HOME");
    const char* data = std::getenv("XDG_DATA_HOME");
    return (data && *data ? std::string(data) : std::string(home ? home : ".") + "/.local/share") + "/marigold-cards";
}

} // namespace

int main(int argc, char** argv) {
    desktop::Options options;
    int exitCode = 0;
    if (!desktop::readOptions(argc, argv, options, exitCode))
        return exitCode;
    if (options.offscreen) {
        setenv("SDL_VIDEODRIVER", "offscreen", 1);
        setenv("SDL_AUDIODRIVER", "dummy", 1);
    }

    engine::files::setWritablePath(dataFolder(options));
    engine::files::setPackagePath(SOURCE_DIR "/assets");
    // What the build made: the static database.
    engine::files::addSearchPath(BUILD_DIR "/assets");
    desktop::answerForJava();

    std::optional<desktop::AppBackend> backend;
    if (options.backend)
        backend.emplace().start();

    engine::setFastTime(options.fast);

    OpeningApp app(options.size);
    if (options.walk.empty())
        return engine::runApp(app);

    desktop::Walk walk(options.walk);
    if (!walk.start())
        return 2;
    const int result = engine::runApp(app);
    return result == 0 && !walk.passed() ? 1 : result;
}
