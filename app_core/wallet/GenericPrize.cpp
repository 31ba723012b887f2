/*
 * Builds prizes from JSON or code, writes them back, and answers questions about whole lists:
 * their text, their merged form and how much of one currency they contain. The type decides which
 * field identifies a prize, so the helpers at the top keep that rule in one place for merging and
 * summing. List methods work on shared pointers, which they dereference without a null check, so
 * callers must drop null entries first.
 */
#include "app_core/wallet/GenericPrize.h"

#include "app_core/text/Utils.h"
#include "app_core/text/ZvJsonUtils.h"
#include "app_core/wallet/ECurrency.h"

namespace {

// The string id counts only for COLLECTABLE. Two prizes of another type with equal prizeID are one
// kind even if their strings differ.
bool areOfOneKind(const GenericPrize& a, const GenericPrize& b) {
    return a.type == b.type && a.prizeID == b.prizeID &&
           (a.type != GenericPrize::EType::COLLECTABLE || a.prizeIDString == b.prizeIDString);
}

// Checks the type as well as the number, because a treasure box can have the same prizeID as a
// currency. Such a box adds 0 to the sum.
int64_t amountOf(const GenericPrize& prize, int32_t currency) {
    return prize.type == GenericPrize::EType::CURRENCY && prize.prizeID == currency ? prize.amount : 0;
}

} // namespace

std::shared_ptr<GenericPrize> GenericPrize::of(ECurrency currency, int64_t amount) {
    return std::make_shared<GenericPrize>(EType::CURRENCY, static_cast<int32_t>(currency), amount);
}

// Without a usable type the prize stays NONE. A number is cast unchecked, so one outside the enum
// survives here and is sorted out by the switches that use it later.
GenericPrize GenericPrize::createFromJsonObject(const rapidjson::Value& json) {
    GenericPrize prize;
    const auto member = json.FindMember("type");
    if (member != json.MemberEnd()) {
        if (member->value.IsInt())
            prize.type = static_cast<EType>(member->value.GetInt());
        else if (member->value.IsString())
            prize.type = EPrizeType_fromString(member->value.GetString());
    }
    ZvJsonUtils::extractInt32FromJson(json, prize.prizeID, "prizeID");
    ZvJsonUtils::extractInt64FromJson(json, prize.amount, "amount");
    ZvJsonUtils::extractStringFromJson(json, prize.prizeIDString, "prizeIDString");
    return prize;
}

// Anything but an array gives an empty list. Each element must be an object, because
// createFromJsonObject looks up members in it.
GenericPrize::Prizes GenericPrize::createVectorFromJsonObject(const rapidjson::Value& json) {
    Prizes prizes;
    if (!json.IsArray())
        return prizes;
    for (const rapidjson::Value& element : json.GetArray())
        prizes.push_back(std::make_shared<GenericPrize>(createFromJsonObject(element)));
    return prizes;
}

// The value must already be an object, and the allocator must be the one of its document. The type
// is written as a number because EPrizeType_fromString can't read back the names of all types.
void GenericPrize::getJsonObject(rapidjson::Value& json, rapidjson::Document::AllocatorType& allocator) const {
    json.AddMember("type", static_cast<int32_t>(type), allocator);
    json.AddMember("prizeID", prizeID, allocator);
    json.AddMember("amount", amount, allocator);
    json.AddMember("prizeIDString", prizeIDString, allocator);
}

std::string GenericPrize::EPrizeType_toString(EType type) {
    switch (type) {
    case EType::CURRENCY:
        return "Currency";
    case EType::COLLECTABLE:
        return "Collectable";
    case EType::COLLECTABLE_V2:
        return "CollectableV2";
    case EType::TREASURE_BOX:
        return "TreasureBox";
    case EType::NONE:
        break;
    }
    // Reached for NONE and also for numbers outside the enum, which match no case.
    return "None";
}

GenericPrize::EType GenericPrize::EPrizeType_fromString(const std::string& text) {
    if (text == "Currency")
        return EType::CURRENCY;
    if (text == "Collectable")
        return EType::COLLECTABLE;
    return EType::NONE;
}

std::string GenericPrize::getDisplayString() const {
    switch (type) {
    case EType::CURRENCY:
        return Utils::int64ToCommaFormatted(amount) + " " + ECurrency_toString(static_cast<ECurrency>(prizeID));
    case EType::COLLECTABLE:
        return Utils::int64ToCommaFormatted(amount) + " Collectable";
    case EType::NONE:
        return " None";
    default:
        return "Unknown";
    }
}

std::string GenericPrize::getDisplayStringFromVector(const Prizes& prizes) {
    std::vector<std::string> texts;
    for (const auto& prize : prizes)
        texts.push_back(prize->getDisplayString());
    return Utils::join(texts, ", ");
}

// Keeps the order in which each kind first appears: 100 COIN, 5 GEMS, 50 COIN becomes 150 COIN, 5
// GEMS. A kind that appears once is returned as the caller's own object, so changing a prize in
// the result can change the input too.
GenericPrize::Prizes GenericPrize::mergeGenericPrizes(const Prizes& prizes) {
    Prizes merged;
    for (const auto& prize : prizes) {
        const auto same = std::ranges::find_if(merged, [&](const auto& m) { return areOfOneKind(*m, *prize); });
        if (same == merged.end()) {
            merged.push_back(prize);
            continue;
        }
        // Add to a copy, because the caller's configuration may contain the same object.
        auto sum = std::make_shared<GenericPrize>(**same);
        sum->amount += prize->amount;
        *same = std::move(sum);
    }
    return merged;
}

// Compares types, not ids, so a list of COIN and GEMS isn't mixed. For an empty list the predicate
// never runs, so front() isn't called and the result is false.
bool GenericPrize::hasMixedRewardTypes(const Prizes& prizes) {
    return std::ranges::any_of(prizes, [&](const auto& prize) { return prize->type != prizes.front()->type; });
}

int64_t GenericPrize::getCurrencyPrizeFromVector(const std::vector<GenericPrize>& prizes, int32_t currency) {
    int64_t sum = 0;
    for (const GenericPrize& prize : prizes)
        sum += amountOf(prize, currency);
    return sum;
}

int64_t GenericPrize::getCurrencyPrizeFromVector(const Prizes& prizes, int32_t currency) {
    int64_t sum = 0;
    for (const auto& prize : prizes)
        sum += amountOf(*prize, currency);
    return sum;
}

// A COLLECTABLE_V2 doesn't count, because it is identified by its number.
std::string GenericPrize::getCollectableIDFromVector(const std::vector<GenericPrize>& prizes) {
    const auto found = std::ranges::find(prizes, EType::COLLECTABLE, &GenericPrize::type);
    return found == prizes.end() ? "" : found->prizeIDString;
}
