/*
 * Detects edits to chosen preferences by keeping a shadow of each secured value: its text,
 * enciphered with a key and a device prefix, and stored under a prefixed key. The checkAndSet
 * methods refresh the shadow from the value they are given, and verify enciphers the stored value
 * again and compares the two. verifyAllSecureKeys does this for the registered keys and has the
 * problems sent to the server as JSON. A key has to be registered before its value is written,
 * because writes for unregistered keys leave no shadow.
 */
#include "app_core/settings/PreferenceSecurityManager.h"

#include "app_core/http/ServerRestAPI.h"
#include "app_core/settings/GameUserPreferences.h"
#include "app_core/settings/PlatformUtilities.h"
#include "app_core/settings/ProtectedSettings.h"
#include "app_core/text/EncryptionUtils.h"
#include "app_core/text/JsonText.h"
#include "app_core/text/Utils.h"

namespace {

// Ties shadows to the device: with the id "ab12" the prefix is "ab12_", so another device
// enciphers the same value with a different prefix.
std::string devicePrefix() {
    return PlatformUtilities::getDeviceId1() + "_";
}

std::string maskKey() {
    return ProtectedSettings::get("preference_shadow_key");
}

} // namespace

std::string EUserPreferenceSecurityError_toString(EUserPreferenceSecurityError error) {
    switch (error) {
    case EUserPreferenceSecurityError::NONE:
        return "NONE";
    case EUserPreferenceSecurityError::CIPHER_VALUE_NOT_PRESENT:
        return "CIPHER_VALUE_NOT_PRESENT";
    case EUserPreferenceSecurityError::CIPHER_VALUE_DOESNT_MATCH:
        return "CIPHER_VALUE_DOESNT_MATCH";
    }
    return "INVALID";
}

void UserPreferenceKey::getJsonObject(rapidjson::Value& json, rapidjson::Document::AllocatorType& allocator) const {
    json.AddMember("key", key, allocator);
}

// The error goes out as its number, not as its name, so reordering the enum changes what the
// receiver reads. AddMember moves keyObject, which is null afterwards.
void PreferenceSecurityStatus::getJsonObject(rapidjson::Value& json,
                                             rapidjson::Document::AllocatorType& allocator) const {
    rapidjson::Value keyObject(rapidjson::kObjectType);
    key.getJsonObject(keyObject, allocator);
    json.AddMember("error", static_cast<int32_t>(error), allocator);
    json.AddMember("key", keyObject, allocator);
}

// Does nothing while `enabled` is false. Duplicates aren't filtered: a key added twice is verified
// and reported twice.
void PreferenceSecurityManager::addSecuredKey(const std::string& key, UserPreferenceKey::EKeyType type) {
    if (enabled)
        securedKeys.push_back({key, type});
}

bool PreferenceSecurityManager::isKeySecured(std::string_view key) const {
    return enabled && std::ranges::find(securedKeys, key, &UserPreferenceKey::key) != securedKeys.end();
}

std::string PreferenceSecurityManager::getKeyWithCipherPrefix(std::string_view key) const {
    return GameUserPreferencesKeys::CIPHERED_KEY_PREFIX + std::string(key);
}

std::string PreferenceSecurityManager::getCipheredValue(const std::string& value) const {
    return EncryptionUtils::getCipheredValue(value, maskKey(), devicePrefix());
}

std::string PreferenceSecurityManager::getDecipheredValue(const std::string& shadow) const {
    return EncryptionUtils::getDecipheredValue(shadow, maskKey(), devicePrefix());
}

// Tests the key first to spare unsecured keys the conversion to text. The text must equal the one
// that verify builds: 250 becomes "250" in both places.
void PreferenceSecurityManager::checkAndSetSecureCiphersForInt(std::string_view key, int value) {
    if (isKeySecured(key))
        checkAndSetSecureCiphersForString(key, Utils::intToString(value));
}

void PreferenceSecurityManager::checkAndSetSecureCiphersForInt64(std::string_view key, int64_t value) {
    if (isKeySecured(key))
        checkAndSetSecureCiphersForString(key, Utils::int64ToString(value));
}

