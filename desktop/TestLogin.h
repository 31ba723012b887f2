#pragma once

namespace desktop {

// The social network's sign-in, with an account that is made up and always the same. Who is signed in stays so, in the
// player's folder, until he logs out or all data is cleared. Any thread.
class TestLogin {
public:
    // Asks the player, and tells the game what he chose.
    static void ask();
    static bool isLoggedIn();
    static void logOut();
    // Tells the game who he is there.
    static void tellProfile();
};

} // namespace desktop
