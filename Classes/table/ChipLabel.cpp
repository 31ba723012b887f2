#include "Classes/table/ChipLabel.h"

#include "app_core/ui_core/ZvLabelWithBackground.h"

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

engine::RefPtr<ZvLabelWithBackground> create(const Look& look) {
    const auto label =
        ZvLabelWithBackground::create("score_board_layer/bet_amount_boundary2.png", {40, 12, 5, 2}, look.fontSize,
                                      "csd_resources/fonts/Roboto-Bold.ttf", look.margin.x, look.margin.y);
    label->usePerSidePaddings = true;
    label->leftPadding = look.left;
    label->rightPadding = look.right;
    label->topPadding = look.top;
    label->bottomPadding = look.bottom;
    label->addIconToTheLeft("csd_resources/ui/common/poker_chip_02.png", {6, 0});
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
