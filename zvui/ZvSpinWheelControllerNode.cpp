#include "zvui/ZvSpinWheelControllerNode.h"

#include "app_core/ui_core/GameSoundManager.h"
#include "app_core/ui_core/ZvUI.h"
#include "engine/actions/Actions.h"
#include "engine/core/Core.h"
#include "engine/files/Files.h"

namespace {

// Spins of at least this duration slow down more gradually.
constexpr float longSpinSeconds = 5;
constexpr int32_t evenWeight = 100;

} // namespace

engine::RefPtr<ZvSpinWheelControllerNode>
ZvSpinWheelControllerNode::create(float spinDuration, int64_t fullTurns, int64_t sliceCount,
                                  const std::vector<int32_t>& weights, const std::string& clickSound,
                                  const std::string& wheelName, const std::string& pointerName) {
    const auto node = engine::makeAndInit<ZvSpinWheelControllerNode>();
    node->spinDuration = spinDuration;
    node->fullTurns = fullTurns;
    node->sliceCount = sliceCount;
    node->weights = weights;
    node->wheelName = wheelName;
    node->pointerName = pointerName;
    node->setWheelClickSoundPath(clickSound);
    node->startUpdates();
    return node;
}

engine::RefPtr<ZvSpinWheelControllerNode> ZvSpinWheelControllerNode::create(int64_t sliceCount) {
    return create(6, 3, sliceCount, {}, "sounds/wheel_click.mp3", "panel_wheel", "pointer_sprite");
}

void ZvSpinWheelControllerNode::setWheelClickSoundPath(const std::string& path) {
    clickSound = engine::files::exists(path) ? path : "";
    if (clickSound.empty())
        engine::log("file Path does not exist ");
}

void ZvSpinWheelControllerNode::setParent(engine::Node* parent) {
    engine::Node::setParent(parent);
    wheel = parent ? ZvUI::findNodeWithName(parent, wheelName) : nullptr;
    pointer = parent ? ZvUI::findNodeWithName(parent, pointerName) : nullptr;
}

int64_t ZvSpinWheelControllerNode::getCurrentSliceIndex() const {
    if (!wheel || sliceCount < 1)
        return -1;
    const auto degrees = static_cast<float>(static_cast<int64_t>(wheel->rotation()) % 360);
    return static_cast<int64_t>(degrees / (360.0f / static_cast<float>(sliceCount))) % sliceCount;
}

int64_t ZvSpinWheelControllerNode::getRandomDistribution() const {
    const bool fits = static_cast<int64_t>(weights.size()) == sliceCount;
    const auto weight = [&](int64_t slice) {
        return fits ? static_cast<uint64_t>(std::max(weights[static_cast<size_t>(slice)], 0)) : evenWeight;
    };
    uint64_t sum = 0;
    for (int64_t i = 0; i < sliceCount; ++i)
        sum += weight(i);
    const uint64_t chance = engine::deviceRandom();
    if (sum == 0)
        return static_cast<int64_t>((chance * static_cast<uint64_t>(std::max<int64_t>(sliceCount, 0))) >> 32);
    uint64_t drawn = (chance * sum) >> 32;
    int64_t slice = 0;
    for (; drawn >= weight(slice); ++slice)
        drawn -= weight(slice);
    return slice;
}

void ZvSpinWheelControllerNode::startRotation() {
    if (!wheel || spinning || sliceCount < 1)
        return;
    drawnSlice = getRandomDistribution();
    const int64_t middle = (360 + 720 * drawnSlice) / (2 * sliceCount);
    const auto spin = engine::rotateBy(spinDuration, static_cast<float>(middle + 360 * fullTurns));
    wheel->setRotation(0);
    wheel->run(engine::sequence(spinDuration >= longSpinSeconds ? engine::expOut(spin) : engine::quadOut(spin),
                                engine::call(lifeline.guard([this] {
                                    spinning = false;
                                    sendEvent(EEventType::SPIN_COMPLETE);
                                }))));
    spinning = true;
    sendEvent(EEventType::SPIN_STARTED);
}

void ZvSpinWheelControllerNode::sendEvent(EEventType type) {
    if (const auto callback = eventCallback)
        callback(this, type, getCurrentSliceIndex());
}

// Moves the pointer: each peg of the wheel pushes it back while passing. Then the pointer snaps into place with a
// click.
void ZvSpinWheelControllerNode::update(float) {
    if (!spinning || !wheel || !pointer)
        return;
    const float before = pointer->rotation();
    const int64_t step = std::max<int64_t>(365 / sliceCount, 1);
    const int64_t peg = static_cast<int64_t>(wheel->rotation()) % step - 2;
    pointer->setRotation(std::abs(peg) <= 4 ? static_cast<float>(-3 * (peg + 3)) : 0.0f);
    if (before != 0 && pointer->rotation() == 0 && !clickSound.empty())
        GameSoundManager::getInstance().playEffect(clickSound, false);
}
