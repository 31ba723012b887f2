#pragma once

#include "engine/widgets/Widget.h"

#include <array>

class VADGameStateClass;
class VADHandClass;
namespace engine {
class Button;
class Slider;
class Text;
} // namespace engine

// The panel in which a player chooses the size of a raise: a slider from the smallest raise to the largest that another
// player can match, and buttons for preset sizes next to it. All amounts include what the player has already bet in
// this betting round.
class RaisePanel {
public:
    // `menu` contains the panel's nodes. `onClosed` is called after the player has closed the panel with a tap.
    RaisePanel(engine::Node* menu, const engine::Widget::TouchFn& onClosed);

    // Opens the panel with the smallest raise.
    void open(const VADGameStateClass& state, const VADHandClass& own);
    void close();
    bool isOpen() const;
    // Updates the limits and the preset sizes. Closes the panel if its turn is over, or if nobody can match a raise any
    // more. Call it for each new state while the panel is open.
    void refresh(const VADGameStateClass& state, const VADHandClass& own);
    // Returns the chosen amount.
    int64_t amount() const { return currentRaiseAmount; }

    // Returns the highest total bet that any of the other players can afford in this betting round.
    static int64_t getMaxAmountWithOthers(const VADGameStateClass& state, const VADHandClass& own);

private:
    // A button for a preset size, and the amount that it chooses.
    struct Preset {
        engine::Button* button = nullptr;
        int64_t amount = 0;
    };

    void sliderEvent(int event);
    void setCurrentRaiseSliderAmount(int64_t amount);
    void setCurrentRaiseSliderAmountPercent(int percent);
    void refreshSideAmountLabels();
    void refreshDerivedRaiseMenu(const VADGameStateClass& state, const VADHandClass& own);
    // Offers a multiple of the unit, if it's a possible raise, and less than the player's chips and the largest raise.
    void offerMultiple(size_t index, int64_t unit, float multiplier, int64_t chips);
    // Shows a preset's button at the place of that amount on the slider.
    void offer(const Preset& preset, double place, const std::string& label);
    // Sets the slider and the labels to an amount between the limits.
    void choose(int64_t amount);
    // Returns how far up the slider an amount is, from 0 to 1.
    double getShare(double amount) const;
    float getSliderLength() const;

    engine::Node* sliderPanel = nullptr;
    engine::Slider* raiseSlider = nullptr;
    engine::Text* raiseAmountLabel = nullptr;
    // The amount on the marker that moves along the slider. The present scene file hides it.
    engine::Text* raiseAmountMarkerLabel = nullptr;
    // In the order of `multiples` in the .cpp file. The last one is all-in.
    std::array<Preset, 7> presets;

    // The start of the turn in which the panel was opened.
    int64_t turnStartTime = 0;
    int64_t sliderMinAmount = 0;
    int64_t sliderMaxAmount = 0;
    int64_t currentRaiseAmount = 0;
    // The amount to which the panel returns if a touch on the slider is cancelled.
    int64_t amountBeforeTouch = 0;
};
