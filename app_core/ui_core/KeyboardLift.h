#pragma once

namespace engine {
class Node;
class TextField;
} // namespace engine

// Keeps a text field above the on-screen keyboard by raising what holds it. Where none takes room nothing moves.
class KeyboardLift {
public:
    // Remembers where the node rests. Null = nothing moves.
    void setNode(engine::Node* node);
    // The field's middle comes to three quarters of the screen. A field that is higher already stays, or comes down.
    void raise(const engine::TextField* field, bool mayComeDown);
    // A moment later: the finger that closed the keyboard may be on a button of that node.
    void lower();

private:
    engine::Node* moved = nullptr;
    float restingY = 0;
};
