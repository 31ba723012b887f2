#pragma once

#include <cstdint>
#include <string>

enum class ECurrency : int32_t;

// Where pictures lie that stand for a value.
class AssetPathHelper {
public:
    // The amount changes nothing.
    static std::string getIconPathForCurrency(ECurrency currency, int64_t amount);
};
