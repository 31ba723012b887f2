/*
 * Searches a node tree for a highlighted widget and, while a list contains one, postpones its
 * rebuild with a tagged action on the owner.
 */
#include "app_core/ui_core/HeldTiles.h"

#include "engine/actions/Actions.h"
#include "engine/widgets/ScrollView.h"

namespace {

constexpr int waitTag = 730;
constexpr float lookSeconds = 0.05f;

} // namespace

bool isHeld(const engine::Node* node) {
    const auto* widget = dynamic_cast<const engine::Widget*>(node);
    return (widget && widget->highlighted()) ||
           std::ranges::any_of(node->children(), [](const auto& child) { return isHeld(child); });
}

bool mustWaitForFinger(engine::Node* owner, const engine::ScrollView* list, std::function<void()> rebuild) {
    // Drops an earlier wait, so at most one rebuild is pending. If this call returns false, the
    // caller rebuilds the list itself.
    owner->stopByTag(waitTag);
    if (!list || std::ranges::none_of(list->children(), [](const auto& child) { return isHeld(child); }))
        return false;
    const auto wait = engine::sequence(engine::delay(lookSeconds), engine::call(std::move(rebuild)));
    wait->setTag(waitTag);
    owner->run(wait);
    return true;
}
