#pragma once

#include "app_core/ui_core/Popup.h"

enum class EConnectionMode : int32_t;
enum class EGameId : int32_t;
enum class EGameVariation : int32_t;
namespace engine {
class Slider;
class Text;
} // namespace engine

// What the buy-in popups with a slider share: the scene file with its buttons, the slider between the least and the
// most chips, and the answer to whoever asked, exactly once.
class BuyInSliderPopup : public Popup {
public:
    // False when the player closed the popup otherwise.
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
    // The player moved the slider, or let it go.
    virtual void onSlider(bool released) = 0;
    // Closes the popup as well. False when the player cannot have the amount.
    virtual bool confirm() = 0;

    // The chips for a slider's percent, in round hundreds where the range allows it. An amount of exactly `keep` stays.
    // Tables have always counted them in single precision.
    int64_t amountAt(int percent, int64_t keep = -1) const;
    static std::string inShort(int64_t amount);
    // In the middle, together with its chip.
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
