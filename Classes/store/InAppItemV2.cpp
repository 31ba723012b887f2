/*
 * Holds the data of one item on sale and merges the server's JSON into it. Most members that the
 * JSON lacks keep their values, so the definitions in the app survive a partial update. Comparison
 * prices aren't stored here: each call looks them up by product id in InAppItemsManagerV2, so they
 * follow later price changes. Removing and finding an extra reward share one predicate, so both
 * agree on what counts as the same prize.
 */
#include "Classes/store/InAppItemV2.h"

#include "Classes/store/InAppItemsManagerV2.h"
#include "app_core/text/JsonMembers.h"
#include "app_core/text/ZvJsonUtils.h"
#include "app_core/wallet/GenericPrizeValidator.h"
#include "engine/core/Core.h"

namespace {

void readAndLog(const rapidjson::Value& json, const char* key, std::string& out) {
    readMember(json, key, out);
    // Without this check, the log would show the old value as if the server had just sent it.
    if (json.HasMember(key))
        engine::log("%s: %s", key, out.c_str());
}

template <typename Enum>
void readName(const rapidjson::Value& json, const char* key, Enum (*fromString)(const std::string&), Enum& out) {
    // A missing key leaves the current value alone instead of resetting it to a default.
    if (const auto member = json.FindMember(key); member != json.MemberEnd())
        out = fromString(member->value.Get<std::string>());
}

std::string priceOf(const std::string& productId) {
    // An empty id means that there is no pack to compare with. It gives the same empty price as an
    // id that isn't in the catalogue.
    const InAppItemV2* item = productId.empty() ? nullptr : InAppItemsManagerV2::getInstance().getItemWithId(productId);
    return item ? item->getPriceStr() : "";
}

// Type and id must both match, because the same id can stand for different prizes under different
// types. Both are captured by value, since the predicate outlives this call.
auto isReward(GenericPrize::EType type, int32_t id) {
    return
        [type, id](const std::shared_ptr<GenericPrize>& prize) { return prize->type == type && prize->prizeID == id; };
}

} // namespace

// Members that aren't listed here keep the defaults of the class, such as UNKNOWN for the second
// currency and -1 for the sale times.
InAppItemV2::InAppItemV2(const std::string& product, const std::string& price, int64_t amount, bool active,
                         EInAppType kind, ECurrency currency)
    : productId(product), type(kind), priceStr(price), currency1(currency), currency1Amount(amount), isActive(active) {}

void InAppItemV2::populateFromJson(const rapidjson::Value& json) {
    if (!json.IsObject())
        return;
    // This can move the item to another group, because InAppItemsManagerV2::getAllItems filters by
    // the current type.
    readName(json, "type", EInAppType_fromString, type);
    readMember(json, "priceValue", priceValue);
    readName(json, "currency1", ECurrency_fromString, currency1);
    readName(json, "currency2", ECurrency_fromString, currency2);
    readMember(json, "currency1Amount", currency1Amount);
    readMember(json, "currency2Amount", currency2Amount);
    readAndLog(json, "saleAgainstProductId1", saleAgainstProductId1);
    readAndLog(json, "saleAgainstProductId2", saleAgainstProductId2);
    readMember(json, "isActive", isActive);
    readMember(json, "doSupportAdaptivePurchase", doSupportAdaptivePurchase);
    readMember(json, "shouldShowInPacks", shouldShowInPacks);
    readMember(json, "saleStartTime", saleStartTime);
    readMember(json, "saleEndTime", saleEndTime);
    readMember(json, "validityDuration", validityDuration);
    readAndLog(json, "assetsZIPURL", assetsZIPURL);
    readAndLog(json, "assetsVersionURL", assetsVersionURL);
    readAndLog(json, "assetsLocalStoragePath", assetsLocalStoragePath);
    readMember(json, "hasDashboardIcon", hasDashboardIcon);
    readMember(json, "saleVisibilityPriority", saleVisibilityPriority);
    readMember(json, "priorityInPacks", priorityInPacks);
    // Unlike the other members, this one is reset if the JSON object doesn't contain it.
    salePopupOpacity = 255;
    readMember(json, "salePopupOpacity", salePopupOpacity);
    std::map<std::string, int64_t> numbers;
    ZvJsonUtils::extractInt64MapFromJson(json, numbers, "genericStrLongMap1");
    // Merging key by key keeps the numbers that only the app has set. If the server sends other
    // keys, battlePassLevel stays as it was.
    for (const auto& [key, value] : numbers)
        genericStrLongMap1[key] = value;

    const auto rewards = json.FindMember("extraRewards");
    const auto validator = InAppItemsManagerV2::getInstance().getRewardValidator();
    // Unlike the map above, the list is replaced as a whole, including rewards that the app has
    // added itself. Without an array or a validator, the old rewards stay.
    if (rewards != json.MemberEnd() && rewards->value.IsArray() && validator)
        extraRewards = validator->getValidRewards(GenericPrize::createVectorFromJsonObject(rewards->value));
}

std::string InAppItemV2::getSaleAgainstPrice1() const {
    return priceOf(saleAgainstProductId1);
}

std::string InAppItemV2::getSaleAgainstPrice2() const {
    return priceOf(saleAgainstProductId2);
}

void InAppItemV2::removeExtraReward(GenericPrize::EType prizeType, int32_t prizeId) {
    // Removes each match, not just the first one. If there is none, nothing changes.
    std::erase_if(extraRewards, isReward(prizeType, prizeId));
}

std::shared_ptr<GenericPrize> InAppItemV2::getSpecificRewardFromExtraRewards(GenericPrize::EType prizeType,
                                                                             int32_t prizeId) const {
    const auto found = std::ranges::find_if(extraRewards, isReward(prizeType, prizeId));
    // The caller shares the prize with this item, so a change to it shows up here too.
    return found == extraRewards.end() ? nullptr : *found;
}

int64_t InAppItemV2::getIntegerFromMap(const std::string& key, int64_t defaultValue) const {
    const auto found = genericStrLongMap1.find(key);
    // A stored 0 is returned as 0. The default is only for a key that is absent.
    return found == genericStrLongMap1.end() ? defaultValue : found->second;
}
