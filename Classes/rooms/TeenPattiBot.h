#pragma once

#include "Classes/server/Bot.h"

class TeenPattiGameState;
class TeenPattiHand;

// Plays Teen Patti. Decides by the strength of its cards, the stakes, and a strictness that the room draws for each
// round.
class TeenPattiBot : public Bot {
public:
    TeenPattiBot(int64_t id, int64_t botUserId, const std::string& botName, int64_t chips);

    // Returns an action only in the bot's turn, or if it was asked for a side show.
    ParticipantAction playTurnAndReturnAction(const std::shared_ptr<VADGameStateClass>& state) override;
    virtual int playturn() { return 0; }

    void setStrictMode(int32_t mode) { strictMode = mode; }
    // Returns the chance of winning with the hand's own cards in the table's variation, or 0.3 if there is no such
    // hand.
    static float getWinningProbability(const std::shared_ptr<VADGameStateClass>& state, int64_t handId);
    int64_t getRandomBetAmount(const std::shared_ptr<VADGameStateClass>& state) const;

    // 0, 4, 7 or 10. A stricter bot packs weak cards earlier and bets more on good ones.
    int32_t strictMode = 4;

private:
    using Decision = std::pair<ActionType, int64_t>;

    Decision playBlind(const TeenPattiGameState& state, const TeenPattiHand& hand) const;
    Decision playSeen(const TeenPattiGameState& state, const TeenPattiHand& hand, float probability) const;
    ActionType answerSideShow(float probability) const;
    // Returns 0 for the least strict bots, up to 3 for the strictest.
    size_t getStrictness() const;
};
