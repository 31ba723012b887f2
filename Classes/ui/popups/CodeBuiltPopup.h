#pragma once

#include "engine/core/RefPtr.h"

#include <string>

namespace engine {
class Node;
}

class ZvMenuItem;

// What the popups without a scene file are put together from.
namespace CodeBuiltPopup {

inline constexpr const char* backgroundImage = "csd_resources/ui/popup/background_small.png";
inline constexpr const char* buttonImage = "csd_resources/ui/popup/button.png";
// The height of a button's middle, as a share of its own: inside the rim of the background.
inline constexpr float buttonHeight = 0.94f;

// A dark panel in the middle of the background, with a text that wraps and shrinks to it.
void addTextPanel(engine::Node* background, const std::string& text);
engine::RefPtr<ZvMenuItem> createButton(const std::string& title, const std::string& image);

} // namespace CodeBuiltPopup
