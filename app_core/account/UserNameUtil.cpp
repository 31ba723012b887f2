/*
 * Tests a typed name against one rule after another and returns the first that fails, so the order
 * of the checks decides which error is reported.
 */
#include "app_core/account/UserNameUtil.h"

#include "app_core/text/Utils.h"

UserNameUtil::ErrorInName UserNameUtil::checkNameOK(const std::string& name, int32_t minLength, int32_t maxLength) {
    if (Utils::getAlphaNumString(name, true, false) != name)
        return ErrorInName::NOT_ALPHANUMERIC;
    const auto length = static_cast<int64_t>(name.size());
    // The test for 0 also covers a minimum of 0 or less, and guarantees that front() below has a
    // character to read.
    if (length < minLength || length == 0)
        return ErrorInName::TOO_SHORT;
    if (length > maxLength)
        return ErrorInName::TOO_LONG;
    if (name.front() == ' ')
        return ErrorInName::STARTS_WITH_SPACE;
    const std::string first = Utils::toLowerCase(name.substr(0, 1));
    // Compares one lowercased byte: "Bob" gives "b" and passes, while "7up" gives "7", which sorts
    // before "a".
    if (first < "a" || first > "z")
        return ErrorInName::STARTS_WITHOUT_LETTER;
    if (std::ranges::count(name, ' ') >= 2)
        return ErrorInName::TOO_MANY_SPACES;
    return ErrorInName::NONE;
}

std::string UserNameUtil::shorten(const std::string& name, bool addEllipsis) {
    return Utils::truncateStringToMaxLength(name, longestName, addEllipsis);
}
