/*
 * Turns a slider position or a tapped preset size into the amount kept in currentRaiseAmount.
 * setMinMaxSliderAmounts derives both ends of the range from the game state, and percentages,
 * presets and labels are measured against those ends, so it has to run before them. A drag goes
 * from a percentage to a rounded amount, while a preset goes from an exact amount back to a
 * percentage. refreshDerivedRaiseMenu leaves its chosen multipliers in raiseMultipliers, and a
 * later tap computes the amount from them and the state of that moment.
 */
#include "Classes/table_games/poker/PokerHUDLayer.h"

#include "Classes/rooms/PokerGameState.h"
#include "Classes/table/GameManager.h"
#include "app_core/text/LocalizationManager.h"
#include "app_core/text/Utils.h"
#include "app_core/ui_core/GameSoundManager.h"
#include "app_core/ui_core/ZvUI.h"
#include "app_core/wallet/ECurrency.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Slider.h"
#include "engine/widgets/Text.h"

// The raise panel: a slider from the smallest raise to the largest that another player can match, and preset sizes next
// to it.

namespace {

constexpr const char* tapSound = "sounds/tap3.mp3";

// Preset sizes are multiples of the blind, the pot or the current bet. The panel offers two of one kind, and all-in.
enum class EBase : uint8_t { BLIND, POT, BET };
struct ReadySize {
    const char* node;
    EBase base;
    const char* label;
    // The starting value for raiseMultipliers. refreshDerivedRaiseMenu replaces it for the kind it
    // offers.
    float multiplier;
};
// A row's position is also its index in derivedRaiseButtons and raiseMultipliers, and kinds refers
// to rows by position, so reordering rows means changing kinds too.
constexpr ReadySize readySizes[] = {
    {"2xblind", EBase::BLIND, "Blind", 2}, {"3xblind", EBase::BLIND, "Blind", 3},
    {"2xraise", EBase::BET, "Raise", 2},   {"4xraise", EBase::BET, "Raise", 3},
    {"raise_pot", EBase::POT, "Pot", 1},   {"raise_pot_by_2", EBase::POT, "Pot", 0.5f},
};
// The all-in button follows the last preset and has no row in readySizes, so code must test for
// this index before it reads a row.
constexpr size_t allIn = std::size(readySizes);

// How the two sizes of a kind are chosen. The first has a fixed multiplier. The second is about a third of the way up
// the slider, or has a fixed multiplier too if that would hardly be more than the first.
struct Kind {
    EBase base;
    size_t first;
    float firstMultiplier;
    size_t second;
    // The smallest computed multiplier that is used; below it, usualSecond applies. For the blind,
    // a computed 4 stays 4, but a computed 2 becomes 3.
    int64_t leastSecond;
    float usualSecond;
};
constexpr Kind kinds[] = {
    {EBase::BLIND, 0, 2, 1, 4, 3},
    {EBase::BET, 2, 2, 3, 5, 4},
    {EBase::POT, 5, 0.5f, 4, 2, 1},
};
constexpr float secondShare = 0.3f;

std::string shortAmount(int64_t chips) {
    return Ecurrency_amountToShortString(chips, ECurrency::COIN, false);
}

// A missing pot hand counts as an empty pot.
int64_t getPot(const VADGameStateClass& state) {
    const auto pot = state.getHandById(VADHandClass::potId);
    return pot ? pot->balance : 0;
}

int64_t getBase(const VADGameStateClass& state, EBase base) {
    switch (base) {
    case EBase::BLIND:
        return 2 * state.smallBlindOrBoot;
    case EBase::POT:
        return getPot(state);
    default:
        return state.currentBet;
    }
}

} // namespace

// The slider

void PokerHUDLayer::initRaiseSlider() {
    // The other widgets are searched for inside this panel, so without it there is nothing to
    // attach.
    sliderPanel = ZvUI::findNodeWithName(bettingMenuNode, "slider_bg", false);
    if (!sliderPanel)
        return;
    sliderPanel->setVisible(false);
    constexpr const char* closeNames[] = {"slider_close_button", "slider_close_button_2"};
    for (size_t i = 0; i < sliderCloseButtons.size(); ++i)
        sliderCloseButtons[i] = ZvUI::findAndAttachTesselButtonV2(
            sliderPanel, closeNames[i],
            [this](engine::Widget* sender, engine::ETouchPhase phase) { click(sender, phase); }, ZvUI::buttonZoom,
            false);
    raiseSlider = ZvUI::find<engine::Slider>(sliderPanel, "slider", false);
    if (raiseSlider)
        raiseSlider->onEvent([this](engine::Widget* sender, int event) { sliderEvent(sender, event); });
    raiseAmountLabel = ZvUI::find<engine::Text>(sliderPanel, "raise_amount_label", false);
    raiseAmountMarkerLabel = ZvUI::find<engine::Text>(sliderPanel, "raise_amount_label2");
}

