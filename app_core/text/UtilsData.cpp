/*
 * Implements the parts of Utils that exchange data with the outside: files, key=value texts,
 * encodings, random numbers, the clock and user codes. Both map loaders hand their text to
 * forEachPair(), the file version after reading it with getFileData(). The random functions draw
 * from the engine's shared generator, which seedRandom() seeds from the clocks and the process id.
 * Encoding and decoding a user id go through getUserIDHashFunction(), so they use the same salt,
 * length and characters.
 */
#include "app_core/settings/ProtectedSettings.h"
#include "app_core/text/Hashids.h"
#include "app_core/text/Utils.h"
#include "engine/core/Core.h"

#include <dirent.h>
#include <fstream>
#include <unistd.h>

namespace {

// Besides supplying random texts, this is the set of letters and digits that url_encode() leaves
// unescaped, so a change affects both.
constexpr std::string_view randomCharacters = "0123456789ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz";
// decodeHashedUserID() relies on the missing zero when it turns a typed 0 into an O. Other
// characters, another length or another salt would give the same user a different code.
constexpr std::string_view userCodeCharacters = "ABCDEFGHIJKLMNOPQRSTUVWXYZ123456789";
constexpr size_t userCodeLength = 8;

constexpr std::string_view base64Characters = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789+/";
constexpr int8_t notBase64 = -1;

// Maps each byte to its 6-bit value, so that decoding needs no search. Bytes outside the alphabet
// keep notBase64.
constexpr auto base64Values = [] {
    std::array<int8_t, 256> values{};
    values.fill(notBase64);
    for (size_t i = 0; i < base64Characters.size(); ++i)
        values[static_cast<uint8_t>(base64Characters[i])] = static_cast<int8_t>(i);
    // Padding characters count as 0.
    values['='] = 0;
    return values;
}();

// Calls take() for each line of the form key=value, with its parts between the "=".
template <typename F>
void forEachPair(std::string text, F&& take) {
    // The text ends at the first zero byte, if there is one.
    text = text.substr(0, text.find('\0'));
    for (const std::string& line : Utils::split(text, '\n')) {
        // split() drops the empty part after the last delimiter, so "key=" gives one part and is
        // skipped, as is a line without "=". "=value" gives two parts and is kept with an empty
        // key.
        std::vector<std::string> parts = Utils::split(line, '=');
        if (parts.size() >= 2)
            take(parts);
    }
}

} // namespace

std::optional<std::string> Utils::getFileData(const std::string& path) {
    std::ifstream file(path, std::ios::binary);
    if (!file)
        return std::nullopt;
    // An empty file gives an empty string, which callers can tell from the nullopt of a file that
    // can't be opened.
    return std::string(std::istreambuf_iterator<char>(file), {});
}

void Utils::writeDataToFile(const std::string& path, std::string_view data) {
    // Creates a missing file, but no missing folder. The temporary stream writes its buffer and
    // closes at the end of this statement.
    std::ofstream(path, std::ios::binary | std::ios::app).write(data.data(), static_cast<std::streamsize>(data.size()));
}

std::vector<std::string> Utils::getFilesInDirectory(const std::string& path) {
    std::vector<std::string> names;
    // Closes the directory on return. The deleter isn't called for a null pointer, so a failed
    // opendir() needs no special handling.
    const std::unique_ptr<DIR, int (*)(DIR*)> directory(opendir(path.c_str()), closedir);
    if (!directory) {
        std::perror(path.c_str());
        return names;
    }
    // The names are copied, since the next readdir() may overwrite the entry. They come in the
    // order of the file system, not sorted.
    while (const dirent* entry = readdir(directory.get()))
        names.emplace_back(entry->d_name);
    return names;
}

std::string Utils::getDirectoryPathFromFilePath(const std::string& path) {
    const size_t slash = path.rfind('/');
    return slash == std::string::npos ? "" : path.substr(0, slash);
}

