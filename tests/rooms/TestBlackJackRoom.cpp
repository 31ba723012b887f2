#include "Classes/rooms/BlackJackHand.h"
#include "Classes/rooms/BlackJackRoom.h"
#include "Classes/server/Bot.h"
#include "tests/rooms/RoomRig.h"

#include <gtest/gtest.h>

TEST(BlackJackRoom, botsPlayRounds) {
    RoomRig rig("blackjack");
    const auto room = std::make_shared<BlackJackRoom>(1, false, 1000, 10'000'000'000, rig.config, EGameVariation::NONE);
    for (int64_t bot = 66100; bot < 66103; ++bot)
        room->addBot(bot, "");
    room->startGame();
    for (int round = 0; round < 20; ++round) {
        rig.runTo(*room, BlackJackPhase::clearing);
        EXPECT_EQ(room->gameState->scoreHands.size(), 3u);
    }
}
