/*
 * Tells the scheduler which decorated nodes rest, based on the popup last passed to restBelow().
 * Each decoration joins a shared list when it is added to a node and leaves it when removed, so
 * restBelow() can reach them all.
 */
#include "app_core/ui_core/Decoration.h"

#include "engine/actions/Scheduler.h"
#include "engine/nodes/Node.h"

namespace {

constexpr const char* markName = "decoration";

const engine::Node* top = nullptr;

// All existing decorations. This list is never destroyed, because nodes may still be removed while the process exits.
std::vector<Decoration*>& all() {
    static auto& one = *new std::vector<Decoration*>;
    return one;
}

bool isPartOf(const engine::Node* node, const engine::Node* whole) {
    while (node && node != whole)
        node = node->parent();
    // The walk up ends at null if `whole` isn't found. A node counts as part of itself.
    return node != nullptr;
}

} // namespace

void Decoration::mark(engine::Node* node) {
    if (!node || node->component(markName))
        return;
    const auto decoration = engine::make<Decoration>();
    decoration->setName(markName);
    node->addComponent(decoration);
}

void Decoration::restBelow(const engine::Node* popup) {
    top = popup;
    for (const Decoration* decoration : all())
        decoration->refresh();
}

void Decoration::refresh() const {
    engine::Scheduler::setResting(owner(), top && !isPartOf(owner(), top));
}

void Decoration::onAdd() {
    engine::Scheduler::setDecorative(owner());
    all().push_back(this);
}

void Decoration::onRemove() {
    std::erase(all(), this);
}

void Decoration::onEnter() {
    // A node that enters while a popup is open may have missed restBelow().
    refresh();
}
