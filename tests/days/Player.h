#pragma once

#include "Classes/shell/GameApp.h"
#include "backend/LocalBackend.h"
#include "tests/PlayerAtScreen.h"

#include <functional>
#include <optional>
#include <string>
#include <vector>

// One run of the whole game with its server, and the player before it. The network costs no time of the game, unless an
// answer is late on purpose, so that a visit goes the same way each time.
class Visit : public PlayerAtScreen {
public:
    Visit(const std::string& directory, int64_t now, int edition);
    ~Visit();

    backend::LocalBackend& server() { return backend; }
    // From the icon on his phone into the lobby.
    void start();

    void advance(double seconds);
    // Until such a node shows and stands still, as a player waits before he taps. "~Collect" is a text that
    // begins so.
    bool waitFor(const std::string& name, double seconds = 30);
    // Waits for it first.
    void tap(const std::string& name, double seconds = 30);
    // In the lobby: takes or closes what is open and what opens by itself, until no more comes.
    void clear();

    // What has opened since the start, in order, by the name that analytics has for it or else by its first text.
    const std::vector<std::string>& opened() const { return popupNames; }
    // Called with each of these names as it opens.
    std::function<void(const std::string& popup)> onPopup;

    // Seconds since 1970 on his phone.
    static int64_t now();
    static void setNow(int64_t seconds);

private:
    void step();
    void waitForAnswers();
    engine::Node* find(const std::string& name) const;
    void tapOn(const engine::Node* node);
    void noteNewPopup();
    void endPopup();

    backend::LocalBackend backend;
    GameApp app;
    engine::RefPtr<Popup> lastPopup;
    std::vector<std::string> popupNames;
};

// A player with his phone, and the game's server, from the first visit on. Each visit is a process of its own, which
// ends as the system ends an app that lies in the background. The test must have no threads.
class Player {
public:
    // The edition of the app.
    explicit Player(int edition = 6);

    // Plays and gives back what the story tells, for the next visit or the test.
    std::string comes(int64_t now, const std::function<std::string(Visit&)>& story);

private:
    std::string directory;
    int edition;
};
