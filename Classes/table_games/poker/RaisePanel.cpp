#include "Classes/table_games/poker/RaisePanel.h"

#include "Classes/cards/VADGameStateClass.h"
#include "Classes/cards/VADHandClass.h"
#include "app_core/text/LocalizationManager.h"
#include "app_core/text/Utils.h"
#include "app_core/ui_core/GameSoundManager.h"
#include "app_core/ui_core/ZvUI.h"
#include "engine/input/TouchDispatcher.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Slider.h"
#include "engine/widgets/Text.h"

namespace {

// The preset sizes are all-in and two multiples of the blind, the current bet or the pot.
struct Multiple {
    const char* node;
    const char* label;
    float multiplier;
};
constexpr Multiple multiples[] = {
    // Of the blind
    {"2xblind", "Blind", 2},
    {"3xblind", "Blind", 3},
    // Of the current bet
    {"2xraise", "Raise", 2},
    {"4xraise", "Raise", 4},
    // Of the pot
    {"raise_pot_by_2", "Pot", 0.5f},
    {"raise_pot", "Pot", 1},
};
constexpr size_t ofBlind = 0;
constexpr size_t ofBet = 2;
constexpr size_t ofPot = 4;
constexpr size_t allIn = std::size(multiples);
// The second multiple is about this far up the slider, unless that's less than its multiplier above.
constexpr float secondShare = 0.3f;

// Returns which multiples to offer, and of how many chips: of the blind before the first raise, then of the current
// bet, or of the pot if there is no bet.
std::pair<size_t, int64_t> getUnit(const VADGameStateClass& state) {
    const auto potHand = state.getHandById(VADHandClass::potId);
    const int64_t pot = potHand ? potHand->balance : 0;
    const int64_t blind = 2 * state.smallBlindOrBoot;
    if (pot == 0 && state.currentBet <= blind)
        return {ofBlind, blind};
    return state.currentBet > 0 ? std::pair(ofBet, state.currentBet) : std::pair(ofPot, pot);
}

// The translations have a phrase for each combination, such as "%s x Blind" and "Pot / 2".
std::string getTextForMultiplier(const std::string& label, float multiplier) {
    if (multiplier > 1)
        return Utils::fillPlaceholders(translated("%s x " + label),
                                       {Utils::int64ToString(static_cast<int64_t>(multiplier))});
    return translated(multiplier < 1 ? label + " / 2" : label);
}

} // namespace

RaisePanel::RaisePanel(engine::Node* menu, const engine::Widget::TouchFn& onClosed) {
    sliderPanel = ZvUI::findNodeWithName(menu, "slider_bg", false);
    if (!sliderPanel)
        return;
    sliderPanel->setVisible(false);
    for (const char* name : {"slider_close_button", "slider_close_button_2"})
        ZvUI::findAndAttachTesselButtonV2(
            sliderPanel, name,
            [this, onClosed](engine::Widget* sender, engine::ETouchPhase phase) {
                if (phase != engine::ETouchPhase::ENDED)
                    return;
                close();
                onClosed(sender, phase);
            },
            ZvUI::buttonZoom, false);
    raiseSlider = ZvUI::find<engine::Slider>(sliderPanel, "slider", false);
    if (raiseSlider)
        raiseSlider->onEvent([this](engine::Widget*, int event) { sliderEvent(event); });
    raiseAmountLabel = ZvUI::find<engine::Text>(sliderPanel, "raise_amount_label", false);
    raiseAmountMarkerLabel = ZvUI::find<engine::Text>(sliderPanel, "raise_amount_label2");

    engine::Node* buttons = ZvUI::findNodeWithName(sliderPanel, "derived_menu_node", false);
    for (size_t i = 0; i < presets.size(); ++i)
        presets[i].button = ZvUI::findAndAttachTesselButtonV2(
            buttons, i == allIn ? "raise_all_in" : multiples[i].node,
            [this, i](engine::Widget*, engine::ETouchPhase phase) {
                if (phase != engine::ETouchPhase::ENDED)
                    return;
                GameSoundManager::getInstance().playEffect("sounds/tap3.mp3");
                choose(presets[i].amount);
            },
            ZvUI::buttonZoom, false);
}