void PokerHUDLayer::refreshSlider(bool visible) {
    if (sliderPanel)
        sliderPanel->setVisible(visible);
}

void PokerHUDLayer::showSlider() {
    // The ends must be current before the percentage is set below, because 0 percent copies
    // sliderMinAmount into the raise amount.
    setMinMaxSliderAmounts();
    refreshSlider(true);
    if (raiseButton)
        raiseButton->setVisible(false);
    if (confirmButton)
        confirmButton->setVisible(true);
    setCurrentRaiseSliderAmountPercent(0);
    refreshBettingMenu();
}

void PokerHUDLayer::hideSlider() {
    setMinMaxSliderAmounts();
    refreshSlider(false);
    if (raiseButton)
        raiseButton->setVisible(true);
    if (confirmButton)
        confirmButton->setVisible(false);
    refreshBettingMenu();
}

// Returns the highest total bet that some opponent still in the hand could reach: chips already
// bet plus chips left. Opponents with 200 + 800 and 100 + 400 give 1000. The result is 0 if the
// player has no hand or everybody else has folded.
int64_t PokerHUDLayer::getMaxAmountWithOthers() const {
    const View now = look();
    int64_t most = 0;
    if (!now.own)
        return most;
    for (const HandPtr& hand : now.state->getPlayerHandList())
        if (hand->id != now.own->id && !hand->hasFolded())
            most = std::max(most, hand->getBetAmount(0) + hand->balance);
    return most;
}

// Without an own hand, the previous ends stay. Example: the player has bet 100 and has 900 left,
// the best opponent can reach 600, the current bet is 100 and smallBlindOrBoot is 50. The slider
// then runs from 150 to 600.
void PokerHUDLayer::setMinMaxSliderAmounts() {
    const View now = look();
    if (!now.own)
        return;
    sliderMaxAmount = std::min(now.own->getBetAmount(0) + now.own->balance, getMaxAmountWithOthers());
    // Capping the minimum keeps it from exceeding the maximum, which std::clamp requires later. If
    // the maximum is only 120 in the example above, both ends are 120.
    sliderMinAmount = std::min(sliderMaxAmount, now.state->currentBet + now.state->smallBlindOrBoot);
}

void PokerHUDLayer::sliderEvent(engine::Widget*, int event) {
    if (event != engine::Slider::CHANGED)
        return;
    // The slider can't be null here, since the callback is registered on the slider itself.
    setCurrentRaiseSliderAmountPercent(raiseSlider->percent());
    GameSoundManager::getInstance().playEffect("sounds/slider.mp3");
}

void PokerHUDLayer::setCurrentRaiseSliderAmountPercent(int percent) {
    if (raiseSlider)
        raiseSlider->setPercent(percent);
    // At the ends of the slider, use the exact amounts, since the computation below would round large ones.
    if (percent <= 0 || percent >= 100)
        return setCurrentRaiseSliderAmount(percent <= 0 ? sliderMinAmount : sliderMaxAmount);
    // Between the ends the amount is interpolated: 50 percent of a slider from 150 to 600 gives
    // 0.5 * 450 + 150 = 375 before rounding.
    const float share = static_cast<float>(percent) / 100;
    const auto amount = static_cast<int64_t>(
        std::fma(share, static_cast<float>(sliderMaxAmount - sliderMinAmount), static_cast<float>(sliderMinAmount)));
    // The clamp keeps the amount within the slider's range whatever the rounding returns.
    setCurrentRaiseSliderAmount(
        std::clamp(Utils::roundOffChips(amount, sliderMinAmount, sliderMaxAmount), sliderMinAmount, sliderMaxAmount));
}

// Stores the amount unchecked, so callers must bring it into range. They also have to set the
// slider's percentage first, because the marker is placed by that and not by the amount.
void PokerHUDLayer::setCurrentRaiseSliderAmount(int64_t amount) {
    currentRaiseAmount = amount;
    for (engine::Text* label : {raiseAmountLabel, raiseAmountMarkerLabel}) {
        if (!label)
            continue;
        label->setString(shortAmount(amount));
        ZvUI::scaleToFitUITextUsingComExtension(label, true);
    }
    positionCurrentAmountLabel();
}

