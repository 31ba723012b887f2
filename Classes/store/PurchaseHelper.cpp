/*
 * Takes a purchase from the checks before the payment to the credit in the wallet.
 * payForProductId() saves the offer's terms and then starts the payment, whose result comes back
 * through the listener methods. onSuccess() drops repeated orders, reports new ones to the server
 * and tries to grant them. An order whose amounts or feature aren't ready stays in `waiting`, and
 * listen() has it tried again after updates. The ids of granted and reported orders are kept in
 * the preferences, so that repeats are recognised after a restart too.
 */
#include "Classes/store/PurchaseHelper.h"

#include "Classes/store/InAppItemsManagerV2.h"
#include "Classes/store/OfferNotes.h"
#include "Classes/store/PurchaseBonus.h"
#include "Classes/store/PurchaseNativeHelper.h"
#include "Classes/store/StoreDiscountSaleManager.h"
#include "app_core/account/PlayAgeSignalManager.h"
#include "app_core/account/UserDetailManager.h"
#include "app_core/events/SignalManager.h"
#include "app_core/http/RestAPIDataState.h"
#include "app_core/http/ServerReports.h"
#include "app_core/http/ServerRestAPI.h"
#include "app_core/settings/AppConfig.h"
#include "app_core/settings/GameUserPreferences.h"
#include "app_core/settings/PlatformUtilities.h"
#include "app_core/text/Utils.h"
#include "app_core/ui_core/BaseSceneManager.h"
#include "app_core/ui_core/GameSoundManager.h"
#include "app_core/ui_core/ServerActivityIndicator.h"
#include "app_core/wallet/AnalyticsDataHelper.h"
#include "app_core/wallet/GenericPrizeClaimHelper.h"
#include "app_core/wallet/UserCurrencyManager.h"
#include "engine/core/Core.h"
#include "engine/core/Log.h"

#include <fmt/format.h>

