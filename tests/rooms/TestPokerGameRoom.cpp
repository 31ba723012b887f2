/*
 * Plays poker in rooms without a network or real waiting, and checks where the chips go, which
 * phases a hand passes and which requests are refused. PokerTable seats players with given stacks.
 * A test then calls deal() with a fixed deck and play() with a line of actions, in this order, and
 * reads stacks() and state(). The rig moves the clock, through frame(), advance() or runTo(), so
 * time limits can be tested closely. Some tests write the game state directly to reach a rare
 * situation, and the last ones let bots play many hands.
 */
#include "Classes/cards/TableTime.h"
#include "Classes/rooms/PokerBot.h"
#include "Classes/rooms/RCGamePlayRecord.h"
#include "Classes/server/EncryptedSocket.h"
#include "Classes/server/RoomStats.h"
#include "tests/rooms/PokerTable.h"

#include <gtest/gtest.h>

using ActionType = VadBetActionClass::ActionType;
using StatusText = VADHandClass::StatusText;

// The deck lists two cards for each player in seat order, then the board. The actions are c for
// call, k for check, f for fold, a for all-in and r with an amount. With three players, the first
// one begins and the others post 50 and 100, so two folds leave 1000, 950 and 1050.
TEST(PokerGameRoom, PlaysWholeHandsAndPaysThePots) {
    struct {
        const char* what;
        std::vector<int64_t> stacks;
        const char* cards;
        // The number after r counts the chips added now, not the whole bet: after the small blind
        // of 50, r550 makes a bet of 600. The short stack then wins 3 * 300 = 900. The second best
        // hand wins the side pot of 2 * 300 = 600 and has 1000 again, with the 400 it kept.
        const char* actions;
        std::vector<int64_t> result;
        // An empty list means that the phases aren't compared. If everybody checks, 2030 comes
        // four times, once for each betting round. If everybody folds, it leads straight to 2050.
        std::vector<int32_t> phases;
    } const cases[] = {
        {"everybody checks to the end",
         {1000, 1000, 1000},
         "Ah Ad Kh Kd Qh Qd 2c 7d 9s Jc 4h",
         "c c k k k k k k k k k k",
         {1200, 900, 900},
         {2020, 2030, 2033, 2035, 2020, 2030, 2033, 2035, 2020, 2030, 2033, 2035, 2020, 2030, 2040, 2050}},
        {"everybody folds",
         {1000, 1000, 1000},
         "Ah Ad Kh Kd Qh Qd 2c 7d 9s Jc 4h",
         "f f",
         {1000, 950, 1050},
         {2020, 2030, 2050}},
        {"a short all-in wins the main pot, the second best hand the side pot",
         {300, 1000, 1000},
         "Ah Ad Kh Kd Qh Qd 2c 7d 9s Jc 4h",
         "a r550 c k k k k k k",
         {900, 1000, 400},
         {}},
        {"all in before the flop: the board is dealt out",
         {700, 500, 2000},
         "Ah Ad Kh Kd Qh Qd 2c 7d 9s Jc 4h",
         "a a c",
         {1900, 0, 1300},
         {2020, 2030, 2037, 2040, 2050}},
        {"the board plays: the pot is shared",
         {1000, 1000},
         "2h 3d 2d 3h Ac Kc Qc Jc Tc",
         "r250 c k k k k k k",
         {1000, 1000},
         {}},
        {"one player all in: the other one must still call",
         {1000, 400},
         "Ah Ad Kh Kd 2c 7d 9s Jc 4h",
         "c a c",
         {1400, 0},
         {2020, 2030, 2037, 2040, 2050}},
        {"an all-in below the bet does not lower it",
         {1000, 1000, 150},
         "Ah Ad Kh Kd Qh Qd 2c 7d 9s Jc 4h",
         "r300 c a k k k k k k",
         {1450, 700, 0},
         {}},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.what);
        PokerTable table(c.stacks);
        table.deal(c.cards);
        table.play(c.actions);
        EXPECT_EQ(table.stacks(), c.result);
        if (!c.phases.empty()) {
            EXPECT_EQ(table.phases, c.phases);
        }
        for (size_t i = 0; i < c.stacks.size(); ++i)
            EXPECT_EQ(table.players[i]->money, c.result[i]) << "the client's record must have the same chips";
        // Chips left in the pot would be carried into the next hand, so the payout has to empty
        // it.
        EXPECT_EQ(table.state().getHandById(VADHandClass::potId)->balance, 0);
    }
}

