#include "Classes/store/PurchaseHelper.h"

#include "Classes/store/InAppItemsManagerV2.h"
#include "Classes/store/PurchaseNativeHelper.h"
#include "Classes/store/StoreDiscountSaleManager.h"
#include "app_core/account/PlayAgeSignalManager.h"
#include "app_core/account/UserDetailManager.h"
#include "app_core/events/SignalManager.h"
#include "app_core/http/ServerReports.h"
#include "app_core/http/ServerRestAPI.h"
#include "app_core/settings/AppConfig.h"
#include "app_core/settings/GameUserPreferences.h"
#include "app_core/settings/PlatformUtilities.h"
#include "app_core/text/Utils.h"
#include "app_core/ui_core/BaseSceneManager.h"
#include "app_core/ui_core/ServerActivityIndicator.h"
#include "app_core/wallet/AnalyticsDataHelper.h"
#include "app_core/wallet/GenericPrizeClaimHelper.h"
#include "app_core/wallet/UserCurrencyManager.h"
#include "engine/core/Core.h"

#include <fmt/format.h>

namespace {

// The ids of the last orders that were granted, the newest last.
constexpr const char* grantedOrdersKey = "GRANTED_PURCHASE_ORDERS";
constexpr size_t rememberedOrders = 100;

std::string orderIdOf(const ZvPurchaseProduct& product) {
    return Utils::toSingleLine(product.transactionID);
}

std::vector<std::string> grantedOrders() {
    return Utils::split(GameUserPreferences::Inst().getStringForKey(grantedOrdersKey, ""), '\n');
}

bool isGranted(const std::string& orderId) {
    const auto orders = grantedOrders();
    return !orderId.empty() && std::ranges::find(orders, orderId) != orders.end();
}

void rememberOrder(const std::string& orderId) {
    if (orderId.empty())
        return;
    auto orders = grantedOrders();
    orders.push_back(orderId);
    if (orders.size() > rememberedOrders)
        orders.erase(orders.begin(), orders.end() - rememberedOrders);
    GameUserPreferences::Inst().setStringForKey(grantedOrdersKey, Utils::join(orders, "\n"));
}

// The mark notes chips, time and receipt, each behind a comma.
void reportToServer(const ZvPurchaseProduct& product) {
    const std::string note = fmt::format("{},{},{}", UserCurrencyManager::getInstance().getUserBalance(ECurrency::COIN),
                                         AppConfig::Ins().getCurrentServerTimeSecs(), product.receipt);
    ServerReports::getInstance().mark(ServerReports::purchase, orderIdOf(product), note);
    ServerReports::getInstance().tell(ServerReports::purchase, orderIdOf(product));
}

void tellOfPurchase(const std::string&, const std::string& note, const ServerReports::Answer& answer) {
    const size_t time = std::min(note.find(','), note.size() - 1) + 1;
    const size_t receipt = std::min(note.find(',', time), note.size() - 1) + 1;
    ServerRestAPI::getInstance().sendPurchaseEventOnServer(Utils::stringToInt64(note.substr(0, time - 1)), 0,
                                                           Utils::stringToInt64(note.substr(time, receipt - time - 1)),
                                                           note.substr(receipt), answer);
}

// What a purchase brings to somebody whom the server has not named yet, by whichever feature it is credited.
class BoughtBeforeRegistration {
public:
    BoughtBeforeRegistration() {
        if (UserDetailManager::localUserId() < 1)
            for (const ECurrency currency : {ECurrency::COIN, ECurrency::GEMS, ECurrency::XP, ECurrency::FAMEPOINTS,
                                             ECurrency::BATTLE_PASS_POINTS})
                before[currency] = has(currency);
    }
    ~BoughtBeforeRegistration() {
        for (const auto& [currency, balance] : before)
            if (const int64_t brought = has(currency) - balance; brought > 0)
                wallet.addBoughtBeforeRegistration(currency, brought);
    }
    BoughtBeforeRegistration(const BoughtBeforeRegistration&) = delete;
    BoughtBeforeRegistration& operator=(const BoughtBeforeRegistration&) = delete;

private:
    int64_t has(ECurrency currency) const {
        return std::max<int64_t>(wallet.getUserBalance(currency), 0) + wallet.getPendingCurrency(currency);
    }

