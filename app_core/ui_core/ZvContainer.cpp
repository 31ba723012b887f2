#include "app_core/ui_core/ZvContainer.h"

engine::RefPtr<ZvContainer> ZvContainer::create() {
    const auto container = engine::makeAndInit<ZvContainer>();
    container->setAnchor({0.5f, 0.5f});
    container->setCascadeOpacity(true);
    return container;
}

void ZvContainer::alignItemsVerticallyWithPadding(float padding) {
    float width = 0;
    float height = -padding;
    for (const auto& child : children()) {
        if (child->visible())
            height += padding + child->size().height * child->scaleY();
        width = std::max(width, child->size().width);
    }
    setSize({width, height});

    float y = height - padding / 2;
    for (const auto& child : children()) {
        const float childHeight = child->size().height * child->scaleY();
        child->setPosition(width / 2, y - childHeight / 2);
        if (child->visible())
            y -= padding + childHeight;
    }
}

// Unlike a column, a row has padding at both ends. The screens rely on this difference.
void ZvContainer::alignItemsHorizontallyWithPadding(float padding) {
    float width = padding;
    float height = 0;
    for (const auto& child : children()) {
        if (child->visible())
            width += padding + child->size().width * child->scaleX();
        height = std::max(height, child->size().height);
    }
    setSize({width, height});

    float x = padding / 2;
    for (const auto& child : children()) {
        const float childWidth = child->size().width * child->scaleX();
        child->setPosition(x + childWidth / 2, height / 2);
        if (child->visible())
            x += padding + childWidth;
    }
}
