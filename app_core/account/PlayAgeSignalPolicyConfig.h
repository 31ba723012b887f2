#pragma once

#include <cstdint>
#include <map>
#include <string>

enum class EAgeSignalsVerificationStatus : int32_t;
enum class EPlayAgeSignalActionTaken : int32_t;
enum class EPlayAgeSignalErrorCode : int32_t;

// Decides which action follows from each status or error of the age check. The server's rules override the built-in
// ones, and are stored for the next start. Main thread only.
class PlayAgeSignalPolicyConfig {
public:
    // Maps the number of a status or error to the number of an action.
    using Policy = std::map<int32_t, int32_t>;

    static EPlayAgeSignalActionTaken getActionTakenForErrorType(EPlayAgeSignalErrorCode code,
                                                                EPlayAgeSignalActionTaken defaultAction);
    static EPlayAgeSignalActionTaken getActionTakenForUserStatus(EAgeSignalsVerificationStatus status,
                                                                 EPlayAgeSignalActionTaken defaultAction);
    // Replaces all rules: those in the JSON text apply, and the built-in ones for everything else. Does nothing if the
    // text contains no valid rule.
    static void updateFromServerJson(const std::string& json);

    static Policy createDefaultErrorPolicy();
    static Policy createDefaultUserStatusPolicy();
    static bool mergeFromJson(Policy& errors, Policy& statuses, const std::string& json);

    // Returns the key of the preference that stores the rule for this status or error. Another preference lists all
    // these keys.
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
