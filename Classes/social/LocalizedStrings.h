#pragma once

#include "app_core/account/UserNameUtil.h"

// Error messages for names that players enter.
class LocalizedStrings {
public:
    // Returns the rule that the name breaks, in the player's language, or an empty string if there is no error.
    static std::string getErrorString(UserNameUtil::ErrorInName error, int32_t minLength, int32_t maxLength);
};
