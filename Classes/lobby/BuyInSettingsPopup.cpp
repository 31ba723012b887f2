#include "Classes/lobby/BuyInSettingsPopup.h"

// The popup is missing: it never opens.

engine::RefPtr<BuyInSettingsPopup> BuyInSettingsPopup::show(const std::string&, EGameId, EGameVariation,
                                                            EConnectionMode, int64_t, int64_t, int64_t) {
    return nullptr;
}

int64_t BuyInSettingsPopup::getSelectedAmount() const {
    return 0;
}

void BuyInSettingsPopup::setOKCallback(OkFn callback) {
    okCallback = std::move(callback);
}

void BuyInSettingsPopup::changeLocationTexture(const std::string&) {}

void BuyInSettingsPopup::setLocationName(const std::string&) {}

void BuyInSettingsPopup::setProgressPoints(int64_t, int64_t) {}

void BuyInSettingsPopup::setRewardChipsAmount(int64_t) {}

void BuyInSettingsPopup::setRewardGemsAmount(int64_t) {}

void BuyInSettingsPopup::setSetPercentMarksVisible(bool) {}
