#pragma once

#include "engine/core/Rect.h"
#include "engine/core/RefPtr.h"

#include <functional>
#include <string>

// The app: its callbacks, window, scenes and frame loop.
namespace engine {

class Scene;

// The program's callbacks for system events. The game derives its own class from it.
class App {
public:
    virtual ~App() = default;

    // Called once, at the start. If it returns false, the program ends.
    virtual bool onLaunch() = 0;
    // Called when the app goes to the background or comes back, before the listeners of "event_come_to_background" and
    // "event_come_to_foreground".
    virtual void onEnterBackground() {}
    virtual void onEnterForeground() {}
    // Polled after quit(). The program ends when it returns true, or after a second. Until then only posted tasks run.
    virtual bool canQuit() { return true; }
    // Called when the player closes the window. Not called if the system ends the program.
    virtual void onCloseWindow();
};

// Runs the program until it quits. Returns the exit code for main().
int runApp(App& app);
// Start, suspend and resume the app. Called by the frame loop and the window, and by tests.
bool launchApp(App& app);
void enterBackground();
void enterForeground();
void closeWindow();

inline constexpr const char* eventBackground = "event_come_to_background";
inline constexpr const char* eventForeground = "event_come_to_foreground";
int onAppEvent(const std::string& name, std::function<void()> fn);
void removeAppEvent(int id);

// Opens the game's window. `rect` contains its size in pixels; the position is ignored.
bool createView(const std::string& title, const Rect& rect);
bool hasView();
// The size of the game's picture in the window, in pixels, or 1266 x 585 before createView(). To place nodes, use
// visibleSize().
Size frameSize();
// Lets tests simulate another screen. (If the player resizes the window, the picture keeps its aspect ratio and gets
// borders.)
void setFrameSize(Size pixels);
// Sets the scene's size in design units. It's stretched to the whole screen.
void setDesignSize(Size size);
// The screen's size in design units. Use this to place nodes.
Size visibleSize();

// Replaces the running scene before anything moves again: in the same frame if called by a posted task or by input,
// otherwise in the next. If it's called again before that, only the last scene is shown. Until the change the old scene
// stays the running one and keeps its nodes, but its actions and timers are paused, since they could affect the new
// scene.
void showScene(const RefPtr<Scene>& scene);
Scene* runningScene();
bool isSceneLeft();

void setFrameInterval(double seconds);
// Speeds up time, to 16 times real time at most: each frame advances all clocks by a whole frame interval, however
// short it took.
void setFastTime(bool fast);
// Stops the frame loop for an app in the background, where phones forbid drawing and updates. Posted tasks still run.
// The system may freeze or end the app there at any moment.
void stopLoop();
void startLoop();
bool isLoopStopped();
// Ends the loop. Then onEnterBackground() is called, and only posted tasks run until canQuit() returns true.
void quit();
bool isQuitting();

// Runs one iteration of runApp()'s loop, including its pause. Frames are skipped while the screen doesn't change and
// there is no input.
void runTurn();
// Runs a whole frame: posted tasks, input, actions and timelines, updates and timers, drawing. A new scene is entered
// at the beginning or after the input.
void runFrame(double seconds);
// Replaces runFrame() while the loop is stopped. Runs posted tasks and reads input.
void runWithoutFrame();
// Runs only the drawing part of a frame. If `shown` is false, the picture stays in the back buffer.
void drawFrame(bool shown = true);
// Counts the frames. Use it for things that may happen only once per frame.
int64_t frameNumber();

} // namespace engine
