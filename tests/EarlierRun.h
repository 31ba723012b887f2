#pragma once

#include <gtest/gtest.h>

#include <functional>
#include <sys/wait.h>
#include <unistd.h>

// Plays the story in a process of its own, which is then killed as the system kills an app: without a farewell. What it
// left on the disk is there for the test, whose singletons are still untouched. Call startTest before it, and start
// threads only after it: the other process would have none of them, but all their locks.
inline void inEarlierRun(const std::function<void()>& story) {
    std::fflush(nullptr);
    const pid_t child = fork();
    if (child == 0) {
        story();
        std::fflush(nullptr);
        _exit(testing::Test::HasFailure() ? 1 : 0);
    }
    int status = -1;
    waitpid(child, &status, 0);
    EXPECT_EQ(status, 0) << "the earlier run failed";
}
