#pragma once

#include <cstdint>
#include <map>
#include <string>

enum class EAgeSignalsVerificationStatus : int32_t;
enum class EPlayAgeSignalActionTaken : int32_t;
enum class EPlayAgeSignalErrorCode : int32_t;

// What each answer about a player's age leads to. Built-in rules come first, then what the server says; its last word
// is kept for the next start. Main thread only.
class PlayAgeSignalPolicyConfig {
public:
    // From the number of a status or an error to that of an action.
    using Policy = std::map<int32_t, int32_t>;

    static EPlayAgeSignalActionTaken getActionTakenForErrorType(EPlayAgeSignalErrorCode code,
                                                                EPlayAgeSignalActionTaken defaultAction);
    static EPlayAgeSignalActionTaken getActionTakenForUserStatus(EAgeSignalsVerificationStatus status,
                                                                 EPlayAgeSignalActionTaken defaultAction);
    // Lays the server's rules over the built-in ones, not over its earlier ones. A text without a rule changes nothing.
    static void updateFromServerJson(const std::string& json);

    static Policy createDefaultErrorPolicy();
    static Policy createDefaultUserStatusPolicy();
    static bool mergeFromJson(Policy& errors, Policy& statuses, const std::string& json);

    // Each rule has a preference of its own, and a list names them.
    static std::string getPreferenceKey(const std::string& prefix, int32_t id);
    static bool getPolicyIdForPreferenceKey(const std::string& key, const std::string& prefix, int32_t& id);
    static void loadCachedPolicy(Policy& policy, const char* listKey, const char* prefix);
    static void loadCachedErrorPolicy(Policy& policy);
    static void loadCachedUserStatusPolicy(Policy& policy);
    static void saveCachedPolicy(const Policy& policy, const char* listKey, const char* prefix);
    static void saveCachedErrorPolicy(const Policy& policy);
    static void saveCachedUserStatusPolicy(const Policy& policy);
    static void initIfNeeded();

private:
    static Policy errorPolicyMap;
    static Policy userStatusPolicyMap;
    static bool isInitialized;
};
