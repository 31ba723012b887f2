#include "app_core/text/IniFile.h"

#include "app_core/text/Utils.h"

#include <ini.h>

namespace {

// The parser's progress in the text. Its buffer holds only 200 bytes, but lists of servers can be longer. So the parser
// gets just the beginning of each line, to find where the value starts, and the value itself is taken from the whole
// line.
struct Reading {
    std::string_view rest;
    std::string line;
    size_t shown = 0;
    const IniFile::Pair& onPair;
};

char* readLine(char* buffer, int size, void* user) {
    auto& reading = *static_cast<Reading*>(user);
    if (reading.rest.empty())
        return nullptr;
    const size_t end = std::min(reading.rest.find_first_of("\r\n"), reading.rest.size());
    reading.line = reading.rest.substr(0, end);

    // "\r\n" and "\n\r" each count as one line break.
    const std::string_view ending = reading.rest.substr(end, 2);
    const bool isPair = ending == "\r\n" || ending == "\n\r";
    reading.rest.remove_prefix(std::min(reading.rest.size(), end + (isPair ? 2 : 1)));

    // Leave one byte of the buffer free. Newer versions of the parser treat a full buffer as an incomplete line and
    // skip everything up to the next line break, but the lines passed here contain none.
    reading.shown = std::min(reading.line.size(), static_cast<size_t>(size) - 2);
    reading.line.copy(buffer, reading.shown);
    buffer[reading.shown] = '\0';
    return buffer;
}

std::string wholeValue(const Reading& reading, const std::string& value) {
    if (reading.shown == reading.line.size())
        return value;
    std::string beginning = reading.line.substr(0, reading.shown);
    Utils::rtrim(beginning);
    // If the beginning doesn't end with the value, a comment follows the value, so it is complete.
    if (!beginning.ends_with(value))
        return value;
    std::string whole = reading.line.substr(beginning.size() - value.size());
    if (const size_t comment = whole.find(" ;"); comment != std::string::npos)
        whole.erase(comment);
    return Utils::rtrim(whole);
}

int takePair(void* user, const char*, const char* name, const char* value) {
    const auto& reading = *static_cast<Reading*>(user);
    reading.onPair(name, wholeValue(reading, value));
    return 1;
}

} // namespace

bool IniFile::parse(const std::string& text, const Pair& onPair) {
    Reading reading{text, "", 0, onPair};
    return ini_parse_stream(readLine, &reading, takePair, &reading) >= 0;
}
