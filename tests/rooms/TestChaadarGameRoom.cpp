#include "Classes/rooms/ChaadarGameRoom.h"
#include "Classes/server/Bot.h"
#include "tests/rooms/RoomRig.h"

#include <gtest/gtest.h>

TEST(ChaadarGameRoom, botsPlayAGame) {
    RoomRig rig("chaadar");
    const auto room = std::make_shared<ChaadarGameRoom>(1, false, 10'000, 10'000, rig.config, EGameVariation::NONE);
    room->startGame();
    int moves = 0;
    for (int i = 0; i < 100000 && !room->isGameOver(); ++i) {
        if (room->shouldAddBot())
            room->addBot(BotDetails::getIns().getRandomBotId(room->getBotIds(), rig.config), "");
        const int before = room->gameState->phase;
        rig.frame(*room, 250);
        moves += before != ChaadarPhase::scoring && room->gameState->phase == ChaadarPhase::scoring;
    }
    EXPECT_EQ(moves, 36);
    EXPECT_TRUE(std::ranges::any_of(room->getBotIds(), [&](int64_t id) { return room->getPrizeAmount(id) == 30'000; }));
}
