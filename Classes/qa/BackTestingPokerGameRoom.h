#pragma once

#include "Classes/rooms/PokerGameRoom.h"

#include <string>
#include <vector>

class BackTestingPokerGameState;

// Replays a recorded hand. A bot for each player repeats their actions, and the board gets the recorded cards. At the
// end, the room compares the winnings with the record.
class BackTestingPokerGameRoom : public PokerGameRoom {
public:
    // A winner according to the record.
    struct Outcome {
        std::string player;
        int64_t won = 0;
        int64_t recorded = 0;
        // The part of the winner's last raise that nobody called. Some records count it as won, others don't.
        int64_t uncalled = 0;
    };

    BackTestingPokerGameRoom(int32_t roomId, bool joinExistingRoom, const ServerConfig& serverConfig,
                             std::shared_ptr<RCGamePlayRecord> record);

    std::shared_ptr<Bot> createNewBot(int64_t botId, int64_t userId, const std::string& name) override;
    void createGameStateOnGameStart() override;
    void setPositionIndexes() override;
    bool periodicCheck() override;
    // The players of the record stay, whatever their number and their chips. Other bots would have no actions to
    // repeat.
    bool shouldAddBot() override { return false; }
    bool shouldRemoveBotPreemptively() override { return false; }
    int64_t getBankruptcyAmount() override { return 0; }

    bool isBackTestCompleted() const { return backTestCompleted; }
    const std::vector<Outcome>& getOutcomes() const { return outcomes; }
    const std::shared_ptr<RCGamePlayRecord>& getReplayRecord() const { return replayRecord; }

    // Number of compared winners in all rooms. Despite its name, it includes those with a difference.
    static inline int testsSuccessfull = 0;

private:
    void startHand();
    void dealHoleCards();
    int64_t getDealerIndex() const;
    bool playRecordedBet();
    void noteUncalledBet();
    void reportOutcome();

    std::shared_ptr<RCGamePlayRecord> replayRecord;
    bool backTestCompleted = false;
    std::vector<Outcome> outcomes;
    // The part of the highest bet that nobody called, and the id of the player who bet it. Comes from the last betting
    // round in which there was such a bet.
    int64_t uncalledBet = 0;
    int64_t uncalledBetOf = 0;
};
