/*
 * Tests how messages share the upper edge of the screen. take() occupies the edge at once for some
 * seconds, while whenFree() queues a callback that runs when the edge is free, in an order set by
 * the kind of message and not by the time of the request. The tests record what the callbacks did
 * and compare it at chosen moments. Open popups, scene changes and hideBelowPopups() are covered
 * as well.
 */
#include "app_core/ui_core/UpperEdge.h"
#include "tests/app_core/ui_core/PopupTest.h"

namespace {

// The upper edge of the screen has room for one message. At the end of a hand, several are requested in any order, but
// always shown in the same one.
TEST(UpperEdge, ShowsOneMessageAtATime) {
    ScreenRig rig;
    engine::Node* asking = nullptr;
    std::vector<std::string> shown;
    const auto show = [&shown](const char* what) { return [&shown, what] { shown.emplace_back(what); }; };
    // 0 is the name of the hand, 1 the notice, and 2 and 3 are both banners. The list must start
    // sorted, because next_permutation() ends the loop after the last of the 24 orders.
    std::vector<int> order{0, 1, 2, 3};
    do {
        SCOPED_TRACE(testing::PrintToString(order));
        // A new scene drops what the previous order left behind.
        rig.changeScene();
        asking = rig.scene();
        shown.clear();
        for (const int what : order) {
            if (what == 0)
                UpperEdge::take(3);
            else if (what == 1)
                UpperEdge::whenFree(asking, UpperEdge::LEAGUE, 3, show("notice"));
            else
                UpperEdge::whenFree(asking, UpperEdge::QUEST, 2, show("banner"));
        }
        // The checks fall at 2.9, 4.2, 7.0, 8.3, 10.1 and 11.4 seconds. Each pair encloses the
        // moment when the next message may appear, after holds of 3, 3 and 2 seconds.
        rig.advance(2.9);
        EXPECT_EQ(shown, std::vector<std::string>{}) << "other messages must wait for the name of the hand";
        rig.advance(1.3);
        EXPECT_EQ(shown, std::vector<std::string>{"notice"});
        rig.advance(2.8);
        EXPECT_EQ(shown.size(), 1U);
        rig.advance(1.3);
        EXPECT_EQ(shown, (std::vector<std::string>{"notice", "banner"}));
        rig.advance(1.8);
        EXPECT_EQ(shown.size(), 2U);
        rig.advance(1.3);
        EXPECT_EQ(shown, (std::vector<std::string>{"notice", "banner", "banner"}));
    } while (std::next_permutation(order.begin(), order.end()));

    // The last banner still holds the edge, so this request has to wait and is pending when the
    // scene changes.
    UpperEdge::whenFree(asking, UpperEdge::QUEST, 2, show("too late"));
    rig.changeScene();
    rig.advance(5);
    EXPECT_EQ(shown.size(), 3U) << "waiting messages must be dropped when the scene changes";
}

// While a popup is open, the time left for the player's turn is shown above it, where other messages would cover it.
TEST(UpperEdge, OnlyEventsAtTheTableAreShownWhileAPopupIsOpen) {
    ScreenRig rig;
    std::vector<std::string> shown;
    const auto popup = PopupManager::open(TestPopup::create(), PopupIDs::UNKNOWN);
    // The requests come in the reverse of the order in which they are expected.
    UpperEdge::whenFree(rig.scene(), UpperEdge::QUEST, 2, [&shown] { shown.emplace_back("banner"); });
    UpperEdge::whenFree(rig.scene(), UpperEdge::LEAGUE, 2, [&shown] { shown.emplace_back("notice"); });
    UpperEdge::whenFree(rig.scene(), UpperEdge::TABLE, 2, [&shown] { shown.emplace_back("event"); });
    rig.advance(10);
    EXPECT_EQ(shown, std::vector<std::string>{"event"});
    popup->close(false);
    rig.advance(5);
    EXPECT_EQ(shown, (std::vector<std::string>{"event", "notice", "banner"}));
}

TEST(UpperEdge, MessagesAboutTheHandReplaceTheOneThatIsShown) {
    ScreenRig rig;
    const auto banner = engine::Node::create();
    rig.add(banner);
    // The second pass shows that a banner hidden by take() becomes visible again when its next
    // turn comes.
    for (int i = 0; i < 2; ++i) {
        UpperEdge::whenFree(rig.scene(), UpperEdge::QUEST, 4, [&] { UpperEdge::hideBelowPopups(*banner); });
        rig.advance(5);
        EXPECT_TRUE(banner->visible());
        UpperEdge::take(3);
        rig.advance(0.1);
        EXPECT_FALSE(banner->visible());
    }
    // The take() of the last pass still holds the edge, but it came before this call and so must
    // not hide the banner.
    UpperEdge::hideBelowPopups(*banner);
    rig.advance(0.1);
    EXPECT_TRUE(banner->visible()) << "only messages that were there before must be replaced";
}

} // namespace
