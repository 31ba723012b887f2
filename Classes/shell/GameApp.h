#pragma once

#include "Classes/server/IGameServerEventListener.h"
#include "engine/app/App.h"

// The game as the system sees it: brings everything up in order, and hears when the player leaves and comes back.
class GameApp : public engine::App, public IGameServerEventListener {
public:
    // The size of the window, in pixels, where the system leaves that to the program. The launch fails when there is no
    // window, or when it must be seen and can't be.
    explicit GameApp(engine::Size windowSize = {1266, 585}, bool mustBeSeen = false)
        : window(windowSize), needsScreen(mustBeSeen) {}

    bool onLaunch() override;
    void onEnterBackground() override;
    void onEnterForeground() override;
    // Nothing is on its way to the backend any more.
    bool canQuit() override;
    // Back to the lobby. Any thread.
    void onGameServerStopped() override;

    // What nodes are placed by: 608 high, and as wide as the screen's shape asks for, within bounds. The picture is
    // then stretched to the whole screen.
    static engine::Size designSizeFor(engine::Size frame);

private:
    void initFileSystem();
    bool initGLView();
    void initAds();
    void initGraphics();

    engine::Size window;
    bool needsScreen;
};
