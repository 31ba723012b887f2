#pragma once

#include "Classes/rooms/PokerGameRoom.h"
#include "Classes/rooms/PokerHand.h"
#include "tests/rooms/RoomRig.h"

// A poker room with blinds of 50 and 100. The players sit in the given order, and the first one deals the first hand.
struct PokerTable {
    using ActionType = VadBetActionClass::ActionType;

    explicit PokerTable(const std::vector<int64_t>& stacks, const std::string& settings = "")
        : rig("poker", settings),
          room(std::make_shared<PokerGameRoom>(1, false, 2500, 25000, rig.config, EGameVariation::NONE)) {
        for (const int64_t stack : stacks) {
            players.push_back(RoomRig::player(stack));
            room->addPlayer(players.back());
        }
        room->startGame();
        for (size_t i = 0; i < players.size(); ++i)
            hand(i).tableIndex = static_cast<int64_t>(players.size() - 1 - i);
        room->gameState->sortWithTableIdx();
    }

    PokerGameState& state() const { return static_cast<PokerGameState&>(*room->gameState); }
    PokerHand& hand(size_t player) const { return static_cast<PokerHand&>(*state().getHandById(players[player]->sid)); }
    size_t turn() const {
        const auto holder = std::ranges::find(players, state().turnHandId, &ClientInfo::sid);
        return static_cast<size_t>(holder - players.begin());
    }
    std::vector<int64_t> stacks() const {
        std::vector<int64_t> chips;
        for (size_t i = 0; i < players.size(); ++i)
            chips.push_back(hand(i).balance);
        return chips;
    }

    // Deals these cards: two for each player in turn, then the board.
    void deal(const std::string& cards) {
        RoomRig::stackDeck(state(), cards);
        rig.runTo(*room, PokerPhase::betting);
    }

    // Acts for the player who has the turn: f folds, k checks, c calls, r500 raises by putting 500 in, a goes all in.
    bool act(const std::string& action) {
        const PokerHand& own = hand(turn());
        const int64_t missing = std::max<int64_t>(state().currentBet - own.betAmounts[0], 0);
        switch (action[0]) {
        case 'f':
            return apply(0, ActionType::FOLD);
        case 'k':
            return apply(0, ActionType::CHECK);
        case 'c':
            return apply(missing, ActionType::CALL);
        case 'a':
            return apply(own.balance, ActionType::ALLIN);
        default:
            return apply(std::stoll(action.substr(1)), ActionType::RAISE);
        }
    }
    bool apply(int64_t amount, ActionType action) {
        return room->onBetActionFromClient(state().turnHandId, 0, amount, action);
    }

    // Plays the actions, and runs the room between them. Records each phase that the room enters.
    void play(const std::string& actions) {
        std::istringstream words(actions);
        for (std::string action; words >> action;) {
            runUntil([&] { return state().phase == PokerPhase::betting; });
            notePhase();
            EXPECT_TRUE(act(action)) << action;
        }
        runUntil([&] { return state().phase == PokerPhase::betting || state().phase == PokerPhase::result; });
    }
    void notePhase() {
        if (phases.empty() || phases.back() != state().phase)
            phases.push_back(state().phase);
    }
    void runUntil(const std::function<bool()>& condition) {
        for (int frames = 0; frames < 10000 && !condition(); ++frames) {
            notePhase();
            rig.frame(*room);
        }
        EXPECT_TRUE(condition()) << "the room hangs in phase " << state().phase;
    }

    RoomRig rig;
    std::shared_ptr<PokerGameRoom> room;
    std::vector<std::shared_ptr<ClientInfo>> players;
    std::vector<int32_t> phases;
};
