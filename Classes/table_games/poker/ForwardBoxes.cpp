#include "Classes/table_games/poker/ForwardBoxes.h"

#include "Classes/cards/TableTime.h"
#include "Classes/cards/VADGameStateClass.h"
#include "Classes/cards/VADHandClass.h"
#include "Classes/rooms/Phases.h"
#include "app_core/ui_core/GameSoundManager.h"
#include "app_core/ui_core/ZvUI.h"
#include "engine/input/TouchDispatcher.h"
#include "engine/widgets/CheckBox.h"

namespace {

using ActionType = VadBetActionClass::ActionType;

// Codes that the server knows for two choices. Which action they lead to depends on the bets until the player's turn.
constexpr ActionType checkOrFold{11};
constexpr ActionType callAny{12};

// When a choice is offered: if there is no bet to match, or if there is one that the player could raise, or couldn't.
constexpr int noBet = 1;
constexpr int canRaise = 2;
constexpr int cannotRaise = 4;

struct Choice {
    const char* node;
    ActionType action;
    int when;
};
constexpr Choice choices[] = {
    {"forward_fold", ActionType::FOLD, canRaise | cannotRaise},
    {"forward_check_fold", checkOrFold, noBet},
    {"forward_check", ActionType::CHECK, noBet},
    {"forward_call", ActionType::CALL, canRaise},
    {"forward_allin", ActionType::ALLIN, cannotRaise},
    {"forward_callany", callAny, noBet | canRaise},
};

// Milliseconds for which the boxes stay hidden after the player has acted.
constexpr int64_t choicePauseMs = 2000;

// Returns whether the choice pays the bet, or all chips if the player has fewer.
bool paysTheBet(const Choice& choice) {
    return choice.action == ActionType::CALL || choice.action == ActionType::ALLIN;
}

} // namespace

ForwardBoxes::ForwardBoxes(engine::Node* menu, std::function<void(ActionType)> choose)
    : onChoice(std::move(choose)), lastOwnActionTimeMs(tableMillis()) {
    for (size_t i = 0; i < boxes.size(); ++i) {
        boxes[i] = ZvUI::find<engine::CheckBox>(menu, choices[i].node, false);
        if (!boxes[i])
            continue;
        boxes[i]->onEvent([this](engine::Widget* sender, int event) { onForwardButtonClick(sender, event); });
        // "Call" takes the place of "Check" as soon as somebody bets. Don't let players pay a bet that they can't have
        // noticed yet. At the start of a hand, the boxes take the place of the phrases about the last one.
        boxes[i]->onTouch([this, pays = paysTheBet(choices[i])](engine::Widget* box, engine::ETouchPhase phase) {
            const int64_t changeMs = pays ? std::max(priceTimeMs, handTimeMs) : handTimeMs;
            if (phase == engine::ETouchPhase::BEGAN && tableMillis() - changeMs < engine::noticeMicros / 1000)
                box->cancelTouch();
        });
    }
    hide();
}

void ForwardBoxes::refresh(const VADGameStateClass& state, const VADHandClass& own) {
    const int64_t toCall = state.currentBet - own.getBetAmount(0);
    const bool hasActed = own.getBetState(0) != ActionType::NONE && toCall == 0;
    const bool canChoose = state.phase == PokerPhase::betting && own.getBetState(0) != ActionType::FOLD &&
                           own.balance != 0 && !hasActed && tableMillis() - lastOwnActionTimeMs >= choicePauseMs;
    const int now = toCall <= 0 ? noBet : own.balance > toCall + state.smallBlindOrBoot ? canRaise : cannotRaise;
    // "All-In" costs the same after another raise.
    const int64_t newPrice = now == noBet ? 0 : now == canRaise ? toCall : own.balance;
    const bool isNewPrice = std::exchange(price, newPrice) != newPrice;
    if (isNewPrice)
        priceTimeMs = tableMillis();
    const bool hasCards = own.getNumCards(0) > 0;
    if (!std::exchange(hadCards, hasCards) && hasCards)
        handTimeMs = tableMillis();
    for (size_t i = 0; i < boxes.size(); ++i) {
        if (!boxes[i])
            continue;
        const Choice& choice = choices[i];
        if (isNewPrice && paysTheBet(choice))
            boxes[i]->cancelTouch();
        boxes[i]->setVisible(canChoose && (choice.when & now) != 0);
        boxes[i]->setSelected(choice.action == own.forwardBetAction ||
                              (choice.action == ActionType::FOLD && own.forwardBetAction == checkOrFold));
    }
}

void ForwardBoxes::hide() {
    // The player may have no seat, and get their next cards together with it.
    hadCards = false;
    for (engine::CheckBox* box : boxes)
        if (box)
            box->setVisible(false);
}

void ForwardBoxes::pause() {
    lastOwnActionTimeMs = tableMillis();
}

void ForwardBoxes::onForwardButtonClick(const engine::Widget* sender, int event) {
    GameSoundManager::getInstance().playEffect("sounds/tap3.mp3");
    if (event == engine::CheckBox::UNSELECTED)
        return onChoice(ActionType::NONE);
    for (size_t i = 0; i < boxes.size(); ++i) {
        if (!boxes[i])
            continue;
        boxes[i]->setSelected(boxes[i] == sender);
        if (boxes[i] == sender)
            onChoice(choices[i].action);
    }
}
