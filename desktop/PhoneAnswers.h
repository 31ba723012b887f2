#pragma once

#include <string>

namespace desktop {

// What the phone reports about its owner. With the default values, the game doesn't need to ask for consent,
// permissions or the player's age. Testers can change them with the option --phone.
struct PhoneAnswers {
    // Whether a privacy law applies, so that the game must ask for consent.
    bool needsConsent = false;
    bool mayNotify = true;
    // What the store reports about the player's age: the name of a case in AgeSignals.cpp, or empty for an adult.
    std::string age;

    // Changes one of the values: `answer` is "consent:yes", "notifications:ask" or an age such as "age:SUPERVISED".
    // Returns false for anything else.
    bool take(const std::string& answer);
};

} // namespace desktop
