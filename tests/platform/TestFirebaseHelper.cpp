/*
 * Checks which analytics events the app records and which parameters they carry. The tests trigger
 * something, by calling the helper, sending a signal or changing the XP balance, and then read the
 * one list of recorded events that the engine keeps for tests. Since that list is shared, each
 * check must empty it first or take its contents out, otherwise older events are counted too. The
 * second test also depends on preferences that outlive a run, so the order of its XP values
 * matters.
 */
#include "Classes/platform/FirebaseHelper.h"
#include "app_core/events/SignalManager.h"
#include "app_core/ui_core/PopupID.h"
#include "app_core/ui_core/PopupManager.h"
#include "tests/EarlierRun.h"
#include "tests/lobby/LobbyRig.h"
#include "zvui/GenericTwoButtonPopupV2.h"

namespace {

using engine::analytics::Parameter;

// The argument is the new balance, not an amount to add: earn(20) after earn(40) lowers the XP
// from 40 to 20.
void earn(int64_t xp) {
    UserCurrencyManager::getInstance().setUserBalance(ECurrency::XP, xp, ECurrencySource::INIT_USER_BALANCE);
}

// Returns the events since the last call whose names have this prefix, without the prefix.
std::vector<std::string> events(const std::string& beginning) {
    // The exchange leaves an empty list behind, so events with other names are dropped as well and
    // can't be examined after this call.
    std::vector<std::string> names;
    for (const auto& event : std::exchange(engine::testing::analyticsEvents(), {}))
        if (event.name.starts_with(beginning))
            names.push_back(event.name.substr(beginning.size()));
    return names;
}

// Joins the names with single spaces in the order of the list, so comparing two results checks the
// order as well as the set of parameters.
std::string keysOf(const std::vector<Parameter>& parameters) {
    std::string keys;
    for (const Parameter& parameter : parameters)
        keys += (keys.empty() ? "" : " ") + parameter.first;
    return keys;
}

// Takes the first parameter with this key. Numbers must be stored as int64_t, since std::get
// throws for another type. A missing key gives "none", which makes the comparison fail with a
// readable message.
std::string valueOf(const std::vector<Parameter>& parameters, const std::string& key) {
    for (const auto& [name, value] : parameters)
        if (name == key)
            return std::holds_alternative<std::string>(value) ? std::get<std::string>(value)
                                                              : std::to_string(std::get<int64_t>(value));
    return "none";
}

} // namespace

