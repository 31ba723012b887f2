#pragma once

#include "app_core/events/Signal.h"
#include "app_core/ui_core/SlideInPopup.h"

#include <cstdint>
#include <functional>
#include <string>
#include <vector>

// Functions that the prize wheels share.
namespace SpinWheelParts {

SlideInPopup::AnimationCSBSpecs animations(const std::string& sceneFile);
std::string spinFor(int64_t gems);
// Returns the text for a multiplier, such as "100X" for 100.
std::string times(int64_t factor);
// Writes the values, multiplied by `factor`, to the texts "text_0_0" to "text_9_0".
void writeSlices(engine::Node* panel, const std::vector<int64_t>& values, int64_t factor);
// Shows the player's gems, and updates them until the returned connection is destroyed.
ScopedConnection showGemBalance(engine::Node* popup);
// Animates the lamps around a wheel and the arrow that points to its button.
void runLamps(engine::Node* panel, bool isSuper);
void loopAnimation(engine::Node* node, const std::string& file, const char* animation);
void refuseToQuit();

// Shows a win with a button that calls `collect`. If the popup can't open, calls it immediately.
void showWin(int64_t chips, const std::function<void()>& collect);
// Offers a gem pack from the store. `reason` is the first line of the popup.
void offerGems(const char* reason);

} // namespace SpinWheelParts
