#include "app_core/wallet/GenericPrizeClaimHelper.h"

#include "app_core/collectables/UserCollectableManagerV2.h"
#include "app_core/collectables/dep_collectables/UserCollectableManager.h"
#include "app_core/settings/GameUserPreferences.h"
#include "app_core/wallet/UserCurrencyManager.h"

namespace {

// One for each currency.
GenericPrize::Prizes costsOf(const GenericPrize::Prizes& prizes) {
    GenericPrize::Prizes costs;
    std::ranges::copy_if(prizes, std::back_inserter(costs), [](const std::shared_ptr<GenericPrize>& prize) {
        return prize && prize->type == GenericPrize::EType::CURRENCY;
    });
    return GenericPrize::mergeGenericPrizes(costs);
}

} // namespace

void GenericPrizeClaimHelper::claimPrize(const std::shared_ptr<GenericPrize>& prize, ECurrencySource source) {
    if (!prize)
        return;
    switch (prize->type) {
    case GenericPrize::EType::CURRENCY:
        UserCurrencyManager::getInstance().changeUserBalance(ECurrency{prize->prizeID}, prize->amount, source);
        break;
    case GenericPrize::EType::COLLECTABLE:
        dep_collectables::UserCollectableManager::getInstance().addUserCollectableToServer(prize->prizeIDString,
                                                                                           source);
        break;
    case GenericPrize::EType::COLLECTABLE_V2:
        // One, whatever the amount.
        UserCollectableManagerV2::getInstance().addMyUserCollectable(prize->prizeID, true, false);
        break;
    default:
        break;
    }
}

void GenericPrizeClaimHelper::claimPrizeMultiple(const GenericPrize::Prizes& prizes, ECurrencySource source) {
    const GameUserPreferences::OneWrite together;
    for (const auto& prize : prizes)
        claimPrize(prize, source);
}

InsufficientBalanceError GenericPrizeClaimHelper::checkSufficientBalance(const std::shared_ptr<GenericPrize>& prize) {
    return checkSufficientBalanceMultiple({prize});
}

InsufficientBalanceError GenericPrizeClaimHelper::checkSufficientBalanceMultiple(const GenericPrize::Prizes& prizes) {
    for (const auto& cost : costsOf(prizes)) {
        const ECurrency currency{cost->prizeID};
        // A balance that was never set is -1.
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
    const InsufficientBalanceError error = checkSufficientBalanceMultiple(prizes);
    if (error.type == EInsufficientBalanceErrorType::NONE) {
        const GameUserPreferences::OneWrite together;
        for (const auto& cost : costsOf(prizes))
            UserCurrencyManager::getInstance().changeUserBalance(ECurrency{cost->prizeID}, -cost->amount,
                                                                 ECurrencySource::UNKOWN);
    }
    return error;
}
