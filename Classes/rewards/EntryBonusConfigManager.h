#pragma once

#include "Classes/rewards/EntryBonusSpec.h"

#include <vector>

// What the player gets on each of his first days.
class EntryBonusConfigManager {
public:
    static EntryBonusConfigManager& getInstance();

    void addBonusSpec(const EntryBonusSpec& spec);
    // A day that is not listed brings nothing.
    EntryBonusSpec getBonusSpecForIndex(int dayIndex) const;

private:
    std::vector<EntryBonusSpec> specs;
};