void PreferenceSecurityManager::checkAndSetSecureCiphersForString(std::string_view key, const std::string& value) {
    if (isKeySecured(key))
        preferences.setStringForKey(getKeyWithCipherPrefix(key), getCipheredValue(value));
}

EUserPreferenceSecurityError PreferenceSecurityManager::verify(const UserPreferenceKey& key) const {
    // If there is no value, there is nothing to check.
    std::string value;
    if (key.type == UserPreferenceKey::EKeyType::STRING)
        value = preferences.getStringForKey(key.key, "");
    else if (key.type == UserPreferenceKey::EKeyType::INT64)
        value = Utils::int64ToString(preferences.getInt64ForKey(key.key, -1));
    else
        value = Utils::intToString(preferences.getIntegerForKey(key.key, -1));
    // Numbers are read with -1 as the default, so a number that reads as -1 counts as absent. For
    // a string, "-1" is an ordinary value and is checked.
    if (value.empty() || (key.type != UserPreferenceKey::EKeyType::STRING && value == "-1"))
        return EUserPreferenceSecurityError::NONE;

    const std::string shadow = preferences.getStringForKey(getKeyWithCipherPrefix(key.key), "");
    if (shadow.empty())
        return EUserPreferenceSecurityError::CIPHER_VALUE_NOT_PRESENT;
    // Compares enciphered texts, so getCipheredValue must give the same result for the same value
    // each time. If 250 was saved and the preference now reads 9000, the shadow still comes from
    // "250" and the result is CIPHER_VALUE_DOESNT_MATCH.
    return shadow == getCipheredValue(value) ? EUserPreferenceSecurityError::NONE
                                             : EUserPreferenceSecurityError::CIPHER_VALUE_DOESNT_MATCH;
}

// The returned list has a status for each registered key, including NONE and the missing shadows
// that takeActionOnSecurityIssues may leave out of its report.
PreferenceSecurityManager::Statuses PreferenceSecurityManager::verifyAllSecureKeys() {
    Statuses statuses;
    for (const UserPreferenceKey& key : securedKeys)
        statuses.push_back({key, verify(key)});
    takeActionOnSecurityIssues(statuses);
    return statuses;
}

void PreferenceSecurityManager::takeActionOnSecurityIssues(const Statuses& statuses) {
    // If an older version of the app saved the preference, the shadow value that reveals edits may be missing. So
    // ignore missing ones on the first launch after an update.
    const bool forgivesMissing = preferences.isFirstLaunchAfterUpgrade();
    // Given one NONE, one missing and one mismatching status, this keeps only the mismatch on the
    // first launch after an update, and both errors on later launches.
    Statuses issues;
    std::ranges::copy_if(statuses, std::back_inserter(issues), [&](const PreferenceSecurityStatus& status) {
        return status.error != EUserPreferenceSecurityError::NONE &&
               !(forgivesMissing && status.error == EUserPreferenceSecurityError::CIPHER_VALUE_NOT_PRESENT);
    });
    if (!issues.empty())
        ServerRestAPI::getInstance().sendPreferenceSecurityStatus(getJsonStringForSecurityErrors(issues));
}

std::string PreferenceSecurityManager::getJsonStringForSecurityErrors(const Statuses& statuses) const {
    rapidjson::Document document(rapidjson::kObjectType);
    getJsonObject(statuses, document, document.GetAllocator());
    return toJsonText(document);
}

void PreferenceSecurityManager::getJsonObject(const Statuses& statuses, rapidjson::Value& json,
                                              rapidjson::Document::AllocatorType& allocator) const {
    rapidjson::Value list(rapidjson::kArrayType);
    for (const PreferenceSecurityStatus& status : statuses) {
        rapidjson::Value entry(rapidjson::kObjectType);
        status.getJsonObject(entry, allocator);
        // PushBack moves the entry into the list, so each status needs a new one.
        list.PushBack(entry, allocator);
    }
    json.AddMember("preferenceSecurityStatuses", list, allocator);
}
