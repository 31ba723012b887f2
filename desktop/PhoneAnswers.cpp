/*
 * Changes one answer per call, so that several calls add up.
 */
#include "desktop/PhoneAnswers.h"

#include "desktop/java/Answers.h"

namespace desktop {

bool PhoneAnswers::take(const std::string& answer) {
    constexpr std::string_view ageOption = "age:";
    if (answer == "consent:yes")
        return needsConsent = true;
    if (answer == "notifications:ask") {
        mayNotify = false;
        return true;
    }
    // The name is checked before it is stored, so a refused answer leaves `age` unchanged.
    if (!answer.starts_with(ageOption) || !isAgeCase(answer.substr(ageOption.size())))
        return false;
    age = answer.substr(ageOption.size());
    return true;
}

} // namespace desktop
