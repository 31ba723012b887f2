#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <unordered_map>

struct TrieNode {
    std::unordered_map<char, std::unique_ptr<TrieNode>> children;
    bool isEndOfWord = false;
};

// A set of words that can be searched for in a text. Texts are compared byte by byte. Once all words are added,
// searching is thread-safe.
class Trie {
public:
    void insert(const std::string& word);
    // Returns true only for a whole word, not for its beginning.
    bool search(const std::string& word) const;
    // Also finds words inside longer ones. An empty word is never found.
    bool doesInpuStringContainsAnyWord(std::string_view text) const;

private:
    TrieNode root;
};
