#pragma once

#include "Classes/rooms/TeenPattiGameRoom.h"

// Everybody holds a joker.
class TPTJokerGameRoom : public TeenPattiGameRoom {
public:
    using TeenPattiGameRoom::TeenPattiGameRoom;
    void createGameStateOnGameStart() override;
};
