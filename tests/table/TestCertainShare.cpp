#include "Classes/cards/TeenPattiGameState_generated.h"
#include "Classes/rooms/SitNGoConfigManager.h"
#include "Classes/rooms/SitNGoGameRoom.h"
#include "Classes/server/EncryptedSocket.h"
#include "Classes/server/schemas/BlackJackGameState_generated.h"
#include "Classes/server/schemas/PokerGameState_generated.h"
#include "Classes/table/BlackJackLedger.h"
#include "Classes/table/ReadGameState.h"
#include "Classes/table/SitNGoLedger.h"
#include "Classes/table/TeenPattiLedger.h"
#include "app_core/settings/EConnectionMode.h"
#include "app_core/wallet/UserCurrencyManager.h"
#include "cmake/Places.h"
#include "engine/files/Files.h"
#include "engine/http/HttpClient.h"
#include "tests/rooms/BlackJackTable.h"
#include "tests/rooms/PokerTable.h"
#include "tests/rooms/TeenPattiTable.h"

#include <gtest/gtest.h>

#include <numeric>
#include <random>

// If a player leaves in the middle of a round, they keep the chips that nobody can take from them any more. They get
// these only once: their wallet gains as many chips as the room takes off the table.
namespace {

using ActionType = VadBetActionClass::ActionType;
using StatePtr = std::shared_ptr<VADGameStateClass>;

constexpr int64_t fortune = 10'000'000;

// A table at the moment when its first player leaves.
struct Moment {
    std::shared_ptr<GameRoom> room;
    std::vector<std::shared_ptr<ClientInfo>> players;
    // Returns the state as the player gets it.
    std::function<StatePtr()> read;
    std::function<std::unique_ptr<TableLedger>()> openLedger;
    std::function<void()> finishRound;
    // Returns the chips that the room pays to the first player in the end.
    std::function<int64_t()> getPayment;
    // Keeps the table alive.
    std::shared_ptr<void> owner;
};

TableVisit visit(EGameId game, int64_t buyIn) {
    return {.game = game,
            .potGame = game,
            .variation = EGameVariation::NONE,
            .mode = EConnectionMode::ONLINE,
            .buyIn = buyIn};
}

template <typename State, typename Wire, typename... Numbers>
StatePtr sendTo(int64_t sid, VADGameStateClass& state, Numbers... numbers) {
    flatbuffers::FlatBufferBuilder builder;
    state.serializeToFlatBufferFinal(builder);
    const auto sent = readGameState<State, Wire>(finishedBody(builder).data(), numbers...);
    // Hide the closed cards, as the server does.
    for (const auto& hand : sent->hands)
        for (const auto& set : hand->cardSets)
            for (const auto& card : set)
                if (!card->faceUpPublic && (hand->id != sid || !card->faceUpOwner))
                    card->id = 100;
    return sent;
}

template <typename Table>
Moment take(std::shared_ptr<Table> table, int32_t result) {
    Moment moment{.room = table->room, .players = table->players, .owner = table};
    moment.getPayment = [player = table->players[0]] { return player->money; };
    moment.finishRound = [table, result] {
        if (table->room->gameState->phase != result)
            table->rig.runTo(*table->room, result);
    };
    return moment;
}

Moment watch(const std::shared_ptr<PokerTable>& table) {
    Moment moment = take(table, PokerPhase::result);
    moment.read = [table] {
        return sendTo<PokerGameState, FBSPokerGameState>(table->players[0]->sid, table->state(), 4, 1, 1, 1, 1);
    };
    moment.openLedger = [] { return std::make_unique<PokerLedger>(visit(EGameId::POKER, 1'000)); };
    return moment;
}

Moment watch(const std::shared_ptr<TeenPattiTable>& table) {
    Moment moment = take(table, TeenPattiPhase::result);
    moment.read = [table] {
        return sendTo<TeenPattiGameState, FBSTeenPattiGameState>(table->players[0]->sid, table->state(), 4, 1, 1, 1, 1,
                                                                 1, 1, 1);
    };
    moment.openLedger = [] { return std::make_unique<TeenPattiLedger>(visit(EGameId::TEENPATTI, 10'000)); };
    return moment;
}

Moment watch(const std::shared_ptr<BlackJackTable>& table) {
    Moment moment = take(table, BlackJackPhase::cleared);
    moment.read = [table] {
        return sendTo<BlackJackGameState, FBSBlackJackGameState>(table->players[0]->sid, table->state(), 4, 1, 1, 1, 1);
    };
    moment.openLedger = [] { return std::make_unique<BlackJackLedger>(visit(EGameId::BLACKJACK, 10'000)); };
    return moment;
}

Moment poker(const std::vector<int64_t>& stacks, const char* actions, int32_t phase, int boardCards = 0,
             const char* cards = "Ah Ad Kh Kd Qh Qd 2c 7d 9s Jc 4h") {
    const auto table = std::make_shared<PokerTable>(stacks);
    table->deal(cards);
    std::istringstream words(actions);
    for (std::string action; words >> action;)
        EXPECT_TRUE(table->act(action));
    table->runUntil([&] {
        return table->state().phase == phase &&
               table->state().getHandById(VADHandClass::boardId)->getNumCards(0) >= boardCards;
    });
    return watch(table);
}

Moment teenPatti(const char* actions, int32_t phase, size_t players = 2) {
    const auto table = std::make_shared<TeenPattiTable>(std::vector<int64_t>(players, 10'000));
    table->deal("Ah Ad Ac Kh 7d 2c Qh 8d 3c");
    EXPECT_TRUE(table->play(actions));
    if (table->state().phase != phase)
        table->rig.runTo(*table->room, phase);
    return watch(table);
}

// Plays a round with bets of 100, up to the phase. Players insure their bet if they can, and the first one also draws
// the cards in `drawn`.
Moment blackJack(const std::string& own, const std::string& dealer, int32_t phase, const std::string& drawn = "") {
    const auto table = std::make_shared<BlackJackTable>(std::vector<int64_t>{10'000, 10'000});
    for (size_t i = 0; i < 2; ++i)
        EXPECT_TRUE(table->act(i, ActionType::DEAL, 100));
    // Cards are dealt from the highest seat down, so the second player's come first.
    RoomRig::stackDeck(table->state(), "Tc 9d " + own + " " + dealer + " " + drawn);
    const int cards = 2 + static_cast<int>(drawn.size() + 1) / 3;
    while (table->state().phase != phase || table->hand(0).getNumCards(0) < cards) {
        if (table->hand(0).getNumCards(0) < cards)
            table->act(0, ActionType::HIT);
        table->rig.frame(*table->room);
        for (size_t i = 0; i < 2 && table->state().phase == BlackJackPhase::insurance; ++i)
            table->act(i, ActionType::INSURE);
    }
    return watch(table);
}

// Chooses random cards and moves, which are always the same for the same seed.
class Chance {
public:
    explicit Chance(uint32_t number) : numbers(number) {}

    int draw(int count) { return static_cast<int>(numbers() % static_cast<uint32_t>(count)); }
    template <typename Choice>
    Choice pick(std::initializer_list<Choice> choices) {
        return choices.begin()[draw(static_cast<int>(choices.size()))];
    }
    std::vector<int64_t> stacks(int fewest, int most) {
        std::vector<int64_t> all(static_cast<size_t>(fewest + draw(most - fewest + 1)));
        for (int64_t& stack : all)
            stack = 500 + 100 * draw(100);
        return all;
    }
    std::string deck() {
        std::vector<int> ids(52);
        std::iota(ids.begin(), ids.end(), 1);
        std::ranges::shuffle(ids, numbers);
        std::string text;
        for (const int id : ids)
            text += VadCardClass(id).getStringRepresentation() + " ";
        return text;
    }

private:
    std::mt19937 numbers;
};

Moment pokerByChance(uint32_t number) {
    Chance chance(number);
    const auto table = std::make_shared<PokerTable>(chance.stacks(2, 4));
    table->deal(chance.deck());
    while (table->state().phase != PokerPhase::showdown) {
        if (table->state().phase == PokerPhase::betting)
            table->act(chance.pick<std::string>({"c", "c", "c", "c", "f", "r400", "a"}));
        table->rig.frame(*table->room, 200);
    }
    return watch(table);
}

Moment teenPattiByChance(uint32_t number) {
    Chance chance(number);
    using enum EGameVariation;
    const auto variation = chance.pick({NONE, TPT_MUFLIS, TPT_AK47, TPT_4xBLIND});
    const auto table = std::make_shared<TeenPattiTable>(chance.stacks(2, 4), variation);
    table->deal(chance.deck());
    while (table->state().phase != TeenPattiPhase::settling) {
        if (table->state().phase == TeenPattiPhase::sideShowAsked)
            table->play(chance.pick({"yes", "no"}));
        else if (table->state().phase == TeenPattiPhase::betting)
            table->play(chance.pick({"look", "blind", "chaal", "CHAAL", "pack", "sideshow", "show", "show"}));
        table->rig.frame(*table->room, 200);
    }
    return watch(table);
}

Moment blackJackByChance(uint32_t number) {
    Chance chance(number);
    const auto table = std::make_shared<BlackJackTable>(chance.stacks(1, 3));
    RoomRig::stackDeck(table->state(), chance.deck());
    for (size_t i = 0; i < table->players.size(); ++i)
        EXPECT_TRUE(table->act(i, ActionType::DEAL, 1 + chance.draw(500)));
    // If everybody has busted, there is no settling phase.
    while (table->state().phase != BlackJackPhase::settling && table->state().phase != BlackJackPhase::clearing) {
        for (size_t i = 0; i < table->players.size(); ++i)
            table->act(i, chance.pick({ActionType::HIT, ActionType::HIT, ActionType::HIT, ActionType::STAND,
                                       ActionType::DOUBLEDOWN, ActionType::SPLIT, ActionType::INSURE,
                                       ActionType::DONT_INSURE}));
        table->rig.frame(*table->room, 200);
    }
    return watch(table);
}

// Plays the first hand of a tournament that is full. The places pay 400,000, 200,000 and 100,000.
Moment tournament(int seats) {
    struct Table {
        explicit Table(int count)
            : rig("poker", "game_id=SITNGO\nmax_players_in_room=" + std::to_string(count) + "\n") {}
        RoomRig rig;
        std::shared_ptr<SitNGoGameRoom> room;
        std::vector<std::shared_ptr<ClientInfo>> players;
    };
    const auto table = std::make_shared<Table>(seats);
    const auto store = std::make_shared<SitNGoConfigManager>();
    store->parseJsonData(EGameId::SITNGO, RoomRig::readFile("sitngo_config_local.json"));
    SitNGoConfigManager::setInstance(store);
    const auto config = store->getConfigAtIndex(EGameId::SITNGO, 0);
    table->room = std::make_shared<SitNGoGameRoom>(1, false, table->rig.config, config, EGameVariation::NONE);
    for (int i = 0; i < seats; ++i) {
        table->players.push_back(RoomRig::player(config->buyInAmount));
        table->room->addPlayer(table->players.back());
    }
    table->room->startGame();
    table->rig.runTo(*table->room, PokerPhase::betting);
    Moment moment = take(table, PokerPhase::result);
    moment.getPayment = [table] { return table->room->getPrizeAmount(table->players[0]->sid); };
    moment.read = [table] {
        return sendTo<PokerGameState, FBSPokerGameState>(table->players[0]->sid, *table->room->gameState, 4, 1, 1, 1,
                                                         1);
    };
    moment.openLedger = [config] {
        return std::make_unique<SitNGoLedger>(visit(EGameId::SITNGO, config->buyInAmount));
    };
    return moment;
}

enum class EWay { LEAVES, IS_KILLED, LOSES_LINE, SERVER_ENDS };

// Lets the first player leave in the given way. Returns how many chips from the table belong to them afterwards.
int64_t go(const Moment& moment, EWay way) {
    UserCurrencyManager& wallet = UserCurrencyManager::getInstance();
    wallet.setUserBalance(ECurrency::COIN, fortune, ECurrencySource::UNKOWN);
    wallet.addToPendingCurrency(ECurrency::COIN, -wallet.getPendingCurrency(ECurrency::COIN));
    const auto ledger = moment.openLedger();
    const int64_t sid = moment.players[0]->sid;
    const StatePtr state = moment.read();
    wallet.initializeInGameCurrency(ECurrency::COIN, state->getHandById(sid)->balance);
    ledger->onState(*state, sid);
    // The table continues without the player, until it gives up their seat.
    if (way == EWay::LOSES_LINE) {
        moment.players[0]->socket = std::make_shared<EncryptedSocket>();
        moment.finishRound();
    }
    if (way == EWay::SERVER_ENDS) {
        ledger->takeBackStake();
    } else {
        moment.room->removeUserFromRoom(sid);
        if (way != EWay::LOSES_LINE)
            moment.finishRound();
    }
    if (way != EWay::IS_KILLED)
        ledger->leave();
    EXPECT_EQ(wallet.getPendingCurrency(ECurrency::COIN) == 0, way != EWay::IS_KILLED);
    return wallet.getInGameCurrency(ECurrency::COIN) + wallet.getPendingCurrency(ECurrency::COIN);
}

class CertainShares : public testing::Test {
protected:
    CertainShares() {
        engine::testing::startTest();
        engine::files::addSearchPath(inBuild("/assets"));
        engine::http().setAnswer([](const engine::RefPtr<engine::HttpRequest>& request) {
            return engine::make<engine::HttpResponse>(request, -1);
        });
    }
};

TEST_F(CertainShares, ArePaidOnceIfThePlayerLeaves) {
    const std::vector<int64_t> even{1'000, 1'000};
    const struct {
        const char* title;
        std::function<Moment()> play;
        int64_t chips;
        // The chips of all players, including the one who has left.
        int64_t chipsOfAll;
    } cases[] = {
        {"poker: the board is complete, and the player has the best hand",
         [&] { return poker(even, "a a", PokerPhase::runOut, 5); }, 2'000, 2'000},
        {"poker: shortly before the player is paid", [&] { return poker(even, "a a", PokerPhase::showdown, 5); }, 2'000,
         2'000},
        {"poker: two cards are still to be dealt", [&] { return poker(even, "a a", PokerPhase::runOut, 3); }, 0, 2'000},
        {"poker: all others have folded",
         [] { return poker({1'000, 1'000, 1'000}, "r300 f f", PokerPhase::collecting); }, 1'150, 3'000},
        {"poker: nobody could match the player's bet",
         [] { return poker({729'300, 92'000, 92'000}, "a", PokerPhase::betting); }, 637'300, 913'300},
        {"Teen Patti: the cards are open", [] { return teenPatti("see chaal show", TeenPattiPhase::settling); }, 10'600,
         20'000},
        {"Teen Patti: the last opponent has packed", [] { return teenPatti("blind pack", TeenPattiPhase::settling); },
         10'200, 20'000},
        {"Blackjack: the player has one, and the dealer can't",
         [] { return blackJack("Ac Kd", "6d 8h", BlackJackPhase::dealt); }, 10'150, 0},
        {"Blackjack: the player has one, and the dealer may",
         [] { return blackJack("Ac Kd", "Td 8h", BlackJackPhase::dealt); }, 10'000, 0},
        {"Blackjack: the player has one, and the dealer doesn't",
         [] { return blackJack("Ac Kd", "Td 8h", BlackJackPhase::turn); }, 10'150, 0},
        {"Blackjack: 21 with three cards, during the player's turn",
         [] { return blackJack("8c 7c", "Td 8h", BlackJackPhase::turn, "6c"); }, 10'000, 0},
        {"Blackjack: insured, before the bet is returned",
         [] { return blackJack("8c 9c", "Ah Ks", BlackJackPhase::pushes); }, 9'950, 0},
        {"Blackjack: insured, after the bet was returned",
         [] { return blackJack("8c 9c", "Ah Ks", BlackJackPhase::clearing); }, 9'950, 0},
        {"Sit-and-Go: one player more than there are prizes", [] { return tournament(4); }, 0, 0},
        {"Sit-and-Go: three are left", [] { return tournament(3); }, 100'000, 0},
        {"Sit-and-Go: two are left", [] { return tournament(2); }, 200'000, 0},
    };
    for (const auto& [title, play, chips, chipsOfAll] : cases) {
        SCOPED_TRACE(title);
        const Moment moment = play();
        EXPECT_EQ(go(moment, EWay::LEAVES), chips);
        EXPECT_EQ(moment.getPayment(), chips) << "the room must pay the same";
        int64_t sum = 0;
        for (const auto& player : moment.players)
            sum += player->money;
        if (chipsOfAll > 0) {
            EXPECT_EQ(sum, chipsOfAll);
        }
    }
    for (const EWay way : {EWay::LOSES_LINE, EWay::IS_KILLED})
        EXPECT_EQ(go(cases[0].play(), way), 2'000);
}

// The cards have decided the round, but no result has been sent yet. A player who leaves at this moment must get the
// same as if they stayed. So the app and the room must use the same code to find out what a hand wins.
TEST_F(CertainShares, EqualWhatThePlayerWinsByStaying) {
    const std::pair<const char*, Moment (*)(uint32_t)> games[] = {
        {"poker", pokerByChance}, {"Teen Patti", teenPattiByChance}, {"Blackjack", blackJackByChance}};
    for (const auto& [game, play] : games) {
        int wins = 0;
        for (uint32_t number = 0; number < 250; ++number) {
            SCOPED_TRACE(std::string(game) + ", " + std::to_string(number));
            const Moment stays = play(number);
            const int64_t before = stays.getPayment();
            const int64_t atServersEnd = go(stays, EWay::SERVER_ENDS);
            stays.finishRound();
            const int64_t chips = stays.getPayment();
            wins += chips > before;
            ASSERT_EQ(atServersEnd, chips) << "the winner gets the pot, so no other bet is returned";
            const Moment leaves = play(number);
            ASSERT_EQ(go(leaves, EWay::LEAVES), chips);
            ASSERT_EQ(leaves.getPayment(), chips) << "the room must pay the same";
        }
        EXPECT_GT(wins, 20) << game;
    }
}

// Bets and entry fees that are still undecided are returned. A bet that the dealer's cards have decided isn't.
TEST_F(CertainShares, IncludeUndecidedBetsIfTheServerEnds) {
    EXPECT_EQ(go(poker({1'000, 1'000}, "a a", PokerPhase::runOut, 3), EWay::SERVER_ENDS), 1'000);
    // The winner has left with the pot.
    const Moment lost = poker({1'000, 1'000}, "a a", PokerPhase::runOut, 5, "Kh Kd Ah Ad 2c 7d 9s Jc 4h");
    lost.room->removeUserFromRoom(lost.players[1]->sid);
    EXPECT_EQ(go(lost, EWay::SERVER_ENDS), 0);
    EXPECT_EQ(go(blackJack("8c 9c", "Ah 8s", BlackJackPhase::peek), EWay::SERVER_ENDS), 10'000);
    EXPECT_EQ(go(blackJack("8c 9c", "Ah 8s", BlackJackPhase::turn), EWay::SERVER_ENDS), 9'950);
    EXPECT_EQ(go(tournament(4), EWay::SERVER_ENDS), 100'000);
}

// The connection is lost between two rounds. The next round begins while the player's seat is kept, and must not cost
// them any chips.
TEST_F(CertainShares, AreKeptIfTheConnectionIsLost) {
    const std::function<Moment()> cases[] = {
        // The player would have to post the big blind.
        [] { return poker({1'000, 1'000, 1'000}, "f f", PokerPhase::betweenHands); },
        [] { return teenPatti("pack pack", TeenPattiPhase::betweenRounds, 3); },
        // The cards have been dealt, and the boot must be paid next.
        [] { return teenPatti("pack pack", TeenPattiPhase::dealt, 3); },
    };
    for (const auto& play : cases) {
        const Moment moment = play();
        const int64_t chips = moment.players[0]->money;
        EXPECT_EQ(go(moment, EWay::LOSES_LINE), chips);
        EXPECT_EQ(moment.getPayment(), chips) << "the room must pay the same";
    }
}

// Before a player leaves, the table warns them of the chips that they would lose.
TEST_F(CertainShares, AreNotPartOfTheLossWarning) {
    const std::pair<std::function<Moment()>, int64_t> cases[] = {
        {[] { return poker({729'300, 92'000, 92'000}, "a", PokerPhase::betting); }, 92'000},
        {[] { return poker({1'000, 1'000}, "a a", PokerPhase::runOut, 5); }, 0},
        {[] { return blackJack("Ac Kd", "6d 8h", BlackJackPhase::dealt); }, 0},
        {[] { return tournament(4); }, 100'000},
        {[] { return tournament(2); }, 0},
    };
    for (const auto& [play, loss] : cases) {
        const Moment moment = play();
        const auto ledger = moment.openLedger();
        ledger->onState(*moment.read(), moment.players[0]->sid);
        EXPECT_EQ(ledger->getLossOnLeaving(), loss);
    }
}

} // namespace
