/*
 * Checks when a chip purchase is offered as a move to a better table location, and what the popup
 * then shows. The fixture sets up three places and an item, and isOffered() turns a Day into
 * preferences, balance, session age and server time before it asks the helper. Showing the popup
 * is a separate step, which must be reported through onPopupShown() for the offer to be withheld
 * afterwards.
 */
#include "Classes/lobby/TableLocationPromotionHelper.h"
#include "Classes/store/InAppItemV2.h"
#include "app_core/content/TableLocationManager.h"
#include "app_core/settings/AppConfig.h"
#include "app_core/settings/GameUserPreferences.h"
#include "app_core/settings/SessionVariables.h"
#include "app_core/wallet/UserCurrencyManager.h"
#include "engine/widgets/ImageView.h"
#include "tests/ScreenRig.h"
#include "zvui/GenericTwoButtonPopupV2.h"

#include <gtest/gtest.h>

namespace {

constexpr int64_t now = 1'700'000'000;

// By default, all conditions for the offer are met.
struct Day {
    // Times are in seconds. The first launch must lie between 86,400 and 432,000 seconds back,
    // both included.
    int64_t sinceFirstLaunch = 86400;
    int64_t sinceLastOffer = 86400;
    int64_t sessionSecs = 900;
    // Added to the balance, this gives 210,000 chips, inside the second place's range of 100,000
    // to 300,000. An offer of 250,000 would give 310,000 and overshoot it.
    int64_t coinsOffered = 150000;
    int64_t balance = 60000;
    bool isTimeKnown = true;
};

class LocationPromotion : public testing::Test {
protected:
    LocationPromotion() {
        TableLocationManager& places = TableLocationManager::getInstance();
        places.addTableLocation({0, 100000, "a.jpg", "Home Town"});
        places.addTableLocation({100000, 300000, "b.jpg", "Chandigarh"});
        // An upper bound of -1 means that the place has no limit.
        places.addTableLocation({300000, -1, "c.jpg", "Goa"});
    }

    bool isOffered(const Day& day) {
        item.setCurrency1Amount(day.coinsOffered);
        GameUserPreferences& preferences = GameUserPreferences::Inst();
        preferences.setFirstLaunchServerTimeStamp(now - day.sinceFirstLaunch);
        preferences.setInt64ForKey(GameUserPreferencesKeys::LAST_TABLE_PROMOTION_SEEN, now - day.sinceLastOffer);
        UserCurrencyManager::getInstance().setUserBalance(ECurrency::COIN, day.balance, ECurrencySource::UNKOWN);
        // A new session starts before the clocks move, so its age is the row's sessionSecs and
        // time from earlier rows doesn't count.
        SessionVariables::getInstance().onSessionStart();
        engine::testing::moveClocks(static_cast<double>(day.sessionSecs));
        // The setting is text in milliseconds, hence the factor of 1000, and "-1" stands for an
        // unknown time.
        AppConfig::Ins().setValueForKey("server_unix_timestamp", day.isTimeKnown ? std::to_string(now * 1000) : "-1");
        return TableLocationPromotionHelper::shouldShowPopup(&item);
    }

    // Members are built in this order and before the constructor's body, so the rig exists when
    // the places are added.
    ScreenRig rig{{.draws = true}};
    InAppItemV2 item{"v2_regular_inapp_2", "$ 4.99", 0, true, EInAppType::RAGULAR};
};

} // namespace

TEST_F(LocationPromotion, IsShownOnlyIfAllConditionsAreMet) {
    const std::pair<Day, bool> days[] = {
        {{}, true},
        {{.isTimeKnown = false}, false},
        {{.sinceFirstLaunch = 86399}, false},
        {{.sinceFirstLaunch = 432000}, true},
        {{.sinceFirstLaunch = 432001}, false},
        {{.sinceLastOffer = 86399}, false},
        {{.sessionSecs = 899}, false},
        // No offer is made if the player is already in the place, the coins lead beyond it, or the place has no upper
        // limit.
        {{.balance = 160000}, false},
        {{.coinsOffered = 250000}, false},
        {{.coinsOffered = 400000}, false},
    };
    for (const auto& [day, offered] : days)
        EXPECT_EQ(isOffered(day), offered) << &day - &days[0].first;
    EXPECT_FALSE(TableLocationPromotionHelper::shouldShowPopup(nullptr));
    // The shop has no items yet.
    EXPECT_FALSE(TableLocationPromotionHelper::shouldShowPopup());
}

TEST_F(LocationPromotion, ShowsThePlaceTheChipsAndThePrice) {
    // Besides checking the offer, this call puts the default conditions in place for the rest of
    // the test.
    ASSERT_TRUE(isOffered({}));
    ASSERT_TRUE(TableLocationPromotionHelper::showPopup(&item));
    TableLocationPromotionHelper::onPopupShown();
    rig.advance(1);
    EXPECT_EQ(rig.text("title_label"), "Chandigarh");
    EXPECT_EQ(rig.text("center_label"), "150,000");
    EXPECT_EQ(rig.text("center_button"), "For $ 4.99");
    rig.savePicture("location_promotion");
    // Nothing but the shown popup separates this from the successful check at the start, so the
    // same item must now be refused.
    EXPECT_FALSE(TableLocationPromotionHelper::shouldShowPopup(&item));
    EXPECT_EQ(TableLocationPromotionHelper::showPopup(nullptr), nullptr);
}
