#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

class VadCardClass;

// What the texts of recorded poker hands mean.
class PokerHQUtils {
public:
    // Two blank lines part two hands. None when the file cannot be read.
    static std::vector<std::string> readParagraphsFromFile(const std::string& path);
    // "1,040.50" gives 104050. A single digit behind the point is taken as it stands.
    static int64_t stringToMoneyMultipliedBy100(std::string_view money);
    // The table index of a recorded seat: higher ones come first at a table.
    static int64_t convertSeatNumber(int64_t seat) { return 20 - seat; }
    // "Th" and its like; null for what is no card.
    static std::shared_ptr<VadCardClass> strToVADCard(std::string_view text);
    // The words between white space.
    static std::vector<std::string_view> words(std::string_view line);
    // What the text begins with, 0 without digits.
    static int64_t leadingNumber(std::string_view text);
};