namespace {

// Preference keys for the ids of the latest orders that were granted, and of those that were reported to the server.
// The newest comes last.
constexpr const char* grantedOrdersKey = "GRANTED_PURCHASE_ORDERS";
constexpr const char* reportedOrdersKey = "REPORTED_PURCHASE_ORDERS";
// Limits the growth of both lists. A repeated order is recognised as long as fewer than 100 newer
// ones have been added to the list since.
constexpr size_t rememberedOrders = 100;

// The lists of orders are saved as one string with a line break between the ids, so an id must not
// contain a line break itself. Compare and save ids only in this form.
std::string orderIdOf(const ZvPurchaseProduct& product) {
    return Utils::toSingleLine(product.transactionID);
}

std::vector<std::string> ordersIn(const char* key) {
    return Utils::split(GameUserPreferences::Inst().getStringForKey(key, ""), '\n');
}

// An order without an id can't be recognised, so it never counts as remembered. remember() skips
// it for the same reason.
bool isRemembered(const char* key, const std::string& orderId) {
    const auto orders = ordersIn(key);
    return !orderId.empty() && std::ranges::find(orders, orderId) != orders.end();
}

void remember(const char* key, const std::string& orderId) {
    if (orderId.empty())
        return;
    auto orders = ordersIn(key);
    orders.push_back(orderId);
    // With 101 ids, this erases the first one, which is the oldest, and keeps the other 100.
    if (orders.size() > rememberedOrders)
        orders.erase(orders.begin(), orders.end() - rememberedOrders);
    GameUserPreferences::Inst().setStringForKey(key, Utils::join(orders, "\n"));
}

// Reports the order to the server, but only once, however often the store repeats it. The report's note consists of the
// player's chips, the time and the receipt, separated by commas.
void reportToServer(const ZvPurchaseProduct& product) {
    // This list is separate from that of the granted orders, since an order can be reported long
    // before it's granted. If the store repeats a waiting order after a restart, it can then be
    // granted without a second report.
    if (isRemembered(reportedOrdersKey, orderIdOf(product)))
        return;
    remember(reportedOrdersKey, orderIdOf(product));
    // The balance and the time are those of the moment before the grant, even if the report is
    // sent later. The receipt comes last, so it may contain commas: tellOfPurchase() splits the
    // note at the first two only.
    const std::string note = fmt::format("{},{},{}", UserCurrencyManager::getInstance().getUserBalance(ECurrency::COIN),
                                         AppConfig::Ins().getCurrentServerTimeSecs(), product.receipt);
    ServerReports::getInstance().mark(ServerReports::purchase, orderIdOf(product), note);
    ServerReports::getInstance().tell(ServerReports::purchase, orderIdOf(product));
}

// Takes apart the note that reportToServer() has built. `time` and `receipt` are the positions
// where these parts begin. For "500,1700,abc", the commas are at 3 and 8, so `time` is 4 and
// `receipt` is 9, which gives 500, 1700 and "abc".
void tellOfPurchase(const std::string&, const std::string& note, const ServerReports::Answer& answer) {
    // If there is no comma, find() returns npos. The minimum then limits the position to the end
    // of the note, since substr() throws if it starts beyond that. For an empty note, size() - 1
    // wraps around to npos, and adding 1 gives 0.
    const size_t time = std::min(note.find(','), note.size() - 1) + 1;
    const size_t receipt = std::min(note.find(',', time), note.size() - 1) + 1;
    ServerRestAPI::getInstance().sendPurchaseEventOnServer(Utils::stringToInt64(note.substr(0, time - 1)), 0,
                                                           Utils::stringToInt64(note.substr(time, receipt - time - 1)),
                                                           note.substr(receipt), answer);
}

// While this object exists, everything that is added to the player's balances is recorded as bought, whichever feature
// credits it.
class NoteOfBought {
public:
    // Takes a snapshot of the balances, with which the destructor compares the later ones. Create
    // the object before anything is credited. A currency that isn't in this list isn't recorded as
    // bought.
    NoteOfBought() {
        for (const ECurrency currency :
             {ECurrency::COIN, ECurrency::GEMS, ECurrency::XP, ECurrency::FAMEPOINTS, ECurrency::BATTLE_PASS_POINTS})
            before[currency] = has(currency);
    }
    // Records only increases. If a balance and its pending amount together grow from 1000 to 1500,
    // 500 are noted as bought. If they are unchanged or have fallen, nothing is.
    ~NoteOfBought() {
        for (const auto& [currency, balance] : before)
            if (const int64_t brought = has(currency) - balance; brought > 0)
                wallet.noteBought(currency, brought);
    }
    // A copy would have a destructor too, which would record the same increase a second time.
    NoteOfBought(const NoteOfBought&) = delete;
    NoteOfBought& operator=(const NoteOfBought&) = delete;

private:
    // Includes the pending amount, so that a credit counts even if it hasn't reached the balance
    // yet, and moving it there later changes nothing. A negative balance counts as 0. Otherwise,
    // going from -1 to 500 would be recorded as 501.
    int64_t has(ECurrency currency) const {
        return std::max<int64_t>(wallet.getUserBalance(currency), 0) + wallet.getPendingCurrency(currency);
    }

    UserCurrencyManager& wallet = UserCurrencyManager::getInstance();
    std::map<ECurrency, int64_t> before;
};

// For each type of item that can't always be delivered: a function that returns whether a product can be delivered now.
std::map<EInAppType, std::function<bool(const std::string&)>>& features() {
    // Created on first use, so that features can register through askBeforeGrant() at any time,
    // even before PurchaseHelper's instance exists.
    static std::map<EInAppType, std::function<bool(const std::string&)>> asked;
    return asked;
}

// Returns whether purchases of this type are credited by the feature that sells them, not by PurchaseHelper.
bool isCreditedByItsFeature(EInAppType type) {
    using enum EInAppType;
    // For these types, creditCurrencies() leaves out the currencies of the terms, and
    // isAmountKnown() doesn't wait for the server's list. A new type whose feature credits it
    // while onPurchaseSuccess is emitted belongs here, or its currencies could be credited twice.
    return type == PIGGY_BANK || type == SPIN_WHEEL_UPGRADE || type == BATTLE_PASS || type == META_GAME_KEY_PURCHASE ||
           type == POKER_BLITZ_EXTRA_TIME_PURCHASE;
}

// Returns whether it's known what the item brings. The server sets the amounts of sales and discounts. The terms of an
// offer are noted on this device, unless the player bought it on another phone or has reinstalled the game since.
bool isAmountKnown(const InAppItemV2& item) {
    // These cases don't depend on the server's list: the first two types bring no currencies in
    // grant(), features know their own amounts, and noted terms already say what the player gets.
    const EInAppType type = item.getType();
    if (type == EInAppType::VIP_MEMBERSHIP || type == EInAppType::SAGAMAP_TIME_EXTENSION_PACK ||
        isCreditedByItsFeature(type) || StoreDiscountSaleManager::getInstance().areTermsNoted(item))
        return true;
    // Without noted terms, the amounts come from the current list. The order has to wait until the
    // list and the battle pass's bonus are there, since it's granted only once and a missing part
    // couldn't be added afterwards.
    return InAppItemsManagerV2::getInstance().getDSForItemList().hasCome() && PurchaseBonus::isPassKnown() &&
           item.getCurrency1Amount() > 0;
}

// Types without a registered function need only a known amount. The feature is asked last, and
// only if the amount is known.
bool canGrant(const InAppItemV2& item) {
    const auto feature = features().find(item.getType());
    return isAmountKnown(item) && (feature == features().end() || feature->second(item.getProductId()));
}

} // namespace

