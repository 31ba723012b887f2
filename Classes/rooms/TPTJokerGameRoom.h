#pragma once

#include "Classes/rooms/TeenPattiGameRoom.h"

// Teen Patti in which everybody has a joker.
class TPTJokerGameRoom : public TeenPattiGameRoom {
public:
    using TeenPattiGameRoom::TeenPattiGameRoom;
    void createGameStateOnGameStart() override;
};
