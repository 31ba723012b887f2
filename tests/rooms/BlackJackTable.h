#pragma once

#include "Classes/rooms/BlackJackHand.h"
#include "Classes/rooms/BlackJackRoom.h"
#include "tests/rooms/RoomRig.h"

// A Blackjack room in the betting phase. The players take turns in the given order.
struct BlackJackTable {
    using ActionType = VadBetActionClass::ActionType;

    explicit BlackJackTable(const std::vector<int64_t>& stacks)
        : rig("blackjack"),
          room(std::make_shared<BlackJackRoom>(1, false, 1'000, 10'000'000'000, rig.config, EGameVariation::NONE)) {
        for (const int64_t stack : stacks) {
            players.push_back(RoomRig::player(stack));
            room->addPlayer(players.back());
        }
        room->startGame();
        // The player at the lowest seat begins, followed by the one at the highest seat and so on downwards.
        for (size_t i = 0; i < players.size(); ++i)
            hand(i).tableIndex = static_cast<int64_t>((players.size() - i) % players.size());
        room->gameState->sortWithTableIdx();
        rig.runTo(*room, BlackJackPhase::betting);
    }

    BlackJackGameState& state() const { return static_cast<BlackJackGameState&>(*room->gameState); }
    BlackJackHand& hand(size_t player) const {
        return static_cast<BlackJackHand&>(*state().getHandById(players[player]->sid));
    }
    char turn() const {
        const auto holder = std::ranges::find(players, state().turnHandId, &ClientInfo::sid);
        return holder == players.end() ? '-' : static_cast<char>('A' + (holder - players.begin()));
    }
    bool act(size_t player, ActionType action, int64_t amount = 0) {
        return room->onBetActionFromClient(players[player]->sid, state().turnSetIndex, amount, action, false);
    }

    // Lets all players bet, then deals these cards: those of each player, the dealer's two, and the rest for later
    // draws.
    void deal(const std::vector<std::string>& cards, const std::string& dealer, const std::string& rest,
              int64_t bet = 100) {
        std::string order;
        for (const auto& seated : state().getPlayerHandList()) {
            const auto player = std::ranges::find(players, seated->id, &ClientInfo::sid);
            order += cards[static_cast<size_t>(player - players.begin())] + " ";
        }
        RoomRig::stackDeck(state(), order + dealer + " " + rest);
        for (size_t i = 0; i < players.size(); ++i)
            EXPECT_TRUE(act(i, ActionType::DEAL, bet));
        rig.runTo(*room, BlackJackPhase::dealt);
        runOn();
    }

    // Runs the room until a player has to decide something, or the round is settled.
    void runOn() {
        const auto waits = [this] {
            const int32_t phase = state().phase;
            return phase == BlackJackPhase::turn || phase == BlackJackPhase::insurance ||
                   phase >= BlackJackPhase::clearing;
        };
        do {
            rig.frame(*room);
        } while (!waits());
    }

    // Plays the actions, each for the player who has the turn: hit, stand, double, split, insure, decline.
    void play(const std::string& actions) {
        static const std::map<std::string, ActionType> words{
            {"hit", ActionType::HIT},     {"stand", ActionType::STAND},   {"double", ActionType::DOUBLEDOWN},
            {"split", ActionType::SPLIT}, {"insure", ActionType::INSURE}, {"decline", ActionType::DONT_INSURE},
        };
        std::istringstream list(actions);
        for (std::string word; list >> word;) {
            turns += turn();
            EXPECT_TRUE(act(static_cast<size_t>(turn() - 'A'), words.at(word))) << word;
            runOn();
        }
    }

    RoomRig rig;
    std::shared_ptr<BlackJackRoom> room;
    std::vector<std::shared_ptr<ClientInfo>> players;
    // The players who acted, in this order, as letters. A is the first player.
    std::string turns;
};
