#pragma once

namespace engine {

// The number of the back key, which is Escape on the desktop.
inline constexpr int backKey = 6;
// Comes after the line break that ends the typing in a text field.
inline constexpr int enterKey = 35;

// Goes along with each key call.
class KeyEvent {
public:
    // No layer below hears of this key.
    void stop() { stopped = true; }
    bool isStopped() const { return stopped; }

private:
    bool stopped = false;
};

} // namespace engine
