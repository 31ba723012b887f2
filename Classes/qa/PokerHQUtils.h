#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

class VadCardClass;

// Functions that read parts of recorded poker hands.
class PokerHQUtils {
public:
    // Returns the hands of a file, which are separated by two blank lines. Returns none if the file can't be read.
    static std::vector<std::string> readParagraphsFromFile(const std::string& path);
    // Converts "1,040.50" to 104050. There must be two digits after the point: "1.5" returns 15.
    static int64_t stringToMoneyMultipliedBy100(std::string_view money);
    // Returns the table index of a recorded seat. The order is reversed, since higher indexes come first at a table.
    static int64_t convertSeatNumber(int64_t seat) { return 20 - seat; }
    // Converts a string such as "Th", the ten of hearts. Returns null if it isn't a card.
    static std::shared_ptr<VadCardClass> strToVADCard(std::string_view text);
    // Splits a line at white space.
    static std::vector<std::string_view> words(std::string_view line);
    // Returns the number at the start of the string, or 0 if there is none.
    static int64_t leadingNumber(std::string_view text);
};