    UserCurrencyManager& wallet = UserCurrencyManager::getInstance();
    std::map<ECurrency, int64_t> before;
};

// Whether they can give a product now.
std::map<EInAppType, std::function<bool(const std::string&)>>& features() {
    static std::map<EInAppType, std::function<bool(const std::string&)>> asked;
    return asked;
}

// The feature that sells these gives what they bring.
bool isCreditedByItsFeature(EInAppType type) {
    using enum EInAppType;
    return type == PIGGY_BANK || type == SPIN_WHEEL_UPGRADE || type == BATTLE_PASS || type == META_GAME_KEY_PURCHASE ||
           type == POKER_BLITZ_EXTRA_TIME_PURCHASE;
}

} // namespace

PurchaseHelper& PurchaseHelper::getInstance() {
    static PurchaseHelper instance;
    static const bool isConnected = [] {
        PurchaseNativeHelper::getInstance().init();
        PurchaseNativeHelper::getInstance().setListener(&instance);
        ServerReports::getInstance().setTell(ServerReports::purchase, tellOfPurchase);
        return true;
    }();
    (void)isConnected;
    return instance;
}

void PurchaseHelper::payForProductId(const std::string& productId, bool validatedByServer) {
    if (!validatedByServer)
        return BaseSceneManager::notify("Please connect to the internet and try again!");
    if (AppConfig::isPurchaseBannedInLocale())
        return SignalManager::PurchaseBannedInLocaleButUserTriedToPurchase();
    if (PlayAgeSignalManager::getInstance().isPurchaseBanned())
        return SignalManager::PurchaseAttemptBlockedByPlayAgeSignalAPI();
    if (AppConfig::Ins().purchase_banned_for_user)
        return;
    StoreDiscountSaleManager::getInstance().noteTerms(productId);
    PurchaseNativeHelper::getInstance().purchase(productId);
}

void PurchaseHelper::updateUserPlayStoreBillingLocale() {
    const std::string locale = PlatformUtilities::getBillingCountryLocale();
    if (locale.empty())
        PurchaseNativeHelper::getInstance().fetchPlayStoreBillingLocale();
    else
        GameUserPreferences::Inst().setStringForKey(GameUserPreferencesKeys::PLAY_STORE_BILLING_LOCALE, locale);
}

void PurchaseHelper::askBeforeGrant(EInAppType type, std::function<bool(const std::string& productId)> canGive) {
    features()[type] = std::move(canGive);
}

void PurchaseHelper::zvonPurchaseFlowStarted(const ZvPurchaseProduct& product) {
    SignalManager::onPurchaseFlowStarted(product.name);
}

void PurchaseHelper::onInitialized(bool success) {
    engine::log("PurchaseHelper::onInitialized() :: success : %s", success ? "true" : "false");
}

void PurchaseHelper::onSuccess(const ZvPurchaseProduct& product) {
    ServerActivityIndicator::hide();
    engine::log("PurchaseHelper::onSuccess() :: id = %s, name = %s, title = %s, priceStr = %s, currencyCode = %s",
                product.id.c_str(), product.name.c_str(), product.title.c_str(), product.priceStr.c_str(),
                product.currencyCode.c_str());
    grant(product);
}

void PurchaseHelper::onFailure(const ZvPurchaseProduct& product, const std::string&) {
    ServerActivityIndicator::hide();
    engine::log("PurchaseHelper onFailure product.name = %s", product.name.c_str());
}

void PurchaseHelper::onCanceled(const ZvPurchaseProduct& product) {
    ServerActivityIndicator::hide();
    engine::log("PurchaseHelper onCanceled product.name = %s", product.name.c_str());
}

void PurchaseHelper::onRestored(const ZvPurchaseProduct& product) {
    engine::log("PurchaseHelper onRestored product.name = %s", product.name.c_str());
}

