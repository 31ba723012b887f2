#pragma once

#include "desktop/PhoneAnswers.h"

#include <string>

namespace desktop {

// Replaces the phone's Java side: a permanent device id, the locale, the network state, sharing through the clipboard,
// links in the system's browser, and a simulated store and social login.
void answerForJava(const PhoneAnswers& phone = {});

// Sets the code of the player who invited this one. On a phone, the store reports it if the app was installed by a
// link.
void setInviter(const std::string& code);

// While the local backend runs, the game counts as connected, even without a network.
void setBackendRunning(bool running);

} // namespace desktop
