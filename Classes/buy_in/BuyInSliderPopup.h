#pragma once

#include "app_core/ui_core/Popup.h"

enum class EConnectionMode : int32_t;
enum class EGameId : int32_t;
enum class EGameVariation : int32_t;
namespace engine {
class Slider;
class Text;
} // namespace engine

// Base of the buy-in popups with a slider. Loads the scene file with its buttons, converts the slider's position to
// chips between the minimum and the maximum, and calls `answer` once, when the popup closes.
class BuyInSliderPopup : public Popup {
public:
    // Returns whether the player closed the popup with its OK button.
    bool isOkChosen() const { return okChosen; }
    void releaseCallbackTarget() { answer = nullptr; }

    void click(engine::Widget* sender, engine::ETouchPhase phase) override;
    void closeOnBackButton() override;

    BuyInSliderPopup(EGameId game, EGameVariation gameVariation, EConnectionMode connectionMode, int64_t userBalance,
                     int64_t most, int64_t least)
        : gameId(game), variation(gameVariation), mode(connectionMode), balance(userBalance), minimum(least),
          maximum(most) {}

protected:
    bool initWithFile(const std::string& csbPath, uint8_t dimmerOpacity);
    void dropCallbacks() override;
    // Called when the player moves or releases the slider.
    virtual void onSlider(bool released) = 0;
    // Called when the player taps OK. Closes the popup. Returns false if the player can't have the amount.
    virtual bool confirm() = 0;

    // Returns the chips for a slider position in percent, rounded to hundreds. Very small and very large amounts aren't
    // rounded, nor is an amount that equals `keep`. Calculates with `float` on purpose: with `double`, players would be
    // offered other amounts than before.
    int64_t amountAt(int percent, int64_t keep = -1) const;
    // Centres the amount together with its chip icon.
    void writeSelectedAmount(int64_t amount);

    EGameId gameId;
    EGameVariation variation;
    EConnectionMode mode;
    int64_t balance;
    int64_t minimum;
    int64_t maximum;

    engine::Node* bgNode = nullptr;
    engine::Button* okButton = nullptr;
    engine::Slider* slider = nullptr;
    engine::Text* selectedAmountLabel = nullptr;
    engine::Text* userBalanceLabel = nullptr;
    std::function<void()> answer;

private:
    void giveAnswer(bool ok);

    bool okChosen = false;
};