void PokerHUDLayer::positionCurrentAmountLabel() {
    // The label's parent is moved, so whatever else hangs on that node moves along with the text.
    engine::Node* marker = raiseAmountMarkerLabel ? raiseAmountMarkerLabel->parent() : nullptr;
    if (marker && raiseSlider)
        marker->setPositionY(getSliderLength() * static_cast<float>(raiseSlider->percent()) / 100);
}

void PokerHUDLayer::refreshSideAmountLabels() {
    engine::Node* labels = ZvUI::findNodeWithName(sliderPanel, "raise_amount_labels", false);
    const auto write = [labels](const char* label, int64_t amount) {
        if (auto* text = ZvUI::find<engine::Text>(labels, label, false))
            text->setString(shortAmount(amount));
    };
    write("min_label", sliderMinAmount);
    write("mid_label", (sliderMinAmount + sliderMaxAmount) / 2);
    write("max_label", sliderMaxAmount);
}

// Returns the height of the slider, along which the panel's other parts are placed. That's its width in the scene file,
// since the slider is rotated.
float PokerHUDLayer::getSliderLength() const {
    // Without a slider the length is 0, and everything placed along it ends up at height 0.
    return raiseSlider ? raiseSlider->size().width * raiseSlider->scaleX() : 0;
}

// Preset sizes

void PokerHUDLayer::initDerivedRaiseMenu() {
    engine::Node* menu = ZvUI::findNodeWithName(sliderPanel, "derived_menu_node", false);
    for (size_t i = 0; i < derivedRaiseButtons.size(); ++i)
        derivedRaiseButtons[i] = ZvUI::findAndAttachTesselButtonV2(
            menu, i == allIn ? "raise_all_in" : readySizes[i].node,
            [this](engine::Widget* sender, engine::ETouchPhase phase) { clickOnDerivedRaisedButtons(sender, phase); },
            ZvUI::buttonZoom, false);
    for (size_t i = 0; i < raiseMultipliers.size(); ++i)
        raiseMultipliers[i] = readySizes[i].multiplier;
}

void PokerHUDLayer::refreshDerivedRaiseMenu() {
    // Hiding all buttons first means that each early return below leaves the menu empty, and that
    // sizes of a previously offered kind disappear.
    for (engine::Button* button : derivedRaiseButtons)
        if (button)
            button->setVisible(false);
    const View now = look();
    if (!now.own || !now.state->getHandById(VADHandClass::boardId) || !now.state->getHandById(VADHandClass::potId))
        return;
    // This comes before the turn check, so the ends follow the state even while another player is
    // to act.
    setMinMaxSliderAmounts();
    if (!now.isOwnTurn() || now.own->balance < 1 || now.state->phase != PokerPhase::betting)
        return;

    // Decide whether the preset sizes are multiples of the blind, the bet or the pot.
    const int64_t pot = getPot(*now.state);
    const int64_t bet = now.state->currentBet;
    // With a blind of 100: an empty pot and a bet of 100 select the blind, a bet of 300 selects
    // the bet, and a pot of 500 without any bet selects the pot. If no case fits, only the all-in
    // button is shown.
    std::optional<EBase> base;
    if (pot == 0 && bet <= getBase(*now.state, EBase::BLIND))
        base = EBase::BLIND;
    else if (bet > 0)
        base = EBase::BET;
    else if (pot > 0 && now.own->getBetAmount(0) == 0)
        base = EBase::POT;

    LocalizationManager& language = LocalizationManager::getInstance();
    const auto write = [](engine::Button* button, const std::string& label) {
        auto* text = ZvUI::find<engine::Text>(button, "text", false);
        if (text)
            text->setString(label);
        ZvUI::scaleToFitUITextUsingComExtension(text, true);
    };
    const int64_t range = sliderMaxAmount - sliderMinAmount;
    // Shows a preset unless it would reach the player's balance or the end of the slider, where
    // the all-in button stands. Its height matches its amount: on a slider from 150 to 600, a size
    // of 300 sits a third of the way up. With an empty range the division is skipped and the
    // button keeps its height.
    const auto offer = [&](size_t index, double value) {
        engine::Button* button = derivedRaiseButtons[index];
        if (!button || value >= static_cast<double>(now.own->balance) || value >= static_cast<double>(sliderMaxAmount))
            return;
        button->setVisible(true);
        if (sliderMinAmount >= 1 && range > 0)
            button->setPositionY(getSliderLength() * static_cast<float>((value - static_cast<double>(sliderMinAmount)) /
                                                                        static_cast<double>(range)));
        write(button,
              getTextForMultiplier(language.getTranslationFor(readySizes[index].label), raiseMultipliers[index]));
    };
    for (const Kind& kind : kinds) {
        if (base != kind.base)
            continue;
        const int64_t unit = getBase(*now.state, kind.base);
        // The multiplier has to be stored before the button is offered, since the label is built
        // from it and a tap reads it again.
        raiseMultipliers[kind.first] = kind.firstMultiplier;
        // Add one chip, so that half of an odd pot is rounded up.
        const double extra = kind.base == EBase::POT ? 1 : 0;
        offer(kind.first, static_cast<double>(unit) * kind.firstMultiplier + extra);
        if (range > 0) {
            // On a slider from 150 to 2150 with a blind of 100, the point is 150 + 0.3 * 2000 =
            // 750, so the second size is 7 blinds. From 200 to 600 it is 320, which gives 3, and
            // the usual multiplier applies. A unit of 0 would otherwise divide by zero.
            const int64_t times = unit == 0 ? 0
                                            : static_cast<int64_t>(static_cast<float>(sliderMinAmount) +
                                                                   secondShare * static_cast<float>(range)) /
                                                  unit;
            raiseMultipliers[kind.second] = times < kind.leastSecond ? kind.usualSecond : static_cast<float>(times);
        }
        offer(kind.second, static_cast<double>(unit) * static_cast<double>(raiseMultipliers[kind.second]));
    }
    if (engine::Button* button = derivedRaiseButtons[allIn]) {
        button->setVisible(true);
        button->setPositionY(getSliderLength());
        // The slider ends at the highest bet that another player can match. Call it "All-In" only if it takes all of
        // the player's chips.
        const bool isAllIn = sliderMaxAmount == now.own->getBetAmount(0) + now.own->balance;
        write(button, isAllIn ? language.getTranslationFor("All-In") : shortAmount(sliderMaxAmount));
    }
}

