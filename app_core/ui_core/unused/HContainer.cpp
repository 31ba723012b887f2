/*
 * Measures the scaled widths of all children, then places them from left to right around x = 0.
 */
#include "app_core/ui_core/unused/HContainer.h"

#include "app_core/settings/AppConfig.h"

void HContainer::alignItemsHorizontallyWithPadding(float gap) {
    const auto width = [](const engine::Node* node) { return node->size().width * node->scaleX(); };
    // Starts at minus one gap because n children have n - 1 gaps. Widths 10 and 20 with gap 5
    // total 35, which puts the centres at -12.5 and 7.5.
    float total = -gap;
    for (const auto& child : children())
        total += width(child) + gap;
    float x = -total / 2;
    for (const auto& child : children()) {
        child->setPosition(x + width(child) / 2, 0);
        x += width(child) + gap;
    }
}

void HContainer::alignItemsHorizontally() {
    alignItemsHorizontallyWithPadding(AppConfig::Ins().getDefaultPad());
}
