/*
 * Checks that quests count what a player does, mostly by playing real rounds in test rooms and
 * comparing each quest's count with what happened at the table. Each state of a room is serialized
 * and read back, then passed on together with the state before it, because the handler finds an
 * action or a finished round by comparing the two. The table tests share one helper that keeps
 * these two states and can also report a tap that the server hasn't answered yet. The remaining
 * tests need no room: they pass hand-made states, balance changes and chat events to the handler,
 * or call the functions that check a quest's criteria directly.
 */
#include "Classes/quests/CardCombinationMatchingHelper.h"
#include "Classes/quests/QuestTaskCriteria.h"
#include "Classes/quests/QuestTaskSignalHandler.h"
#include "Classes/rooms/SitNGoConfigManager.h"
#include "Classes/rooms/SitNGoGameRoom.h"
#include "Classes/world_tour/SagaMapManager.h"
#include "app_core/settings/SessionVariables.h"
#include "app_core/text/Utils.h"
#include "app_core/ui_core/SceneEnum.h"
#include "tests/ScreenRig.h"
#include "tests/quests/QuestTest.h"
#include "tests/rooms/BlackJackTable.h"
#include "tests/rooms/ChaadarTable.h"
#include "tests/rooms/PokerTable.h"
#include "tests/rooms/TeenPattiTable.h"
#include "tests/rooms/WireTrip.h"

using enum EQuestDurationType;
using quests::player;
using ActionType = VadBetActionClass::ActionType;

