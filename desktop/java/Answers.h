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

// Methods of PlatformUtilities: device id, country and network; sharing; everything else.
void answerForDevice();
void answerForSharing();
void answerForPhone(bool asksForConsent);
// The store's age signal. `chosenCase` is a name in AgeSignals.cpp, or empty for the default.
bool isAgeCase(const std::string& name);
void answerForAgeSignals(const std::string& chosenCase);
// Reminders, and whether the game may show them without asking.
void answerForNotifications(bool granted);
// Purchases, and the sign-in with a social account.
void answerForBilling();
void answerForSocialLogin();

} // namespace desktop
