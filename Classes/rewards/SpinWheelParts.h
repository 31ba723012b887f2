#pragma once

#include "app_core/events/Signal.h"
#include "app_core/ui_core/SlideInPopup.h"

#include <cstdint>
#include <functional>
#include <string>
#include <vector>

// What the prize wheels have in common.
namespace SpinWheelParts {

SlideInPopup::AnimationCSBSpecs animations(const std::string& sceneFile);
std::string spinFor(int64_t gems);
// "100X"
std::string times(int64_t factor);
// "text_0_0" to "text_9_0".
void writeSlices(engine::Node* panel, const std::vector<int64_t>& values, int64_t factor);
// Writes it now, and whenever it changes.
ScopedConnection showGemBalance(engine::Node* popup);
// The lamps around a wheel, and the arrow that points at its button.
void runLamps(engine::Node* panel, bool isSuper);
void loopAnimation(engine::Node* node, const std::string& file, const char* animation);
void refuseToQuit();

// A win that the player collects with a button; at once when no popup can open.
void showWin(int64_t chips, const std::function<void()>& collect);
// The store's gems for one who has none. The reason is the popup's first line.
void offerGems(const char* reason);

} // namespace SpinWheelParts
