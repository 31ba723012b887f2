#pragma once

#include "engine/nodes/Node.h"

// Arranges its children in a column or a row and resizes itself to fit them. Hidden children take no space along the
// line, but still count for its thickness.
class ZvContainer : public engine::Node {
public:
    static engine::RefPtr<ZvContainer> create();

    void alignItemsVerticallyWithPadding(float padding);
    void alignItemsHorizontallyWithPadding(float padding);
};
