#pragma once

#include "app_core/Signal.h"
#include "engine/core/Core.h"
#include "engine/files/Files.h"

#include <gtest/gtest.h>

#include <unistd.h>

// A player's device with nothing on it.
class AccountTest : public testing::Test {
protected:
    AccountTest() { engine::files::setWritablePath(testing::TempDir() + "account_" + std::to_string(getpid())); }
    ~AccountTest() override { engine::files::removeDirectory(engine::files::writablePath()); }
};