TEST(Analytics, EventsHaveTheirParametersInOrder) {
    constexpr const char* base = "qv_current_scene qv_prev_scene qv_game_id qv_connection_mode qv_total_coin_balance "
                                 "qv_ingame_coin_balance qv_location_id qv_travel_points qv_num_of_app_launches";
    // Differs from the base list by qv_game_variation_id, which must stand between the game and
    // the connection mode.
    constexpr const char* extended =
        "qv_current_scene qv_prev_scene qv_game_id qv_game_variation_id qv_connection_mode "
        "qv_total_coin_balance qv_ingame_coin_balance qv_location_id qv_travel_points "
        "qv_num_of_app_launches";
    LobbyRig game;
    game.enter();
    FirebaseHelper& analytics = FirebaseHelper::getInstance();
    struct Row {
        std::function<void()> happens;
        std::string event;
        std::string keys;
        // One of the parameters and its expected value.
        std::string key;
        std::string value;
    };
    // The rows run in this order in one game, so what one row sets, such as the last game played,
    // is still set in the rows after it.
    const Row rows[] = {
        {[&] { analytics.logEventsOnSceneChange(); }, "qv_schene_change", base, "qv_game_id", "INVALID"},
        {[] { SignalManager::analytics_logEventOnAppRatingButtonClick(); }, "qv_app_rating_button_clicked", base,
         "qv_current_scene", "main_menu_screen"},
        {[] { SignalManager::analytics_logPopupOpen("FAQ_POPUP", "menu"); }, "qv_popup_open",
         std::string(extended) + " qv_popup_id qv_popup_prop1", "qv_popup_id", "FAQ_POPUP"},
        {[] { SignalManager::analytics_logInAppPurchase("pack", "order"); }, "qv_in_app_purchase",
         std::string("qv_inapp_product_id qv_inapp_order_id ") + extended, "qv_inapp_order_id", "order"},
        {[&] {
             // Makes the last game differ from the one that is logged. The expected qv_game_id is
             // the wheel's, so the row fails if the last game is reported instead.
             analytics.setLastGamePlayed(EGameId::POKER);
             analytics.logMiniGamePlayed(EGameId::SPIN_WHEEL, "spin_complete", 500, 0);
         },
         "qv_mini_game_played",
         "qv_delta_currency1 qv_delta_currency2 qv_game_id qv_total_coin_balance qv_num_of_app_launches", "qv_game_id",
         EGameId_toString(EGameId::SPIN_WHEEL)},
        {[&] { analytics.logPlayAgeSignalStatusChanged(0, 7, -11); }, "qv_play_age_signal_status_changed",
         "qv_prev_age_status qv_current_age_status qv_age_signal_error qv_prev_age_status_id qv_current_age_status_id "
         "qv_age_signal_error_id qv_current_scene qv_num_of_app_launches",
         "qv_age_signal_error", "UNRECOGNIZED_ERROR_-11"},
        {[] { SignalManager::analytics_logCurrentScreenAndClassChange(); }, "screen_view", "screen_name screen_class",
         "screen_class", "main_menu_screen"},
    };
    for (const Row& row : rows) {
        engine::testing::analyticsEvents().clear();
        row.happens();
        // Stops the test if there isn't exactly one event, because front() on an empty list is
        // undefined.
        ASSERT_EQ(engine::testing::analyticsEvents().size(), 1) << row.event;
        const auto& event = engine::testing::analyticsEvents().front();
        EXPECT_EQ(event.name, row.event);
        EXPECT_EQ(keysOf(event.parameters), row.keys);
        EXPECT_EQ(valueOf(event.parameters, row.key), row.value) << row.event;
    }

    // A table with a popup above it.
    SceneManager::getInst()->setContextVariables(EGameId::POKER, EGameVariation::NONE, EConnectionMode::ONLINE);
    GameRig::open(SceneEnum::IN_GAME);
    engine::testing::analyticsEvents().clear();
    zvui::GenericTwoButtonPopupV2::show({.id = PopupIDs::FAQ_POPUP});
    // Opening the popup may record several events. The last one must name the table as the screen
    // and add the popup's id to the class.
    const auto& view = engine::testing::analyticsEvents().back();
    EXPECT_EQ(valueOf(view.parameters, "screen_name"), "in_game_screen_POKER_Online");
    EXPECT_EQ(valueOf(view.parameters, "screen_class"), "in_game_screen_POKER_Online_FAQ_POPUP");
}

TEST(Analytics, ReportsEachXPMilestoneOnce) {
    engine::testing::startTest();
    // The reference is dropped. The call just makes sure that the singleton exists before the XP
    // changes.
    FirebaseHelper::getInstance();
    const std::string event = "qv_XP_value_";
    using Names = std::vector<std::string>;
    inEarlierRun([&] {
        // Follows one balance: 29 is below the first milestone, 30 reaches it, and 40 passes no
        // other. The fall to 20 and the jump to 120 don't report 30 again, but both milestones
        // that were skipped, 50 and 100, are reported in ascending order.
        for (const auto& [xp, names] : std::initializer_list<std::pair<int, Names>>{
                 {29, {}}, {30, {"30_reached"}}, {40, {}}, {20, {}}, {120, {"50_reached", "100_reached"}}}) {
            earn(xp);
            EXPECT_EQ(events(event), names) << xp;
        }
    });
    // The milestones up to 100 were reported in the earlier run, so a balance of 600 adds just
    // those from 200 to 500.
    earn(600);
    EXPECT_EQ(events(event), (Names{"200_reached", "300_reached", "400_reached", "500_reached"}));
    // With -1 as the saved value, nothing says which milestones were reported. The flag set next
    // must keep 700 from reporting them all over again.
    GameUserPreferences::Inst().setLastXPValueForWhichFireBaseEventSent(-1);
    GameUserPreferences::Inst().checkAndSetClearDataFlag(true);
    earn(700);
    EXPECT_EQ(events(event), Names{}) << "the player had reached it before the data was cleared";
}
