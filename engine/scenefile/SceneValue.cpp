/*
 * Parses scene files with RapidJSON into a tree of SceneValues, and converts these to the types
 * that properties need. parseScene passes the reader's events to a Builder, which keeps unfinished
 * objects and lists on a stack and puts each value into its parent when it's complete. The read
 * functions check the kind and range of a value before they convert it, and throw a text that says
 * what is needed. Values point to their SceneText, so it must stay in place as long as their
 * positions are used.
 */
#include "engine/scenefile/SceneValue.h"

#include "engine/core/Json.h"

#include <charconv>

namespace engine {

namespace {

// How deeply values may be nested, so that a damaged file can't overflow the stack. Screens need less than half of it.
constexpr size_t deepest = 200;

// Creates a SceneValue from what the parser finds, and stores the position of each value in the file. The position
// follows from the parser's stream. When the parser calls a function of this class, the stream is at the start of a
// text or number, but behind any other value.
class Builder : public rapidjson::BaseReaderHandler<rapidjson::UTF8<>, Builder> {
public:
    Builder(const SceneText& text, const rapidjson::StringStream& position) : source(text), stream(position) {}

    // The stream is already behind the word, so its length leads back to the start: 4 for null and
    // true, 5 for false.
    bool Null() { return add(SceneValue::EKind::NOTHING, 4); }
    bool Bool(bool on) { return add(SceneValue::EKind::SWITCH, on ? 4 : 5, on ? 1 : 0); }
    // All numbers are stored as double, and read<int> checks later whether they are whole.
    // Integers beyond 2^53 can lose digits.
    bool Int(int number) { return Double(number); }
    bool Uint(unsigned number) { return Double(number); }
    bool Int64(int64_t number) { return Double(static_cast<double>(number)); }
    bool Uint64(uint64_t number) { return Double(static_cast<double>(number)); }
    bool Double(double number) { return add(SceneValue::EKind::NUMBER, 0, number); }
    bool String(const char* text, rapidjson::SizeType length, bool) {
        return add(SceneValue::EKind::TEXT, 0, 0, {text, length});
    }

    bool StartObject() { return begin(SceneValue::EKind::OBJECT); }
    bool StartArray() { return begin(SceneValue::EKind::LIST); }
    bool EndObject(rapidjson::SizeType) { return end(); }
    bool EndArray(rapidjson::SizeType) { return end(); }
    bool Key(const char* text, rapidjson::SizeType length, bool) {
        std::string name(text, length);
        // The parser accepts duplicate names, but find() would only ever return the first of them.
        if (open.back().find(name)) {
            return refuse("\"" + name + "\" is defined twice");
        }
        // The value stays empty until place() fills it. The offset is that of the name, while the
        // value stores its own.
        open.back().members.push_back({std::move(name), stream.Tell(), {}});
        return true;
    }

    SceneValue root;
    // A mistake that the parser itself accepts, such as a duplicate name.
    std::string problem;
    size_t problemOffset = 0;

private:
    // Returning false makes the parser stop. parseScene then reports this problem instead of the
    // parser's error.
    bool refuse(std::string what) {
        problem = std::move(what);
        problemOffset = stream.Tell();
        return false;
    }

    bool add(SceneValue::EKind kind, size_t behind, double number = 0, std::string text = "") {
        SceneValue value;
        value.kind = kind;
        value.number = number;
        value.text = std::move(text);
        value.source = &source;
        value.offset = stream.Tell() - behind;
        place(std::move(value));
        return true;
    }

    void place(SceneValue value) {
        // The value belongs to the innermost open object or list, or is the root if there is none.
        // In an object, Key() has always added the member that waits for it.
        if (open.empty())
            root = std::move(value);
        else if (open.back().kind == SceneValue::EKind::OBJECT)
            open.back().members.back().value = std::move(value);
        else
            open.back().items.push_back(std::move(value));
    }

    bool begin(SceneValue::EKind kind) {
        // The stack's size is the current depth: 200 objects and lists within each other are
        // accepted, the next one is refused. Texts and numbers don't count.
        if (open.size() == deepest) {
            return refuse("nested too deeply");
        }
        SceneValue value;
        value.kind = kind;
        value.source = &source;
        // The opening bracket was just read, so it's one byte back.
        value.offset = stream.Tell() - 1;
        open.push_back(std::move(value));
        return true;
    }

