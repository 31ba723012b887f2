#include "Classes/table/ChaadarLedger.h"

#include "app_core/settings/GameSpecificAppConfig.h"
#include "app_core/settings/GameUserPreferences.h"
#include "app_core/wallet/CurrencyGenerator.h"
#include "app_core/wallet/UserCurrencyManager.h"

namespace {

// For several lines with one card.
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
    // Who has left gets no place any more.
    if (!isOver())
        return;

    // What has been refilled until now is added before the prize, which may end the refilling.
    const int64_t now = AppConfig::Ins().getCurrentServerTimeMs();
    CurrencyGenerator& refill = CurrencyGenerator::getInstance(ECurrency::GEMS);
    refill.applyGeneratedAmount(now);
    refill.checkAndResetTimer(now);
    UserCurrencyManager& wallet = UserCurrencyManager::getInstance();
    wallet.saveOnInGameAmountChange(ECurrency::GEMS, wallet.getInGameCurrency(ECurrency::GEMS) + getGemsForPlace(rank),
                                    occasion);
}

// No round ends before the game does; what a move earns is asked for here.
std::vector<TableLedger::Outcome> ChaadarLedger::settle(const VADGameStateClass& state, const VADHandClass& own) {
    const auto isOwnCombo = [&own](const auto& line) {
        return line->id == own.id && line->statusText == VADHandClass::StatusText::CHAADAR_Combo;
    };
    if (state.phase == ChaadarPhase::scoring && std::ranges::any_of(state.scoreHands, isOwnCombo))
        UserCurrencyManager::getInstance().changeUserBalance(ECurrency::XP, comboXp, ECurrencySource::CHAADAR_COMBO);
    return {};
}
