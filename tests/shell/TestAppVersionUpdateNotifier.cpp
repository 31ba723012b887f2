/*
 * Checks when AppVersionUpdateNotifier demands an update and when it merely suggests one.
 */
#include "Classes/shell/AppVersionUpdateNotifier.h"

#include "app_core/text/Utils.h"
#include "engine/device/Device.h"
#include "tests/GameRig.h"

#include <gtest/gtest.h>

TEST(AppVersionUpdateNotifier, RequiresAnUpdateOnlyBelowTheMinimumVersion) {
    GameRig game;
    const int installed = Utils::appVersionToInt(engine::appVersion());
    const AppVersionUpdateNotifier& notifier = AppVersionUpdateNotifier::getInstance();
    EXPECT_FALSE(notifier.forceUpdateRequired());
    // A minimum equal to the installed version is still satisfied, while one above it, as for the
    // prompt, is not.
    AppConfig::Ins().min_appversion_forceupdate = installed;
    AppConfig::Ins().min_appversion_prompt = installed + 1;
    EXPECT_FALSE(notifier.forceUpdateRequired());
    EXPECT_TRUE(notifier.updatePromptRequired());
}
