#pragma once

#include "app_core/content/TableLocationSpec.h"

#include <vector>

// Finds a table's location in the world, and its picture, by the table's buy-in. Main thread only.
class TableLocationManager {
public:
    static TableLocationManager& getInstance();

    // Add locations in ascending order of their buy-ins.
    void addTableLocation(const TableLocationSpec& location);
    // Returns the first location if none matches the buy-in.
    TableLocationSpec getTableSpecForBuyIn(int64_t buyIn) const;
    std::string getTableImagePathForBuyIn(int64_t buyIn) const;

private:
    std::vector<TableLocationSpec> locations;
};
