#pragma once

#include "desktop/PhoneAnswers.h"

#include <string>

namespace desktop {

// Puts the desktop's answers in place of the phone's Java side: a device id that stays, the locale, the network,
// sharing by the clipboard, links by the system's browser, a store and a social login that only ask.
void answerForJava(const PhoneAnswers& phone = {});

// The code of whoever invited this player, as the store tells it of an app that was installed by a link.
void setInviter(const std::string& code);

// While the local backend runs, the game counts as connected, with or without a network.
void setBackendRunning(bool running);

} // namespace desktop
