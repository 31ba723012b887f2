#include "Classes/table/TableLedger.h"

#include "Classes/cards/Chips.h"
#include "Classes/cards/VADGameStateClass.h"
#include "Classes/meta_game/MetaGameSystemManager.h"
#include "Classes/quests/QuestTaskSignalHandler.h"
#include "Classes/ring_feature/SitNGoAndChaadarCollectableDataManager.h"
#include "Classes/rooms/SitNGoConfigManager.h"
#include "Classes/social/ClientRankingsManagerV2.h"
#include "Classes/world_tour/FameSystemController.h"
#include "Classes/world_tour/SagaMapManager.h"
#include "app_core/events/SignalManager.h"
#include "app_core/settings/GameUserPreferences.h"
#include "app_core/wallet/AnalyticsDataHelper.h"
#include "app_core/wallet/UserCurrencyManager.h"

namespace {

UserCurrencyManager& wallet() {
    return UserCurrencyManager::getInstance();
}

} // namespace

TableLedger::TableLedger(const TableVisit& table)
    : visit(table), occasion(AnalyticsDataHelper::CurrencySource::forInGame(table.game, table.variation, table.mode)) {}

TableLedger::~TableLedger() = default;

void TableLedger::onState(const VADGameStateClass& state, int64_t ownId) {
    if (hasLeft)
        return;
    const bool isNewPhase = std::exchange(lastPhase, state.phase) != state.phase;
    const GameUserPreferences::OneWrite together;
    if (const auto own = state.getHandById(ownId)) {
        const int64_t chips = chipsAtTable(state, *own);
        if (entryPhase() < 0)
            bookChips(chips);
        else if (state.phase >= entryPhase())
            takeEntry();
        setDueOnLeaving(hasPlace ? 0 : certainShare(state, *own));
        const int64_t rise = lastChips < 0 ? 0 : chips - lastChips;
        bookOutcomes(state, *own, isNewPhase, rise);
        lastChips = chips;
        lastStake = chipsAtStake(state, *own);
    } else {
        // A player who has no hand is owed nothing. Only in a tournament do they keep what they were owed, such as the
        // prize for their place.
        if (!entryTaken)
            setDueOnLeaving(0);
        lastStake = 0;
    }
    isBack = false;
}

void TableLedger::onBuyIn(int64_t amount) {
    if (lastChips >= 0)
        lastChips += amount;
    wallet().onBuyIn(ECurrency::COIN, amount);
}

int64_t TableLedger::getLossOnLeaving() const {
    // `entryTaken` is only set in tournaments, where the player would lose the entry fee.
    const int64_t stake = entryTaken ? visit.buyIn : lastStake;
    return hasPlace ? 0 : std::max<int64_t>(0, stake - dueOnLeaving);
}

void TableLedger::bookChips(int64_t chips) {
    news.gained += std::max<int64_t>(0, chips - wallet().getInGameCurrency(ECurrency::COIN));
    wallet().saveOnInGameAmountChange(ECurrency::COIN, chips, occasion);
}

void TableLedger::setDueOnLeaving(int64_t amount) {
    if (const int64_t change = amount - std::exchange(dueOnLeaving, amount); change != 0)
        wallet().addToPendingCurrency(ECurrency::COIN, change);
}

void TableLedger::bookOutcomes(const VADGameStateClass& state, const VADHandClass& own, bool isNewPhase, int64_t rise) {
    const std::vector<Outcome> outcomes = isNewPhase ? settle(state, own) : std::vector<Outcome>{};
    for (const Outcome& outcome : outcomes)
        bookOutcome(outcome);
    // After a lost connection, the player may have won a pot that no state has shown. Their chips must have risen by
    // more than the stake, since otherwise it was only returned.
    const bool isWinBooked = std::ranges::any_of(outcomes, [](const Outcome& outcome) { return outcome.won > 0; });
    if (const Outcome unseen = winUnseen(rise); isBack && rise > lastStake && !isWinBooked && unseen.won > 0)
        bookOutcome(unseen);
}

