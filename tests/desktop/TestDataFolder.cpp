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

TEST(DataFolder, CanBeUsedByOnlyOneRunningGame) {
    engine::testing::startTest();
    const std::string path = engine::files::writablePath() + "deep/data";
    {
        const desktop::DataFolder first(path);
        EXPECT_EQ(first.problem(), "");
        EXPECT_EQ(fs::status(path).permissions(), fs::perms::owner_all);
        engine::files::writeText(path + "/a.json.12.3.tmp", "half");
        EXPECT_NE(desktop::DataFolder(path + "/").problem(), "");
        EXPECT_TRUE(fs::exists(path + "/a.json.12.3.tmp"));
        expectRefusal("", "--offscreen --data " + path, "The game is already open.");
    }
    EXPECT_EQ(desktop::DataFolder(path).problem(), "");
    EXPECT_TRUE(fs::is_empty(path));
}

// If the game can't write to its folder, it must not start, since the player's progress would be lost. Nothing can be
// written below /proc, even by root.
TEST(DataFolder, MustBeWritable) {
    engine::testing::startTest();
    expectRefusal("", "--offscreen --data /proc/cards", "can't save anything in this folder:\n/proc/cards");
}

TEST(DataFolder, LeavesForeignFoldersAlone) {
    engine::testing::startTest();
    const std::string home = engine::files::writablePath() + "home";
    const std::string path = home + "/.local/share/marigold-cards";
    const std::pair<const char*, const char*> files[] = {{"thesis", "chapter3.tmp"}, {"unpacking", "letters.txt"}};
    for (const auto& [folder, file] : files) {
        engine::files::makeDirectory(path + "/" + folder);
        engine::files::writeText(path + "/" + folder + "/" + file, "mine");
    }
    fs::permissions(path, fs::perms::owner_all | fs::perms::others_read);
    // Without HOME, the folder is below the current one.
    const fs::path before = fs::current_path();
    fs::current_path(home);
    expectRefusal("-u HOME -u XDG_DATA_HOME", "--offscreen", "other files in this one:\n" + path);
    fs::current_path(before);
    for (const auto& [folder, file] : files)
        EXPECT_TRUE(fs::exists(path + "/" + folder + "/" + file));
    EXPECT_EQ(fs::status(path).permissions(), fs::perms::owner_all | fs::perms::others_read);

    // The log shows that the game has used this folder before. It then accepts the folder, and removes only its own
    // temporary files.
    engine::files::writeText(path + "/marigold.log", "");
    engine::files::writeText(path + "/thesis/a.json.12.3.tmp", "half");
    EXPECT_EQ(desktop::DataFolder(path).problem(), "");
    EXPECT_TRUE(fs::exists(path + "/thesis/chapter3.tmp"));
    EXPECT_FALSE(fs::exists(path + "/thesis/a.json.12.3.tmp"));
    EXPECT_EQ(fs::status(path).permissions(), fs::perms::owner_all);
}

// Files that can't be opened would look damaged later, and the player would lose the account. A link to itself can't be
// opened, even by root.
TEST(DataFolder, MustHaveUsableFiles) {
    for (const std::string name : {"device_id", "store.json", "backend.db", "backend.db-wal"}) {
        engine::testing::startTest();
        const std::string path = engine::files::writablePath() + "data/";
        engine::files::makeDirectory(path);
        engine::files::writeText(path + "marigold.log", "");
        fs::create_symlink(name, path + name);
        EXPECT_TRUE(desktop::DataFolder(path).problem().ends_with("\n" + path + name)) << name;
        EXPECT_TRUE(fs::is_symlink(path + name));
    }
}

// Without a window, nobody could see or stop the game.
TEST(Program, ExitsIfNoWindowCanBeOpened) {
    engine::testing::startTest();
    const std::string options = "--data " + engine::files::writablePath() + "data";
    expectRefusal("SDL_VIDEODRIVER=x11 DISPLAY=:999", options, "No window can be opened");
    expectRefusal("-u SDL_VIDEODRIVER -u DISPLAY -u WAYLAND_DISPLAY", options, "There is no screen");
}

TEST(Device, KeepsItsIdIfTheFileIsDamaged) {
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
