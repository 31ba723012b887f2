#pragma once

#include "engine/core/JsonFwd.h"

#include <memory>
#include <string>
#include <vector>

// The phrases that are shown at a table to players who have chosen safe chat. A message must match one exactly, or
// its translation into any language. Main thread only.
class SafeChatList {
public:
    // Reads the packaged file at the first call.
    static std::shared_ptr<SafeChatList> getInstance();
    static void reloadFromFile();
    // Returns an empty list if the file is missing or damaged.
    static std::shared_ptr<SafeChatList> createFromJsonFile(const std::string& file);
    static std::shared_ptr<SafeChatList> createFromJsonObject(const rapidjson::Value& json);

    void populateFromJson(const rapidjson::Value& json);
    bool isStringFromSafeChatList(const std::string& text) const;
    // Returns the phrase that the text is in any language, or an empty text if it is none.
    std::string findPhrase(const std::string& text) const;

private:
    std::vector<std::string> phrases;
};
