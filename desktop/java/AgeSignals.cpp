/*
 * Simulates the store's age check with a fixed table of results. One atomic pointer into that
 * table holds the current choice: it is set at the start or by the game's test method, and each
 * request reads it. The answer to a request is empty. The result itself goes back through a
 * separate native callback, sent before the request returns.
 */
#include "app_core/account/EAgeSignalsVerificationStatus.h"
#include "app_core/account/EPlayAgeSignalErrorCode.h"
#include "desktop/java/Answers.h"
#include "engine/core/Core.h"

namespace desktop {

namespace {

using engine::java::Arguments;
using engine::java::Value;
using Status = EAgeSignalsVerificationStatus;
using Error = EPlayAgeSignalErrorCode;

// A possible result of the store's age signal, which tells apps whether their user is an adult.
struct Case {
    const char* name;
    Status status;
    Error error = Error::NO_ERROR;
    // Stays -1 in each case that gives no age. Only DECLARED_18_PLUS sets it, to 18.
    int32_t ageLower = -1;
};
constexpr Case cases[] = {
    {"VERIFIED", Status::VERIFIED},
    {"DECLARED_18_PLUS", Status::DECLARED, Error::NO_ERROR, 18},
    {"DECLARED_MISSING_AGE", Status::DECLARED},
    {"SUPERVISED", Status::SUPERVISED},
    {"SUPERVISED_APPROVAL_PENDING", Status::SUPERVISED_APPROVAL_PENDING},
    {"NOT_IN_REGULATED_REGION", Status::NOT_IN_REGULATED_REGION},
    {"SUPERVISED_APPROVAL_DENIED", Status::SUPERVISED_APPROVAL_DENIED},
    {"UNKNOWN", Status::UNKNOWN},
    {"NETWORK_ERROR", Status::UNKNOWN, Error::NETWORK_ERROR},
    {"INTERNAL_ERROR", Status::UNKNOWN, Error::INTERNAL_ERROR},
    {"CANNOT_BIND_TO_SERVICE", Status::UNKNOWN, Error::CANNOT_BIND_TO_SERVICE},
    {"CLIENT_TRANSIENT_ERROR", Status::UNKNOWN, Error::CLIENT_TRANSIENT_ERROR},
};

// The result that a tester has chosen, or null for the default, an adult.
std::atomic<const Case*> chosen{nullptr};

// The name must match exactly, including upper case: "SUPERVISED" is found, "supervised" gives
// null.
const Case* findCase(const std::string& name) {
    const auto* found = std::ranges::find_if(cases, [&](const Case& c) { return name == c.name; });
    return found == std::end(cases) ? nullptr : found;
}

Value tellSignal(const Arguments&) {
    // Reads the atomic once, so that the null check and the uses below see the same case even if
    // another thread changes the choice.
    const Case* told = chosen;
    if (!told)
        told = std::begin(cases);
    engine::java::deliver(platformUtilities, "nativeHandlePlayAgeSignalResult", static_cast<int32_t>(told->status),
                          told->ageLower, int32_t{-1}, int64_t{-1}, "", static_cast<int32_t>(told->error),
                          engine::clock().wallMicros() / 1'000'000);
    return {};
}

constexpr Answer answers[] = {
    {"fetchPlayAgeSignals", tellSignal},
    {"testPlayAgeSignals",
     [](const Arguments& given) -> Value {
         // An unknown name keeps the earlier choice, and the signal is still sent.
         if (const Case* found = findCase(std::get<std::string>(given.at(0))))
             chosen = found;
         return tellSignal(given);
     }},
    {"hasPlayAgeSignalDebugOverride", [](const Arguments&) -> Value { return chosen != nullptr; }},
};

} // namespace

bool isAgeCase(const std::string& name) {
    return findCase(name) != nullptr;
}

void answerForAgeSignals(const std::string& chosenCase) {
    // Here an unknown or empty name resets the choice to null, so requests get the first case,
    // VERIFIED.
    chosen = findCase(chosenCase);
    answerAll(platformUtilities, answers);
}

} // namespace desktop
