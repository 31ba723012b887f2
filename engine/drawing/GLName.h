#pragma once

#include <cstdint>

namespace engine {

// OpenGL's name of a texture, buffer or program. It becomes 0 if the system takes the graphics context, since all such
// objects are lost with it. Main thread only.
class GLName {
public:
    GLName& operator=(uint32_t created) {
        name = created;
        context = contexts;
        return *this;
    }
    operator uint32_t() const { return context == contexts ? name : 0; }

    static void loseAll() { ++contexts; }

private:
    static inline int contexts = 0;

    uint32_t name = 0;
    int context = 0;
};

} // namespace engine
