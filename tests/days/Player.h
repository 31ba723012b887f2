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

// One run of the whole game with its server, and the player before it. The network costs no time of the game, unless an
// answer is late on purpose, so that a visit goes the same way each time.
class Visit : public PlayerAtScreen {
public:
    Visit(const std::string& directory, int64_t now, int edition);
    ~Visit();

    backend::LocalBackend& server() { return backend; }
    // From the icon on his phone into the lobby.
    void start();
    // With his social account, the same on all phones.
    void signIn();
    // Answers "Restore" to "Welcome back!", behind whatever opens before it.
    void restore();

    void advance(double seconds);
    // Until such a node shows and all but stands still, as a player waits before he taps. Named as in walks
    // (desktop/Walk.h): "panel/close", "~Collect".
    bool waitFor(const std::string& name, double seconds = 30);
    // Waits for it first, and fails the test when it never comes. What chance decides then is the same each time.
    void tap(const std::string& name, double seconds = 30);
    // False when it never comes.
    bool tapIfItComes(const std::string& name, double seconds = 10);
    // In the lobby: takes or closes what is open and what opens by itself, until no more comes.
    void clear();
    // Leaves the app as it is, and comes back to it then. The phone sleeps meanwhile.
    void sleepUntil(int64_t then);
    // Plays so many hands of that game as a good bot does, against bots, without a screen but booked like any other,
    // and comes back to the lobby. He brings these chips and leaves early when they are gone.
    void playHands(EGameId game, EConnectionMode mode, int count, int64_t chips);

    struct Opening {
        // As analytics has it, or else its first text.
        std::string popup;
        // The frames in which it was on top, counted from the start.
        int from = 0;
        int to = 0;
    };
    const std::vector<Opening>& opened() const { return openings; }
    // Runs the task before that frame, to change what happens at a moment that an earlier visit has shown.
    void at(int when, std::function<void()> task) { tasks[when] = std::move(task); }
    int frame() const { return frames; }

    // Seconds since 1970 on his phone.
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
    // Anew with each tap and then with each frame, so that nothing else that happens changes what he draws.
    uint32_t luck = 0;
};

// A player with his phone, and the game's server, from the first visit on. Each visit is a process of its own, which
// ends as the system ends an app that lies in the background. The test must have no threads.
class Player {
public:
    // The edition of the app.
    explicit Player(int edition = 6);

    // Plays and gives back what the story tells, for the next visit or the test.
    std::string comes(int64_t now, const std::function<std::string(Visit&)>& story);
    // For his next visits: another phone, on which the game is new, or one that he has had before.
    void takePhone(const std::string& name);
    // For what the server or the phone do from the first moment of a visit.
    std::function<void(Visit&)> beforeStart;
    // For a test that ends by _exit: removes what lies on his phones.
    void forget() const;

private:
    std::string directory;
    std::string phone;
    int edition;
};
