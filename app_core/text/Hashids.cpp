#include "app_core/text/Hashids.h"

namespace {

constexpr std::string_view possibleSeparators = "cfhistuCFHISTU";
constexpr double alphabetPerSeparator = 3.5;
constexpr double alphabetPerGuard = 12;

// Shuffles the text. The result depends only on the text and the salt.
void shuffle(std::string& text, std::string_view salt) {
    if (salt.empty())
        return;
    size_t saltIndex = 0;
    size_t sum = 0;
    for (size_t i = text.size(); i > 1; ++saltIndex) {
        --i;
        saltIndex %= salt.size();
        const auto character = static_cast<uint8_t>(salt[saltIndex]);
        sum += character;
        std::swap(text[i], text[(character + saltIndex + sum) % i]);
    }
}

size_t shareOf(const std::string& alphabet, double charactersForOne) {
    return static_cast<size_t>(std::ceil(static_cast<double>(alphabet.size()) / charactersForOne));
}

// Removes the first characters and returns them.
std::string take(std::string& from, size_t count) {
    std::string taken = from.substr(0, count);
    from.erase(0, count);
    return taken;
}

std::string digitsOf(uint64_t number, const std::string& alphabet) {
    std::string digits;
    do {
        digits += alphabet[number % alphabet.size()];
        number /= alphabet.size();
    } while (number > 0);
    std::ranges::reverse(digits);
    return digits;
}

} // namespace

Hashids::Hashids(std::string_view saltText, size_t length, std::string_view characters)
    : salt(saltText), minimumLength(length) {
    for (const char c : characters)
        if (alphabet.find(c) == std::string::npos)
            alphabet += c;
    for (const char c : possibleSeparators)
        if (std::erase(alphabet, c) > 0)
            separators += c;
    shuffle(separators, salt);

    // If there are too few separators, take more from the alphabet.
    if (separators.empty() ||
        static_cast<double>(alphabet.size()) / static_cast<double>(separators.size()) > alphabetPerSeparator) {
        const size_t wanted = std::max<size_t>(shareOf(alphabet, alphabetPerSeparator), 2);
        if (wanted > separators.size())
            separators += take(alphabet, wanted - separators.size());
    }

    shuffle(alphabet, salt);
    guards = take(alphabet.size() < 3 ? separators : alphabet, shareOf(alphabet, alphabetPerGuard));
}

std::string Hashids::encode(const std::vector<uint64_t>& numbers) const {
    if (numbers.empty())
        return "";
    uint64_t sum = 0;
    for (size_t i = 0; i < numbers.size(); ++i)
        sum += numbers[i] % (i + 100);

    // The first character is chosen by the sum of the numbers, and determines how the alphabet is shuffled for the
    // rest.
    const char lottery = alphabet[sum % alphabet.size()];
    std::string text(1, lottery);
    std::string current = alphabet;
    for (size_t i = 0; i < numbers.size(); ++i) {
        shuffle(current, (lottery + salt + current).substr(0, current.size()));
        const std::string digits = digitsOf(numbers[i], current);
        text += digits;
        if (i + 1 < numbers.size())
            text += separators[numbers[i] % (static_cast<uint8_t>(digits.front()) + i) % separators.size()];
    }

    if (text.size() < minimumLength)
        text.insert(0, 1, guards[(sum + static_cast<uint8_t>(text[0])) % guards.size()]);
    if (text.size() < minimumLength)
        text += guards[(sum + static_cast<uint8_t>(text[2])) % guards.size()];

    // Fill the text up to the minimum length with characters of the alphabet, half of them on each side.
    const size_t half = current.size() / 2;
    while (text.size() < minimumLength) {
        shuffle(current, std::string(current));
        text = current.substr(half) + text + current.substr(0, half);
        if (text.size() > minimumLength)
            text = text.substr((text.size() - minimumLength) / 2, minimumLength);
    }
    return text;
}

std::vector<uint64_t> Hashids::decode(const std::string& text) const {
    std::vector<uint64_t> numbers = decodeUnchecked(text);
    // A mistyped text may still decode to numbers, but these encode to a different text.
    if (encode(numbers) != text)
        numbers.clear();
    return numbers;
}

std::vector<uint64_t> Hashids::decodeUnchecked(std::string_view text) const {
    // If the text was lengthened, the numbers are between the first two guards.
    if (const size_t first = text.find_first_of(guards); first != text.npos) {
        text.remove_prefix(first + 1);
        text = text.substr(0, text.find_first_of(guards));
    }
    if (text.empty())
        return {};

    const char lottery = text.front();
    text.remove_prefix(1);
    std::vector<uint64_t> numbers;
    std::string current = alphabet;
    for (size_t start = 0; start <= text.size();) {
        const size_t end = std::min(text.find_first_of(separators, start), text.size());
        shuffle(current, (lottery + salt + current).substr(0, current.size()));
        uint64_t number = 0;
        for (const char c : text.substr(start, end - start)) {
            const size_t digit = current.find(c);
            if (digit == std::string::npos)
                return {};
            number = number * current.size() + digit;
        }
        numbers.push_back(number);
        start = end + 1;
    }
    return numbers;
}
