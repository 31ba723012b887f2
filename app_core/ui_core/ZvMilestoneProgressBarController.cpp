/*
 * Maps milestone values to positions on a loading bar, animates the bar to the target and reports
 * milestones as the bar passes them. setParent binds the controller to its bar and resets it to 0,
 * startProgressAnimation runs the actions on the bar, and update compares the bar with the
 * previous frame to detect hits. Without a loading bar as parent, these steps do nothing.
 */
#include "app_core/ui_core/ZvMilestoneProgressBarController.h"

#include "engine/actions/Actions.h"
#include "engine/core/Core.h"
#include "engine/widgets/LoadingBar.h"

namespace {

constexpr float tolerance = 1.1920929e-07f;

} // namespace

const std::string ZvMilestoneProgressBarController::CONTROLLER_NODE_NAME = "milestone_progressbar_controller";

engine::RefPtr<ZvMilestoneProgressBarController> ZvMilestoneProgressBarController::create() {
    return engine::makeAndInit<ZvMilestoneProgressBarController>();
}

bool ZvMilestoneProgressBarController::init() {
    if (!engine::Node::init())
        return false;
    setName(CONTROLLER_NODE_NAME);
    startUpdates();
    return true;
}

void ZvMilestoneProgressBarController::setParent(engine::Node* parent) {
    engine::Node::setParent(parent);
    // Null for a missing parent or one of another type. The other methods test this pointer before
    // they use the bar.
    bar = dynamic_cast<engine::LoadingBar*>(parent);
    effect = bar ? bar->child("progress_vfx") : nullptr;
    if (parent && !bar)
        engine::log("ZvMilestoneProgressBarController: parent must always be a loading bar");
    initUIElements();
    lastPercent = 0;
}

void ZvMilestoneProgressBarController::initUIElements() {
    if (bar)
        bar->setPercent(0);
}

void ZvMilestoneProgressBarController::startProgressAnimation(int64_t startValue) {
    if (!bar)
        return;
    const float start = startValue == -1
                            ? bar->percent()
                            : getProgressBarMappingPercentage(milestoneValues, milestonePercentages, startValue);
    bar->setPercent(start);
    // Moving the bar to its start must not count as progress, or update would report a milestone
    // that lies below the start.
    lastPercent = bar->percent();
    // Ends an earlier run, including its pending end callback, so two animations never compete for
    // the bar.
    bar->stopAll();
    // The actions belong to the bar and not to this node, so the lambda that uses this goes
    // through the lifeline.
    bar->run(engine::sequence(
        engine::progressTo(animationDuration,
                           getProgressBarMappingPercentage(milestoneValues, milestonePercentages, targetValue)),
        engine::call(lifeline.guard([this] {
            if (const auto callback = progressAnimationEndCallback)
                callback(this);
        }))));
}

// Interpolates linearly between neighbouring milestones; values must be ascending. With the
// default lists, 7 lies between 5 and 10, which gives 28 + 2 / 5 * (50 - 28) = 36.8. Values above
// the last milestone give the last percentage, and if the lists differ in length, the extra
// entries are ignored.
float ZvMilestoneProgressBarController::getProgressBarMappingPercentage(const std::vector<int64_t>& values,
                                                                        const std::vector<float>& percentages,
                                                                        int64_t value) {
    const size_t count = std::min(values.size(), percentages.size());
    if (count == 0)
        return 0;
    const auto end = values.begin() + static_cast<std::ptrdiff_t>(count);
    const auto next = std::find_if(values.begin(), end, [value](int64_t milestone) { return milestone >= value; });
    if (next == end)
        return percentages[count - 1];
    const auto i = static_cast<size_t>(next - values.begin());
    // Below the first milestone, the bar grows from 0 in proportion. A first milestone of 0 or
    // less can't be divided by, so it gives its own percentage.
    if (i == 0)
        return *next <= 0 ? percentages[0] : percentages[0] * static_cast<float>(value) / static_cast<float>(*next);
    // This milestone is below value and the next one isn't, so the divisor below is never 0, even
    // with duplicate milestones.
    const int64_t before = values[i - 1];
    return percentages[i - 1] + static_cast<float>(value - before) / static_cast<float>(*next - before) *
                                    (percentages[i] - percentages[i - 1]);
}

float ZvMilestoneProgressBarController::getProgressBarPercentage() const {
    return bar ? bar->percent() : 0;
}

// The lower end is excluded, so a milestone is not hit again when the bar starts on it: with the
// defaults, 20 to 28 gives index 1, but 28 to 30 gives -1.
int ZvMilestoneProgressBarController::getIndexOfMilestoneHit(float from, float to) const {
    const auto hit = std::find_if(milestonePercentages.begin(), milestonePercentages.end(),
                                  [from, to](float milestone) { return milestone > from && milestone <= to; });
    return hit == milestonePercentages.end() ? -1 : static_cast<int>(hit - milestonePercentages.begin());
}

void ZvMilestoneProgressBarController::update(float) {
    if (!bar)
        return;
    const float percent = bar->percent();
    if (effect)
        effect->setPositionX(percent * bar->size().width / 100);
    // Stored even if the bar went back, so that the next rise is measured from the lower position.
    const float before = std::exchange(lastPercent, percent);
    if (percent - before <= tolerance)
        return;
    const int hit = getIndexOfMilestoneHit(before, percent);
    if (const auto callback = milestoneHitCallback; callback && hit >= 0)
        callback(this, hit);
}
