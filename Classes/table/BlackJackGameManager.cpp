#include "Classes/table/BlackJackGameManager.h"

#include "Classes/rooms/BlackJackGameState.h"
#include "Classes/rooms/Phases.h"
#include "Classes/server/ClientInfo.h"
#include "Classes/server/schemas/BlackJackGameState_generated.h"
#include "Classes/table/BlackJackLedger.h"
#include "Classes/table/ReadGameState.h"

namespace {

using ActionType = VadBetActionClass::ActionType;

template <typename Value>
void setIfThere(std::vector<Value>& values, int set, Value value) {
    if (set >= 0 && static_cast<size_t>(set) < values.size())
        values[static_cast<size_t>(set)] = value;
}

} // namespace

BlackJackGameManager::BlackJackGameManager(CardLayer* cards, ConnectionStatusLayer* connectionStatus,
                                           ScoreBoardLayer* scoreBoard, CommonHUDLayer* commonHUD,
                                           BaseHUDLayer* gameHUD)
    : GameManager(EGameId::BLACKJACK, cards, connectionStatus, scoreBoard, commonHUD, gameHUD) {}

GameManager::StatePtr BlackJackGameManager::deserializeGameStateFromServer(const uint8_t* body) const {
    return readGameState<BlackJackGameState, FBSBlackJackGameState>(body, 4, 100, 0, 100000, 8000);
}

EGameId BlackJackGameManager::getGameId() const {
    return EGameId::BLACKJACK;
}

void BlackJackGameManager::mergeLocalChangesInGameState(const StatePtr& previous, const StatePtr& current) const {
    const int64_t ownId = getClientInfo()->sid;
    const auto before = previous->getHandById(ownId);
    const auto now = current->getHandById(ownId);
    if (!before || !now || previous->phase != current->phase)
        return;
    const int set = previous->turnSetIndex;
    // The bet state of the first card set shows whether the player has made a choice. The choice itself is stored in
    // the set whose turn it is.
    const ActionType chosen = before->getBetState(0);
    const auto carryOver = [&](std::initializer_list<ActionType> choices) {
        if (std::ranges::find(choices, chosen) != choices.end())
            setIfThere(now->betStates, set, before->getBetState(set));
    };

    switch (current->phase) {
    case BlackJackPhase::betting:
        setIfThere(now->betAmounts, set, before->getBetAmount(set));
        now->balance = before->balance;
        if (chosen == ActionType::DEAL)
            setIfThere(now->betStates, 0, chosen);
        break;
    case BlackJackPhase::turn:
        if (previous->turnHandId == ownId && current->turnHandId == ownId && current->turnSetIndex == set &&
            now->getCardList(set).size() == before->getCardList(set).size())
            carryOver({ActionType::STAND, ActionType::HIT, ActionType::SPLIT, ActionType::DOUBLEDOWN});
        break;
    case BlackJackPhase::insurance:
        carryOver({ActionType::INSURE, ActionType::DONT_INSURE});
        break;
    default:
        break;
    }
}

std::unique_ptr<TableLedger> BlackJackGameManager::createLedger() const {
    return std::make_unique<BlackJackLedger>(describeVisit());
}
