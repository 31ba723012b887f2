#pragma once

#include "Classes/table/unused/ChatSuggestionItem.h"

#include <map>
#include <memory>
#include <vector>

// All chat suggestions. Main thread only. The game never uses it.
class ChatSuggestionsDataManager {
public:
    using Items = std::vector<std::shared_ptr<const ChatSuggestionItem>>;

    static ChatSuggestionsDataManager& getInstance();

    // Returns an empty list if there are none for the scenario.
    Items getChatSuggestions(ChatSuggestionItem::EChatScenario scenario) const;
    // Returns the replies to a suggestion that another player has sent.
    Items getReactionSuggestions(int64_t suggestionId) const;

private:
    ChatSuggestionsDataManager();

    std::map<ChatSuggestionItem::EChatScenario, Items> suggestions;
    std::map<int64_t, Items> reactions;
};
