#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

// Writes numbers as short texts that look random, and reads them back. It hides nothing: who knows the salt can do the
// same.
class Hashids {
public:
    Hashids(std::string_view salt, size_t minimumLength, std::string_view characters);

    std::string encode(const std::vector<uint64_t>& numbers) const;
    // Empty when the text was not written with this salt and alphabet.
    std::vector<uint64_t> decode(const std::string& text) const;

private:
    std::vector<uint64_t> decodeUnchecked(std::string_view text) const;

    std::string salt;
    size_t minimumLength;
    std::string alphabet;
    // Stand between the numbers.
    std::string separators;
    // Stand around texts that would be too short.
    std::string guards;
};
