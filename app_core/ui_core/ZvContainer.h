#pragma once

#include "engine/nodes/Node.h"

// Arranges its children in a column or a row and resizes itself to fit them. A hidden child leaves no gap, but still
// counts for the width of the column or the height of the row.
class ZvContainer : public engine::Node {
public:
    static engine::RefPtr<ZvContainer> create();

    void alignItemsVerticallyWithPadding(float padding);
    void alignItemsHorizontallyWithPadding(float padding);
};
