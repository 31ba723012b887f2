#include "Classes/qa/PokerHQUtils.h"

#include "Classes/cards/VadCardClass.h"
#include "engine/files/Files.h"

#include <charconv>

namespace {

constexpr std::string_view handEnd = "\r\n\r\n\r\n";
constexpr std::string_view blanks = " \t\r\n\v\f";
constexpr std::string_view ranks = "A23456789TJQK";
constexpr std::string_view suits = "cdhs";

} // namespace

std::vector<std::string> PokerHQUtils::readParagraphsFromFile(const std::string& path) {
    const std::string text = engine::files::readText(path);
    std::vector<std::string> found;
    for (size_t at = 0; at < text.size();) {
        const size_t end = std::min(text.find(handEnd, at), text.size());
        const size_t start = text.find_first_not_of("\r\n", at);
        if (start < end)
            found.push_back(text.substr(start, end - start));
        at = end + handEnd.size();
    }
    return found;
}

int64_t PokerHQUtils::stringToMoneyMultipliedBy100(std::string_view money) {
    std::string digits(money);
    std::erase_if(digits, [](char c) { return c == ',' || c == '.'; });
    const int64_t number = leadingNumber(digits);
    return money.find('.') != std::string_view::npos ? number : number * 100;
}

std::shared_ptr<VadCardClass> PokerHQUtils::strToVADCard(std::string_view text) {
    const size_t rank = text.empty() ? std::string_view::npos : ranks.find(text[0]);
    const size_t suit = text.size() < 2 ? std::string_view::npos : suits.find(text[1]);
    if (rank == std::string_view::npos || suit == std::string_view::npos)
        return nullptr;
    return std::make_shared<VadCardClass>(static_cast<int>(rank + 1 + suit * ranks.size()));
}

std::vector<std::string_view> PokerHQUtils::words(std::string_view line) {
    std::vector<std::string_view> found;
    for (size_t at = line.find_first_not_of(blanks); at != std::string_view::npos;) {
        const size_t end = std::min(line.find_first_of(blanks, at), line.size());
        found.push_back(line.substr(at, end - at));
        at = line.find_first_not_of(blanks, end);
    }
    return found;
}

int64_t PokerHQUtils::leadingNumber(std::string_view text) {
    int64_t number = 0;
    std::from_chars(text.data(), text.data() + text.size(), number);
    return number;
}
