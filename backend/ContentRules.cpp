/*
 * Rewrites a parsed JSON document in place, in one walk from the root down. Lists lose the entries
 * of other editions, an object with turns becomes the entry whose turn it is, and placeholders in
 * strings become times or addresses. An object's turn is settled before its members are visited,
 * and its times are handed down to them, so that strings at any depth can refer to them. Joining
 * files and merging a turn with its shared members both use addMissing(), where existing values
 * win.
 */
#include "backend/ContentRules.h"

#include "app_core/text/JsonText.h"
#include "app_core/text/Utils.h"
#include "engine/core/Core.h"

#include <charconv>

namespace backend {

namespace {

using rapidjson::Value;
using Memory = rapidjson::Document::AllocatorType;

constexpr int64_t hour = 60 * 60;
constexpr int64_t day = 24 * hour;
constexpr int64_t week = 7 * day;
// The first Monday in 1970, the fifth of January, in seconds since 1970.
constexpr int64_t firstMonday = 4 * day;

constexpr const char* turnsMember = "turns";
constexpr const char* editionsMember = "editions";
constexpr const char* textsMember = "strConfigMap";

// The time in which the current one of several alternating events or offers runs, in seconds since 1970.
struct Turn {
    int64_t start;
    int64_t end;
};

// What happens if both sides have an array: JOINED appends the new elements, as for files that add
// to another, and KEPT leaves the existing array alone, so that a turn can replace a shared list.
enum class Lists : int32_t { JOINED, KEPT };

// With JOINED, {"a":1,"l":[1]} and {"a":2,"b":3,"l":[2]} give {"a":1,"l":[1,2],"b":3}. Everything
// is copied into `memory`, so `more` may be destroyed afterwards.
void addMissing(Value& own, const Value& more, Lists lists, Memory& memory) {
    if (own.IsObject() && more.IsObject()) {
        for (const auto& [name, value] : more.GetObject()) {
            if (const auto found = own.FindMember(name); found != own.MemberEnd())
                addMissing(found->value, value, lists, memory);
            else
                own.AddMember(Value(name, memory), Value(value, memory), memory);
        }
    } else if (own.IsArray() && more.IsArray() && lists == Lists::JOINED) {
        for (const Value& element : more.GetArray())
            own.PushBack(Value(element, memory), memory);
    }
}

const Value* memberOf(const Value& object, const char* name) {
    const auto found = object.FindMember(name);
    return found == object.MemberEnd() ? nullptr : &found->value;
}

// Converts "+4d" or "-12h" to seconds, and an empty string to 0. Returns nothing for any other string.
std::optional<int64_t> offsetOf(std::string_view text) {
    if (text.empty())
        return 0;
    int64_t count = 0;
    const char* end = text.data() + text.size();
    // In "+4d", the number starts after the sign and `unit` then points to the "d", which must be
    // the last character. The result is 4 * 86400 = 345600.
    const auto [unit, error] = std::from_chars(text.data() + 1, end, count);
    if ((text[0] != '+' && text[0] != '-') || error != std::errc() || unit + 1 != end || (*unit != 'd' && *unit != 'h'))
        return std::nullopt;
    return (text[0] == '-' ? -count : count) * (*unit == 'd' ? day : hour);
}

class Publishing {
public:
    Publishing(const ContentRules& wanted, Memory& ofText) : rules(wanted), memory(ofText) {}

    void publish(Value& value, const std::optional<Turn>& surrounding) {
        if (value.IsString())
            publishText(value, surrounding);
        if (value.IsArray()) {
            // Entries of other editions go first, so that their contents aren't converted.
            keepEdition(value);
            for (Value& element : value.GetArray())
                publish(element, surrounding);
        }
        if (value.IsObject()) {
            // This replaces the object's members, so it must come before the loop. The object's
            // own turn hides the one around it.
            const std::optional<Turn> own = takeTurn(value);
            for (auto& [name, member] : value.GetObject())
                publish(member, own ? own : surrounding);
            // Comes after the loop, so that placeholders inside are converted before their values
            // are turned into text.
            if (const auto texts = value.FindMember(textsMember); texts != value.MemberEnd())
                makeTexts(texts->value);
        }
    }

private:
    void publishText(Value& value, const std::optional<Turn>& turn) {
        const std::string text = value.GetString();
        // Only a string that is a placeholder as a whole becomes a number. "{day}" does, but "from
        // {day}" remains text.
        if (const std::optional<int64_t> time = timeOf(text, turn)) {
            value.SetInt64(*time);
            return;
        }
        std::string published = Utils::replaceSubstring(text, "{content}", rules.backend + "/content/");
        published = Utils::replaceSubstring(published, "{backend}", rules.backend);
        if (published != text)
            value.SetString(published, memory);
    }

