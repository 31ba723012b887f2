#pragma once

#include "Classes/server/Bot.h"

class TeenPattiGameState;
class TeenPattiHand;

// Plays Teen Patti by the strength of its cards, the stakes, and a strictness that its room draws for each round.
class TeenPattiBot : public Bot {
public:
    TeenPattiBot(int64_t id, int64_t botUserId, const std::string& botName, int64_t chips);

    // No action outside of its turn and of a side show that it was asked for.
    ParticipantAction playTurnAndReturnAction(const std::shared_ptr<VADGameStateClass>& state) override;
    virtual int playturn() { return 0; }

    void setStrictMode(int32_t mode) { strictMode = mode; }
    // From the hand's own cards, as the table's variation values them. 0.3 without such a hand.
    static float getWinningProbability(const std::shared_ptr<VADGameStateClass>& state, int64_t handId);
    int64_t getRandomBetAmount(const std::shared_ptr<VADGameStateClass>& state) const;

    // 0, 4, 7 or 10. The stricter, the sooner it packs weak cards and the harder it plays good ones.
    int32_t strictMode = 4;

private:
    using Decision = std::pair<ActionType, int64_t>;

    Decision playBlind(const TeenPattiGameState& state, const TeenPattiHand& hand) const;
    Decision playSeen(const TeenPattiGameState& state, const TeenPattiHand& hand, float probability) const;
    ActionType answerSideShow(float probability) const;
    // 0 for the loosest, 3 for the strictest.
    size_t getStrictness() const;
};
