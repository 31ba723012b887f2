#pragma once

#include <cstdint>
#include <string>

// Who a seated bot is, and how long it thinks.
class BaseBot {
public:
    // What is 0 or empty comes from the roster.
    BaseBot(int64_t id, int64_t botUserId, const std::string& botName, const std::string& botNameV2, int64_t chips);

    // Draws whole seconds from the lowest up to, but without, the highest; now and then the bot is quick.
    void setNextRandomDelay(int lowestSeconds, int highestSeconds);

    std::string getFBID() const;
    std::string getCDNProfilePicID() const;
    int64_t getProfilePicId() const;
    bool isVIP() const;
    int64_t getFamePoints() const { return famePoints; }

    // Seconds since 1970 when the delay was drawn.
    int64_t lastActionTime = 0;
    int64_t randomDelayMs = 0;
    int64_t botId;
    std::string name;
    // The chips that it brings to the table.
    int64_t buyIn;
    int64_t userId;
    std::string nameV2;
    int64_t famePoints = 0;
};
