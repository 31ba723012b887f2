#pragma once

#include "Classes/shell/GameApp.h"
#include "backend/LocalBackend.h"
#include "tests/PlayerAtScreen.h"

#include <functional>
#include <map>
#include <optional>
#include <string>
#include <vector>

enum class EConnectionMode : int32_t;
enum class EGameId : int32_t;

// Runs the whole game with its server, and plays it like a person. Game time stands still while a request is under way,
// unless its response is late on purpose, so that a visit goes the same way each time.
class Visit : public PlayerAtScreen {
public:
    Visit(const std::string& directory, int64_t now, int edition);
    ~Visit();

    backend::LocalBackend& server() { return backend; }
    // Starts the app and waits for the lobby. A player who isn't signed in enters as a guest.
    void start();
    // Signs in with the player's social account, which is the same on all phones.
    void signIn();
    // Waits for the popup "Welcome back!", closing others that open before it, and taps "Restore".
    void restore();

    void advance(double seconds);
    // Waits until the node is visible and has almost stopped moving, as a player would before a tap. Returns false
    // after a timeout. Names are written as in walks (desktop/Walk.h): "panel/close", "~Collect".
    bool waitFor(const std::string& name, double seconds = 30);
    // Waits for the node and taps it. Fails the test if it doesn't appear. The tap also resets the random numbers, so
    // that its results are the same each time.
    void tap(const std::string& name, double seconds = 30);
    // Like tap(), but returns false if the node doesn't appear.
    bool tapIfItComes(const std::string& name, double seconds = 10);
    // In the lobby: collects or closes all popups, until no more open automatically.
    void clear();
    // Puts the app in the background, lets the phone sleep until that time, and returns to the app.
    void sleepUntil(int64_t then);
    // Plays hands against bots, with the skill of a good bot, and returns to the lobby. The table isn't shown, but
    // wallet and quests change as usual. The player takes `chips` to the table, and leaves early if they lose them all.
    void playHands(EGameId game, EConnectionMode mode, int count, int64_t chips);

    struct Opening {
        // The popup's name in analytics, or its first text if it has none.
        std::string popup;
        // The first and last frame in which it was the top popup, counted from the start of the visit.
        int from = 0;
        int to = 0;
    };
    const std::vector<Opening>& opened() const { return openings; }
    // Runs the task before that frame. Lets a test change something at a moment that is known from an earlier visit.
    void at(int when, std::function<void()> task) { tasks[when] = std::move(task); }
    int frame() const { return frames; }

    // The phone's time, in seconds since 1970.
    static int64_t now();
    static void setNow(int64_t seconds);

private:
    void step();
    void waitForAnswers();
    void noteNewPopup();
    void endPopup();

    backend::LocalBackend backend;
    GameApp app;
    engine::RefPtr<Popup> lastPopup;
    std::vector<Opening> openings;
    std::map<int, std::function<void()>> tasks;
    int frames = 0;
    uint32_t luckOfDay;
    // The random seed. It's set by each tap and increased with each frame, so that results don't depend on how many
    // random numbers were drawn before.
    uint32_t luck = 0;
};

// A player, their phones and the game's server. Each visit runs in its own process, which ends as if the system killed
// the app in the background. The test must not have threads, since each visit forks.
class Player {
public:
    // The app's edition, one of Editions.
    explicit Player(int edition = 6);

    // Starts the game at that time and plays the story. Returns its result, for the next visit or the test.
    std::string comes(int64_t now, const std::function<std::string(Visit&)>& story);
    // Changes the phone for the next visits. If the name is new, the game has no data there.
    void takePhone(const std::string& name);
    // Called before each visit starts, to prepare the server or the phone.
    std::function<void(Visit&)> beforeStart;
    // Deletes the files of all phones. Needed if the process ends with _exit(), which skips the usual cleanup.
    void forget() const;

private:
    std::string directory;
    std::string phone;
    int edition;
};