void TableLedger::bookOutcome(const Outcome& outcome) {
    const auto addXp = [&] {
        if (outcome.xp != 0)
            wallet().changeUserBalance(ECurrency::XP, outcome.xp, outcome.source);
    };
    if (outcome.won <= 0) {
        if (outcome.lost != uncountedLoss)
            SignalManager::onPotLose(visit.potGame, outcome.lost);
        addXp();
        return;
    }
    addXp();
    SagaMapManager& worldTour = SagaMapManager::getInstance();
    worldTour.onPotWin(outcome.won);
    // Fame points have a special rate on the world tour, but only for poker pots.
    const bool isTourPot = outcome.source == ECurrencySource::POKER_POT_WIN && worldTour.currentLocationId >= 0;
    FameSystemController::getInstance().addFamePointsOnWinning(
        isTourPot ? ECurrencySource::SAGAMAP_POT_WIN : outcome.source, outcome.won);
    MetaGameSystemManager::getInstance().increseSingleKeyProgressOnWinning(outcome.source, outcome.won);
    SignalManager::onPotWin(visit.potGame, outcome.won);
}

void TableLedger::takeEntry() {
    if (entryPhase() < 0 || std::exchange(entryTaken, true))
        return;
    const int64_t entry = wallet().getInGameCurrency(ECurrency::COIN);
    // Remember the gems that the tournament costs, since they're returned if the server ends the game.
    entryGems = wallet().getInGameCurrency(ECurrency::GEMS);
    for (const ECurrency currency : {ECurrency::COIN, ECurrency::GEMS})
        wallet().saveOnInGameAmountChange(currency, 0, occasion);
    SignalManager::onBuyIn(visit.game, entry);
    news.entry += entry;
    // Expect a new ranking now, since the player's place counts for it even if the app is never notified of the place.
    ClientRankingsManagerV2::getInstance().awaitResult(visit.game, visit.buyIn);
}

void TableLedger::onRank(int rank, int64_t prize) {
    if (hasLeft || std::exchange(hasPlace, true))
        return;
    const GameUserPreferences::OneWrite together;
    // Take the entry fee if that hasn't happened yet, since the player's place may arrive before the table has shown
    // the first states.
    takeEntry();
    setDueOnLeaving(0);
    wallet().saveOnInGameAmountChange(ECurrency::COIN, wallet().getInGameCurrency(ECurrency::COIN) + prize, occasion);
    SitNGoAndChaadarCollectableDataManager::getInstance().grantGameOverRewards(visit.game, visit.buyIn, rank, prize);
    QuestTaskSignalHandler::getInstance().checkForGameOverQuests(visit.game, visit.buyIn, rank);
    // Repeat this call from takeEntry(), since another day may have begun, which has its own ranking.
    ClientRankingsManagerV2::getInstance().awaitResult(visit.game, visit.buyIn);
}

void TableLedger::takeBackStake() {
    if (hasLeft || hasPlace)
        return;
    const GameUserPreferences::OneWrite together;
    setDueOnLeaving(addChips(dueOnLeaving, getLossOnLeaving()));
    // Return the gems of the entry fee. The lobby adds them to the player's balance.
    wallet().addToPendingCurrency(ECurrency::GEMS, std::exchange(entryGems, 0));
    serverEnded = true;
    // In an event with streaks, players who leave a game lose their streak. This game was ended by the server, so the
    // player keeps it.
    if (const auto tournaments = SitNGoConfigManager::getInstance(); tournaments && tournaments->currentConfig)
        SitNGoAndChaadarCollectableDataManager::getInstance().removeNotifRelatedToInCompleteStreakRelatedGame(
            tournaments->currentConfig->collectableID);
}

void TableLedger::leave() {
    if (std::exchange(hasLeft, true) || dueOnLeaving == 0)
        return;
    const GameUserPreferences::OneWrite together;
    wallet().saveOnInGameAmountChange(ECurrency::COIN,
                                      addChips(wallet().getInGameCurrency(ECurrency::COIN), dueOnLeaving), occasion);
    setDueOnLeaving(0);
}

TableLedger::News TableLedger::takeNews() {
    return std::exchange(news, {});
}

int64_t TableLedger::chipsAtTable(const VADGameStateClass&, const VADHandClass& own) {
    return own.balance;
}

int64_t TableLedger::certainShare(const VADGameStateClass&, const VADHandClass&) const {
    return 0;
}

int64_t TableLedger::chipsAtStake(const VADGameStateClass&, const VADHandClass&) const {
    return 0;
}

TableLedger::Outcome TableLedger::winUnseen(int64_t) const {
    return {};
}

std::vector<TableLedger::Outcome> TableLedger::settle(const VADGameStateClass&, const VADHandClass&) {
    return {};
}