std::string Utils::getFileNameFromPath(const std::string& path) {
    // Without a separator, npos + 1 wraps to 0 and the whole path is returned.
    return path.substr(path.find_last_of("/\\") + 1);
}

std::string Utils::getFileExtension(const std::string& path) {
    const size_t dot = path.rfind('.');
    return dot == std::string::npos ? "" : path.substr(dot + 1);
}

std::string Utils::removeFileExtension(const std::string& path) {
    const size_t dot = path.rfind('.');
    // A name that consists of a dot and an extension, such as ".config", is kept. Without a dot,
    // substr() gets npos and also returns the whole path.
    return dot == 0 ? path : path.substr(0, dot);
}

std::map<std::string, std::string> Utils::loadStringMapFromData(const std::string& text) {
    std::map<std::string, std::string> values;
    forEachPair(text, [&](const std::vector<std::string>& parts) {
        // Puts back the "=" characters at which the value was split: "a=b=c" gives the key "a" and
        // the value "b=c". If a key occurs again, the later line wins.
        values[parts.front()] = join({parts.begin() + 1, parts.end()}, "=");
    });
    return values;
}

std::map<std::string, std::string> Utils::loadStringMapFromFile(const std::string& path) {
    std::map<std::string, std::string> values;
    // An unreadable file is logged and gives an empty map, the same result as a file without
    // pairs.
    const std::optional<std::string> text = getFileData(path);
    if (!text)
        engine::log("Utils: cannot read %s", path.c_str());
    else
        forEachPair(*text, [&](const std::vector<std::string>& parts) { values[parts[0]] = parts[1]; });
    return values;
}

std::string Utils::url_encode(const std::string& text) {
    static constexpr std::string_view digits = "0123456789ABCDEF";
    std::string result;
    for (const char c : text) {
        // char may be signed, and a negative value would give a wrong index after the shift. UTF-8
        // characters are escaped byte by byte, so "é" becomes %C3%A9.
        const auto byte = static_cast<uint8_t>(c);
        if (randomCharacters.find(c) != std::string_view::npos || c == '-' || c == '.' || c == '_' || c == '~')
            result += c;
        else
            result += {'%', digits[byte >> 4], digits[byte & 15]};
    }
    return result;
}

std::string Utils::base64_encode(std::string_view data) {
    std::string text;
    text.reserve((data.size() + 2) / 3 * 4);
    for (size_t i = 0; i < data.size(); i += 3) {
        uint32_t bits = 0;
        // Missing bytes at the end count as 0, so that the last group also has 24 bits.
        for (size_t j = 0; j < 3; ++j)
            bits = bits << 8 | (i + j < data.size() ? static_cast<uint8_t>(data[i + j]) : 0);
        for (int shift = 18; shift >= 0; shift -= 6)
            text += base64Characters[bits >> shift & 63];
    }
    // The number of characters that came only from missing bytes. "M" is first encoded as "TQAA",
    // and with a fill of 2 becomes "TQ==".
    const size_t fill = (3 - data.size() % 3) % 3;
    text.replace(text.size() - fill, fill, fill, '=');
    return text;
}

std::optional<std::string> Utils::base64_decode(std::string_view text) {
    if (text.size() % 4 != 0)
        return std::nullopt;
    std::string data;
    data.reserve(text.size() / 4 * 3);
    for (size_t i = 0; i < text.size(); i += 4) {
        uint32_t bits = 0;
        for (const char c : text.substr(i, 4)) {
            const int8_t value = base64Values[static_cast<uint8_t>(c)];
            if (value == notBase64)
                return std::nullopt;
            bits = bits << 6 | static_cast<uint32_t>(value);
        }
        data += {static_cast<char>(bits >> 16), static_cast<char>(bits >> 8), static_cast<char>(bits)};
    }
    // Each padding character stands for one byte that was decoded as 0 and must go. "TWE=" gives
    // three bytes, of which "Ma" remains. The minimum keeps the subtraction from wrapping for an
    // empty text.
    const std::string_view end = text.substr(text.size() - std::min<size_t>(text.size(), 2));
    data.resize(data.size() - static_cast<size_t>(std::ranges::count(end, '=')));
    return data;
}

