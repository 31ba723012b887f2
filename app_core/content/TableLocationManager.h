#pragma once

#include "app_core/content/TableLocationSpec.h"

#include <vector>

// Returns the location in the world of the table with a given buy-in, and its picture. Main thread only.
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
