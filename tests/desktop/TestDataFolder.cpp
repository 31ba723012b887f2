#include "cmake/Places.h"
#include "desktop/DataFolder.h"
#include "desktop/JavaSide.h"
#include "engine/device/Java.h"
#include "engine/files/Files.h"
#include "engine/store/Store.h"
#include "engine/testing/Testing.h"
#include "tests/EarlierRun.h"

namespace fs = std::filesystem;

namespace {

// Starts the game. It must exit with code 1 and print the reason.
void expectRefusal(const std::string& settings, const std::string& options, const std::string& reason) {
    const std::string output = engine::files::writablePath() + "output";
    const std::string command =
        "env " + settings + " timeout -k 1 30 '" + inBuild("/marigold") + "' --own-ports " + options;
    EXPECT_EQ(WEXITSTATUS(std::system((command + " > " + output + " 2>&1").c_str())), 1) << reason;
    EXPECT_NE(engine::files::readText(output).find(reason), std::string::npos) << engine::files::readText(output);
}

} // namespace

TEST(DataFolder, BelongsToOneCopyOfTheGame) {
    engine::testing::startTest();
    const std::string path = engine::files::writablePath() + "deep/data";
    {
        const desktop::DataFolder first(path);
        EXPECT_TRUE(first.isOurs());
        EXPECT_EQ(fs::status(path).permissions(), fs::perms::owner_all);
        engine::files::writeText(path + "/a.json.12.3.tmp", "half");
        EXPECT_FALSE(desktop::DataFolder(path + "/").isOurs());
        EXPECT_TRUE(fs::exists(path + "/a.json.12.3.tmp"));
        expectRefusal("", "--offscreen --data " + path, "The game is already open.");
    }
    EXPECT_TRUE(desktop::DataFolder(path).isOurs());
    EXPECT_TRUE(fs::is_empty(path));
}

// Otherwise the progress would be lost at the next start. Nothing can be written below /proc, even by root.
TEST(DataFolder, MustKeepWhatIsSaved) {
    engine::testing::startTest();
    expectRefusal("", "--offscreen --data /proc/cards", "can't save anything in this folder:\n/proc/cards");
}

// Without a window, nobody could see or stop the game.
TEST(Program, EndsWithoutAWindow) {
    engine::testing::startTest();
    const std::string options = "--data " + engine::files::writablePath() + "data";
    expectRefusal("SDL_VIDEODRIVER=x11 DISPLAY=:999", options, "No window can be opened");
    expectRefusal("-u SDL_VIDEODRIVER -u DISPLAY -u WAYLAND_DISPLAY", options, "There is no screen");
}

TEST(Device, KeepsItsIdWhenTheFileIsDamaged) {
    engine::testing::startTest();
    const std::string file = engine::files::writablePath() + "device_id";
    const auto id = [] {
        desktop::answerForJava();
        return engine::java::call<std::string>("PlatformUtilities", "getDeviceId1", "()Ljava/lang/String;", "");
    };
    inEarlierRun([&] { EXPECT_EQ(id().size(), 32U); });
    const std::string known = engine::files::readText(file);
    EXPECT_EQ(fs::status(file).permissions(), fs::perms::owner_read | fs::perms::owner_write);
    engine::files::writeText(file, known.substr(0, 10));
    EXPECT_EQ(id(), known);
    EXPECT_EQ(engine::files::readText(file), known);
}
