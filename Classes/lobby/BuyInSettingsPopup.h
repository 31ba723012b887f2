#pragma once

#include "app_core/ui_core/Hold.h"
#include "app_core/ui_core/Popup.h"

enum class EConnectionMode : int32_t;
enum class EGameId : int32_t;
enum class EGameVariation : int32_t;

// Asks how many chips the player takes to a table, with a slider.
class BuyInSettingsPopup : public Popup {
public:
    using OkFn = std::function<void(BuyInSettingsPopup*)>;

    // An empty path takes the usual layout. Null when the popup cannot be built.
    static engine::RefPtr<BuyInSettingsPopup> show(const std::string& csbPath, EGameId game, EGameVariation variation,
                                                   EConnectionMode mode, int64_t balance, int64_t maximum,
                                                   int64_t minimum);

    int64_t getSelectedAmount() const;
    // False when the player closed the popup otherwise.
    bool isOkChosen() const { return okChosen; }
    // Called once, whichever button closes the popup.
    void setOKCallback(OkFn callback);
    template <typename T, typename M>
    void setOKCallback(T* target, M member) {
        setOKCallback(OkFn(hold(target, member)));
    }
    void releaseCallbackTarget() { setOKCallback(nullptr); }

    // --- What layouts of the world tour show besides ---
    void changeLocationTexture(const std::string& path);
    void setLocationName(const std::string& name);
    void setProgressPoints(int64_t collected, int64_t required);
    void setRewardChipsAmount(int64_t amount);
    void setRewardGemsAmount(int64_t amount);
    void setSetPercentMarksVisible(bool visible);

private:
    bool okChosen = false;
    OkFn okCallback;
};
