#include "Classes/meta_game/MiniGameTexts.h"

#include "app_core/text/LocalizationManager.h"
#include "app_core/text/Utils.h"
#include "app_core/wallet/ECurrency.h"

namespace MiniGameTexts {

std::string sentence(const std::string& english, const std::vector<std::string>& values) {
    std::vector<std::string> words;
    words.reserve(values.size());
    for (const std::string& value : values)
        words.push_back(translated(value));
    return Utils::fillPlaceholders(translated(english), words);
}

int64_t chips(const GenericPrize::Prizes& prizes) {
    return GenericPrize::getCurrencyPrizeFromVector(prizes, static_cast<int32_t>(ECurrency::COIN));
}

} // namespace MiniGameTexts
