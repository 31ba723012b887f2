#pragma once

#include <string>

namespace desktop {

// What the phone reports about its owner. With the default values, the game doesn't need to ask for consent,
// permissions or the player's age. Testers can change them with the option --phone.
struct PhoneAnswers {
    // Whether a privacy law applies, so that the game must ask for consent.
    bool needsConsent = false;
    bool mayNotify = true;
    // The case that the store's age signal reports, by its name in AgeSignals.cpp. If empty, it reports an adult.
    std::string age;

    // Takes "consent:yes", "notifications:ask" or an age such as "age:SUPERVISED". Returns false for anything else.
    bool take(const std::string& answer);
};

} // namespace desktop