TEST(PokerGameRoom, ResultsShowEachWinnersChipsAndCards) {
    PokerTable table({300, 1000, 1000}, "store_game_records=true\n");
    table.deal("Ah Ad Kh Kd Qh Qd 2c 7d 9s Jc 4h");
    table.play("a r550 c k k k k k k");
    const auto winner = table.state().getscoreHand(table.players[0]->sid);
    EXPECT_EQ(winner->balance, 900);
    EXPECT_EQ(winner->statusText, StatusText::Pair);
    EXPECT_EQ(winner->getNumCards(0), 5);
    // The balance of a score hand is what the player won, not their stack. This one won the side
    // pot of 600, while their stack is 1000.
    EXPECT_EQ(table.state().getscoreHand(table.players[1]->sid)->balance, 600);
    // The pause grows with the number of winners, 3000 ms for each: 8000 ms for the winners of the
    // main pot and the side pot.
    EXPECT_EQ(table.room->waitTime, 2000 + 2 * 3000);
    // If three players share the pot, there is time to announce each of them, too.
    PokerTable split({1000, 1000, 1000, 1000});
    // With four players, the one after the big blind begins, so it's the fourth player who folds.
    // The board is a royal flush, so the other three tie and the pause is 2000 + 3 * 3000 = 11000
    // ms.
    split.deal("2h 3d 2d 3h 2s 3s 2c 3c Ac Kc Qc Jc Tc");
    split.play("f c c k k k k k k k k k k");
    EXPECT_EQ(split.room->waitTime, 2000 + 3 * 3000);
    // This player lost both pots. Their cards are shown nevertheless, because they stayed in until
    // the showdown.
    for (const auto& card : table.hand(2).cardSets[0])
        EXPECT_TRUE(card->faceUpPublic);
    EXPECT_EQ(table.room->getGamePlayRecord()->getWininfovector()->size(), 2u);
    EXPECT_EQ(table.room->getGamePlayRecord()->getTablecards()->size(), 5u);

    // The next hand starts a new record, with a full deck and the next dealer.
    table.rig.runTo(*table.room, PokerPhase::betting);
    const auto record = table.room->getGamePlayRecord();
    EXPECT_TRUE(record->getWininfovector()->empty());
    EXPECT_EQ(record->getPlayerInfoForID(table.players[1]->sid)->getCards()->size(), 2u);
    EXPECT_EQ(table.state().dealerTableIndex, table.hand(1).tableIndex);
    // The six missing cards are the hole cards of three players. No board card has left the deck
    // yet.
    EXPECT_EQ(table.state().getHandById(VADHandClass::deckId)->getNumCards(0), 52 - 6);
    // The sum holds whether or not this player has posted a blind in the new hand.
    EXPECT_EQ(table.hand(1).totalBet + table.hand(1).balance, 1000);
}

// Checks who gets how much of a pot, without playing the hand before it. `maxWinAmounts` limits what each player can
// win, and `settings` can enable a rake.
TEST(PokerGameRoom, SplitsThePotAndTakesTheRake) {
    // Both players use the five cards on the board, so they tie, and the limits and bets decide
    // who gets what.
    const char* equal = "2h 3d 2d 3h Ac Kc Qc Jc Tc";
    const char* firstIsBetter = "Ah Ad Kh Kd 2c 7d 9s Jc 4h";
    struct {
        const char* cards;
        // A player shares in the pot up to this limit. With 101 and 301, the first 101 chips are
        // split into 50 and 51, and the second player also takes the other 200, which makes 251.
        // Swapping the limits swaps the result, so the odd chip doesn't depend on the seat.
        std::vector<int64_t> maxWinAmounts;
        int64_t pot;
        const char* settings;
        // The rake comes off each share, and fractions are dropped: half of 2002 is 1001, less 5
        // per cent is 950.95, paid as 950. Of 270 chips, 200 can be claimed, so each player gets
        // 100 less 10 per cent, and the remaining 70 go out in full. A negative pot pays nobody
        // but is still reset to 0.
        std::vector<int64_t> result;
        std::vector<int64_t> bets = {100, 100};
    } const cases[] = {
        {equal, {101, 301}, 301, "", {50, 251}},
        {equal, {301, 101}, 301, "", {251, 50}},
        {equal, {2002, 2002}, 2002, "rake_enabled=true\nrake_percent_vector=0,0,0,0,5\n", {950, 950}},
        // Chips that nobody can claim go to the best hand, without a rake.
        {equal, {200, 200}, 270, "rake_enabled=true\nrake_percent_vector=0,0,0,0,10\n", {90, 90 + 70}},
        {firstIsBetter, {200, 200}, 270, "rake_enabled=true\nrake_percent_vector=0,0,0,0,10\n", {180 + 70, 0}},
        // Somebody bet more than these two and left. The rest of the pot goes to the one who put in most.
        {firstIsBetter, {300, 500}, 600, "", {300, 300}, {100, 200}},
        {equal, {0, 0}, -70, "", {0, 0}},
    };
    for (const auto& c : cases) {
        PokerTable table({1000, 1000}, c.settings);
        table.deal(c.cards);
        table.state().add5CardsToTable();
        table.state().getHandById(VADHandClass::potId)->balance = c.pot;
        for (size_t i = 0; i < 2; ++i) {
            // With empty stacks, the result is the payout alone.
            table.hand(i).balance = 0;
            table.hand(i).totalBet = c.bets[i];
            table.hand(i).maxWinAmount = c.maxWinAmounts[i];
        }
        // Setting the phase by hand skips the betting, which would overwrite the limits and bets
        // from above. The single frame of 2100 ms is long enough for the room to pay out.
        table.state().phase = PokerPhase::showdown;
        table.rig.frame(*table.room, 2100);
        EXPECT_EQ(table.stacks(), c.result) << c.pot;
        EXPECT_EQ(table.state().getHandById(VADHandClass::potId)->balance, 0);
    }
}