    std::optional<int64_t> timeOf(std::string_view text, const std::optional<Turn>& turn) const {
        if (!text.starts_with('{') || !text.ends_with('}'))
            return std::nullopt;
        text = text.substr(1, text.size() - 2);
        // Without a sign, the name is the whole text and the offset is 0. "{week-12h}" gives
        // "week" and -43200.
        const size_t length = std::min(text.find_first_of("+-"), text.size());
        const std::string_view name = text.substr(0, length);
        const std::optional<int64_t> offset = offsetOf(text.substr(length));
        if (!offset)
            return std::nullopt;
        // Rounds down to midnight UTC: 1700000000 becomes 1699920000.
        if (name == "day")
            return rules.now / day * day + *offset;
        // 1970 began on a Thursday, so weeks are counted from the first Monday: 1700000000 becomes
        // 1699833600.
        if (name == "week")
            return firstMonday + (rules.now - firstMonday) / week * week + *offset;
        if (name != "start" && name != "end")
            return std::nullopt;
        if (!turn) {
            engine::log("backend: a content file uses {%.*s} outside \"turns\"", static_cast<int>(name.size()),
                        name.data());
            return std::nullopt;
        }
        return (name == "start" ? turn->start : turn->end) + *offset;
    }

    void keepEdition(Value& list) {
        for (auto element = list.Begin(); element != list.End();) {
            const Value* editions = element->IsObject() ? memberOf(*element, editionsMember) : nullptr;
            // An entry without a list of editions is for all of them.
            if (editions && editions->IsArray() &&
                std::ranges::find(editions->Begin(), editions->End(), Value(rules.edition)) == editions->End()) {
                // Erase() returns the position of the next entry, so the loop must not advance
                // here.
                element = list.Erase(element);
                continue;
            }
            if (editions)
                element->RemoveMember(editionsMember);
            ++element;
        }
    }

    // Several events or offers can alternate: each has its turn for some days. Replaces their list with the members of
    // the one whose turn it is now. Returns nothing if the object has no such list.
    std::optional<Turn> takeTurn(Value& object) {
        const Value* found = memberOf(object, turnsMember);
        if (!found || !found->IsObject() || !found->HasMember("days") || !found->HasMember("list"))
            return std::nullopt;
        // Copied because removing the member invalidates `found`. It has to be removed, or the
        // merge below would put it back.
        Value turns(*found, memory);
        object.RemoveMember(turnsMember);
        Value& list = turns["list"];
        // Filtered before the choice, so that only entries of this edition take turns.
        keepEdition(list);

        // At least one day, which also prevents a division by zero below.
        const int64_t length = std::max<int64_t>(turns["days"].GetInt64(), 1) * day;
        const int64_t pause = turns.HasMember("pause") ? turns["pause"].GetInt64() * day : 0;
        // Turns are counted from 1970. With 3 days and a pause of 1, the time 1700000000 is in
        // turn 6558, from 1699833600 to 1700006400. Of four entries, 6558 % 4 = 2 selects the
        // third. It stays selected during the pause.
        const int64_t number = rules.now / length;
        const Turn turn{number * length, (number + 1) * length - pause};

        Value chosen(rapidjson::kObjectType);
        if (!list.Empty()) {
            // A fixed turn counts from 1 and wraps around: 5 selects the second of three entries.
            // The start and end still follow the date.
            const int64_t wanted = rules.turn > 0 ? rules.turn - 1 : number;
            chosen = list[static_cast<rapidjson::SizeType>(wanted % list.Size())];
        }
        // If a member has several values, the one in the chosen entry of the list wins, then the turn's start and end
        // time, then the members that all turns share.
        Value times(rapidjson::kObjectType);
        times.AddMember("startTime", turn.start, memory).AddMember("endTime", turn.end, memory);
        addMissing(chosen, times, Lists::KEPT, memory);
        addMissing(chosen, object, Lists::KEPT, memory);
        object = chosen;
        return turn;
    }

    // Converts all values of "strConfigMap" to strings, since the game reads nothing else there.
    void makeTexts(Value& texts) {
        if (!texts.IsObject())
            return;
        for (auto& [name, value] : texts.GetObject())
            if (!value.IsString())
                value.SetString(toJsonText(value), memory);
    }

    const ContentRules& rules;
    Memory& memory;
};

} // namespace

void ContentRules::apply(rapidjson::Document& text) const {
    // New values must come from the document's own allocator, so that they live as long as the
    // document.
    Publishing(*this, text.GetAllocator()).publish(text, std::nullopt);
}

void ContentRules::join(rapidjson::Document& text, const rapidjson::Document& more) {
    addMissing(text, more, Lists::JOINED, text.GetAllocator());
}

} // namespace backend
