#include "app_core/content/TableLocationManager.h"

TableLocationManager& TableLocationManager::getInstance() {
    static TableLocationManager instance;
    return instance;
}

void TableLocationManager::addTableLocation(const TableLocationSpec& location) {
    locations.push_back(location);
}

TableLocationSpec TableLocationManager::getTableSpecForBuyIn(int64_t buyIn) const {
    if (locations.empty())
        return {buyIn, buyIn + 1, "", "Paris"};
    const auto found = std::ranges::find_if(locations, [buyIn](const TableLocationSpec& location) {
        return location.minBuyIn <= buyIn && (buyIn < location.maxBuyIn || location.maxBuyIn == -1);
    });
    return found == locations.end() ? locations.front() : *found;
}

std::string TableLocationManager::getTableImagePathForBuyIn(int64_t buyIn) const {
    return getTableSpecForBuyIn(buyIn).imagePath;
}