TEST(PokerGameRoom, PerformsActionsChosenInAdvance) {
    struct {
        // The rows show what the codes do: 2 checks but lapses after a raise, 11 checks or else
        // folds, 12 calls any bet and 5 goes all in. The room accepts 7 as well but does nothing
        // with it, so the player still has to act.
        int32_t code;
        // The bet of the player who acts before the big blind. With 100, the big blind has nothing to call.
        int64_t raise;
        // The big blind's bet afterwards, or -1 if they still have to act.
        int64_t bet;
        ActionType state;
    } const cases[] = {
        {1, 100, 100, ActionType::FOLD},  {2, 100, 100, ActionType::CHECK},  {2, 300, -1, ActionType::NONE},
        {3, 100, 100, ActionType::CHECK}, {12, 300, 300, ActionType::CALL},  {12, 900, 600, ActionType::ALLIN},
        {5, 300, 600, ActionType::ALLIN}, {11, 100, 100, ActionType::CHECK}, {11, 300, 100, ActionType::FOLD},
        {7, 100, -1, ActionType::NONE},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(std::to_string(c.code) + " after " + std::to_string(c.raise));
        // The big blind has 500 left after posting 100.
        PokerTable table({2000, 2000, 600});
        table.deal("Ah Ad Kh Kd Qh Qd 2c 7d 9s Jc 4h");
        auto& room = *table.room;
        const int64_t sid = table.players[2]->sid;
        // The last numbers are the count of board cards and the bet that the player saw when
        // choosing. A choice made for another situation must be refused, or it could cost chips
        // the player never agreed to.
        EXPECT_FALSE(room.onForwardBetActionFromClient(sid, c.code, 3, 100, true)) << "the player saw another board";
        EXPECT_FALSE(room.onForwardBetActionFromClient(sid, c.code, 0, 50, true)) << "the player saw another bet";
        EXPECT_TRUE(room.onForwardBetActionFromClient(sid, c.code, 0, 100, true));
        EXPECT_TRUE(table.apply(c.raise, c.raise > 100 ? ActionType::RAISE : ActionType::CALL));
        EXPECT_TRUE(table.act("c"));
        // Nobody acts for the big blind here. The stored choice has to be carried out by the room
        // itself, within this frame.
        table.rig.frame(room, 600);
        // A choice that no longer fits must leave the turn with the player instead of folding or
        // calling for them.
        if (c.bet == -1) {
            EXPECT_EQ(table.turn(), 2u);
            EXPECT_EQ(table.state().phase, PokerPhase::betting);
            continue;
        }
        EXPECT_EQ(table.hand(2).betAmounts[0], c.bet);
        EXPECT_EQ(table.hand(2).betStates[0], c.state);
    }
}

TEST(PokerGameRoom, ShowsAllInAfterARaiseCallOrBlindWithTheLastChips) {
    // The third player's 100 chips all go into the big blind. After the raise to 900, the first
    // player's 300 and the second player's remaining 550 are too few to match it, so a raise and a
    // call turn into all-ins as well.
    PokerTable table({300, 600, 100, 2000, 2000});
    table.deal("Ah Ad Kh Kd Qh Qd Jh Jd Th Td 2c 7d 9s 8c 4h");
    // The player left of the blinds begins.
    table.play("r900 c r300 c");
    const auto shown = [&] {
        std::vector<ActionType> actions;
        for (size_t i = 0; i < table.players.size(); ++i)
            actions.push_back(table.hand(i).betStates[0]);
        return actions;
    };
    using enum VadBetActionClass::ActionType;
    // The last two players have chips left, and their state is back to NONE for the new street.
    // The others can't act any more, so their state must survive the change.
    EXPECT_EQ(shown(), (std::vector{ALLIN, ALLIN, ALLIN, NONE, NONE})) << "still all-in after the flop";
}

