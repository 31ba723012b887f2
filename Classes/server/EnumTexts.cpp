/*
 * Converts enum values to texts and back. There is one table per enum, which both directions
 * search from the top, so a value and its text can't drift apart. The public functions only choose
 * the table and the result for input that has no row.
 */
#include "Classes/server/EAllInType.h"
#include "Classes/server/EKafkaLogType.h"
#include "Classes/server/ERoomExitMethod.h"
#include "Classes/server/ERoomType.h"

#include <iterator>

namespace {

template <typename Enum>
struct Named {
    Enum value;
    const char* text;
};

// A new enumerator needs a row here too. Without one, it's converted to the fallback and its text
// isn't recognized.
constexpr Named<ERoomType> roomTypes[] = {
    {ERoomType::PKR_NORMAL, "PKR_NORMAL"},
    {ERoomType::PKR_SITNGO, "PKR_SITNGO"},
    {ERoomType::PKR_JUMP, "PKR_JUMP"},
    {ERoomType::BLACKJACK_NORMAL, "BLACKJACK_NORMAL"},
    {ERoomType::TEENPATTI_NORMAL, "TEENPATTI_NORMAL"},
};

constexpr Named<ERoomExitMethod> exitMethods[] = {
    {ERoomExitMethod::GRACEFUL_DISCONNECTION, "GRACEFUL_DISCONNECTION"},
    {ERoomExitMethod::UNGRACEFUL_DISCONNECTION, "UNGRACEFUL_DISCONNECTION"},
    {ERoomExitMethod::KICKED_LOW_MONEY, "KICKED_LOW_MONEY"},
    {ERoomExitMethod::KICKED_IDLE, "KICKED_IDLE"},
};

constexpr Named<EAllInType> allInTypes[] = {
    {EAllInType::NONE, "NONE"},
    {EAllInType::VoluntaryAllIn, "VoluntaryAllIn"},
    {EAllInType::ForcedByOthers, "ForcedByOthers"},
    {EAllInType::MadeAllOthersAllIn, "MadeAllOthersAllIn"},
};

constexpr Named<EKafkaLogType> logTypes[] = {
    {EKafkaLogType::ROUND_STATS, "ROUND_STATS"},
    {EKafkaLogType::GAME_END_STATS, "GAME_END_STATS"},
    {EKafkaLogType::LIVE_STATUS_PER_USER, "LIVE_STATUS_PER_USER"},
    {EKafkaLogType::LIVE_STATUS_ALLUSER_PERIODIC, "LIVE_STATUS_ALLUSER_PERIODIC"},
};

// The array's size is deduced, so tables can grow without other changes. The fallback must not be
// null, since it becomes a std::string.
template <typename Enum, size_t Count>
std::string toText(const Named<Enum> (&table)[Count], Enum value, const char* fallback) {
    for (const auto& row : table)
        if (row.value == value)
            return row.text;
    return fallback;
}

template <typename Enum, size_t Count>
Enum fromText(const Named<Enum> (&table)[Count], const std::string& text, Enum fallback) {
    // Since `text` is a std::string, this compares characters, not pointers. Case matters: "none"
    // doesn't match "NONE".
    for (const auto& row : table)
        if (row.text == text)
            return row.value;
    return fallback;
}

} // namespace

std::string ERoomType_toString(ERoomType type) {
    return toText(roomTypes, type, "");
}

ERoomType ERoomType_fromString(const std::string& text) {
    return fromText(roomTypes, text, ERoomType::PKR_NORMAL);
}

std::string ERoomExitMethod_toString(ERoomExitMethod method) {
    // Numbers outside the table still get the name of an exit method: -1 becomes
    // UNGRACEFUL_DISCONNECTION, and 4 becomes KICKED_IDLE.
    return toText(exitMethods, method, static_cast<int>(method) < 0 ? "UNGRACEFUL_DISCONNECTION" : "KICKED_IDLE");
}

ERoomExitMethod ERoomExitMethod_fromString(const std::string& text) {
    return fromText(exitMethods, text, ERoomExitMethod::KICKED_IDLE);
}

std::string EAllInType_toString(EAllInType type) {
    return toText(allInTypes, type, "NONE");
}

EAllInType EAllInType_fromString(const std::string& text) {
    return fromText(allInTypes, text, EAllInType::NONE);
}

std::string EKafkaLogType_toString(EKafkaLogType type) {
    // No row has this text, so it marks an unknown type.
    return toText(logTypes, type, "NONE");
}
