#pragma once

#include "Classes/server/BaseBot.h"
#include "Classes/server/ParticipantAction.h"

#include <memory>
#include <utility>

class VADGameStateClass;
class VADHandClass;

// Base class of the bots. The rooms call these functions. What the arguments mean depends on the game.
class Bot : public BaseBot {
public:
    using ActionType = VadBetActionClass::ActionType;

    Bot(int64_t id, int64_t botUserId, const std::string& botName, const std::string& botNameV2, int64_t chips);
    virtual ~Bot() = default;

    virtual void resetOnRoundStart() {}
    virtual void setNextRandomDelay(const std::shared_ptr<VADGameStateClass>& state);
    virtual ParticipantAction playTurnAndReturnAction(const std::shared_ptr<VADGameStateClass>& state);
    virtual void setAggressionAndIQ(bool flag1, bool flag2, int64_t value1, int64_t value2);
    // Returns the action and how many chips the bot puts in.
    virtual std::pair<ActionType, int64_t> getBetAction(const std::shared_ptr<VADGameStateClass>& state, int64_t id,
                                                        int32_t withAggression, int32_t withIq, float averageLevel);
    virtual void makeOrChangeStrategy(const std::shared_ptr<VADGameStateClass>& state,
                                      const std::shared_ptr<VADHandClass>& ownHand,
                                      const std::shared_ptr<VADHandClass>& potHand,
                                      const std::shared_ptr<VADHandClass>& boardHand, float winningProbability);

    using BaseBot::setNextRandomDelay;

    int32_t aggression = 25;
    int32_t iq = 25;
    float bluffFactor = 0;
};
