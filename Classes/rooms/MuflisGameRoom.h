#pragma once

#include "Classes/rooms/TeenPattiGameRoom.h"

// Teen Patti in which the weakest hand wins, also in side shows. TeenPattiGameState has the rule.
class MuflisGameRoom : public TeenPattiGameRoom {
public:
    using TeenPattiGameRoom::TeenPattiGameRoom;
};
