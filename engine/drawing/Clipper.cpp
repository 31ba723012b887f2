#include "engine/drawing/Clipper.h"

#include "engine/drawing/Renderer.h"
#include "engine/nodes/Transform.h"

namespace engine {

RefPtr<Clipper> Clipper::create(const RefPtr<Node>& stencil) {
    auto clipper = makeAndInit<Clipper>();
    clipper->setStencil(stencil);
    return clipper;
}

void Clipper::setStencil(const RefPtr<Node>& stencil) {
    if (mask == stencil)
        return;
    // Tell the stencils that they leave or enter the running scene. If a stencil has a parent, the parent does this.
    if (mask && !mask->parent() && mask->isRunning())
        mask->onExit();
    mask = stencil;
    if (mask && !mask->parent() && isRunning())
        mask->onEnter();
}

void Clipper::setAlphaThreshold(float value) {
    threshold = value;
}

void Clipper::setInverted(bool inverted) {
    outside = inverted;
}

void Clipper::onEnter() {
    Node::onEnter();
    if (mask && !mask->parent() && !mask->isRunning())
        mask->onEnter();
}

void Clipper::onExit() {
    if (mask && !mask->parent() && mask->isRunning())
        mask->onExit();
    Node::onExit();
}

void Clipper::visit() {
    if (!visible())
        return;
    if (!mask) {
        // Without a stencil, an inverted clipper shows all of its children, a normal one none.
        if (outside)
            Node::visit();
        return;
    }

    Renderer& renderer = Renderer::instance();
    const Transform transformAbove = renderer.transform;
    const Color tintAbove = renderer.tint;
    renderer.beginStencil(threshold, outside);
    renderer.transform = mask->parent() ? mask->parent()->worldTransform() : transformAbove * toParentTransform();
    renderer.tint = Color::white;
    mask->visit();
    renderer.transform = transformAbove;
    renderer.tint = tintAbove;
    renderer.beginStencilContent();
    Node::visit();
    renderer.endStencil();
}

} // namespace engine
