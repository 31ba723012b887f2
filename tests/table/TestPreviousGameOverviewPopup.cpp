/*
 * Shows the popup for poker hands written as text and reads its rows back as strings to compare
 * them. clientsOf makes the client list from the same players as the state, because the names in
 * the rows come from it, rowsOf collects the labels of each tile, and overviewOf runs both around
 * show(). The second test checks the size of a long list and what happens to players who have
 * left.
 */
#include "Classes/table/PreviousGameOverviewPopup.h"

#include "Classes/server/ClientInfo.h"
#include "Classes/server/VADClientListClass.h"
#include "engine/widgets/ScrollView.h"
#include "tests/ScreenRig.h"
#include "tests/table/PokerStates.h"

#include <gtest/gtest.h>

namespace {

using ActionType = VadBetActionClass::ActionType;

VADClientListClass clientsOf(const PokerMoment& moment) {
    VADClientListClass clients;
    for (const auto& player : moment.players) {
        const auto client = std::make_shared<ClientInfo>(player.id, nullptr);
        client->name = "Player" + std::to_string(player.id);
        clients.addClient(client);
    }
    return clients;
}

// Returns the rows from top to bottom, each with the place, the name, the winnings, the hand and the pot.
std::vector<std::string> rowsOf(const engine::Node* popup) {
    std::vector<std::string> rows;
    popup->find("//scroll_view", [&](const engine::Node* list) {
        for (const auto& tile : list->children()) {
            std::string row;
            // The order of these names sets the order of the columns. Each label found must hold a
            // text, since front() needs one.
            for (const char* label : {"rank_label", "name_label", "win_amount_label", "hand_name", "points_label"})
                tile->find("//" + std::string(label), [&row](const engine::Node* text) {
                    row += (row.empty() ? "" : " | ") + ScreenRig::textsOn(text).front();
                    return true;
                });
            rows.push_back(row);
        }
        return true;
    });
    return rows;
}

// If no popup opens, the result is an empty list, so the comparison fails without a crash.
std::vector<std::string> overviewOf(const PokerMoment& moment) {
    const auto popup = PreviousGameOverviewPopup::show(moment.state(), clientsOf(moment));
    engine::testing::advance(1);
    return popup ? rowsOf(popup) : std::vector<std::string>{};
}

TEST(PreviousGameOverviewPopup, ShowsTheWinnerAndHandOfEachPot) {
    // The fours on the board give everyone at least a pair: Ks Kd makes a full house, Qs Qd two
    // pairs, and Jc Tc stays at the pair.
    const std::string board = "Kh 9s 4d 4c 2h";
    // With equal hands, 300 each is the shared main pot, and the other 400 of the 700 are the side
    // pot. In the last case the folded player has the better cards, kings and fours against fours
    // and twos, but must still come second.
    const struct {
        const char* title;
        PokerMoment moment;
        std::vector<std::string> rows;
    } cases[] = {
        {"main pot, side pot, and a player who folded",
         {.phase = PokerPhase::result,
          .players = {{.id = 1, .cards = "Qs Qd", .won = 600},
                      {.id = 2, .cards = "Ks Kd", .won = 900},
                      {.id = 3, .action = ActionType::FOLD, .cards = "7s 8d"},
                      {.id = 4, .cards = "Jc Tc", .won = 0}},
          .board = board},
         {"1 | Player2 | 900 | Full House | Main Pot", "2 | Player1 | 600 | Two Pair | Side Pot",
          "3 | Player4 | 0 | Pair | -", "4 | Player3 | 0 | FOLD | -"}},
        {"equal hands share the main pot, and one of them wins a side pot",
         {.phase = PokerPhase::result,
          .players = {{.id = 1, .cards = "As Kd", .won = 300}, {.id = 2, .cards = "Ad Ks", .won = 700}},
          .board = board},
         {"1 | Player2 | 700 | Two Pair | Main \n+ Side", "2 | Player1 | 300 | Two Pair | Main Pot"}},
        {"all others folded",
         {.phase = PokerPhase::result,
          .players = {{.id = 1, .action = ActionType::FOLD, .cards = "As Kd"}, {.id = 2, .cards = "7d 2s", .won = 150}},
          .board = board,
          .uncontested = true},
         {"1 | Player2 | 150 | Others Folded | Main Pot", "2 | Player1 | 0 | FOLD | -"}},
    };
    ScreenRig rig;
    for (const auto& one : cases) {
        SCOPED_TRACE(one.title);
        EXPECT_EQ(overviewOf(one.moment), one.rows);
        // One rig serves all cases, so each popup must be gone before the next one opens.
        rig.tap("close_button");
        rig.advance(0.1);
        EXPECT_EQ(rig.popups(), 0);
    }
}

// Two of seven players have left. The others move up in the list, which has room for all of them.
TEST(PreviousGameOverviewPopup, HasRoomForSevenPlayers) {
    ScreenRig rig({.draws = true});
    PokerMoment moment{.phase = PokerPhase::result, .board = "Kh 9s 4d 4c 2h"};
    const char* cards[] = {"Ks Kd", "As Ah", "Ac Qd", "Ad Qc", "Js Jd", "3s 5d", "Th 8h"};
    for (int64_t id = 1; id <= 7; ++id)
        moment.players.push_back(
            {.id = id, .cards = cards[id - 1], .won = id == 1 ? 1'234'567 : 0, .totalBet = 350'000});
    const auto everybody = clientsOf(moment);
    const auto popup = PreviousGameOverviewPopup::show(moment.state(), everybody);
    rig.advance(1);
    const auto* list = dynamic_cast<engine::ScrollView*>(rig.node("scroll_view"));
    EXPECT_EQ(list->children().size(), 7U);
    // The rows don't fit into the visible part at once, so the list has something to scroll.
    EXPECT_GT(list->innerSize().height, list->size().height);
    rig.savePicture("last_hand");

    // Players 1 and 2 have the best hands. Without them, Js Jd of player 5 makes the best one,
    // jacks and fours, and moves to the first place.
    VADClientListClass stayed;
    for (const auto& client : everybody.getClients())
        if (client->sid > 2)
            stayed.addClient(client);
    const auto later = PreviousGameOverviewPopup::show(moment.state(), stayed);
    // Searches only below the second popup, since the test did not close the first.
    const auto rows = rowsOf(later);
    ASSERT_EQ(rows.size(), 5U);
    EXPECT_EQ(rows.front().substr(0, 11), "1 | Player5");
}

} // namespace
