#pragma once

#include "Classes/rooms/TeenPattiGameRoom.h"

// The weakest hand wins, the side shows too.
class MuflisGameRoom : public TeenPattiGameRoom {
public:
    using TeenPattiGameRoom::TeenPattiGameRoom;
    void declareWinnerOfSideShow(const HandPtr& asking, const HandPtr& asked) override {
        decideSideShow(asking, asked, true);
    }
    void sortHandsWRTScore(std::vector<HandPtr>& hands) const override;
};