void PurchaseHelper::onProductRequestSuccess(const std::vector<ZvPurchaseProduct>& products) {
    for (const ZvPurchaseProduct& product : products) {
        InAppItemV2* item = InAppItemsManagerV2::getInstance().getItemWithId(product.name);
        if (!item) {
            engine::log("PurchaseHelper::onProductRequestSuccess()::ERROR:: item is null id = %s, name = %s",
                        product.id.c_str(), product.name.c_str());
            continue;
        }
        if (!product.priceStr.empty())
            item->setPriceStr(product.priceStr);
        item->setValidatedByServer(true);
    }
}

void PurchaseHelper::onProductRequestFailure(const std::string& message) {
    engine::log("PurchaseHelper onProductRequestFailure msg: %s", message.c_str());
}

void PurchaseHelper::grant(const ZvPurchaseProduct& product) {
    const std::string orderId = orderIdOf(product);
    if (isGranted(orderId))
        return;

    // The note that it was granted, and all that it brings: both or neither.
    const GameUserPreferences::OneWrite write;
    const BoughtBeforeRegistration bought;
    GameUserPreferences& preferences = GameUserPreferences::Inst();
    reportToServer(product);
    preferences.setIsUserPayer(true);
    const InAppItemV2* item = InAppItemsManagerV2::getInstance().getItemWithId(product.name);
    // A later version may know it, or its feature may be able to give it then, and the store repeats its result.
    if (!item)
        return;
    if (const auto feature = features().find(item->getType());
        feature != features().end() && !feature->second(product.name))
        return;
    rememberOrder(orderId);

    if (item->getType() == EInAppType::SAGAMAP_TIME_EXTENSION_PACK) {
        SignalManager::onSagamapTimeExtensionPackSuccess();
    } else if (item->getType() == EInAppType::VIP_MEMBERSHIP) {
        preferences.setBoolForKey(GameUserPreferencesKeys::HAS_VIP_MEMBERSHIP, true);
        SignalManager::onVIPMembershipGained();
        SignalManager::analytics_logInAppPurchase(product.id, product.transactionID);
    } else {
        // The shop offers it once.
        if (item->getType() == EInAppType::STARTER_PACK_SHOP)
            preferences.incrementIntegerForKey(InAppItemsManagerV2::getKeyForNumOfTimesItemPurchased(item), 0);
        SignalManager::analytics_logInAppPurchase(product.id, product.transactionID);
        creditCurrencies(*item, product);
    }
    SignalManager::onPurchaseSuccess(product.name);
}

void PurchaseHelper::creditCurrencies(const InAppItemV2& item, const ZvPurchaseProduct& product) {
    const EInAppType type = item.getType();
    const bool isRegular = type == EInAppType::RAGULAR || type == EInAppType::STARTER_PACK_SHOP;
    const ECurrencySource source = isRegular ? ECurrencySource::RAGULAR_INAPP : ECurrencySource::SALE_INAPP;
    GenericPrize::Prizes bought;

    if (!isCreditedByItsFeature(type)) {
        const bool isVip =
            GameUserPreferences::Inst().getBoolForKey(GameUserPreferencesKeys::HAS_VIP_MEMBERSHIP, false);
        const auto terms = StoreDiscountSaleManager::getInstance().takeTerms(item.getProductId());
        // What league and pass add. Sales bring what they say.
        const int64_t percent = EInAppType_isSaleItem(type) ? 0 : terms.bonus.league + terms.bonus.pass;
        const auto withBonuses = [isVip, percent](int64_t plain) {
            return plain * (isVip ? 2 : 1) + static_cast<int64_t>(static_cast<double>(percent * plain) / 100.0);
        };
        const int64_t amount = StoreDiscountSaleManager::addExtra(item.getCurrency1Amount(), terms.extraPercent);
        bought.push_back(GenericPrize::of(item.getCurrency1(), withBonuses(amount)));
        if (item.getCurrency2() != ECurrency::UNKNOWN)
            bought.push_back(GenericPrize::of(item.getCurrency2(), withBonuses(item.getCurrency2Amount())));
    }
    std::ranges::copy_if(item.getExtraRewards(), std::back_inserter(bought),
                         [](const auto& prize) { return prize && prize->amount >= 1; });
    GenericPrizeClaimHelper::claimPrizeMultiple(
        bought, source, {.forServer = AnalyticsDataHelper::CurrencySource::forPurchase(product.receipt)});
}
