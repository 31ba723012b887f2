/*
 * Runs numbered days in forked processes, about one per processor, and decides which days a test
 * plays. A day leaves its results as files in its folder. They must be read before the ManyDays
 * object is destroyed, which deletes them.
 */
#include "tests/days/ManyDays.h"

#include <gtest/gtest.h>

#include <sys/wait.h>
#include <unistd.h>

bool isChosen(const std::string& day, std::span<const std::string_view> usual) {
    const char* wanted = std::getenv("BAD_DAYS");
    if (!wanted)
        return std::ranges::count(usual, day) > 0;
    return std::string_view(wanted) == "all" || day.find(wanted) != std::string::npos;
}

ManyDays::ManyDays() : folder((std::filesystem::temp_directory_path() / "marigold-days-XXXXXX").string()) {
    EXPECT_TRUE(mkdtemp(folder.data()));
}

ManyDays::~ManyDays() {
    std::filesystem::remove_all(folder);
}

void ManyDays::play(size_t count, const std::function<void(size_t)>& day) const {
    std::cout << "Playing " << count << " days" << std::endl;
    size_t running = 0;
    for (size_t i = 0; i < count; ++i) {
        // With 4 processors, days 0 to 3 start at once, and each later day first waits until one
        // has ended.
        if (running++ >= std::thread::hardware_concurrency())
            wait(nullptr);
        std::filesystem::create_directory(folderOf(i));
        if (fork() == 0) {
            if (std::freopen((folderOf(i) + "printed").c_str(), "w", stdout))
                day(i);
            // Needed since _exit() doesn't flush the streams.
            std::fflush(nullptr);
            _exit(0);
        }
    }
    while (wait(nullptr) > 0)
        continue;
}
