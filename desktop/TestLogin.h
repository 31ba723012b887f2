#pragma once

namespace desktop {

// Simulates the social network's sign-in, always with the same account. The player stays signed in, also after a
// restart, until they log out or all data is cleared. Thread-safe.
class TestLogin {
public:
    // Asks whether the player wants to sign in, and reports the result to the game.
    static void ask();
    static bool isLoggedIn();
    static void logOut();
    // Sends the account's id and name to the game.
    static void tellProfile();
};

} // namespace desktop
