/*
 * Defines the signals that connect the game's events with the chat suggestions. Each exists once
 * for the whole program, so emitters and listeners need no reference to one another, only this
 * class.
 */
#include "Classes/table/ChatSuggestionSignalManager.h"

Signal<void()> ChatSuggestionSignalManager::onBigPotWonAllFolded;
Signal<void()> ChatSuggestionSignalManager::onBigPotWonNotAllFolded;
Signal<void()> ChatSuggestionSignalManager::onBigPotLost;
Signal<void()> ChatSuggestionSignalManager::onAveragePotLost;
Signal<void()> ChatSuggestionSignalManager::onRoundEndUserWasFolded;
Signal<void(const std::string& text, int64_t senderId, int64_t suggestionId)>
    ChatSuggestionSignalManager::onChatMessageFromServer;
Signal<void(int64_t emojiId, int64_t senderId, int64_t suggestionId)>
    ChatSuggestionSignalManager::onChatEmojiFromServer;
