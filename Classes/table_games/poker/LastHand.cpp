#include "Classes/table_games/poker/LastHand.h"

#include "Classes/rooms/PokerGameState.h"
#include "Classes/server/VADClientListClass.h"
#include "Classes/table/AppSpecificSignalManager.h"
#include "Classes/table/PreviousGameOverviewPopup.h"
#include "app_core/settings/GameSpecificUserPrefences.h"

namespace {

// An arrow points at the history button after the first hand, the second, the fifth and the tenth. It disappears after
// `historyPointerSeconds`. Opening the history takes `historySeen` seconds off that time, which hides the arrow
// immediately.
constexpr float historyPointerSeconds = 15;
constexpr float historySeen = 20;
constexpr int handsWithPointer[] = {1, 2, 5, 10};

} // namespace

void LastHand::keepFinishedHand(const std::shared_ptr<VADGameStateClass>& booked,
                                const std::shared_ptr<const VADClientListClass>& clients) {
    const auto state = std::dynamic_pointer_cast<PokerGameState>(booked);
    const bool isFinished = state && state->phase == PokerPhase::result;
    // The server repeats a result when a player leaves. Keep the first one, since that player took part in the hand and
    // may even have won it.
    if (std::exchange(finishedHandKept, isFinished) || !isFinished)
        return;
    previousGameState = std::make_shared<PokerGameState>(*state);
    previousClientList = clients;
    GameSpecificUserPrefences::incrementPokerHistoryPointerSeen();
    AppSpecificSignalManager::setHistoryButtonVisible(true);
    historyPointerTimer = historyPointerSeconds;
}

void LastHand::updateHistoryPointer(float dt) {
    historyPointerTimer -= dt;
    const bool show =
        historyPointerTimer > 0.1f &&
        std::ranges::count(handsWithPointer, GameSpecificUserPrefences::getNumOfPokerHistoryPointerSeen());
    if (std::exchange(historyPointerShown, show) != show)
        AppSpecificSignalManager::setHistoryPointerVisible(show);
}

void LastHand::show() {
    if (!previousGameState)
        return;
    historyPointerTimer -= historySeen;
    PreviousGameOverviewPopup::show(previousGameState, *previousClientList);
}
