#pragma once

#include "app_core/ui_core/Lifeline.h"
#include "engine/nodes/Node.h"

namespace engine {
class LoadingBar;
}

// Animates a loading bar towards milestones, which needn't be evenly spaced. Set their values and percentages, the
// target and the callbacks, add the controller to the bar, then start the animation.
class ZvMilestoneProgressBarController : public engine::Node {
public:
    static const std::string CONTROLLER_NODE_NAME;

    static engine::RefPtr<ZvMilestoneProgressBarController> create();

    // Animates from startValue to targetValue. -1 starts from the current position of the bar.
    void startProgressAnimation(int64_t startValue = -1);
    static float getProgressBarMappingPercentage(const std::vector<int64_t>& values,
                                                 const std::vector<float>& percentages, int64_t value);
    float getProgressBarPercentage() const;
    // Returns the index of the first milestone above `from` and up to `to`, or -1.
    int getIndexOfMilestoneHit(float from, float to) const;
    void initUIElements();

    bool init() override;
    void setParent(engine::Node* parent) override;
    void update(float dt) override;

    int64_t targetValue = 0;
    float animationDuration = 2;
    std::vector<float> milestonePercentages{8, 28, 50, 72, 100};
    std::vector<int64_t> milestoneValues{1, 5, 10, 15, 20};
    std::function<void(ZvMilestoneProgressBarController*)> progressAnimationEndCallback;
    // Called for at most one milestone per frame.
    std::function<void(ZvMilestoneProgressBarController*, int64_t index)> milestoneHitCallback;

private:
    engine::LoadingBar* bar = nullptr;
    // The bar's child "progress_vfx", which follows the end of the bar.
    engine::Node* effect = nullptr;
    float lastPercent = 0;
    Lifeline lifeline;
};
