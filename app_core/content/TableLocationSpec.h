#pragma once

#include <cstdint>
#include <string>

// A place in the world where tables of a range of buy-ins stand.
struct TableLocationSpec {
    int64_t minBuyIn = 0;
    // Excluded; -1 for no bound.
    int64_t maxBuyIn = -1;
    // A packaged picture of the table there.
    std::string imagePath;
    std::string locationName;
};
