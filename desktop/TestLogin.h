#pragma once

namespace desktop {

// Simulates the social network's sign-in, with accounts of two people, so that two copies of the game can play
// together. The player stays signed in, also after a restart, until they log out or all data is cleared. Thread-safe.
class TestLogin {
public:
    // Asks with which account the player wants to sign in, and reports the result to the game.
    static void ask();
    static bool isLoggedIn();
    static void logOut();
    // Sends the account's id and name to the game.
    static void tellProfile();
};

} // namespace desktop
