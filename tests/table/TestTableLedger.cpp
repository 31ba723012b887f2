/*
 * Sends table states to the ledgers of poker, tournaments, Blackjack and Teen Patti, as a server
 * would, and checks how the wallet changes and which signals go out. The fixture fills the wallet,
 * takes a buy-in to the table and writes the signals down as text. told() returns that text and
 * empties it, so a check covers what happened since the last one. The wallet is shared by the
 * whole program, so tests call sitDown() again where a case needs a fresh start. Many states are
 * sent twice, since a repeated state must change nothing.
 */
#include "Classes/cards/TeenPattiGameState.h"
#include "Classes/rooms/BlackJackGameState.h"
#include "Classes/rooms/BlackJackHand.h"
#include "Classes/table/BlackJackLedger.h"
#include "Classes/table/SitNGoLedger.h"
#include "Classes/table/TeenPattiLedger.h"
#include "Classes/world_tour/SagaMapManager.h"
#include "app_core/events/SignalManager.h"
#include "app_core/settings/EConnectionMode.h"
#include "app_core/settings/EGameVariation.h"
#include "app_core/wallet/UserCurrencyManager.h"
#include "cmake/Places.h"
#include "engine/files/Files.h"
#include "engine/http/HttpClient.h"
#include "engine/testing/Testing.h"
#include "tests/quests/QuestTest.h"
#include "tests/table/PokerStates.h"

#include <gtest/gtest.h>

namespace {

using ActionType = VadBetActionClass::ActionType;
using Lines = std::vector<std::string>;

constexpr int64_t me = 9001;
constexpr int64_t ann = 9002;
constexpr int64_t startBalance = 50'000;
constexpr int64_t buyIn = 1'000;

// A wallet with 50,000 chips, 1,000 of which the player takes to a table. No screen shows it.
class Ledger : public testing::Test {
protected:
    Ledger() {
        engine::testing::startTest();
        engine::files::addSearchPath(inBuild("/assets"));
        // Answers each request with the code -1, so that no test depends on a network.
        engine::http().setAnswer([](const engine::RefPtr<engine::HttpRequest>& request) {
            return engine::make<engine::HttpResponse>(request, -1);
        });
        wallet.setUserBalance(ECurrency::XP, 0, ECurrencySource::UNKOWN);
        sitDown();
    }
    void sitDown() {
        wallet.setUserBalance(ECurrency::COIN, startBalance, ECurrencySource::UNKOWN);
        wallet.initializeInGameCurrency(ECurrency::COIN, buyIn);
        // The connections already work while the constructor runs, and changes to the wallet can
        // send signals, so the lines are cleared last.
        lines.clear();
    }
    static TableVisit visit(EGameId game, EConnectionMode mode = EConnectionMode::ONLINE) {
        return {.game = game,
                .potGame = game == EGameId::SITNGO ? EGameId::POKER : game,
                .variation = EGameVariation::NONE,
                .mode = mode,
                .buyIn = buyIn};
    }
    // The balance includes the chips at the table. After sitDown() it is still 50,000, and a stack
    // that grows from 1,000 to 1,400 makes this 400.
    int64_t gained() const { return wallet.getUserBalance(ECurrency::COIN) - startBalance; }
    // Returns the signals since the last call, in order.
    Lines told() { return std::exchange(lines, {}); }
    void note(const char* what, EGameId game, int64_t amount) {
        lines.push_back(EGameId_toString(game) + " " + what + " " + std::to_string(amount));
    }

