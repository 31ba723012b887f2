#pragma once

#include "Classes/buy_in/BuyInSliderPopup.h"
#include "app_core/ui_core/Hold.h"

// A buy-in whose slider goes on beyond what the player owns: there the popup leads to the shop.
class BuyInSettingsPopupV2 : public BuyInSliderPopup {
public:
    using OkFn = std::function<void(BuyInSettingsPopupV2*)>;

    // From a fifth of the player's chips to twice as many. The callback may be empty.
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
    // Called once, whichever button closes the popup.
    void setOKCallback(OkFn callback);
    template <typename T, typename M>
    void setOKCallback(T* target, M member) {
        setOKCallback(OkFn(hold(target, member)));
    }
    // Marks the player's own chips on the slider, where they lie far enough from its start.
    void positionPercentageLabels();

    using BuyInSliderPopup::BuyInSliderPopup;

protected:
    void onSlider(bool released) override;
    bool confirm() override;

private:
    bool build();

    // Where the player's own chips lie on the slider.
    int balancePercent = 0;
    // A slider that is let go close to that mark goes there.
    bool snaps = true;
};
