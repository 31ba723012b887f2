/*
 * Provides neutral defaults for a bot: it waits a random time, but takes no turn, places no bet
 * and follows no strategy.
 */
#include "Classes/server/Bot.h"

#include "Classes/cards/TableTime.h"
#include "engine/core/Core.h"

namespace {

// Gives 1 second in 30 percent of the cases, 2 seconds in 40, no delay in 10 and 5 seconds in 20.
int64_t drawDelayMs() {
    const int chance = engine::random31() % 100;
    if (chance < 60)
        return engine::random31() % 2 == 0 ? 1000 : 2000;
    return chance < 70 ? 2000 : chance < 80 ? 0 : 5000;
}

} // namespace

Bot::Bot(int64_t id, int64_t botUserId, const std::string& botName, const std::string& botNameV2, int64_t chips)
    : BaseBot(id, botUserId, botName, botNameV2, chips) {
    // A virtual call in a constructor wouldn't reach a derived class, so this names Bot's own
    // version, which ignores the state.
    Bot::setNextRandomDelay(nullptr);
}

void Bot::setNextRandomDelay(const std::shared_ptr<VADGameStateClass>&) {
    randomDelayMs = drawDelayMs();
    lastActionTime = tableSecs();
}

ParticipantAction Bot::playTurnAndReturnAction(const std::shared_ptr<VADGameStateClass>&) {
    return {};
}

void Bot::setAggressionAndIQ(bool, bool, int64_t, int64_t) {
    aggression = 75;
    iq = 75;
    bluffFactor = 0.05f;
}

std::pair<Bot::ActionType, int64_t> Bot::getBetAction(const std::shared_ptr<VADGameStateClass>&, int64_t, int32_t,
                                                      int32_t, float) {
    return {ActionType::NONE, 0};
}

void Bot::makeOrChangeStrategy(const std::shared_ptr<VADGameStateClass>&, const std::shared_ptr<VADHandClass>&,
                               const std::shared_ptr<VADHandClass>&, const std::shared_ptr<VADHandClass>&, float) {}
