/*
 * Gives screen layers their enter animations, text fitting and button touch effect. Nodes are
 * registered with addAnimationToNode, and onEnter replays the stored list through
 * doEnterAnimation, which picks one of the three animation starters for each node. The starters
 * can also be called directly and don't need a registration.
 */
#include "app_core/ui_core/ZvLayer.h"

#include "app_core/settings/AppConfig.h"
#include "app_core/ui_core/ZvAnimationUtils.h"
#include "app_core/ui_core/ZvUI.h"
#include "engine/actions/Actions.h"

namespace {

// Also true if both are the same node. A null node, or one whose chain of parents ends without
// meeting the ancestor, gives false.
bool isBelow(const engine::Node* node, const engine::Node* ancestor) {
    while (node && node != ancestor)
        node = node->parent();
    return node != nullptr;
}

} // namespace

void ZvLayer::addAnimationToNode(const engine::RefPtr<engine::Node>& node, AnimationType type) {
    if (!node)
        return;
    // A node has at most one entry, so registering it again replaces its type instead of starting
    // two animations on it.
    const auto known = std::find_if(enterAnimations.begin(), enterAnimations.end(),
                                    [&node](const EnterAnimation& animation) { return animation.node == node; });
    if (known == enterAnimations.end())
        enterAnimations.push_back({node, type});
    else
        known->type = type;
}

void ZvLayer::addSlideUpAnimation(engine::Node* node) {
    if (!node)
        return;
    const float height = AppConfig::Ins().screenSize.height;
    // The position at the time of the call becomes the final one, so place the node first. With a
    // height of 1000 and a rest at y = 750, it starts at -250, waits 0.125 s, rises to 775 and
    // settles at 750; a node at y = 250 waits 0.375 s.
    const engine::Vec2 rest = node->position();
    node->setPosition(rest.x, rest.y - height);
    // Nodes higher on the screen start earlier, and all of them overshoot a little.
    node->run(engine::sequence(engine::delay((height - rest.y) * 0.5f / height),
                               engine::moveTo(0.3f, {rest.x, rest.y + height / 40}), engine::moveTo(0.1f, rest)));
}

void ZvLayer::addSlideDownAnimation(engine::Node* node) {
    addSlideUpAnimation(node);
}

void ZvLayer::addPopAnimation(engine::Node* node) {
    if (!node)
        return;
    node->setOpacity(0);
    node->setScale(0.8f);
    node->run(engine::sequence(engine::together(engine::scaleTo(0.7f, 1.1f), engine::fadeIn(0.7f)),
                               engine::scaleTo(0.3f, 1)));
}

void ZvLayer::doEnterAnimation() {
    for (const EnterAnimation& animation : enterAnimations) {
        // The list holds references, so a node stays in it after it leaves the layer. Such a node
        // is skipped here.
        if (!isBelow(animation.node, this))
            continue;
        switch (animation.type) {
        case AnimationType::SLIDE_UP:
            addSlideUpAnimation(animation.node);
            break;
        case AnimationType::SLIDE_DOWN:
            addSlideDownAnimation(animation.node);
            break;
        case AnimationType::POP:
            addPopAnimation(animation.node);
            break;
        }
    }
}

bool ZvLayer::init() {
    return engine::Layer::init();
}

void ZvLayer::setParent(engine::Node* parent) {
    // A null parent means that there is nothing to fit the texts for.
    if (parent)
        ZvUI::translateAndFit(this);
    engine::Layer::setParent(parent);
}

void ZvLayer::onEnter() {
    engine::Layer::onEnter();
    doEnterAnimation();
}

bool ZvLayer::onTouchBegan(engine::Touch*, engine::TouchEvent*) {
    return true;
}

void ZvLayer::click(engine::Widget* sender, engine::ETouchPhase) {
    if (sender)
        ZvAnimationUtils::addTouchAnimation(this, sender->touchEndPosition());
}