    bool end() {
        // Must leave the stack before place() is called, since that puts it into whatever is on
        // top then.
        SceneValue value = std::move(open.back());
        open.pop_back();
        place(std::move(value));
        return true;
    }

    const SceneText& source;
    const rapidjson::StringStream& stream;
    std::vector<SceneValue> open;
};

void need(bool fits, const char* what) {
    if (!fits)
        throw std::invalid_argument(std::string(what) + " is needed");
}

template <size_t Count>
std::array<float, Count> readNumbers(const SceneValue& value, const char* what) {
    // The count is checked first, since transform would otherwise write beyond the array or leave
    // a part of it unset. An item of another kind throws from read<float>, so [1, "a"] is reported
    // as "a number is needed".
    need(value.kind == SceneValue::EKind::LIST && value.items.size() == Count, what);
    std::array<float, Count> numbers;
    std::transform(value.items.begin(), value.items.end(), numbers.begin(), read<float>);
    return numbers;
}

void write(const SceneValue& value, rapidjson::Writer<rapidjson::StringBuffer>& writer) {
    const auto text = [&writer](const std::string& string) {
        writer.String(string.data(), static_cast<rapidjson::SizeType>(string.size()));
    };
    switch (value.kind) {
    case SceneValue::EKind::NOTHING:
        writer.Null();
        break;
    case SceneValue::EKind::SWITCH:
        writer.Bool(value.number != 0);
        break;
    // Example: 3.0 is written as 3, but 2.5 as 2.5. Below 1e15 a double holds whole numbers
    // exactly, and the cast can't overflow.
    case SceneValue::EKind::NUMBER:
        // Write whole numbers as integers, for code that asks for these.
        if (value.number == std::floor(value.number) && std::abs(value.number) < 1e15)
            writer.Int64(static_cast<int64_t>(value.number));
        else
            writer.Double(value.number);
        break;
    case SceneValue::EKind::TEXT:
        text(value.text);
        break;
    case SceneValue::EKind::LIST:
        writer.StartArray();
        for (const SceneValue& item : value.items)
            write(item, writer);
        writer.EndArray();
        break;
    case SceneValue::EKind::OBJECT:
        writer.StartObject();
        for (const auto& member : value.members) {
            text(member.name);
            write(member.value, writer);
        }
        writer.EndObject();
        break;
    }
}

} // namespace

std::string toJson(const SceneValue& value) {
    rapidjson::StringBuffer buffer;
    rapidjson::Writer<rapidjson::StringBuffer> writer(buffer);
    write(value, writer);
    return buffer.GetString();
}

std::string SceneText::placeOf(size_t offset) const {
    const std::string_view before = std::string_view(content).substr(0, offset);
    const auto line = std::count(before.begin(), before.end(), '\n') + 1;
    const size_t lineStart = before.rfind('\n') + 1; // 0 on the first line
    return path + ":" + std::to_string(line) + ":" + std::to_string(before.size() - lineStart + 1);
}

// Returns null for values that aren't objects too, as they have no members. The pointer is valid
// only until members are added or removed.
const SceneValue* SceneValue::find(std::string_view name) const {
    const auto found = std::find_if(members.begin(), members.end(), [name](const Member& m) { return m.name == name; });
    return found == members.end() ? nullptr : &found->value;
}

// A replaced member moves to the end. The argument must not be one of this value's own members,
// since remove() would destroy it before it's copied.
void SceneValue::set(const Member& member) {
    remove(member.name);
    members.push_back(member);
}

void SceneValue::remove(std::string_view name) {
    std::erase_if(members, [name](const Member& m) { return m.name == name; });
}

bool parseScene(const SceneText& text, SceneValue& value, std::string& mistake) {
    rapidjson::StringStream stream(text.content.c_str());
    rapidjson::Reader reader;
    // The builder keeps a reference to the stream that the parser advances, and so knows the
    // position at each event.
    Builder builder(text, stream);
    constexpr unsigned flags =
        rapidjson::kParseDefaultFlags | rapidjson::kParseCommentsFlag | rapidjson::kParseTrailingCommasFlag;
    const rapidjson::ParseResult result = reader.Parse<flags>(stream, builder);
    // `value` is changed only if the whole text was parsed.
    if (result) {
        value = std::move(builder.root);
        return true;
    }
    // If the builder refused something, the parser only knows that it was stopped, so the
    // builder's own text is used.
    if (builder.problem.empty())
        mistake = text.placeOf(result.Offset()) + ": " + rapidjson::GetParseError_En(result.Code());
    else
        mistake = text.placeOf(builder.problemOffset) + ": " + builder.problem;
    return false;
}

template <>
bool read(const SceneValue& value) {
    need(value.kind == SceneValue::EKind::SWITCH, "true or false");
    return value.number != 0;
}

template <>
float read(const SceneValue& value) {
    need(value.kind == SceneValue::EKind::NUMBER, "a number");
    return static_cast<float>(value.number);
}

template <>
int read(const SceneValue& value) {
    // Checked as double, since casting a number that doesn't fit into an int is undefined. The
    // lowest int is refused as well, because its absolute value is greater than the highest one.
    need(value.kind == SceneValue::EKind::NUMBER && value.number == std::floor(value.number) &&
             std::abs(value.number) <= std::numeric_limits<int>::max(),
         "a whole number");
    return static_cast<int>(value.number);
}

template <>
uint8_t read(const SceneValue& value) {
    // The range is checked before rounding: 254.5 gives 255, but 255.4 is refused.
    need(value.kind == SceneValue::EKind::NUMBER && value.number >= 0 && value.number <= 255, "a number from 0 to 255");
    return static_cast<uint8_t>(std::lround(value.number));
}

template <>
std::string read(const SceneValue& value) {
    need(value.kind == SceneValue::EKind::TEXT, "a text");
    return value.text;
}

template <>
Vec2 read(const SceneValue& value) {
    const auto [x, y] = readNumbers<2>(value, "[x, y]");
    return {x, y};
}

template <>
Size read(const SceneValue& value) {
    const auto [width, height] = readNumbers<2>(value, "[width, height]");
    return {width, height};
}

template <>
Rect read(const SceneValue& value) {
    const auto [x, y, width, height] = readNumbers<4>(value, "[x, y, width, height]");
    return {x, y, width, height};
}

template <>
Color read(const SceneValue& value) {
    const std::string& text = value.text;
    uint32_t digits = 0;
    const bool sized =
        value.kind == SceneValue::EKind::TEXT && (text.size() == 7 || text.size() == 9) && text[0] == '#';
    const char* end = text.data() + text.size();
    // from_chars stops at the first character that isn't a hexadecimal digit, so "#12x456" doesn't
    // reach the end and is refused. Eight digits at most fit into 32 bits. `sized` comes first, so
    // shorter texts aren't read at all.
    need(sized && std::from_chars(text.data() + 1, end, digits, 16).ptr == end, "a colour \"#rrggbb\"");
    // Example: "#ff8000" gives 0xff8000, and with an opaque alpha appended 0xff8000ff, which is
    // split into 255, 128, 0 and 255.
    if (text.size() == 7)
        digits = digits << 8 | 0xff;
    return {static_cast<uint8_t>(digits >> 24), static_cast<uint8_t>(digits >> 16), static_cast<uint8_t>(digits >> 8),
            static_cast<uint8_t>(digits)};
}

size_t readName(const SceneValue& value, const std::vector<std::string_view>& names) {
    const auto found = std::find(names.begin(), names.end(), value.text);
    // The kind is checked too, since other kinds have an empty text that could be equal to an
    // empty name.
    if (value.kind == SceneValue::EKind::TEXT && found != names.end())
        return static_cast<size_t>(found - names.begin());
    // Example: for the names left and right, the message is: one of "left", "right" is needed.
    std::string all;
    for (const std::string_view name : names)
        all += (all.empty() ? "\"" : ", \"") + std::string(name) + "\"";
    throw std::invalid_argument("one of " + all + " is needed");
}

} // namespace engine
