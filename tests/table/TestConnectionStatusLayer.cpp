#include "Classes/table/ConnectionStatusLayer.h"
#include "app_core/ui_core/UpperEdge.h"
#include "tests/table/TableRig.h"

namespace {

// Creates a list of players with these numbers. Those from 50 on have no account.
VADClientListClass players(const std::vector<int>& numbers) {
    VADClientListClass list;
    for (const int number : numbers) {
        const auto client = std::make_shared<ClientInfo>();
        client->sid = 2000 + number;
        client->userId = number < 50 ? 500 + number : 0;
        client->name = "Player" + std::to_string(number);
        if (number == 7)
            client->nameV2 = "Maximiliane Musterfrau";
        list.addClient(client);
    }
    return list;
}

} // namespace

TEST(ConnectionStatusLayer, AnnouncesThatTheFriendHasLeft) {
    TableRig rig;
    for (const auto& [friendsId, hasLeft] : {std::pair{503, false}, {507, true}, {-1, false}}) {
        rig.scenes().setFriendToJoin(friendsId);
        rig.open();
        for (const auto& list : {players({1, 2, 3}), players({1, 2})}) {
            rig.receive(list);
            rig.advance(0.5);
        }
        EXPECT_EQ(PlayerAtScreen::textsOn(rig.scenes().getToastLayer()).size(), hasLeft ? 1U : 0U) << friendsId;
    }
}

TEST(ConnectionStatusLayer, AnnouncesPlayersWhoJoinOrLeave) {
    const struct {
        const char* what;
        // The lists that arrive one after the other at the same table, as player numbers.
        std::vector<std::vector<int>> lists;
        std::vector<std::string> told;
    } cases[] = {
        {"players who were there before", {{1, 2, 3}}, {}},
        {"one player joins", {{1}, {1, 2}}, {"Player2 joins the table"}},
        {"the display name, shortened", {{1}, {1, 7}}, {"Maximiliane Mus joins the table"}},
        {"one player joins again", {{1}, {1, 2}, {1}, {1, 2}}, {"Player2 joins the table"}},
        {"two without an account",
         {{1}, {1, 50}, {1, 50, 51}},
         {"Player50 joins the table", "Player51 joins the table"}},
        {"two players join", {{1, 2, 3}, {1, 2, 3, 4, 5}}, {"2 players join the table"}},
        {"three players leave", {{1, 2, 3, 4, 5, 6}, {1, 2, 3}}, {"3 players have left the table"}},
        {"one player leaves", {{1, 2}, {1}}, {}},
        {"one player replaces another", {{1, 2}, {1, 3}}, {}},
    };
    TableRig rig;
    for (const auto& each : cases) {
        rig.open();
        engine::testing::step(0);
        for (const auto& list : each.lists) {
            rig.receive(players(list));
            engine::testing::step(0);
        }
        // The messages are shown one after the other, until none is left.
        std::vector<std::string> told;
        for (int halfSeconds = 0; halfSeconds < 20; ++halfSeconds) {
            rig.advance(0.5);
            const auto now = PlayerAtScreen::textsOn(rig.scenes().getConnectionStatusLayer());
            EXPECT_LE(now.size(), 1U) << each.what;
            if (!now.empty() && (told.empty() || told.back() != now[0]))
                told.push_back(now[0]);
        }
        EXPECT_EQ(told, each.told) << each.what;
        EXPECT_TRUE(PlayerAtScreen::textsOn(rig.scenes().getConnectionStatusLayer()).empty());
    }
}

// Messages about new players wait while the result of a hand covers their place on the screen. If that takes too long,
// they are dropped, since the player has already met the new players.
TEST(ConnectionStatusLayer, DropsMessagesAboutPlayersWhoJoinedLongAgo) {
    TableRig rig;
    rig.open();
    engine::testing::step(0);
    rig.receive(players({1}));
    engine::testing::step(0);
    for (const int seconds : {3, 8}) {
        UpperEdge::take(static_cast<float>(seconds));
        rig.receive(players(seconds < 5 ? std::vector{1, 2} : std::vector{1, 2, 3}));
        rig.advance(seconds + 2);
        EXPECT_EQ(PlayerAtScreen::textsOn(rig.scenes().getConnectionStatusLayer()).size(), seconds < 5 ? 1U : 0U);
        rig.advance(5);
    }
}
