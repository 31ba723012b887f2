/*
 * Checks single items of the store: the spelling of their types, how JSON from the server changes
 * their fields and extra rewards, and how the manager finds them. The tests don't load the real
 * catalogue but put their own items into the shared manager with add(), and json() supplies the
 * server's data. The search by type expects exactly the items that it added, so it needs a manager
 * without others of these types.
 */
#include "Classes/store/InAppItemsManagerV2.h"
#include "Classes/store/TimeExtensionByPackSpecs.h"
#include "app_core/wallet/GenericPrizeValidator.h"

#include <gtest/gtest.h>

namespace {

// Uses EXPECT, because ASSERT can't be used in a function that returns a value.
rapidjson::Document json(const std::string& text) {
    rapidjson::Document document;
    document.Parse(text.c_str());
    EXPECT_FALSE(document.HasParseError()) << text;
    return document;
}

// Creates an item that costs $ 4.99 and brings 500 of `currency`. The manager takes ownership, so
// the returned pointer is only borrowed from it.
InAppItemV2* add(const std::string& id, EInAppType type, ECurrency currency, ECurrency second = ECurrency::UNKNOWN) {
    auto item = std::make_unique<InAppItemV2>(id, "$ 4.99", 500, true, type, currency);
    item->setCurrency2(second);
    InAppItemsManagerV2::getInstance().addInAppItem(std::move(item));
    return InAppItemsManagerV2::getInstance().getItemWithId(id);
}

// Joins the ids in the order of the list. Each is followed by a space, the last one too, as the
// expected texts show.
std::string ids(const std::vector<InAppItemV2*>& items) {
    std::string text;
    for (const InAppItemV2* item : items)
        text += item->getProductId() + " ";
    return text;
}

} // namespace

TEST(InAppItemV2, TypesKeepTheirSpelling) {
    // Pins both the numbers and the texts. The server sends the types as text, so even an odd
    // spelling such as RAGULAR must stay, or its items would no longer be recognised.
    const std::tuple<int, const char*, bool> cases[] = {
        {0, "RAGULAR", false},     {4, "VIP_MEMBERSHIP", true},      {11, "SAGAMAP_TIME_EXTENSION_PACK", false},
        {14, "PIGGY_BANK", false}, {17, "STARTER_PACK_SHOP", false}, {19, "POKER_BLITZ_EXTRA_TIME_PURCHASE", true},
    };
    for (const auto& [value, text, isSale] : cases) {
        EXPECT_EQ(EInAppType_toString(EInAppType{value}), text);
        EXPECT_EQ(EInAppType_fromString(text), EInAppType{value});
        EXPECT_EQ(EInAppType_isSaleItem(EInAppType{value}), isSale) << text;
    }
    // Numbers without a text can still count as sales, as 13 and 25 do.
    for (const auto& [value, isSale] : {std::pair{-1, false}, {13, true}, {25, true}}) {
        EXPECT_EQ(EInAppType_toString(EInAppType{value}), "UNKNOWN");
        EXPECT_EQ(EInAppType_isSaleItem(EInAppType{value}), isSale) << value;
    }
    for (const char* text : {"", "UNKNOWN", "ragular"})
        EXPECT_EQ(EInAppType_fromString(text), EInAppType::UNKNOWN) << text;
}

TEST(InAppItemV2, IsUpdatedWithTheServersFields) {
    InAppItemV2* item = add("pack", EInAppType::RAGULAR, ECurrency::GEMS);
    // Must be in the catalogue before the update below, which looks up its price by its id.
    add("dearer", EInAppType::RAGULAR, ECurrency::GEMS)->setPriceStr("$ 9.99");
    item->setSalePopupOpacity(10);
    item->setKeyValueInGenericStrLongMap1("old", 1);
    item->setKeyValueInGenericStrLongMap1("both", 2);

    // Anything but an object is ignored.
    item->populateFromJson(json("[]"));
    EXPECT_EQ(item->getSalePopupOpacity(), 10);

    // Covers how each kind of field is merged. Currency 1, its amount and the active flag are
    // missing and keep their values, while the missing opacity goes back to 255. The price of
    // "dearer" is copied as the original price, and the unknown "nowhere" leaves an empty one. In
    // the map, "both" changes from 2 to 3, "old" stays, and "text" is skipped because its value
    // isn't a number.
    item->populateFromJson(json(R"({"type": "KING_SALE", "priceValue": 5, "currency2": "XP", "currency2Amount": 7,
        "saleAgainstProductId1": "dearer", "saleAgainstProductId2": "nowhere", "shouldShowInPacks": false,
        "validityDuration": 7200, "genericStrLongMap1": {"both": 3, "new": 4, "text": "5"}})"));
    EXPECT_EQ(item->getType(), EInAppType::KING_SALE);
    EXPECT_EQ(item->getPriceValue(), 5);
    EXPECT_EQ(item->getCurrency1(), ECurrency::GEMS);
    EXPECT_EQ(item->getCurrency1Amount(), 500);
    EXPECT_EQ(item->getCurrency2(), ECurrency::XP);
    EXPECT_EQ(item->getCurrency2Amount(), 7);
    EXPECT_EQ(item->getOriginalPriceString1(), "$ 9.99");
    EXPECT_EQ(item->getOriginalPriceString2(), "");
    EXPECT_TRUE(item->getIsActive());
    EXPECT_FALSE(item->getShouldShowInPacks());
    EXPECT_EQ(item->getValidityDuration(), 7200);
    EXPECT_EQ(item->getSalePopupOpacity(), 255) << "a missing opacity must return to its default";
    EXPECT_EQ(item->getGenericStrLongMap1(), (std::map<std::string, int64_t>{{"old", 1}, {"both", 3}, {"new", 4}}));

    // Fields are applied one after the other and aren't rolled back: the amount is already 9 when
    // the wrong type of isActive throws.
    EXPECT_THROW(item->populateFromJson(json(R"({"currency1Amount": 9, "isActive": "no"})")), std::logic_error);
    EXPECT_EQ(item->getCurrency1Amount(), 9);
}