// An unresponsive phone doesn't deduct the player's bets from the wallet. If "call any" still worked, the player could
// lose chips to a friend and keep them, too.
TEST(PokerGameRoom, UnresponsivePlayersCannotCallInAdvance) {
    struct {
        const char* settings;
        // Folding costs nothing, so code 1 works without a ping. Calling and going all in need a
        // sign that the phone still answers.
        int32_t code;
        // Milliseconds from the beginning of the player's turn to the next ping, or -1 for none.
        int pingAfter;
        ActionType state;
        // Older apps never send pings.
        bool isOldApp = false;
    } const cases[] = {
        {"", 12, -1, ActionType::CALL},
        {"ping_enabled=1\n", 12, -1, ActionType::CALL, true},
        {"ping_enabled=1\n", 12, -1, ActionType::NONE},
        {"ping_enabled=1\n", 12, 300, ActionType::CALL},
        {"ping_enabled=1\n", 12, 1050, ActionType::CALL},
        // The ping comes too late: by then the player may have seen their buttons for a while.
        {"ping_enabled=1\n", 12, 3000, ActionType::NONE},
        {"ping_enabled=1\n", 5, -1, ActionType::NONE},
        {"ping_enabled=1\n", 1, -1, ActionType::FOLD},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(std::to_string(c.code) + " with a ping after " + std::to_string(c.pingAfter) + ", " + c.settings);
        PokerTable table({2000, 2000, 2000}, c.settings);
        table.deal("Ah Ad Kh Kd Qh Qd 2c 7d 9s Jc 4h");
        const auto chooser = table.players[2];
        // The time of the last ping is kept in the socket, so this player needs one, though
        // nothing is sent through it.
        chooser->socket = std::make_shared<EncryptedSocket>();
        chooser->socket->isConnected = true;
        EXPECT_TRUE(table.room->onForwardBetActionFromClient(chooser->sid, c.code, 0, 100, true));
        EXPECT_TRUE(table.act("f"));
        // The last ping arrives right before the bet that the player would have to call.
        if (!c.isOldApp)
            chooser->socket->lastPingTime = tableMillis();
        // The clock moves on so that the last ping is clearly older than the raise. At the same
        // time, it could pass for an answer to it.
        table.rig.advance(10);
        EXPECT_TRUE(table.act("r800"));
        for (int milliseconds = 0; milliseconds < 5000; milliseconds += 50) {
            // The loop goes in steps of 50, so pingAfter has to be a multiple of 50. Otherwise the
            // ping would never be sent.
            if (milliseconds == c.pingAfter)
                chooser->socket->lastPingTime = tableMillis();
            // Frames stop when the betting is over, because later phases could change the state
            // that is checked below.
            if (table.state().phase == PokerPhase::betting)
                table.rig.frame(*table.room);
        }
        EXPECT_EQ(table.hand(2).betStates[0], c.state);
        // The first player has folded, so an action of the big blind closes the betting round, and
        // a missing one leaves it open.
        EXPECT_EQ(table.state().phase == PokerPhase::betting, c.state == ActionType::NONE);
    }
}

// The action determines how many chips it costs. The amount that the player's app sends counts only for a raise.
TEST(PokerGameRoom, EachActionCostsTheRightChips) {
    const struct {
        ActionType action;
        // A raise of 5000 is cut to the stack of 1000, and a negative one is refused. A fold or
        // check with 500 costs nothing, and a call costs 100 whatever is sent. Blinds and actions
        // of other games are refused when a player sends them.
        int64_t amount;
        // The player's bet afterwards, or -1 if the action is refused.
        int64_t bet;
    } cases[] = {
        {ActionType::FOLD, 500, 0},        {ActionType::CHECK, 500, 0},
        {ActionType::CALL, 500, 100},      {ActionType::CALL, 0, 100},
        {ActionType::RAISE, 500, 500},     {ActionType::RAISE, 5'000, 1'000},
        {ActionType::ALLIN, 1'000, 1'000}, {ActionType::RAISE, -1, -1},
        {ActionType::NONE, 10, -1},        {ActionType::BLINED_BET_BIG, 200, -1},
        {ActionType{7}, 200, -1},          {ActionType::CHAAL, 200, -1},
    };
    for (const auto& [action, amount, bet] : cases) {
        SCOPED_TRACE(std::to_string(static_cast<int>(action)) + " with " + std::to_string(amount));
        // The first of three players posts no blind, so their bet starts at 0 and their balance at
        // 1000.
        PokerTable table({1000, 1000, 1000});
        table.deal("Ah Ad Kh Kd Qh Qd 2c 7d 9s Jc 4h");
        EXPECT_EQ(table.apply(amount, action), bet >= 0);
        // The -1 of a refused action becomes 0 here: a refusal must leave both the bet and the
        // balance untouched.
        EXPECT_EQ(table.hand(0).betAmounts[0], std::max<int64_t>(bet, 0));
        EXPECT_EQ(table.hand(0).balance, 1000 - std::max<int64_t>(bet, 0));
    }
}