std::string Utils::generateRandomString(int length) {
    std::string text;
    for (int i = 0; i < length; ++i)
        text += randomCharacters[static_cast<size_t>(engine::random31()) % randomCharacters.size()];
    return text;
}

void Utils::seedRandom() {
    // The running time and the process id make seeds differ even for two starts within the same
    // second.
    const auto running = static_cast<uint64_t>(engine::clock().awakeMicros());
    const auto now = static_cast<uint64_t>(getTimeInSecs());
    engine::seedRandom(static_cast<uint32_t>(mix_for_seed(running, now, static_cast<uint64_t>(getpid()))));
}

uint64_t Utils::mix_for_seed(uint64_t a, uint64_t b, uint64_t c) {
    // Each step uses the results of the steps before it, so their order matters. The subtractions
    // may wrap, which is well defined for unsigned numbers.
    a = (a - b - c) ^ (c >> 13);
    b = (b - c - a) ^ (a << 8);
    c = (c - a - b) ^ (b >> 13);
    a = (a - b - c) ^ (c >> 12);
    b = (b - c - a) ^ (a << 16);
    c = (c - a - b) ^ (b >> 5);
    a = (a - b - c) ^ (c >> 3);
    b = (b - c - a) ^ (a << 10);
    return (c - a - b) ^ (b >> 15);
}

int64_t Utils::getRandomInt64WithProbability(const std::vector<int64_t>& values, const std::vector<int64_t>& weights) {
    if (values.empty())
        return 0;
    int64_t sum = 0;
    // at() throws if there are fewer weights than values, so the second loop can index without a
    // check. Surplus weights are ignored.
    for (size_t i = 0; i < values.size(); ++i)
        sum += weights.at(i);
    if (sum < 1)
        return values.back();

    // The drawn number is below the sum, which total reaches at the last value. With the weights 1
    // and 3, a drawn 0 selects the first value, and 1, 2 or 3 the second.
    const int64_t drawn = engine::random31() % sum;
    int64_t total = 0;
    for (size_t i = 0; i < values.size(); ++i) {
        total += weights[i];
        if (total > drawn)
            return values[i];
    }
    return values.back();
}

int64_t Utils::getTimeInMillis() {
    return engine::clock().wallMicros() / 1000;
}

int64_t Utils::getTimeInSecs() {
    return engine::clock().wallMicros() / 1'000'000;
}

Hashids Utils::getUserIDHashFunction() {
    return {ProtectedSettings::get("user_id_salt"), userCodeLength, userCodeCharacters};
}

std::string Utils::hashUserID(int64_t userId) {
    return getUserIDHashFunction().encode({static_cast<uint64_t>(userId)});
}

int64_t Utils::decodeHashedUserID(const std::string& text) {
    // Codes contain capital letters and no zeros, but players may type small letters, and a zero for an O.
    const std::string code = replaceSubstring(toUpperCase(text), "0", "O");
    // A code can hold several numbers, but one made from a user id holds exactly one. Any other
    // count means that the code is invalid.
    const std::vector<uint64_t> numbers = getUserIDHashFunction().decode(code);
    return numbers.size() == 1 ? static_cast<int64_t>(numbers.front()) : -1;
}

bool Utils::isHashedUserIDStringValid(const std::string& text) {
    // getAlphaNumString() stops at the first other character, so the comparison succeeds only if
    // the text consists of ASCII letters and digits. Small letters and zeros pass, since
    // decodeHashedUserID() converts them.
    return text.size() >= 4 && text.size() <= 10 && getAlphaNumString(text, false, false) == text;
}