TEST(InAppItemV2, AcceptsOnlyAllowedExtraRewards) {
    InAppItemV2* item = add("pack", EInAppType::RAGULAR, ECurrency::COIN);
    const auto rewards = [item] { return GenericPrize::getDisplayStringFromVector(item->getExtraRewards()); };
    // A reward that is there from the start, to show whether an update replaces it or leaves it
    // alone.
    item->addExtraReward(std::make_shared<GenericPrize>(GenericPrize::EType::CURRENCY, 1, 100));
    const std::string before = rewards();
    const auto list = json(R"({"extraRewards": [{"type": 0, "prizeID": 1, "amount": 5},
                                                {"type": 0, "prizeID": 0, "amount": 1000000}]})");
    item->populateFromJson(list);
    EXPECT_EQ(rewards(), before) << "without a validator, no reward can be accepted";

    const auto validator = std::make_shared<GenericPrizeValidator>();
    validator->addValidCurrency(ECurrency::XP);
    InAppItemsManagerV2::getInstance().setRewardValidator(validator);
    // With null in place of a list, the rewards stay as they are, even with a validator.
    item->populateFromJson(json(R"({"extraRewards": null})"));
    EXPECT_EQ(rewards(), before);
    // Now the list takes effect. Its 5 XP replace the earlier 100, and the million of currency 0
    // is dropped, because the validator allows only XP.
    item->populateFromJson(list);
    ASSERT_EQ(item->getExtraRewards().size(), 1u);
    EXPECT_EQ(item->getSpecificRewardFromExtraRewards(GenericPrize::EType::CURRENCY, 1)->amount, 5);
    item->removeExtraReward(GenericPrize::EType::CURRENCY, 1);
    EXPECT_TRUE(item->getExtraRewards().empty());
}

TEST(InAppItemsManagerV2, FindsItemsByTypeAndCurrency) {
    using enum EInAppType;
    add("vip", VIP_MEMBERSHIP, ECurrency::COIN);
    add("chips", RAGULAR, ECurrency::COIN);
    add("gems", RAGULAR, ECurrency::GEMS);
    add("both", RAGULAR, ECurrency::GEMS, ECurrency::COIN);
    const InAppItemsManagerV2& manager = InAppItemsManagerV2::getInstance();
    // Without a currency, all items of the type are found, in the order in which they were added.
    // With GEMS, "both" is left out because it also has a second currency. The membership is found
    // under GEMS although it was added with COIN. Ids are case-sensitive, and an unknown one gives
    // null.
    EXPECT_EQ(ids(manager.getAllItems(RAGULAR)), "chips gems both ");
    EXPECT_EQ(ids(manager.getAllItems(RAGULAR, ECurrency::GEMS)), "gems ");
    EXPECT_EQ(ids(manager.getAllItems(VIP_MEMBERSHIP, ECurrency::GEMS)), "vip ");
    EXPECT_EQ(manager.getItemWithId("Chips"), nullptr);
}

TEST(TimeExtensionByPackSpecs, IsRejectedIfAFieldIsInvalid) {
    const auto specs = TimeExtensionByPackSpecs::createFromJsonObject(
        json(R"({"periodToOfferExtensionPack": 60, "packExtensionPeriod": 3600, "inAppProductID": "pack"})"));
    ASSERT_TRUE(specs);
    EXPECT_EQ(specs->packExtensionPeriod, 3600);
    EXPECT_EQ(specs->inAppProductID, "pack");
    // It's all or nothing: something other than an object, a missing product id or a number given
    // as text each yields no specs, even if the other fields are valid.
    for (const char* text :
         {"[]", R"({"periodToOfferExtensionPack": 60, "packExtensionPeriod": 3600})",
          R"({"periodToOfferExtensionPack": 60, "packExtensionPeriod": "1", "inAppProductID": "p"})"})
        EXPECT_FALSE(TimeExtensionByPackSpecs::createFromJsonObject(json(text))) << text;
}