// Compares with a tolerance because multipliers are floats: 0.5 gives "Pot / 2", 1 gives "Pot" and
// 3 gives "3 x Blind". The small addition keeps a value just below a whole number from being cut
// to the one before.
std::string PokerHUDLayer::getTextForMultiplier(const std::string& label, float multiplier) const {
    if (multiplier > 0.4f && multiplier < 0.6f)
        return label + " / 2";
    if (multiplier > 0.9f && multiplier < 1.1f)
        return label;
    return Utils::intToString(static_cast<int>(multiplier + 0.01f)) + " x " + label;
}

int64_t PokerHUDLayer::getRaiseAmountForDerivedRaiseButtons(const engine::Widget* button) const {
    const StatePtr state = look().state;
    const auto found = std::find(derivedRaiseButtons.begin(), derivedRaiseButtons.end(), button);
    // Buttons missing from the scene are null entries in the array, so a null argument could be
    // found there and has to be rejected separately. The caller ignores the -1.
    if (!state || !button || found == derivedRaiseButtons.end())
        return -1;
    const auto index = static_cast<size_t>(found - derivedRaiseButtons.begin());
    if (index == allIn)
        return sliderMaxAmount;
    return static_cast<int64_t>(static_cast<double>(getBase(*state, readySizes[index].base)) *
                                static_cast<double>(raiseMultipliers[index]));
}

void PokerHUDLayer::clickOnDerivedRaisedButtons(engine::Widget* sender, engine::ETouchPhase phase) {
    if (phase != engine::ETouchPhase::ENDED || !look().own)
        return;
    GameSoundManager::getInstance().playEffect(tapSound);
    adjustSliderOnRaiseClick(sender);
}

void PokerHUDLayer::adjustSliderOnRaiseClick(const engine::Widget* button) {
    const int64_t amount = getRaiseAmountForDerivedRaiseButtons(button);
    // A size outside the slider's range leaves the slider and the amount as they are. This also
    // catches the -1 for an unknown button.
    if (!raiseSlider || amount < 1 || sliderMinAmount < 1 || amount < sliderMinAmount || amount > sliderMaxAmount)
        return;
    // Equal ends would make the share below a division by zero.
    if (sliderMaxAmount == sliderMinAmount) {
        raiseSlider->setPercent(100);
        return;
    }
    const double share =
        static_cast<double>(amount - sliderMinAmount) / static_cast<double>(sliderMaxAmount - sliderMinAmount);
    // The slider holds whole percents only: 300 between 150 and 600 becomes 33, which would lead
    // back to about 298. That's why the exact amount is set directly afterwards instead of being
    // derived from the percentage.
    raiseSlider->setPercent(static_cast<int>(static_cast<float>(share * 100)));
    setCurrentRaiseSliderAmount(amount);
}
