#pragma once

#include "engine/core/RefPtr.h"
#include "engine/core/Vec2.h"

namespace engine {

// A finger, from touching the screen until it's lifted. The mouse counts as a finger. Positions are in scene
// coordinates.
class Touch : public Ref {
public:
    int id() const { return finger; }
    Vec2 location() const { return now; }
    Vec2 previousLocation() const { return before; }
    Vec2 startLocation() const { return start; }

    // Called by the dispatcher.
    Touch(int id, Vec2 where) : finger(id), now(where), before(where), start(where) {}
    void moveTo(Vec2 where) {
        before = now;
        now = where;
    }

private:
    int finger;
    Vec2 now;
    Vec2 before;
    Vec2 start;
};

} // namespace engine
