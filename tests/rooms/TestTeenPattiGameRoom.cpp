#include "Classes/cards/TableTime.h"
#include "Classes/server/Bot.h"
#include "tests/rooms/TeenPattiTable.h"

#include <gtest/gtest.h>

TEST(TeenPattiGameRoom, LimitsDependOnThePlayersChips) {
    struct {
        int64_t money, minimum, maximum, boot, potLimit;
    } const cases[] = {
        {250'000, 100'000, 300'000, 200, 300'000},
        {99'999, 0, 100'000, 100, 100'000},
        {-5, 0, 100'000, 100, 100'000},
        {300'000, 300'000, 500'000, 600, 450'000},
        {5'000'000, 5'000'000, 25'000'000, 10'000, 10'000'000},
        {600'000'000'000'000, 500'000'000'000'000, std::numeric_limits<int64_t>::max(), 1'000'000'000'000,
         1'000'000'000'000'000},
        {std::numeric_limits<int64_t>::max(), 0, -1, 50, std::numeric_limits<int64_t>::max() / 2},
    };
    for (const auto& c : cases) {
        RoomRig rig("teenpatti");
        const auto [minimum, maximum] = TeenPattiGameRoom::getBuyInLimits(c.money);
        EXPECT_EQ(minimum, c.minimum);
        EXPECT_EQ(maximum, c.maximum);
        TeenPattiGameRoom room(1, false, minimum, maximum, rig.config, EGameVariation::NONE);
        room.createGameStateOnGameStart();
        const auto& state = static_cast<TeenPattiGameState&>(*room.gameState);
        EXPECT_EQ(state.smallBlindOrBoot, c.boot);
        EXPECT_EQ(state.chaalLimit, 64 * c.boot);
        EXPECT_EQ(state.potLimit, c.potLimit);
        const int64_t chips = room.createNewBot(66100, 0, "")->buyIn;
        EXPECT_TRUE(minimum < chips && chips < room.getMaxBuyIn()) << chips;
    }
}

// Checks what the last action costs player A, and the state of the table afterwards. The boot is 200, so the stake
// begins there.
TEST(TeenPattiGameRoom, EachActionCostsTheRightChips) {
    struct {
        EGameVariation variation;
        int64_t stake;
        const char* actions;
        int64_t cost;
        int64_t newStake;
        int32_t phase;
        char turn;
    } const cases[] = {
        {EGameVariation::NONE, 200, "blind", 200, 200, 3020, 'B'},
        {EGameVariation::NONE, 200, "BLIND", 400, 400, 3020, 'B'},
        {EGameVariation::NONE, 200, "see chaal", 400, 200, 3020, 'B'},
        {EGameVariation::NONE, 200, "see CHAAL", 800, 400, 3020, 'B'},
        {EGameVariation::NONE, 200, "look sideshow", 400, 200, 3030, 'A'},
        {EGameVariation::NONE, 200, "look sideshow no", 400, 200, 3020, 'B'},
        {EGameVariation::NONE, 200, "look sideshow yes", 400, 200, 3050, 'A'},
        {EGameVariation::NONE, 200, "pack", 0, 200, 3020, 'B'},
        {EGameVariation::TPT_4xBLIND, 200, "blind", 200, 200, 3020, 'B'},
        {EGameVariation::TPT_4xBLIND, 200, "chaal", 800, 200, 3020, 'B'},
        {EGameVariation::TPT_4xBLIND, 200, "CHAAL", 1'600, 400, 3020, 'B'},
        {EGameVariation::TPT_4xBLIND, 200, "look sideshow", 800, 200, 3030, 'A'},
        // The limit of the stake is 12800. If the stake were higher, a bet would cost exactly that much.
        {EGameVariation::NONE, 6'400, "CHAAL", 25'600, 12'800, 3020, 'B'},
        {EGameVariation::NONE, 12'800, "chaal", 25'600, 12'800, 3020, 'B'},
        {EGameVariation::NONE, 20'000, "chaal", 12'800, 20'000, 3020, 'B'},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(std::string(c.actions) + " at " + std::to_string(c.stake));
        TeenPattiTable table({100'000, 100'000, 100'000}, c.variation);
        table.deal("");
        table.state().currentBet = c.stake;
        EXPECT_TRUE(table.play(c.actions));
        EXPECT_EQ(table.hand(0).balance, 99'800 - c.cost);
        EXPECT_EQ(table.players[0]->money, 99'800 - c.cost);
        EXPECT_EQ(table.pot(), 600 + c.cost);
        EXPECT_EQ(table.state().currentBet, c.newStake);
        EXPECT_EQ(table.state().phase, c.phase);
        EXPECT_EQ(table.letter(table.state().turnHandId), c.turn);
    }
}

TEST(TeenPattiGameRoom, RefusesInvalidActions) {
    struct {
        std::vector<int64_t> stacks;
        const char* before;
        const char* refused;
    } const cases[] = {
        {{10'000, 10'000, 10'000}, "", "show"},
        {{10'000, 10'000, 10'000}, "", "yes"},
        {{10'000, 10'000, 10'000}, "look sideshow", "blind"},
        // A player who has seen their cards can't bet blind.
        {{10'000, 10'000, 10'000}, "see", "blind"},
        {{10'000, 10'000, 10'000}, "see", "BLIND"},
        // A side show needs two players who have seen their cards. Here it's none of them, only the one who asks, or
        // only the other one.
        {{10'000, 10'000, 10'000}, "", "sideshow"},
        {{10'000, 10'000, 10'000}, "see", "sideshow"},
        {{10'000, 10'000, 10'000}, "see chaal", "sideshow"},
        // Too few chips are left after the boot.
        {{399, 10'000, 10'000}, "", "blind"},
        {{599, 10'000, 10'000}, "", "BLIND"},
        {{599, 10'000, 10'000}, "see", "chaal"},
        {{999, 10'000, 10'000}, "see", "CHAAL"},
        {{599, 10'000, 10'000}, "look", "sideshow"},
        {{399, 10'000}, "", "show"},
        // Six times the boot doubled is the limit.
        {{100'000, 100'000, 100'000}, "BLIND BLIND BLIND BLIND BLIND BLIND", "BLIND"},
        {{100'000, 100'000, 100'000}, "BLIND BLIND BLIND BLIND BLIND BLIND see", "CHAAL"},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(std::string(c.before) + ", then " + c.refused);
        TeenPattiTable table(c.stacks);
        table.deal("");
        ASSERT_TRUE(table.play(c.before));
        const auto turn = table.state().turnHandId;
        const auto pot = table.pot();
        const auto phase = table.state().phase;
        EXPECT_FALSE(table.play(c.refused));
        EXPECT_EQ(table.pot(), pot);
        EXPECT_EQ(table.state().phase, phase);
        EXPECT_EQ(table.state().turnHandId, turn);
        EXPECT_FALSE(table.room->onBetActionFromClient(table.players.back()->sid, 0, 0,
                                                       TeenPattiTable::ActionType::BLIND, false));
    }
    // A player who has enough for the stake, but not for a show, pays what they have.
    TeenPattiTable table({550, 10'000});
    table.deal("");
    EXPECT_TRUE(table.play("show"));
    EXPECT_EQ(table.hand(0).balance, 0);
    EXPECT_EQ(table.pot(), 750);
}

TEST(TeenPattiGameRoom, SeeingCardsDoesNotExtendTheTurn) {
    for (const auto variation : {EGameVariation::NONE, EGameVariation::TPT_TOTALBLIND}) {
        TeenPattiTable table({10'000, 10'000, 10'000}, variation);
        table.deal("");
        EXPECT_TRUE(table.play("see"));
        EXPECT_EQ(table.hand(0).cardsSeen, variation == EGameVariation::NONE);
        // Looking at the cards again and again doesn't delay the table: the turn ends on time.
        const auto see = [&] {
            table.room->onBetActionFromClient(table.players[1]->sid, 0, 0, TeenPattiTable::ActionType::SEE, false);
        };
        for (int second = 0; second < 18; ++second, see())
            table.rig.frame(*table.room, 1000);
        EXPECT_TRUE(table.hand(0).hasFolded());
        EXPECT_EQ(table.hand(0).timeoutCount, 1);
    }
}

// If players could see their cards before they pay the boot, they could leave for free with a bad hand.
TEST(TeenPattiGameRoom, CardsStayClosedUntilTheBootIsPaid) {
    TeenPattiTable table({10'000, 10'000});
    const auto see = [&] {
        return table.room->onBetActionFromClient(table.players[0]->sid, 0, 0, TeenPattiTable::ActionType::SEE, false);
    };
    table.rig.runTo(*table.room, TeenPattiPhase::dealt);
    EXPECT_FALSE(see());
    EXPECT_FALSE(table.hand(0).cardSets[0][0]->faceUpOwner);
    table.rig.runTo(*table.room, TeenPattiPhase::bootCollected);
    EXPECT_TRUE(see());
    EXPECT_TRUE(table.hand(0).cardSets[0][0]->faceUpOwner);
}

// A player bets blind to the end, and looks at their cards when those are open to everybody. That must not close them.
TEST(TeenPattiGameRoom, OpenCardsStayOpenIfTheirPlayerLooks) {
    TeenPattiTable table({10'000, 10'000});
    table.deal("");
    ASSERT_TRUE(table.play("show"));
    table.rig.runTo(*table.room, TeenPattiPhase::settling);
    EXPECT_TRUE(table.play("see"));
    EXPECT_TRUE(table.hand(0).cardSets[0][0]->faceUpPublic);
    EXPECT_TRUE(table.hand(0).cardSets[0][0]->faceUpOwner);
}

// B asks A for a side show. In another round, A and B show their cards. The same hand must win both.
TEST(TeenPattiGameRoom, TheRightHandWinsInEachVariation) {
    struct {
        EGameVariation variation;
        const char* cards;
        char winner;
    } const cases[] = {
        {EGameVariation::NONE, "Kc 9d 9h Td Tc 3s", 'B'},
        {EGameVariation::TPT_MUFLIS, "Kc 9d 9h Td Tc 3s", 'A'},
        {EGameVariation::TPT_MUFLIS, "2c 2d 2h 5c 3d 2s", 'B'},
        {EGameVariation::TPT_AK47, "Kc 9d 9h Td Tc 3s", 'A'},
        {EGameVariation::TPT_TJQKA, "Kc Kd Th Ac Kh Qs", 'B'},
        {EGameVariation::TPT_999, "Kc 9d 9h Td Tc 3s", 'B'},
        // Each player has two cards and a joker.
        {EGameVariation::TPT_JOKER, "9c 9d Td 8h", 'A'},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(std::string(c.cards) + " in variation " + std::to_string(static_cast<int>(c.variation)));
        {
            TeenPattiTable table({10'000, 10'000, 10'000}, c.variation);
            table.deal(c.cards);
            ASSERT_TRUE(table.play("see chaal see sideshow yes"));
            EXPECT_EQ(table.hand(0).hasFolded(), c.winner != 'A');
            EXPECT_EQ(table.hand(1).hasFolded(), c.winner != 'B');
        }
        TeenPattiTable table({10'000, 10'000}, c.variation);
        table.deal(c.cards);
        ASSERT_TRUE(table.play("blind show"));
        EXPECT_EQ(table.winners(), std::string(1, c.winner));
        EXPECT_EQ(table.hand(c.winner == 'A' ? 0 : 1).balance, c.winner == 'A' ? 10'600 : 10'400);
    }
}

TEST(TeenPattiGameRoom, EqualHandsShareThePot) {
    TeenPattiTable table({10'000, 10'000, 10'000});
    table.deal("Kc 9d 8h Kd 9h 8c 2c 3d 7h");
    ASSERT_TRUE(table.play("see chaal see sideshow yes"));
    EXPECT_FALSE(table.hand(0).hasFolded() || table.hand(1).hasFolded());
    table.rig.runTo(*table.room, TeenPattiPhase::betting);
    EXPECT_EQ(table.letter(table.state().turnHandId), 'C');
    ASSERT_TRUE(table.play("pack"));
    // A is the dealer, so B gets the odd chip.
    ++table.state().getHandById(VADHandClass::potId)->balance;
    ASSERT_TRUE(table.play("show"));
    EXPECT_EQ(table.winners(), "AB");
    EXPECT_EQ(table.pot(), 0);
    EXPECT_EQ(table.hand(0).balance, 10'000 - 200 - 400 - 400 + 900);
    EXPECT_EQ(table.hand(1).balance, 10'000 - 200 - 400 + 901);
    EXPECT_EQ(table.room->waitTime, 8000);
}

TEST(TeenPattiGameRoom, AFullPotEndsTheBetting) {
    for (const int64_t missing : {0, 1}) {
        TeenPattiTable table({10'000, 10'000, 10'000});
        table.deal("");
        table.state().potLimit = 600 + 200 + missing;
        ASSERT_TRUE(table.play("blind"));
        EXPECT_EQ(table.state().phase, missing == 0 ? TeenPattiPhase::show : TeenPattiPhase::betting);
    }
}

// A player who doesn't respond to a side show agrees to it after half of a turn's time.
TEST(TeenPattiGameRoom, AcceptsASideShowIfThePlayerDoesNotRespond) {
    TeenPattiTable table({10'000, 10'000, 10'000});
    table.deal("Kc 9d 9h Td Tc 3s");
    ASSERT_TRUE(table.play("see chaal see"));
    table.rig.frame(*table.room, 3000);
    ASSERT_TRUE(table.play("sideshow"));
    EXPECT_EQ(table.state().getHandById(table.state().turnHandId)->turnStartTime, tableMillis())
        << "clients show the time to answer";
    EXPECT_FALSE(table.rig.frame(*table.room, 7500));
    EXPECT_TRUE(table.rig.frame(*table.room, 1));
    EXPECT_EQ(table.state().phase, TeenPattiPhase::sideShowAccepted);
}

// Some players leave. Checks the state of the table right after that, and who is paid if the others don't act.
TEST(TeenPattiGameRoom, OthersPlayOnIfPlayersLeave) {
    constexpr int32_t betting = TeenPattiPhase::betting;
    constexpr int32_t settling = TeenPattiPhase::settling;
    struct {
        size_t players;
        const char* actions;
        // If not 0, the table runs until this phase before they leave.
        int32_t phase;
        const char* leaves;
        int32_t newPhase;
        // The player who has the turn afterwards, or - if the betting is over.
        char turn;
        const char* paid;
    } const cases[] = {
        {3, "", 0, "A", betting, 'B', "C"},
        {3, "", 0, "B", betting, 'A', "C"},
        {3, "", 0, "BC", settling, '-', "A"},
        {2, "", 0, "A", settling, '-', "B"},
        {2, "", 0, "B", settling, '-', "A"},
        {3, "pack", 0, "C", settling, '-', "B"},
        // B asks A for a side show.
        {3, "see chaal see sideshow", 0, "B", betting, 'C', "A"},
        {3, "see chaal see sideshow", 0, "A", betting, 'C', "B"},
        {3, "see chaal see sideshow", 0, "C", TeenPattiPhase::sideShowAsked, 'B', "A"},
        {3, "see chaal see sideshow", 0, "CA", settling, '-', "B"},
        {4, "see chaal see sideshow yes", 0, "A", betting, 'C', "D"},
        {4, "see chaal see sideshow yes", 0, "D", TeenPattiPhase::sideShowDecided, 'B', "A"},
        {3, "see chaal see sideshow yes", 0, "C", settling, '-', "A"},
        {2, "blind show", 0, "A", TeenPattiPhase::show, '-', "B"},
        {2, "blind show", settling, "B", settling, '-', "A"},
        // Everybody leaves, and the pot is kept for the next round.
        {2, "blind", 0, "AB", settling, '-', ""},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(std::string(c.actions) + ", " + c.leaves + " of " + std::to_string(c.players) + " leaves");
        TeenPattiTable table(std::vector<int64_t>(c.players, 10'000));
        table.deal("Kc Kd Kh 4c 7d 9h 2c 5d 8h 2d 5h 8c");
        ASSERT_TRUE(table.play(c.actions));
        if (c.phase != 0)
            table.rig.runTo(*table.room, c.phase);
        for (const char* name = c.leaves; *name != 0; ++name)
            table.room->removeUserFromRoom(table.players[static_cast<size_t>(*name - 'A')]->sid);
        EXPECT_EQ(table.state().phase, c.newPhase);
        if (c.turn != '-') {
            EXPECT_EQ(table.letter(table.state().turnHandId), c.turn);
        }
        const int64_t pot = table.pot();
        EXPECT_EQ(table.winners(), c.paid);
        EXPECT_EQ(table.pot(), *c.paid == 0 ? pot : 0);
    }
}

TEST(TeenPattiGameRoom, TheLastPlayerToLeaveGetsThePot) {
    TeenPattiTable table({10'000, 10'000});
    table.deal("");
    for (const auto& player : table.players)
        table.room->removeUserFromRoom(player->sid);
    EXPECT_EQ(table.players[0]->money, 9'800);
    EXPECT_EQ(table.players[1]->money, 10'200);
    table.players = {RoomRig::player(5'000), RoomRig::player(5'000)};
    for (const auto& player : table.players)
        table.room->addPlayer(player);
    table.rig.runTo(*table.room, TeenPattiPhase::betting);
    EXPECT_EQ(table.pot(), 400);
}

// There is no round with a single player. A player who buys in again gets cards.
TEST(TeenPattiGameRoom, WaitsForASecondPlayer) {
    TeenPattiTable table({100, 10'000});
    for (int seconds = 0; seconds < 20; ++seconds)
        table.rig.frame(*table.room, 1000);
    EXPECT_EQ(table.state().phase, TeenPattiPhase::betweenRounds);
    EXPECT_EQ(table.hand(1).balance, 10'000) << "a single player must not pay the boot";
    EXPECT_TRUE(table.room->isClientInBankruptList(table.players[0]->sid));
    table.room->onBuyInFromUser(table.players[0]->sid, 5'000);

    table.rig.runTo(*table.room, TeenPattiPhase::dealt);
    EXPECT_EQ(table.hand(0).getNumCards(0), 3);
    // If one player leaves before the boot, the cards are taken back.
    table.room->removeUserFromRoom(table.players[1]->sid);
    EXPECT_EQ(table.state().phase, TeenPattiPhase::dealt);
    table.rig.runTo(*table.room, TeenPattiPhase::betweenRounds);
    EXPECT_EQ(table.hand(0).getNumCards(0), 0);
    EXPECT_EQ(table.hand(0).balance, 5'100);
}

TEST(TeenPattiGameServer, CreatesRoomsForEachVariation) {
    RoomRig rig("teenpatti");
    TeenPattiGameServer server(rig.config);
    const auto room =
        server.createNewRoom(EGameId::TEENPATTI, 7, 3, false, 250'000, rig.config, EGameVariation::TPT_999);
    EXPECT_EQ(room->getGameId(), EGameId::TEENPATTI);
    EXPECT_EQ(room->getGameVariation(), EGameVariation::TPT_999);
    const auto bots = room->getBotIds();
    EXPECT_EQ(std::set(bots.begin(), bots.end()).size(), 3u);

    // A room can only have as many seats as there are cards for.
    const auto hasRoom = [&](int32_t seats, EGameVariation variation) {
        rig.config.max_players_in_room = seats;
        return server.createNewRoom(EGameId::TEENPATTI, 8, 0, false, 250'000, rig.config, variation) != nullptr;
    };
    EXPECT_TRUE(hasRoom(10, EGameVariation::NONE) && hasRoom(6, EGameVariation::TPT_TJQKA));
    EXPECT_FALSE(hasRoom(11, EGameVariation::NONE) || hasRoom(7, EGameVariation::TPT_TJQKA));
}
