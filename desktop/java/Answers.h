#pragma once

#include "engine/device/Java.h"

#include <span>
#include <string>
#include <utility>

// Replaces the methods of the phone's Java side. Each file covers one topic, so add new methods to the file that they
// belong to.
namespace desktop {

constexpr const char* platformUtilities = "PlatformUtilities";

using Answer = std::pair<const char*, engine::java::Value (*)(const engine::java::Arguments&)>;

inline void answerAll(const std::string& className, std::span<const Answer> answers) {
    for (const auto& [method, fn] : answers)
        engine::java::answer(className, method, fn);
}

// Replaces the methods of PlatformUtilities for the device id, the country and the network.
void answerForDevice();
// Replaces the methods of PlatformUtilities for sharing.
void answerForSharing();
// Replaces all other methods of PlatformUtilities.
void answerForPhone(bool asksForConsent);
// Returns whether AgeSignals.cpp has a case with this name.
bool isAgeCase(const std::string& name);
// Replaces the methods for the store's age signal, which then reports this case of AgeSignals.cpp. If chosenCase is
// empty, it reports the default.
void answerForAgeSignals(const std::string& chosenCase);
// Replaces the methods for reminders. `granted` means that the game may show them without asking.
void answerForNotifications(bool granted);
// Replaces the methods for purchases.
void answerForBilling();
// Replaces the methods for the sign-in with a social account.
void answerForSocialLogin();

} // namespace desktop
