#pragma once

#include <string>

namespace desktop {

// What the phone says when the game asks about its owner. On this machine nobody has to be asked; a tester chooses
// otherwise.
struct PhoneAnswers {
    // The law on personal data holds for him.
    bool needsConsent = false;
    bool mayNotify = true;
    // A case of the store's age signal; empty for a grown-up whom no tester chose.
    std::string age;

    // "consent:yes", "notifications:ask", "age:SUPERVISED"; false for anything else.
    bool take(const std::string& answer);
};

} // namespace desktop
