/*
 * Checks the record of a poker hand: the JSON text it produces and the lists of bets and players
 * behind it. Entries are added in the order of play and numbered with event ids, and bets can be
 * taken out again player by player.
 */
#include "Classes/rooms/RCGamePlayRecord.h"

#include <gtest/gtest.h>

using ActionType = VadBetActionClass::ActionType;

TEST(RCGamePlayRecord, WritesAHandAsJson) {
    RCGamePlayRecord record;
    EXPECT_EQ(record.getJsonString(), R"({"playerInfoVector":[],"gameInfo":{},"betInfoVector":[],)"
                                      R"("winInfoVector":[],"tableCards":[]})");
    record.addGameInfo("42", 2);
    record.addPlayerInfo(2, "p1", 5000, 1);
    // Ids count 13 cards per suit in the order c, d, h, s, starting with the ace. So 27 = 2 * 13 +
    // 1 is "Ah" and 26 = 13 + 13 is "Kd".
    record.addCardToPlayerHand(1, 27);
    record.addCardToPlayerHand(1, 26);
    // Nobody has id 9, so this card is dropped and takes no event id.
    record.addCardToPlayerHand(9, 5);
    record.addBetInfo(1, ActionType::CALL, 100);
    record.addWinInfo(1, 150);
    EXPECT_EQ(record.nextEventId, 7);
    // A second win of the same player is added to the first, 150 + 50 = 200.
    record.addWinInfo(1, 50);
    for (const int card : {50, 2, 33, 49}) {
        // This drops card 50, so only the last three are written.
        if (card == 2)
            record.clearTableCards();
        record.addCardToTable(card);
    }
    EXPECT_EQ(record.nextEventId, 7) << "board cards and further wins must not use up event ids";
    EXPECT_EQ(record.getJsonString(),
              R"({"playerInfoVector":[{"eventId":4,"position":2,"name":"p1","bankroll":5000,"playerID":1,)"
              R"("cards":["Ah","Kd"]}],"gameInfo":{"gameId":"42","dealerButtonSeatNumber":2},)"
              R"("betInfoVector":[{"betAction":"CALL","playerID":1,"betAmount":100}],)"
              R"("winInfoVector":[{"playerId":1,"amount":200}],"tableCards":["2c","7h","Ts"]})");
}

TEST(RCGamePlayRecord, ReturnsAPlayersBetsInOrder) {
    RCGamePlayRecord record;
    // An unknown action is written as an empty string.
    for (const int64_t amount : {10, 20, 30})
        record.addBetInfo(amount == 20 ? 2 : 1, ActionType{999}, amount);
    EXPECT_EQ(record.getBetinfovector()->front()->getJsonString(), R"({"betAction":"","playerID":1,"betAmount":10})");
    EXPECT_EQ(record.popFirstBetInfoForPlayer(1)->getBetamount(), 10);
    EXPECT_EQ(record.popFirstBetInfoForPlayer(1)->getBetamount(), 30);
    EXPECT_EQ(record.popFirstBetInfoForPlayer(1), nullptr);
    // The bet of player 2 is still there.
    EXPECT_EQ(record.getBetinfovector()->size(), 1u);

    for (const int64_t id : {5, 6, 5})
        record.addPlayerInfo(0, "", 0, id);
    // Both entries with id 5 go, and 6 remains.
    record.removePlayerInfo(5);
    EXPECT_EQ(record.getPlayerinfovector()->size(), 1u);
}
