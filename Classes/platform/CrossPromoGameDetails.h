#pragma once

#include <cstdint>
#include <string>

// Another of our games, and the reward for trying it.
class CrossPromoGameDetails {
public:
    CrossPromoGameDetails(int32_t id, std::string gameName, std::string text, std::string icon)
        : gameId(id), name(std::move(gameName)), description(std::move(text)), iconPath(std::move(icon)) {}

    bool isInstalled() const;
    bool isPrizeAlreadyClaimed() const;
    void savePrizeClaimedToPreferences() const;

    // The game's app id.
    int32_t gameId;
    std::string name;
    std::string description;
    std::string iconPath;
    std::string bundleIdIOS;
    std::string deepLink;
    std::string packageId;
    // The reward in chips.
    int64_t prize = 0;
    std::string storeLink;
};
