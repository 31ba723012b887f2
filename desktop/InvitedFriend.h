#pragma once

#include <cstdint>
#include <string>

namespace desktop {

// Simulates a friend who accepts the player's invitation. Half a minute after the player shares it, the friend
// registers and enters the code, with the same requests as a new player's game. At most one friend comes per day. If
// the game is closed meanwhile, they come at the next start. Main thread only.
class InvitedFriend {
public:
    static InvitedFriend& getInstance();

    // Must be called when the game starts. If the friend hadn't come yet when the game was closed, they still come.
    void resume();
    // Must be called when the player shares an invitation. `text` is the shared text, whose link contains the code.
    void onShared(const std::string& text);

private:
    // The latest visit, as saved in the player's folder: the day of the invitation (in days since 1970), when the
    // friend comes (in seconds since 1970, or 0 once they have come), and the player's code.
    struct Visit {
        int64_t day = 0;
        int64_t due = 0;
        std::string code;
    };

    static Visit read();
    static void write(const Visit& visit);
    void wait();
    void come(const Visit& visit);
    void logIn(const Visit& visit, const std::string& userId);
    void enterCode(const Visit& visit, const std::string& userId, const std::string& token);

    bool isWaiting = false;
};

} // namespace desktop
