#pragma once

#include "engine/device/Java.h"

#include <span>
#include <string>
#include <utility>

// What the desktop answers in place of the phone's Java side, cut by what it is about. A feature's answers are added in
// the file that they belong to, and nowhere else.
namespace desktop {

constexpr const char* platformUtilities = "PlatformUtilities";

using Answer = std::pair<const char*, engine::java::Value (*)(const engine::java::Arguments&)>;

inline void answerAll(const std::string& className, std::span<const Answer> answers) {
    for (const auto& [method, fn] : answers)
        engine::java::answer(className, method, fn);
}

// Of PlatformUtilities: id, country and network; sharing; all else that a phone does for its apps.
void answerForDevice();
void answerForSharing();
void answerForPhone(bool asksForConsent);
// What the phone's store knows of its owner's age: a case of the list, or none.
bool isAgeCase(const std::string& name);
void answerForAgeSignals(const std::string& chosenCase);
// Reminders, and whether they may show without a question.
void answerForNotifications(bool granted);
// The stores' side and the sign-in by another network's account.
void answerForBilling();
void answerForSocialLogin();

} // namespace desktop
