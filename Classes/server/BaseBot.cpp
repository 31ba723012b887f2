/*
 * Fills in a bot's identity from the shared roster and paces its actions. The constructor looks up
 * missing values by bot id and draws a first delay. Each draw also records its time, so the two
 * fields together tell when the thinking time is over.
 */
#include "Classes/server/BaseBot.h"

#include "Classes/cards/TableTime.h"
#include "Classes/server/BotDetails.h"
#include "engine/core/Core.h"

#include <cstdlib>

BaseBot::BaseBot(int64_t id, int64_t botUserId, const std::string& botName, const std::string& botNameV2, int64_t chips)
    : botId(id), name(botName), buyIn(chips), userId(botUserId), nameV2(botNameV2) {
    const BotDetails& roster = BotDetails::getIns();
    if (userId <= 0)
        userId = roster.getUserIdForId(id);
    if (name.empty())
        name = roster.getNameForId(id);
    if (nameV2.empty())
        nameV2 = roster.getNameV2ForId(id);
    famePoints = roster.getFamePointsForId(id, chips);
    setNextRandomDelay(0, 5);
}

void BaseBot::setNextRandomDelay(int lowestSeconds, int highestSeconds) {
    // Equal bounds give exactly this delay. Below, they would mean a division by zero.
    if (lowestSeconds == highestSeconds) {
        randomDelayMs = lowestSeconds * 1000;
    } else {
        // For 2 and 6, a random 7 gives 2 + 7 % 4 = 5, so 5000 ms. Six itself isn't reached.
        randomDelayMs = (lowestSeconds + engine::random31() % std::abs(lowestSeconds - highestSeconds)) * 1000;
        const int chance = engine::random31() % 100;
        if (chance < 5)
            randomDelayMs = 20;
        else if (chance < 20)
            randomDelayMs = 1000;
    }
    // In seconds, while the delay is in milliseconds, so convert before comparing them.
    lastActionTime = tableSecs();
}

std::string BaseBot::getFBID() const {
    return BotDetails::getIns().getFBIDForId(botId);
}

std::string BaseBot::getCDNProfilePicID() const {
    return BotDetails::getIns().getCDNProfilePicID(botId);
}

int64_t BaseBot::getProfilePicId() const {
    return BotDetails::getIns().getProfilePicIdforId(botId);
}

bool BaseBot::isVIP() const {
    return BotDetails::getIns().getIsVIPForId(botId);
}
