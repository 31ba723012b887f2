#pragma once

#include "engine/device/Java.h"

#include <span>
#include <string>
#include <utility>

// On the desktop, these functions replace the methods of the phone's Java side. Each file in this folder covers one
// topic, so add new methods to the file that they belong to.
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
// Replaces further methods of PlatformUtilities: for consent, the phone's store, quitting and deleting all data.
void answerForPhone(bool asksForConsent);
// Returns whether this is the name of a case in AgeSignals.cpp, such as "SUPERVISED".
bool isAgeCase(const std::string& name);
// Replaces the methods with which the store reports the player's age. `chosenCase` is the name of a case in
// AgeSignals.cpp, or empty for an adult.
void answerForAgeSignals(const std::string& chosenCase);
// Replaces the methods for reminders. `granted` means that the game may show them without asking.
void answerForNotifications(bool granted);
// Replaces the methods for purchases.
void answerForBilling();
// Replaces the methods for the sign-in with a social account.
void answerForSocialLogin();

} // namespace desktop
