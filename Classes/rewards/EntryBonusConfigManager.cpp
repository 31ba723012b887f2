#include "Classes/rewards/EntryBonusConfigManager.h"

EntryBonusConfigManager& EntryBonusConfigManager::getInstance() {
    static EntryBonusConfigManager instance;
    return instance;
}

void EntryBonusConfigManager::addBonusSpec(const EntryBonusSpec& spec) {
    specs.push_back(spec);
}

EntryBonusSpec EntryBonusConfigManager::getBonusSpecForIndex(int dayIndex) const {
    const auto found = std::ranges::find(specs, dayIndex, &EntryBonusSpec::dayIndex);
    return found == specs.end() ? EntryBonusSpec{dayIndex, 0, ""} : *found;
}
