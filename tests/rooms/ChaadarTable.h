#pragma once

#include "Classes/cards/ChaadarHand.h"
#include "Classes/rooms/ChaadarBot.h"
#include "Classes/rooms/ChaadarGameRoom.h"
#include "tests/rooms/RoomRig.h"

// A Chaadar room with a buy-in of 1000 and as many seats as players. Player A begins, the others follow.
struct ChaadarTable {
    explicit ChaadarTable(int32_t seats) : rig("chaadar", "max_players_in_room=" + std::to_string(seats) + "\n") {
        room = std::make_shared<ChaadarGameRoom>(1, false, 1'000, 1'000, rig.config, EGameVariation::NONE);
        for (int32_t i = 0; i < seats; ++i) {
            players.push_back(RoomRig::player(1'000));
            room->addPlayer(players.back());
        }
        room->startGame();
        for (size_t i = 0; i < players.size(); ++i)
            hand(i).tableIndex = static_cast<int64_t>(players.size() - 1 - i);
        rig.runTo(*room, ChaadarPhase::turn);
        room->gameState->turnHandId = players[0]->sid;
    }

    std::shared_ptr<ChaadarGameState> state() const {
        return std::static_pointer_cast<ChaadarGameState>(room->gameState);
    }
    ChaadarHand& hand(size_t player) const {
        return static_cast<ChaadarHand&>(*state()->getHandById(players[player]->sid));
    }
    ChaadarHand& board() const { return static_cast<ChaadarHand&>(*state()->getHandById(VADHandClass::boardId)); }
    char turn() const {
        const auto holder = std::ranges::find(players, state()->turnHandId, &ClientInfo::sid);
        return holder == players.end() ? '-' : static_cast<char>('A' + (holder - players.begin()));
    }

    // Makes the best move for the player who has the turn.
    void play() {
        const int64_t id = state()->turnHandId;
        room->onCardMoveActionFromClient(id, ChaadarBot::playTurnAndReturnMoveActionForSID(state(), id, 100));
        EXPECT_EQ(state()->phase, ChaadarPhase::scoring);
    }

    RoomRig rig;
    std::shared_ptr<ChaadarGameRoom> room;
    std::vector<std::shared_ptr<ClientInfo>> players;
};
