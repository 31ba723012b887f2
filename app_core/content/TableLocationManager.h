#pragma once

#include "app_core/content/TableLocationSpec.h"

#include <vector>

// Tells where in the world the table of a buy-in stands, and what it looks like there. Main thread only.
class TableLocationManager {
public:
    static TableLocationManager& getInstance();

    // In ascending order of the buy-ins.
    void addTableLocation(const TableLocationSpec& location);
    // The first location when none has the buy-in.
    TableLocationSpec getTableSpecForBuyIn(int64_t buyIn) const;
    std::string getTableImagePathForBuyIn(int64_t buyIn) const;

private:
    std::vector<TableLocationSpec> locations;
};
