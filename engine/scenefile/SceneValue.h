#pragma once

#include "engine/core/Color.h"
#include "engine/core/Rect.h"

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

// Text of a scene file.
struct SceneText {
    std::string path;
    std::string content;

    // Returns "file:line:column" for the byte at this offset.
    std::string placeOf(size_t offset) const;
};

// JSON value that knows its position in the file, for messages about mistakes.
struct SceneValue {
    enum class EKind : uint8_t { NOTHING, SWITCH, NUMBER, TEXT, LIST, OBJECT };
    struct Member;

    EKind kind = EKind::NOTHING;
    double number = 0; // for a SWITCH: 0 = false, 1 = true
    std::string text;
    std::vector<SceneValue> items;
    std::vector<Member> members;
    const SceneText* source = nullptr;
    size_t offset = 0;

    const SceneValue* find(std::string_view name) const;
    void set(const Member& member);
    void remove(std::string_view name);
};

struct SceneValue::Member {
    std::string name;
    size_t offset = 0;
    SceneValue value;
};

// Parses JSON, in which comments and trailing commas are allowed. Returns false if there is a mistake, and stores a
// message with its position in `mistake`.
bool parseScene(const SceneText& text, SceneValue& value, std::string& mistake);

// Converts a value to plain JSON, for code that has its own parser.
std::string toJson(const SceneValue& value);

// Converts a value to the type that a property needs. Throws std::invalid_argument with a description of that type if
// this isn't possible.
template <typename T>
T read(const SceneValue& value);
template <>
bool read(const SceneValue& value);
template <>
int read(const SceneValue& value);
template <>
float read(const SceneValue& value);
template <>
uint8_t read(const SceneValue& value);
template <>
std::string read(const SceneValue& value);
template <>
Vec2 read(const SceneValue& value); // [x, y]
template <>
Size read(const SceneValue& value); // [width, height]
template <>
Rect read(const SceneValue& value); // [x, y, width, height]
template <>
Color read(const SceneValue& value); // "#rrggbb" or "#rrggbbaa"
// Returns the index of the name that the value contains. Throws std::invalid_argument if it's none of them.
size_t readName(const SceneValue& value, const std::vector<std::string_view>& names);

} // namespace engine
