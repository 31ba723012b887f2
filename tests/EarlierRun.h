#pragma once

#include <gtest/gtest.h>

#include <functional>
#include <sys/wait.h>
#include <unistd.h>

// Runs the story in a forked process, which then ends as if the system killed the app. The test can continue with the
// files that it left, and the test's own singletons are still unused. Call this after startTest, but before the test
// starts threads: a fork copies locked mutexes, but not the threads that would unlock them.
inline void inEarlierRun(const std::function<void()>& story) {
    // The number of results so far. Failures from before the fork don't count for the story.
    const auto complaints = [] {
        return testing::UnitTest::GetInstance()->current_test_info()->result()->total_part_count();
    };
    const int before = complaints();
    std::fflush(nullptr);
    const pid_t child = fork();
    if (child == 0) {
        story();
        std::fflush(nullptr);
        _exit(complaints() > before ? 1 : 0);
    }
    int status = -1;
    waitpid(child, &status, 0);
    EXPECT_EQ(status, 0) << "the earlier run failed";
}
