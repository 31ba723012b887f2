#pragma once

#include "engine/core/RefPtr.h"

#include <cstdint>
#include <functional>
#include <string>

enum class EGameId : int32_t;
namespace engine {
class Node;
}
namespace zvui {
class GenericTwoButtonPopupV2;
}

// Popups that open over a running mini-game. Only their own buttons close them, so the game always gets an answer.
namespace MiniGamePopups {

using PopupPtr = engine::RefPtr<zvui::GenericTwoButtonPopupV2>;

// Shows a popup with one button in the middle. `button` is its text, and `onButton` is called when the player taps it.
// Returns null if the scene file is missing.
PopupPtr show(const std::string& sceneFile, const std::string& button, const std::function<void()>& onButton);
// Asks whether to leave the game.
PopupPtr askToQuit(const std::string& sceneFile, const std::function<void()>& onKeepPlaying,
                   const std::function<void()>& onQuit);

// Moves a full-screen popup's close and information buttons to the corner of wide screens.
void moveButtonsToCorner(engine::Node* popup);

// Returns whether the event is still running. If not, tells the player.
bool isEventOn();
// Returns whether this game's event is still running. Call it for a game that has already taken a key. If the event has
// ended, tells the player and returns the key.
bool canBegin(EGameId game);

// Explains on the result popup that the game pays nothing because the event ended during it.
void tellOfEventsEnd(const PopupPtr& result);

} // namespace MiniGamePopups
