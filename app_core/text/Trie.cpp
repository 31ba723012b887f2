/*
 * Stores words as paths of bytes from a common root, so that words with the same beginning share
 * nodes, and marks the node where each word ends.
 */
#include "app_core/text/Trie.h"

namespace {

const TrieNode* next(const TrieNode& node, char c) {
    const auto child = node.children.find(c);
    return child == node.children.end() ? nullptr : child->second.get();
}

} // namespace

void Trie::insert(const std::string& word) {
    TrieNode* node = &root;
    for (const char c : word) {
        std::unique_ptr<TrieNode>& child = node->children[c];
        if (!child)
            child = std::make_unique<TrieNode>();
        node = child.get();
    }
    node->isEndOfWord = true;
}

bool Trie::search(const std::string& word) const {
    const TrieNode* node = &root;
    for (const char c : word) {
        node = next(*node, c);
        if (!node)
            return false;
    }
    return node->isEndOfWord;
}

bool Trie::doesInpuStringContainsAnyWord(std::string_view text) const {
    // Tries each byte as the start of a word. With "cat" stored, "concat" fails at its first "c",
    // because no "o" follows there, and matches from the second.
    for (size_t start = 0; start < text.size(); ++start) {
        const TrieNode* node = &root;
        for (const char c : text.substr(start)) {
            node = next(*node, c);
            if (!node)
                break;
            if (node->isEndOfWord)
                return true;
        }
    }
    return false;
}
