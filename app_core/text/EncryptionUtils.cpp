/*
 * Hides texts by XOR with a repeated key, and calculates powers modulo a 64-bit prime for the key
 * exchange. The text functions add a prefix before the XOR and look for it after decrypting;
 * Base64 makes the result printable. The powers are built from multiplications and these from
 * additions, so that no step needs more than 64 bits.
 */
#include "app_core/text/EncryptionUtils.h"

#include "app_core/text/Utils.h"
#include "engine/core/Core.h"

namespace {

// 2^64 modulo the prime.
constexpr uint64_t wrapped = 0 - EncryptionUtils::prime;

// These calculate modulo the prime without exceeding 64 bits. x and y must be less than the prime.
uint64_t add(uint64_t x, uint64_t y) {
    // Comparing with prime - y avoids an overflow of x + y. From the prime on, adding 59 wraps
    // around 2^64, which equals subtracting the prime: for prime - 1 and 2, the result is 1.
    return x < EncryptionUtils::prime - y ? x + y : x + y + wrapped;
}

// Adds up doublings of x, one for each bit set in y. For y = 5, binary 101, that is x + 4x.
uint64_t multiply(uint64_t x, uint64_t y) {
    uint64_t result = 0;
    for (; y > 0; y >>= 1) {
        if (y & 1)
            result = add(result, x);
        x = add(x, x);
    }
    return result;
}

// Halves the exponent in each call, so the recursion is at most 64 deep. For b = 5, a^2 is squared
// to a^4 and multiplied by a.
uint64_t power(uint64_t a, uint64_t b) {
    if (b <= 1)
        return b == 0 ? 1 : a;
    const uint64_t half = power(a, b / 2);
    const uint64_t square = multiply(half, half);
    return b % 2 == 1 ? multiply(square, a) : square;
}

} // namespace

int EncryptionUtils::XOREncryptInPlace(char* buffer, int length, const char* key, int keyLength, int start) {
    return XOREncryptWithMalloc(buffer, length, key, keyLength, buffer, start);
}

// Allocates nothing: the caller provides room for `length` bytes. The output may be the input
// itself, since each byte is read before it is overwritten.
int EncryptionUtils::XOREncryptWithMalloc(const char* input, int length, const char* key, int keyLength, char* output,
                                          int start) {
    if (keyLength < 1) {
        std::copy_n(input, input == output ? 0 : length, output);
        return start;
    }
    int position = start;
    for (int i = 0; i < length; ++i) {
        position %= keyLength;
        output[i] = static_cast<char>(input[i] ^ key[position++]);
    }
    // The returned position lets the next call continue, so data can be processed in pieces. With
    // a key of 3 bytes, start 2 and length 2, bytes 2 and 0 of the key are used, and 1 is
    // returned.
    return length > 0 ? position % keyLength : start;
}

std::string EncryptionUtils::getCipheredValue(const std::string& plain, const std::string& key,
                                              const std::string& prefix) {
    if (key.empty())
        return "";
    std::string text = prefix + plain;
    XOREncryptInPlace(text.data(), static_cast<int>(text.size()), key.data(), static_cast<int>(key.size()), 0);
    return Utils::base64_encode(text);
}

std::string EncryptionUtils::getDecipheredValue(const std::string& cipher, const std::string& key,
                                                const std::string& prefix) {
    std::optional<std::string> text = Utils::base64_decode(cipher);
    if (!text || key.empty())
        return "";
    // Applying the same XOR again restores the text.
    XOREncryptInPlace(text->data(), static_cast<int>(text->size()), key.data(), static_cast<int>(key.size()), 0);
    // With an empty prefix, a wrong key isn't noticed and yields garbage.
    return text->starts_with(prefix) ? text->substr(prefix.size()) : "";
}

uint64_t EncryptionUtils::powmodp(uint64_t a, uint64_t b) {
    return power(a > prime ? a - prime : a, b);
}

int64_t EncryptionUtils::randomint64() {
    uint64_t bits = 0;
    for (int shift = 48; shift >= 0; shift -= 16)
        bits |= static_cast<uint64_t>(engine::random31()) << shift;
    return static_cast<int64_t>(bits);
}

int EncryptionUtils::runTests() {
    for (int i = 0; i < 100; ++i) {
        const auto a = static_cast<uint64_t>(randomint64());
        const auto b = static_cast<uint64_t>(randomint64());
        // Each side raises the other's public number to its own secret exponent, so both results
        // should be equal. They are only logged for comparison; the return value is 0 in any case.
        const uint64_t ofA = powmodp(powmodp(generator, b), a);
        const uint64_t ofB = powmodp(powmodp(generator, a), b);
        engine::log("a=%llu b=%llu s1=%llu s1=%llu", static_cast<unsigned long long>(a),
                    static_cast<unsigned long long>(b), static_cast<unsigned long long>(ofA),
                    static_cast<unsigned long long>(ofB));
    }
    return 0;
}
