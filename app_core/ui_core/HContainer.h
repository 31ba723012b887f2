#pragma once

#include "engine/nodes/Node.h"

// Lines its children up in a row around its own place.
class HContainer : public engine::Node {
public:
    static engine::RefPtr<HContainer> create() { return engine::makeAndInit<HContainer>(); }

    void alignItemsHorizontallyWithPadding(float gap);
    // With the interface's usual gap.
    void alignItemsHorizontally();
};
