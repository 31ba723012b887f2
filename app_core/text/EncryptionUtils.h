#pragma once

#include <cstddef>
#include <cstdint>
#include <string>

// A light cipher that keeps stored data and traffic from a casual look, and the arithmetic of the key agreement between
// game server and client. None of it withstands an attacker.
class EncryptionUtils {
public:
    // 2^64 - 59, a prime. Both ends of a key agreement count modulo this number and start from the generator.
    static constexpr uint64_t prime = UINT64_MAX - 58;
    static constexpr uint64_t generator = 2;

    // XORs with the key over and over, from its position start on, and returns the position for the next byte. An empty
    // key leaves everything as it is.
    static int XOREncryptInPlace(char* buffer, int length, const char* key, int keyLength, int start);
    static int XOREncryptWithMalloc(const char* input, int length, const char* key, int keyLength, char* output,
                                    int start);

    // The text behind the prefix, ciphered, as Base64. With an empty key both give an empty text.
    static std::string getCipheredValue(const std::string& plain, const std::string& key, const std::string& prefix);
    // Empty when key or prefix are others, or the text is damaged.
    static std::string getDecipheredValue(const std::string& cipher, const std::string& key, const std::string& prefix);

    // a to the power of b, modulo the prime.
    static uint64_t powmodp(uint64_t a, uint64_t b);
    static int64_t randomint64();

    // Prints 100 key agreements.
    static int runTests();
};
