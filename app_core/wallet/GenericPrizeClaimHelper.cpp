/*
 * Pays prizes by handing each one to the manager for its type, and takes costs from the currency
 * balances. Every payment goes through claimOnce, which puts the mark and the balance changes
 * under one OneWrite. Costs are first reduced to one sum per currency, then checked, and deducted
 * only if all of them are covered. Treasure boxes depend on a callback that must be registered
 * before the first box is paid.
 */
#include "app_core/wallet/GenericPrizeClaimHelper.h"

#include "app_core/collectables/UserCollectableManagerV2.h"
#include "app_core/collectables/dep_collectables/UserCollectableManager.h"
#include "app_core/settings/GameUserPreferences.h"
#include "app_core/wallet/UserCurrencyManager.h"

namespace {

// Returns the total cost in each currency.
GenericPrize::Prizes costsOf(const GenericPrize::Prizes& prizes) {
    // Dropping null entries here is what lets mergeGenericPrizes and the loops over the costs
    // dereference every prize.
    GenericPrize::Prizes costs;
    std::ranges::copy_if(prizes, std::back_inserter(costs), [](const std::shared_ptr<GenericPrize>& prize) {
        return prize && prize->type == GenericPrize::EType::CURRENCY;
    });
    return GenericPrize::mergeGenericPrizes(costs);
}

// The opener is a local static, so it is created on first use, and setBoxOpener may be called at
// any time, even during static initialisation.
GenericPrizeClaimHelper::BoxOpener& boxOpener() {
    static GenericPrizeClaimHelper::BoxOpener opener;
    return opener;
}

// Pays one prize. Returns false if its type can't be paid.
bool pay(const GenericPrize& prize, ECurrencySource source, const ClaimDetails& details) {
    // There is no default case: a number outside the enum matches nothing and ends at the final
    // return, unpaid. Of the details, only currencies use forServer and only boxes use ofBox.
    switch (prize.type) {
    case GenericPrize::EType::CURRENCY: {
        const ECurrency currency{prize.prizeID};
        // The bonus describes chips, so with a list of COIN and GEMS it is passed on for the COIN
        // prize only.
        UserCurrencyManager::getInstance().changeUserBalance(currency, prize.amount, source, details.forServer,
                                                             currency == ECurrency::COIN ? details.extraBonus : 0);
        return true;
    }
    case GenericPrize::EType::COLLECTABLE:
        dep_collectables::UserCollectableManager::getInstance().addUserCollectableToServer(prize.prizeIDString, source);
        return true;
    case GenericPrize::EType::COLLECTABLE_V2:
        // Add only one collectable, whatever the prize's amount is.
        UserCollectableManagerV2::getInstance().addMyUserCollectable(prize.prizeID, true, false);
        return true;
    case GenericPrize::EType::TREASURE_BOX:
        if (!boxOpener())
            return false;
        boxOpener()(prize.prizeID, source, details.ofBox);
        return true;
    case GenericPrize::EType::NONE:
        break;
    }
    return false;
}

} // namespace

std::optional<GenericPrize::Prizes> GenericPrizeClaimHelper::claimOnce(const Mark& mark,
                                                                       const GenericPrize::Prizes& prizes,
                                                                       ECurrencySource source,
                                                                       const ClaimDetails& details) {
    // Must be created before mark() runs, so that the mark and the payments end up in the same
    // write. Otherwise a killed app could leave a reward marked but unpaid.
    const GameUserPreferences::OneWrite together;
    if (!mark())
        return std::nullopt;
    GenericPrize::Prizes paid;
    // Null prizes and those that pay() refuses are left out of the result, but the mark stays set.
    // An empty list therefore means claimed with nothing paid, while nullopt means claimed
    // earlier.
    std::ranges::copy_if(prizes, std::back_inserter(paid),
                         [&](const auto& prize) { return prize && pay(*prize, source, details); });
    return paid;
}

GenericPrizeClaimHelper::Mark GenericPrizeClaimHelper::flag(std::string_view key) {
    // Copies the key into the lambda, because the Mark can outlive the text that the string_view
    // points to.
    return [key = std::string(key)] {
        GameUserPreferences& preferences = GameUserPreferences::Inst();
        if (preferences.getBoolForKey(key, false))
            return false;
        preferences.setBoolForKey(key, true);
        return true;
    };
}

void GenericPrizeClaimHelper::claimPrize(const std::shared_ptr<GenericPrize>& prize, ECurrencySource source) {
    claimPrizeMultiple({prize}, source);
}

void GenericPrizeClaimHelper::claimPrizeMultiple(const GenericPrize::Prizes& prizes, ECurrencySource source,
                                                 const ClaimDetails& details) {
    // Uses a mark that always succeeds, so this gets the single write of claimOnce, but a second
    // call pays again.
    claimOnce([] { return true; }, prizes, source, details);
}

void GenericPrizeClaimHelper::setBoxOpener(BoxOpener opener) {
    boxOpener() = std::move(opener);
}

InsufficientBalanceError GenericPrizeClaimHelper::checkSufficientBalance(const std::shared_ptr<GenericPrize>& prize) {
    return checkSufficientBalanceMultiple({prize});
}

// Example: costs of 300 and 200 COIN are merged to 500. With a balance of 400 the error reports
// COIN and 100. Later currencies aren't examined after the first shortage.
InsufficientBalanceError GenericPrizeClaimHelper::checkSufficientBalanceMultiple(const GenericPrize::Prizes& prizes) {
    for (const auto& cost : costsOf(prizes)) {
        const ECurrency currency{cost->prizeID};
        // A balance that was never set is -1, and counts as 0 here.
        const int64_t balance = std::max<int64_t>(UserCurrencyManager::getInstance().getUserBalance(currency), 0);
        if (balance < cost->amount)
            return {EInsufficientBalanceErrorType::INSUFFICIENT_BALANCE, currency, cost->amount - balance};
    }
    return InsufficientBalanceError::NO_ERROR;
}

InsufficientBalanceError GenericPrizeClaimHelper::deductCost(const std::shared_ptr<GenericPrize>& prize) {
    return deductCostMultiple({prize});
}

InsufficientBalanceError GenericPrizeClaimHelper::deductCostMultiple(const GenericPrize::Prizes& prizes) {
    // The check must come first, because setUserBalance raises negative balances to 0 and would
    // hide a shortage.
    const InsufficientBalanceError error = checkSufficientBalanceMultiple(prizes);
    if (error.type == EInsufficientBalanceErrorType::NONE) {
        const GameUserPreferences::OneWrite together;
        for (const auto& cost : costsOf(prizes))
            UserCurrencyManager::getInstance().changeUserBalance(ECurrency{cost->prizeID}, -cost->amount,
                                                                 ECurrencySource::UNKOWN);
    }
    return error;
}
