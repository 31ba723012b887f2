#pragma once

#include "engine/actions/Action.h"
#include "engine/nodes/Node.h"

// Changes a text after a while, between two animations where they are given. A child of the node that holds the text.
class ZvTextControllerNode : public engine::Node {
public:
    using EndFn = std::function<void(ZvTextControllerNode*)>;

    static engine::RefPtr<ZvTextControllerNode> create(EndFn onEnd);

    static void changeTextWithDelay(engine::Node* node, const std::string& textName, const std::string& text,
                                    float delay, EndFn onEnd = nullptr);
    static void changeTextWithDelay(engine::Node* node, const std::string& textName, const std::string& text,
                                    float delay, const std::string& csbPath, const std::string& outAnimation,
                                    const std::string& inAnimation, EndFn onEnd = nullptr);
    // The same as the first form.
    static void changeTextWithDelayWithBounce(engine::Node* node, const std::string& textName, const std::string& text,
                                              float delay, EndFn onEnd = nullptr);
    // The node's child "text_controller", or a new unnamed one: two texts on one node don't get in each other's way.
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
