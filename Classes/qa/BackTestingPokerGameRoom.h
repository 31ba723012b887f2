#pragma once

#include "Classes/rooms/PokerGameRoom.h"

#include <string>
#include <vector>

class BackTestingPokerGameState;

// Plays one recorded hand again, with a bot for each of its players: each does what he did then, and the board falls as
// it fell. At the end the room compares what was won.
class BackTestingPokerGameRoom : public PokerGameRoom {
public:
    // A winner of the record.
    struct Outcome {
        std::string player;
        int64_t won = 0;
        int64_t recorded = 0;
        // His last raise, which nobody called: a history may count it as won or not.
        int64_t uncalled = 0;
    };

    BackTestingPokerGameRoom(int32_t roomId, bool joinExistingRoom, const ServerConfig& serverConfig,
                             std::shared_ptr<RCGamePlayRecord> record);

    std::shared_ptr<Bot> createNewBot(int64_t botId, int64_t userId, const std::string& name) override;
    void createGameStateOnGameStart() override;
    void setPositionIndexes() override;
    bool periodicCheck() override;
    // Who played then plays now, however many there are and however little he has. Strangers have no record to play
    // from.
    bool shouldAddBot() override { return false; }
    bool shouldRemoveBotPreemptively() override { return false; }
    int64_t getBankruptcyAmount() override { return 0; }

    bool isBackTestCompleted() const { return backTestCompleted; }
    const std::vector<Outcome>& getOutcomes() const { return outcomes; }
    const std::shared_ptr<RCGamePlayRecord>& getReplayRecord() const { return replayRecord; }

    // Lines of all rooms that told a difference.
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
    // Of the player with that id, in the last betting round that had one.
    int64_t uncalledBet = 0;
    int64_t uncalledBetOf = 0;
};
