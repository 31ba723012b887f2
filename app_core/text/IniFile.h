#pragma once

#include <functional>
#include <string>

// Reads the packaged INI files. Sections have no meaning in them.
class IniFile {
public:
    using Pair = std::function<void(const std::string& key, const std::string& value)>;

    // Hands over each pair in the order of the text. False when the reading broke off; what was handed over stays.
    static bool parse(const std::string& text, const Pair& onPair);
};
