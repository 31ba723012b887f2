/*
 * Holds the fixed suggestions and serves them in two ways: by scenario, and by the id of the
 * message to answer. The constructor sorts both tables into maps of lists once, and nothing
 * changes them afterwards. Lookups return a copy of the list, but the items in it are shared and
 * constant.
 */
#include "Classes/table/unused/ChatSuggestionsDataManager.h"

namespace {

using EChatScenario = ChatSuggestionItem::EChatScenario;

// Must be negative, since ChatSuggestionControllerNode takes any id from 0 up as an emoji.
constexpr int64_t noEmoji = -1;

// The order within a scenario is the order of the buttons. Keep to four entries per scenario, as
// the panel has four buttons. Ids may repeat across scenarios: 5 to 8 occur in both cases of a won
// big pot.
const ChatSuggestionItem catalogue[] = {
    {17, noEmoji, EChatScenario::DEFAULT_OPTIONS, "Hi All"},
    {18, noEmoji, EChatScenario::DEFAULT_OPTIONS, "Welcome Everybody"},
    {19, noEmoji, EChatScenario::DEFAULT_OPTIONS, "Good Morning"},
    {20, noEmoji, EChatScenario::DEFAULT_OPTIONS, "Good Evening"},
    {1, 1, EChatScenario::BIG_POT_LOST, ""},
    {2, 2, EChatScenario::BIG_POT_LOST, ""},
    {3, noEmoji, EChatScenario::BIG_POT_LOST, "Why did I fall for that?"},
    {4, noEmoji, EChatScenario::BIG_POT_LOST, "That was close!"},
    {5, noEmoji, EChatScenario::BIG_POT_WON_ALL_FOLDED, "You all folded! 😱"},
    {6, noEmoji, EChatScenario::BIG_POT_WON_ALL_FOLDED, "80% skill 20% luck!"},
    {7, noEmoji, EChatScenario::BIG_POT_WON_ALL_FOLDED, "I knew it was coming."},
    {8, noEmoji, EChatScenario::BIG_POT_WON_ALL_FOLDED, "Good Round!"},
    {5, noEmoji, EChatScenario::BIG_POT_WON_NOT_ALL_FOLDED, "OMG! 😱"},
    {6, noEmoji, EChatScenario::BIG_POT_WON_NOT_ALL_FOLDED, "80% skill 20% luck!"},
    {7, noEmoji, EChatScenario::BIG_POT_WON_NOT_ALL_FOLDED, "I knew it was coming."},
    {8, noEmoji, EChatScenario::BIG_POT_WON_NOT_ALL_FOLDED, "Good Round!"},
    {9, noEmoji, EChatScenario::AVERAGE_POT_LOST, "I'll get you next time"},
    {10, noEmoji, EChatScenario::AVERAGE_POT_LOST, "Nice Hand"},
    {11, noEmoji, EChatScenario::AVERAGE_POT_LOST, "I was just trying my luck 🤞"},
    {13, noEmoji, EChatScenario::AVERAGE_POT_WON, "So lucky!"},
    {14, noEmoji, EChatScenario::AVERAGE_POT_WON, "So lucky!2"},
    {15, noEmoji, EChatScenario::AVERAGE_POT_WON, "So lucky!3"},
};

// A suggested reply to another suggestion.
struct Reply {
    // The `suggestionId` of the message that `item` replies to, not the id of the reply itself.
    int64_t answeredId;
    ChatSuggestionItem item;
};
// Only suggestions 1 and 2 have replies. The replies' own ids, such as 1001, are not answered by
// another entry, so an exchange ends after one reply.
const Reply replies[] = {
    {1, {1001, noEmoji, EChatScenario::REPLY, "Reaction1-1"}},
    {1, {1002, noEmoji, EChatScenario::REPLY, "Reaction1-2"}},
    {1, {1003, noEmoji, EChatScenario::REPLY, "Reaction1-3"}},
    {1, {1004, noEmoji, EChatScenario::REPLY, "Reaction1-4"}},
    {2, {1101, noEmoji, EChatScenario::REPLY, "Reaction2-1"}},
    {2, {1102, noEmoji, EChatScenario::REPLY, "Reaction2-2"}},
    {2, {1103, noEmoji, EChatScenario::REPLY, "Reaction2-3"}},
    {2, {1104, noEmoji, EChatScenario::REPLY, "Reaction2-4"}},
};

// Uses find, because the map is constant and an unknown key must give an empty list rather than a
// new entry.
template <typename Key>
ChatSuggestionsDataManager::Items findItems(const std::map<Key, ChatSuggestionsDataManager::Items>& lists, Key key) {
    const auto found = lists.find(key);
    return found == lists.end() ? ChatSuggestionsDataManager::Items{} : found->second;
}

} // namespace

// The index operator creates a list at the first item of its key, and later items are appended in
// table order.
ChatSuggestionsDataManager::ChatSuggestionsDataManager() {
    for (const ChatSuggestionItem& item : catalogue)
        suggestions[item.scenario].push_back(std::make_shared<const ChatSuggestionItem>(item));
    for (const Reply& reply : replies)
        reactions[reply.answeredId].push_back(std::make_shared<const ChatSuggestionItem>(reply.item));
}

// The instance is built at the first call. Don't call this while global objects are still being
// initialised, since the tables above might not be filled yet.
ChatSuggestionsDataManager& ChatSuggestionsDataManager::getInstance() {
    static ChatSuggestionsDataManager instance;
    return instance;
}

ChatSuggestionsDataManager::Items ChatSuggestionsDataManager::getChatSuggestions(EChatScenario scenario) const {
    return findItems(suggestions, scenario);
}

// For example, 1 gives the replies 1001 to 1004, while 3 or -1 gives an empty list.
ChatSuggestionsDataManager::Items ChatSuggestionsDataManager::getReactionSuggestions(int64_t suggestionId) const {
    return findItems(reactions, suggestionId);
}
