#pragma once

#include "engine/nodes/Node.h"

// Lines its children up in a column or a row and takes their size. Hidden children take no room, but count for the
// other side.
class ZvContainer : public engine::Node {
public:
    static engine::RefPtr<ZvContainer> create();

    void alignItemsVerticallyWithPadding(float padding);
    void alignItemsHorizontallyWithPadding(float padding);
};
