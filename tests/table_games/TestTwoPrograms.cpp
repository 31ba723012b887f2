#include "Classes/rooms/BlackJackHand.h"
#include "Classes/rooms/SitNGoConfigManager.h"
#include "Classes/server/GameRoom.h"
#include "Classes/server/GameServer.h"
#include "Classes/server/RoomManager.h"
#include "Classes/shell/HostedServer.h"
#include "Classes/table/PokerGameManager.h"
#include "Classes/table_games/poker/PokerCardLayer.h"
#include "Classes/table_games/poker/PokerHUDLayer.h"
#include "tests/rooms/RoomRig.h"
#include "tests/table/TableRig.h"

#include <fcntl.h>
#include <poll.h>
#include <sys/wait.h>

// Two players, each with their own process and wallet, play at a table of a server in a third process. One of them
// leaves in the middle of a round.
namespace {

using ActionType = VadBetActionClass::ActionType;

constexpr int64_t fortune = 5'000'000;

// An order to a player's process, which responds with a number.
struct Order {
    // LOOK asks for a number that describes the state that the player sees.
    enum EKind : int32_t { JOIN, ACT, CHIPS, LOOK, LEAVE } kind;
    ActionType action{};
    int64_t amount = 0;
};

size_t boardCardsOf(const VADGameStateClass& state) {
    const auto board = state.getHandById(VADHandClass::boardId);
    return board ? board->cardSets[0].size() : 0;
}

// Combines what a player sees into one number, to compare it with the server's state: the phase, the number of board
// cards, the player's chips and, if they have seen it, their first card.
int64_t describe(const VADGameStateClass& state, int64_t sid) {
    const auto own = state.getHandById(sid);
    if (!own)
        return -1;
    const auto& cards = own->cardSets[0];
    const int64_t card = !cards.empty() && cards[0]->faceUpOwner ? cards[0]->id : 0;
    return ((own->balance * 10'000 + state.phase) * 10 + static_cast<int64_t>(boardCardsOf(state))) * 100 + card;
}

// Loads the list of tournaments, as the app does when it starts.
void loadTournaments() {
    const auto store = std::make_shared<SitNGoConfigManager>();
    store->parseJsonData(EGameId::SITNGO, RoomRig::readFile("sitngo_config_local.json"));
    SitNGoConfigManager::setInstance(store);
}

// Runs a player's app in its own process.
[[noreturn]] void playAlone(int orders, int answers, EGameId game, int64_t userId, int64_t buyIn) {
    TableRig rig;
    TableRig::use<PokerCardLayer, PokerHUDLayer, PokerGameManager>(EGameId::POKER);
    UserDetailManager::inst()->setUserIdInPreferences(userId);
    loadTournaments();
    UserCurrencyManager& wallet = UserCurrencyManager::getInstance();
    wallet.setUserBalance(ECurrency::COIN, fortune, ECurrencySource::UNKOWN);
    wallet.initializeInGameCurrency(ECurrency::COIN, buyIn);
    TableRig::scenes().setBuyInAmount(buyIn);
    for (Order order{}; true;) {
        engine::testing::step(0.02f);
        pollfd waiting{orders, POLLIN, 0};
        if (::poll(&waiting, 1, 1) <= 0)
            continue;
        if (::read(orders, &order, sizeof(order)) != sizeof(order))
            ::_exit(0);
        if (order.kind == Order::JOIN)
            TableRig::open(game, static_cast<int>(order.amount));
        else if (order.kind == Order::ACT)
            TableRig::table()->SendBetActionToServer(order.amount, order.action);
        else if (order.kind == Order::LEAVE)
            TableRig::scenes().changeScene(SceneEnum::MAIN_MENU);
        int64_t answer = wallet.getUserBalance(ECurrency::COIN) - fortune;
        if (const auto table = order.kind == Order::LOOK ? TableRig::table() : nullptr;
            table && table->currentGameState)
            answer = describe(*table->currentGameState, table->getClientInfo()->sid);
        if (::write(answers, &answer, sizeof(answer)) != sizeof(answer))
            ::_exit(1);
    }
}

class Program {
public:
    Program(EGameId game, int64_t user, int64_t buyIn) : userId(user) {
        int down[2];
        int up[2];
        EXPECT_TRUE(::pipe2(down, O_CLOEXEC) == 0 && ::pipe2(up, O_CLOEXEC) == 0);
        orders = down[1];
        answers = up[0];
        process = ::fork();
        if (process == 0) {
            ::close(orders);
            playAlone(down[0], up[1], game, userId, buyIn);
        }
        ::close(down[0]);
        ::close(up[1]);
    }
    Program(const Program&) = delete;
    Program& operator=(const Program&) = delete;
    ~Program() {
        ::close(orders);
        ::close(answers);
        ::kill(process, SIGKILL);
        ::waitpid(process, nullptr, 0);
    }

    // Sends the order. Returns how much the player's wallet has gained since they sat down.
    int64_t tell(const Order& order) const {
        int64_t gained = std::numeric_limits<int64_t>::min();
        EXPECT_EQ(::write(orders, &order, sizeof(order)), static_cast<ssize_t>(sizeof(order)));
        EXPECT_EQ(::read(answers, &gained, sizeof(gained)), static_cast<ssize_t>(sizeof(gained)));
        return gained;
    }

    const int64_t userId;

private:
    int orders = -1;
    int answers = -1;
    pid_t process = -1;
};

struct Player {
    int64_t buyIn;
    const char* cards;
    // One action for each of the player's turns. After these, they don't act any more.
    std::vector<ActionType> actions;
};

struct Case {
    const char* title;
    EGameId game;
    const char* configuration;
    Player leaver;
    Player other;
    // For Blackjack: the dealer's cards, and the next ones in the deck.
    const char* dealer;
    const char* next;
    int32_t dealtPhase;
    // When the player leaves: in this phase, with this many cards on the board, and with at most this many chips in
    // their stack.
    int32_t phase;
    size_t boardCards;
    int64_t stack;
    // The chips that the player gains, or 0 if that depends on the blinds and the dealer's seat. Then one player must
    // have won what the other one has lost.
    int64_t gained;
    int64_t othersGained;

    friend void PrintTo(const Case& each, std::ostream* out) { *out << each.title; }
};

constexpr int64_t anyStack = std::numeric_limits<int64_t>::max();
constexpr int64_t blackjackBet = 1'000;

// The server, with prepared cards. No time passes there while it waits for the players.
class Table {
public:
    Table(EGameId game, const char* configuration) : hosted(HostedServer::create(game, configuration)) {
        ServerConfig& config = hosted->config();
        config.game_id = game;
        config.game_server_port = 0;
        config.main_loop_fps = 2000;
        config.starting_room_bots = 0;
        config.min_players_to_add_bot = 0;
        config.max_players_in_room = game == EGameId::SITNGO ? 2 : config.max_players_in_room;
        port = hosted->server().startServer();
        EXPECT_NE(port, 0);
    }
    ~Table() { hosted->server().stopServer(); }

    // Calls the function with the room and returns its result, or a default value if there is no room yet.
    template <typename Look>
    auto look(Look at) {
        std::lock_guard lock(hosted->server().getLock());
        const auto& rooms = hosted->server().getRoomManager()->getRooms();
        return rooms.empty() ? decltype(at(*rooms.begin()->second)){} : at(*rooms.begin()->second);
    }
    template <typename Condition>
    bool playUntil(Condition condition) {
        return play([&] { return look(condition); });
    }
    // Also ends if the room is removed.
    template <typename Condition>
    bool playWhile(Condition condition) {
        return play([&] { return !look(condition); });
    }

    std::unique_ptr<HostedServer> hosted;
    int port = 0;

private:
    template <typename End>
    static bool play(End isOver) {
        for (int steps = 0; steps < 20'000; ++steps) {
            if (isOver())
                return true;
            engine::testing::moveClocks(0.02);
            std::this_thread::sleep_for(std::chrono::microseconds(300));
        }
        return false;
    }
};

template <typename Condition>
bool waitUntil(Condition condition) {
    for (int tries = 0; tries < 5'000; ++tries) {
        if (condition())
            return true;
        std::this_thread::sleep_for(std::chrono::milliseconds(2));
    }
    return false;
}

std::shared_ptr<VADHandClass> handOf(const GameRoom& room, int64_t userId) {
    for (const auto& [sid, client] : room.clients)
        if (client->userId == userId)
            return room.gameState->getHandById(sid);
    return nullptr;
}

void exchange(VADHandClass& hand, const char* cards) {
    const auto fresh = cardsFromText(cards);
    for (size_t i = 0; i < fresh.size(); ++i)
        hand.cardSets[0].at(i)->id = fresh[i]->id;
}

class TwoPrograms : public testing::TestWithParam<Case> {
protected:
    TwoPrograms() {
        engine::testing::startTest();
        engine::files::addSearchPath(inBuild("/assets"));
        AppConfig::Ins().load();
        ServerLog::setLogLevel(0);
        loadTournaments();
    }

    // Waits until the player's app shows the current state. Until then it may not even have the server's response, and
    // wouldn't send anything.
    static bool waitUntilHeSees(Table& table, const Program& program) {
        return waitUntil([&] {
            const int64_t now = table.look(
                [&](const GameRoom& room) { return describe(*room.gameState, handOf(room, program.userId)->id); });
            return program.tell({Order::LOOK}) == now;
        });
    }
    void sitDown(Table& table) const {
        leaver.tell({Order::JOIN, {}, table.port});
        ASSERT_TRUE(waitUntil([&] { return table.look([](const auto& room) { return room.clients.size(); }) == 1; }));
        other.tell({Order::JOIN, {}, table.port});
        const bool isBlackjack = c.game == EGameId::BLACKJACK;
        const int32_t phase = isBlackjack ? BlackJackPhase::betting : c.dealtPhase;
        ASSERT_TRUE(table.playUntil([&](const GameRoom& room) {
            return room.gameState->phase == phase && room.gameState->getNumberOfPlayerHands() == 2;
        }));
        if (isBlackjack) {
            for (const Program* program : {&leaver, &other}) {
                ASSERT_TRUE(waitUntilHeSees(table, *program));
                program->tell({Order::ACT, ActionType::DEAL, blackjackBet});
                ASSERT_TRUE(waitUntil([&] {
                    return table.look([&](const GameRoom& room) {
                        return handOf(room, program->userId)->getBetState(0) == ActionType::DEAL;
                    });
                }));
            }
            ASSERT_TRUE(table.playUntil([&](const GameRoom& room) { return room.gameState->phase == c.dealtPhase; }));
        }
    }
    void layCards(Table& table) const {
        table.look([&](GameRoom& room) {
            exchange(*handOf(room, leaver.userId), c.leaver.cards);
            exchange(*handOf(room, other.userId), c.other.cards);
            if (const auto dealer = room.gameState->getHandById(VADHandClass::dealerId))
                exchange(*dealer, c.dealer);
            RoomRig::stackDeck(*room.gameState, c.next);
            room.setGSBroadCastPending(true);
            return true;
        });
    }
    bool isMoment(const GameRoom& room) const {
        return room.gameState->phase == c.phase && boardCardsOf(*room.gameState) >= c.boardCards &&
               handOf(room, leaver.userId)->balance <= c.stack;
    }
    // Lets both players act when it's their turn, until the moment at which one of them leaves.
    void playToTheMoment(Table& table) const {
        size_t acted[2] = {};
        int64_t turn = 0;
        const auto getTurn = [&](const GameRoom& room) {
            const auto holder = room.getClientOfId(room.gameState->turnHandId);
            return holder && room.gameState->phase == c.dealtPhase ? holder->userId : 0;
        };
        const auto isDue = [&](const GameRoom& room) {
            turn = getTurn(room);
            const auto& actions = turn == leaver.userId ? c.leaver.actions : c.other.actions;
            return turn != 0 && acted[turn == leaver.userId] < actions.size();
        };
        while (true) {
            ASSERT_TRUE(table.playUntil([&](const GameRoom& room) { return isMoment(room) || isDue(room); }));
            if (table.look([&](const GameRoom& room) { return isMoment(room); }))
                return;
            const bool isLeaver = turn == leaver.userId;
            const ActionType action = (isLeaver ? c.leaver : c.other).actions[acted[isLeaver]++];
            const int64_t chips = table.look([&](const GameRoom& room) { return handOf(room, turn)->balance; });
            const Program& player = isLeaver ? leaver : other;
            ASSERT_TRUE(waitUntilHeSees(table, player));
            player.tell({Order::ACT, action, action == ActionType::ALLIN ? chips : 0});
            ASSERT_TRUE(waitUntil([&] { return table.look(getTurn) != turn; }))
                << "the table refused the player's action";
        }
    }

    const Case& c = GetParam();
    // The players' processes. They are forked from this one, so they must be started before it has threads.
    const Program leaver{c.game, 701, c.leaver.buyIn};
    const Program other{c.game, 702, c.other.buyIn};
};

TEST_P(TwoPrograms, BothWalletsAreRightIfOnePlayerLeaves) {
    {
        Table table(c.game, c.configuration);
        sitDown(table);
        layCards(table);
        playToTheMoment(table);
        ASSERT_TRUE(waitUntilHeSees(table, leaver));
        leaver.tell({Order::LEAVE});
        ASSERT_TRUE(waitUntil([&] { return table.look([](const auto& room) { return room.clients.size(); }) == 1; }));

        // A tournament's room is removed soon after the last hand.
        ASSERT_TRUE(table.playWhile([](const GameRoom& room) {
            const int32_t phase = room.gameState->phase;
            return phase != PokerPhase::betweenHands && phase != TeenPattiPhase::betweenRounds &&
                   phase != BlackJackPhase::cleared;
        }));
        const auto areRight = [&] {
            const int64_t gained = leaver.tell({Order::CHIPS});
            const int64_t others = other.tell({Order::CHIPS});
            return c.gained != 0 ? gained == c.gained && others == c.othersGained : gained > 0 && gained == -others;
        };
        EXPECT_TRUE(waitUntil(areRight)) << "the one who left has gained " << leaver.tell({Order::CHIPS})
                                         << ", the other " << other.tell({Order::CHIPS});
    }
    EXPECT_TRUE(GameThreads::waitForAll(10));
}

using ServerEnds = TwoPrograms;

// If the server ends in the middle of a hand, all players get their bets back, or what they have already won.
TEST_P(ServerEnds, ReturnsAllBets) {
    {
        Table table(c.game, c.configuration);
        sitDown(table);
        layCards(table);
        for (const Program* program : {&leaver, &other}) {
            ASSERT_TRUE(waitUntilHeSees(table, *program));
            EXPECT_LT(program->tell({Order::CHIPS}), 0) << "the player must have placed a bet";
        }
        table.hosted->server().closeDown();
        for (const Program* program : {&leaver, &other}) {
            // In a tournament with two players, both are sure of the second place, which pays more than the entry fee.
            // In Blackjack, the first player has already won with an ace and a king.
            const bool hasWon = c.game == EGameId::SITNGO || (c.game == EGameId::BLACKJACK && program == &leaver);
            EXPECT_TRUE(waitUntil([&] { return program->tell({Order::CHIPS}) == (hasWon ? c.gained : 0); }))
                << program->tell({Order::CHIPS});
        }
    }
    EXPECT_TRUE(GameThreads::waitForAll(10));
}

using enum VadBetActionClass::ActionType;
constexpr const char* pokerFile = "serverconfig_poker_local.conf";
constexpr const char* teenPattiFile = "serverconfig_teenpatti_local.conf";
constexpr const char* blackjackFile = "serverconfig_blackjack_local.conf";
constexpr const char* board = "2c 7d 9s Jc 4h";

const Case cases[] = {
    {"OpenBoard",
     EGameId::POKER,
     pokerFile,
     {60'000, "Ah Ad", {ALLIN, ALLIN}},
     {60'000, "Kh Kd", {ALLIN, ALLIN}},
     "",
     board,
     PokerPhase::betting,
     PokerPhase::runOut,
     5,
     anyStack,
     60'000,
     -60'000},
    {"AllOthersFolded",
     EGameId::POKER,
     pokerFile,
     {60'000, "Ah Ad", {CALL}},
     {60'000, "Kh Kd", {FOLD}},
     "",
     board,
     PokerPhase::betting,
     PokerPhase::collecting,
     0,
     anyStack,
     0,
     0},
    {"UnmatchedBet",
     EGameId::POKER,
     pokerFile,
     {400'000, "Ah Ad", {ALLIN}},
     {60'000, "Kh Kd", {CALL}},
     "",
     board,
     PokerPhase::betting,
     PokerPhase::betting,
     0,
     0,
     -60'000,
     60'000},
    {"TeenPattiShow",
     EGameId::TEENPATTI,
     teenPattiFile,
     {150'000, "Ah Ad Ac", {BLIND}},
     {150'000, "Kh 7d 2c", {SHOW}},
     "",
     "",
     TeenPattiPhase::betting,
     TeenPattiPhase::settling,
     0,
     anyStack,
     0,
     0},
    {"TeenPattiPack",
     EGameId::TEENPATTI,
     teenPattiFile,
     {150'000, "Ah Ad Ac", {BLIND}},
     {150'000, "Kh 7d 2c", {PACK}},
     "",
     "",
     TeenPattiPhase::betting,
     TeenPattiPhase::settling,
     0,
     anyStack,
     0,
     0},
    {"Blackjack",
     EGameId::BLACKJACK,
     blackjackFile,
     {50'000, "Ac Kd", {}},
     {50'000, "Tc 9d", {}},
     "6d 8h",
     "Kc",
     BlackJackPhase::dealt,
     BlackJackPhase::dealt,
     0,
     anyStack,
     1'500,
     1'000},
    {"SitNGo",
     EGameId::SITNGO,
     pokerFile,
     {100'000, "Ah Ad", {}},
     {100'000, "Kh Kd", {}},
     "",
     board,
     PokerPhase::betting,
     PokerPhase::betting,
     0,
     anyStack,
     100'000,
     300'000},
};
const auto getTitle = [](const auto& each) { return std::string(each.param.title); };
INSTANTIATE_TEST_SUITE_P(AtOneTable, TwoPrograms, testing::ValuesIn(cases), getTitle);
// One case for each game.
INSTANTIATE_TEST_SUITE_P(InMidHand, ServerEnds, testing::Values(cases[0], cases[3], cases[5], cases[6]), getTitle);

} // namespace
