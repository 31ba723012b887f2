/*
 * Tests two waiting popups: one waits for the result of a server request, the other shows a text
 * until it is hidden or times out. The server cases form a table, where each row plays a list of
 * events and then compares the reported results and the number of open popups.
 */
#include "app_core/ui_core/ActivityIndicator.h"
#include "app_core/ui_core/ServerActivityIndicator.h"

#include "app_core/events/SignalManager.h"
#include "app_core/http/RestAPIDataState.h"
#include "tests/app_core/ui_core/PopupTest.h"

namespace {

constexpr int32_t awaited = 11;

// The test discards the returned object: moving it to a state is what the indicator has to notice.
// Words other than ready and error start a fetch.
RestAPIDataState state(int32_t type, const std::string& what) {
    RestAPIDataState data(type);
    if (what == "ready")
        data.successFullyFetched();
    else if (what == "error")
        data.errorOccurred();
    else
        data.onDataFetchStart();
    return data;
}

TEST(ServerActivityIndicator, ReportsOnlyTheFirstResult) {
    struct Case {
        std::vector<std::string> events;
        std::string results;
        bool open;
    };
    // The digits are RESULT values: 0 after ready, 1 after an error, 2 after the timeout. A row
    // reports one at most, even if show() ran twice, and hiding or a change of scene reports none.
    const Case cases[] = {
        {{"other ready"}, "", true},
        {{"fetching"}, "", true},
        {{"ready"}, "0", false},
        {{"error"}, "1", false},
        {{"wait"}, "2", false},
        {{"ready", "wait"}, "0", false},
        {{"error", "ready"}, "1", false},
        {{"hide"}, "", false},
        {{"hide", "ready", "wait"}, "", false},
        {{"again", "ready"}, "0", false},
        {{"scene", "ready", "wait"}, "", false},
    };
    ScreenRig rig;
    for (const Case& c : cases) {
        std::string results;
        const auto show = [&results] {
            ServerActivityIndicator::show(awaited, "Processing...", 2,
                                          [&results](ServerActivityIndicator*, ServerActivityIndicator::RESULT result) {
                                              results += std::to_string(static_cast<int>(result));
                                          });
        };
        show();
        std::string trace;
        for (const std::string& event : c.events) {
            trace += event + " ";
            // 2.5 seconds exceed the limit of 2 given to show().
            if (event == "wait")
                rig.advance(2.5);
            else if (event == "hide")
                ServerActivityIndicator::hide();
            else if (event == "again")
                show();
            else if (event == "scene")
                rig.changeScene();
            else if (event == "other ready")
                state(awaited + 1, "ready");
            else
                state(awaited, event);
        }
        rig.advance(0.1);
        EXPECT_EQ(results, c.results) << trace;
        EXPECT_EQ(rig.popups(), c.open ? 1 : 0) << trace;
        // The callback refers to results, which ends with this round, so an indicator that is
        // still open has to go first.
        ServerActivityIndicator::hide();
        rig.advance(0.1);
    }
}

TEST(ActivityIndicator, ShowsOneAtATimeAndIgnoresTheBackKey) {
    ScreenRig rig;
    const auto below = PopupManager::open(TestPopup::create(), 1);
    rig.advance(0.5);
    // Drops the sounds made so far, so that the counts below cover the indicators alone.
    engine::testing::sounds().clear();

    ActivityIndicator::show("Loading");
    EXPECT_TRUE(engine::testing::sounds().empty()) << "the first indicator must open without a sound";
    ActivityIndicator::show("Still loading");
    EXPECT_EQ(engine::testing::sounds().size(), 1u);
    // The popup below plus one indicator, as the second show() must not stack another.
    EXPECT_EQ(rig.popups(), 2);
    EXPECT_EQ(ScreenRig::textsOn(rig.topPopup()), std::vector<std::string>{"Still loading"});

    rig.back();
    rig.advance(0.5);
    EXPECT_EQ(rig.popups(), 2) << "the popup below must not close either";
    ActivityIndicator::hide();
    EXPECT_EQ(rig.topPopup(), below);
    ActivityIndicator::hide();

    // If the server never responds, the indicator closes after a while.
    ActivityIndicator::show("Finding other players");
    // Still open after 25 seconds and gone after 31, so the limit lies between.
    rig.advance(25);
    EXPECT_EQ(rig.popups(), 2);
    rig.advance(6);
    EXPECT_EQ(rig.topPopup(), below);
}

} // namespace
