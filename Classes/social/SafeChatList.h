#pragma once

#include <memory>
#include <string>

// The phrases that players may send who have chosen safe chat.
class SafeChatList {
public:
    static std::shared_ptr<SafeChatList> getInstance();
    bool isStringFromSafeChatList(const std::string& text) const;
};