// Players with stacks of 300, 400, 500 and 1000 are all in. One who leaves while the board is being dealt loses the
// chips that others have matched. One who leaves after that takes their winnings with them, and the others get the same
// as if that player had stayed.
TEST(PokerGameRoom, AllInPlayersCanLeaveWhileTheBoardIsDealt) {
    // These phases cover the time from the last bet to the payout. The comparison with
    // boardComplete below relies on their numbers rising in the order of play.
    for (const int32_t phase : {PokerPhase::collecting, PokerPhase::runOut, PokerPhase::boardComplete,
                                PokerPhase::showdown, PokerPhase::result}) {
        for (size_t leaver = 0; leaver < 4; ++leaver) {
            SCOPED_TRACE("player " + std::to_string(leaver) + " in phase " + std::to_string(phase));
            // The smallest stack has the best hand, the largest the worst.
            PokerTable table({300, 400, 500, 1000});
            table.deal("Ah Ad Kh Kd Qh Qd Th Td 2c 7d 9s Jc 4h");
            for (int i = 0; i < 4; ++i)
                EXPECT_TRUE(table.act("a"));
            table.runUntil([&] { return table.state().phase == phase; });
            const auto gone = table.players[leaver];
            table.room->removeUserFromRoom(gone->sid);
            // The money is read after the removal, so that it includes the chips the room gives
            // back to a player who leaves.
            const int64_t taken = gone->money;
            // stacks() must cover the remaining players only. From here on, the indices after the
            // leaver have moved down by one.
            table.players.erase(table.players.begin() + static_cast<std::ptrdiff_t>(leaver));
            if (phase != PokerPhase::result)
                table.runUntil([&] { return table.state().phase == PokerPhase::result; });

            int64_t left = 0;
            for (const int64_t chips : table.stacks())
                left += chips;
            // No chips may appear or vanish: 300 + 400 + 500 + 1000 = 2200.
            EXPECT_EQ(left + taken, 2200);
            // The smallest stack can win 300 from each of the four players. That includes the one
            // who left, whose matched chips stay in the pot.
            if (leaver != 0) {
                EXPECT_EQ(table.stacks()[0], 1200) << "the smallest stack must win what it could match";
            }
            // The player has 1000 chips, of which others could match only 500.
            if (leaver == 3) {
                EXPECT_EQ(taken, 500);
            }
            if (phase >= PokerPhase::boardComplete) {
                // The main pot is 4 * 300 = 1200, the side pots are 3 * 100 = 300 and 2 * 100 =
                // 200, and the 500 that nobody could match go back to the largest stack.
                std::vector<int64_t> won{1200, 300, 200, 500};
                EXPECT_EQ(taken, won[leaver]);
                won.erase(won.begin() + static_cast<std::ptrdiff_t>(leaver));
                EXPECT_EQ(table.stacks(), won);
            }
        }
    }
}

TEST(PokerGameRoom, FoldsPlayersWhoseTimeIsUp) {
    PokerTable table({1000, 1000, 1000});
    table.deal("Ah Ad Kh Kd Qh Qd 2c 7d 9s Jc 4h");
    // The two frames add up to 14.9 and 15.1 seconds, so they enclose the time limit of 15
    // seconds.
    table.rig.frame(*table.room, 14900);
    EXPECT_EQ(table.turn(), 0u);
    table.rig.frame(*table.room, 200);
    EXPECT_EQ(table.turn(), 1u);
    EXPECT_EQ(table.hand(0).betStates[0], ActionType::FOLD);
    EXPECT_EQ(table.hand(0).timeoutCount, 1);
    // It's the second player's turn now, so a call from the third one has to be refused.
    EXPECT_FALSE(table.room->onBetActionFromClient(table.players[2]->sid, 0, 100, ActionType::CALL));
}

