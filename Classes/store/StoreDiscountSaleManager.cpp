#include "Classes/store/StoreDiscountSaleManager.h"

#include "Classes/store/InAppItemsManagerV2.h"
#include "Classes/store/PurchaseBonus.h"
#include "Classes/store/SaleInAppItemV2.h"
#include "Classes/store/SaleManager.h"
#include "app_core/settings/GameUserPreferences.h"
#include "app_core/wallet/CurrencyLevelBenefitsDataManager.h"

namespace {

// Followed by the product's id.
const std::string termsKey = "PURCHASE_TERMS_";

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
    // In one step: rounded twice, 35 % of 150,000 would lose a chip.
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

void StoreDiscountSaleManager::noteTerms(const std::string& productId) const {
    const Bonus bonus = getBonus();
    GameUserPreferences::Inst().setint64VectorForKey(
        termsKey + productId, {getPercentExtraChipsForProductId(productId, true), bonus.league, bonus.pass});
}

StoreDiscountSaleManager::Terms StoreDiscountSaleManager::takeTerms(const std::string& productId) const {
    GameUserPreferences& preferences = GameUserPreferences::Inst();
    const std::vector<int64_t> noted = preferences.getint64VectorForKey(termsKey + productId, {});
    if (noted.size() != 3)
        return {getPercentExtraChipsForProductId(productId, true), getBonus()};
    preferences.setint64VectorForKey(termsKey + productId, {});
    return {static_cast<int32_t>(noted[0]), {.league = noted[1], .pass = noted[2]}};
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
