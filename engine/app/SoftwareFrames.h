#pragma once

#include "engine/core/Rect.h"

#include <vector>

struct SDL_Window;

// Displays frames without a graphics card. There, swapping buffers sends the whole picture through the X server's
// socket, which can take the server longer than a sixtieth of a second. These functions copy only the changed areas,
// through shared memory. The buffer is never swapped, so it always contains the last frame.
namespace engine::softwareFrames {

// Returns whether the processor draws the frames of the current OpenGL context, and can write them into the window.
bool areUsed(SDL_Window* window);
// Copies these areas of the drawn frame into the window, or all of it if there are none. They are in pixels, counted
// from the window's lower left.
void show(SDL_Window* window, const std::vector<Rect>& areas);
// Adapts the buffer to the window's new size. The next frame must be drawn completely.
void resize(SDL_Window* window);

} // namespace engine::softwareFrames
