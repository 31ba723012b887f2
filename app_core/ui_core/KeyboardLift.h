#pragma once

namespace engine {
class Node;
class TextField;
} // namespace engine

// Moves a node up so that the text field in it stays visible above the on-screen keyboard. Nothing moves if the
// keyboard takes no room on the screen.
class KeyboardLift {
public:
    // Sets the node to move and remembers its current position. Null turns the movement off.
    void setNode(engine::Node* node);
    // Moves the field's centre up to three quarters of the screen height. A field that is already higher only moves if
    // mayComeDown is set.
    void raise(const engine::TextField* field, bool mayComeDown);
    // Moves the node back after a short delay, because the tap that closed the keyboard may be on one of the node's
    // buttons.
    void lower();

private:
    engine::Node* moved = nullptr;
    float restingY = 0;
};
