/*
 * Keeps two tables that map the number of an error or of a status to the number of an action. The
 * first lookup fills them with the built-in rules and lays the rules cached in the preferences
 * over them. A server text with at least one valid rule replaces both tables by the built-in rules
 * plus its own, and the result is cached for the next start. In the cache each rule has its own
 * preference, and one more preference per table lists the keys of those rules. The lookups return
 * the caller's default where a table has no rule.
 */
#include "app_core/account/PlayAgeSignalPolicyConfig.h"

#include "app_core/account/EAgeSignalsVerificationStatus.h"
#include "app_core/account/EPlayAgeSignalActionTaken.h"
#include "app_core/account/EPlayAgeSignalErrorCode.h"
#include "app_core/settings/GameUserPreferences.h"
#include "app_core/text/Utils.h"
#include "app_core/text/ZvJsonUtils.h"
#include "engine/core/Core.h"

#include <charconv>

using namespace GameUserPreferencesKeys;
using Action = EPlayAgeSignalActionTaken;
using Error = EPlayAgeSignalErrorCode;
using Policy = PlayAgeSignalPolicyConfig::Policy;
using Status = EAgeSignalsVerificationStatus;

namespace {

// Returns false unless the whole string is a number.
bool readId(const std::string& text, int32_t& id) {
    // from_chars accepts a minus sign but no leading space or plus sign, and reports a number too
    // large for int32_t through problem. For "12a" it stops at the letter, so stop differs from
    // end and the text is rejected.
    const char* end = text.data() + text.size();
    const auto [stop, problem] = std::from_chars(text.data(), end, id);
    return !text.empty() && problem == std::errc() && stop == end;
}

// Adds the list's rules to the policy and returns whether there was at least one. An entry that
// isn't an object or lacks a readable number is skipped without affecting the others. If an id
// occurs twice, the later entry wins. The caller must have checked that the list is an array.
bool mergeList(Policy& policy, const rapidjson::Value& list, const char* idName) {
    bool merged = false;
    for (const auto& entry : list.GetArray()) {
        int32_t id = 0;
        int32_t action = 0;
        if (!entry.IsObject() || !ZvJsonUtils::extractInt32FromJson(entry, id, idName) ||
            !ZvJsonUtils::extractInt32FromJson(entry, action, "action_taken"))
            continue;
        policy[id] = action;
        merged = true;
    }
    return merged;
}

// Uses find because operator[] would add a rule for each number asked about. The stored number is
// not checked against the known actions.
Action lookUp(const Policy& policy, int32_t id, Action defaultAction) {
    const auto found = policy.find(id);
    return found == policy.end() ? defaultAction : Action{found->second};
}

} // namespace

Policy PlayAgeSignalPolicyConfig::errorPolicyMap;
Policy PlayAgeSignalPolicyConfig::userStatusPolicyMap;
bool PlayAgeSignalPolicyConfig::isInitialized = false;

// Returns the built-in rules for errors. None of them blocks the player.
Policy PlayAgeSignalPolicyConfig::createDefaultErrorPolicy() {
    // NO_ERROR has no rule, since PlayAgeSignalManager doesn't look it up.
    Policy policy;
    for (const Error code :
         {Error::API_NOT_AVAILABLE, Error::PLAY_STORE_NOT_FOUND, Error::NETWORK_ERROR, Error::PLAY_SERVICES_NOT_FOUND,
          Error::CANNOT_BIND_TO_SERVICE, Error::PLAY_STORE_VERSION_OUTDATED, Error::PLAY_SERVICES_VERSION_OUTDATED,
          Error::CLIENT_TRANSIENT_ERROR, Error::SDK_VERSION_OUTDATED, Error::INTERNAL_ERROR, Error::NOT_LISTED})
        policy[static_cast<int32_t>(code)] = static_cast<int32_t>(Action::ALLOWED);
    return policy;
}

