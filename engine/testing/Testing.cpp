/*
 * Puts the engine under a test's control. startTest() installs a manual clock, scripted random
 * numbers and a log collector, all held by one Bench, then points the files and the store at the
 * test's directory. After that, time passes only through step() and the functions built on it,
 * which move the clocks and then run a frame. Simulated input goes to the TouchDispatcher, and
 * logLines() and readPixels() return what came of it.
 */
#include "engine/testing/Testing.h"

#include "engine/app/Scene.h"
#include "engine/app/SteppedClock.h"
#include "engine/app/Window.h"
#include "engine/core/Log.h"
#include "engine/files/Files.h"
#include "engine/http/Transfers.h"
#include "engine/input/TouchDispatcher.h"
#include "engine/store/Store.h"
#include "engine/testing/Records.h"

#include <GLES2/gl2.h>

namespace engine::testing {

namespace {

// The clocks at the start of a test: 2023-11-14, 22:13:20 UTC, on a device that was switched on 60 s ago and slept for
// half of that. The short uptime reveals a common bug: a stored time of 0 means "never", but looks like a recent
// moment.
constexpr int64_t firstWallMicros = 1'700'000'000'000'000;
constexpr int64_t firstAwakeMicros = Clock::start + 30'000'000;
constexpr int64_t firstBootMicros = Clock::start + 60'000'000;
constexpr uint32_t firstSeed = 1;

// Random numbers that the test has set, then a sequence that is the same in every run.
class ScriptedRandom : public RandomSource {
public:
    int32_t random31() override {
        // The mask drops the top bit, so the result is never negative: 0xffffffff gives
        // 0x7fffffff.
        const std::optional<uint32_t> value = take();
        return value ? static_cast<int32_t>(*value & 0x7fffffff) : RandomSource::random31();
    }
    uint32_t deviceRandom() override {
        const std::optional<uint32_t> value = take();
        // Calls the base class directly, since the queue is known to be empty here. This advances
        // the same sequence that random31() uses. The shift leaves the lowest bit 0.
        return value ? *value : static_cast<uint32_t>(RandomSource::random31()) << 1;
    }
    void lay(const std::vector<uint32_t>& values) {
        std::lock_guard lock(mutex);
        // Appends, so values from several nextRandom() calls are used up in order.
        next.insert(next.end(), values.begin(), values.end());
    }
    void clear() {
        std::lock_guard lock(mutex);
        // Values that weren't taken would otherwise leak into the next start, and the sequence
        // would go on instead of beginning again.
        next.clear();
        seed(firstSeed);
    }

private:
    std::optional<uint32_t> take() {
        std::lock_guard lock(mutex);
        if (next.empty())
            return std::nullopt;
        const uint32_t value = next.front();
        next.pop_front();
        return value;
    }

