/*
 * Checks the helpers that turn data into texts and back: key-value files, paths, URL and Base64
 * encoding, weighted choices and the codes for user IDs. Random choices become predictable through
 * a source that the test installs for as long as an object lives. Encodings are tested in both
 * directions where a decoder is used, and invalid input has to give a result that can't be
 * mistaken for data.
 */
#include "app_core/text/Utils.h"
#include "cmake/Places.h"
#include "engine/core/Core.h"
#include "engine/files/Files.h"

#include <gtest/gtest.h>

using Map = std::map<std::string, std::string>;

namespace {

// Returns consecutive numbers, starting with the one that the test sets.
class FixedRandom : public engine::RandomSource {
public:
    // The object registers itself and its destructor removes it again, so it must outlive the
    // calls that draw numbers, and only one should exist at a time.
    explicit FixedRandom(int32_t number) : value(number) { engine::setRandom(this); }
    ~FixedRandom() override { engine::setRandom(nullptr); }
    int32_t random31() override { return value++; }

private:
    int32_t value;
};

} // namespace

TEST(UtilsData, ReadsKeysAndValues) {
    // Each line is split at its first "=". An empty key is allowed, but "c=" is dropped because it
    // has no value. "#" starts no comment, and the "\r" of a Windows line stays in the value.
    const std::string text = "a=1\nb=2=3\n\nc=\n=e\n#d=4\nwindows=yes\r\nk=a=\n";
    EXPECT_EQ(Utils::loadStringMapFromData(text),
              (Map{{"", "e"}, {"#d", "4"}, {"a", "1"}, {"b", "2=3"}, {"windows", "yes\r"}, {"k", "a"}}));
    // Reading ends at the zero byte, so "b" is never seen.
    EXPECT_EQ(Utils::loadStringMapFromData(std::string("a=1\0b=2", 7)), (Map{{"a", "1"}}));

    // The process ID keeps test runs at the same time from sharing a file.
    const std::string path = testing::TempDir() + "keys_" + std::to_string(getpid());
    // Writing appends: the text is cut in the middle of the line "b=2=3", and the file must still
    // equal the whole.
    Utils::writeDataToFile(path, text.substr(0, 5));
    Utils::writeDataToFile(path, text.substr(5));
    EXPECT_EQ(Utils::getFileData(path), text);
    // Read from a file, the value ends at the second "=", unlike "2=3" above.
    EXPECT_EQ(Utils::loadStringMapFromFile(path).at("b"), "2");
    std::filesystem::remove(path);
    EXPECT_EQ(Utils::getFileData(path), std::nullopt);
    EXPECT_EQ(Utils::loadStringMapFromFile(path), Map{});
    EXPECT_TRUE(Utils::getFilesInDirectory(path).empty());
}

TEST(UtilsData, SplitsPaths) {
    EXPECT_EQ(Utils::getDirectoryPathFromFilePath("a/b/c.txt"), "a/b");
    EXPECT_EQ(Utils::getDirectoryPathFromFilePath("c.txt"), "");
    EXPECT_EQ(Utils::getFileNameFromPath("a\\b/c.txt"), "c.txt");
    EXPECT_EQ(Utils::getFileNameFromPath("c.txt"), "c.txt");
    EXPECT_EQ(Utils::getFileExtension("dir.old/file"), "old/file");
    EXPECT_EQ(Utils::getFileExtension("file"), "");
    EXPECT_EQ(Utils::removeFileExtension("a/b.c.txt"), "a/b.c");
    // A dot at the start belongs to the name and doesn't begin an extension.
    EXPECT_EQ(Utils::removeFileExtension(".hidden"), ".hidden");
}

TEST(UtilsData, EncodesTextsForUrls) {
    EXPECT_EQ(Utils::url_encode("a b&c=d~"), "a%20b%26c%3Dd~");
    // Encoding works on bytes, so "é" gives two escapes in UTF-8.
    EXPECT_EQ(Utils::url_encode("é/\n"), "%C3%A9%2F%0A");
}