// The instance is complete before it's connected, since the second static is initialised after the
// first. init() comes before setListener(), so the products from the local file are known when
// results that arrived early are passed on. Being static, the connection is made only once.
PurchaseHelper& PurchaseHelper::getInstance() {
    static PurchaseHelper instance;
    static const bool isConnected = [] {
        PurchaseNativeHelper::getInstance().init();
        PurchaseNativeHelper::getInstance().setListener(&instance);
        instance.listen();
        return true;
    }();
    (void)isConnected;
    return instance;
}

// Works without the instance, so it doesn't connect to the phone's store.
void PurchaseHelper::registerReports() {
    ServerReports::getInstance().setTell(ServerReports::purchase, tellOfPurchase);
}

// Retries the waiting orders whenever the server's list or a configuration has been updated. This happens in the next
// frame, after all other listeners have processed the update.
void PurchaseHelper::listen() {
    // Several updates can each schedule a retry. That does no harm, since grantWaiting() does
    // nothing if no order is waiting.
    const auto tryAgain = [this] { engine::onMainThread([this] { grantWaiting(); }); };
    // The connections are kept in members, so they last as long as the instance. Other types of
    // data are ignored, as they don't change what an order brings.
    lists = SignalManager::onRestServerDataChange.connect([tryAgain](const RestAPIDataState& state) {
        if (state.dataType == RestAPIDataState::SALES || state.dataType == RestAPIDataState::CDN_CONFIG)
            tryAgain();
    });
    serverTimes = SignalManager::onConfigUpdateFromServer.connect(tryAgain);
}

// Runs through the conditions one by one and stops at the first that isn't met. Nothing is saved
// until all are met, so a refused tap can't replace the notes of an earlier order that may still
// be delivered.
void PurchaseHelper::payForProductId(const std::string& productId, bool validatedByServer,
                                     const std::function<void()>& noteOffer) {
    if (!validatedByServer) {
        engine::warn("PurchaseHelper: neither the server nor the store knows %s yet. Is it in store_products.json?",
                     productId.c_str());
        return BaseSceneManager::notify("Please connect to the internet and try again!");
    }
    // The first two bans emit a signal, to which the UI can react. The ban of a single user ends
    // the purchase without one.
    if (AppConfig::isPurchaseBannedInLocale())
        return SignalManager::PurchaseBannedInLocaleButUserTriedToPurchase();
    if (PlayAgeSignalManager::getInstance().isPurchaseBanned())
        return SignalManager::PurchaseAttemptBlockedByPlayAgeSignalAPI();
    if (AppConfig::Ins().purchase_banned_for_user)
        return;
    // The terms must be saved before the payment starts. Its result may come much later, when the
    // sale is over or the app has been restarted, and the order is then granted by these terms.
    if (const InAppItemV2* item = InAppItemsManagerV2::getInstance().getItemWithId(productId))
        StoreDiscountSaleManager::getInstance().noteTerms(*item);
    if (noteOffer)
        noteOffer();
    PurchaseNativeHelper::getInstance().purchase(productId);
}

