#pragma once

namespace engine {

// The number of the back key, which is Escape on the desktop.
inline constexpr int backKey = 6;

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