TEST(PokerGameRoom, BettingTooLittleDoesNotExtendTheTurn) {
    PokerTable table({1000, 1000, 1000});
    table.deal("Ah Ad Kh Kd Qh Qd 2c 7d 9s Jc 4h");
    EXPECT_TRUE(table.act("r300"));
    // The player raises by too little, which would lower the bet for all, and then checks again and again.
    for (int milliseconds = 0; milliseconds < 15300; milliseconds += 300) {
        EXPECT_EQ(table.turn(), 1u);
        // The room accepts these actions but keeps the turn where it is, since the player's bet of
        // 50 + 10 is still below 300.
        EXPECT_TRUE(table.apply(milliseconds == 0 ? 10 : 0, milliseconds == 0 ? ActionType::RAISE : ActionType::CHECK));
        EXPECT_EQ(table.state().currentBet, 300);
        table.rig.frame(*table.room, 300);
    }
    EXPECT_EQ(table.hand(1).betStates[0], ActionType::FOLD);
    table.play("c");
    EXPECT_EQ(table.hand(0).betAmounts[0], 0) << "the player who raised must not be asked again";
    // The pot holds 300 from the raiser, 300 from the caller and the 60 of the player who was
    // folded: a small blind of 50 and the 10 added later.
    EXPECT_EQ(table.state().getHandById(VADHandClass::potId)->balance, 660);
}

TEST(PokerGameRoom, BetsOfPlayersWhoLeaveStayInThePot) {
    // The room is told first, because the sid comes from the entry that is erased next. After
    // that, the indices and stacks() refer to the remaining players.
    const auto leave = [](PokerTable& table, size_t player) {
        table.room->removeUserFromRoom(table.players[player]->sid);
        table.players.erase(table.players.begin() + static_cast<std::ptrdiff_t>(player));
    };
    const char* cards = "Ah Ad Kh Kd Qh Qd 2c 7d 9s Jc 4h";
    {
        SCOPED_TRACE("the bet of a player who left is won by a player who matched it");
        PokerTable table({1000, 1000, 1000});
        table.deal(cards);
        EXPECT_TRUE(table.act("r300"));
        EXPECT_TRUE(table.act("c"));
        leave(table, 0);
        table.play("f");
        // The caller gets their own 300 back and wins 300 from the player who left and the big
        // blind of 100.
        EXPECT_EQ(table.stacks(), (std::vector<int64_t>{1000 + 300 + 100, 900}));
    }
    {
        SCOPED_TRACE("a raise that nobody matched goes to the best hand left");
        PokerTable table({1000, 1000, 1000});
        table.deal(cards);
        EXPECT_TRUE(table.act("r800"));
        leave(table, 0);
        table.play("c c k k k k k k");
        // The bet of 800 still has to be matched after the raiser has left. The kings then win 800
        // from the raiser and 800 from the queens.
        EXPECT_EQ(table.stacks(), (std::vector<int64_t>{1000 + 800 + 800, 200}));
    }
    {
        SCOPED_TRACE("the only player who hasn't acted leaves");
        PokerTable table({1000, 1000, 1000});
        table.deal(cards);
        EXPECT_TRUE(table.act("c"));
        EXPECT_TRUE(table.act("c"));
        leave(table, 2);
        // No frame runs in between: the removal itself has to close the betting round, since
        // nobody is left who could do it by acting.
        EXPECT_EQ(table.state().phase, PokerPhase::collecting);
    }
    {
        SCOPED_TRACE("a player leaves out of turn: the last one wins at once");
        PokerTable table({1000, 1000});
        table.deal("Ah Ad Kh Kd 2c 7d 9s Jc 4h");
        leave(table, 1);
        table.play("");
        EXPECT_EQ(table.stacks(), std::vector<int64_t>{1100});
        // A player who is alone waits without paying blinds.
        table.rig.frame(*table.room, 9000);
        // The stack is checked after every frame, as a blind that is taken and later returned
        // would not show at the end.
        for (int i = 0; i < 500; ++i) {
            table.rig.frame(*table.room);
            EXPECT_EQ(table.stacks(), std::vector<int64_t>{1100});
        }
        EXPECT_EQ(table.state().phase, PokerPhase::betweenHands);
        EXPECT_EQ(table.room->roundCounter, 0);
    }
    {
        SCOPED_TRACE("everybody leaves: the first one's bet is kept for the next hand");
        PokerTable table({1000, 1000});
        table.deal("Ah Ad Kh Kd 2c 7d 9s Jc 4h");
        leave(table, 1);
        leave(table, 0);
        table.rig.runTo(*table.room, PokerPhase::betweenHands);
        // The pot holds the big blind of the player who left first. The small blind of 50 of the
        // last one isn't in it.
        EXPECT_EQ(table.state().getHandById(VADHandClass::potId)->balance, 100);
    }
}

