/*
 * Registers one test that passes whenever the test runner starts it.
 */
#include <gtest/gtest.h>
TEST(X, Y) { EXPECT_TRUE(true); }
