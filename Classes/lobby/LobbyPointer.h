#pragma once

#include "engine/core/Vec2.h"

class LobbyProfile;
class MainMenuScrollView;
namespace engine {
class Node;
}

// The hand that shows new players what to tap next in the lobby, and players without chips where to get free ones.
class LobbyPointer {
public:
    // `strip` has the lobby's game tiles, and may be null.
    LobbyPointer(engine::Node* layer, MainMenuScrollView* strip, const LobbyProfile& player);

    // Moves the hand to what it should point at now, or hides it.
    void checkAndShowFUEAnimation();

private:
    // Moves the hand to what the player should tap next. Returns false if there is nothing to point at.
    bool placePointer();
    // Moves the hand to this point and returns true. `ring` shows a ring around the fingertip.
    bool pointAt(engine::Vec2 point, bool ring);

    engine::Node* lobby;
    MainMenuScrollView* scrollView;
    const LobbyProfile& profile;
    engine::Node* fuePointer = nullptr;
};