void PurchaseHelper::updateUserPlayStoreBillingLocale() {
    const std::string locale = PlatformUtilities::getBillingCountryLocale();
    // The fetch returns nothing here, so the preference keeps its old value for now. It's updated
    // by a later call of this method that finds the locale.
    if (locale.empty())
        PurchaseNativeHelper::getInstance().fetchPlayStoreBillingLocale();
    else
        GameUserPreferences::Inst().setStringForKey(GameUserPreferencesKeys::PLAY_STORE_BILLING_LOCALE, locale);
}

void PurchaseHelper::askBeforeGrant(EInAppType type, std::function<bool(const std::string& productId)> canGive) {
    // There is one function for each type. Registering another one replaces the first.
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
    // An order can be repeated while it waits in this session or after it was granted. Waiting
    // orders aren't in the saved list, so both places must be checked.
    const std::string orderId = orderIdOf(product);
    const bool waits = !orderId.empty() && std::ranges::find(waiting, orderId, orderIdOf) != waiting.end();
    if (waits || isRemembered(grantedOrdersKey, orderId))
        return;
    // Comes after the check for repeats. Otherwise, a repeat of an old order could delete the
    // replaced notes while a new payment for the same product is still open, and undo() couldn't
    // restore them.
    OfferNotes::getInstance().settle(product.name);
    // Lasts until the end of the method, so it covers the report, the payer flag and the grant.
    const GameUserPreferences::OneWrite together;
    // The report doesn't depend on the grant, so the server also learns of orders that have to
    // wait.
    reportToServer(product);
    GameUserPreferences::Inst().setIsUserPayer(true);
    // A waiting order isn't saved as granted. When the store reports it again after a restart, it
    // therefore passes the check above.
    if (!grant(product))
        waiting.push_back(product);
}

void PurchaseHelper::onFailure(const ZvPurchaseProduct& product, const std::string&) {
    ServerActivityIndicator::hide();
    OfferNotes::getInstance().undo(product.name, false);
    engine::log("PurchaseHelper onFailure product.name = %s", product.name.c_str());
}

void PurchaseHelper::onCanceled(const ZvPurchaseProduct& product) {
    ServerActivityIndicator::hide();
    // The flag matters only if there was no earlier note. The new one then stays, but is marked as
    // cancelled, and the next write() doesn't keep it as a note to restore.
    OfferNotes::getInstance().undo(product.name, true);
    engine::log("PurchaseHelper onCanceled product.name = %s", product.name.c_str());
}

void PurchaseHelper::onRestored(const ZvPurchaseProduct& product) {
    engine::log("PurchaseHelper onRestored product.name = %s", product.name.c_str());
}

void PurchaseHelper::onProductRequestSuccess(const std::vector<ZvPurchaseProduct>& products) {
    // Products are matched with the catalogue by name, not by id. One that the catalogue doesn't
    // know is skipped without stopping the others.
    for (const ZvPurchaseProduct& product : products) {
        InAppItemV2* item = InAppItemsManagerV2::getInstance().getItemWithId(product.name);
        if (!item) {
            engine::log("PurchaseHelper::onProductRequestSuccess()::ERROR:: item is null id = %s, name = %s",
                        product.id.c_str(), product.name.c_str());
            continue;
        }
        // The store's details may not have arrived yet, in which case the price is empty. The item
        // then keeps the price that it has.
        if (!product.priceStr.empty())
            item->setPriceStr(product.priceStr);
        item->setValidatedByServer(true);
    }
}

void PurchaseHelper::onProductRequestFailure(const std::string& message) {
    engine::log("PurchaseHelper onProductRequestFailure msg: %s", message.c_str());
}

void PurchaseHelper::grantWaiting() {
    // Empties `waiting` before the loop. grant() emits signals, and a listener that adds an order
    // to `waiting` would otherwise change the list during the iteration. Orders that still can't
    // be granted are put back in the same sequence.
    for (const ZvPurchaseProduct& product : std::exchange(waiting, {}))
        if (!grant(product))
            waiting.push_back(product);
}

