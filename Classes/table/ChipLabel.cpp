#include "Classes/table/ChipLabel.h"

#include "app_core/ui_core/ZvLabelWithBackground.h"

#include <algorithm>

namespace {

constexpr const char* plate = "score_board_layer/bet_amount_boundary2.png";
constexpr const char* font = "csd_resources/fonts/BebasNeueBold.ttf";
constexpr float fontSize = 36;
// That of the bets.
constexpr float flyingScale = 0.7f;

// A bet's stack stands on the lower edge of its plate and is higher than that.
constexpr engine::Vec2 stackPlace{7, 3};
constexpr float stackHeight = 1.55f;
// From each of these on, counted in the table's lowest bets, it has one chip more.
constexpr int64_t stackSteps[] = {2, 4, 8, 16, 40, 100, 250};
// In heights of the picture: from its middle to its lowest chip, and up to each further one.
constexpr engine::Vec2 lowestChip{0.25f, -0.13f};
constexpr float chipStep = 0.1f;
constexpr int64_t mostChipsInPile = 4;

int64_t getStackStep(int64_t amount, int64_t lowestBet) {
    const int64_t bets = amount / std::max<int64_t>(lowestBet, 1);
    return std::ranges::count_if(stackSteps, [bets](int64_t step) { return bets >= step; });
}

} // namespace

engine::RefPtr<ZvLabelWithBackground> createBetLabel() {
    const auto label = ZvLabelWithBackground::create(plate, {40, 12, 5, 2}, fontSize, font, 15, 2);
    label->usePerSidePaddings = true;
    // The stack is on the left, and the figures of this font stand high in their line.
    label->leftPadding = 52;
    label->rightPadding = 16;
    label->topPadding = 4;
    label->bottomPadding = -3;
    label->setLabelColor(engine::Color::white);
    return label;
}

engine::RefPtr<ZvLabelWithBackground> createFlyingChipLabel() {
    const auto label = createBetLabel();
    label->setScale(flyingScale);
    return label;
}

std::string getChipStackPicture(int64_t amount, int64_t lowestBet) {
    return "csd_resources/ui/chips/bet_" + std::to_string(getStackStep(amount, lowestBet)) + ".png";
}

void stackChips(ZvLabelWithBackground& betLabel, int64_t amount, int64_t lowestBet) {
    betLabel.addIconToTheLeft(getChipStackPicture(amount, lowestBet), stackPlace, stackHeight);
}

engine::Vec2 getTopOfStack(const ZvLabelWithBackground& betLabel, int64_t amount, int64_t lowestBet) {
    const float plateHeight = betLabel.size().height;
    const auto chips = static_cast<float>(std::min(getStackStep(amount, lowestBet) + 1, mostChipsInPile));
    return stackPlace + engine::Vec2{0, plateHeight / 2} +
           (lowestChip + engine::Vec2{0, chipStep * chips}) * (stackHeight * plateHeight);
}
