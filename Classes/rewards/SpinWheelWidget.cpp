/*
 * Builds a wheel whose texts are children of the wheel picture and so turn with it, while the
 * pointer stays beside it. A rotation draws its slice at once, reports the start, and reports the
 * stop when the wheel's action ends. On each update the pointer's tilt is derived from the wheel's
 * current angle.
 */
#include "Classes/rewards/SpinWheelWidget.h"

#include "Classes/rewards/SpinWheelRules.h"
#include "Classes/rewards/SpinWheelTurn.h"
#include "app_core/text/Utils.h"
#include "app_core/ui_core/GameSoundManager.h"
#include "app_core/ui_core/ZvUI.h"
#include "engine/actions/Actions.h"
#include "engine/drawing/Sprite.h"
#include "engine/widgets/Text.h"

#include <numbers>

using SpinWheelRules::slices;

namespace {

constexpr float sliceDegrees = 360.0f / slices;
// The texts' distance from the middle, as a fraction of the picture's size.
constexpr float labelRadius = 0.25f;
constexpr engine::Vec2 pointerAnchor{0.82f, 0.5f};

// Slice 3 gives text 7. Slice 0 is a case of its own, because 10 - 0 would be past the last text.
int textOn(int slice) {
    return slice == 0 ? 0 : slices - slice;
}

} // namespace

engine::RefPtr<SpinWheelWidget> SpinWheelWidget::create(const std::string& background, const std::string& wheelImage,
                                                        const std::string& pointerImage) {
    const auto widget = engine::make<SpinWheelWidget>();
    if (!widget->init())
        return nullptr;
    widget->setImage(background);
    widget->setPressAction(true);
    widget->setPressZoom(ZvUI::buttonZoom);
    const auto add = [&](const std::string& image, engine::Vec2 place) {
        const auto sprite = engine::Sprite::create(image);
        if (sprite) {
            sprite->setNormalizedPosition(place);
            widget->addChild(sprite);
        }
        // The members are plain pointers, so they rely on the widget's children to keep the
        // sprites alive. A null here makes create() fail.
        return sprite.get();
    };
    widget->wheel = add(wheelImage, {0.5f, 0.5f});
    widget->pointer = add(pointerImage, {1.1f, 0.5f});
    if (!widget->wheel || !widget->pointer)
        return nullptr;
    widget->pointer->setAnchor(pointerAnchor);
    widget->addRewardLabels();
    // Comes last, since update() uses both the wheel and the pointer without checking them.
    widget->startUpdates();
    return widget;
}

void SpinWheelWidget::addRewardLabels() {
    // Makes a repeated call replace the texts instead of stacking a second set on them.
    removeRewardLabels();
    for (int i = 0; i < slices; ++i) {
        // Text 0 sits at 18 degrees and text 7 at 18 - 252 = -234. When slice 3 has turned the
        // wheel clockwise by 126 degrees past its full turns, text 7 is at -360, which is at the
        // pointer.
        const float degrees = sliceDegrees / 2 - static_cast<float>(i) * sliceDegrees;
        const float radians = degrees * std::numbers::pi_v<float> / 180;
        const auto label = engine::Text::create();
        // These amounts, 0 to 540, stay until updateLabels() replaces them.
        label->setString(shortAmount(i * 60));
        label->setFont("csd_resources/fonts/Arimo-Bold.ttf");
        label->setFontSize(30);
        label->setOutline({engine::Color{0, 0, 0}, 2});
        label->setNormalizedPosition({0.5f + labelRadius * std::cos(radians), 0.5f + labelRadius * std::sin(radians)});
        label->setRotation(-degrees);
        wheel->addChild(label);
        labels.push_back(label);
    }
}

void SpinWheelWidget::removeRewardLabels() {
    for (engine::Text* label : labels)
        label->removeFromParent();
    // The list doesn't own the texts, so it must not keep pointers to removed ones.
    labels.clear();
}

void SpinWheelWidget::updateLabels(const std::vector<std::string>& texts) {
    // With fewer texts than labels, the remaining labels keep what they show.
    for (size_t i = 0; i < std::min(texts.size(), labels.size()); ++i)
        labels[i]->setString(texts[i]);
}

void SpinWheelWidget::startRotation() {
    if (spinning)
        return;
    // Set before onSpinStart(), so that the start callback can already ask for the drawn slice.
    drawnSlice = SpinWheelTurn::start(wheel, [this] { onSpinComplete(); });
    onSpinStart();
}

int SpinWheelWidget::getCurrentSliceIndex() const {
    // Follows the wheel while it turns, and agrees with getDrawnSliceIndex() once it has stopped.
    return textOn(SpinWheelTurn::sliceAt(wheel->rotation()));
}

int SpinWheelWidget::getDrawnSliceIndex() const {
    return textOn(drawnSlice);
}

void SpinWheelWidget::onSpinStart() {
    spinning = true;
    // Calls a copy, so the callback may replace itself through the setter while it runs.
    if (const auto callback = startCallback)
        callback();
}

void SpinWheelWidget::onSpinComplete() {
    // Cleared before the callback, which may therefore start the next rotation.
    spinning = false;
    if (const auto callback = stopCallback)
        callback();
}

void SpinWheelWidget::update(float dt) {
    ZvMenuItem::update(dt);
    SpinWheelTurn::movePointer(pointer, wheel->rotation());
}
