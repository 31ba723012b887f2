#pragma once

#include "Classes/rooms/TeenPattiGameRoom.h"

// The weakest hand wins, the side shows too: TeenPattiGameState says so.
class MuflisGameRoom : public TeenPattiGameRoom {
public:
    using TeenPattiGameRoom::TeenPattiGameRoom;
};
