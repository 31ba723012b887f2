#pragma once

namespace engine {

// The code of the back key, which is Escape on the desktop.
inline constexpr int backKey = 6;
// The code of Enter. It's sent after the line break that ends the input of a text field.
inline constexpr int enterKey = 35;

// Passed to each key callback, which can use it to keep the key from the layers below.
class KeyEvent {
public:
    // Prevents the layers below from receiving this key.
    void stop() { stopped = true; }
    bool isStopped() const { return stopped; }

private:
    bool stopped = false;
};

} // namespace engine
