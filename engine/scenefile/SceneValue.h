#pragma once

#include "engine/core/Color.h"
#include "engine/core/Rect.h"

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

// The text of a file that a person edits.
struct SceneText {
    std::string path;
    std::string content;

    // "file:line:column" of a byte.
    std::string placeOf(size_t offset) const;
};

// A value of a JSON text that knows where it stands, so that a mistake can be named.
struct SceneValue {
    enum class EKind : uint8_t { NOTHING, SWITCH, NUMBER, TEXT, LIST, OBJECT };
    struct Member;

    EKind kind = EKind::NOTHING;
    double number = 0; // a switch is 0 or 1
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

// Comments and trailing commas are allowed. False after a mistake, with its place and what is wrong in the last
// argument.
bool parseScene(const SceneText& text, SceneValue& value, std::string& mistake);

// Written as plain JSON, for code that reads it as such.
std::string toJson(const SceneValue& value);

// The value as what a property takes. Another kind throws std::invalid_argument that tells what is needed.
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
// One of the names, by its index.
size_t readName(const SceneValue& value, const std::vector<std::string_view>& names);

} // namespace engine
