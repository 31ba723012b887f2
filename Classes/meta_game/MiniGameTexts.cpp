#include "Classes/meta_game/MiniGameTexts.h"

#include "app_core/settings/AppConfig.h"
#include "app_core/text/LocalizationManager.h"
#include "app_core/text/Utils.h"
#include "app_core/wallet/ECurrency.h"

namespace MiniGameTexts {

std::string sentence(const std::string& english, const std::vector<std::string>& values) {
    LocalizationManager& words = LocalizationManager::getInstance();
    std::vector<std::string> translated;
    translated.reserve(values.size());
    for (const std::string& value : values)
        translated.push_back(words.getTranslationFor(value));
    return Utils::fillPlaceholders(words.getTranslationFor(english), translated);
}

std::string amount(int64_t value, int digits) {
    return Utils::getShortStringFromInt64(value, digits, AppConfig::Ins().numericSystem);
}

int64_t chips(const GenericPrize::Prizes& prizes) {
    return GenericPrize::getCurrencyPrizeFromVector(prizes, static_cast<int32_t>(ECurrency::COIN));
}

} // namespace MiniGameTexts