// Returns the built-in rules for statuses. There is none for DECLARED, since the decision depends on the age that the
// player declared.
Policy PlayAgeSignalPolicyConfig::createDefaultUserStatusPolicy() {
    // The rule for UNKNOWN applies when the store answered without an error. After a failed
    // request PlayAgeSignalManager asks for the rule of the error instead.
    Policy policy;
    for (const Status status : {Status::NOT_FETCHED_YET, Status::NOT_IN_REGULATED_REGION, Status::VERIFIED})
        policy[static_cast<int32_t>(status)] = static_cast<int32_t>(Action::ALLOWED);
    for (const Status status :
         {Status::SUPERVISED, Status::SUPERVISED_APPROVAL_PENDING, Status::SUPERVISED_APPROVAL_DENIED, Status::UNKNOWN})
        policy[static_cast<int32_t>(status)] = static_cast<int32_t>(Action::BLOCKED);
    return policy;
}

// Strict about the frame but lenient about the entries: both arrays must be there, though one may
// be empty, while bad entries are just skipped. When it returns false, neither policy has been
// changed.
bool PlayAgeSignalPolicyConfig::mergeFromJson(Policy& errors, Policy& statuses, const std::string& json) {
    if (json.empty())
        return false;
    rapidjson::Document document;
    document.Parse(json.c_str());
    if (document.HasParseError()) {
        engine::log("PlayAgeSignalConfig: invalid play age signal policy json");
        return false;
    }
    // Has to come before the member checks, because RapidJSON allows HasMember only on an object.
    if (!document.IsObject()) {
        engine::log("PlayAgeSignalConfig: play age signal policy json should be object");
        return false;
    }
    const auto hasList = [&](const char* name) { return document.HasMember(name) && document[name].IsArray(); };
    if (!hasList("error_policy") || !hasList("user_status_policy")) {
        engine::log("PlayAgeSignalConfig: play age signal policy json missing required policy arrays");
        return false;
    }
    // Both lists are merged before the results are combined. Calling mergeList inside the || would
    // skip the statuses whenever an error rule was found.
    const bool hasErrors = mergeList(errors, document["error_policy"], "error_type");
    const bool hasStatuses = mergeList(statuses, document["user_status_policy"], "user_status");
    return hasErrors || hasStatuses;
}

// Starts from the built-in rules and not from the current tables, so a rule that an earlier server
// text set and this one omits falls back to the built-in one. The work is done on local copies,
// which leaves the tables untouched if the text is rejected.
void PlayAgeSignalPolicyConfig::updateFromServerJson(const std::string& json) {
    Policy errors = createDefaultErrorPolicy();
    Policy statuses = createDefaultUserStatusPolicy();
    if (!mergeFromJson(errors, statuses, json))
        return;
    errorPolicyMap = std::move(errors);
    userStatusPolicyMap = std::move(statuses);
    {
        const GameUserPreferences::OneWrite together;
        // The whole tables are cached, including built-in rules that the server didn't mention. At
        // the next start these cached actions take precedence over the built-in ones in the code.
        saveCachedErrorPolicy(errorPolicyMap);
        saveCachedUserStatusPolicy(userStatusPolicyMap);
    }
    // Keeps a later initIfNeeded from rebuilding the tables if the server's text came before the
    // first lookup.
    isInitialized = true;
    engine::log("PlayAgeSignalPolicy: merged and cached %zu error entries and %zu status entries from server",
                errorPolicyMap.size(), userStatusPolicyMap.size());
}

void PlayAgeSignalPolicyConfig::initIfNeeded() {
    if (isInitialized)
        return;
    // The built-in rules must be in place first, because loading uses their actions as defaults
    // for preferences that are missing.
    errorPolicyMap = createDefaultErrorPolicy();
    userStatusPolicyMap = createDefaultUserStatusPolicy();
    loadCachedErrorPolicy(errorPolicyMap);
    loadCachedUserStatusPolicy(userStatusPolicyMap);
    isInitialized = true;
}

Action PlayAgeSignalPolicyConfig::getActionTakenForErrorType(Error code, Action defaultAction) {
    initIfNeeded();
    return lookUp(errorPolicyMap, static_cast<int32_t>(code), defaultAction);
}

Action PlayAgeSignalPolicyConfig::getActionTakenForUserStatus(Status status, Action defaultAction) {
    initIfNeeded();
    return lookUp(userStatusPolicyMap, static_cast<int32_t>(status), defaultAction);
}

