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

// Replace the methods of PlatformUtilities. The first function covers the device id, country and network, the second
// sharing, and the third everything else.
void answerForDevice();
void answerForSharing();
void answerForPhone(bool asksForConsent);
// The store's age signal. Both names are those of a case in AgeSignals.cpp. If chosenCase is empty, the default is
// used.
bool isAgeCase(const std::string& name);
void answerForAgeSignals(const std::string& chosenCase);
// Replaces the methods for reminders. `granted` means that the game may show them without asking.
void answerForNotifications(bool granted);
// Replace the methods for purchases, and for the sign-in with a social account.
void answerForBilling();
void answerForSocialLogin();

} // namespace desktop
