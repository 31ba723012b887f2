/*
 * Shows crowded Blackjack tables and compares the rectangles of cards, totals, bets, names, signs
 * and buttons, so that nothing hides what a player needs for a decision. fullTable builds the
 * worst case, and checkLayout takes it through turns, long hands, insurance and betting for a
 * given screen and language. The remaining tests set up one narrow situation each. Time is
 * advanced before measuring, because nodes need a while to reach their places.
 */
#include "Classes/server/ClientInfo.h"
#include "Classes/ui/ProfilePicSprite.h"
#include "engine/widgets/Button.h"
#include "tests/table_games/Boxes.h"
#include "tests/table_games/blackjack/BlackJackRig.h"

namespace {

using ActionType = VadBetActionClass::ActionType;

// The three players are me, me + 1 and me + 2, so the loops below can count through them.
constexpr int64_t me = BlackJackRig::me;
// A long number, so that bets and balances take a lot of room. Nine times this is about 11
// billion, which needs 64 bits.
constexpr int64_t much = 1'234'567'890;

// The fullest table: all players have split, drawn cards and a lot of chips, and it's the player's turn.
BlackJackMoment fullTable(int32_t phase) {
    // The phase is the caller's choice, and callers change cards or sets where these don't suit
    // it. No card occurs twice.
    return {.phase = phase,
            .players = {{me, 9 * much, {{"2s 3s 4s 5s", much}, {"2h 3h 4h", much}}},
                        {me + 1, 9 * much, {{"6s 3d 4c", much}, {"6h 3c 4d", much}}},
                        {me + 2, 9 * much, {{"7s 2d 5c", much}, {"7h 2c 5d", much}}}},
            .turn = me,
            .dealer = "Ah Ks"};
}

// Neither cards nor totals nor bets may cover a player.
void expectPlayersUncovered() {
    auto& layer = BlackJackRig::cards();
    // Collects everything that lies on the table first and then compares it with each seat. The
    // dealer's cards are left out, as this is about the players' own places.
    std::vector<Box> onTable;
    for (int64_t id = me; id < me + 3; ++id)
        onTable.push_back(boxOfCards(id));
    // A bet is recognised by its amount and a total by its counter. The box takes the text as its
    // name, so a failure tells which of them is in the way.
    for (const auto& child : layer.children())
        if (child->visible())
            for (const char* sign : {"chip_amount_value_text", "counter_text1"})
                if (const auto* text = dynamic_cast<const engine::Text*>(child->descendant(sign)))
                    onTable.push_back(boxOfPictures(text->string(), child));
    for (const ProfilePicSprite* seat : layer.getProfilePics()) {
        // Picture and name are separate boxes, so a failure tells which of the two is covered. The
        // gift button counts as part of the picture.
        Box picture{"picture " + std::to_string(seat->handId)};
        picture.add(seat);
        picture.add(seat->giftButton);
        Box name{"name " + std::to_string(seat->handId)};
        name.add(nameAt(seat));
        for (const Box& box : onTable) {
            EXPECT_FALSE(box.overlaps(picture)) << box.name << " covers " << picture.name;
            EXPECT_FALSE(box.overlaps(name)) << box.name << " covers " << name.name;
        }
    }
}

// Goes through four stages of a full table and saves a picture of each, named after the given
// prefix. The rig has to draw for this.
void checkLayout(engine::Size screen, const std::string& picture, ELanguage language = ELanguage::ENGLISH) {
    BlackJackRig rig({.screen = screen, .draws = true, .language = language});
    // Long names must reach the client before the first table is shown, so that they're in place
    // for all the measurements.
    VADClientListClass clients = TableRig::clients(3);
    for (const auto& client : clients.getClients())
        client->name = "Maximiliane von der Heide";
    rig.server.send(clients);

    // Puts the given buttons, the cards of the given hands and the three faces into one list, in
    // which no box may overlap another. The faces are included even if no hands are given.
    const auto expectFree = [&rig](std::initializer_list<const char*> buttons, std::initializer_list<int64_t> hands) {
        std::vector<Box> boxes;
        for (const char* name : buttons) {
            boxes.push_back({name});
            boxes.back().add(rig.node(name));
        }
        for (const int64_t id : hands)
            boxes.push_back(boxOfCards(id));
        for (int64_t id = me; id < me + 3; ++id) {
            // Only the picture, without the badges around it.
            const engine::Vec2 middle = BlackJackRig::cards().getProfilePicWithHandId(id)->position();
            boxes.push_back(
                {"face " + std::to_string(id), middle - engine::Vec2{28, 28}, middle + engine::Vec2{28, 28}});
        }
        expectApart(boxes, rig.size());
    };
    BlackJackMoment split = fullTable(BlackJackPhase::turn);
    // Counts down so that the player's own turn is shown last. The buttons checked below and the
    // saved picture belong to that turn. After the loop the field is me - 1, but that value is
    // never shown.
    for (split.turn = me + 2; split.turn >= me; --split.turn) {
        rig.show(split);
        rig.advance(2);
        SCOPED_TRACE(split.turn);
        expectPlayersUncovered();
        expectLegibleNames();
    }
    rig.savePicture(picture);
    expectFree({"button_hit", "button_stand", "button_split", "button_double"},
               {me, me + 1, me + 2, VADHandClass::dealerId});

    BlackJackMoment many = fullTable(BlackJackPhase::turn);
    // Drops the second sets, so that the remaining ones can become as long as possible.
    for (auto& player : many.players)
        player.sets.resize(1);
    // What matters is the number of cards, seven for each player, and not whether such a hand
    // could come about: 4 + 5 + 4 + 5 + 6 + 6 + 7 is 37.
    many.players[0].sets[0].cards = "2s 3s 2h 3h As Ad Ac";
    many.players[1].sets[0].cards = "4s 2c 3c 4h 2d 3d 7s";
    many.players[2].sets[0].cards = "4d 5s 4c 5h 6s 6h 7h";
    // Ends with the player's own turn again, for the same reason as above.
    for (many.turn = me + 2; many.turn >= me; --many.turn) {
        rig.show(many);
        rig.advance(2);
        SCOPED_TRACE(many.turn);
        expectPlayersUncovered();
    }
    rig.savePicture(picture + "_many_cards");
    expectGiftsCoverNothing(rig, "check_box");
    expectFree({"button_hit", "button_stand"}, {me, me + 1, me + 2, VADHandClass::dealerId});

    BlackJackMoment question = fullTable(BlackJackPhase::insurance);
    // Insurance is offered before anyone draws, so everybody has two cards. The player's pair of
    // tens isn't a blackjack, which would get no question.
    const char* dealt[] = {"Ts Td", "6s 6d", "7s 7d"};
    for (size_t i = 0; i < question.players.size(); ++i)
        question.players[i].sets = {{dealt[i], much}};
    rig.show(question);
    rig.advance(2);
    rig.savePicture(picture + "_insurance");
    expectFree({"panel"}, {me, me + 1, me + 2, VADHandClass::dealerId});

    BlackJackMoment bets = fullTable(BlackJackPhase::betting);
    // While bets are placed there are no cards, so each player has one empty set that just carries
    // a bet.
    bets.dealer = "";
    for (auto& player : bets.players)
        player.sets = {{"", much}};
    rig.show(bets);
    rig.advance(2);
    rig.savePicture(picture + "_bets");
    expectFree({"button_clear", "chip_0", "chip_1", "chip_2", "chip_3", "button_deal", "hint_plate"}, {});
    // 2 mm on a phone that is 104 mm wide, so that nobody bets everything by mistake.
    const auto edge = [&rig](const char* button, float side) {
        const engine::Node* node = rig.node(button);
        return node->toWorld({side * node->size().width, 0}).x;
    };
    // On the screen that is 1040 wide, 104 mm make 10 units per millimetre, so 2 mm are 20. Both
    // neighbours of chip_3 count, because that chip bets everything.
    EXPECT_GE(edge("chip_3", 0) - edge("chip_2", 1), 20);
    EXPECT_GE(edge("button_deal", 0) - edge("chip_3", 1), 20);
}

TEST(BlackJackLayout, ADealersBustIsReadable) {
    BlackJackRig rig({.draws = true});
    BlackJackMoment moment = fullTable(BlackJackPhase::dealerPlays);
    moment.dealer = "Ts 6s";
    moment.open = true;
    // Shown first with 16, so that the nine is a newly drawn card and the bust happens in front of
    // the player: 10 + 6 + 9 = 25.
    rig.show(moment);
    moment.phase = BlackJackPhase::afterDealerBust;
    moment.dealer = "Ts 6s 9s";
    moment.dealerAction = ActionType::BUST;
    rig.show(moment);
    rig.advance(1);
    rig.savePicture("blackjack_dealer_busts");
    // The order matters, since the boxes are filled by index below.
    std::vector<Box> boxes{{"rule"}, {"banner"}};
    boxes[0].add(rig.node("felt_rule_1"));
    // There can be other words on the table, so the banner is picked by its text. Returning false
    // lets the search go on to the next match.
    BlackJackRig::cards().find("//word", [&boxes](const engine::Node* word) {
        if (BlackJackRig::textOn(word) == "Dealer busts!")
            boxes[1].add(word);
        return false;
    });
    expectApart(boxes, rig.size());
}

// Returns the middles of all visible tags such as "Lost".
std::vector<engine::Vec2> tags() {
    std::vector<engine::Vec2> middles;
    BlackJackRig::cards().find("//word", [&middles](const engine::Node* word) {
        // A position is relative to the parent, so the parent has to convert it.
        middles.push_back(word->parent()->toWorld(word->position()));
        return false;
    });
    return middles;
}

// After a split, an opponent's sets are above each other, so a sign must be close to the set to which it belongs.
TEST(BlackJackLayout, SignsAreNextToTheirCards) {
    BlackJackRig rig;
    // The insured pairs are shown before the split, so that the results below come as a change to
    // a table that's already there.
    BlackJackMoment moment{
        .phase = BlackJackPhase::peek, .players = {{.id = me}, {.id = me + 1}, {.id = me + 2}}, .dealer = "Ah 9s"};
    const char* pairs[] = {"Ts Td", "6s 6d", "7s 7d"};
    for (size_t i = 0; i < moment.players.size(); ++i) {
        moment.players[i].sets = {{pairs[i], 500}};
        moment.players[i].insurance = EInsuranceStatus::INSURED;
    }
    rig.show(moment);
    moment.phase = BlackJackPhase::losers;
    for (auto& player : moment.players) {
        // Splits the pair into its two cards: "Ts Td" gives "Ts" for the set that wins and "Td"
        // for the one that loses.
        const std::string pair = player.sets[0].cards;
        player.sets = {{pair.substr(0, 2), 500, ActionType::STAND, VADHandClass::StatusText::BJ_WIN, 1'000},
                       {pair.substr(3), 500, ActionType::STAND, VADHandClass::StatusText::BJ_LOSE}};
    }
    rig.show(moment);
    rig.advance(1);

    // Returns where the first card of a set would lie if it were the only one, as a measure for
    // the row of that set.
    const auto rowOf = [](int64_t id, int set) {
        const auto state = BlackJackRig::table()->currentGameState;
        return BlackJackRig::cards().getPositionForHand(BlackJackRig::table(), state, state->getHandById(id), set, 0,
                                                        1);
    };
    std::vector<engine::Vec2> stamps;
    // Sprites that are direct children of the layer are taken as the signs of the winning sets.
    // The number is checked below, so another such sprite would be noticed.
    for (const auto& child : BlackJackRig::cards().children())
        if (dynamic_cast<const engine::Sprite*>(child.get()))
            stamps.push_back(child->position());
    const std::vector<engine::Vec2> lost = tags();
    ASSERT_EQ(stamps.size(), 3U);
    ASSERT_EQ(lost.size(), 3U);
    // Signs and tags are matched to the players by index, so they must have been added in the
    // order of the seats.
    for (size_t i = 0; i < 3; ++i) {
        const int64_t id = me + static_cast<int64_t>(i);
        // The sign must be near the first set, whereas the "Lost" tag has to be closer to the
        // second set than to the first.
        EXPECT_LT(stamps[i].distance(rowOf(id, 0)), 100) << i;
        EXPECT_LT(lost[i].distance(rowOf(id, 1)), lost[i].distance(rowOf(id, 0))) << i;
    }
}

// Otherwise the chips would cover the first digit.
TEST(BlackJackLayout, BetsInLakhFitTheirPlates) {
    BlackJackRig rig({.language = ELanguage::HINDI});
    AppConfig::Ins().numericSystem = ENumericSystem::INDIAN;
    for (const int64_t bet : {500, 3'910'000}) {
        rig.show(BlackJackMoment{.players = {{.id = me}, {me + 1, 500, {{"", bet}}}}});
        rig.advance(1);
        const engine::Node* amount = rig.node("chip_amount_value_text");
        // The size doesn't include the node's own scale. The text may be at most 73 wide: 500 fits
        // unscaled, while the long amount has to be made smaller.
        EXPECT_LE(amount->size().width * amount->scaleX(), 73) << bet;
        EXPECT_EQ(amount->scaleX() == 1, bet == 500) << bet;
    }
}

// Totals such as "10/20" are the widest.
TEST(BlackJackLayout, TotalsCoverNoNamesAndNoOtherSet) {
    // An ace counts 1 or 11, so "As 2s 3s 2h 2d" is shown with both 10 and 20. In the first table
    // each player has such a set, once as the second of the two. In the second table the opponents
    // haven't split.
    const std::vector<BlackJackMoment::Player> tables[] = {
        {{me, 500, {{"As 2s 3s 2h 2d", 500}, {"Ah 3h 4h 3d 6h", 500}}},
         {me + 1, 500, {{"Ad 4d 5d", 500}, {"6d 5c 8s", 500}}},
         {me + 2, 500, {{"6c 5s 8d", 500}, {"Ac 2c 3c 4c", 500}}}},
        {{.id = me}, {me + 1, 500, {{"Ad 2d 3d 4d", 500}}}, {me + 2, 500, {{"Ac 2c 3c 4c", 500}}}},
    };
    for (const auto& players : tables) {
        BlackJackRig rig;
        VADClientListClass clients = TableRig::clients(3);
        for (const auto& client : clients.getClients())
            client->name = "Maximiliane von der Heide";
        rig.server.send(clients);
        // Every player gets a turn, since the arrangement can depend on whose turn it is.
        for (int64_t turn = me; turn < me + 3; ++turn) {
            const BlackJackMoment moment{
                .phase = BlackJackPhase::turn, .players = players, .turn = turn, .dealer = "Ts Ks"};
            rig.show(moment);
            rig.advance(2);

            // One box for each set of each player, under a name made of the hand's id and the
            // index of the set.
            std::map<std::string, Box> sets;
            const auto state = BlackJackRig::table()->currentGameState;
            BlackJackRig::cards().find("//.*", [&](const engine::Node* node) {
                const auto* card = dynamic_cast<const CardSprite*>(node);
                // The pattern matches all nodes, so those that aren't cards give no hand here. The
                // comparison of the ids then leaves out the dealer.
                const auto hand = card ? state->getHandHavingCard(card->getCardId()) : nullptr;
                if (hand && hand->id >= me) {
                    const std::string name =
                        std::to_string(hand->id) + "_" + std::to_string(hand->getSetIndexOfCard(card->getCardId()));
                    // Creates the box at the set's first card and finds it again for the others,
                    // so that it grows around the whole set.
                    sets.try_emplace(name, Box{name}).first->second.add(card);
                }
                return false;
            });
            for (const auto& child : BlackJackRig::cards().children()) {
                if (!child->visible() || !child->descendant("counter_text1"))
                    continue;
                const Box total = boxOfPictures("total", child);
                // It covers a corner of its own set.
                EXPECT_LE(std::ranges::count_if(sets, [&](const auto& set) { return total.overlaps(set.second); }), 1)
                    << "turn of " << turn << ", total at " << total.low.x;
                for (const ProfilePicSprite* seat : BlackJackRig::cards().getProfilePics())
                    EXPECT_FALSE(total.overlaps(boxOfPictures("name", nameAt(seat))))
                        << "turn of " << turn << ", total at " << total.low.x;
            }
        }
    }
}

// A soft 21 is still 21 after a ten. Cards also move if the other set draws so many that both are drawn smaller.
TEST(BlackJackLayout, UnchangedTotalFollowsTheLastCard) {
    BlackJackRig rig;
    for (const char* drawn : {"7h", "7h 2h 2d 3d 2c 3c 3h"}) {
        // 11 + 2 + 3 + 5 is 21, and with the ten the ace counts 1: 1 + 2 + 3 + 5 + 10 is 21 again.
        // The label must still go from the fourth card to the fifth.
        for (const char* cards : {"As 2s 3s 5s", "As 2s 3s 5s Ts"}) {
            rig.show(BlackJackMoment{.phase = BlackJackPhase::turn,
                                     .players = {{me, 500, {{cards, 500}, {drawn, 500}}}},
                                     .turn = me,
                                     .dealer = "Ks 9s"});
            rig.advance(2);
            const auto state = BlackJackRig::table()->currentGameState;
            const auto hand = state->getHandById(me);
            const int count = hand->getNumCards(0);
            const engine::Vec2 last =
                BlackJackRig::cards().getPositionForHand(BlackJackRig::table(), state, hand, 0, count - 1, count);
            // Stays huge if there's no label at all, so that the check below fails then.
            float distance = 1e6f;
            // The other set and the dealer can have labels too, so the one nearest to the last
            // card is taken.
            for (const auto& child : BlackJackRig::cards().children())
                if (child->descendant("counter_text1"))
                    distance = std::min(distance, child->position().distance(last));
            // It's at the card's upper right corner.
            EXPECT_NEAR(distance, 32 * BlackJackRig::cards().getScaleForHand(me), 1) << cards << ", " << drawn;
        }
    }
}

// The neighbour on the right may still have to decide.
TEST(BlackJackLayout, BustOfTheSecondSetCoversNoBet) {
    BlackJackRig rig;
    // The second set is being played, and the first has already been left at 16.
    BlackJackMoment moment{.phase = BlackJackPhase::turn,
                           .players = {{me, 500, {{"Ts 6s", 500}, {"Td 6d", 500}}},
                                       {me + 1, 500, {{"9s 8s", 500}}},
                                       {me + 2, 500, {{"9d 8d", much}}}},
                           .turn = me,
                           .set = 1,
                           .dealer = "Ks 9c"};
    rig.show(moment);
    rig.advance(2);
    moment.phase = BlackJackPhase::bust;
    // 10 + 6 + 7 is 23, so the set is lost and its bet is gone from the table.
    moment.players[0].sets[1] = {"Td 6d 7d", 0, ActionType::BUST};
    rig.show(moment);
    rig.advance(1);
    ASSERT_EQ(tags().size(), 1U);
    Box tag{"tag"};
    Box bet{"bet"};
    // Opponents' bets lie in several places. The limit of 700 picks the one on the right, next to
    // which the tag appears.
    for (const auto& child : BlackJackRig::cards().children())
        if (child->descendant("word"))
            tag = boxOfPictures("tag", child);
        else if (child->visible() && child->descendant("travel_point_holder") && child->position().x > 700)
            bet = boxOfPictures("bet", child);
    EXPECT_FALSE(tag.overlaps(bet));
}

// Players need the dealer's cards for their decision.
TEST(BlackJackLayout, NewcomersNoticeCoversNoCards) {
    BlackJackRig rig;
    rig.show(fullTable(BlackJackPhase::turn));
    // The third player has to be missing first. Otherwise the next list would contain nobody new
    // and there would be no notice.
    rig.receive(TableRig::clients(2));
    rig.advance(1);
    rig.receive(TableRig::clients(3));
    rig.advance(1);
    // A reference to the layer's own list, so the last line still looks at the current children
    // after the menu has opened.
    const auto& notices = TableRig::scenes().getConnectionStatusLayer()->children();
    ASSERT_EQ(PlayerAtScreen::textsOn(notices.back()).size(), 1U);
    expectApart({boxOfPictures("notice", notices.back()), boxOfCards(VADHandClass::dealerId)}, rig.size());
    rig.tap("settings_button");
    rig.advance(0.1);
    EXPECT_FALSE(notices.back()->visible()) << "above the menu is the time left for the player's turn";
}

TEST(BlackJackLayout, AllInCoversNothing) {
    BlackJackRig rig;
    // No chips besides the bet means that the player is all-in.
    rig.show(BlackJackMoment{.players = {{me, 0, {{"", much}}}, {me + 1, 0, {{"", much}}}, {me + 2, 0, {{"", much}}}}});
    rig.advance(1);
    std::vector<Box> boxes;
    for (const auto& child : BlackJackRig::cards().children())
        if (child->visible() && (child->descendant("word") || child->descendant("chip_amount_value_text")))
            boxes.push_back(boxOfPictures(child->descendant("word") ? "all-in" : "bet", child));
    // Three bets and three all-in signs. Without this check, missing nodes would make the
    // comparison below pass.
    EXPECT_EQ(boxes.size(), 6U);
    for (const ProfilePicSprite* seat : BlackJackRig::cards().getProfilePics())
        boxes.push_back(boxOfPictures("name", nameAt(seat)));
    expectApart(boxes, rig.size());
}

// Players need the cards and bets for their decisions.
TEST(BlackJackLayout, LongChatLinesCoverNoCardsAndNoBets) {
    BlackJackRig rig;
    const BlackJackMoment split = fullTable(BlackJackPhase::turn);
    // The same table with and without splits, because sets and bets lie in different places then.
    BlackJackMoment whole = split;
    for (auto& player : whole.players)
        player.sets.resize(1);
    for (const BlackJackMoment& moment : {whole, split}) {
        rig.show(moment);
        rig.advance(2);
        // The league's bar would hide the line.
        std::vector<Box> needed{boxOfCards(VADHandClass::dealerId),
                                boxOfPictures("the league", rig.node("FileNode_fame_in_game_hud"))};
        for (int64_t id = me; id < me + 3; ++id)
            needed.push_back(boxOfCards(id));
        // Bets are named by their x position, so that a failure shows which one is covered.
        for (const auto& child : BlackJackRig::cards().children())
            if (child->visible() && child->descendant("chip_amount_value_text"))
                needed.push_back(boxOfPictures("the bet at " + std::to_string(child->position().x), child));
        for (int64_t id = me; id < me + 3; ++id) {
            // A line belongs to the player who speaks, so each of them has to say it once.
            BlackJackRig::cards().onChatMessageFromServer("I knew that it was coming, and I still paid for it.", id);
            rig.advance(1);
            // The line is the latest node on the layer, so it's the last child.
            const Box line = boxOfPictures("line", BlackJackRig::cards().children().back());
            for (const Box& box : needed)
                EXPECT_FALSE(line.overlaps(box)) << "player " << id - me << " covers " << box.name;
            rig.advance(2);
        }
    }
}

TEST(BlackJackLayout, NothingOverlaps) {
    checkLayout({1040, 608}, "blackjack_full");
}

// 20:9 is much wider than the usual 1040 x 608, so the elements are spread differently.
TEST(BlackJackLayout, NothingOverlapsOnAWidePhone) {
    checkLayout({2400, 1080}, "blackjack_full_wide");
}

// Hindi labels have other widths than the English ones, which can change the buttons and signs.
TEST(BlackJackLayout, NothingOverlapsInHindi) {
    checkLayout({1040, 608}, "blackjack_full_hindi", ELanguage::HINDI);
}

} // namespace
