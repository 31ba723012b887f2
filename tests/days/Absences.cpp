#include "Classes/buy_in/WayToTable.h"
#include "Classes/cards/TeenPattiGameState.h"
#include "Classes/rooms/BlackJackGameState.h"
#include "Classes/rooms/CertainShare.h"
#include "Classes/rooms/ChaadarBot.h"
#include "Classes/rooms/ChaadarGameState.h"
#include "Classes/rooms/PokerGameState.h"
#include "Classes/rooms/SitNGoConfigManager.h"
#include "Classes/server/GameRoom.h"
#include "Classes/server/GameServer.h"
#include "Classes/server/RoomManager.h"
#include "Classes/shell/SceneManager.h"
#include "Classes/table/GameManager.h"
#include "Classes/table/TableLedger.h"
#include "app_core/settings/AppSettings.h"
#include "app_core/settings/EGameVariation.h"
#include "app_core/ui_core/SceneEnum.h"
#include "app_core/wallet/UserCurrencyManager.h"
#include "desktop/RemoteServers.h"
#include "engine/files/Files.h"
#include "tests/days/ManyDays.h"
#include "tests/days/Player.h"
#include "tests/rooms/TablePlayer.h"

#include <fmt/format.h>

// The player puts the app in the background in the middle of a round, while others join the table and leave it. Whether
// the player returns or the system ends the app, their wallet must match the chips that the table's server has for
// them.
namespace {

using ActionType = VadBetActionClass::ActionType;

// A Tuesday, 10:00 GMT.
constexpr int64_t morning = 1'798'538'400;
constexpr int64_t fortune = 5'000'000;
// In seconds. After each step of this length, the test sleeps for a moment, so that the servers' threads can keep up.
constexpr double pace = 0.1;
constexpr double longestWait = 120;
constexpr double betweenOthers = 7;

struct Game {
    EGameId id;
    int64_t buyIn;
};
constexpr Game games[] = {{EGameId::POKER, 20'000},
                          {EGameId::SITNGO, 100'000},
                          {EGameId::BLACKJACK, 20'000},
                          {EGameId::TEENPATTI, 150'000},
                          {EGameId::CHAADAR, 10'000}};

struct Absence {
    std::string name;
    Game game;
    int seconds;
    bool comesBack;
};

constexpr std::string_view usual[] = {"POKER, 60 s, ended there", "SITNGO, 5 s, back", "BLACKJACK, 60 s, back",
                                      "TEENPATTI, 5 s, ended there", "CHAADAR, 60 s, ended there"};

// A player who only takes a seat and never acts.
struct Onlooker {
    struct State {};
    static std::shared_ptr<State> read(const uint8_t*) { return std::make_shared<State>(); }
    void look(const State&, int64_t) {}
};

int64_t chipsInWallet() {
    const UserCurrencyManager& wallet = UserCurrencyManager::getInstance();
    return wallet.getUserBalance(ECurrency::COIN) + wallet.getPendingCurrency(ECurrency::COIN);
}

// The player at an online table. Its server runs in the same process and goes on while the app is in the background.
class Seat {
public:
    Seat(Visit& visit, const Game& played) : player(visit), game(played), server(*servers.find(played.id)) {
        UserCurrencyManager& wallet = UserCurrencyManager::getInstance();
        wallet.setUserBalance(ECurrency::COIN, fortune, ECurrencySource::UNKOWN);
        wallet.setUserBalance(ECurrency::GEMS, 0, ECurrencySource::UNKOWN);
        // A player who has lost everything would buy in again, and the test counts only one buy-in.
        AppSettings::getInstance().setIsAutoBuyInOn(false);
        SceneManager::getInst()->setContextVariables(game.id, EGameVariation::NONE, EConnectionMode::ONLINE);
        if (const auto tournaments = SitNGoConfigManager::getInstance())
            tournaments->currentConfig = tournaments->getConfigForBuyIn(game.id, game.buyIn);
        WayToTable::sitDown(game.buyIn, 0);
    }

    static std::shared_ptr<GameManager> table() { return SceneManager::getInst()->getGameManager(); }

    // Plays until the player has acted and has chips at stake.
    void playIntoARound() {
        for (double passed = 0; passed < longestWait; passed += pace) {
            pass(pace);
            ASSERT_TRUE(table()) << "the player was removed from the table";
            if (sid < 0 && table()->canSend())
                sid = table()->getClientInfo()->sid;
            if (answered && table()->ledger().getLossOnLeaving() > 0)
                return;
            act();
        }
        player.savePicture("absences_failed");
        FAIL() << "no round has begun";
    }

    void pass(double seconds) {
        for (double passed = 0; passed < seconds; passed += pace) {
            player.advance(pace);
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
            look();
            if ((untilOthers -= pace) < 0)
                changeOthers();
        }
    }

    // Fails the test unless the wallet matches the server's chips. The server's last state may not have reached the
    // screen yet, so this runs frames in which no game time passes, and retries a few times.
    void expectRightChips(const char* when) {
        const auto expected = [this] { return fortune - game.buyIn + chipsAtServer; };
        for (int looks = 0; looks < 10; ++looks) {
            look();
            for (int waits = 0; waits < 100; ++waits) {
                engine::testing::step(0);
                std::this_thread::sleep_for(std::chrono::milliseconds(1));
                if (chipsInWallet() == expected())
                    return;
            }
            pass(0.5);
        }
        ADD_FAILURE() << when << " the player has " << chipsInWallet() << " instead of " << expected();
    }

private:
    // Sets chipsAtServer to the chips that the player would keep if they left now. If they have lost their seat, the
    // last number stays.
    void look() {
        const std::lock_guard lock(server.getLock());
        for (const auto& [id, room] : server.getRoomManager()->getRooms())
            if (const auto hand = room->gameState ? room->gameState->getHandById(sid) : nullptr)
                chipsAtServer = countChips(*room, *hand);
    }
    int64_t countChips(GameRoom& room, const VADHandClass& hand) const {
        const VADGameStateClass& state = *room.gameState;
        switch (game.id) {
        case EGameId::POKER:
            return hand.balance + CertainShare::inPoker(static_cast<const PokerGameState&>(state), sid).total();
        case EGameId::TEENPATTI:
            return hand.balance + CertainShare::inTeenPatti(static_cast<const TeenPattiGameState&>(state), sid);
        case EGameId::BLACKJACK:
            return hand.balance + CertainShare::inBlackJack(static_cast<const BlackJackGameState&>(state), sid);
        default:
            break;
        }
        if (room.isPlaceFinal(sid))
            return room.getPrizeAmount(sid);
        const bool isSitNGo = game.id == EGameId::SITNGO;
        if (state.phase < (isSitNGo ? PokerPhase::locked : ChaadarPhase::locked))
            return game.buyIn;
        return isSitNGo ? CertainShare::inTournament(
                              state, sid, *SitNGoConfigManager::getInstance()->getConfigForBuyIn(game.id, game.buyIn))
                        : 0;
    }

    // Lets another player join the table, or the last one leave.
    void changeOthers() {
        untilOthers = betweenOthers;
        if (others)
            others.reset();
        else
            others.emplace(server.getPort(), game.id, game.buyIn,
                           TablePlayer<Onlooker>::Account{.userId = ++lastOther});
    }

    // Makes a move that keeps the player in the round, once for each state.
    void act() {
        const auto state = table()->currentGameState;
        const auto own = state ? state->getHandById(sid) : nullptr;
        if (!own || state == answered)
            return;
        const bool hasTurn = state->turnHandId == sid;
        if (state->phase == PokerPhase::betting && hasTurn)
            table()->SendBetActionToServer(own->balance, ActionType::ALLIN);
        else if (state->phase == BlackJackPhase::betting && own->getBetState(0) == ActionType::NONE)
            table()->SendBetActionToServer(1'000, ActionType::DEAL);
        else if (state->phase == TeenPattiPhase::betting && hasTurn)
            table()->SendBetActionToServer(state->currentBet, ActionType::BLIND);
        else if (state->phase == ChaadarPhase::turn && hasTurn)
            table()->sendCardMoveAction(ChaadarBot::playTurnAndReturnMoveActionForSID(
                std::static_pointer_cast<ChaadarGameState>(state), sid, 100));
        else
            return;
        answered = state;
    }

    Visit& player;
    const Game game;
    const desktop::RemoteServers servers;
    GameServer& server;
    int64_t sid = -1;
    int64_t chipsAtServer = game.buyIn;
    // The state to which the player responded last.
    std::shared_ptr<VADGameStateClass> answered;
    std::optional<TablePlayer<Onlooker>> others;
    int64_t lastOther = 900'000;
    double untilOthers = betweenOthers;
};

void play(const Absence& absence) {
    Player player;
    player.comes(morning, [&](Visit& visit) {
        Seat seat(visit, absence.game);
        seat.playIntoARound();
        engine::testing::toBackground();
        seat.pass(absence.seconds);
        seat.expectRightChips("in the background");
        if (!absence.comesBack) {
            engine::files::writeText(engine::files::writablePath() + "chips.txt", std::to_string(chipsInWallet()));
            std::fflush(nullptr);
            _exit(testing::Test::HasFailure());
        }
        engine::testing::toForeground();
        seat.pass(10);
        seat.expectRightChips("back at the table");
        const int64_t chips = chipsInWallet();
        SceneManager::getInst()->changeScene(SceneEnum::MAIN_MENU);
        seat.pass(1);
        EXPECT_EQ(UserCurrencyManager::getInstance().getUserBalance(ECurrency::COIN), chips) << "in the lobby";
        return std::string();
    });
    if (!absence.comesBack)
        player.comes(morning + 7200, [&](Visit&) {
            const std::string chips = engine::files::readText(engine::files::writablePath() + "chips.txt");
            EXPECT_EQ(std::to_string(UserCurrencyManager::getInstance().getUserBalance(ECurrency::COIN)), chips);
            return std::string();
        });
    player.forget();
}

} // namespace

TEST(BadDay, LosesNoChipsByAnAbsenceFromTheTable) {
    std::vector<Absence> absences;
    for (const Game& game : games)
        for (const int seconds : {5, 60, 600})
            for (const bool comesBack : {true, false}) {
                const std::string name =
                    fmt::format("{}, {} s, {}", EGameId_toString(game.id), seconds, comesBack ? "back" : "ended there");
                if (isChosen(name, usual))
                    absences.push_back({name, game, seconds, comesBack});
            }
    const ManyDays all;
    all.play(absences.size(), [&](size_t i) { play(absences[i]); });
    for (size_t i = 0; i < absences.size(); ++i)
        EXPECT_EQ(engine::files::readText(all.folderOf(i) + "printed").substr(0, 600), "") << absences[i].name;
}