    UserCurrencyManager& wallet = UserCurrencyManager::getInstance();

private:
    // Declared before the connections and so destroyed after them, so no signal can reach a list
    // that is gone.
    Lines lines;
    ScopedConnection xp = SignalManager::currencyBalanceChangedSignal.connect(
        [this](ECurrency currency, int64_t before, int64_t now, int, int, ECurrencySource, int64_t) {
            if (currency == ECurrency::XP)
                lines.push_back("xp " + std::to_string(now - before));
        });
    ScopedConnection won = SignalManager::onPotWin.connect([this](EGameId g, int64_t a) { note("won", g, a); });
    ScopedConnection lost = SignalManager::onPotLose.connect([this](EGameId g, int64_t a) { note("lost", g, a); });
    ScopedConnection paid = SignalManager::onBuyIn.connect([this](EGameId g, int64_t a) { note("paid", g, a); });
};

PokerMoment result(std::vector<PokerMoment::Player> players, bool uncontested = false) {
    return {.phase = PokerPhase::result,
            .players = std::move(players),
            .board = "Kh 9s 4d 4c 2h",
            .uncontested = uncontested};
}

TEST_F(Ledger, RewardsEachPokerResultOnce) {
    // A win names what the player got from the pot, and a loss names their total bet. In the split
    // pot the stack is 1,000 - 210 + 200 = 990, which still counts as a win of 200 and not as a
    // loss of 10. The player who was away has no cards and no total bet, so there is neither a
    // loss nor xp. Where a win gives xp, it is 3 online and 1 offline; a loss gives 1 online and
    // none offline.
    const struct {
        const char* title;
        PokerMoment moment;
        Lines online;
        Lines offline;
    } cases[] = {
        {"the player wins",
         result({{.id = me, .chips = 1'400, .cards = "Ks Kd", .won = 400},
                 {.id = ann, .chips = 1'000, .cards = "Qs Qd", .won = 0}}),
         {"xp 3", "POKER won 400"},
         {"xp 1", "POKER won 400"}},
        {"the player loses",
         result({{.id = me, .chips = 700, .cards = "Js Td", .won = 0, .totalBet = 300},
                 {.id = ann, .chips = 1'600, .cards = "As Kd", .won = 600}}),
         {"POKER lost 300", "xp 1"},
         {"POKER lost 300"}},
        {"the player has folded",
         result({{.id = me, .chips = 900, .action = ActionType::FOLD, .cards = "Js Td", .totalBet = 100},
                 {.id = ann, .chips = 1'100, .cards = "As Kd", .won = 200}}),
         {"POKER lost 100", "xp 1"},
         {"POKER lost 100"}},
        {"the player was away when the cards were dealt",
         result({{.id = me, .chips = 900, .action = ActionType::FOLD},
                 {.id = ann, .chips = 1'100, .cards = "As Kd", .won = 200}}),
         {},
         {}},
        {"all others folded",
         result({{.id = me, .chips = 1'150, .cards = "7d 8s", .won = 150},
                 {.id = ann, .chips = 0, .action = ActionType::FOLD}},
                true),
         {"xp 3", "POKER won 150"},
         {"xp 1", "POKER won 150"}},
        {"all others folded, and could have called",
         result({{.id = me, .chips = 1'150, .cards = "7d 8s", .won = 150}, {.id = ann, .chips = 500, .cards = "2d 3s"}},
                true),
         {"POKER won 150"},
         {"POKER won 150"}},
        {"a split pot, with fewer chips than at the beginning",
         result({{.id = me, .chips = 990, .cards = "As Kd", .won = 200, .totalBet = 210},
                 {.id = ann, .chips = 1'200, .cards = "Ad Ks", .won = 200}}),
         {"xp 3", "POKER won 200"},
         {"xp 1", "POKER won 200"}},
        {"without a result", result({{.id = me, .chips = 1'400}, {.id = ann, .chips = 1'000}}), {}, {}},
        {"the player only watches", result({{.id = ann, .chips = 1'600, .cards = "As Kd", .won = 600}}), {}, {}},
    };
    for (const EConnectionMode mode : {EConnectionMode::ONLINE, EConnectionMode::OFFLINE}) {
        // One ledger goes through all cases of a mode, as at a table where hand follows hand. The
        // balance isn't reset between them, because the stack in each state sets it anew.
        PokerLedger ledger(visit(EGameId::POKER, mode));
        for (const auto& [title, moment, online, offline] : cases) {
            SCOPED_TRACE(title);
            // The same moment before its result. It must give no reward, and it stands between
            // this result and the one of the case before.
            PokerMoment betting = moment;
            betting.phase = PokerPhase::showdown;
            for (const auto& state : {betting.state(), betting.state()})
                ledger.onState(*state, me);
            EXPECT_EQ(told(), Lines{});
            ledger.onState(*moment.state(), me);
            EXPECT_EQ(told(), mode == EConnectionMode::ONLINE ? online : offline);
            ledger.onState(*moment.state(), me);
            EXPECT_EQ(told(), Lines{}) << "a repeated state must not count again";
            // Without a hand there is nothing to compare, as when the player only watches.
            // Otherwise the wallet follows the stack even if no signal went out: 900 chips mean
            // -100 for the player who was away.
            if (const auto own = moment.state()->getHandById(me)) {
                EXPECT_EQ(gained(), own->balance - buyIn);
            }
        }
    }
}

TEST_F(Ledger, TakesTheEntryFeeAndPaysThePrizeOnce) {
    const struct {
        const char* title;
        // What the server sends, in order. Each number is the phase of a state, except for 1, which is the message with
        // the player's final place.
        std::vector<int32_t> story;
        // What the wallet has gained at the end: the entry fee of 1,000 is gone, and the prize of
        // 4,500 for the second place makes it 3,500. It is 0 for a player who leaves while the
        // table fills.
        int64_t gained;
        Lines told;
    } cases[] = {
        {"the player leaves while the table fills", {PokerPhase::created, PokerPhase::filling}, 0, {}},
        {"as usual",
         {PokerPhase::filling, PokerPhase::locked, PokerPhase::locked, PokerPhase::betting, PokerPhase::filling,
          PokerPhase::locked},
         -buyIn,
         {"SITNGO paid 1000"}},
        {"no state said that the seats are closed",
         {PokerPhase::filling, PokerPhase::betweenHands},
         -buyIn,
         {"SITNGO paid 1000"}},
        {"the place",
         {PokerPhase::locked, PokerPhase::result, 1, 1, PokerPhase::betweenHands},
         4'500 - buyIn,
         {"SITNGO paid 1000"}},
        {"the place arrives before the result",
         {PokerPhase::filling, 1, PokerPhase::betting, PokerPhase::result},
         4'500 - buyIn,
         {"SITNGO paid 1000"}},
    };
    for (const auto& [title, story, expected, signals] : cases) {
        SCOPED_TRACE(title);
        sitDown();
        SitNGoLedger ledger(visit(EGameId::SITNGO));
        for (const int32_t step : story) {
            if (step == 1)
                ledger.onRank(2, 4'500);
            else
                ledger.onState(*PokerMoment{.phase = step, .players = {{.id = me, .chips = 3'000}}}.state(), me);
        }
        // The tournament is over for the player if their place has arrived, no matter which phase
        // came last.
        EXPECT_EQ(ledger.isOver(), std::ranges::count(story, 1) > 0);
        EXPECT_EQ(ledger.takeNews().entry, signals.empty() ? 0 : buyIn);
        EXPECT_EQ(ledger.takeNews().entry, 0);
        ledger.leave();
        // After leave(), a place pays nothing more, whether or not one came before. Even the 9,000
        // of the first place must not change the expected gain.
        ledger.onRank(1, 9'000);
        EXPECT_EQ(gained(), expected);
        EXPECT_EQ(told(), signals);
    }
}

// The server removes players who miss too many turns. They may receive a state without their hand before the connection
// ends.
TEST_F(Ledger, PaysThePrizeOfAPlayerWhoWasRemoved) {
    const auto tournament = std::make_shared<SitNGoConfig>();
    tournament->buyInAmount = buyIn;
    tournament->prizeAmounts = {9'000, 4'500};
    const auto tournaments = std::make_shared<SitNGoConfigManager>();
    tournaments->parseJsonData(EGameId::SITNGO, "[]");
    tournaments->addConfig(EGameId::SITNGO, tournament);
    // The ledger gets no message with a place in this test, so it must find the prize through this
    // shared instance.
    SitNGoConfigManager::setInstance(tournaments);
    SitNGoLedger ledger(visit(EGameId::SITNGO));
    ledger.onState(*PokerMoment{.players = {{.id = me}, {.id = ann}}}.state(), me);
    // The player's hand is gone and one opponent remains, which makes the player second.
    ledger.onState(*PokerMoment{.players = {{.id = ann}}}.state(), me);
    ledger.leave();
    EXPECT_EQ(gained(), 4'500 - buyIn);
}

// The player gets their chips and gems back if they have no final place yet.
TEST_F(Ledger, ReturnsTheWholeEntryFeeIfTheServerEnds) {
    for (const bool hasPlace : {false, true}) {
        sitDown();
        // The entry costs gems too: 1 of 5 is taken to the table, so 4 are left once the seats are
        // closed.
        wallet.setUserBalance(ECurrency::GEMS, 5, ECurrencySource::UNKOWN);
        wallet.initializeInGameCurrency(ECurrency::GEMS, 1);
        SitNGoLedger ledger(visit(EGameId::SITNGO));
        ledger.onState(*PokerMoment{.phase = PokerPhase::locked, .players = {{.id = me, .chips = 3'000}}}.state(), me);
        EXPECT_EQ(wallet.getUserBalance(ECurrency::GEMS), 4);
        if (hasPlace)
            ledger.onRank(7, 0);
        // Called twice, since the stake must come back once: a second refund would show as 1,000
        // chips or 1 gem too many.
        ledger.takeBackStake();
        ledger.takeBackStake();
        ledger.leave();
        wallet.addAllPendingCurrenciesToUserBalance();
        EXPECT_EQ(gained(), hasPlace ? -buyIn : 0);
        EXPECT_EQ(wallet.getUserBalance(ECurrency::GEMS), hasPlace ? 4 : 5);
    }
}

TEST_F(Ledger, QuestsCountATournamentPlaceOnce) {
    PlayerAtScreen::setServerTime(1'700'000'000);
    quests::start();
    // The quest asks for nine tasks, so one place doesn't complete it, and a place counted twice
    // would show as 2.
    quests::publish({.quests = {{.id = 1, .type = 4, .tasks = 9, .task = R"("rank":2)"}}}, {});
    quests::player().addUserQuest(1, EUserQuestStatus::RUNNING, 1'800'000'000);
    SitNGoLedger ledger(visit(EGameId::SITNGO));
    for (int i = 0; i < 2; ++i)
        ledger.onRank(2, 4'500);
    EXPECT_EQ(quests::player().getUserQuest(1)->numTasksCompleted, 1);
}

// A player who leaves during a round of Blackjack still gets what it owes them.
TEST_F(Ledger, PaysTheRunningBlackjackRoundOnLeaving) {
    struct Result {
        int outcome;
        int64_t amount;
    };
    // Without results the ledger must work out the payout from the cards. A bet of 3 on a
    // blackjack pays 3 + 4.5, rounded down to 7. Two blackjacks or 18 against 18 return the bet, a
    // player's 22 pays nothing, and a dealer's 22 pays twice the bet. With results, the phase
    // tells what is still owed: 200 + 50 = 250 at 1160, 50 + 70 = 120 at 1161, where the 200 have
    // been paid, and 0 at 1180.
    const struct {
        const char* title;
        int32_t phase;
        const char* own;
        int64_t bet;
        const char* dealer;
        std::vector<Result> results;
        int64_t due;
    } cases[] = {
        {"nothing is paid yet", 1160, "", 0, "", {{11, 200}, {13, 50}}, 250},
        {"wins are paid", 1161, "", 0, "", {{11, 200}, {13, 50}, {12, 70}}, 120},
        {"all is paid", 1180, "", 0, "", {{11, 200}, {13, 50}, {12, 70}}, 0},
        {"a blackjack", 1100, "As Kd", 3, "Ts Qd", {}, 7},
        {"two blackjacks", 1100, "As Kd", 100, "Ah Qd", {}, 100},
        {"busted", 1100, "Ts Kd 2h", 100, "Ts Qd", {}, 0},
        {"the dealer has busted", 1100, "Ts 8d", 100, "Ts Qd 2d", {}, 200},
        {"equal", 1090, "Ts 8d", 100, "9s 9d", {}, 100},
        {"less", 1110, "Ts 7d", 100, "9s 9d", {}, 0},
        {"the player's turn has not ended", 1030, "Ts 9d", 100, "9s 9d", {}, 0},
    };
    for (const auto& one : cases) {
        BlackJackGameState state(5, 100, 1'000, 20'000, 15'000);
        state.phase = one.phase;
        const auto hand = state.addHand(me, false);
        hand->balance = 800;
        hand->cardSets[0] = cardsFromText(one.own);
        hand->betAmounts = {one.bet};
        state.addHand(VADHandClass::dealerId, false)->cardSets[0] = cardsFromText(one.dealer);
        if (!one.results.empty()) {
            const auto score = state.addScoreHand(me);
            score->setNumberOfCardSets(static_cast<int>(one.results.size()));
            for (size_t i = 0; i < one.results.size(); ++i) {
                score->betStates[i] = ActionType{one.results[i].outcome};
                score->betAmounts[i] = one.results[i].amount;
            }
        }
        sitDown();
        BlackJackLedger ledger(visit(EGameId::BLACKJACK));
        ledger.onState(state, me);
        EXPECT_EQ(gained(), 800 - buyIn) << one.title;
        // The amount must be pending as soon as the state arrives, before leave() is called, so
        // that it isn't lost if the app ends here.
        EXPECT_EQ(wallet.getPendingCurrency(ECurrency::COIN), one.due) << one.title << ", and the app is killed";
        ledger.leave();
        ledger.leave();
        EXPECT_EQ(gained(), 800 - buyIn + one.due) << one.title;
        EXPECT_EQ(wallet.getPendingCurrency(ECurrency::COIN), 0) << one.title;
    }
}

// A set of cards in a Blackjack hand: the bet, the player's last action, the result and the payout.
struct BlackJackSet {
    int64_t bet;
    int action = 0;
    int result = 0;
    int64_t paid = 0;
};
BlackJackGameState blackJackState(int32_t phase, int64_t chips, const std::vector<BlackJackSet>& sets) {
    BlackJackGameState state(3, 100, 1'000, 20'000, 15'000);
    state.phase = phase;
    const auto hand = state.addHand(me, false);
    // Null before phase 1150: then only the player's own hand is filled, and result and paid of
    // the sets are ignored.
    const auto score = phase >= 1150 ? state.addScoreHand(me) : nullptr;
    for (const auto& one : {hand, score})
        if (one)
            one->setNumberOfCardSets(static_cast<int>(sets.size()));
    hand->balance = chips;
    for (size_t i = 0; i < sets.size(); ++i) {
        hand->betAmounts[i] = sets[i].bet;
        hand->betStates[i] = ActionType{sets[i].action};
        if (!score)
            continue;
        score->betStates[i] = ActionType{sets[i].result};
        score->betAmounts[i] = sets[i].paid;
    }
    return state;
}

// Until the cards are dealt, the player can take the bet back.
TEST_F(Ledger, ABlackjackBetIsDeductedOnlyAtTheDeal) {
    BlackJackLedger ledger(visit(EGameId::BLACKJACK));
    // The stack falls to 700 with a bet of 300 and is 1,000 again when the bet is taken back. The
    // wallet must follow neither change while the phase is 1000.
    for (const int64_t bet : {0, 300, 0, 500}) {
        ledger.onState(blackJackState(1000, buyIn - bet, {{bet}}), me);
        EXPECT_EQ(gained(), 0);
    }
    EXPECT_EQ(ledger.takeNews().gained, 0);
    // The last bet of 500 is still on the table here, and leaving must not cost it.
    ledger.leave();
    EXPECT_EQ(gained(), 0);

    sitDown();
    // The same bet with a second ledger, but now the phase moves on to 1010, and from then on the
    // 500 chips are gone from the wallet.
    BlackJackLedger other(visit(EGameId::BLACKJACK));
    other.onState(blackJackState(1000, buyIn - 500, {{500}}), me);
    other.onState(blackJackState(1010, buyIn - 500, {{500}}), me);
    EXPECT_EQ(gained(), -500) << "the bet must be deducted once the cards are dealt";
}

TEST_F(Ledger, RewardsEachBlackjackResultOnce) {
    // A win names the whole payout including the bet, so a bet of 200 that is paid 400 gives won
    // 400. Two sets are rewarded one by one: the lost 300 and the won 400 both appear and aren't
    // offset. In the bust after a double, the bet grows from 200 to 400 and is 0 in the state that
    // reports the bust, so the ledger must remember the 400. A set without a bet gives nothing.
    const struct {
        const char* title;
        std::vector<std::pair<int32_t, std::vector<BlackJackSet>>> story;
        Lines told;
    } cases[] = {
        {"won", {{1160, {{200, 101, 11, 400}}}}, {"xp 3", "BLACKJACK won 400"}},
        {"a blackjack", {{1160, {{200, 101, 10, 500}}}}, {"xp 3", "BLACKJACK won 500"}},
        {"a tie", {{1160, {{200, 101, 13, 200}}}, {1170, {{200, 101, 13, 200}}}}, {"xp 2", "BLACKJACK won 200"}},
        {"insured", {{1170, {{200, 106, 12, 200}}}}, {"xp 2", "BLACKJACK won 200"}},
        {"lost", {{1150, {{200, 101, 14}}}, {1180, {{200, 101, 14}}}}, {"BLACKJACK lost 200", "xp 1"}},
        {"one set each",
         {{1150, {{200, 101, 11, 400}, {300, 101, 14}}}, {1160, {{200, 101, 11, 400}, {300, 101, 14}}}},
         {"BLACKJACK lost 300", "xp 1", "xp 3", "BLACKJACK won 400"}},
        // The state that reports the bust no longer contains the bet.
        {"bust after a double",
         {{1030, {{200}}}, {1031, {{400, 104}}}, {1040, {{400, 104}}}, {1050, {{0, 105}}}, {1080, {{0, 105}}}},
         {"BLACKJACK lost 400"}},
        {"the player did not play", {{1150, {{0, 110, 14}}}}, {}},
    };
    for (const auto& [title, story, expected] : cases) {
        SCOPED_TRACE(title);
        sitDown();
        BlackJackLedger ledger(visit(EGameId::BLACKJACK));
        for (const auto& [phase, sets] : story)
            for (int time = 0; time < 2; ++time)
                ledger.onState(blackJackState(phase, 800, sets), me);
        EXPECT_EQ(told(), expected);
    }
}

// When the player reconnects, their hand has ended, and the next one may have begun.
TEST_F(Ledger, RewardsPotsWonWhileDisconnected) {
    // The win is the difference to the stack before the break: 1,300 - 700 = 600. If the
    // difference is 300, it is just the player's own bet coming back, and a stack that is still
    // 700 gives no signal, not even for the loss. A result that arrives in time reports its 600
    // itself, and the difference must not count on top.
    const struct {
        const char* title;
        PokerMoment back;
        Lines told;
    } cases[] = {
        {"the player has won",
         {.phase = PokerPhase::betweenHands, .players = {{.id = me, .chips = 1'300}}},
         {"xp 3", "POKER won 600"}},
        {"the bet was returned", {.phase = PokerPhase::betweenHands, .players = {{.id = me, .chips = 1'000}}}, {}},
        {"the player has lost", {.phase = PokerPhase::betweenHands, .players = {{.id = me, .chips = 700}}}, {}},
        {"just in time",
         result({{.id = me, .chips = 1'300, .cards = "Ks Kd", .won = 600}, {.id = ann, .cards = "Qs Qd", .won = 0}}),
         {"xp 3", "POKER won 600"}},
    };
    const PokerMoment before{.players = {{.id = me, .chips = 700, .bet = 300, .cards = "Ks Kd", .totalBet = 300}}};
    for (const auto& [title, back, expected] : cases) {
        SCOPED_TRACE(title);
        PokerLedger ledger(visit(EGameId::POKER));
        ledger.onState(*before.state(), me);
        ledger.onReturn();
        ledger.onState(*back.state(), me);
        EXPECT_EQ(told(), expected);
        ledger.onState(*back.state(), me);
        EXPECT_EQ(told(), Lines{});
    }
}

// When a player reconnects, the server sends its current state. If the chips that they bought aren't in it, the server
// never received them, and they return to the wallet. Chips that the player buys afterwards count as usual.
TEST_F(Ledger, ReturnsChipsBoughtWithoutAConnection) {
    const auto state = [](int32_t phase, int64_t chips, int64_t prize = 0) {
        TeenPattiGameState table(5, 15'000, 100, 1'000, 20'000, 4, 6'400, 20'000);
        table.phase = phase;
        table.addHand(me, false)->balance = chips;
        if (prize > 0)
            table.addScoreHand(me)->balance = prize;
        return table;
    };
    const struct {
        const char* title;
        // The change of the stack since the player sat down, including bought chips that have arrived.
        int64_t stack;
        int64_t gained;
        Lines told;
    } cases[] = {
        // The player paid the boot for a round that they missed.
        {"they never arrived", -100, -100, {}},
        {"they have arrived", 5'000 - 100, -100, {}},
        {"they never arrived, and the player has won", 1'750, 1'750, {"xp 4", "TEENPATTI won 1750"}},
    };
    // The purchase raises the chips at the table from 1,000 to 6,000. After the break, a stack of
    // 900 can't contain the 5,000, so they go back to the wallet, while 5,900 does contain them.
    // Both times the player is down by the boot of 100. A stack of 2,750 is also too small for the
    // purchase, so the 1,750 on top of the buy-in are a win.
    for (const auto& [title, stack, expected, signals] : cases) {
        SCOPED_TRACE(title);
        sitDown();
        TeenPattiLedger ledger(visit(EGameId::TEENPATTI));
        ledger.onState(state(TeenPattiPhase::betting, buyIn), me);
        ledger.onBuyIn(5'000);
        EXPECT_EQ(wallet.getInGameCurrency(ECurrency::COIN), buyIn + 5'000);
        ledger.onReturn();
        ledger.onState(state(TeenPattiPhase::betting, buyIn + stack), me);
        EXPECT_EQ(wallet.getInGameCurrency(ECurrency::COIN), buyIn + stack);
        EXPECT_EQ(gained(), expected);
        EXPECT_EQ(told(), signals) << "bought chips must not count as a win";

        // The server sends the next state before it receives the new chips, and they arrive while the result is shown.
        ledger.onBuyIn(5'000);
        // No connection was lost this time, so chips missing from the state are still on their way
        // and must stay counted: 900 + 5,000 = 5,900 in the first case.
        ledger.onState(state(TeenPattiPhase::betting, buyIn + stack), me);
        EXPECT_EQ(wallet.getInGameCurrency(ECurrency::COIN), buyIn + stack + 5'000);
        // The stacks in the two results differ by the 5,000 that arrive in between, but the total
        // must not grow by them again. The prize of 700 comes twice and counts once.
        for (const int64_t arrived : {0, 5'000})
            ledger.onState(state(TeenPattiPhase::result, buyIn + stack + 700 + arrived, 700), me);
        EXPECT_EQ(wallet.getInGameCurrency(ECurrency::COIN), buyIn + stack + 5'700);
        EXPECT_EQ(gained(), expected + 700) << "the win must count once";
    }
}

// Each game has its own reward in fame points, and poker has another one at the tables of the world tour.
TEST_F(Ledger, FameDependsOnTheGameBeingPlayed) {
    std::vector<ECurrencySource> sources;
    const ScopedConnection fame = SignalManager::currencyBalanceChangedSignal.connect(
        [&](ECurrency currency, int64_t, int64_t, int, int, ECurrencySource source, int64_t) {
            if (currency == ECurrency::FAMEPOINTS)
                sources.push_back(source);
        });
    // The location is shared state that changes the source for poker, while Blackjack must give
    // the same source at both locations.
    for (const int64_t location : {-1, 2}) {
        SagaMapManager::getInstance().currentLocationId = location;
        PokerLedger(visit(EGameId::POKER))
            .onState(*result({{.id = me, .chips = 1'400, .cards = "Ks Kd", .won = 400}}).state(), me);
        BlackJackLedger(visit(EGameId::BLACKJACK)).onState(blackJackState(1160, 800, {{200, 101, 11, 400}}), me);
    }
    using enum ECurrencySource;
    EXPECT_EQ(sources, (std::vector{POKER_POT_WIN, BLACKJACK_HAND, SAGAMAP_POT_WIN, BLACKJACK_HAND}));
}

} // namespace
