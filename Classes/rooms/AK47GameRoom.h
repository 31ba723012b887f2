#pragma once

#include "Classes/rooms/TeenPattiGameRoom.h"

// Teen Patti in which all aces, kings, fours and sevens are jokers.
class AK47GameRoom : public TeenPattiGameRoom {
public:
    using TeenPattiGameRoom::TeenPattiGameRoom;
    void createGameStateOnGameStart() override;
};
