/*
 * Replaces a text inside the parent node after a delay. The static functions get a controller,
 * store the callback and the animation names in it and start setTextAfterDelay(). From there the
 * steps are chained through playThen(): the out animation, the new text, the in animation and
 * finally the callback.
 */
#include "app_core/ui_core/ZvTextControllerNode.h"

#include "app_core/ui_core/ZvUI.h"
#include "engine/actions/Actions.h"

engine::RefPtr<ZvTextControllerNode> ZvTextControllerNode::create(EndFn onEnd) {
    const auto controller = engine::makeAndInit<ZvTextControllerNode>();
    controller->ended = std::move(onEnd);
    return controller;
}

void ZvTextControllerNode::changeTextWithDelay(engine::Node* node, const std::string& textName, const std::string& text,
                                               float delay, EndFn onEnd) {
    changeTextWithDelay(node, textName, text, delay, "", "", "", std::move(onEnd));
}

void ZvTextControllerNode::changeTextWithDelay(engine::Node* node, const std::string& textName, const std::string& text,
                                               float delay, const std::string& csbPath, const std::string& outAnimation,
                                               const std::string& inAnimation, EndFn onEnd) {
    ZvTextControllerNode* controller = findOrCreateController(node, textName);
    if (!controller)
        return;
    controller->ended = std::move(onEnd);
    controller->csbPath = csbPath;
    controller->outAnimation = outAnimation;
    controller->inAnimation = inAnimation;
    controller->setTextAfterDelay(text, delay);
}

void ZvTextControllerNode::changeTextWithDelayWithBounce(engine::Node* node, const std::string& textName,
                                                         const std::string& text, float delay, EndFn onEnd) {
    changeTextWithDelay(node, textName, text, delay, std::move(onEnd));
}

ZvTextControllerNode* ZvTextControllerNode::findOrCreateController(engine::Node* node, const std::string& textName) {
    if (!node)
        return nullptr;
    // The cast gives null if the child with this name is some other node, and
    // changeTextWithDelay() then does nothing.
    if (engine::Node* known = node->child("text_controller"))
        return dynamic_cast<ZvTextControllerNode*>(known);
    const auto controller = create(nullptr);
    controller->textName = textName;
    // The parent keeps the controller alive after the local reference is gone, so the plain
    // pointer can be returned.
    node->addChild(controller);
    return controller;
}

void ZvTextControllerNode::setTextAfterDelay(const std::string& text, float delay) {
    // Cancel the previous sequence, so that two calls in a row don't both run their steps after
    // their delays.
    stop(running);
    pendingText = text;
    running = engine::sequence(engine::delay(delay), engine::call([this] {
                                   // Each step starts the next one from its end function. Without
                                   // animation names, the text change and the callback both happen
                                   // in the same call, as soon as the delay is over.
                                   playThen(outAnimation, [this] {
                                       showText();
                                       playThen(inAnimation, [this] {
                                           // The copy keeps the function alive if it replaces
                                           // `ended` while it runs.
                                           if (const EndFn callback = ended)
                                               callback(this);
                                       });
                                   });
                               }));
    run(running);
}

// Plays the animation and then calls next(). If the file has no such animation, calls next() immediately.
void ZvTextControllerNode::playThen(const std::string& animation, std::function<void()> next) {
    // The empty name is tested first, so no animation is looked up for a plain text change.
    if (animation.empty() || !ZvUI::runRepeatOrNonRepeatAnim(this, csbPath, true, false, animation, "", next))
        next();
}

void ZvTextControllerNode::showText() {
    // The text is looked up by name only now, so it may be created or replaced during the delay.
    ZvUI::setuiTextRecursive(parent(), textName, pendingText, false, true);
}
