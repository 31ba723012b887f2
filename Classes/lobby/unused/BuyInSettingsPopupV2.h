#pragma once

#include "Classes/buy_in/BuyInSliderPopup.h"
#include "app_core/ui_core/Hold.h"

// A buy-in popup whose slider continues beyond the player's chips. If they choose more than they have, it leads to the
// shop. Nothing opens it; the game uses BuyInSettingsPopup.
class BuyInSettingsPopupV2 : public BuyInSliderPopup {
public:
    using OkFn = std::function<void(BuyInSettingsPopupV2*)>;

    // The slider goes from a fifth of the player's chips to twice their number. `onOk` may be empty.
    static engine::RefPtr<BuyInSettingsPopupV2> show(EGameId game, EGameVariation variation, EConnectionMode mode,
                                                     OkFn onOk);
    template <typename T, typename M>
    static engine::RefPtr<BuyInSettingsPopupV2> show(EGameId game, EGameVariation variation, EConnectionMode mode,
                                                     T* target, M member) {
        return show(game, variation, mode, target ? OkFn(hold(target, member)) : OkFn());
    }
    static engine::RefPtr<BuyInSettingsPopupV2> show(EGameId game, EGameVariation variation, EConnectionMode mode,
                                                     int64_t balance, int64_t maximum, int64_t minimum);
    static engine::RefPtr<BuyInSettingsPopupV2> create(EGameId game, EGameVariation variation, EConnectionMode mode,
                                                       int64_t balance, int64_t maximum, int64_t minimum);

    int64_t getSelectedAmount() const;
    bool needPurchase() const { return getSelectedAmount() > balance; }
    // The callback is called once, whichever button closes the popup.
    void setOKCallback(OkFn callback);
    template <typename T, typename M>
    void setOKCallback(T* target, M member) {
        setOKCallback(OkFn(hold(target, member)));
    }
    // Shows a mark for the player's balance on the slider, unless it's too close to the start.
    void positionPercentageLabels();

    using BuyInSliderPopup::BuyInSliderPopup;

protected:
    void onSlider(bool released) override;
    bool confirm() override;

private:
    bool build();

    // The position of the player's balance on the slider, in percent.
    int balancePercent = 0;
    // If true, a slider that is released close to the player's balance moves exactly there.
    bool snaps = true;
};
