/*
 * Converts a score type to text and back, with POINTS for anything but COIN.
 */
#include "app_core/account/EScoreType.h"

std::string EScoreType_toString(EScoreType type) {
    return type == EScoreType::COIN ? "COIN" : "POINTS";
}

EScoreType EScoreType_fromString(const std::string& text) {
    return text == "COIN" ? EScoreType::COIN : EScoreType::POINTS;
}
