/*
 * Checks three layers of the encryption helpers: the XOR step that works on pieces of a buffer,
 * the text functions that add a key and a prefix, and the modular power with which two sides agree
 * on a secret. The checks go forth and back, so a change to one direction alone makes them fail.
 */
#include "app_core/text/EncryptionUtils.h"

#include <gtest/gtest.h>

TEST(EncryptionUtils, PiecesAreEncryptedLikeTheWholeText) {
    const std::string plain = "a text longer than the key";
    const std::string key = "key12";
    const auto xorWith = [&](std::string& text, size_t from, size_t count, const std::string& with, int start) {
        return EncryptionUtils::XOREncryptInPlace(text.data() + from, static_cast<int>(count), with.data(),
                                                  static_cast<int>(with.size()), start);
    };
    std::string whole = plain;
    EXPECT_EQ(xorWith(whole, 0, plain.size(), key, 0), plain.size() % key.size());
    EXPECT_NE(whole, plain);

    std::string halves = plain;
    // The return value is the place in the key where the next piece has to start: 12 characters
    // with a key of 5 leave 12 % 5 = 2.
    const int position = xorWith(halves, 0, 12, key, 0);
    EXPECT_EQ(position, 2);
    EXPECT_EQ(xorWith(halves, 12, 0, key, position), position);
    xorWith(halves, 12, plain.size() - 12, key, position);
    EXPECT_EQ(halves, whole);

    // XOR with the same key from the same start undoes itself, so this call decrypts.
    xorWith(whole, 0, plain.size(), key, 0);
    EXPECT_EQ(whole, plain);
    // An empty key changes neither the text nor the position.
    EXPECT_EQ(xorWith(whole, 0, plain.size(), "", 3), 3);
    EXPECT_EQ(whole, plain);
}

TEST(EncryptionUtils, DecryptsOnlyWithTheSameKeyAndPrefix) {
    const std::string cipher = EncryptionUtils::getCipheredValue("नमस्ते", "secret", "v1:");
    EXPECT_EQ(cipher.find("v1"), std::string::npos);
    EXPECT_EQ(EncryptionUtils::getDecipheredValue(cipher, "secret", "v1:"), "नमस्ते");
    EXPECT_EQ(EncryptionUtils::getDecipheredValue(cipher, "secret", "v2:"), "");
    EXPECT_EQ(EncryptionUtils::getDecipheredValue(cipher, "other", "v1:"), "");
    // One surplus character makes the whole text invalid instead of being ignored.
    EXPECT_EQ(EncryptionUtils::getDecipheredValue(cipher + "=", "secret", "v1:"), "");
    EXPECT_EQ(EncryptionUtils::getCipheredValue("", "secret", ""), "");
    EXPECT_EQ(EncryptionUtils::getCipheredValue("plain", "", "v1:"), "");
    EXPECT_EQ(EncryptionUtils::getDecipheredValue(cipher, "", ""), "");
}

TEST(EncryptionUtils, BothSidesGetTheSameSecret) {
    constexpr uint64_t prime = EncryptionUtils::prime;
    const std::pair<uint64_t, uint64_t> secrets[] = {{1, 2}, {0x123456789abcdef0, 0xfedcba9876543210}, {prime, ~0ULL}};
    for (const auto& [a, b] : secrets) {
        const uint64_t fromA = EncryptionUtils::powmodp(EncryptionUtils::generator, a);
        const uint64_t fromB = EncryptionUtils::powmodp(EncryptionUtils::generator, b);
        // Both sides reach generator^(a*b), whichever exponent is applied first.
        EXPECT_EQ(EncryptionUtils::powmodp(fromB, a), EncryptionUtils::powmodp(fromA, b));
    }
    // A base above the prime is reduced first.
    EXPECT_EQ(EncryptionUtils::powmodp(prime + 5, 1), 5);
    EXPECT_EQ(EncryptionUtils::powmodp(0, 7), 0);
    // By Fermat's little theorem, since the number is prime.
    EXPECT_EQ(EncryptionUtils::powmodp(3, prime - 1), 1);
}
