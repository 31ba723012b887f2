#include "Classes/social/SafeChatList.h"

// The list is missing: no phrase is known.

std::shared_ptr<SafeChatList> SafeChatList::getInstance() {
    return std::make_shared<SafeChatList>();
}

bool SafeChatList::isStringFromSafeChatList(const std::string&) const {
    return false;
}
