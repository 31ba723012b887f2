#include "Classes/table/ChaadarLedger.h"

#include "app_core/settings/GameSpecificAppConfig.h"
#include "app_core/settings/GameUserPreferences.h"
#include "app_core/wallet/CurrencyGenerator.h"
#include "app_core/wallet/UserCurrencyManager.h"

namespace {

// XP for completing several lines with one card.
constexpr int64_t comboXp = 2;

} // namespace

int64_t ChaadarLedger::getGemsForPlace(int rank) {
    return rank == 1 ? GameSpecificAppConfig::Ins().chaadarWinnerGems : 0;
}

void ChaadarLedger::onRank(int rank, int64_t prize) {
    if (isOver())
        return;
    const GameUserPreferences::OneWrite together;
    TableLedger::onRank(rank, prize);
    // If the player left the table before, their place doesn't count, and they get no gems for it.
    if (!isOver())
        return;

    // Add the refilled gems before the prize. With the prize, the player may have too many gems to get a refill.
    const int64_t now = AppConfig::Ins().getCurrentServerTimeMs();
    CurrencyGenerator& refill = CurrencyGenerator::getInstance(ECurrency::GEMS);
    refill.applyGeneratedAmount(now);
    refill.checkAndResetTimer(now);
    UserCurrencyManager& wallet = UserCurrencyManager::getInstance();
    wallet.saveOnInGameAmountChange(ECurrency::GEMS, wallet.getInGameCurrency(ECurrency::GEMS) + getGemsForPlace(rank),
                                    occasion);
}

// Chaadar has no rounds to settle. This only credits the XP for the player's combos.
std::vector<TableLedger::Outcome> ChaadarLedger::settle(const VADGameStateClass& state, const VADHandClass& own) {
    const auto isOwnCombo = [&own](const auto& line) {
        return line->id == own.id && line->statusText == VADHandClass::StatusText::CHAADAR_Combo;
    };
    if (state.phase == ChaadarPhase::scoring && std::ranges::any_of(state.scoreHands, isOwnCombo))
        UserCurrencyManager::getInstance().changeUserBalance(ECurrency::XP, comboXp, ECurrencySource::CHAADAR_COMBO);
    return {};
}
