/*
 * Plays hands of poker, blackjack or Teen Patti without showing the table. A row of function
 * pointers picks the classes for the game, so one loop serves all three. The loop moves the
 * clocks, lets the room act, and takes a serialized copy of each new state. That copy goes first
 * to the ledger and then to the quests, together with the state before it. The player is one of
 * the room's bots, with its own buy-in and skill.
 */
#include "Classes/cards/TeenPattiGameState.h"
#include "Classes/cards/TeenPattiGameState_generated.h"
#include "Classes/cards/TeenPattiHand.h"
#include "Classes/quests/QuestTaskSignalHandler.h"
#include "Classes/rooms/BlackJackGameState.h"
#include "Classes/rooms/BlackJackRoom.h"
#include "Classes/rooms/Phases.h"
#include "Classes/rooms/PokerGameRoom.h"
#include "Classes/rooms/PokerGameState.h"
#include "Classes/rooms/TeenPattiGameRoom.h"
#include "Classes/server/Bot.h"
#include "Classes/server/ServerConfig.h"
#include "Classes/server/schemas/BlackJackGameState_generated.h"
#include "Classes/server/schemas/PokerGameState_generated.h"
#include "Classes/shell/SceneManager.h"
#include "Classes/table/BlackJackLedger.h"
#include "Classes/table/PokerLedger.h"
#include "Classes/table/ReadGameState.h"
#include "Classes/table/TeenPattiLedger.h"
#include "app_core/events/SignalManager.h"
#include "app_core/settings/EConnectionMode.h"
#include "app_core/settings/EGameVariation.h"
#include "app_core/ui_core/SceneEnum.h"
#include "app_core/wallet/UserCurrencyManager.h"
#include "engine/files/Files.h"
#include "engine/testing/Testing.h"
#include "tests/days/Player.h"

#include <fmt/format.h>
#include <gtest/gtest.h>

namespace {

using StatePtr = std::shared_ptr<VADGameStateClass>;

// The player's id at the table. The bots have the next ones.
constexpr int64_t he = 1;
constexpr int mostPlayers = 5;
// In seconds: the time between two checks of the table, and the longest time for a hand.
constexpr double pace = 0.25;
constexpr double longestHand = 600;
// The player's skill, which is higher than that of nearly all opponents.
constexpr int32_t hisLevel = 75;

// Binds the classes of one game to three static functions. Their signatures don't depend on the
// template arguments, so pointers to them fit into the same Row for each game.
template <typename Room, typename Ledger, typename State, typename Table, typename... Numbers>
struct Game {
    static std::shared_ptr<GameRoom> open(int64_t chips, const ServerConfig& config) {
        const auto [minimum, maximum] = Room::getBuyInLimits(chips);
        return std::make_shared<Room>(1, false, minimum, maximum, config, EGameVariation::NONE);
    }
    static std::unique_ptr<TableLedger> keepLedger(const TableVisit& table) { return std::make_unique<Ledger>(table); }
    // Returns a copy of the state, as the app gets it from the server.
    static StatePtr send(VADGameStateClass& state) {
        // The buffer ends with this function, so the returned state must own its data.
        // Numbers()... passes a zero of each listed type, in that order.
        flatbuffers::FlatBufferBuilder builder;
        state.serializeToFlatBufferFinal(builder);
        return readGameState<State, Table>(builder.GetBufferPointer(), Numbers()...);
    }
};

using Poker =
    Game<PokerGameRoom, PokerLedger, PokerGameState, FBSPokerGameState, int, int64_t, int64_t, int64_t, int64_t>;
using BlackJack = Game<BlackJackRoom, BlackJackLedger, BlackJackGameState, FBSBlackJackGameState, int, int64_t, int64_t,
                       int64_t, int64_t>;
using TeenPatti = Game<TeenPattiGameRoom, TeenPattiLedger, TeenPattiGameState, FBSTeenPattiGameState, int, int64_t,
                       int64_t, int64_t, int64_t, int64_t, int64_t, int64_t>;

struct Row {
    EGameId game;
    const char* config;
    // A hand counts as played when the table enters this phase.
    int32_t lastPhase;
    decltype(&Poker::open) open;
    decltype(&Poker::keepLedger) keepLedger;
    decltype(&Poker::send) send;
};
constexpr Row games[] = {
    {EGameId::POKER, "poker", PokerPhase::result, Poker::open, Poker::keepLedger, Poker::send},
    {EGameId::BLACKJACK, "blackjack", BlackJackPhase::clearing, BlackJack::open, BlackJack::keepLedger,
     BlackJack::send},
    {EGameId::TEENPATTI, "teenpatti", TeenPattiPhase::result, TeenPatti::open, TeenPatti::keepLedger, TeenPatti::send},
};

// Reports the state to the quests, as the table's layers do. If the player has just looked at their cards, reports that
// too, as Teen Patti's menu does.
void tellQuests(const StatePtr& now, const StatePtr& before) {
    QuestTaskSignalHandler::getInstance().onStateBooked(now, before, he);
    const auto own = std::dynamic_pointer_cast<TeenPattiHand>(now->getHandById(he));
    const auto last = std::dynamic_pointer_cast<TeenPattiHand>(before->getHandById(he));
    // True for a single state per hand, the one in which cardsSeen turns from false to true. For
    // other games the casts give null, and this step is skipped.
    if (own && last && own->cardsSeen && !last->cardsSeen) {
        // The signal reads the action from the state, so SEE stands in the place of the last bet
        // during this one call. The bet is put back afterwards, since the second signal below and
        // the next comparison need the real one.
        const auto bet = std::exchange(own->betStates.front(), VadBetActionClass::ActionType::SEE);
        SignalManager::onGameStateUpdate(now, before, he, false);
        own->betStates.front() = bet;
    }
    // Without a Teen Patti hand, hasBet is false, and the signal gets true as its last argument.
    const bool hasBet =
        own && last && own->betStates != last->betStates && own->getBetState(0) != VadBetActionClass::ActionType::NONE;
    SignalManager::onGameStateUpdate(now, before, he, !hasBet);
}

std::shared_ptr<GameRoom> sitDown(const Row& row, int64_t chips, const ServerConfig& config) {
    auto room = row.open(chips, config);
    // The ids run from 1. If the config allows 3 players, they are 1, 2 and 3; if it allows 9,
    // mostPlayers stops them at 5.
    for (int64_t id = he; id < he + std::min(mostPlayers, config.max_players_in_room); ++id)
        room->addBot(id, "Player " + std::to_string(id));
    // The bot that was added first plays for the player. Its buy-in and skill are set before
    // startGame(), so that they hold from the first hand.
    Bot& own = *room->bots.front();
    own.buyIn = chips;
    own.iq = own.aggression = hisLevel;
    room->startGame();
    return room;
}

} // namespace

