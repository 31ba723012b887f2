#pragma once

#include <string>

namespace desktop {

// What the phone reports about its owner. By default the game doesn't need to ask the player for anything. Testers can
// change that with --phone.
struct PhoneAnswers {
    // A privacy law applies, so the game must ask for consent.
    bool needsConsent = false;
    bool mayNotify = true;
    // The case that the store's age signal reports, by its name in AgeSignals.cpp. If empty, it reports an adult.
    std::string age;

    // Takes "consent:yes", "notifications:ask" or an age such as "age:SUPERVISED". Returns false for anything else.
    bool take(const std::string& answer);
};

} // namespace desktop
