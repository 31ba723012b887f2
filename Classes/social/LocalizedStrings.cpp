/*
 * Maps each kind of error in a player's name to a translated message, with the length limit filled
 * in where the message needs one.
 */
#include "Classes/social/LocalizedStrings.h"

#include "app_core/text/LocalizationManager.h"
#include "app_core/text/Utils.h"

std::string LocalizedStrings::getErrorString(UserNameUtil::ErrorInName error, int32_t minLength, int32_t maxLength) {
    // Translates before filling in the number, because the translation is looked up by the text
    // with its %s. A minimum of 3 gives "Minimum 3 characters required." in English.
    const auto withLength = [&](const char* text, int32_t length) {
        return Utils::fillPlaceholders(translated(text), {std::to_string(length)});
    };
    using enum UserNameUtil::ErrorInName;
    switch (error) {
    case NONE:
        return "";
    case TOO_SHORT:
        return withLength("Minimum %s characters required.", minLength);
    case TOO_LONG:
        return withLength("Maximum %s characters supported.", maxLength);
    case STARTS_WITH_SPACE:
    case STARTS_WITH_DOT:
        return translated("Name shouldn't start with space or dot.");
    case STARTS_WITHOUT_LETTER:
        return translated("Name should start with an alphabet.");
    case TOO_MANY_SPACES:
        return translated("Only one space allowed in name.");
    case NOT_ALPHANUMERIC:
        return translated("Only alphanumeric characters supported.");
    }
    // Errors without a case of their own end here, so they still get a message.
    return translated("This name is not allowed");
}
