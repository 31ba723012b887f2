#pragma once

#include "Classes/rewards/EntryBonusSpec.h"

#include <vector>

// The bonuses for a player's first days.
class EntryBonusConfigManager {
public:
    static EntryBonusConfigManager& getInstance();

    void addBonusSpec(const EntryBonusSpec& spec);
    // Returns a bonus of 0 chips if the day isn't listed.
    EntryBonusSpec getBonusSpecForIndex(int dayIndex) const;

private:
    std::vector<EntryBonusSpec> specs;
};
