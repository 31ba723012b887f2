#pragma once

#include "engine/testing/Testing.h"

#include <gtest/gtest.h>

// A player's device with nothing on it.
class AccountTest : public testing::Test {
protected:
    AccountTest() { engine::testing::startTest(); }
};
