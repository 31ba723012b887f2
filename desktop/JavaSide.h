#pragma once

namespace desktop {

// Puts the desktop's answers in place of the phone's Java side: a device id that stays, the locale, the network,
// sharing by the clipboard, links by the system's browser, a store that only asks. Nothing that needs an account.
void answerForJava();

// While the local backend runs, the game counts as connected, with or without a network.
void setBackendRunning(bool running);

} // namespace desktop
