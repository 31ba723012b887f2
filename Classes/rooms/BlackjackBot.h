#pragma once

#include "Classes/server/Bot.h"

// Plays Blackjack: stands from 17 on, splits some pairs, never doubles and never insures.
class BlackjackBot : public Bot {
public:
    BlackjackBot(int64_t id, int64_t botUserId, const std::string& botName, int64_t chips);

    ParticipantAction playTurnAndReturnAction(const std::shared_ptr<VADGameStateClass>& state) override;
    virtual int playturn() { return 0; }

    int64_t getRandomBetAmount(const std::shared_ptr<VADGameStateClass>& state) const;
};
