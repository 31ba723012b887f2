#pragma once

#include "engine/core/RefPtr.h"

#include <functional>
#include <string>

namespace zvui {
class GenericTwoButtonPopupV2;
}

// The popups that open over a running game. Only their own buttons close them, so that a game never waits for an answer
// that can't come.
namespace MiniGamePopups {

using PopupPtr = engine::RefPtr<zvui::GenericTwoButtonPopupV2>;

// With one button in the middle. Null when the scene file is missing.
PopupPtr show(const std::string& sceneFile, const std::string& button, const std::function<void()>& onButton);
// Asks whether to leave the game.
PopupPtr askToQuit(const std::string& sceneFile, const std::function<void()>& onKeepPlaying,
                   const std::function<void()>& onQuit);

// Whether the event still runs. Says so when it doesn't.
bool isEventOn();
// The same for a game that has taken its key: the player gets it back.
bool canBegin();

// On a result: the event ended while he played, which is why the game brings nothing.
void tellOfEventsEnd(const PopupPtr& result);

} // namespace MiniGamePopups
