#pragma once

#include "app_core/account/UserNameUtil.h"

// What the player hears about a name that he typed.
class LocalizedStrings {
public:
    // The rule that the name breaks, in his language; empty for a good name.
    static std::string getErrorString(UserNameUtil::ErrorInName error, int32_t minLength, int32_t maxLength);
};
