#pragma once

#include "Classes/table/ChatSuggestionItem.h"

#include <map>
#include <memory>
#include <vector>

// Everything that the suggestion panel can offer. Main thread only.
class ChatSuggestionsDataManager {
public:
    using Items = std::vector<std::shared_ptr<const ChatSuggestionItem>>;

    static ChatSuggestionsDataManager& getInstance();

    // Empty where nothing fits.
    Items getChatSuggestions(ChatSuggestionItem::EChatScenario scenario) const;
    // Replies to a suggestion that another player chose.
    Items getReactionSuggestions(int64_t suggestionId) const;

private:
    ChatSuggestionsDataManager();

    std::map<ChatSuggestionItem::EChatScenario, Items> suggestions;
    std::map<int64_t, Items> reactions;
};
