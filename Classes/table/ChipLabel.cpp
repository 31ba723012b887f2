#include "Classes/table/ChipLabel.h"

#include "app_core/ui_core/ZvLabelWithBackground.h"
#include "engine/drawing/Sprite.h"

#include <algorithm>

namespace {

struct Look {
    float fontSize;
    engine::Vec2 margin;
    float left;
    float right;
    float top;
    float bottom;
};

constexpr Look betLook{24, {15, 2}, 30, 25, 7, 7};
constexpr Look flyingLook{20, {10, 2}, 25, 15, 5, 5};

// Centre of the small stack of chips on a label, relative to the middle of the label's left edge.
constexpr engine::Vec2 iconPlace{6, 0};
// Offset from iconPlace to the top of the small stack, in multiples of the label's height.
constexpr engine::Vec2 topOfStack{0, 0.3f};
// Offset from iconPlace to the centre of the heap of chips next to the label, in multiples of the label's height.
constexpr engine::Vec2 heapPlace{-0.875f, 0.25f};
// Height of the heap of chips next to the label, in multiples of the label's height.
constexpr float heapHeight = 1.5f;
constexpr const char* heapName = "beside";

// The heap of chips next to a label gets larger at each of these multiples of the table's lowest bet.
constexpr int64_t heapSteps[] = {2, 4, 8, 16, 40, 100, 250};

int64_t getHeapStep(int64_t amount, int64_t lowestBet) {
    const int64_t bets = amount / std::max<int64_t>(lowestBet, 1);
    return std::ranges::count_if(heapSteps, [bets](int64_t step) { return bets >= step; });
}

engine::RefPtr<ZvLabelWithBackground> create(const Look& look) {
    const auto label =
        ZvLabelWithBackground::create("score_board_layer/bet_amount_boundary2.png", {40, 12, 5, 2}, look.fontSize,
                                      "csd_resources/fonts/Roboto-Bold.ttf", look.margin.x, look.margin.y);
    label->usePerSidePaddings = true;
    label->leftPadding = look.left;
    label->rightPadding = look.right;
    label->topPadding = look.top;
    label->bottomPadding = look.bottom;
    label->addIconToTheLeft("csd_resources/ui/common/poker_chip_02.png", iconPlace);
    label->setLabelColor(engine::Color::white);
    return label;
}

} // namespace

engine::RefPtr<ZvLabelWithBackground> createBetLabel() {
    return create(betLook);
}

engine::RefPtr<ZvLabelWithBackground> createFlyingChipLabel() {
    return create(flyingLook);
}

std::string getChipStackPicture(int64_t amount, int64_t lowestBet) {
    return "csd_resources/ui/chips/bet_" + std::to_string(getHeapStep(amount, lowestBet)) + ".png";
}

void layHeapBeside(ZvLabelWithBackground& label, int64_t amount, int64_t lowestBet) {
    if (engine::Node* old = label.child(heapName))
        old->removeFromParent();
    const int64_t step = getHeapStep(amount, lowestBet);
    const auto heap =
        step > 0 ? engine::Sprite::create("csd_resources/ui/chips/beside_" + std::to_string(step) + ".png") : nullptr;
    if (!heap)
        return;
    const float plateHeight = label.size().height;
    heap->setName(heapName);
    heap->setScale(heapHeight * plateHeight / heap->size().height);
    heap->setPosition(iconPlace + engine::Vec2{0, plateHeight / 2} + heapPlace * plateHeight);
    label.addChild(heap, -1);
}

engine::Vec2 getTopOfStack(const ZvLabelWithBackground& label) {
    const float plateHeight = label.size().height;
    return iconPlace + engine::Vec2{0, plateHeight / 2} + topOfStack * plateHeight;
}
