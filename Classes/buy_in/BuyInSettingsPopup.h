#pragma once

#include "Classes/buy_in/BuyInSliderPopup.h"
#include "app_core/ui_core/Hold.h"

// Asks the player how many chips to take to a table.
class BuyInSettingsPopup : public BuyInSliderPopup {
public:
    using OkFn = std::function<void(BuyInSettingsPopup*)>;

    // `csbPath` is the popup's scene file, or empty for the usual one. Returns null if the popup can't be built.
    static engine::RefPtr<BuyInSettingsPopup> show(const std::string& csbPath, EGameId game, EGameVariation variation,
                                                   EConnectionMode mode, int64_t balance, int64_t maximum,
                                                   int64_t minimum);
    // Returns the most chips that this player may take to a table, or 0 if there is no limit. Only offline poker has
    // one, and only for newer accounts.
    static int64_t getOfflineLimit(EGameId game, EConnectionMode mode);
    // Returns the amount, but at most what getOfflineLimit() allows at the table that the player is about to join.
    static int64_t applyLimitForTrellanoGameMode(int64_t amount);
    // Returns a text that tells the player how many chips they may take to the table, or an empty text if there is no
    // limit.
    static std::string getTextForTrellanoLimit(EGameId game, EGameVariation variation, EConnectionMode mode);

    int64_t getSelectedAmount() const;
    // The callback is called once, whichever button closes the popup.
    void setOKCallback(OkFn callback);
    template <typename T, typename M>
    void setOKCallback(T* target, M member) {
        setOKCallback(OkFn(hold(target, member)));
    }

    using Popup::setTitle;
    // Shows the name of the variation or, if there is none, of the game.
    void setTitle();
    void setSubtitle();

    // The following functions are used only by the layouts of the world tour.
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