TEST(PokerGameRoom, ChecksBuyInsAndTheirLimits) {
    // The limits belong to the level that the amount reaches. 49,999 is still in the lowest one,
    // and 50,000 opens a range up to ten times as much. 3,000,000 falls into the level from
    // 2,500,000, whose upper limit is five times the lower one.
    for (const auto& [buyIn, range] : std::initializer_list<std::pair<int64_t, std::pair<int64_t, int64_t>>>{
             {-1, {0, 50'000}},
             {49'999, {0, 50'000}},
             {50'000, {50'000, 500'000}},
             {3'000'000, {2'500'000, 12'500'000}},
             {1'000'000'000, {1'000'000'000, 5'000'000'000}},
             {std::numeric_limits<int64_t>::max(), {0, -1}}})
        EXPECT_EQ(PokerGameRoom::getBuyInLimits(buyIn), range) << buyIn;

    // At first there are several reasons to refuse the buy-in, and the room returns only one. Each step removes that
    // reason, so that the room returns the next one.
    PokerTable table({1000, 1000});
    auto& room = *table.room;
    const auto client = table.players[0];
    // The order of the checks shows here: sid 7 isn't in the room either, but the amount of 0 is
    // reported first.
    EXPECT_EQ(room.getBuyInMoneyRejectReason(7, 0), "non_positive_amount");
    EXPECT_EQ(room.getBuyInMoneyRejectReason(7, 90000), "client_not_in_room");
    EXPECT_EQ(room.getBuyInMoneyRejectReason(client->sid, 90000), "poker_client_not_marked_bankrupt");
    room.bankruptPlayers.push_back(client->sid);
    EXPECT_EQ(room.getBuyInMoneyRejectReason(client->sid, 90000), "poker_client_already_has_money");
    // The player needn't be at zero: with 50 chips left, they no longer count as having money,
    // unlike with 1000.
    client->money = 50;
    EXPECT_EQ(room.getBuyInMoneyRejectReason(client->sid, 90000), "amount_greater_than_room_max_buy_in");
    EXPECT_EQ(room.getBuyInMoneyRejectReason(client->sid, 25000), "");
}

TEST(PokerGameRoom, StrongerPlayersMeetStrongerBots) {
    struct {
        // -1 if the player's balances are unknown.
        int64_t xp;
        int64_t chips;
        int64_t minBuyIn;
        // The bots already at the table count, too. For the same player and draw, the bot gets an
        // IQ of 55 after two others and 75 after three.
        int64_t botsBefore;
        // The draw picks one of the levels open to this player. With 1,500,000 chips, 69 still
        // gives an IQ of 20 and 70 gives 55.
        int32_t draw;
        int32_t aggression;
        int32_t iq;
    } const cases[] = {
        {49, 1'499'999, 50000, 0, 99, 40, 5},    {49, 1'499'999, 50000, 1, 99, 25, 20},
        {49, 1'500'000, 50000, 0, 69, 25, 20},   {49, 1'500'000, 50000, 0, 70, 55, 55},
        {50, 0, 50000, 0, 95, 55, 75},           {100, 2'500'000, 50000, 0, 95, 75, 75},
        {100, 2'499'999, 50000, 2, 89, 55, 55},  {100, 2'499'999, 50000, 3, 89, 55, 75},
        {-1, 0, 5'000'000, 0, 69, 55, 55},       {-1, 0, 4'999'999, 0, 64, 25, 20},
        {-1, 0, 500'000'000'000, 0, 55, 75, 75},
    };
    for (const auto& c : cases) {
        RoomRig rig;
        // The player's values are written before the bot gets its level, since the room takes them
        // from this config. If they are unknown, the buy-in of the table is what remains to judge
        // by.
        rig.config.localBalancesKnown = c.xp >= 0;
        rig.config.localUserXp = c.xp;
        rig.config.localUserChips = c.chips;
        PokerGameRoom room(1, false, c.minBuyIn, c.minBuyIn * 10, rig.config, EGameVariation::NONE);
        room.botsJoinedCount = c.botsBefore;
        const auto bot = std::make_shared<PokerBot>(66100, 0, "", "", 1000);
        // The bot is created before the script is set, so the draw is left for
        // setBotsAggressionAndIQ().
        rig.random.script = {c.draw};
        room.setBotsAggressionAndIQ(bot);
        EXPECT_EQ(bot->aggression, c.aggression) << c.xp << " " << c.chips << " " << c.draw;
        EXPECT_EQ(bot->iq, c.iq) << c.xp << " " << c.chips << " " << c.draw;
        EXPECT_FLOAT_EQ(bot->bluffFactor, 0.1f);
    }
}

TEST(PokerGameRoom, StacksOfBotsFitTheTable) {
    PokerTable table({1'000'000, 1'000'000}, "user_based_bot_balance_on_join=true\n");
    // The amounts are random, so many samples are held against the bounds: 50 to 89 per cent of
    // the players' 1,000,000 chips with the setting, and whole hundreds from 2500 to 25000 without
    // it.
    for (int i = 0; i < 200; ++i) {
        const int64_t chips = table.room->calculateBotBuyIn();
        EXPECT_TRUE(chips >= 500'000 && chips <= 890'000) << chips;
    }
    PokerTable other({10000, 10000});
    for (int i = 0; i < 200; ++i) {
        const int64_t chips = other.room->calculateBotBuyIn();
        EXPECT_TRUE(chips >= 2500 && chips <= 25000 && chips % 100 == 0) << chips;
    }
}

// Three players whose chips together don't fit into an int64_t.
TEST(PokerGameRoom, HighestStakesDoNotOverflow) {
    // One stack fits into an int64_t, whose maximum is about 9.22e18, but three of them make
    // 15e18.
    constexpr int64_t stack = 5'000'000'000'000'000'000;
    PokerTable table({1000, 1000, 1000});
    for (size_t i = 0; i < 3; ++i)
        table.hand(i).balance = stack;
    table.deal("Ah Ad Kh Kd Qh Qd 2c 7d 9s Jc 4h");
    table.play("a a a k k k");
    // Even an all-in costs no more than this share of the maximum, so a pot fits into an int64_t
    // with a bet from every seat. The winner gains the shares of two opponents.
    const int64_t lost = std::numeric_limits<int64_t>::max() / table.state().numberOfSeats;
    EXPECT_EQ(table.stacks(), (std::vector<int64_t>{stack + 2 * lost, stack - lost, stack - lost}));
}

TEST(PokerGameRoom, BotsPlayAtTheHighestStakes) {
    RoomRig rig;
    const auto [low, high] = PokerGameRoom::getBuyInLimits(200'000'000'000'000'000);
    PokerGameRoom room(1, false, low, high, rig.config, EGameVariation::NONE);
    // Bots can drop out during the game, so the table is filled up again after each frame. The ids
    // in use are passed along to keep a bot from sitting down twice.
    const auto fill = [&] {
        while (room.bots.size() < 7)
            room.addBot(BotDetails::getIns().getRandomBotId(room.getBotIds(), rig.config), "");
    };
    fill();
    room.startGame();
    // The limit on frames ends the test if the room gets stuck. The check of roundCounter after
    // the loop then fails.
    for (int frames = 0; frames < 200'000 && room.roundCounter < 500; ++frames) {
        rig.frame(room, 6000);
        // An overflow in the pot could turn winnings negative or into nothing, so each result
        // needs at least one winner with a positive amount.
        const auto isPaid = [](const auto& result) { return result->balance > 0; };
        if (room.gameState->phase == PokerPhase::result) {
            ASSERT_TRUE(std::ranges::any_of(room.gameState->scoreHands, isPaid));
        }
        fill();
    }
    EXPECT_EQ(room.roundCounter, 500);
}

TEST(PokerGameRoom, BotsDoNotActBeforeNewCardsCanBeSeen) {
    RoomRig rig;
    PokerGameRoom room(1, false, 50'000, 500'000, rig.config, EGameVariation::NONE);
    for (int64_t bot = 66100; bot < 66104; ++bot)
        room.addBot(bot, "");
    room.startGame();
    // The bots' delays are random, so one street proves little. 50 of them make a short delay
    // likely to show up.
    for (int street = 0; street < 50; ++street) {
        rig.runTo(room, PokerPhase::streetDealt);
        const int64_t dealt = tableMillis();
        rig.runTo(room, PokerPhase::betting);
        const int64_t first = room.gameState->turnHandId;
        // The first bot has acted when the turn moves on or the betting ends. Both must be
        // watched, as its action can also finish the hand.
        while (room.gameState->turnHandId == first && room.gameState->phase == PokerPhase::betting)
            rig.frame(room);
        ASSERT_GE(tableMillis() - dealt, 700);
    }
}
