#pragma once

#include "engine/nodes/Node.h"

// Arranges its children in a row that is centred on its own position. The game never uses it.
class HContainer : public engine::Node {
public:
    static engine::RefPtr<HContainer> create() { return engine::makeAndInit<HContainer>(); }

    void alignItemsHorizontallyWithPadding(float gap);
    // Uses the default gap of the user interface.
    void alignItemsHorizontally();
};
