#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

// Converts numbers to short texts that look random, and back. This isn't encryption: anybody who knows the salt can
// decode them.
class Hashids {
public:
    Hashids(std::string_view salt, size_t minimumLength, std::string_view characters);

    std::string encode(const std::vector<uint64_t>& numbers) const;
    // Returns an empty list if the text wasn't created with this salt and alphabet.
    std::vector<uint64_t> decode(const std::string& text) const;

private:
    std::vector<uint64_t> decodeUnchecked(std::string_view text) const;

    std::string salt;
    size_t minimumLength;
    std::string alphabet;
    // Characters that separate the numbers.
    std::string separators;
    // Characters added at both ends of texts that would be too short.
    std::string guards;
};
