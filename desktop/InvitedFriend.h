#pragma once

#include <cstdint>
#include <string>

namespace desktop {

// Whoever shares an invitation gets a friend who was made up: half a minute later he registers and enters the code, by
// the calls that a new player's game sends. One comes each day, also when the game was closed meanwhile. Main thread
// only.
class InvitedFriend {
public:
    static InvitedFriend& getInstance();

    // Goes on with somebody who was on his way when the game ended.
    void resume();
    // The text that was shared, with the link that holds the code.
    void onShared(const std::string& text);

private:
    // What lies in the player's folder: the day on which he was invited, when he comes (0 once he is there), and by
    // which code. Times in seconds since 1970.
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