void RaisePanel::open(const VADGameStateClass& state, const VADHandClass& own) {
    if (!sliderPanel)
        return;
    sliderPanel->setVisible(true);
    // "Confirm" replaces "Raise".
    engine::TouchDispatcher::instance().ignoreDoubleTap();
    turnStartTime = own.turnStartTime;
    refresh(state, own);
    setCurrentRaiseSliderAmountPercent(0);
    amountBeforeTouch = currentRaiseAmount;
}

void RaisePanel::close() {
    if (sliderPanel)
        sliderPanel->setVisible(false);
}

bool RaisePanel::isOpen() const {
    return sliderPanel && sliderPanel->visible();
}

void RaisePanel::refresh(const VADGameStateClass& state, const VADHandClass& own) {
    // After a lost connection, it may be the player's next turn. If an opponent has left, all others may be all-in.
    const int64_t mostOfOthers = getMaxAmountWithOthers(state, own);
    if (own.turnStartTime != turnStartTime || mostOfOthers <= state.currentBet)
        return close();
    const int64_t maxBefore = std::exchange(sliderMaxAmount, std::min(own.getBetAmount(0) + own.balance, mostOfOthers));
    sliderMinAmount = std::min(sliderMaxAmount, state.currentBet + state.smallBlindOrBoot);
    // An opponent with many chips has left, perhaps while the player's finger is on the slider.
    if (sliderMaxAmount != maxBefore) {
        const int64_t beforeTouch = amountBeforeTouch;
        choose(std::min(currentRaiseAmount, sliderMaxAmount));
        amountBeforeTouch = beforeTouch;
    }
    refreshSideAmountLabels();
    refreshDerivedRaiseMenu(state, own);
}

int64_t RaisePanel::getMaxAmountWithOthers(const VADGameStateClass& state, const VADHandClass& own) {
    int64_t most = 0;
    for (const auto& hand : state.getPlayerHandList())
        if (hand->id != own.id && !hand->hasFolded())
            most = std::max(most, hand->getBetAmount(0) + hand->balance);
    return most;
}

// The slider

void RaisePanel::sliderEvent(int event) {
    // The slider's percentage can't restore the exact amount of a preset size.
    if (event == engine::Slider::EVENT_CANCELLED)
        choose(std::clamp(amountBeforeTouch, sliderMinAmount, sliderMaxAmount));
    else if (event == engine::Slider::RELEASED)
        amountBeforeTouch = currentRaiseAmount;
    if (event != engine::Slider::CHANGED)
        return;
    setCurrentRaiseSliderAmountPercent(raiseSlider->percent());
    GameSoundManager::getInstance().playEffect("sounds/slider.mp3");
}

void RaisePanel::setCurrentRaiseSliderAmountPercent(int percent) {
    if (raiseSlider)
        raiseSlider->setPercent(percent);
    // At the ends of the slider, use the exact amounts, since the computation below would round large ones.
    if (percent <= 0 || percent >= 100)
        return setCurrentRaiseSliderAmount(percent <= 0 ? sliderMinAmount : sliderMaxAmount);
    const float share = static_cast<float>(percent) / 100;
    const auto amount = static_cast<int64_t>(
        std::fma(share, static_cast<float>(sliderMaxAmount - sliderMinAmount), static_cast<float>(sliderMinAmount)));
    setCurrentRaiseSliderAmount(
        std::clamp(Utils::roundOffChips(amount, sliderMinAmount, sliderMaxAmount), sliderMinAmount, sliderMaxAmount));
}