TEST(UtilsData, EncodesBase64) {
    const std::pair<std::string, const char*> pairs[] = {
        {"", ""},
        {"f", "Zg=="},
        {"fo", "Zm8="},
        {"foo", "Zm9v"},
        {"foob", "Zm9vYg=="},
        {"foobar", "Zm9vYmFy"},
        {std::string("\xff\0\xfe", 3), "/wD+"},
    };
    for (const auto& [data, text] : pairs) {
        EXPECT_EQ(Utils::base64_encode(data), text);
        EXPECT_EQ(Utils::base64_decode(text), data);
    }
    // Decoding is strict: missing padding, a line break, the "-" of the URL alphabet and non-ASCII
    // letters are refused. The result is nullopt, since an empty string is the valid result for
    // empty text.
    for (const char* text : {"Zg=", "Zm9v\n", "Zm-v", "Zm\xc3\xa9"})
        EXPECT_EQ(Utils::base64_decode(text), std::nullopt) << text;
}

TEST(UtilsData, ChoosesByWeight) {
    struct Case {
        int32_t drawn;
        std::vector<int64_t> weights;
        int64_t value;
    };
    // A value is chosen when the drawn number falls in its share of the total. With weights 1, 1
    // and 2, 0 gives 10, 1 gives 20 and 2 gives 30. Values of weight 0 are passed over, but if all
    // weights are 0 the last value is taken. The last case has a total that doesn't fit in 32
    // bits.
    const Case cases[] = {
        {0, {0, 5, 0}, 20}, {4, {0, 5, 0}, 20}, {0, {1, 1, 2}, 10}, {1, {1, 1, 2}, 20},
        {2, {1, 1, 2}, 30}, {7, {1, 1, 2}, 30}, {5, {0, 0, 0}, 30}, {5, {int64_t{1} << 32, 1, 1}, 10},
    };
    for (const Case& c : cases) {
        const FixedRandom random(c.drawn);
        EXPECT_EQ(Utils::getRandomInt64WithProbability({10, 20, 30}, c.weights), c.value) << c.drawn;
    }
    EXPECT_EQ(Utils::getRandomInt64WithProbability({}, {}), 0);
    EXPECT_THROW(Utils::getRandomInt64WithProbability({10, 20}, {1}), std::out_of_range);

    // The numbers 8 to 11 pick neighbouring characters, with the letters following the digits.
    const FixedRandom random(8);
    EXPECT_EQ(Utils::generateRandomString(4), "89AB");
}

TEST(UtilsData, ConvertsUserIdsToCodesAndBack) {
    engine::files::setPackagePath(inSource("/assets"));
    const std::pair<int64_t, const char*> codes[] = {
        {1, "XMKWBKZ4"},
        {2, "21KJ5KO6"},
        {42, "N2LQZ1LQ"},
        {123456789, "36BZR6DP"},
        {std::numeric_limits<int64_t>::max(), "2VYM44PJBYQW5W4"},
    };
    for (const auto& [userId, code] : codes) {
        EXPECT_EQ(Utils::hashUserID(userId), code);
        EXPECT_EQ(Utils::decodeHashedUserID(code), userId);
        EXPECT_EQ(Utils::decodeHashedUserID(Utils::toLowerCase(code)), userId);
        // A zero is read as the letter O, which matters for the code of user 2, the only one here
        // with an O.
        EXPECT_EQ(Utils::decodeHashedUserID(Utils::replaceSubstring(code, "O", "0")), userId);
    }
    // Invalid codes: one that contains two numbers, a typing error, a non-ASCII letter, zeros, and an empty text.
    for (const char* text : {"B3V2CV38", "XMKWBKZ5", "XMKWBKÄ4", "0000", ""})
        EXPECT_EQ(Utils::decodeHashedUserID(text), -1) << text;

    // This checks only the form, 4 to 10 ASCII letters or digits, not whether the code can be
    // decoded.
    for (const char* text : {"ABCD", "abcd1234", "ABCDEFGHIJ"})
        EXPECT_TRUE(Utils::isHashedUserIDStringValid(text)) << text;
    for (const char* text : {"ABC", "ABCD-234", "ABCDEFGHIJK"})
        EXPECT_FALSE(Utils::isHashedUserIDStringValid(text)) << text;
}
