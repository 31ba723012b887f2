/*
 * Fills a table with the longest names and amounts and expects the boxes around its cards,
 * buttons, pot and bets to stay apart. checkLayout() does so for one screen size: it settles in
 * during another player's turn, gives the turn to the player and measures, then turns the same
 * moment into the end of a round and measures again. The card boxes come from the table's current
 * state, so the state has to be shown before they are collected. One more test compares cards with
 * chip amounts written in lakh.
 */
#include "Classes/server/ClientInfo.h"
#include "app_core/settings/Editions.h"
#include "app_core/ui_core/CardSprite.h"
#include "app_core/ui_core/ZvLabelWithBackground.h"
#include "engine/drawing/SliceSprite.h"
#include "engine/widgets/Button.h"
#include "tests/table_games/Boxes.h"
#include "tests/table_games/teen_patti/TeenPattiRig.h"

namespace {

constexpr int64_t me = TeenPattiRig::me;
// Shortened, this is the "1.2B" that the bet labels get below. Multiples such as 9 * much don't
// fit into 32 bits.
constexpr int64_t much = 1'234'567'890;

// The fullest table: five players with long names and a lot of chips, and it's the player's turn, with few chips left.
TeenPattiMoment fullTable() {
    // Those who have seen their cards pay twice the stake, so half of this amount makes a chaal
    // cost 1,234,567,890.
    TeenPattiMoment moment{.turn = me + 4, .stake = much / 2, .pot = 7 * much};
    // No card is in two hands, because cardsOf() recognizes a player's cards by their ids alone.
    const char* cards[] = {"As Kd 2h", "2s 3s 4h", "5s 6s 7h", "8s 9s Th", "Js Qs Kh"};
    for (int i = 0; i < 5; ++i)
        moment.players.push_back({.id = me + i,
                                  .chips = 9 * much,
                                  .seen = true,
                                  .action = i ? TeenPattiMoment::ActionType::CHAAL : TeenPattiMoment::ActionType::NONE,
                                  .bet = much,
                                  .cards = cards[i]});
    return moment;
}

void checkLayout(engine::Size screen, const std::string& picture) {
    TeenPattiRig rig({.screen = screen, .draws = true});
    VADClientListClass clients = TableRig::clients(5);
    for (const auto& client : clients.getClients())
        client->name = "Maximiliane von der Heide";
    rig.server.send(clients);
    TeenPattiMoment moment = fullTable();
    rig.settleIn(moment);
    // The turn changes only after settling in, so the buttons appear on a table that is already
    // complete.
    moment.turn = me;
    rig.show(moment);
    rig.advance(6);
    rig.savePicture(picture);
    expectLegibleNames();

    const auto cardsOf = [&rig](int64_t id) {
        Box box{"cards " + std::to_string(id - me)};
        const auto hand = TeenPattiRig::table()->currentGameState->getHandById(id);
        // The callback returns false even for a match, so the search goes on and the box grows
        // around all cards of the hand.
        rig.scene()->find("//.*", [&](const engine::Node* node) {
            const auto* card = dynamic_cast<const CardSprite*>(node);
            if (card && hand->getIndexOfCard(card->getCardId()) >= 0)
                box.add(card);
            return false;
        });
        return box;
    };
    std::vector<Box> boxes;
    const auto add = [&boxes](const std::string& name, const engine::Node* node) {
        boxes.push_back({name});
        boxes.back().add(node);
    };
    for (const char* name : {"button_pack", "button_chaal", "button_plus", "button_minus", "button_sideshow"})
        add(name, rig.node(name));
    // The parent is measured instead of the text, so that what surrounds the amount needs space,
    // too.
    add("pot", rig.node("chip_amount_value_text")->parent());
    for (int64_t id = me; id < me + 5; ++id) {
        // The label of the player's bet needs space, too. It's visible until the bet goes into the pot.
        ZvLabelWithBackground* bet = TeenPattiRig::cards().getBetLabelFromMap(id, 0);
        // The text is set by hand, so the box is wide enough for a billion whatever the label
        // shows at this moment.
        bet->setString("1.2B");
        add("bet " + std::to_string(id - me), bet->getBackground());
        boxes.push_back(cardsOf(id));
    }
    expectApart(boxes, rig.size());
    expectGiftsCoverNothing(rig);

    // After the round, phrases to tap are shown next to the cards, which must stay visible, since they may have won.
    moment.phase = TeenPattiPhase::result;
    // Zero is a result, too: state() adds a score hand for everyone whose won isn't negative. The
    // player gets -1 again below, since they have packed.
    for (auto& player : moment.players)
        player.won = player.bet = 0;
    moment.players[0].won = -1;
    moment.players[0].action = TeenPattiMoment::ActionType::PACK;
    moment.players[1].won = much;
    rig.show(moment);
    rig.advance(5);
    rig.savePicture(picture + "_end");
    // These have the table indexes 4, 3 and 0: the player and the neighbours on both sides.
    boxes = {cardsOf(me), cardsOf(me + 1), cardsOf(me + 4)};
    for (const auto& child : TeenPattiRig::hud().children())
        if (const auto* button = dynamic_cast<const engine::Button*>(child.get()))
            add(button->title(), button);
    // Three boxes of cards and five buttons. Without this check, the test would also pass if no
    // phrases appeared.
    EXPECT_EQ(boxes.size(), 8U) << "four phrases and the like button";
    expectApart(boxes, rig.size());
}

TEST(TeenPattiLayout, CardsTouchNoChipsInLakh) {
    TeenPattiRig rig;
    AppConfig::Ins().app_id = Editions::teenPatti;
    AppConfig::Ins().numericSystem = ENumericSystem::INDIAN;
    TeenPattiMoment moment = fullTable();
    // A lakh is 100,000, so this is shown as 2.7 Lakh.
    for (auto& player : moment.players)
        player.chips = 270'000;
    rig.settleIn(moment);
    rig.advance(6);
    expectCardsTouchNoChips(rig, " 2.7 Lakh");
}

TEST(TeenPattiLayout, NothingOverlaps) {
    checkLayout({1040, 608}, "teen_patti_full");
}

TEST(TeenPattiLayout, NothingOverlapsOnAWidePhone) {
    // The width is about 2.2 times the height here, compared to 1.7 times in the test above.
    checkLayout({2400, 1080}, "teen_patti_full_wide");
}

} // namespace
