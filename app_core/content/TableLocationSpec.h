#pragma once

#include <cstdint>
#include <string>

// A location in the world, with the buy-ins of the tables there.
struct TableLocationSpec {
    int64_t minBuyIn = 0;
    // Exclusive, or -1 for no limit.
    int64_t maxBuyIn = -1;
    // The path of a packaged picture of the table.
    std::string imagePath;
    std::string locationName;
};
