#pragma once

#include "Classes/cards/VadBetActionClass.h"

#include <array>
#include <functional>

class VADGameStateClass;
class VADHandClass;
namespace engine {
class CheckBox;
class Node;
class Widget;
} // namespace engine

// The boxes with which a player chooses an action before their turn.
class ForwardBoxes {
public:
    using ActionType = VadBetActionClass::ActionType;

    // `menu` contains the boxes. A tap calls `choose` with the player's action, or NONE if they cancel their choice.
    ForwardBoxes(engine::Node* menu, std::function<void(ActionType)> choose);

    // Shows the boxes for the actions that the player may take, and which one the server has stored.
    void refresh(const VADGameStateClass& state, const VADHandClass& own);
    void hide();
    // Call it when the player has acted. The boxes then stay hidden until the server should have confirmed the action.
    void pause();

private:
    void onForwardButtonClick(const engine::Widget* sender, int event);

    std::function<void(ActionType)> onChoice;
    // In the order of `choices` in the .cpp file.
    std::array<engine::CheckBox*, 6> boxes{};
    // When the player last acted, in milliseconds since 1970.
    int64_t lastOwnActionTimeMs = 0;
    // What "Call" or "All-In" costs, and since when.
    int64_t price = 0;
    int64_t priceTimeMs = 0;
    // Whether the player had cards at the last refresh, and when they were dealt.
    bool hadCards = false;
    int64_t handTimeMs = 0;
};
