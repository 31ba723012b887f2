#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <unordered_map>

struct TrieNode {
    std::unordered_map<char, std::unique_ptr<TrieNode>> children;
    bool isEndOfWord = false;
};

// A set of words that finds each of them anywhere in a text. Texts are compared byte by byte. Once filled it may be
// searched from any thread.
class Trie {
public:
    void insert(const std::string& word);
    // The whole word, not a beginning.
    bool search(const std::string& word) const;
    // Also inside a longer word; an empty word is found nowhere.
    bool doesInpuStringContainsAnyWord(std::string_view text) const;

private:
    TrieNode root;
};