void RaisePanel::setCurrentRaiseSliderAmount(int64_t amount) {
    currentRaiseAmount = amount;
    for (engine::Text* label : {raiseAmountLabel, raiseAmountMarkerLabel}) {
        if (!label)
            continue;
        label->setString(shortAmount(amount));
        ZvUI::scaleToFitUITextUsingComExtension(label, true);
    }
    engine::Node* marker = raiseAmountMarkerLabel ? raiseAmountMarkerLabel->parent() : nullptr;
    if (marker && raiseSlider)
        marker->setPositionY(getSliderLength() * static_cast<float>(raiseSlider->percent()) / 100);
}

void RaisePanel::refreshSideAmountLabels() {
    engine::Node* labels = ZvUI::findNodeWithName(sliderPanel, "raise_amount_labels", false);
    const auto write = [labels](const char* label, int64_t amount) {
        if (auto* text = ZvUI::find<engine::Text>(labels, label, false))
            text->setString(shortAmount(amount));
    };
    write("min_label", sliderMinAmount);
    write("mid_label", (sliderMinAmount + sliderMaxAmount) / 2);
    write("max_label", sliderMaxAmount);
}

double RaisePanel::getShare(double amount) const {
    const auto range = static_cast<double>(sliderMaxAmount - sliderMinAmount);
    return range > 0 ? (amount - static_cast<double>(sliderMinAmount)) / range : 1;
}

// Returns the height of the slider, along which the panel's other parts are placed. That's its width in the scene file,
// since the slider is rotated.
float RaisePanel::getSliderLength() const {
    return raiseSlider ? raiseSlider->size().width * raiseSlider->scaleX() : 0;
}

// Preset sizes

void RaisePanel::refreshDerivedRaiseMenu(const VADGameStateClass& state, const VADHandClass& own) {
    for (const Preset& preset : presets)
        if (preset.button)
            preset.button->setVisible(false);

    const auto [first, unit] = getUnit(state);
    const size_t second = first + 1;
    const auto aboutAThird = static_cast<int64_t>(static_cast<float>(sliderMinAmount) +
                                                  secondShare * static_cast<float>(sliderMaxAmount - sliderMinAmount));
    const int64_t times = unit > 0 ? aboutAThird / unit : 0;
    offerMultiple(first, unit, multiples[first].multiplier, own.balance);
    offerMultiple(second, unit, std::max(multiples[second].multiplier, static_cast<float>(times)), own.balance);

    // The slider ends at the highest bet that another player can match. Call it "All-In" only if it takes all of the
    // player's chips.
    const bool isAllIn = sliderMaxAmount == own.getBetAmount(0) + own.balance;
    presets[allIn].amount = sliderMaxAmount;
    offer(presets[allIn], static_cast<double>(sliderMaxAmount),
          isAllIn ? translated("All-In") : shortAmount(sliderMaxAmount));
}

void RaisePanel::offerMultiple(size_t index, int64_t unit, float multiplier, int64_t chips) {
    const double amount = static_cast<double>(unit) * static_cast<double>(multiplier);
    // Add one chip, so that half of an odd pot is rounded up.
    const double place = multiplier < 1 ? amount + 1 : amount;
    presets[index].amount = static_cast<int64_t>(amount);
    if (presets[index].amount >= sliderMinAmount && place < static_cast<double>(std::min(chips, sliderMaxAmount)))
        offer(presets[index], place, getTextForMultiplier(multiples[index].label, multiplier));
}

void RaisePanel::offer(const Preset& preset, double place, const std::string& label) {
    if (!preset.button)
        return;
    preset.button->setVisible(true);
    preset.button->setPositionY(getSliderLength() * static_cast<float>(getShare(place)));
    auto* text = ZvUI::find<engine::Text>(preset.button, "text", false);
    if (text)
        text->setString(label);
    ZvUI::scaleToFitUITextUsingComExtension(text, true);
}

void RaisePanel::choose(int64_t amount) {
    if (raiseSlider)
        raiseSlider->setPercent(static_cast<int>(static_cast<float>(100 * getShare(static_cast<double>(amount)))));
    setCurrentRaiseSliderAmount(amount);
    amountBeforeTouch = amount;
}
