#include "tests/rooms/PokerTable.h"

#include <gtest/gtest.h>

// If somebody changes the machine's clock in the middle of a hand, turns take as long as usual, and the hand ends.
TEST(ClockJumps, DoNotChangeTheTimeOfATurn) {
    PokerTable table({1000, 1000, 1000});
    table.deal("Ah Ad Kh Kd Qh Qd 2c 7d 9s Jc 4h");
    const int64_t holder = table.state().turnHandId;
    const int64_t start = engine::clock().wallMicros();
    for (const int64_t hours : {-1, 2, -24}) {
        engine::testing::setWallMicros(start + hours * 3'600'000'000);
        table.rig.frame(*table.room);
        EXPECT_EQ(table.state().turnHandId, holder) << hours;
    }
    table.rig.frame(*table.room, static_cast<double>(table.state().betTimeout) - 1000);
    EXPECT_EQ(table.state().turnHandId, holder);
    table.rig.frame(*table.room, 2000);
    EXPECT_NE(table.state().turnHandId, holder);
    table.rig.runTo(*table.room, PokerPhase::result);
}
