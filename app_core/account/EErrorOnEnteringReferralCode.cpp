/*
 * Keeps the name and the player's message for each referral code error in one table. Both text
 * functions go through textOf, and the reverse lookup searches the names only.
 */
#include "app_core/account/EErrorOnEnteringReferralCode.h"

#include <algorithm>

namespace {

using enum EErrorOnEnteringReferralCode;

// One error with its two texts. The name is what fromString matches, so rewording a message is
// harmless but changing a name isn't.
struct Row {
    EErrorOnEnteringReferralCode error;
    const char* name;
    const char* message;
};
constexpr Row rows[] = {
    {NONE, "NONE", "NONE"},
    {UNKNOWN, "UNKNOWN", "Sorry, An unknown error occurred."},
    {WRONG_CODE, "WRONG_CODE", "You enetered a wrong code. Please try again."},
    {ALREADY_ENTERED_ANOTHER_CODE, "ALREADY_ENTERED_ANOTHER_CODE",
     "You already entered another code. You can enter only one code."},
    {ALREADY_ENTERED_SAME_CODE, "ALREADY_ENTERED_SAME_CODE",
     "You already entered this code previously. Your friend can claim the reward now."},
};

// The member pointer picks the column: &Row::name or &Row::message.
const char* textOf(EErrorOnEnteringReferralCode error, const char* Row::* text) {
    const auto* row = std::ranges::find(rows, error, &Row::error);
    // An error without a row gives the bare word "UNKNOWN" in either column, not the sentence from
    // the UNKNOWN row.
    return row == std::end(rows) ? "UNKNOWN" : row->*text;
}

} // namespace

std::string EErrorOnEnteringReferralCode_toString(EErrorOnEnteringReferralCode error) {
    return textOf(error, &Row::name);
}

EErrorOnEnteringReferralCode EErrorOnEnteringReferralCode_fromString(const std::string& text) {
    const auto* row = std::ranges::find_if(rows, [&](const Row& candidate) { return text == candidate.name; });
    return row == std::end(rows) ? UNKNOWN : row->error;
}

std::string EErrorOnEnteringReferralCode_getDisplayMessage(EErrorOnEnteringReferralCode error) {
    return textOf(error, &Row::message);
}
