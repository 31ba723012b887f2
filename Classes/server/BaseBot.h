#pragma once

#include <cstdint>
#include <string>

// The identity, chips and thinking time of a seated bot.
class BaseBot {
public:
    // If the user id is 0 or a name is empty, it's taken from BotDetails.
    BaseBot(int64_t id, int64_t botUserId, const std::string& botName, const std::string& botNameV2, int64_t chips);

    // Chooses at random how long the bot thinks before its next action: usually from lowestSeconds to less than
    // highestSeconds, but in one of five cases only 1 s or 20 ms.
    void setNextRandomDelay(int lowestSeconds, int highestSeconds);

    std::string getFBID() const;
    std::string getCDNProfilePicID() const;
    int64_t getProfilePicId() const;
    bool isVIP() const;
    int64_t getFamePoints() const { return famePoints; }

    // When the bot's current thinking time was chosen, in seconds since 1970.
    int64_t lastActionTime = 0;
    int64_t randomDelayMs = 0;
    int64_t botId;
    std::string name;
    // Chips that the bot brings to the table.
    int64_t buyIn;
    int64_t userId;
    std::string nameV2;
    int64_t famePoints = 0;
};
