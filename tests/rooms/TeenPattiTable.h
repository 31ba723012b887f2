#pragma once

#include "Classes/cards/TeenPattiHand.h"
#include "Classes/rooms/TeenPattiGameRoom.h"
#include "Classes/rooms/TeenPattiGameServer.h"
#include "tests/rooms/RoomRig.h"

// A Teen Patti room with a boot of 200. The players take turns in the given order, and the first one begins the first
// round.
struct TeenPattiTable {
    using ActionType = VadBetActionClass::ActionType;

    explicit TeenPattiTable(const std::vector<int64_t>& stacks, EGameVariation variation = EGameVariation::NONE)
        : rig("teenpatti") {
        TeenPattiGameServer server(rig.config);
        room = std::static_pointer_cast<TeenPattiGameRoom>(
            server.createNewRoom(EGameId::TEENPATTI, 1, 0, false, 100'000, rig.config, variation));
        for (const int64_t stack : stacks) {
            players.push_back(RoomRig::player(stack));
            room->addPlayer(players.back());
        }
        room->startGame();
        for (size_t i = 0; i < players.size(); ++i)
            hand(i).tableIndex = static_cast<int64_t>(players.size() - 1 - i);
        room->gameState->sortWithTableIdx();
    }

    TeenPattiGameState& state() const { return static_cast<TeenPattiGameState&>(*room->gameState); }
    TeenPattiHand& hand(size_t player) const {
        return static_cast<TeenPattiHand&>(*state().getHandById(players[player]->sid));
    }
    int64_t pot() const { return state().getHandById(VADHandClass::potId)->balance; }
    // Returns the player's letter, which is A for the first one, or - for nobody.
    char letter(int64_t sid) const {
        const auto player = std::ranges::find(players, sid, &ClientInfo::sid);
        return player == players.end() ? '-' : static_cast<char>('A' + (player - players.begin()));
    }

    // Deals these cards, three for each player in turn.
    void deal(const std::string& cards) {
        RoomRig::stackDeck(state(), cards);
        rig.runTo(*room, TeenPattiPhase::betting);
    }

    // Plays the actions, each for the player who has the turn or was asked for a side show: see, pack, blind, BLIND
    // (double), chaal, CHAAL (double), sideshow, yes, no, show. The word "look" lets all players see their cards.
    // Returns false if an action was refused.
    bool play(const std::string& actions) {
        static const std::map<std::string, ActionType> words{
            {"see", ActionType::SEE},
            {"pack", ActionType::PACK},
            {"blind", ActionType::BLIND},
            {"BLIND", ActionType::BLIND_DOUBLE},
            {"chaal", ActionType::CHAAL},
            {"CHAAL", ActionType::CHAAL_DOUBLE},
            {"sideshow", ActionType::SIDE_SHOW},
            {"yes", ActionType::SIDE_SHOW_ACCEPT},
            {"no", ActionType::SIDE_SHOW_DECLINE},
            {"show", ActionType::SHOW},
        };
        std::istringstream list(actions);
        for (std::string word; list >> word;) {
            if (word == "look") {
                for (const auto& player : players)
                    room->onBetActionFromClient(player->sid, 0, 0, ActionType::SEE, false);
                continue;
            }
            const bool answers = word == "yes" || word == "no";
            const int64_t id = answers ? state().sideShowHandId : state().turnHandId;
            if (!room->onBetActionFromClient(id, 0, 0, words.at(word), false))
                return false;
            if (word == "yes")
                rig.runTo(*room, TeenPattiPhase::sideShowDecided);
        }
        return true;
    }

    // Runs the room to the end of the round. Returns the letters of the players who are paid.
    std::string winners() {
        if (state().phase != TeenPattiPhase::result)
            rig.runTo(*room, TeenPattiPhase::result);
        std::string names;
        for (const auto& result : state().scoreHands) {
            if (result->balance > 0)
                names += letter(result->id);
        }
        std::ranges::sort(names);
        return names;
    }

    RoomRig rig;
    std::shared_ptr<TeenPattiGameRoom> room;
    std::vector<std::shared_ptr<ClientInfo>> players;
};
