#pragma once

#include "engine/core/Json.h"

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

class GameUserPreferences;

// A preference that a player might want to edit, and the type that it was registered with.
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

// Notices edited preferences. Each secured key has a shadow in the store that binds its value to this device; one that
// does not fit is reported to the server. Nothing is reset or blocked.
class PreferenceSecurityManager {
public:
    using Statuses = std::vector<PreferenceSecurityStatus>;

    // The preferences own the manager.
    explicit PreferenceSecurityManager(GameUserPreferences& owner) : preferences(owner) {}

    // Shadows are written from now on.
    void addSecuredKey(const std::string& key, UserPreferenceKey::EKeyType type);
    bool isKeySecured(std::string_view key) const;
    std::string getKeyWithCipherPrefix(std::string_view key) const;

    std::string getCipheredValue(const std::string& value) const;
    // Empty for the shadow of another device.
    std::string getDecipheredValue(const std::string& shadow) const;

    void checkAndSetSecureCiphersForInt(std::string_view key, int value);
    void checkAndSetSecureCiphersForInt64(std::string_view key, int64_t value);
    void checkAndSetSecureCiphersForString(std::string_view key, const std::string& value);

    // One status for each secured key, in the order of registration. Reports what is wrong.
    Statuses verifyAllSecureKeys();
    void takeActionOnSecurityIssues(const Statuses& statuses);
    std::string getJsonStringForSecurityErrors(const Statuses& statuses) const;
    // Adds the same list to a document of the caller.
    void getJsonObject(const Statuses& statuses, rapidjson::Value& json,
                       rapidjson::Document::AllocatorType& allocator) const;

private:
    EUserPreferenceSecurityError verify(const UserPreferenceKey& key) const;

    GameUserPreferences& preferences;
    std::vector<UserPreferenceKey> securedKeys;
    bool enabled = true;
};
