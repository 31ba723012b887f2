#pragma once

#include "Classes/buy_in/BuyInSliderPopup.h"
#include "app_core/ui_core/Hold.h"

// Asks how many chips the player takes to a table, with a slider.
class BuyInSettingsPopup : public BuyInSliderPopup {
public:
    using OkFn = std::function<void(BuyInSettingsPopup*)>;

    // An empty path takes the usual layout. Null when the popup cannot be built.
    static engine::RefPtr<BuyInSettingsPopup> show(const std::string& csbPath, EGameId game, EGameVariation variation,
                                                   EConnectionMode mode, int64_t balance, int64_t maximum,
                                                   int64_t minimum);
    // The most that this player may take to such a table; 0 without a limit.
    static int64_t getOfflineLimit(EGameId game, EConnectionMode mode);
    // The amount within that limit, at the table that the player is about to join.
    static int64_t applyLimitForTrellanoGameMode(int64_t amount);
    // Tells him so; empty without a limit.
    static std::string getTextForTrellanoLimit(EGameId game, EGameVariation variation, EConnectionMode mode);

    int64_t getSelectedAmount() const;
    // Called once, whichever button closes the popup.
    void setOKCallback(OkFn callback);
    template <typename T, typename M>
    void setOKCallback(T* target, M member) {
        setOKCallback(OkFn(hold(target, member)));
    }

    using Popup::setTitle;
    // The variation, or the game.
    void setTitle();
    void setSubtitle();

    // What layouts of the world tour show besides.
    void changeLocationTexture(const std::string& path);
    void setLocationName(const std::string& name);
    void setProgressPoints(int64_t collected, int64_t required);
    void setRewardChipsAmount(int64_t amount);
    void setRewardGemsAmount(int64_t amount);
    void setSetPercentMarksVisible(bool visible);

    using BuyInSliderPopup::BuyInSliderPopup;

protected:
    void onSlider(bool released) override;
    bool confirm() override;

private:
    bool build(const std::string& csbPath);
    void showSelectedAmount();
};