void Visit::playHands(EGameId game, EConnectionMode mode, int count, int64_t chips) {
    // The result is dereferenced without a check, so the game must have a row in games.
    const Row& row = *std::ranges::find(games, game, &Row::game);
    const ServerConfig config(ServerConfig::ESource::TEXT,
                              engine::files::readText(fmt::format("serverconfig_{}_local.conf", row.config)));
    SceneManager& scenes = *SceneManager::getInst();
    scenes.setContextVariables(game, EGameVariation::NONE, mode);
    scenes.setBuyInAmount(chips);
    UserCurrencyManager::getInstance().initializeInGameCurrency(ECurrency::COIN, chips);

    // Set the random seed, so that the cards depend only on the day and the frame. Shuffle once before, since the first
    // shuffle of a process chooses its own seed.
    std::deque<std::shared_ptr<VadCardClass>> none;
    VADHandClass().shuffleCards(none);
    engine::seedRandom(luckOfDay + static_cast<uint32_t>(frames));
    const auto room = sitDown(row, chips, config);
    const auto ledger = row.keepLedger({game, game, EGameVariation::NONE, mode, chips});
    StatePtr before = row.send(*room->gameState);
    double seconds = 0;
    // A player without a hand in the last state has left the table, which ends the visit before
    // count is reached.
    while (count > 0 && before->getHandById(he)) {
        // The time counts per hand, since it returns to 0 below. At 0.25 s a check, the 2400th
        // check without a finished hand fails.
        ASSERT_LT(seconds += pace, longestHand) << "the table hangs in phase " << before->phase;
        engine::testing::moveClocks(pace);
        // If nothing has changed there is no new state to report, but the time has still moved on.
        if (!room->periodicCheck())
            continue;
        const StatePtr now = row.send(*room->gameState);
        ledger->onState(*now, he);
        tellQuests(now, before);
        // The last phase can span several states. Comparing with the state before counts the hand
        // at the first of them only.
        if (now->phase == row.lastPhase && before->phase != row.lastPhase) {
            --count;
            seconds = 0;
            SignalManager::onChatSentInGame("Well played");
            SignalManager::onEmojiSentInGame(3);
        }
        before = now;
    }
    ledger->leave();
    scenes.clearConnectionContext();
    scenes.changeScene(SceneEnum::MAIN_MENU);
}
