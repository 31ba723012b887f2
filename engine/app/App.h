#pragma once

#include "engine/core/Rect.h"
#include "engine/core/RefPtr.h"

#include <functional>
#include <string>

// The running program: its callbacks, its window, its scenes and its frame loop.
namespace engine {

class Scene;

// What the system tells the program. The game derives from it.
class App {
public:
    virtual ~App() = default;

    // Once, at the start. True = go on.
    virtual bool onLaunch() = 0;
    // Each is followed by the listeners of "event_come_to_background" and "event_come_to_foreground".
    virtual void onEnterBackground() {}
    virtual void onEnterForeground() {}
    // Asked after quit(): the loop goes on running posted tasks until this holds, for a second at most.
    virtual bool canQuit() { return true; }
};

// Runs the program until it quits; the return value is main's.
int runApp(App& app);
App* runningApp();
// What the system does with the program. The window calls them, and tests.
bool launchApp(App& app);
void enterBackground();
void enterForeground();

inline constexpr const char* eventBackground = "event_come_to_background";
inline constexpr const char* eventForeground = "event_come_to_foreground";
int onAppEvent(const std::string& name, std::function<void()> fn);
void removeAppEvent(int id);

// The rect is in pixels; its origin is ignored.
bool createView(const std::string& title, const Rect& rect);
bool hasView();
// In pixels; 1266 x 585 before there is a view. Never place nodes by it.
Size frameSize();
// For tests that want another screen. A window that changes its size keeps the picture's shape, with borders.
void setFrameSize(Size pixels);
// Stretches the design size to the whole screen.
void setDesignSize(Size size);
// In design units: what nodes are placed by.
Size visibleSize();

// First or next; acts before anything moves again: in the same frame for a posted task or input, else in the next. The
// last call wins, and a scene that never entered gets no exit. Until then the old scene is the running one and all its
// nodes live, but nothing in it moves: it would act on the next one.
void showScene(const RefPtr<Scene>& scene);
Scene* runningScene();
bool isSceneLeft();

void setFrameInterval(double seconds);
// Time runs as fast as the frames do, up to 16 times the usual: each counts as one interval for all clocks.
void setFastTime(bool fast);
// A stopped loop draws nothing and moves nothing, since phones forbid it in the background, but posted tasks run on.
// The system may freeze or end the program there at any moment.
void stopLoop();
void startLoop();
bool isLoopStopped();
// Closing the window does the same: onEnterBackground(), then only posted tasks until canQuit() holds.
void quit();
bool isQuitting();

// One turn of runApp's loop, with its pause: a frame, or none while nothing changes on the screen and nothing comes in.
void runTurn();
// One whole frame: posted tasks, input, actions and timelines, updates and timers, drawing. The scene changes at its
// beginning and before anything moves.
void runFrame(double seconds);
// What is left of it while the loop is stopped: posted tasks and input.
void runWithoutFrame();
// The frame's last part alone. What was drawn stays in the back buffer unless it is shown.
void drawFrame(bool shown = true);
// The number of the frame, counting up; for what happens at most once a frame.
int64_t frameNumber();

} // namespace engine