namespace {

// Returns the state as a client receives it.
template <typename Table, typename State>
std::shared_ptr<State> received(State& sent) {
    flatbuffers::FlatBufferBuilder builder;
    sent.serializeToFlatBufferFinal(builder);
    const Bytes body = finishedBody(builder);
    // The copy supplies the fields that the message doesn't set. Its hands are cleared first, so
    // that the hands it ends up with come from the message and not from the room.
    auto read = std::make_shared<State>(sent);
    read->hands.clear();
    read->scoreHands.clear();
    // FlatBuffers reads values in place, so the bytes in body have to stay alive until this call
    // is done.
    read->deserializeFromFlatBuffer(&readBody<Table>(body.data()));
    return read;
}

// A player at a table, with three quests: quest 1 counts rounds, quest 2 the chips won, and quest 3 the scores in
// Chaadar.
class QuestsAtTheTable {
public:
    QuestsAtTheTable() {
        PlayerAtScreen::setServerTime(1'700'000'000);
        quests::start();
        // The result isn't needed. The call makes sure that the handler exists before the first
        // signal is sent.
        QuestTaskSignalHandler::getInstance();
        quests::setBalance(ECurrency::XP, 60);
        // The targets are far above what a test reaches, so a quest doesn't complete halfway and
        // its count can be compared directly. A test that publishes its own list reuses these ids.
        quests::publish({{{.id = 1, .type = 1, .tasks = 99},
                          {.id = 2, .type = 201, .tasks = 1'000'000},
                          {.id = 3, .type = 52, .tasks = 1'000'000}}},
                        {});
    }
    // Processes a state from the server as the table does.
    template <typename Table, typename State>
    void see(State& sent, int64_t handId) {
        const auto state = received<Table>(sent);
        // Moves both states on by one. After states A, B and C, previous is C and beforePrevious
        // is B, so the calls below compare C with B. On the first call beforePrevious is still
        // null.
        beforePrevious = std::exchange(previous, state);
        SignalManager::onGameStateUpdate(state, beforePrevious, handId, true);
        // Gets the same pair of states as the signal, and only for states from the server: a tap
        // doesn't come here.
        QuestTaskSignalHandler::getInstance().onStateBooked(state, beforePrevious, handId);
    }
    // Reports an action as the betting menu does when the player taps it, before the server has responded.
    void tap(ActionType action, int64_t handId) const {
        // Needs at least one earlier call of see, because it changes the last state received. The
        // next call of see then compares the server's answer with a state that already shows the
        // action, which is how a test notices an action counted twice.
        previous->getHandById(handId)->betStates.front() = action;
        // The last argument is false because the server hasn't confirmed the action. The states
        // from see pass true.
        SignalManager::onGameStateUpdate(previous, beforePrevious, handId, false);
    }
    // The quest is used without a null check, so the id must belong to a quest that the player
    // has.
    static int64_t count(int32_t questId) { return player().getUserQuest(questId)->numTasksCompleted; }

private:
    std::shared_ptr<VADGameStateClass> previous;
    std::shared_ptr<VADGameStateClass> beforePrevious;
};

// Runs a room until it has shown a result and started the next round. The client receives every state.
template <typename Table, typename State>
void watchRound(RoomRig& rig, GameRoom& room, int64_t handId, int32_t resultPhase, QuestsAtTheTable& quests) {
    bool wasThere = false;
    // The limit turns a room that gets stuck into a failed test instead of an endless loop.
    for (int frames = 0; frames < 20'000; ++frames) {
        // The cast isn't checked, so the caller has to name the state type that the room really
        // uses, and the FlatBuffers table that goes with it. The state is passed on before each
        // frame, even if nothing has changed, so a quest that counted a repeated state again would
        // end up too high.
        quests.see<Table>(static_cast<State&>(*room.gameState), handId);
        const bool isThere = room.gameState->phase == resultPhase;
        // Checked after the state was passed on, so the quests have also seen the first state
        // after the result when the function returns.
        if (wasThere && !isThere)
            return;
        wasThere = isThere;
        rig.frame(room);
    }
    ADD_FAILURE() << "no round ended";
}

} // namespace

TEST(QuestsAtTables, CountARoundOfPoker) {
    PokerTable table({5000, 5000});
    QuestsAtTheTable quests;
    watchRound<FBSPokerGameState, PokerGameState>(table.rig, *table.room, table.players[0]->sid, PokerPhase::result,
                                                  quests);
    // The result phase was passed on once per frame for as long as it lasted, and still counts as
    // one round.
    EXPECT_EQ(quests.count(1), 1);
}

TEST(QuestsAtTables, CountEachActionOnce) {
    PokerTable table({5000, 5000});
    QuestsAtTheTable quests;
    // Replaces the three quests of the constructor with one for each kind of action. The checks
    // below tie 2 to checks, 3 to calls and 4 to raises.
    quests::publish({{{.id = 1, .type = 15, .tasks = 99, .task = R"("betActionType":2)"},
                      {.id = 2, .type = 15, .tasks = 99, .task = R"("betActionType":3)"},
                      {.id = 3, .type = 15, .tasks = 99, .task = R"("betActionType":4)"}}},
                    {});
    const int64_t me = table.players[0]->sid;
    const auto see = [&] { quests.see<FBSPokerGameState>(table.state(), me); };
    // The expected counts by the first letter of the action, so "r300" and "r600" both count under
    // 'r'. Reading a letter that hasn't occurred yet gives 0.
    std::map<char, int64_t> done;
    for (const std::string action : {"c", "k", "k", "k", "r300", "c", "r200", "r600", "c"}) {
        // Passes on every state on the way to the next betting phase, so that the tap below has a
        // state to change.
        for (see(); table.state().phase != PokerPhase::betting; see())
            table.rig.frame(*table.room);
        // Only the first player's actions are tapped and expected. The other player's go to the
        // table as well, and the checks after each action show that they don't count.
        if (table.turn() == 0) {
            ++done[action[0]];
            quests.tap(action == "k" ? ActionType::CHECK : action == "c" ? ActionType::CALL : ActionType::RAISE, me);
        }
        // The server's answer follows the tap, so the same action reaches the quests twice and may
        // count only once.
        EXPECT_TRUE(table.act(action)) << action;
        see();
        EXPECT_EQ(quests.count(1), done['k']) << action;
        EXPECT_EQ(quests.count(2), done['c']) << action;
        EXPECT_EQ(quests.count(3), done['r']) << action;
    }
}

// The table shows the player as all-in, but they chose to call.
TEST(QuestsAtTables, CountACallInAdvanceWithTheLastChips) {
    PokerTable table({600, 5000});
    QuestsAtTheTable quests;
    quests::publish({{{.id = 1, .type = 15, .tasks = 99, .task = R"("betActionType":3)"},
                      {.id = 2, .type = 15, .tasks = 99, .task = R"("betActionType":4)"},
                      {.id = 3, .type = 15, .tasks = 99, .task = R"("betActionType":5)"}}},
                    {});
    const int64_t me = table.players[0]->sid;
    constexpr int32_t callAny = 12;
    // The quests see no state until the three actions below are done, so the opening call isn't
    // among the actions they count.
    table.rig.runTo(*table.room, PokerPhase::betting);
    EXPECT_TRUE(table.act("c"));
    // Chosen before the player's turn. The raise to 900 that follows is more than the 600 chips
    // they started with, so calling it takes all they have left.
    EXPECT_TRUE(table.room->onForwardBetActionFromClient(me, callAny, 0, 100, true));
    EXPECT_TRUE(table.act("r900"));
    // Stops as soon as the result phase is reached, without passing that state on.
    while (table.state().phase != PokerPhase::result) {
        quests.see<FBSPokerGameState>(table.state(), me);
        table.rig.frame(*table.room);
    }
    // One action counts for two quests: as a call (3), which the player chose, and as all-in (5),
    // which the table shows. It doesn't count as a raise (4).
    EXPECT_EQ(quests.count(1), 1);
    EXPECT_EQ(quests.count(2), 0);
    EXPECT_EQ(quests.count(3), 1);
}

// The table shows the player as all-in, but they haven't done anything.
TEST(QuestsAtTables, IgnoreABlindThatTakesTheLastChips) {
    PokerTable table({5000, 100});
    QuestsAtTheTable quests;
    quests::publish({{{.id = 1, .type = 15, .tasks = 99, .task = R"("betActionType":3)"},
                      {.id = 2, .type = 15, .tasks = 99, .task = R"("betActionType":5)"}}},
                    {});
    const int64_t me = table.players[1]->sid;
    // Gives the state after the blinds an earlier one to be compared with. Without it, the all-in
    // would be in the first state that the quests see, and the test would say nothing about a
    // change to all-in.
    quests.see<FBSPokerGameState>(table.state(), me);
    table.rig.runTo(*table.room, PokerPhase::betting);
    // Makes sure that the blind really took the last chips. Otherwise the zero below would prove
    // nothing.
    EXPECT_EQ(table.hand(1).betStates[0], ActionType::ALLIN);
    quests.see<FBSPokerGameState>(table.state(), me);
    EXPECT_EQ(quests.count(1) + quests.count(2), 0);
}

TEST(QuestsAtTables, CountARoundOfSitAndGo) {
    RoomRig rig("poker", "game_id=SITNGO\nsitngo_players_add_duration_millis=100\n");
    QuestsAtTheTable quests;
    const auto tournaments = std::make_shared<SitNGoConfigManager>();
    tournaments->parseJsonData(EGameId::SITNGO, RoomRig::readFile("sitngo_config_local.json"));
    const auto room = std::make_shared<SitNGoGameRoom>(
        1, false, rig.config, tournaments->getConfigAtIndex(EGameId::SITNGO, 0), EGameVariation::NONE);
    const auto client = RoomRig::player(500'000);
    room->addPlayer(client);
    room->startGame();
    // Runs the room until it locks, adding a bot with the next id whenever the room asks for one.
    // At most ten bots are added, 66100 to 66109.
    for (int64_t bot = 66100; !room->isLocked() && bot < 66110; rig.frame(*room)) {
        if (room->shouldAddBot())
            room->addBot(bot++, "");
    }
    watchRound<FBSPokerGameState, PokerGameState>(rig, *room, client->sid, PokerPhase::result, quests);
    EXPECT_EQ(quests.count(1), 1);
}

TEST(QuestsAtTables, CountARoundOfTeenPatti) {
    TeenPattiTable table({50'000, 50'000});
    QuestsAtTheTable quests;
    watchRound<FBSTeenPattiGameState, TeenPattiGameState>(table.rig, *table.room, table.players[0]->sid,
                                                          TeenPattiPhase::result, quests);
    EXPECT_EQ(quests.count(1), 1);
}

TEST(QuestsAtTables, CountARoundOfBlackjack) {
    BlackJackTable table({10'000});
    QuestsAtTheTable quests;
    // Quest 2 counts the cards that the player draws.
    quests::publish(
        {{{.id = 1, .type = 1, .tasks = 99}, {.id = 2, .type = 15, .tasks = 99, .task = R"("betActionType":102)"}}},
        {});
    const int64_t me = table.players[0]->sid;
    const auto see = [&] { quests.see<FBSBlackJackGameState>(table.state(), me); };
    // The player starts with 2 + 3 = 5, and two more twos make 7 and then 9, so the hand stays
    // well below 21 and can be hit twice.
    table.deal({"2c 3d"}, "Td 7h", "2d 2h 2s Tc");
    // Both hits are the same action by the same hand, yet each has to count: the quest must show 1
    // after the first and 2 after the second.
    for (int hits = 1; hits <= 2; ++hits) {
        for (see(); table.state().phase != BlackJackPhase::turn; see())
            table.rig.frame(*table.room);
        EXPECT_TRUE(table.act(0, ActionType::HIT));
        see();
        EXPECT_EQ(quests.count(2), hits);
    }
    // In Blackjack, the clearing phase takes the part that the result phase has in the other
    // games.
    watchRound<FBSBlackJackGameState, BlackJackGameState>(table.rig, *table.room, me, BlackJackPhase::clearing, quests);
    EXPECT_EQ(quests.count(1), 1);
}

TEST(QuestsAtTables, AddUpTheLinesOfChaadar) {
    ChaadarTable table(2);
    QuestsAtTheTable quests;
    int64_t sum = 0;
    for (int turns = 0; turns < 6; ++turns) {
        // Read before the turn is played, because playing it can pass the turn on.
        const bool isOwn = table.turn() == 'A';
        // Records the state before the move, so that the lines made by the move are new when the
        // next state is compared with it.
        quests.see<FBSChaadarGameState>(*table.state(), table.players[0]->sid);
        table.play();
        for (const auto& line : table.state()->scoreHands)
            sum += isOwn ? line->getScore(0) : 0;
        // The second pass repeats an unchanged state, and its lines must not be added again.
        for (int again = 0; again < 2; ++again)
            quests.see<FBSChaadarGameState>(*table.state(), table.players[0]->sid);
        table.rig.runTo(*table.room, ChaadarPhase::turn);
    }
    // Without a line of the player's own, the next check would compare 0 with 0 and pass for
    // nothing.
    EXPECT_GT(sum, 0);
    EXPECT_EQ(quests.count(3), sum);
    // Six turns don't finish a round, so the quest for rounds stays at 0 although scores were
    // counted.
    EXPECT_EQ(quests.count(1), 0);
}

TEST(QuestTasks, CountEachActionOnlyOnce) {
    ScreenRig rig;
    PlayerAtScreen::setServerTime(1'700'000'000);
    quests::start();
    QuestTaskSignalHandler& handler = QuestTaskSignalHandler::getInstance();
    // The quest names no betActionType, so it counts actions of different kinds, from a check to
    // an all-in.
    quests::publish({{{.id = 1, .type = 15, .tasks = 99}}}, {});
    player().addUserQuest(1, EUserQuestStatus::RUNNING, 1'800'000'000);
    constexpr int64_t me = 5;
    struct Seen {
        ActionType action;
        int64_t bet = 0;
        int cards = 0;
    };
    // Builds a poker state with one hand for the player and one for the board. The number of cards
    // on the board lets a row tell a repeated state from a new betting round: a check with 3 cards
    // and again with 4 is two checks.
    const auto state = [](const Seen& seen) {
        auto made = std::make_shared<PokerGameState>(9, 50, 1000, 20000, 15000);
        made->gameId = EGameId::POKER;
        const auto hand = made->addHand(me, false);
        hand->betStates = {seen.action};
        hand->betAmounts = {seen.bet};
        const auto board = made->addHand(VADHandClass::boardId, false);
        for (int card = 1; card <= seen.cards; ++card)
            board->addCard(card, 0);
        return made;
    };
    using enum VadBetActionClass::ActionType;
    struct Case {
        Seen before;
        Seen now;
        bool isAnswered;
        int64_t counted;
    };
    const Case cases[] = {
        {{NONE}, {CHECK}, true, 1},
        {{CHECK}, {CHECK}, true, 0},
        {{CHECK, 0, 3}, {CHECK, 0, 4}, true, 1},
        {{CHECK}, {NONE}, true, 0},
        {{NONE}, {FOLD}, false, 1},
        {{FOLD}, {FOLD}, true, 0},
        {{NONE, 100}, {ALLIN, 100}, false, 1},
        {{ALLIN, 100}, {ALLIN, 500}, true, 0},
        // When the player taps "Raise", the action changes immediately, but the bet changes only when the server
        // responds. The quest counts the raise only then.
        {{NONE, 100}, {RAISE, 100}, false, 0},
        {{RAISE, 100}, {RAISE, 300}, true, 1},
        {{RAISE, 300}, {RAISE, 300}, true, 0},
        {{NONE, 100}, {CALL, 200}, true, 1},
    };
    for (const Case& c : cases) {
        // The quest keeps its count from row to row, so each row compares only the difference.
        const int64_t before = player().getUserQuest(1)->numTasksCompleted;
        // The handler takes the current state first and the earlier one second, the reverse of the
        // order in a row.
        handler.onBetActionSignal(state(c.now), state(c.before), me, c.isAnswered);
        EXPECT_EQ(player().getUserQuest(1)->numTasksCompleted - before, c.counted) << "row " << &c - cases;
    }
    // Neither call is followed by a check of the count. They only have to return: the first is for
    // a player without a hand in the state, the second has no earlier state.
    handler.onBetActionSignal(state({FOLD}), state({NONE}), me + 1, true);
    handler.onBetActionSignal(state({FOLD}), nullptr, me, true);
}

TEST(QuestTasks, CountAPotOnlyAsChips) {
    ScreenRig rig;
    PlayerAtScreen::setServerTime(1'700'000'000);
    quests::start();
    QuestTaskSignalHandler& handler = QuestTaskSignalHandler::getInstance();
    quests::publish(
        {{{.id = 1, .type = 201, .tasks = 9999}, {.id = 2, .type = 201, .tasks = 9999, .task = R"("currencyType":1)"}}},
        {});
    for (const int32_t id : {1, 2})
        player().addUserQuest(id, EUserQuestStatus::RUNNING, 1'800'000'000);
    constexpr int64_t me = 5;
    // The result is a copy of the player's hand with a balance of 500, stored in scoreHands. The
    // hand itself stays among the hands without that balance.
    const auto state = [](int32_t phase) {
        auto made = std::make_shared<PokerGameState>(9, 50, 1000, 20000, 15000);
        made->gameId = EGameId::POKER;
        made->phase = phase;
        made->addHand(me, false)->addCard(1, 0);
        made->addHand(VADHandClass::boardId, false);
        const auto result = std::make_shared<VADHandClass>(*made->getHandById(me));
        result->balance = 500;
        made->scoreHands = {result};
        return made;
    };
    // The pot is counted on the change from the phase before the result to the result. The quest
    // with currencyType 1 stays at 0, because the pot is in chips and not in XP.
    handler.onPotDistributionSignal(state(PokerPhase::result), state(PokerPhase::result - 1), me);
    EXPECT_EQ(quests::state(), "1:running 500, 2:running 0");

    // XP is earned at the table too, but isn't part of the result.
    BaseSceneManager::getInst()->setCurrentGameId(EGameId::POKER);
    // XP rises from 60 to 63, so the second quest gains 3 and the first keeps its 500.
    SignalManager::currencyBalanceChangedSignal(ECurrency::XP, 60, 63, 1, 1, ECurrencySource::INGAME_EARNING, 0);
    EXPECT_EQ(quests::state(), "1:running 500, 2:running 3");
}

TEST(QuestTasks, CountBalanceChangesAndOtherEvents) {
    ScreenRig rig;
    PlayerAtScreen::setServerTime(1'700'000'000);
    quests::start();
    QuestTaskSignalHandler::getInstance();
    TestQuests all;
    // Each quest has its type as its id, so "31+1" in the rows below means that the quest of type
    // 31 went up by one. The target of a billion keeps all of them running.
    for (const int type : {4, 6, 11, 31, 72, 73, 100, 101, 201, 202, 203})
        all.quests.push_back({.id = type, .type = type, .tasks = 1'000'000'000, .task = R"("currencyType":0)"});
    quests::publish(all, {});
    for (const TestQuest& quest : all.quests)
        player().addUserQuest(quest.id, EUserQuestStatus::RUNNING, 1'800'000'000);
    // Returns the event instead of sending it, so that it runs only when its row is reached. The
    // lambda copies the arguments because they are gone by then.
    const auto changed = [](int64_t before, int64_t now, int levelBefore = 1, int level = 1, int64_t bonus = 0,
                            ECurrency currency = ECurrency::COIN) {
        return [=] {
            SignalManager::currencyBalanceChangedSignal(currency, before, now, levelBefore, level,
                                                        ECurrencySource::DAILY_BONUS, bonus);
        };
    };
    // Sends the event while the player is in the given game and then resets the game, so the
    // following rows are outside of any game again.
    const auto at = [](EGameId game, auto event) {
        return [=] {
            BaseSceneManager::getInst()->setCurrentGameId(game);
            event();
            BaseSceneManager::getInst()->setCurrentGameId(EGameId::INVALID);
        };
    };
    // Quest 101 follows the balance itself: it goes from 0 to 150 in the first row and falls by 20
    // in the second. Quest 201 adds up gains and 203 losses. In the third row the gain of 30 is
    // all bonus (the last 30), so 201 doesn't move. At the poker table it doesn't move either,
    // because there the pot is counted from the result, but in Chaadar the 10 chips count. The XP
    // row changes nothing, since the quests ask for currencyType 0.
    const std::pair<std::function<void()>, std::string> cases[] = {
        {changed(100, 150), "31+1 100+1 101+150 201+50"},
        {changed(150, 130, 1, 2), "11+1 31+1 100+1 101-20 203+20"},
        {changed(130, 160, 2, 2, 30), "31+1 101+30"},
        {changed(160, 200, 2, 2, 0, ECurrency::XP), ""},
        {at(EGameId::POKER, changed(160, 200, 2, 2)), "31+1 101+40"},
        {at(EGameId::CHAADAR, changed(200, 210, 2, 2)), "31+1 101+10 201+10"},
        {[] { QuestTaskSignalHandler::getInstance().checkForGameOverQuests(EGameId::SITNGO, 1000, 2); }, "4+1"},
        {[] { SignalManager::onChatSentInGame(""); }, ""},
        {[] { SignalManager::onChatSentInGame("Hello"); }, "72+1"},
        {[] { SignalManager::onEmojiSentInGame(3); }, "73+1"},
        {[] { SignalManager::onFriendRequestSubmittedToRestServer(5, false); }, ""},
        {[] { SignalManager::onFriendRequestSubmittedToRestServer(5, true); }, "6+1"},
        {[] { SignalManager::showTravelPointGainAnimSignal(900, 5, 7, -1); }, ""},
        {[] { SignalManager::showTravelPointGainAnimSignal(900, 5, 7, 3); }, "202+7"},
    };
    // The counts before the first event. Each row then compares with the counts that the row
    // before it left.
    std::map<int32_t, int64_t> counts;
    for (const auto& [id, quest] : player().getUserQuestMap())
        counts[id] = quest->numTasksCompleted;
    for (const auto& [event, expected] : cases) {
        event();
        std::vector<std::string> steps;
        for (const auto& [id, quest] : player().getUserQuestMap()) {
            // The exchange stores the new count and returns the old one, so the difference is this
            // row's step alone.
            const int64_t step = quest->numTasksCompleted - std::exchange(counts[id], quest->numTasksCompleted);
            if (step != 0)
                steps.push_back(std::to_string(id) + (step > 0 ? "+" : "") + std::to_string(step));
        }
        EXPECT_EQ(Utils::join(steps, " "), expected) << "row " << &event - &cases[0].first;
    }

    // Chips that the player already has count for a new quest.
    quests::setBalance(ECurrency::COIN, 777);
    // Quest 101 stood at 210 after the rows above (150 - 20 + 30 + 40 + 10). Adding it again takes
    // the current balance instead of continuing from there.
    player().addUserQuest(101, EUserQuestStatus::RUNNING, 1'800'000'000);
    EXPECT_EQ(player().getUserQuest(101)->numTasksCompleted, 777);
}

TEST(QuestTasks, CheckTheirLimits) {
    engine::testing::startTest();
    // A quest with a single criterion, so that nothing else can decide the result.
    const auto with = [](const std::string& name, int64_t value) {
        auto quest = std::make_shared<Quest>();
        quest->taskEligibilityCriterionMap[name] = value;
        return quest;
    };
    using Limit = bool (*)(const std::shared_ptr<Quest>&, int64_t);
    // A minimum includes its own value and a maximum doesn't: 1000 passes minBuyIn but fails
    // maxBuyIn. The raise has to exceed the difference: with a previous amount of 50, a bet of
    // 1051 is 1001 more and passes, while 1050 is exactly 1000 more and fails.
    const std::tuple<const char*, Limit, int64_t, int64_t> cases[] = {
        // The criterion, the function that checks it, and two values for a criterion of 1000: one that passes, one that
        // doesn't.
        {"minBuyIn", checkMinBuyInCriterion, 1000, 999},
        {"maxBuyIn", checkMaxBuyInCriterion, 999, 1000},
        {"minAmount", checkMinAmountCriterion, 1000, 999},
        {"maxAmount", checkMaxAmountCriterion, 999, 1000},
        {"minScore", checkMinScoreCriterion, 1000, 999},
        {"maxScore", checkMaxScoreCriterion, 999, 1000},
        {"raiseAmountDifference",
         [](const auto& quest, int64_t bet) { return checkRaiseAmountCriterion(quest, bet, 50); }, 1051, 1050},
        {"rank", [](const auto& quest, int64_t rank) { return checkRankCriterion(quest, static_cast<int32_t>(rank)); },
         1000, -1},
    };
    // In each row, last is the value that passes and first the one that doesn't.
    for (const auto& [name, passes, last, first] : cases) {
        EXPECT_TRUE(passes(with(name, 1000), last)) << name;
        EXPECT_FALSE(passes(with(name, 1000), first)) << name;
        // A criterion of -1 means no limit, so the value that just failed now passes. A quest that
        // lacks the criterion behaves the same way, but a null quest fails even with a good value.
        EXPECT_TRUE(passes(with(name, -1), first)) << name;
        EXPECT_TRUE(passes(with("another", 1000), first)) << name;
        EXPECT_FALSE(passes(nullptr, last)) << name;
    }

    // The player's location (-1 outside of the world tour), the type of location that the quest requires (-1 for none,
    // -2 for any), and whether the quest counts there.
    const std::tuple<int64_t, int64_t, bool> places[] = {{-1, -1, true}, {7, -1, false}, {-1, -2, false},
                                                         {7, -2, true},  {-1, 1, false}, {7, 1, false}};
    for (const auto& [location, wanted, passes] : places) {
        // The function takes only the quest and reads the location from this shared manager, so it
        // has to be set before each check.
        SagaMapManager::getInstance().currentLocationId = location;
        EXPECT_EQ(checkSagamapShouldBeEventLocationCriterion(with("sagamapLocationType", wanted)), passes)
            << location << " " << wanted;
    }

    // The cards, and the codes of all combination types that they match.
    const std::pair<const char*, std::vector<int32_t>> hands[] = {
        {"Ks Ac", {1, 101}}, {"Js Jc", {1, 5, 103}}, {"As Ac", {1, 2, 100}}, {"2s 9c", {112}}, {"2s 2c", {14, 112}},
        {"As", {0}},         {"As Kc 2d", {0}},
    };
    for (const auto& [cards, kinds] : hands) {
        std::vector<int32_t> found;
        // Tries every code from 0 to 120, so a hand that matches one combination too many fails as
        // well as one that misses some. The codes are found in ascending order, and the lists
        // above must be sorted the same way.
        for (int32_t code = 0; code <= 120; ++code) {
            if (CardCombinationMatchingHelper::getInstance().hasCardCombinationType(cardsFromText(cards), code))
                found.push_back(code);
        }
        EXPECT_EQ(found, kinds) << cards;
    }
    // Here a quest without the criterion is refused, unlike in the limit checks above, where it
    // passes. The hand has no cards either.
    EXPECT_FALSE(checkCardCombinationMatchingCriterion(with("other", 1), std::make_shared<VADHandClass>()));
}
