#pragma once

#include "engine/core/RefPtr.h"

#include <string>

namespace engine {
class Node;
}

class ZvMenuItem;

// Parts for popups that have no scene file.
namespace CodeBuiltPopup {

inline constexpr const char* backgroundImage = "csd_resources/ui/popup/background_small.png";
inline constexpr const char* buttonImage = "csd_resources/ui/popup/button.png";
// The y position of a button's middle, as a multiple of the button's height. This puts the button inside the
// background's border.
inline constexpr float buttonHeight = 0.94f;

// Adds a dark panel to the middle of the background, with a text that is wrapped and shrunk to fit.
void addTextPanel(engine::Node* background, const std::string& text);
engine::RefPtr<ZvMenuItem> createButton(const std::string& title, const std::string& image);

} // namespace CodeBuiltPopup
