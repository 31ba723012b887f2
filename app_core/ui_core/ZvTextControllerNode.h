#pragma once

#include "engine/actions/Action.h"
#include "engine/nodes/Node.h"

// Changes a text after a delay, optionally with an animation before and after the change. Added as a child of the node
// that contains the text.
class ZvTextControllerNode : public engine::Node {
public:
    using EndFn = std::function<void(ZvTextControllerNode*)>;

    static engine::RefPtr<ZvTextControllerNode> create(EndFn onEnd);

    static void changeTextWithDelay(engine::Node* node, const std::string& textName, const std::string& text,
                                    float delay, EndFn onEnd = nullptr);
    static void changeTextWithDelay(engine::Node* node, const std::string& textName, const std::string& text,
                                    float delay, const std::string& csbPath, const std::string& outAnimation,
                                    const std::string& inAnimation, EndFn onEnd = nullptr);
    // Despite the name, there is no bounce. Does the same as changeTextWithDelay() without animations.
    static void changeTextWithDelayWithBounce(engine::Node* node, const std::string& textName, const std::string& text,
                                              float delay, EndFn onEnd = nullptr);
    // Returns the node's child "text_controller", or adds a new unnamed controller, so that several texts of one node
    // can change independently.
    static ZvTextControllerNode* findOrCreateController(engine::Node* node, const std::string& textName);

    void setTextAfterDelay(const std::string& text, float delay);

private:
    void playThen(const std::string& animation, std::function<void()> next);
    void showText();

    EndFn ended;
    engine::RefPtr<engine::Action> running;
    std::string textName;
    std::string pendingText;
    std::string outAnimation;
    std::string inAnimation;
    std::string csbPath;
};
