#pragma once

#include "engine/nodes/Component.h"

namespace engine {
class Node;
}

// Marks a purely decorative node, whose actions and updates pause while a popup is open above it. Don't mark anything
// at a table, or nodes that inform the player, such as countdowns and counters.
class Decoration : public engine::Component {
public:
    static void mark(engine::Node* node);
    // Called by the popup manager. Pauses all decorations outside the topmost popup, or resumes all if it is null.
    static void restBelow(const engine::Node* popup);

    void onAdd() override;
    void onRemove() override;
    void onEnter() override;

private:
    void refresh() const;
};
