#pragma once

#include "app_core/ui_core/AdsInterface.h"
#include "engine/nodes/Layer.h"
#include "engine/widgets/Widget.h"

#include <vector>

// The base of every screen layer and popup. Its texts are translated and fitted when it is added to a parent, and
// chosen nodes can have an enter animation.
class ZvLayer : public engine::Layer, public AdsInterface {
public:
    enum class AnimationType : int32_t { SLIDE_UP = 0, SLIDE_DOWN = 1, POP = 2 };

    static engine::RefPtr<ZvLayer> create() { return engine::makeAndInit<ZvLayer>(); }

    // Plays the animation each time the layer enters the scene.
    void addAnimationToNode(const engine::RefPtr<engine::Node>& node, AnimationType type);
    // These start the animation immediately. Both slide animations move the node up from below the screen.
    void addSlideUpAnimation(engine::Node* node);
    void addSlideDownAnimation(engine::Node* node);
    void addPopAnimation(engine::Node* node);
    void doEnterAnimation();

    using engine::Layer::addChild;
    bool init() override;
    void setParent(engine::Node* parent) override;
    void onEnter() override;
    bool onTouchBegan(engine::Touch* touch, engine::TouchEvent* event) override;

    bool canAdsBeShown() override { return true; }
    // The touch handler for the buttons of layers and popups.
    virtual void click(engine::Widget* sender, engine::ETouchPhase phase);

private:
    struct EnterAnimation {
        engine::RefPtr<engine::Node> node;
        AnimationType type;
    };
    std::vector<EnterAnimation> enterAnimations;
};
