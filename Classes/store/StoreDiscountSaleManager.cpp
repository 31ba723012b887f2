#include "Classes/store/StoreDiscountSaleManager.h"

#include "Classes/store/InAppItemsManagerV2.h"
#include "Classes/store/OfferNotes.h"
#include "Classes/store/PurchaseBonus.h"
#include "Classes/store/SaleInAppItemV2.h"
#include "Classes/store/SaleManager.h"
#include "app_core/settings/GameUserPreferences.h"
#include "app_core/wallet/CurrencyLevelBenefitsDataManager.h"

namespace {

// This key, followed by the product's id, is that of the preference with the terms of an offer. The value consists of
// the bonus in percent, the number of currencies, and the currency and amount of each prize.
const std::string termsKey = "PURCHASE_TERMS_";
constexpr size_t numbersBeforePrizes = 2;

std::vector<int64_t> notedTerms(const InAppItemV2& item) {
    return GameUserPreferences::Inst().getint64VectorForKey(termsKey + item.getProductId(), {});
}

} // namespace

StoreDiscountSaleManager& StoreDiscountSaleManager::getInstance() {
    static StoreDiscountSaleManager instance;
    return instance;
}

SaleInAppItemV2* StoreDiscountSaleManager::getActiveStoreSaleItem() const {
    const auto items = InAppItemsManagerV2::getInstance().getAllItems(EInAppType::STORE_DISCOUNT_EXTRA_VALUE);
    auto* sale = items.empty() ? nullptr : dynamic_cast<SaleInAppItemV2*>(items.front());
    const bool counts = sale && sale->getValidatedByServer() && sale->getIsActive() &&
                        SaleManager::getInstance().isSaleDurationValidWRTCurrentTime(sale);
    return counts ? sale : nullptr;
}

bool StoreDiscountSaleManager::isStoreDiscountRunning() const {
    const SaleInAppItemV2* sale = getActiveStoreSaleItem();
    return sale && std::ranges::any_of(sale->getGenericStrLongMap1(), [](const auto& pack) { return pack.second > 0; });
}

int32_t StoreDiscountSaleManager::getPercentExtraChipsForProductId(const std::string& productId,
                                                                   bool useSnapshot) const {
    if (const int32_t percent = getPercentDiscountFromMap(lockedMap, productId); useSnapshot && percent > 0)
        return percent;
    const SaleInAppItemV2* sale = getActiveStoreSaleItem();
    return sale ? getPercentDiscountFromMap(sale->getGenericStrLongMap1(), productId) : 0;
}

int64_t StoreDiscountSaleManager::getFinalAmountAfterDiscount(const InAppItemV2* item, bool useSnapshot) const {
    if (!item)
        return 0;
    return addExtra(item->getCurrency1Amount(), getPercentExtraChipsForProductId(item->getProductId(), useSnapshot));
}

int64_t StoreDiscountSaleManager::addExtra(int64_t amount, int32_t percent) {
    // Round only once. Otherwise 35 % of 150,000 would lose a chip.
    return percent <= 0 ? amount
                        : static_cast<int64_t>(
                              std::fma(percent / 100.0, static_cast<double>(amount), static_cast<double>(amount)));
}

StoreDiscountSaleManager::Bonus StoreDiscountSaleManager::getBonus() const {
    if (holders > 0)
        return lockedBonus;
    return {.league = CurrencyLevelBenefitsDataManager::getInstance().getExtraPercentForPlayer(
                CurrencyLevelBenefits::ECurrencyLevelBenefits::EXTRA_PERCENT_PURCHASE),
            .pass = PurchaseBonus::getPassPercent()};
}

StoreDiscountSaleManager::Terms StoreDiscountSaleManager::getTerms(const InAppItemV2& item) const {
    Terms terms;
    // Sales get no bonus: they bring exactly what they say.
    if (!EInAppType_isSaleItem(item.getType()))
        terms.bonusPercent = getBonus().league + getBonus().pass;
    terms.currencies.push_back(GenericPrize::of(item.getCurrency1(), getFinalAmountAfterDiscount(&item, true)));
    if (item.getCurrency2() != ECurrency::UNKNOWN)
        terms.currencies.push_back(GenericPrize::of(item.getCurrency2(), item.getCurrency2Amount()));
    std::ranges::copy_if(item.getExtraRewards(), std::back_inserter(terms.extraRewards),
                         [](const auto& prize) { return prize->type == GenericPrize::EType::CURRENCY; });
    return terms;
}

void StoreDiscountSaleManager::noteTerms(const InAppItemV2& item) const {
    const Terms terms = getTerms(item);
    std::vector<int64_t> noted = {terms.bonusPercent, std::ssize(terms.currencies)};
    for (const auto* prizes : {&terms.currencies, &terms.extraRewards})
        for (const auto& prize : *prizes)
            noted.insert(noted.end(), {prize->prizeID, prize->amount});
    OfferNotes::getInstance().write(item.getProductId(), termsKey + item.getProductId(), noted);
}

bool StoreDiscountSaleManager::areTermsNoted(const InAppItemV2& item) const {
    return notedTerms(item).size() > numbersBeforePrizes;
}

StoreDiscountSaleManager::Terms StoreDiscountSaleManager::takeTerms(const InAppItemV2& item) const {
    const std::vector<int64_t> noted = notedTerms(item);
    if (noted.size() <= numbersBeforePrizes)
        return getTerms(item);
    GameUserPreferences::Inst().setint64VectorForKey(termsKey + item.getProductId(), {});
    Terms terms;
    terms.bonusPercent = noted[0];
    for (size_t i = numbersBeforePrizes; i + 1 < noted.size(); i += 2) {
        auto& prizes = std::ssize(terms.currencies) < noted[1] ? terms.currencies : terms.extraRewards;
        prizes.push_back(GenericPrize::of(static_cast<ECurrency>(noted[i]), noted[i + 1]));
    }
    return terms;
}

int32_t StoreDiscountSaleManager::getPercentDiscountFromMap(const Percentages& map, const std::string& productId) {
    const auto found = map.find(productId);
    return found == map.end() ? 0 : static_cast<int32_t>(found->second);
}

void StoreDiscountSaleManager::lockDiscountMap() {
    if (holders > 0) {
        ++holders;
        return;
    }
    lockedBonus = getBonus();
    ++holders;
    const SaleInAppItemV2* sale = getActiveStoreSaleItem();
    lockedMap = sale ? sale->getGenericStrLongMap1() : Percentages{};
}

void StoreDiscountSaleManager::releaseDiscountMap() {
    if (holders > 0 && --holders == 0)
        lockedMap.clear();
}
