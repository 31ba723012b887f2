/*
 * Tests the search for abusive words in texts, first with lists written by the tests and then with
 * the packaged one. A list is loaded from a JSON file and can be reloaded while other threads are
 * searching. A damaged file leaves the previous list in force, and a valid one replaces it.
 */
#include "app_core/text/AbusiveWordList.h"
#include "app_core/text/Trie.h"
#include "engine/files/Files.h"
#include "engine/testing/Testing.h"

#include <gtest/gtest.h>

namespace files = engine::files;

namespace {

class AbusiveWords : public testing::Test {
protected:
    AbusiveWords() {
        engine::testing::startTest();
        // Makes the file from write() visible to the list, which looks it up by name.
        files::addSearchPath(files::writablePath(), true);
    }

    static void write(const std::string& text) { files::writeText("abusive_words1.json", text); }
    static bool isAbusive(const std::string& text) {
        return AbusiveWordList::getInstance()->checkStringContainsAbuse(text);
    }
};

} // namespace

TEST_F(AbusiveWords, AreFoundAnywhereInAText) {
    // The number and the empty string must be skipped, as an empty entry would match every text.
    // The spaces around "word" are part of the entry and limit it to whole words.
    write(R"({"abusive_words": ["abcd", 5, "Xy", "", "गाली", " word ", "a-b"]})");
    // Case is ignored. The ends of the text, punctuation, digits and emoji all serve as a boundary
    // for " word ".
    for (const char* text :
         {"abcd", "zzabcdzz", "ABcD", "x XY", "a गाली b", "Word", "a word!", "word2", "¡word!", "word😂", "a-b"})
        EXPECT_TRUE(isAbusive(text)) << text;
    // Letters next to "word" prevent a match, accented ones included. A space doesn't stand for
    // the hyphen in "a-b".
    for (const char* text : {"", "abc", "ab cd", "गाल", "sword", "words", "éword", "wordé", "a b"})
        EXPECT_FALSE(isAbusive(text)) << text;

    Trie trie;
    trie.insert("abcd");
    EXPECT_TRUE(trie.search("abcd"));
    // The trie finds whole entries only, neither a beginning nor a longer text.
    EXPECT_FALSE(trie.search("abc"));
    EXPECT_FALSE(trie.search("abcde"));
}

TEST_F(AbusiveWords, AreKeptIfTheFileIsDamaged) {
    write(R"({"abusive_words": ["first"]})");
    EXPECT_TRUE(isAbusive("first"));
    // An empty file, text that isn't JSON, a wrong root and a string in place of the array.
    for (const char* broken : {"", "no json", "[]", R"({"abusive_words": "first"})"}) {
        write(broken);
        AbusiveWordList::reloadFromFile();
        EXPECT_TRUE(isAbusive("first")) << broken;
    }
    write(R"({"abusive_words": ["second"]})");
    AbusiveWordList::reloadFromFile();
    // The new list replaces the old one instead of adding to it.
    EXPECT_FALSE(isAbusive("first"));
    EXPECT_TRUE(isAbusive("second"));
}

TEST_F(AbusiveWords, AreFoundWhileTheListIsReloaded) {
    // This word is in every valid version of the list, so a single miss means that a search saw an
    // empty or unfinished list.
    write(R"({"abusive_words": ["always"]})");
    std::atomic<bool> stop{false};
    std::atomic<int> missed{0};
    std::vector<std::thread> searching;
    for (int i = 0; i < 3; ++i)
        searching.emplace_back([&] {
            while (!stop)
                missed += !isAbusive("it is always there");
        });
    for (int i = 0; i < 50; ++i) {
        // Odd rounds write a damaged file and even ones a valid list, so both paths run during the
        // searches.
        write(i % 2 ? "broken" : R"({"abusive_words": ["always", "more"]})");
        AbusiveWordList::reloadFromFile();
    }
    // Has to precede the joins, or the threads would never end. The misses are read only after all
    // have finished.
    stop = true;
    for (std::thread& thread : searching)
        thread.join();
    EXPECT_EQ(missed, 0);
}

// The game also finds a listed word within a longer one, so a careless entry would block harmless messages.
TEST(PackagedAbusiveWords, DoNotBlockHarmlessMessages) {
    // Adds no writable folder to the search path, unlike the fixture above, so the packaged list
    // is used.
    engine::testing::startTest();
    const auto list = AbusiveWordList::getInstance();
    for (const char* text :
         {"Nice hand, class act!", "I assume you pass", "Hello from Scunthorpe and Essex", "sitting on the button",
          "an absolute cocktail", "propaganda in Uganda", "grandiose", "shiitake", "Namaste, kaise ho?", "नमस्ते",
          "He sniggered at saltwater", "Die Tischlampe ist eine Schlamperei", "une salopette du Monténégro",
          "spaghetti alla puttanesca", "ese gandul tiene reputación", "o viaduto foi desviado",
          "Irina Slutskaya, Joe Bastardi, Renate Foderaro, Liu Youping, Anil Bhadwal"})
        EXPECT_FALSE(list->checkStringContainsAbuse(text)) << text;
    for (const char* text : {"you bastard", "FUCK OFF", "Kill yourself", "du Hurensohn", "Schlampe!", "sale pute",
                             "Vaffanculo", "hijo de puta", "seu filho da puta", "madarchod", "चूतिया"})
        EXPECT_TRUE(list->checkStringContainsAbuse(text)) << text;
}
