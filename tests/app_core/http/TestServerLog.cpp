/*
 * Checks that messages above the configured level are dropped, and that a percent sign in a
 * message is logged literally.
 */
#include "app_core/http/ServerLog.h"
#include "engine/testing/Testing.h"

#include <gtest/gtest.h>

TEST(ServerLog, DropsMessagesAboveItsLevel) {
    engine::testing::startTest();
    ServerLog::setLogLevel(2);
    ServerLog::log(LOGLEVEL::TRACE, "a step");
    ServerLog::log(LOGLEVEL::INFO, "100% of it");
    EXPECT_FALSE(engine::testing::logged("a step"));
    EXPECT_TRUE(engine::testing::logged("server-log:100% of it"));
}
