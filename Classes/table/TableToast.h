#pragma once

#include "app_core/ui_core/EToastAnimType.h"
#include "app_core/ui_core/EToastStyle.h"
#include "engine/core/Vec2.h"

#include <string>
#include <vector>

namespace engine {
class Node;
}

// Shows a message about what is happening at the table, such as the name of the winning hand. While a popup dims the
// table, the message is hidden, since it would cover the popup and is about to be outdated. Other toasts are drawn
// above popups. Use them for responses to the player's taps, and for what players must know, such as chips that they
// paid.
//
// The arguments are those of ToastLayer::showToastMessage. Returns null if there is nothing to show.
engine::Node* showTableToast(const std::string& text, float duration, float delay, EToastStyle style,
                             bool standalone = false, const std::vector<uint16_t>& cardIds = {},
                             engine::Vec2 position = {}, EToastAnimType animType = EToastAnimType::STAY);

// Returns whether the toast was shown by showTableToast(). Such a toast gets old together with the table.
bool isTableToast(const engine::Node& toast);
