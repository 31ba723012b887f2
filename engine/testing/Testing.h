#pragma once

#include "engine/app/App.h"
#include "engine/core/Core.h"
#include "engine/device/Analytics.h"
#include "engine/device/Java.h"
#include "engine/drawing/Pixels.h"
#include "engine/nodes/Node.h"

#include <initializer_list>
#include <string>
#include <vector>

// Tools for tests: they set the clocks and random numbers, simulate the player's input and record what the app did.
// Each test runs in its own process.
namespace engine::testing {

// Starts a test with an empty writable directory, an empty store, fixed clocks and random numbers, and no network.
// Frames run only when the test calls step() or the like. The log goes to logLines(). Its warnings go to the terminal
// too, and everything else if the environment variable TEST_LOG is set.
void startTest();
// Continues with the files and the store that an earlier process left in the directory.
void startTest(const std::string& directory);

// Allows HTTP requests and downloads, for a test that starts its own server.
void connectNetwork();

// Simulate the system's events.
void launch(App& app);
void toBackground();
void toForeground();

// Advances all clocks and runs a frame, or only posted tasks and input if the loop is stopped.
void step(double dt = 1.0 / 60);
// Runs frames of 1/60 s for this time.
void advance(double seconds);
// Runs frames until the condition holds. Returns false after a timeout in real time. For conditions that depend on
// other threads.
bool stepUntil(const std::function<bool()>& condition, double realSeconds = 5);
// Advances all clocks without running a frame.
void moveClocks(double seconds);
// Set a single clock. The new time may be earlier.
void setWallMicros(int64_t micros);
void setBootMicros(int64_t micros);

// Sets the next results of random31() and deviceRandom(), in the order of their calls. Then the fixed sequence
// continues.
void nextRandom(std::initializer_list<uint32_t> values);
void nextRandom(const std::vector<uint32_t>& values);

// The player's input, passed through the real dispatcher. Positions are in scene coordinates.
void press(int finger, Vec2 where);
void move(int finger, Vec2 where);
// Moves several fingers in the same frame.
void moveTogether(const std::vector<std::pair<int, Vec2>>& fingers);
void lift(int finger, Vec2 where);
void cancel(int finger);
// Presses and lifts a finger in the node's middle, and runs a frame after each.
void tap(Node* node);
void key(int code);
void type(const std::string& text);

// What the app did since the start of the test.
std::vector<std::string> logLines();
bool logged(const std::string& part);
struct PlayedSound {
    std::string path;
    bool loop = false;
    float gain = 1;
    bool music = false;
    int id = 0;
    // Set by stop() and stopAll(), but not if the sound just ends.
    bool stopped = false;
};
std::vector<PlayedSound>& sounds();
std::vector<std::string>& openedUrls();
struct JavaCall {
    std::string className;
    std::string method;
    java::Arguments arguments;
};
std::vector<JavaCall>& javaCalls();
struct AnalyticsEvent {
    std::string name;
    std::vector<analytics::Parameter> parameters;
};
std::vector<AnalyticsEvent>& analyticsEvents();
std::vector<std::pair<std::string, std::string>>& userProperties();
std::vector<float>& vibrations();

// Returns the screen's pixels, with the top row first. With SDL's "offscreen" video driver this needs no display.
Pixels readPixels();

} // namespace engine::testing
