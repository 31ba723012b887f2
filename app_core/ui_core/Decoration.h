#pragma once

#include "engine/nodes/Component.h"

namespace engine {
class Node;
}

// Marks a node that only decorates: its actions and updates rest while a popup lies over it. Countdowns, counters and
// all else that tells something are none, and neither is anything at a table.
class Decoration : public engine::Component {
public:
    static void mark(engine::Node* node);
    // For the popup manager: what is no part of the topmost popup rests. Null when none is open.
    static void restBelow(const engine::Node* popup);

    void onAdd() override;
    void onRemove() override;
    void onEnter() override;

private:
    void refresh() const;
};
