/*
 * Turns a quest's duration into its constant's name or into the text for the player, both taken
 * from one table.
 */
#include "Classes/quests/EQuestDurationType.h"

namespace {

struct Names {
    EQuestDurationType duration;
    const char* name;
    const char* shown;
};

// A duration without an entry here is reported as "UNKNOWN". The four events share one visible
// text, so it doesn't tell them apart.
constexpr Names names[] = {
    {EQuestDurationType::HOURLY, "HOURLY", "Hourly"},
    {EQuestDurationType::DAILY, "DAILY", "Daily"},
    {EQuestDurationType::WEEKLY, "WEEKLY", "Weekly"},
    {EQuestDurationType::MONTHLY, "MONTHLY", "Monthly"},
    {EQuestDurationType::EVENT_BASED_1, "EVENT_BASED_1", "Event"},
    {EQuestDurationType::EVENT_BASED_2, "EVENT_BASED_2", "Event"},
    {EQuestDurationType::EVENT_BASED_3, "EVENT_BASED_3", "Event"},
    {EQuestDurationType::EVENT_BASED_4, "EVENT_BASED_4", "Event"},
    {EQuestDurationType::ALLTIME, "ALLTIME", "Ever"},
};

Names namesOf(EQuestDurationType duration) {
    const auto found = std::ranges::find(names, duration, &Names::duration);
    // The entry is returned by value, since the fallback exists only here. Its texts are literals
    // and stay valid.
    return found == std::end(names) ? Names{duration, "UNKNOWN", "UNKNOWN"} : *found;
}

} // namespace

std::string EQuestDurationType_toString(EQuestDurationType duration) {
    return namesOf(duration).name;
}

std::string EQuestDurationType_toDisplayString(EQuestDurationType duration) {
    return namesOf(duration).shown;
}
