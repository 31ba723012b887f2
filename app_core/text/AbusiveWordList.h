#pragma once

#include "engine/core/Json.h"

#include <memory>
#include <string>
#include <vector>

class Trie;

// Detects abusive words in chat messages and names. Reloading the file replaces the whole list, and code that still
// holds the old list may keep using it. Thread-safe.
class AbusiveWordList {
public:
    AbusiveWordList();

    // Reads the packaged file on first use.
    static std::shared_ptr<AbusiveWordList> getInstance();
    // Keeps the current list if the file is missing or invalid.
    static void reloadFromFile();

    // These return a list without words if the file or the value is missing or invalid.
    static std::shared_ptr<AbusiveWordList> createFromJsonFile(const std::string& path);
    static std::shared_ptr<AbusiveWordList> createFromJsonObject(const rapidjson::Value& json);
    void populateFromJson(const rapidjson::Value& json);
    void setDefaultValues() {}
    void updateDerivedData() {}

    // Not case-sensitive.
    bool checkStringContainsAbuse(const std::string& text) const;

    // For developers: test() searches 100,000 random texts and logs those that contain abusive words.
    static std::string generateRandomString(int count);
    static void test();

private:
    // The words as they are in the file.
    std::vector<std::string> words;
    std::shared_ptr<Trie> trie;
};
