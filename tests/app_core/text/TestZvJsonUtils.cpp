/*
 * Checks the functions that copy members of a JSON object into variables, lists and maps. They
 * leave the target alone if a type is wrong, so callers can fill in defaults beforehand. What the
 * return value says differs between the functions, and wrong types are logged while null and
 * missing members are not.
 */
#include "app_core/text/ZvJsonUtils.h"

#include "engine/testing/Testing.h"

#include <gtest/gtest.h>

namespace {

rapidjson::Document parse(const char* text) {
    rapidjson::Document document;
    document.Parse(text);
    // A fatal assertion isn't possible in a function that returns a value, so a broken text is
    // reported and the test goes on.
    EXPECT_FALSE(document.HasParseError()) << text;
    return document;
}

} // namespace

TEST(ZvJsonUtils, KeepsTheDefaultIfTheTypeIsWrong) {
    const rapidjson::Document json =
        parse(R"({"whole": 5, "fraction": 5.0, "big": 5000000000, "null": null, "yes": true, "cut": "a\u0000b"})");
    int32_t number = 7;
    int64_t big = 7;
    float real = 7;
    bool flag = false;
    std::string text = "default";
    // 5.0 is refused although its value is whole, and 5,000,000,000 is above the 2,147,483,647
    // that fit in an int32_t.
    for (const char* key : {"fraction", "big", "null", "yes", "missing"})
        EXPECT_FALSE(ZvJsonUtils::extractInt32FromJson(json, number, key)) << key;
    EXPECT_FALSE(ZvJsonUtils::extractInt64FromJson(json, big, "fraction"));
    EXPECT_FALSE(ZvJsonUtils::extractBoolFromJson(json, flag, "whole"));
    EXPECT_FALSE(ZvJsonUtils::extractStringFromJson(json, text, "whole"));
    EXPECT_EQ(number, 7);
    EXPECT_EQ(big, 7);
    EXPECT_EQ(text, "default");

    EXPECT_TRUE(ZvJsonUtils::extractInt64FromJson(json, big, "big"));
    // The other direction is allowed: a whole number can be read as a float.
    EXPECT_TRUE(ZvJsonUtils::extractFloatFromJson(json, real, "whole"));
    EXPECT_TRUE(ZvJsonUtils::extractStringFromJson(json, text, "cut"));
    EXPECT_EQ(big, 5'000'000'000);
    EXPECT_EQ(real, 5);
    // The text is cut at the zero character that the JSON contains.
    EXPECT_EQ(text, "a");

    // If the root isn't an object, the result is false, as for a missing member.
    for (const char* other : {"[1]", "null"})
        EXPECT_FALSE(ZvJsonUtils::extractInt32FromJson(parse(other), number, "whole"));
}

TEST(ZvJsonUtils, AddsToListsAndReportsSkippedEntries) {
    const rapidjson::Document json = parse(R"({"mixed": [1, "x", 2.5, 2, "y"], "null": null})");
    // The 9 shows that entries are added behind existing ones.
    std::vector<int32_t> numbers{9};
    EXPECT_FALSE(ZvJsonUtils::extractInt32VectorFromJson(json, numbers, "mixed"));
    EXPECT_EQ(numbers, (std::vector<int32_t>{9, 1, 2}));
    std::vector<float> reals;
    // In a list, whole numbers aren't accepted as floats, unlike for a single member, so only 2.5
    // is taken.
    EXPECT_FALSE(ZvJsonUtils::extractFloatVectorFromJson(json, reals, "mixed"));
    EXPECT_EQ(reals, std::vector<float>{2.5f});
    std::vector<std::string> texts;
    // The list of texts returns true even though it skips the numbers, while the lists of numbers
    // return false.
    EXPECT_TRUE(ZvJsonUtils::extractStringVectorFromJson(json, texts, "mixed"));
    EXPECT_EQ(texts, (std::vector<std::string>{"x", "y"}));
    EXPECT_FALSE(ZvJsonUtils::extractStringVectorFromJson(json, texts, "null"));
}

TEST(ZvJsonUtils, AddsToMaps) {
    const rapidjson::Document json = parse(R"({"flags": {"a": true, "b": 1}, "lists": {"x": [1, 2.5, 2], "y": 3}})");
    // "a" is replaced and "c" stays. "b" is skipped because 1 isn't a bool, which makes the result
    // false.
    std::map<std::string, bool> flags{{"a", false}, {"c", true}};
    EXPECT_FALSE(ZvJsonUtils::extractBoolMapFromJson(json, flags, "flags"));
    EXPECT_EQ(flags, (std::map<std::string, bool>{{"a", true}, {"c", true}}));

    // The list under "x" is replaced, so the 7 is gone. The result is true despite the skipped 2.5
    // and "y", and even if the member is missing; only a root of the wrong type gives false.
    std::map<std::string, std::vector<int32_t>> lists{{"x", {7}}};
    EXPECT_TRUE(ZvJsonUtils::extractMapOfStringToInt32VectorFromJson(json, lists, "missing"));
    EXPECT_TRUE(ZvJsonUtils::extractMapOfStringToInt32VectorFromJson(json, lists, "lists"));
    EXPECT_EQ(lists, (std::map<std::string, std::vector<int32_t>>{{"x", {1, 2}}}));
    EXPECT_FALSE(ZvJsonUtils::extractMapOfStringToInt32VectorFromJson(parse("[]"), lists, "lists"));
}

TEST(ZvJsonUtils, LogsWrongTypesButNotMissingMembers) {
    engine::testing::startTest();
    // The text is longer than 120 characters, so the log has to cut it. The key "100%s" shows that
    // names aren't used as format strings.
    const std::string text = R"({"questID":7,"questType":"15","null":null,"list":[1,null,"x","y"],"map":{"share":1},)"
                             R"("lists":{"a":[true],"b":3},"100%s":"a text that is too long for a line of the log"})";
    const rapidjson::Document json = parse(text.c_str());
    int32_t number = 7;
    std::vector<int32_t> list;
    std::map<std::string, float> map;
    std::map<std::string, std::vector<int32_t>> lists;
    for (const char* key : {"questID", "questType", "null", "missing", "100%s"})
        ZvJsonUtils::extractInt32FromJson(json, number, key);
    for (const char* key : {"list", "map", "null", "missing"})
        ZvJsonUtils::extractInt32VectorFromJson(json, list, key);
    for (const char* key : {"map", "list", "null", "missing"})
        ZvJsonUtils::extractFloatMapFromJson(json, map, key);
    for (const char* key : {"lists", "null", "missing"})
        ZvJsonUtils::extractMapOfStringToInt32VectorFromJson(json, lists, key);

    std::vector<std::string> expected;
    // The order is that of the calls above. Only the first wrong entry of a list is reported:
    // "list[2]" is there, but not the "y" after it, and the null before it is passed over.
    // "map.share" is wrong because 1 isn't a float inside a map.
    for (const char* name : {"questType", "100%s", "list[2]", "map", "map.share", "list", "lists.a[0]", "lists.b"})
        expected.push_back("JSON: \"" + std::string(name) + "\" has the wrong type in " + text.substr(0, 120) + "...");
    EXPECT_EQ(engine::testing::logLines(), expected);
}
