/*
 * Follows log() and warn() through the places their lines can go: the terminal, a file, a file
 * kept from the last run and a path that can't be opened. The log settings outlive each call, so
 * the steps build on each other and their order matters.
 */
#include "engine/core/Log.h"
#include "cmake/Places.h"
#include "engine/core/Core.h"
#include "engine/files/Files.h"

#include <gtest/gtest.h>
#include <regex>

using namespace engine;

TEST(Log, WritesToAFileAndWarningsAlsoToTheTerminal) {
    const std::string path = inBuild("/log-test/marigold.log");
    std::filesystem::remove_all(std::filesystem::path(path).parent_path());
    // The file has the time before each line.
    const auto written = [](const std::string& file) {
        // The group keeps the line break before a time, so removing the times doesn't join lines.
        const std::regex time("(^|\n)\\d{4}-\\d\\d-\\d\\d \\d\\d:\\d\\d:\\d\\d ");
        const std::string text = files::readText(file);
        EXPECT_TRUE(std::regex_search(text, time));
        return std::regex_replace(text, time, "$1");
    };
    const auto printed = [](auto&& write) {
        ::testing::internal::CaptureStderr();
        write();
        return ::testing::internal::GetCapturedStderr();
    };
    EXPECT_EQ(printed([] { log("no file yet"); }), "no file yet\n");
    setLogFile(path);
    EXPECT_EQ(printed([] {
                  // A long line must reach the file uncut.
                  log("%s", std::string(5000, 'x').c_str());
                  warn("port %d is taken", 80);
              }),
              "port 80 is taken\n");
    EXPECT_EQ(written(path), std::string(5000, 'x') + "\nport 80 is taken\n");

    setLogFile(path, true);
    EXPECT_EQ(printed([] { log("the next run"); }), "the next run\n");
    EXPECT_EQ(written(path), "the next run\n");
    // The x's and their line break are 5001 characters, "port 80 is taken" and its line break 17.
    EXPECT_EQ(written(path + ".last").size(), 5000U + 18);

    setLogFile("/proc/nowhere/marigold.log");
    EXPECT_EQ(printed([] { log("still heard"); }), "still heard\n");

    printOnlyWarnings();
    EXPECT_EQ(printed([] {
                  log("nobody hears it");
                  warn("everybody hears it");
              }),
              "everybody hears it\n");
}