// Caching the policies in the preferences

std::string PlayAgeSignalPolicyConfig::getPreferenceKey(const std::string& prefix, int32_t id) {
    return prefix + "_" + std::to_string(id);
}

// The reverse of getPreferenceKey: with the prefix "RULE", the key "RULE_4" gives 4, while
// "RULE_4x" and "OTHER_4" are refused.
bool PlayAgeSignalPolicyConfig::getPolicyIdForPreferenceKey(const std::string& key, const std::string& prefix,
                                                            int32_t& id) {
    return key.starts_with(prefix + "_") && readId(key.substr(prefix.size() + 1), id);
}

// Writes one preference per rule and then the comma-separated list of their keys, for example
// "RULE_1,RULE_4". loadCachedPolicy splits at the commas, so a prefix must not contain one.
// Preferences of rules no longer in the policy are not removed, but they drop out of the list.
void PlayAgeSignalPolicyConfig::saveCachedPolicy(const Policy& policy, const char* listKey, const char* prefix) {
    GameUserPreferences& preferences = GameUserPreferences::Inst();
    std::string list;
    for (const auto& [id, action] : policy) {
        const std::string key = getPreferenceKey(prefix, id);
        preferences.setIntegerForKey(key, action);
        list += (list.empty() ? "" : ",") + key;
    }
    preferences.setStringForKey(listKey, list);
}

void PlayAgeSignalPolicyConfig::loadCachedPolicy(Policy& policy, const char* listKey, const char* prefix) {
    GameUserPreferences& preferences = GameUserPreferences::Inst();
    const std::string list = preferences.getStringForKey(listKey, "");
    if (list.empty()) {
        // Without a list, only the ids that already have a rule can be looked up, and each keeps
        // its action if nothing is stored for it.
        for (auto& [id, action] : policy)
            action = preferences.getIntegerForKey(getPreferenceKey(prefix, id), action);
        return;
    }
    for (std::string& name : Utils::split(list, ',')) {
        Utils::ltrim(name);
        Utils::rtrim(name);
        int32_t id = 0;
        // Each entry of the list is the key of the preference that stores a rule. Older versions stored only the number
        // of the status or error.
        if (!getPolicyIdForPreferenceKey(name, prefix, id) && !readId(name, id))
            continue;
        // If the id has no rule yet, operator[] adds one with action 0, and that remains if the
        // preference is missing. An existing rule keeps its action in that case.
        int32_t& action = policy[id];
        action = preferences.getIntegerForKey(getPreferenceKey(prefix, id), action);
    }
}

// The list key and prefix must be the same pair as in saveCachedErrorPolicy, or the saved rules
// won't be found. The same goes for the two methods for statuses.
void PlayAgeSignalPolicyConfig::loadCachedErrorPolicy(Policy& policy) {
    loadCachedPolicy(policy, PLAY_AGE_SIGNAL_ERROR_POLICY_ERROR_TYPES,
                     KEY_PREFIX_PLAY_AGE_SIGNAL_ERROR_POLICY_ACTION_TAKEN);
}

void PlayAgeSignalPolicyConfig::loadCachedUserStatusPolicy(Policy& policy) {
    loadCachedPolicy(policy, PLAY_AGE_SIGNAL_STATUS_POLICY_USER_STATUSES,
                     KEY_PREFIX_PLAY_AGE_SIGNAL_STATUS_POLICY_ACTION_TAKEN);
}

void PlayAgeSignalPolicyConfig::saveCachedErrorPolicy(const Policy& policy) {
    saveCachedPolicy(policy, PLAY_AGE_SIGNAL_ERROR_POLICY_ERROR_TYPES,
                     KEY_PREFIX_PLAY_AGE_SIGNAL_ERROR_POLICY_ACTION_TAKEN);
}

void PlayAgeSignalPolicyConfig::saveCachedUserStatusPolicy(const Policy& policy) {
    saveCachedPolicy(policy, PLAY_AGE_SIGNAL_STATUS_POLICY_USER_STATUSES,
                     KEY_PREFIX_PLAY_AGE_SIGNAL_STATUS_POLICY_ACTION_TAKEN);
}
