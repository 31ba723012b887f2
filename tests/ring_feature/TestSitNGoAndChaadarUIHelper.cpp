/*
 * Checks two widgets that several tournament screens share, a countdown and a trophy counter, on a
 * small panel made of three text nodes. The countdown test restarts a running timer and lets it
 * end while a listener interferes. The counter test builds up the sources of the number one by
 * one, from the player's own collectables and preferences to a friend's profile, and reads the
 * labels again after each step.
 */
#include "Classes/ring_feature/SitNGoAndChaadarUIHelper.h"
#include "app_core/account/User.h"
#include "app_core/account/UserDetailManager.h"
#include "app_core/account/UserFullProfileDataManager.h"
#include "app_core/collectables/UserCollectableManagerV2.h"
#include "app_core/content/CDNCentralConfigManager.h"
#include "app_core/events/SignalManager.h"
#include "app_core/http/RestAPIDataState.h"
#include "app_core/settings/AppConfig.h"
#include "app_core/settings/EGameId.h"
#include "app_core/settings/GameUserPreferences.h"
#include "app_core/ui_core/ZvUI.h"
#include "engine/widgets/Text.h"
#include "tests/ScreenRig.h"

#include <gtest/gtest.h>

namespace {

constexpr int64_t me = 42;
constexpr int64_t friendId = 43;
constexpr int ring = 1001;
constexpr const char* panel = R"({ "root": { "children": [
    { "type": "Text", "name": "timer_label" },
    { "type": "Text", "name": "num_trophies" },
    { "type": "Text", "name": "trophy_text", "string": "Trophies" } ] } })";

} // namespace

TEST(RingWidgets, ARestartedCountdownEndsOnlyOnce) {
    ScreenRig rig;
    auto* root = rig.add(ZvUI::createNodeFromTessel(ScreenRig::file("panel.csb", panel)));
    auto* label = ZvUI::find<engine::Text>(root, "timer_label");
    SitNGoAndChaadarUIHelper& widgets = SitNGoAndChaadarUIHelper::getInstance();
    AppConfig::Ins().setValueForKey("server_unix_timestamp", "1700000000000");

    int ends = 0;
    // A listener may update the timer again. That must not report the end a second time.
    const ScopedConnection heard = SignalManager::onTimeOverSignal.connect([&](int) {
        ++ends;
        widgets.updateEventTimer(label, 0, 0);
    });
    widgets.updateEventTimer(label, 90, 0);
    // The second call has to replace the first countdown. After the 5 seconds below, a countdown
    // from 90 would still show more than a minute, while one from 3 is over.
    widgets.updateEventTimer(label, 3, 0);
    EXPECT_EQ(label->string(), "00m:03s");
    rig.advance(5);
    EXPECT_EQ(rig.text("timer_label"), "00:00");
    EXPECT_EQ(ends, 1);
    const auto next = CDNCentralConfigManager::getInstance().getDataState(ECDNConfigType::CENTRAL_CONFIG);
    // Either state proves that a request was made: it is still running or has already failed.
    EXPECT_TRUE(next->isFetching || next->didErrorOccur()) << "the next event must be requested";
}

TEST(RingWidgets, ShowTheNumberOfTrophiesOfAnyPlayer) {
    ScreenRig rig;
    auto* root = rig.add(ZvUI::createNodeFromTessel(ScreenRig::file("panel.csb", panel)));
    UserDetailManager::initSharedInstance(nullptr);
    UserDetailManager::inst()->setUserIdInPreferences(me);
    // Returns the number and the noun together, because the noun depends on the number: "0
    // Trophies" but "1 Trophy".
    const auto shown = [&](int64_t userId) {
        SitNGoAndChaadarUIHelper::getInstance().updateNumberOfTrophiesInPanel(EGameId::SITNGO, ring, root, userId);
        return rig.text("num_trophies") + " " + rig.text("trophy_text");
    };
    EXPECT_EQ(shown(me), "0 Trophies");
    EXPECT_EQ(shown(friendId), "0 Trophies") << "the friend's profile isn't known yet";

    // The server's number of trophies or the local one may be out of date. The higher one counts.
    UserCollectableManagerV2::getInstance().addUserCollectable(me,
                                                               std::make_shared<UserCollectableV2>(-1, me, ring, 3));
    // The server's number is 3 throughout. With 2 won locally the 3 is shown, with 5 the 5, and
    // 120 is cut to 99, the highest number the label shows.
    for (const auto& [won, text] : {std::pair{2, "3 Trophies"}, {5, "5 Trophies"}, {120, "99 Trophies"}}) {
        GameUserPreferences::Inst().setIntegerForKey("SITNGO_TROPHY_WON_1001", won);
        EXPECT_EQ(shown(me), text);
    }

    const auto profile = std::make_shared<UserFullProfileInfoResponse>();
    profile->user = std::make_shared<User>();
    profile->user->userId = friendId;
    profile->userCollectablesV2.push_back(std::make_shared<UserCollectableV2>(-1, friendId, ring, 1));
    // A friend's number comes from the full profile, not from this player's preferences, where 120
    // is still stored. So the result is 1 and not 99.
    ASSERT_TRUE(UserFullProfileDataManager::getInstance().setUserFullProfile(profile));
    EXPECT_EQ(shown(friendId), "1 Trophy");
}
