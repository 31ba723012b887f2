/*
 * Plays rounds of three card games against real servers over TCP and checks what the player is
 * paid or told. Each Play struct supplies the part that depends on the game: it reads a state from
 * a message, decides whether the player must act, writes the answer, and keeps what the test needs
 * from the states it sees. TcpTable joins such a player to a server, and playTo runs both until a
 * state meets the test's condition. The tests then compare that state with the values kept on the
 * way.
 */
#include "Classes/cards/ChaadarGameState_generated.h"
#include "Classes/cards/TeenPattiGameState.h"
#include "Classes/cards/TeenPattiGameState_generated.h"
#include "Classes/cards/TeenPattiHand.h"
#include "Classes/rooms/BlackJackGameServer.h"
#include "Classes/rooms/BlackJackGameState.h"
#include "Classes/rooms/BlackJackHand.h"
#include "Classes/rooms/ChaadarBot.h"
#include "Classes/rooms/ChaadarGameServer.h"
#include "Classes/rooms/ChaadarGameState.h"
#include "Classes/rooms/TeenPattiGameServer.h"
#include "Classes/server/schemas/BlackJackGameState_generated.h"
#include "tests/rooms/TablePlayer.h"

#include <gtest/gtest.h>

using ActionType = VadBetActionClass::ActionType;

namespace {

// A player who bets blind as long as possible, then asks for the show.
struct TeenPattiPlay {
    using State = TeenPattiGameState;

    // The zeros are placeholders, and the message then fills in the real values.
    static std::shared_ptr<State> read(const uint8_t* body) {
        auto state = std::make_shared<State>(0, 0, 0, 0, 0, 0, 0, 0);
        state->deserializeFromFlatBuffer(&readBody<FBSTeenPattiGameState>(body));
        return state;
    }
    static bool isDue(const State& state, int64_t sid) {
        return (state.phase == TeenPattiPhase::betting && state.turnHandId == sid) ||
               (state.phase == TeenPattiPhase::sideShowAsked && state.sideShowHandId == sid);
    }
    static MsgType answer(const std::shared_ptr<State>& state, int64_t sid, flatbuffers::FlatBufferBuilder& builder) {
        const auto& own = static_cast<const TeenPattiHand&>(*state->getHandById(sid));
        if (state->phase == TeenPattiPhase::sideShowAsked)
            return writeBet(builder, ActionType::SIDE_SHOW_DECLINE);
        // Ask for a side show, which is refused, since the player hasn't seen their cards. The server sends the state
        // again, so that they can go on.
        if (!std::exchange(hasErred, true))
            return writeBet(builder, ActionType::SIDE_SHOW);
        // The show is tried before betting on, so the round ends as soon as the rules allow it.
        if (state->canCallShow(sid))
            return writeBet(builder, ActionType::SHOW);
        return writeBet(builder, own.cardsSeen ? ActionType::CHAAL : ActionType::BLIND);
    }

    // Open bets are not counted here, unlike the pot and the stacks. The sums are compared between
    // settling and result.
    static int64_t chipsAt(const State& state) {
        int64_t chips = state.getHandById(VADHandClass::potId)->balance;
        for (const auto& hand : state.getPlayerHandList())
            chips += hand->balance;
        return chips;
    }
    void look(const State& state, int64_t sid) {
        if (seats == 0)
            seats = state.numberOfSeats;
        const auto own = state.getHandById(sid);
        // Settling comes before the payment, so this keeps the stack and the chips as they were
        // just before. Each later round overwrites them, so that they belong to the round whose
        // result the test looks at.
        if (own && state.phase == TeenPattiPhase::settling) {
            stackBefore = own->balance;
            chipsBefore = chipsAt(state);
        }
    }

    static inline bool hasErred = false;
    int32_t seats = 0;
    int64_t stackBefore = -1;
    int64_t chipsBefore = -1;
};

constexpr int64_t blackjackBet = 500;

// A player who bets and stands.
struct BlackjackPlay {
    using State = BlackJackGameState;

    static std::shared_ptr<State> read(const uint8_t* body) {
        auto state = std::make_shared<State>(0, 0, 0, 0, 0);
        state->deserializeFromFlatBuffer(&readBody<FBSBlackJackGameState>(body));
        return state;
    }
    static bool isDue(const State& state, int64_t sid) {
        // The player must have a hand at this point, since the lookup is dereferenced without a
        // check.
        const auto& own = static_cast<const BlackJackHand&>(*state.getHandById(sid));
        // An empty bet state means that the player hasn't bet yet. Without this condition, the bet
        // would be sent again for every state of the betting phase.
        return (state.phase == BlackJackPhase::betting && own.getBetState(0) == ActionType::NONE) ||
               (state.phase == BlackJackPhase::insurance && own.isAskedForInsurance()) ||
               (state.phase == BlackJackPhase::turn && state.turnHandId == sid);
    }
    static MsgType answer(const std::shared_ptr<State>& state, int64_t, flatbuffers::FlatBufferBuilder& builder) {
        if (state->phase == BlackJackPhase::betting)
            return writeBet(builder, ActionType::DEAL, blackjackBet);
        // Insurance is declined and no bet is doubled, so the round costs exactly the first bet.
        return writeBet(builder, state->phase == BlackJackPhase::turn ? ActionType::STAND : ActionType::DONT_INSURE);
    }
    void look(const State& state, int64_t) { seats = state.numberOfSeats; }

    int32_t seats = 0;
};

// A player who makes the best move.
struct ChaadarPlay {
    using State = ChaadarGameState;

