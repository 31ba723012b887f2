#pragma once

#include <cstdint>
#include <map>
#include <string>

enum class ECurrencySource : int32_t;

// Opens treasure boxes, and shows what they may hold. Main thread only.
class TreasureBoxUIHelper {
public:
    static TreasureBoxUIHelper& getInstance();

    // What the box gives is the player's at once. The texts go on to whoever hears of the opening.
    void showTreasureBoxPopup(int boxId, ECurrencySource source, const std::map<std::string, std::string>& analytics);
    void showTreasureBoxInfoPopup(int boxId);
};
