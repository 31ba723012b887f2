#include "Classes/meta_game/MetaGameSystemConfig.h"
#include "Classes/meta_game/MetaGameSystemManager.h"
#include "Classes/store/EndingOffer.h"
#include "Classes/store/InAppItemsManagerV2.h"
#include "Classes/store/OfferNotes.h"
#include "app_core/events/FutureEventKeys.h"
#include "app_core/events/FutureEventTypes.h"
#include "app_core/events/FutureEventsManager.h"
#include "app_core/events/GameClock.h"
#include "app_core/settings/GameUserPreferences.h"
#include "app_core/ui_core/BaseSceneManager.h"
#include "app_core/wallet/ECurrencySource.h"
#include "app_core/wallet/GenericPrizeClaimHelper.h"

namespace {

// Preference for the number of extra times that were bought but not used yet.
constexpr const char* extraTimesKey = "POKER_BLITZ_EXTRA_TIMES";
// Preference for the number of keys that were bought for the next event.
constexpr const char* waitingKeysKey = "META_GAME_WAITING_KEYS";
// Preferences that store what the player was offered for a product. The product's id follows this prefix. The value
// lists the number of keys, then the currency and amount of each prize.
const std::string offeredKey = "META_GAME_OFFERED_KEYS_";

bool isExtraTime(const std::string& productId) {
    const auto items = InAppItemsManagerV2::getInstance().getAllItems(EInAppType::POKER_BLITZ_EXTRA_TIME_PURCHASE);
    return !items.empty() && items.front()->getProductId() == productId;
}

} // namespace

// Grants the keys or the extra time that the player has bought. The caller has an open OneWrite, so that these changes
// are saved atomically with the note that the order was granted.
void MetaGameSystemManager::onPurchase(const std::string& productId) {
    const GameUserPreferences::OneWrite together;
    if (isExtraTime(productId)) {
        GameUserPreferences& preferences = GameUserPreferences::Inst();
        preferences.setInt64ForKey(extraTimesKey, preferences.getInt64ForKey(extraTimesKey, 0) + 1);
    }
    if (!config)
        return;
    FutureEventsManager& records = FutureEventsManager::getInstance();
    records.clearAllFutureEventsByType(FutureEventTypes::metaGameInAppItem);
    const auto record = records.createFutureEvent(FutureEventTypes::metaGameInAppItem);
    record->addStringToMap(FutureEventKeys::PURCHASE_PRODUCT_ID, productId);
    record->expiryTime = config->getEndTime();
    records.addFutureEvent(record, false, {}, {});
    records.saveToFile();

    // The player has paid, so grant the offer even if the event has ended. Keys expire with their event, so late ones
    // are kept for the next.
    const auto offer = getPaidOffer(productId);
    if (!offer)
        return;
    GameUserPreferences::Inst().setint64VectorForKey(offeredKey + productId, {});
    if (canTakeBoughtKeys()) {
        addOrDeductUserKeys(config->collectableID, offer->numOfKeys, config->getEndTime());
    } else {
        GameUserPreferences& preferences = GameUserPreferences::Inst();
        preferences.setInt64ForKey(waitingKeysKey, preferences.getInt64ForKey(waitingKeysKey, 0) + offer->numOfKeys);
        BaseSceneManager::notify("Your keys are for the next event.");
    }
    GenericPrizeClaimHelper::claimPrizeMultiple(offer->prizes, ECurrencySource::META_GAME_KEY_PURCHASE);
}

void MetaGameSystemManager::noteOffer(const MetaGameKeyPurchaseOffer& offer) const {
    std::vector<int64_t> noted{offer.numOfKeys};
    for (const auto& prize : offer.prizes)
        noted.insert(noted.end(), {prize->prizeID, prize->amount});
    OfferNotes::getInstance().write(offer.productId, offeredKey + offer.productId, noted);
}

std::shared_ptr<MetaGameKeyPurchaseOffer> MetaGameSystemManager::getPaidOffer(const std::string& productId) const {
    const auto noted = GameUserPreferences::Inst().getint64VectorForKey(offeredKey + productId, {});
    if (noted.empty())
        return config ? config->getKeyPurchaseOffer(productId) : nullptr;
    const auto offer = std::make_shared<MetaGameKeyPurchaseOffer>();
    offer->numOfKeys = noted[0];
    for (size_t i = 1; i + 1 < noted.size(); i += 2)
        offer->prizes.push_back(GenericPrize::of(static_cast<ECurrency>(noted[i]), noted[i + 1]));
    return offer;
}

bool MetaGameSystemManager::canTakeBoughtKeys() const {
    return config && GameClock::isServerTimeKnown() && !GameClock::isOver(config->getEndTime() - EndingOffer::closed);
}

void MetaGameSystemManager::addWaitingKeys() {
    GameUserPreferences& preferences = GameUserPreferences::Inst();
    const int64_t keys = preferences.getInt64ForKey(waitingKeysKey, 0);
    if (keys <= 0 || !sanityCheck() || !canTakeBoughtKeys())
        return;
    const GameUserPreferences::OneWrite together;
    preferences.setInt64ForKey(waitingKeysKey, 0);
    addOrDeductUserKeys(config->collectableID, keys, config->getEndTime());
}

std::vector<std::shared_ptr<MetaGameKeyPurchaseOffer>> MetaGameSystemManager::getMetaGameKeyPurchaseOffers() const {
    return sanityCheck() ? config->metaGameKeyPurchaseOffers : MetaGameKeyPurchaseOffer::Records{};
}

std::shared_ptr<MetaGameKeyPurchaseOffer>
MetaGameSystemManager::getPurchaseOfferFromProductId(const std::string& productId) const {
    return sanityCheck() ? config->getKeyPurchaseOffer(productId) : nullptr;
}

std::shared_ptr<MetaGamePurchaseLevel>
MetaGameSystemManager::getPurchaseLevelFromProductId(const std::string& productId) const {
    if (sanityCheck())
        for (const auto& level : config->metaGamePurchaseLevels)
            if (level->productId == productId)
                return level;
    return nullptr;
}

std::shared_ptr<MetaGamePurchaseLevel> MetaGameSystemManager::getPurchaseLevelFromId(int32_t id) const {
    if (sanityCheck())
        for (const auto& level : config->metaGamePurchaseLevels)
            if (level->id == id)
                return level;
    return nullptr;
}

InAppItemV2* MetaGameSystemManager::getCurrentInAppItem() const {
    int32_t next = 1;
    const auto last = FutureEventsManager::getInstance().getFutureEventsByType(FutureEventTypes::metaGameInAppItem);
    if (!last.empty())
        if (const auto bought =
                getPurchaseLevelFromProductId(last.front()->getStringFromMap(FutureEventKeys::PURCHASE_PRODUCT_ID, "")))
            next = bought->id + 1;
    auto level = getPurchaseLevelFromId(next);
    // The player has already bought the highest level, so offer it again.
    if (!level)
        level = getPurchaseLevelFromId(next - 1);
    return level ? InAppItemsManagerV2::getInstance().getItemWithId(level->productId) : nullptr;
}

bool MetaGameSystemManager::hasExtraTime() const {
    return GameUserPreferences::Inst().getInt64ForKey(extraTimesKey, 0) > 0;
}

bool MetaGameSystemManager::takeExtraTime() {
    if (!hasExtraTime())
        return false;
    GameUserPreferences& preferences = GameUserPreferences::Inst();
    preferences.setInt64ForKey(extraTimesKey, preferences.getInt64ForKey(extraTimesKey, 0) - 1);
    return true;
}