    static std::shared_ptr<State> read(const uint8_t* body) {
        auto state = std::make_shared<State>(0, 0, 0, 0, 0);
        state->deserializeFromFlatBuffer(&readBody<FBSChaadarGameState>(body));
        return state;
    }
    static bool isDue(const State& state, int64_t sid) {
        return state.phase == ChaadarPhase::turn && state.turnHandId == sid;
    }
    static MsgType answer(const std::shared_ptr<State>& state, int64_t sid, flatbuffers::FlatBufferBuilder& builder) {
        // The server's own bot logic picks the move, working on the state as the client received
        // it.
        ChaadarBot::playTurnAndReturnMoveActionForSID(state, sid, 100).serializeToFlatBuffer(builder);
        return MsgType::vadCardMoveAction;
    }
    void look(const State& state, int64_t) { seats = state.numberOfSeats; }

    int32_t seats = 0;
};

// A server with the packaged configuration on a free port, and a player who has joined it. Turns have practically no
// time limit, so that the result doesn't depend on how busy the machine is.
template <typename Server, typename Play>
struct TcpTable {
    using Player = TablePlayer<Play>;

    TcpTable(const std::string& game, EGameId id, int64_t money)
        : rig(game, "game_server_port=0\nserver_log_level=0\nmain_loop_fps=2000\nbet_timout=100000000\n"),
          server(std::make_unique<Server>(rig.config)),
          player(std::make_unique<Player>(server->startServer(), id, money)) {}
    // The player leaves before the server stops, and the threads must have ended before the rig is
    // destroyed after this body.
    ~TcpTable() {
        player.reset();
        server.reset();
        EXPECT_TRUE(GameThreads::waitForAll(10));
    }

    // Plays until the player has a hand and the condition holds. Returns that state.
    typename Player::StatePtr playTo(const std::function<bool(const typename Play::State&)>& condition) {
        typename Player::StatePtr state;
        // A failure here doesn't stop the test. The state returned is then the last one seen,
        // which may not meet the condition and may be null.
        EXPECT_TRUE(playUntil<Player>(rig, {player.get()}, 15, [&] {
            state = player->lastState();
            return state && state->getHandById(player->sid) && condition(*state);
        }));
        return state;
    }

    // Members are initialized in this order: the server needs the rig's configuration, and the
    // player needs the port that the server returns.
    RoomRig rig;
    std::unique_ptr<Server> server;
    std::unique_ptr<Player> player;
};

} // namespace

TEST(RoundsOverTcp, TeenPattiPaysTheWinner) {
    TcpTable<TeenPattiGameServer, TeenPattiPlay> table("teenpatti", EGameId::TEENPATTI, 150'000);
    const auto state = table.playTo(
        [&](const auto& s) { return s.phase == TeenPattiPhase::result && s.getscoreHand(table.player->sid); });
    const int64_t sid = table.player->sid;
    const auto saw = table.player->whatHeSaw();
    EXPECT_EQ(saw.seats, 5);
    EXPECT_EQ(state->getHandById(sid)->balance, saw.stackBefore + state->getscoreHand(sid)->balance);
    // The remainder of a pot that can't be divided equally is paid to nobody.
    EXPECT_LT(saw.chipsBefore - TeenPattiPlay::chipsAt(*state), static_cast<int64_t>(state->scoreHands.size()));
    // Chips may be lost in the division, but none may appear. If three hands shared 1000 chips,
    // each would get 333 and 1 would be lost, which is less than 3. With a single winner nothing
    // may be lost.
    EXPECT_GE(saw.chipsBefore, TeenPattiPlay::chipsAt(*state));
}

TEST(RoundsOverTcp, BlackjackPaysTheResult) {
    constexpr int64_t money = 20'000;
    TcpTable<BlackJackGameServer, BlackjackPlay> table("blackjack", EGameId::BLACKJACK, money);
    const auto state = table.playTo([](const auto& s) { return s.phase == BlackJackPhase::clearing; });
    EXPECT_EQ(table.player->whatHeSaw().seats, 3);
    const auto result = state->getscoreHand(table.player->sid);
    ASSERT_TRUE(result);
    // The score hand's bet is all that comes back, including the stake. A returned 500 leaves the
    // player with 20000 again, and 0 leaves 19500.
    EXPECT_EQ(state->getHandById(table.player->sid)->balance, money - blackjackBet + result->betAmounts[0]);
}

TEST(RoundsOverTcp, ChaadarReportsTheFinalPlace) {
    constexpr int64_t buyIn = 10'000;
    TcpTable<ChaadarGameServer, ChaadarPlay> table("chaadar", EGameId::CHAADAR, buyIn);
    // The rank is 0 until the server has told the player their place, so this waits for that
    // message and not for a phase.
    const auto state = table.playTo([&](const auto&) { return table.player->toldPlace().rank != 0; });
    EXPECT_EQ(table.player->whatHeSaw().seats, 4);
    EXPECT_TRUE(state->isTableFull());
    const auto own = state->getHandById(table.player->sid);
    // The prize is reported in the message and doesn't change the balance of the hand.
    EXPECT_EQ(own->balance, buyIn);
    // Equal scores share a place and use up only one, which is why a set collects the better
    // scores. Scores of 30, 20, 20 and 10 give the places 1, 2, 2 and 3.
    std::set<int64_t> better;
    for (const auto& hand : state->getPlayerHandList()) {
        if (hand->scores[0] > own->scores[0])
            better.insert(hand->scores[0]);
    }
    const auto [rank, prize, points] = table.player->toldPlace();
    EXPECT_EQ(rank, static_cast<int32_t>(better.size()) + 1);
    // The first place gets three times the buy-in, 30000, and the other places get nothing.
    EXPECT_EQ(prize, rank == 1 ? 3 * buyIn : 0);
}
