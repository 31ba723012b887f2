#pragma once

#include "app_core/ui_core/AdsInterface.h"
#include "engine/nodes/Layer.h"
#include "engine/widgets/Widget.h"

#include <vector>

// The base of every screen layer and popup: translated and fitted when it joins a parent, with enter animations for
// chosen nodes.
class ZvLayer : public engine::Layer, public AdsInterface {
public:
    enum class AnimationType : int32_t { SLIDE_UP = 0, SLIDE_DOWN = 1, POP = 2 };

    static engine::RefPtr<ZvLayer> create() { return engine::makeAndInit<ZvLayer>(); }

    // The animation plays each time the layer enters the scene.
    void addAnimationToNode(const engine::RefPtr<engine::Node>& node, AnimationType type);
    // These start one at once. A slide down rises from below like a slide up.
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
    // What layers and popups bind their buttons to.
    virtual void click(engine::Widget* sender, engine::ETouchPhase phase);

private:
    struct EnterAnimation {
        engine::RefPtr<engine::Node> node;
        AnimationType type;
    };
    std::vector<EnterAnimation> enterAnimations;
};
