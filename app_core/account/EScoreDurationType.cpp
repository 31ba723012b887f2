/*
 * Converts ranking periods to text and back, using the position in one table as the enum's number.
 */
#include "app_core/account/EScoreDurationType.h"

namespace {

// Indexed by EScoreDurationType.
constexpr std::string_view durationTexts[] = {"HOURLY", "DAILY", "WEEKLY", "MONTHLY", "ALLTIME"};

} // namespace

std::string EScoreDurationType_toString(EScoreDurationType type) {
    // A negative number turns into a huge index, so the single bound check catches it: -1 gives
    // "ALLTIME".
    const auto index = static_cast<size_t>(type);
    return std::string(index < std::size(durationTexts) ? durationTexts[index] : "ALLTIME");
}

EScoreDurationType EScoreDurationType_fromString(const std::string& text) {
    const auto* found = std::ranges::find(durationTexts, text);
    // The distance from the start is the number: "WEEKLY" is at 2.
    return found == std::end(durationTexts) ? EScoreDurationType::ALLTIME
                                            : static_cast<EScoreDurationType>(found - std::begin(durationTexts));
}
