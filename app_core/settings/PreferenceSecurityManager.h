#pragma once

#include "engine/core/Json.h"

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

class GameUserPreferences;

// A preference that players might want to edit, and its type.
struct UserPreferenceKey {
    enum class EKeyType : int32_t { INT = 0, INT64 = 1, STRING = 2 };

    void getJsonObject(rapidjson::Value& json, rapidjson::Document::AllocatorType& allocator) const;

    std::string key;
    EKeyType type = EKeyType::INT;
};

enum class EUserPreferenceSecurityError : int32_t {
    NONE = 0,
    CIPHER_VALUE_NOT_PRESENT = 1,
    CIPHER_VALUE_DOESNT_MATCH = 2,
};

std::string EUserPreferenceSecurityError_toString(EUserPreferenceSecurityError error);

struct PreferenceSecurityStatus {
    void getJsonObject(rapidjson::Value& json, rapidjson::Document::AllocatorType& allocator) const;

    UserPreferenceKey key;
    EUserPreferenceSecurityError error = EUserPreferenceSecurityError::NONE;
};

// Detects edited preferences. For each secured key, a shadow value is saved that depends on the value and on this
// device. If the two don't match, this is reported to the server, but nothing is reset or blocked.
class PreferenceSecurityManager {
public:
    using Statuses = std::vector<PreferenceSecurityStatus>;

    // The preferences own this manager.
    explicit PreferenceSecurityManager(GameUserPreferences& owner) : preferences(owner) {}

    // From now on, a shadow value is saved whenever the preference is set.
    void addSecuredKey(const std::string& key, UserPreferenceKey::EKeyType type);
    bool isKeySecured(std::string_view key) const;
    std::string getKeyWithCipherPrefix(std::string_view key) const;

    std::string getCipheredValue(const std::string& value) const;
    // Decrypts a shadow value and returns the preference's value. Returns an empty string if the shadow value was
    // created on another device.
    std::string getDecipheredValue(const std::string& shadow) const;

    void checkAndSetSecureCiphersForInt(std::string_view key, int value);
    void checkAndSetSecureCiphersForInt64(std::string_view key, int64_t value);
    void checkAndSetSecureCiphersForString(std::string_view key, const std::string& value);

    // Returns one status per secured key, in the order of registration, and reports all problems to the server.
    Statuses verifyAllSecureKeys();
    void takeActionOnSecurityIssues(const Statuses& statuses);
    std::string getJsonStringForSecurityErrors(const Statuses& statuses) const;
    // Adds the list of statuses to the caller's JSON object.
    void getJsonObject(const Statuses& statuses, rapidjson::Value& json,
                       rapidjson::Document::AllocatorType& allocator) const;

private:
    EUserPreferenceSecurityError verify(const UserPreferenceKey& key) const;

    GameUserPreferences& preferences;
    std::vector<UserPreferenceKey> securedKeys;
    bool enabled = true;
};
