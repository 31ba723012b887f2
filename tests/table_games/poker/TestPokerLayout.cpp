/*
 * Measures where things are drawn at a poker table and fails if something the player needs is
 * covered. Most tests start from fullTable(), change a few values, show the moment through a
 * PokerRig and wait until the picture they want has been reached. They then collect boxes around
 * cards, bets, names or buttons and compare them, often through expectApart(). Since a search that
 * finds nothing would leave nothing to compare, several tests also check how many boxes they have.
 * The screens range from 1024 x 768 to 2400 x 1080, because a layout that fits one shape may fail
 * on another.
 */
#include "Classes/meta_game/MetaGameSystemUIHelper.h"
#include "Classes/rewards/InGameGift.h"
#include "Classes/server/ClientInfo.h"
#include "Classes/table/GameManager.h"
#include "app_core/settings/Editions.h"
#include "app_core/ui_core/ZvLabelWithBackground.h"
#include "engine/drawing/SliceSprite.h"
#include "engine/drawing/Sprite.h"
#include "engine/widgets/Button.h"
#include "tests/table_games/Boxes.h"
#include "tests/table_games/poker/PokerRig.h"

namespace {

constexpr int64_t me = PokerRig::me;
// Nine times this amount is 11,111,111,010, which the table writes as "$11.1B". Tests below look
// for that text, so a change here or to the stacks in fullTable() must be made there too. The type
// has 64 bits because such multiples don't fit into 32.
constexpr int64_t much = 1'234'567'890;

// The fullest table: seven players with long names and a lot of chips, and it's the player's turn.
PokerMoment fullTable() {
    PokerMoment moment{.turn = me, .currentBet = much, .pot = 7 * much, .board = "Kh 9s 4d 4c 2h"};
    const char* cards[] = {"As Kd", "2s 3s", "5s 6s", "7s 8s", "Ts Js", "Qs Ks", "2c 3c"};
    // The ids run from me to me + 6. The player has bet only half of the current bet, so there is
    // still something to call, and no card occurs twice, neither in the hands nor on the board.
    for (int i = 0; i < 7; ++i)
        moment.players.push_back({.id = me + i, .chips = 9 * much, .bet = i == 0 ? much / 2 : much, .cards = cards[i]});
    return moment;
}

// Takes one table through three stages: the player's turn, the open raise panel and the end of the
// hand. Each stage saves a picture under the given name, the later ones with "_raise" and "_end"
// added.
void checkLayout(engine::Size screen, const std::string& picture) {
    PokerRig rig(EGameId::POKER, {.screen = screen, .draws = true});
    VADClientListClass clients = TableRig::clients(7);
    for (const auto& client : clients.getClients())
        client->name = "Maximiliane von der Heide";
    rig.server.send(clients);
    rig.show(fullTable());
    rig.advance(12);
    rig.savePicture(picture);
    expectLegibleNames();

    std::vector<Box> boxes;
    // Makes one box that encloses all the given nodes. The name appears in failures, and the
    // prefix "bet" is also used further down to pick out the bets.
    const auto add = [&boxes](const std::string& name, std::initializer_list<const engine::Node*> nodes) {
        boxes.push_back({name});
        for (const engine::Node* node : nodes)
            boxes.back().add(node);
    };
    for (const char* name : {"fold", "call", "raise", "ring_bg", "hand_name"})
        add(name, {rig.node(name)});
    // The parent is measured, so that the box isn't limited to the text of the amount.
    add("pot", {rig.node("chip_amount_value_text")->parent()});
    for (int64_t id = me; id < me + 7; ++id)
        add("bet " + std::to_string(id - me), {PokerRig::cards().getBetLabelFromMap(id, 0)->getBackground()});
    boxes.push_back(boxOfCards(me));
    boxes.push_back(boxOfCards(VADHandClass::boardId));

    expectApart(boxes, rig.size());
    expectGiftsCoverNothing(rig);

    // A player who raises must see their opponents and the bets.
    rig.tap("raise");
    rig.advance(0.5);
    rig.savePicture(picture + "_raise");
    Box panel{"raise panel"};
    panel.add(rig.node("panel"));
    int covered = 0;
    // The loop includes the player's own seat, so if the panel covers that one, no opponent may be
    // covered. Each seat counts as a square of 80 x 80 around the middle of the picture.
    for (int64_t id = me; id < me + 7; ++id) {
        // Only the picture, without the badges around it.
        const engine::Vec2 middle = PokerRig::cards().getProfilePicWithHandId(id)->position();
        const Box seat{"seat", middle - engine::Vec2{40, 40}, middle + engine::Vec2{40, 40}};
        covered += panel.overlaps(seat);
    }
    EXPECT_LE(covered, 1) << "opponents are covered by the raise panel";
    // These boxes were measured before the panel opened, so they tell where the bets were when the
    // player tapped.
    for (const Box& box : boxes)
        EXPECT_FALSE(box.name.starts_with("bet") && panel.overlaps(box))
            << box.name << " is covered by the raise panel";
    rig.tap("slider_close_button");

    // After the hand, phrases to tap are shown next to the cards, which must stay visible, since they may have won.
    PokerMoment end = fullTable();
    end.phase = PokerPhase::result;
    for (PokerMoment::Player& player : end.players)
        player.won = player.bet = 0;
    end.players[0].action = VadBetActionClass::ActionType::FOLD;
    end.players[1].won = much;
    end.players[1].chips += much;
    rig.show(end);
    rig.advance(4.6);
    rig.savePicture(picture + "_end");

    boxes.clear();
    EXPECT_FALSE(rig.shows("hand_name")) << "the player has folded";
    // Returning false keeps the search going through the whole scene. The buttons are recognised
    // by their picture, and their titles become the names of the boxes.
    rig.scene()->find("//.*", [&](const engine::Node* node) {
        const auto* button = dynamic_cast<const engine::Button*>(node);
        if (button && button->image().ends_with("button_only_boundary.png"))
            add(button->title(), {button});
        return false;
    });
    // If the buttons got another picture, the search would find none, and the comparison below
    // would pass with hardly anything to compare.
    EXPECT_EQ(boxes.size(), 5U) << "four phrases and the like button";
    boxes.push_back(boxOfCards(me + 1));
    expectApart(boxes, rig.size());
}

// The winner's chips must cover neither their cards nor the board.
TEST(PokerLayout, WinningsDoNotCoverTheWinningCards) {
    for (const engine::Size screen : {engine::Size{1040, 608}, engine::Size{2400, 1080}}) {
        PokerRig rig(EGameId::POKER, {.screen = screen});
        // Each seat wins once, since the chips move to another place for every winner.
        for (int64_t id = me; id < me + 7; ++id) {
            rig.show(fullTable());
            rig.advance(3);
            PokerMoment end = fullTable();
            end.phase = PokerPhase::result;
            for (PokerMoment::Player& player : end.players) {
                player.bet = 0;
                player.won = player.id == id ? 7 * much : 0;
                player.chips += player.won;
            }
            rig.show(end);
            rig.advance(1);
            // The stack reads "$11.1B" until the winnings are added to it, so the boxes are
            // measured when the text changes. After 200 frames the loop gives up, so that a stack
            // that never changes can't hang the test.
            for (int frames = 0; frames < 200 && PokerRig::stackOf(id) == "$11.1B"; ++frames)
                engine::testing::step();
            const engine::Node* share = rig.node("pot_share");
            // The box is only as high as the amount, since the heap of chips may cover what is behind it.
            Box amount{"the amount won"};
            Box heap;
            share->find("//(plate|heap)", [&](const engine::Node* node) {
                (node->name() == "heap" ? heap : amount).add(node);
                return false;
            });
            // The heap only lends its left edge. The box thus begins where the chips begin but
            // keeps the height of the plate.
            amount.low.x = heap.low.x;
            std::vector<Box> boxes{amount};
            boxes.push_back(boxOfCards(id));
            boxes.push_back(boxOfCards(VADHandClass::boardId));
            SCOPED_TRACE(id - me);
            expectApart(boxes, rig.size());
            rig.advance(12);
        }
    }
}

// After a hand, neither the results, with all possible texts, nor the key that fills up with the player's new points
// may cover a name.
TEST(PokerLayout, ResultsDoNotCoverThePlayersNames) {
    for (const engine::Size screen : {engine::Size{1040, 608}, engine::Size{1280, 720}, engine::Size{2400, 1080}}) {
        SCOPED_TRACE(screen.width);
        PokerRig rig(EGameId::POKER, {.screen = screen});
        rig.server.send(TableRig::clients(7));
        PokerMoment moment = fullTable();
        rig.show(moment);
        rig.advance(6);
        moment.phase = PokerPhase::result;
        moment.board = "Ks Qd 9s 8d 3c";
        // Only the first two players have a pair, both of kings; the other five have none. The
        // search below can therefore find the result by a text that starts with "Pair".
        const char* cards[] = {"Kh 7c", "Kd Jc", "Ac 4s", "Jd 2s", "Tc 6s", "7s 5d", "6c 5s"};
        for (size_t i = 0; i < moment.players.size(); ++i) {
            PokerMoment::Player& player = moment.players[i];
            player.cards = cards[i];
            player.bet = 0;
            player.won = i < 2 ? much : 0;
            player.chips += player.won;
        }
        rig.show(moment);
        MetaGameSystemUIHelper::getInstance().showSingleKeyProgressAnimation(17, 25, 50, 2);
        rig.advance(1.5);

        std::vector<Box> boxes{boxOfPictures("key", rig.node("key_progress_panel"))};
        rig.scene()->find("//.*", [&](const engine::Node* node) {
            const std::string text = PlayerAtScreen::textOn(node);
            if (text.starts_with("Pair"))
                boxes.push_back(boxOfPictures("result", node->parent()->parent()));
            // The key's box is already in the list, so a second one means that the result has been
            // found and the search can stop.
            return !boxes.empty() && boxes.size() > 1;
        });
        ASSERT_EQ(boxes.size(), 2U);
        EXPECT_LE(boxes.back().high.y, rig.size().height);
        for (int64_t id = me; id < me + 7; ++id)
            PokerRig::cards().getProfilePicWithHandId(id)->find("//.*", [&](const engine::Node* node) {
                if (const auto* name = dynamic_cast<const engine::Label*>(node);
                    name && name->string() == PokerRig::table()->getClientList()->getNameForClientId(id))
                    boxes.push_back(boxOfPictures("name of " + std::to_string(id - me), name));
                return false;
            });
        // The key, the result and seven names. A name that isn't found, or is found twice, changes
        // the count.
        EXPECT_EQ(boxes.size(), 9U);
        for (const char* button : {"chat_button", "settings_button"})
            boxes.push_back(boxOfPictures(button, rig.node(button)));
        expectApart(boxes, rig.size());
    }
}

// No bet may cover the badge, whoever deals.
TEST(PokerLayout, BetsDoNotCoverTheDealerBadge) {
    PokerRig rig;
    PokerMoment moment = fullTable();
    // The dealer's seat is itself the loop variable, so each round shows the same table with the
    // badge at another seat. All seven bets are compared with it, not just the dealer's.
    for (moment.dealer = 0; moment.dealer < 7; ++moment.dealer) {
        rig.show(moment);
        rig.advance(3);
        const Box badge = boxOfPictures("badge", rig.node("dealer_badge"));
        for (int64_t id = me; id < me + 7; ++id)
            EXPECT_FALSE(badge.overlaps(boxOfPictures("", PokerRig::cards().getBetLabelFromMap(id, 0))))
                << moment.dealer << " under the bet of " << id - me;
    }
}

TEST(PokerLayout, CardsTouchNoChips) {
    PokerRig rig;
    PokerMoment moment = fullTable();
    // All stacks are equal, so that one text, "$46,800", finds the chips of every player.
    for (PokerMoment::Player& player : moment.players)
        player.chips = 46'800;
    rig.show(moment);
    rig.advance(6);
    expectCardsTouchNoChips(rig, "$46,800");
}

TEST(PokerLayout, LongAmountsInHindiAreReadable) {
    PokerRig rig(EGameId::POKER, {.language = ELanguage::HINDI});
    AppConfig::Ins().app_id = Editions::teenPatti;
    // Amounts are now written in crores, which are 10,000,000 each: the stacks of 6,926,000,000
    // become 692.6 and the pot of 6,172,000,000 becomes 617.2. Both texts begin with a space,
    // which the comparisons include.
    AppConfig::Ins().numericSystem = ENumericSystem::INDIAN;
    PokerMoment moment = fullTable();
    moment.pot = 6'172'000'000;
    for (PokerMoment::Player& player : moment.players)
        player.chips = 6'926'000'000;
    rig.show(moment);
    rig.advance(6);
    expectCardsTouchNoChips(rig, " 692.6 करोड़");
    const engine::Node* pot = rig.node("chip_amount_value_text");
    EXPECT_EQ(PlayerAtScreen::textOn(pot), " 617.2 करोड़");
    EXPECT_FALSE(boxOfPictures("heap", rig.node("heap")).overlaps(boxOfPictures("pot", pot)));
}

// Players need everything above and next to their picture for their decision, and a line can have four rows.
TEST(PokerLayout, OwnChatLinesCoverNothingNeeded) {
    for (const engine::Size screen : {engine::Size{1040, 608}, engine::Size{2400, 1080}}) {
        PokerRig rig(EGameId::POKER, {.screen = screen});
        rig.show(fullTable());
        rig.advance(6);
        std::vector<Box> needed{boxOfCards(VADHandClass::boardId), boxOfCards(me)};
        for (int64_t id = me; id < me + 7; ++id)
            needed.push_back(
                boxOfPictures("bet of " + std::to_string(id - me), PokerRig::cards().getBetLabelFromMap(id, 0)));
        // The stacks are found by their text, which is 9 * much in short form. All seven read the
        // same, so their position tells them apart in a failure.
        rig.scene()->find("//.*", [&](const engine::Node* node) {
            if (PlayerAtScreen::textOn(node) == "$11.1B")
                needed.push_back(boxOfPictures("chips at " + std::to_string(node->toWorld({}).x), node));
            return false;
        });
        PokerRig::cards().onChatMessageFromServer("I knew that it was coming, and I still paid for it.", me);
        rig.advance(1);
        // The line has just been added, so it's the last child. Anything else added after it would
        // be measured in its place.
        const Box line = boxOfPictures("line", PokerRig::cards().children().back());
        // Two groups of cards, seven bets and seven stacks.
        EXPECT_EQ(needed.size(), 16U);
        for (const Box& box : needed)
            EXPECT_FALSE(line.overlaps(box)) << box.name;
    }
}

TEST(PokerLayout, GiftsStayOnTheScreenUntilTheirPlayerLeaves) {
    PokerRig rig(EGameId::POKER, {.screen = {1024, 768}});
    PokerMoment moment = fullTable();
    rig.show(moment);
    const auto gift = InGameGift::getGift(3);
    // The gift comes from the player, and with -1 as the receiver it appears at all seven seats,
    // the player's own included, as the count below shows.
    PokerRig::cards().onInGameGiftFromServer(gift, me, -1);
    rig.advance(1.5);
    const auto countGifts = [&] {
        int gifts = 0;
        for (const auto& child : PokerRig::cards().children()) {
            const auto* picture = dynamic_cast<const engine::Sprite*>(child.get());
            if (!picture || picture->image() != gift->getImagePath())
                continue;
            ++gifts;
            EXPECT_GE(picture->boundingBox().x, 0);
            EXPECT_LE(picture->boundingBox().right(), rig.size().width);
        }
        return gifts;
    };
    EXPECT_EQ(countGifts(), 7);
    // The last player leaves. Their gift must go with them, while the other six stay.
    moment.players.pop_back();
    rig.show(moment);
    rig.advance(0.5);
    EXPECT_EQ(countGifts(), 6);
}

TEST(PokerLayout, NothingOverlaps) {
    checkLayout({1040, 608}, "poker_full");
}

TEST(PokerLayout, NothingOverlapsOnAWidePhone) {
    checkLayout({2400, 1080}, "poker_full_wide");
}

} // namespace
