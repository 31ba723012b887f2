#include "Classes/cards/TeenPattiHand.h"
#include "Classes/rooms/TeenPattiGameRoom.h"
#include "Classes/server/Bot.h"
#include "tests/rooms/RoomRig.h"

#include <gtest/gtest.h>

TEST(TeenPattiGameRoom, botsPlayRounds) {
    RoomRig rig("teenpatti");
    const auto room = std::make_shared<TeenPattiGameRoom>(1, false, 100'000, 300'000, rig.config, EGameVariation::NONE);
    for (int64_t bot = 66100; bot < 66105; ++bot)
        room->addBot(bot, "");
    room->startGame();
    for (int round = 0; round < 20; ++round) {
        rig.runTo(*room, TeenPattiPhase::result);
        int64_t won = 0;
        for (const auto& hand : room->gameState->scoreHands)
            won += hand->balance;
        EXPECT_GE(won, 5 * 200 - 1);
    }
}
