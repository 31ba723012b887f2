#pragma once

#include "Classes/rooms/TeenPattiGameRoom.h"

// All aces, kings, fours and sevens are jokers.
class AK47GameRoom : public TeenPattiGameRoom {
public:
    using TeenPattiGameRoom::TeenPattiGameRoom;
    void createGameStateOnGameStart() override;
};
