#pragma once

#include "Classes/server/IGameServerEventListener.h"
#include "engine/app/App.h"

// The game's callbacks for the system: starts everything in the right order, and reacts when the player leaves the app
// or returns to it.
class GameApp : public engine::App, public IGameServerEventListener {
public:
    // The window size is in pixels, and only used if the system lets the program choose it. The launch fails if no
    // window can be opened, or if mustBeSeen is true and there is no display.
    explicit GameApp(engine::Size windowSize = {1266, 585}, bool mustBeSeen = false)
        : window(windowSize), needsScreen(mustBeSeen) {}

    bool onLaunch() override;
    void onEnterBackground() override;
    void onEnterForeground() override;
    // Returns whether all requests to the backend are finished.
    bool canQuit() override;
    // Quits, but first asks players who would lose a bet or an entry.
    void onCloseWindow() override;
    // Returns to the lobby. Thread-safe.
    void onGameServerStopped() override;

    // Sets the folder for the player's data, where it starts the log, and that of the packaged files. Call this before
    // the launch.
    static void setFolders(const std::string& data, const std::string& package, bool printsLog = false);

    // Returns the screen's size in design units, by which nodes are placed: 1040 x 608, or wider on most wide screens.
    // The picture is then stretched to the whole screen.
    static engine::Size designSizeFor(engine::Size frame);

private:
    void initFileSystem();
    bool initGLView();
    void initAds();
    void initGraphics();

    engine::Size window;
    bool needsScreen;
    // When the player was asked before closing the window. Expires when the question is closed.
    std::weak_ptr<int64_t> question;
};