// Either returns false before anything has changed, so that the order can be tried again, or
// grants it completely.
bool PurchaseHelper::grant(const ZvPurchaseProduct& product) {
    // If the item is unknown, a later version may know it. The store will report the order again.
    const InAppItemV2* item = InAppItemsManagerV2::getInstance().getItemWithId(product.name);
    if (!item || !canGrant(*item))
        return false;

    // Save atomically that the order was granted, and everything that it brings.
    const GameUserPreferences::OneWrite write;
    // Declared after `write`, so it's destroyed first, and the bought amounts are recorded while
    // the write is still open. It must be created before the first credit.
    const NoteOfBought bought;
    GameUserPreferences& preferences = GameUserPreferences::Inst();
    // From here on, the order counts as granted and onSuccess() ignores repeats. Every check that
    // can refuse it must therefore come before this line.
    remember(grantedOrdersKey, orderIdOf(product));

    if (item->getType() == EInAppType::SAGAMAP_TIME_EXTENSION_PACK) {
        SignalManager::onSagamapTimeExtensionPackSuccess();
    } else if (item->getType() == EInAppType::VIP_MEMBERSHIP) {
        // Saved before the signal, so that listeners already see the membership. Later packs are
        // doubled by creditCurrencies() because of it.
        preferences.setBoolForKey(GameUserPreferencesKeys::HAS_VIP_MEMBERSHIP, true);
        SignalManager::onVIPMembershipGained();
        SignalManager::analytics_logInAppPurchase(product.id, product.transactionID);
    } else {
        // Count the purchase, since the shop offers this pack only once.
        if (item->getType() == EInAppType::STARTER_PACK_SHOP)
            preferences.incrementIntegerForKey(InAppItemsManagerV2::getKeyForNumOfTimesItemPurchased(item), 0);
        SignalManager::analytics_logInAppPurchase(product.id, product.transactionID);
        creditCurrencies(*item, product);
    }
    // Must stay within the lifetime of `write` and `bought`. What a feature credits while handling
    // this signal is then saved with the order and recorded as bought.
    SignalManager::onPurchaseSuccess(product.name);
    return true;
}

// Builds one list from the currencies of the terms and the extra rewards, then claims it in one
// go. Features that credit their own purchases get only the extra rewards from here.
void PurchaseHelper::creditCurrencies(const InAppItemV2& item, const ZvPurchaseProduct& product) {
    const EInAppType type = item.getType();
    const bool isRegular = type == EInAppType::RAGULAR || type == EInAppType::STARTER_PACK_SHOP;
    const ECurrencySource source = isRegular ? ECurrencySource::RAGULAR_INAPP : ECurrencySource::SALE_INAPP;
    GenericPrize::Prizes bought;

    // Needed for every type, since the extra rewards are added even if the feature credits the
    // rest.
    const auto terms = StoreDiscountSaleManager::getInstance().takeTerms(item);
    if (!isCreditedByItsFeature(type)) {
        const bool isVip =
            GameUserPreferences::Inst().getBoolForKey(GameUserPreferencesKeys::HAS_VIP_MEMBERSHIP, false);
        for (const auto& prize : terms.currencies) {
            // The bonus is a percentage of the simple amount, and VIP members get only that amount
            // doubled, not the bonus. With 1000 chips and 25 percent, the bonus is 250, so a VIP
            // member gets 2250 and others get 1250. Fractions are cut off: 15 percent of 999 is
            // 149.85, which gives 149.
            const auto bonus = static_cast<int64_t>(static_cast<double>(terms.bonusPercent * prize->amount) / 100.0);
            bought.push_back(GenericPrize::of(ECurrency{prize->prizeID}, prize->amount * (isVip ? 2 : 1) + bonus));
        }
    }
    // Rewards with an amount of 0 are left out, so they neither reach the claim nor cause the
    // sound below.
    std::ranges::copy_if(terms.extraRewards, std::back_inserter(bought),
                         [](const auto& prize) { return prize->amount >= 1; });
    GenericPrizeClaimHelper::claimPrizeMultiple(
        bought, source, {.forServer = AnalyticsDataHelper::CurrencySource::forPurchase(product.receipt)});
    // In the lobby, the chips of a sale fly to the wallet with a sound of their own.
    const bool fly = !isRegular && !BaseSceneManager::getInst()->getGameManager() &&
                     GenericPrize::getCurrencyPrizeFromVector(bought, static_cast<int32_t>(ECurrency::COIN)) > 0;
    // The list is empty if, for example, a feature credits the purchase itself and there are no
    // extra rewards. During a game, nothing flies, so this sound is played for sales as well.
    if (!bought.empty() && !fly)
        GameSoundManager::getInstance().playEffect("sounds/chip_credit_sound_v2.mp3");
}
