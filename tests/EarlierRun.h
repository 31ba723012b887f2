#pragma once

#include <gtest/gtest.h>

#include <functional>
#include <sys/wait.h>
#include <unistd.h>

// Plays the story in a process of its own, which is then killed as the system kills an app: without a farewell. What it
// left on the disk is there for the test, whose singletons are still untouched. Call startTest before it, and start
// threads only after it: the other process would have none of them, but all their locks.
inline void inEarlierRun(const std::function<void()>& story) {
    // What this test has complained about already says nothing about the story.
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
