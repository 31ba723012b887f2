#include "engine/files/Files.h"
#include "engine/core/Core.h"
#include "engine/store/Store.h"

#include <gtest/gtest.h>

#include <csignal>
#include <sys/resource.h>
#include <sys/wait.h>
#include <unistd.h>

namespace files = engine::files;

namespace {

std::string emptyDirectory() {
    std::string name = "/tmp/marigold-files-XXXXXX";
    return std::string(mkdtemp(name.data())) + "/";
}

} // namespace

TEST(Files, SearchPathsAreOrderedAndFindNewFilesImmediately) {
    const std::string root = emptyDirectory();
    files::setWritablePath(root + "data");
    files::setPackagePath(root + "package");
    files::makeDirectory(root + "package/ui");
    ASSERT_TRUE(files::writeText(root + "package/ui/a.txt", "packaged"));
    EXPECT_EQ(files::readText("ui/a.txt"), "packaged");
    EXPECT_EQ(files::fullPath("ui/b.txt"), "");

    files::addSearchPath(files::writablePath(), true);
    files::makeDirectory("ui");
    ASSERT_TRUE(files::writeText("ui/a.txt", "downloaded"));
    EXPECT_EQ(files::readText("ui/a.txt"), "downloaded");
    EXPECT_EQ(files::list(files::writablePath(), true), (std::vector<std::string>{"ui", "ui/a.txt"}));
}

TEST(Files, AFailedWriteKeepsTheOldFile) {
    const std::string root = emptyDirectory();
    files::setWritablePath(root);
    ASSERT_TRUE(files::writeText("kept.txt", "old"));
    // A directory can't be replaced by a file, so the rename fails after the whole text was written.
    ASSERT_TRUE(files::makeDirectory("folder/inner"));
    EXPECT_FALSE(files::writeText("folder", "new"));
    EXPECT_TRUE(files::isDirectory(root + "folder/inner"));
    EXPECT_FALSE(files::writeText("missing/kept.txt", "new"));
    EXPECT_EQ(files::readText(root + "kept.txt"), "old");
    EXPECT_EQ(files::list(root).size(), 2u);
}

// The game's folder can be shared with a virtual machine, for example.
TEST(Files, ADirectoryThatCannotBeSyncedIsNoError) {
    EXPECT_TRUE(files::syncDirectory("/proc"));
    EXPECT_FALSE(files::syncDirectory("/proc/missing"));
}

TEST(Store, ConvertsTypesOnReading) {
    files::setWritablePath(emptyDirectory());
    engine::Store& store = engine::store();
    store.setInt("seven", 7);
    store.setBool("yes", true);
    store.setString("text", "7x");
    store.setString("large", "5000000000");
    EXPECT_EQ(store.getString("seven"), "7");
    EXPECT_TRUE(store.getBool("seven"));
    EXPECT_EQ(store.getInt("yes"), 1);
    EXPECT_EQ(store.getInt("text", -3), -3);
    EXPECT_EQ(store.getInt("large", -3), -3);
    EXPECT_TRUE(store.getBool("missing", true));
}

TEST(Store, FlushedValuesSurviveIfTheAppIsKilled) {
    files::setWritablePath(emptyDirectory());
    const pid_t child = fork();
    if (child == 0) {
        engine::store().setString("name", "Zoë \U0001F600 \"x\"");
        engine::store().flush();
        engine::store().setString("name", "lost");
        kill(getpid(), SIGKILL);
    }
    int status = 0;
    waitpid(child, &status, 0);
    ASSERT_TRUE(WIFSIGNALED(status));
    engine::dropStore();
    EXPECT_EQ(engine::store().getString("name"), "Zoë \U0001F600 \"x\"");
    engine::store().wipe();
    engine::dropStore();
    EXPECT_FALSE(engine::store().has("name"));
}

