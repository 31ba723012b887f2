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

// What a test needs: a clock and a chance that it sets, the player's hand, and records of what the app did. Every test
// is a process of its own.
namespace engine::testing {

// A new writable directory, an empty store, clocks and random at fixed starts, 60 frames a second by hand, no network.
// The log goes to logLines() alone, and to the terminal as well when the variable TEST_LOG is set.
void startTest();
// Goes on with the files and the store that an earlier process left there.
void startTest(const std::string& directory);

// Lets http requests and downloads out, for a test that starts a server of its own.
void connectNetwork();

// What the system does with the running app.
void launch(App& app);
void toBackground();
void toForeground();

// One whole frame, or what is left of it in the background. Moves all clocks.
void step(double dt = 1.0 / 60);
// Many frames of 1/60 s.
void advance(double seconds);
// Steps frames until the condition holds; gives up after that much real time and tells so. For other threads.
bool stepUntil(const std::function<bool()>& condition, double realSeconds = 5);
// Moves all clocks without a frame.
void moveClocks(double seconds);
// Each alone, also backwards.
void setWallMicros(int64_t micros);
void setAwakeMicros(int64_t micros);
void setBootMicros(int64_t micros);

// The next values of random31 and deviceRandom, in this order; then the fixed sequence goes on.
void nextRandom(std::initializer_list<uint32_t> values);
void nextRandom(const std::vector<uint32_t>& values);

// The player's hand, through the real dispatch. Places are in scene coordinates.
void press(int finger, Vec2 where);
void move(int finger, Vec2 where);
// Several fingers within one frame.
void moveTogether(const std::vector<std::pair<int, Vec2>>& fingers);
void lift(int finger, Vec2 where);
void cancel(int finger);
// Presses and lifts in the node's middle, with a frame in between and after.
void tap(Node* node);
void key(int code);
void type(const std::string& text);

// Records.
std::vector<std::string> logLines();
bool logged(const std::string& part);
struct PlayedSound {
    std::string path;
    bool loop = false;
    float gain = 1;
    bool music = false;
    int id = 0;
    // Before its end.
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

// What the last frame drew, rows from the top. With SDL's "offscreen" video driver this needs no display.
Pixels readPixels();

} // namespace engine::testing
