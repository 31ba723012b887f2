#pragma once

#include <cstdint>
#include <string>

// Another game of ours, and what the player gets for trying it.
class CrossPromoGameDetails {
public:
    CrossPromoGameDetails(int32_t id, std::string gameName, std::string text, std::string icon)
        : gameId(id), name(std::move(gameName)), description(std::move(text)), iconPath(std::move(icon)) {}

    bool isInstalled() const;
    bool isPrizeAlreadyClaimed() const;
    void savePrizeClaimedToPreferences() const;

    // Its app id.
    int32_t gameId;
    std::string name;
    std::string description;
    std::string iconPath;
    std::string bundleIdIOS;
    std::string deepLink;
    std::string packageId;
    // Chips.
    int64_t prize = 0;
    std::string storeLink;
};
