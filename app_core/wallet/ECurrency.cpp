/*
 * Serves the texts of a currency from one table whose row number is the enum's value, in both
 * directions of the conversion. A new currency therefore needs its row at the matching position.
 * Values outside the table share one set of fallback texts.
 */
#include "app_core/wallet/ECurrency.h"

#include "app_core/settings/Editions.h"
#include "app_core/text/Utils.h"

namespace {

struct CurrencyTexts {
    std::string_view key;
    std::string_view upperSingular;
    std::string_view upperPlural;
    std::string_view lowerSingular;
    std::string_view lowerPlural;
    std::string_view symbol;
};

// The texts of each currency, in the order of ECurrency.
constexpr CurrencyTexts currencyTexts[] = {
    {"COIN", "CHIP", "CHIPS", "Chip", "Chips", "$"},
    {"XP", "XP", "XP", "Xp", "Xp", "XP"},
    {"GEMS", "GEM", "GEMS", "Gem", "Gems", "Gems "},
    {"FAMEPOINTS", "FP", "FP", "FP", "FP", "FAMEPOINTS"},
    {"LINEAR_COLLECTABLE_POINTS1", "LINEAR PROGRESS POINT", "LINEAR PROGRESS POINTS", "Linear Progress points",
     "Linear Progress points", "LCP"},
    {"BATTLE_PASS_POINTS", "GP POINT", "GP POINTS", "GP point", "GP points", "GP"},
};

constexpr CurrencyTexts unknownTexts = {"UNKNOWN", "UNKNOWN", "UNKNOWN", "UNKNOWN", "UNKNOWN", "GP"};

const CurrencyTexts& textsOf(ECurrency currency) {
    // UNKNOWN is -1 and becomes the largest size_t here, so the single comparison below catches
    // negative values as well as those past the end.
    const auto index = static_cast<size_t>(currency);
    return index < std::size(currencyTexts) ? currencyTexts[index] : unknownTexts;
}

} // namespace

std::string ECurrency_toString(ECurrency currency) {
    return std::string(textsOf(currency).key);
}

ECurrency ECurrency_fromString(const std::string& text) {
    // The fallback texts aren't part of the table, so without this check "UNKNOWN" would end up as
    // COIN.
    if (text == unknownTexts.key)
        return ECurrency::UNKNOWN;
    // The position of the row is the value: "GEMS" is found at index 2, which is ECurrency::GEMS.
    const auto* found = std::ranges::find(currencyTexts, text, &CurrencyTexts::key);
    return found == std::end(currencyTexts) ? ECurrency::COIN
                                            : static_cast<ECurrency>(found - std::begin(currencyTexts));
}

std::string ECurrency_toVisibleText(ECurrency currency, bool upperCase, bool plural) {
    const CurrencyTexts& texts = textsOf(currency);
    if (upperCase)
        return std::string(plural ? texts.upperPlural : texts.upperSingular);
    return std::string(plural ? texts.lowerPlural : texts.lowerSingular);
}

std::string Ecurrency_getSymbol(ECurrency currency) {
    // The Teen Patti edition shows no dollar sign.
    if (currency == ECurrency::COIN && isTeenPattiEdition())
        return " ";
    return std::string(textsOf(currency).symbol);
}

std::string Ecurrency_amountToShortString(int64_t amount, ECurrency currency, bool withSymbol) {
    std::string symbol = Ecurrency_getSymbol(currency);
    if (currency == ECurrency::XP || currency == ECurrency::FAMEPOINTS)
        return symbol;
    const std::string text = shortAmount(amount);
    // Here the symbol follows the number, and withSymbol has no influence.
    if (currency == ECurrency::LINEAR_COLLECTABLE_POINTS1)
        return text + symbol;
    // The symbol comes first without a separator, so one that needs a gap must contain it, as
    // "Gems " does.
    return withSymbol ? symbol + text : text;
}