    std::mutex mutex;
    std::deque<uint32_t> next;
};

struct Bench {
    SteppedClock clock;
    ScriptedRandom random;
    // Guards the log, since other threads may write lines while the test reads them.
    std::mutex logMutex;
    std::vector<std::string> log;
};

// Returns the test's clock, random numbers and log. Never destroyed: threads may still ask for the time while the
// process ends.
Bench& bench() {
    static auto& one = *new Bench;
    return one;
}

// The directory of a test, deleted when the process ends.
struct OwnDirectory {
    std::string path;
    ~OwnDirectory() {
        // With an error code, remove_all() reports a failure there instead of throwing, which
        // would end the process in a destructor.
        std::error_code error;
        if (!path.empty())
            std::filesystem::remove_all(path, error);
    }
};

// Finds the packaged files in "assets" of the source directory, and the generated ones in "assets" of the build
// directory. Both directories are above the test program.
void findPackage() {
    std::error_code error;
    // If the link can't be read, the path is empty and the loop doesn't run. Otherwise it climbs
    // to the root at most. For /src/build/tests/run, it adds /src/build/assets as a search path,
    // as CMakeCache.txt marks a build directory, then takes /src/assets as the package and stops.
    std::filesystem::path directory = std::filesystem::read_symlink("/proc/self/exe", error);
    while (directory.has_relative_path()) {
        directory = directory.parent_path();
        if (!std::filesystem::is_directory(directory / "assets", error))
            continue;
        if (!std::filesystem::exists(directory / "CMakeCache.txt", error)) {
            files::setPackagePath((directory / "assets").string());
            return;
        }
        files::addSearchPath((directory / "assets").string());
    }
}

} // namespace

void startTest() {
    static OwnDirectory own;
    std::string name = (std::filesystem::temp_directory_path() / "marigold-test-XXXXXX").string();
    // Replaces the X's in place with a unique name and creates the directory. If a test starts
    // twice in a process, the earlier directory is deleted here, and the last one when the process
    // ends.
    if (mkdtemp(name.data())) {
        std::error_code error;
        if (!own.path.empty())
            std::filesystem::remove_all(own.path, error);
        own.path = name;
    }
    startTest(name);
}

void startTest(const std::string& directory) {
    Bench& b = bench();
    b.clock.wall = firstWallMicros;
    b.clock.awake = firstAwakeMicros;
    b.clock.boot = firstBootMicros;
    setClock(&b.clock);
    b.random.clear();
    setRandom(&b.random);
    setLogSink([&b](std::string_view line) {
        std::lock_guard lock(b.logMutex);
        b.log.emplace_back(line);
    });
    // Only the variable's presence counts: TEST_LOG=0 prints everything too.
    if (!std::getenv("TEST_LOG"))
        printOnlyWarnings();
    Transfers::setConnected(false);
    records::start();

    // Searched only while no path is set, so a path that was chosen earlier is kept.
    if (files::packagePath().empty())
        findPackage();
    files::setWritablePath(directory);
    // Must follow setWritablePath(), so that the next access to the store reads the file in this
    // directory and not values from before.
    dropStore();
}

void connectNetwork() {
    // Call this after startTest(), which disconnects the network again.
    Transfers::setConnected(true);
}

void launch(App& app) {
    launchApp(app);
}

void toBackground() {
    enterBackground();
}

void toForeground() {
    enterForeground();
}

// Time and random numbers

void step(double dt) {
    // The clocks move first, so that code running in this frame already sees the new time.
    moveClocks(dt);
    if (isLoopStopped())
        runWithoutFrame();
    else
        runFrame(dt);
}

void advance(double seconds) {
    // Rounds to whole frames: 0.5 s runs 30, 0.01 s runs one, and 0.005 s runs none.
    for (int frames = static_cast<int>(std::lround(seconds * 60)); frames > 0; --frames)
        step();
}

bool stepUntil(const std::function<bool()>& condition, double realSeconds) {
    // Measured with the real clock, since the test's clock advances with every step and says
    // nothing about how long other threads had to work.
    const auto end = std::chrono::steady_clock::now() + std::chrono::duration<double>(realSeconds);
    // The condition is checked before the first step, so if it already holds, no frame runs.
    while (!condition()) {
        if (std::chrono::steady_clock::now() > end)
            return false;
        step();
        // Gives other threads time to work. The test's time runs faster than real time here: 5 s
        // allow up to about 5000 frames, which is 83 s for the app.
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
    return true;
}

void moveClocks(double seconds) {
    bench().clock.move(seconds);
}
void setWallMicros(int64_t micros) {
    bench().clock.wall = micros;
}
void setBootMicros(int64_t micros) {
    bench().clock.boot = micros;
}

void nextRandom(std::initializer_list<uint32_t> values) {
    bench().random.lay(values);
}
void nextRandom(const std::vector<uint32_t>& values) {
    bench().random.lay(values);
}

// Input

void press(int finger, Vec2 where) {
    TouchDispatcher::instance().began(finger, where);
}
void move(int finger, Vec2 where) {
    moveTogether({{finger, where}});
}
void moveTogether(const std::vector<std::pair<int, Vec2>>& fingers) {
    // Hands over every finger's position first and then calls tellMoves() once, so that this call
    // covers all of them.
    for (const auto& [finger, where] : fingers)
        TouchDispatcher::instance().moved(finger, where);
    TouchDispatcher::instance().tellMoves();
}
void lift(int finger, Vec2 where) {
    TouchDispatcher::instance().ended(finger, where);
}
void cancel(int finger) {
    TouchDispatcher::instance().cancelled(finger);
}

void tap(Node* node) {
    // A missing node is logged, and neither input nor a frame follows.
    if (!node) {
        log("testing: tap() was called with a null node");
        return;
    }
    // Computed once, before the first frame. The finger is lifted where it was pressed even if the
    // node moves meanwhile, and the node isn't touched again, so the frame may delete it.
    const Vec2 middle = node->toWorld({node->size().width / 2, node->size().height / 2});
    press(0, middle);
    step();
    lift(0, middle);
    step();
}

void key(int code) {
    TouchDispatcher::instance().keyReleased(code);
}

void type(const std::string& text) {
    TouchDispatcher::instance().typed(text);
}

// Records

std::vector<std::string> logLines() {
    // Returns a copy made under the lock, so the caller can go through it while other threads keep
    // logging.
    std::lock_guard lock(bench().logMutex);
    return bench().log;
}

bool logged(const std::string& part) {
    const std::vector<std::string> lines = logLines();
    return std::any_of(lines.begin(), lines.end(), [&](const auto& line) { return line.find(part) != line.npos; });
}

Pixels readPixels() {
    Pixels pixels;
    // Without a view there is nothing to read, and the result stays empty.
    if (!hasView())
        return pixels;
    // Draw again, since the buffer's content is undefined after a frame was displayed.
    drawFrame(false);
    pixels.width = static_cast<int>(frameSize().width);
    pixels.height = static_cast<int>(frameSize().height);
    const auto row = static_cast<size_t>(pixels.width) * 4;
    pixels.data.resize(row * static_cast<size_t>(pixels.height));
    // Rows must be packed tightly to fit the buffer. With an alignment of 8, for example, rows of
    // an odd width would be padded.
    glPixelStorei(GL_PACK_ALIGNMENT, 1);
    const Vec2 origin = window::pictureOrigin();
    glReadPixels(static_cast<GLint>(origin.x), static_cast<GLint>(origin.y), pixels.width, pixels.height, GL_RGBA,
                 GL_UNSIGNED_BYTE, pixels.data.data());
    // OpenGL delivers the bottom row first. Swap the outermost rows, then move inwards until the
    // two meet: of three rows, the first and last change places and the middle one stays.
    for (size_t low = 0, high = pixels.data.size() - row; low < high; low += row, high -= row)
        std::swap_ranges(pixels.data.begin() + static_cast<ptrdiff_t>(low),
                         pixels.data.begin() + static_cast<ptrdiff_t>(low + row),
                         pixels.data.begin() + static_cast<ptrdiff_t>(high));
    return pixels;
}

} // namespace engine::testing
