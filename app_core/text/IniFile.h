#pragma once

#include <functional>
#include <string>

// Reads the packaged INI files. Sections are ignored.
class IniFile {
public:
    using Pair = std::function<void(const std::string& key, const std::string& value)>;

    // Calls onPair for each pair, in the order of the text. Returns false after an error; the pairs before it are still
    // reported.
    static bool parse(const std::string& text, const Pair& onPair);
};
