#pragma once

#include "engine/core/Json.h"

#include <memory>
#include <string>
#include <vector>

class Trie;

// Tells whether a chat line or a name contains an abusive word. The list is replaced as a whole when the file is read
// again; whoever holds the old one may go on searching it. Any thread.
class AbusiveWordList {
public:
    AbusiveWordList();

    // Reads the packaged file on first use.
    static std::shared_ptr<AbusiveWordList> getInstance();
    // A file that cannot be used leaves the list as it is.
    static void reloadFromFile();

    // Without words when there is no usable file or value.
    static std::shared_ptr<AbusiveWordList> createFromJsonFile(const std::string& path);
    static std::shared_ptr<AbusiveWordList> createFromJsonObject(const rapidjson::Value& json);
    void populateFromJson(const rapidjson::Value& json);
    void setDefaultValues() {}
    void updateDerivedData() {}

    // Capital letters make no difference.
    bool checkStringContainsAbuse(const std::string& text) const;

    // For soak tests.
    static std::string generateRandomString(int count);
    static void test();

private:
    // As in the file.
    std::vector<std::string> words;
    std::shared_ptr<Trie> trie;
};