TEST(Store, LosesOnlyTheDamagedChangesOfItsFile) {
    const std::string file = emptyDirectory() + "store.json";
    files::setWritablePath(file.substr(0, file.rfind('/')));
    engine::Store& store = engine::store();
    const auto readAgain = [&] {
        engine::dropStore();
        return store.getString("a") + "," + store.getString("b") + "," + store.getString("c");
    };
    const auto set = [&](const char* key, const std::string& value) {
        store.setString(key, value);
        store.flush();
    };
    set("a", "1");
    set("b", "2\n");
    set("a", "3");
    store.remove("b");
    store.flush();
    EXPECT_EQ(readAgain(), "3,,");

    // The end of the file is cut off, in the middle of the last change. Later changes must still be saved.
    set("c", "4");
    files::writeText(file, files::readText(file).substr(0, files::sizeOf(file) - 4));
    EXPECT_EQ(readAgain(), "3,,");
    set("c", "5");
    EXPECT_EQ(readAgain(), "3,,5");

    // After a power cut, some of the last changes can be zeros. Those that follow rely on them, so they are lost too.
    set("b", "6");
    set("c", "7");
    std::string text = files::readText(file);
    text.replace(text.find("{\"b\""), 9, 9, '\0');
    files::writeText(file, text);
    EXPECT_EQ(readAgain(), "3,,5");
    set("a", "4");
    set("a", "3");
    EXPECT_EQ(readAgain(), "3,,5");

    // A damaged line in the middle loses only that change, and a copy of the damaged file is kept.
    set("b", "6");
    set("c", "7");
    text = files::readText(file);
    text[text.find("{\"b\"")] = 'x';
    files::writeText(file, text);
    EXPECT_EQ(readAgain(), "3,,7");
    EXPECT_FALSE(files::exists(file + ".damaged"));
    set("b", "8");
    EXPECT_EQ(readAgain(), "3,8,7");
    EXPECT_EQ(files::readText(file + ".damaged"), text);

    // A file that contains only brackets or can't be read counts as empty.
    files::writeText(file, std::string(150'000, '['));
    EXPECT_EQ(readAgain(), ",,");
    files::removeFile(file);
    files::makeDirectory(file + "/kept");
    EXPECT_EQ(readAgain(), ",,");
    set("a", "3");
    set("b", "8");
    EXPECT_EQ(readAgain(), "3,8,");
    EXPECT_TRUE(files::exists(file + ".damaged/kept"));

    // Each change is appended to the file, but outdated ones are removed at times, so it doesn't grow forever.
    for (int i = 0; i < 3000; ++i)
        set("a", std::to_string(i) + std::string(1000, 'x'));
    EXPECT_LT(files::sizeOf(file), 1'100'000);
    EXPECT_TRUE(readAgain().starts_with("2999x"));
    set("b", "9");
    EXPECT_LT(files::sizeOf(file), 100'000);
    EXPECT_TRUE(readAgain().starts_with("2999x"));
}

TEST(Store, KeepsADamagedFileUntilThereIsRoomForItsCopy) {
    const std::string file = emptyDirectory() + "store.json";
    files::setWritablePath(file.substr(0, file.rfind('/')));
    files::writeText(file, "{\"a\":\"1\"}\nx\n{\"b\":\"2\"}\n");
    std::signal(SIGXFSZ, SIG_IGN);
    rlimit usual{};
    getrlimit(RLIMIT_FSIZE, &usual);
    const rlimit none{0, usual.rlim_max};
    setrlimit(RLIMIT_FSIZE, &none);
    engine::Store& store = engine::store();
    store.setString("c", "3");
    store.flush();
    setrlimit(RLIMIT_FSIZE, &usual);
    EXPECT_TRUE(store.wasRefused());
    EXPECT_NE(files::readText(file), "");

    store.setString("d", "4");
    store.flush();
    EXPECT_FALSE(store.wasRefused());
    engine::dropStore();
    for (const auto& [key, value] : {std::pair("a", "1"), {"b", "2"}, {"c", "3"}, {"d", "4"}})
        EXPECT_EQ(store.getString(key), value) << key;
    EXPECT_TRUE(files::exists(file + ".damaged"));
}
