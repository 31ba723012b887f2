#pragma once

#include <cstddef>
#include <cstdint>
#include <string>

// A simple cipher that hides stored data and network traffic from casual readers, and the arithmetic for the key
// exchange between game server and client. Neither is secure against an attacker.
class EncryptionUtils {
public:
    // 2^64 - 59, a prime. Both sides of the key exchange calculate modulo this number and start from the generator.
    static constexpr uint64_t prime = UINT64_MAX - 58;
    static constexpr uint64_t generator = 2;

    // XORs the data with the repeated key, beginning at the key's position `start`. Returns the key position for the
    // next byte. An empty key changes nothing.
    static int XOREncryptInPlace(char* buffer, int length, const char* key, int keyLength, int start);
    static int XOREncryptWithMalloc(const char* input, int length, const char* key, int keyLength, char* output,
                                    int start);

    // Encrypts the prefix followed by `plain`, and returns Base64. The prefix can be any string: getDecipheredValue()
    // looks for it to detect a wrong key. Both functions return an empty string if the key is empty.
    static std::string getCipheredValue(const std::string& plain, const std::string& key, const std::string& prefix);
    // Returns an empty string if the key or the prefix is wrong or the data is damaged.
    static std::string getDecipheredValue(const std::string& cipher, const std::string& key, const std::string& prefix);

    // Returns a to the power of b, modulo the prime.
    static uint64_t powmodp(uint64_t a, uint64_t b);
    static int64_t randomint64();

    // Logs the results of 100 key exchanges.
    static int runTests();
};
