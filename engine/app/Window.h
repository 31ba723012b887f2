#pragma once

#include "engine/core/Rect.h"
#include "engine/core/Vec2.h"

#include <string>
#include <vector>

// Window functions for the frame loop. The others are in App.h.
namespace engine::window {

// Passes new input to the touch dispatcher, and new system events to the app. Returns whether there was any.
bool readInput();
// Returns whether readInput() has anything to process.
bool hasInput();
// Displays the drawn frame. It differs from the last one only in these areas, in pixels counted from the window's lower
// left. If there are none, all of it may have changed.
void present(const std::vector<Rect>& changed);
// Returns whether the processor draws the frames, since there is no graphics card.
bool isDrawnInSoftware();
// Returns how many displayed frames ago the back buffer was drawn, so that only later changes need drawing. 0 if
// unknown.
int bufferAge();
// Returns false if there is no window, or no display for it.
bool isSeen();
// Lets tests and benchmarks treat a window without a display as visible. Works also before createView().
void setSeen(bool seen);
// Sets the window's icon, a square picture from the package. Call it before createView().
void setIcon(const std::string& picture);
// Opens the window as the player closed the last one: in the same size, or maximised. Call it before createView().
void rememberSize();
// Lets the input method open its window below a point of the scene.
void placeInputMethod(Vec2 point);
// Counts the displayed frames. Frames without a change aren't displayed again.
int64_t shownFrames();
// The picture's lower left corner in the window, in pixels. A resized window has borders.
Vec2 pictureOrigin();

} // namespace engine::window
