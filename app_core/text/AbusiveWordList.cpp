/*
 * Finds listed words in texts by means of a trie. One shared list is kept behind a mutex, which
 * protects only the pointer: a search works on the list that getInstance() returned and needs no
 * lock. Reloading builds a complete new list and then exchanges the pointer, so a search sees
 * either the old words or the new ones. Words and texts go through the same conversion to lower
 * case, or they wouldn't match.
 */
#include "app_core/text/AbusiveWordList.h"

#include "app_core/http/ServerLog.h"
#include "app_core/text/Trie.h"
#include "app_core/text/Utils.h"
#include "app_core/text/ZvJsonUtils.h"
#include "engine/core/Core.h"
#include "engine/files/Files.h"

#include <cctype>
#include <random>

namespace {

constexpr const char* fileName = "abusive_words1.json";
constexpr const char* memberName = "abusive_words";

struct Current {
    std::mutex mutex;
    std::shared_ptr<AbusiveWordList> list;
};

Current& current() {
    static Current state;
    return state;
}

// Returns the list from the file, or null if the file is missing or invalid.
std::shared_ptr<AbusiveWordList> readList(const std::string& path) {
    rapidjson::Document document;
    document.Parse(engine::files::readText(path));
    // These checks are needed because createFromJsonObject() can't report a failure. It would
    // return a list without words, and reloadFromFile() would replace the current words with it.
    if (document.HasParseError() || !document.IsObject())
        return nullptr;
    const auto member = document.FindMember(memberName);
    if (member == document.MemberEnd() || !member->value.IsArray())
        return nullptr;
    return AbusiveWordList::createFromJsonObject(document);
}

} // namespace

AbusiveWordList::AbusiveWordList() : trie(std::make_shared<Trie>()) {}

std::shared_ptr<AbusiveWordList> AbusiveWordList::getInstance() {
    std::lock_guard lock(current().mutex);
    // The file is read under the lock, so simultaneous first calls create just one list. If the
    // file is invalid, the list without words is kept, and the file isn't read again until
    // reloadFromFile().
    if (!current().list)
        current().list = createFromJsonFile(fileName);
    return current().list;
}

void AbusiveWordList::reloadFromFile() {
    // Read before locking, so that other threads don't wait for the file in getInstance().
    std::shared_ptr<AbusiveWordList> list = readList(fileName);
    if (!list) {
        engine::log("AbusiveWordList: %s is missing or malformed, so the current words are kept", fileName);
        return;
    }
    std::lock_guard lock(current().mutex);
    current().list = std::move(list);
}

std::shared_ptr<AbusiveWordList> AbusiveWordList::createFromJsonFile(const std::string& path) {
    std::shared_ptr<AbusiveWordList> list = readList(path);
    return list ? list : std::make_shared<AbusiveWordList>();
}

std::shared_ptr<AbusiveWordList> AbusiveWordList::createFromJsonObject(const rapidjson::Value& json) {
    auto list = std::make_shared<AbusiveWordList>();
    list->populateFromJson(json);
    return list;
}

void AbusiveWordList::populateFromJson(const rapidjson::Value& json) {
    try {
        ZvJsonUtils::extractStringVectorFromJson(json, words, memberName);
        // Texts are converted to lower case before the search.
        for (const std::string& word : words)
            trie->insert(Utils::toLowerCase(word));
    } catch (const std::exception&) {
        ServerLog::log(LOGLEVEL::INFO, "AbusiveWordList : populateFromJson : Exception while json parsing");
    }
}

bool AbusiveWordList::checkStringContainsAbuse(const std::string& text) const {
    const std::string lower = Utils::toLowerCase(text);
    // Entries that begin or end with a space are only found at the border of a word: next to anything but a letter.
    std::string spaced = " " + lower + " ";
    // Holds the decision made at a character's first byte for its continuation bytes, so that a
    // character is kept or blanked as a whole. For example, "é" (C3 A9) stays, and "€" (E2 82 AC)
    // becomes three spaces.
    bool isLetter = false;
    for (char& c : spaced) {
        const auto byte = static_cast<unsigned char>(c);
        // Outside ASCII, the letters of the game's languages begin with a byte from 0xC3 to 0xE1. Emojis and most
        // punctuation marks don't.
        if ((byte & 0xC0) != 0x80)
            isLetter = byte < 0x80 ? std::isalpha(byte) != 0 : byte != 0xC2 && byte < 0xE2;
        if (!isLetter)
            c = ' ';
    }
    // Both searches are needed. An entry with digits, such as "a55", is only found in the first
    // text, because the second has spaces instead. The entry " bad " is only found in "so,bad!"
    // after this has become " so bad  ".
    return trie->doesInpuStringContainsAnyWord(lower) || trie->doesInpuStringContainsAnyWord(spaced);
}

std::string AbusiveWordList::generateRandomString(int count) {
    if (engine::random31() & 1)
        return Utils::generateRandomString(100);
    static std::mt19937 generator(engine::deviceRandom());
    std::string text;
    // The distribution uses int because the standard doesn't allow it for char. The bytes are
    // rarely valid UTF-8, so the search is also tested with malformed texts.
    for (int i = 0; i < count; ++i)
        text += static_cast<char>(std::uniform_int_distribution(0, 255)(generator));
    return text;
}

void AbusiveWordList::test() {
    for (int i = 0; i < 100000; ++i) {
        const std::string text = generateRandomString(100);
        if (getInstance()->checkStringContainsAbuse(text))
            ServerLog::log(LOGLEVEL::INFO, "AbusiveWordList::test():: string contains abuse: " + text);
    }
}
