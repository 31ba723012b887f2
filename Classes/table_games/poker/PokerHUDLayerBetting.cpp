#include "Classes/table_games/poker/PokerHUDLayer.h"

#include "Classes/rooms/PokerGameState.h"
#include "Classes/table/GameManager.h"
#include "Classes/table_games/poker/ForwardBoxes.h"
#include "Classes/table_games/poker/HandStrengthMeter.h"
#include "Classes/table_games/poker/RaisePanel.h"
#include "app_core/events/SignalManager.h"
#include "app_core/settings/AppConfig.h"
#include "app_core/text/Utils.h"
#include "app_core/ui_core/ActivityIndicator.h"
#include "app_core/ui_core/GameSoundManager.h"
#include "app_core/ui_core/ZvUI.h"
#include "engine/actions/Actions.h"
#include "engine/input/KeyEvent.h"
#include "engine/widgets/Button.h"

// The betting menu: the buttons for the player's turn.

namespace {

constexpr int hudZ = 2;
// Distance of the betting menu from the right edge of the screen.
constexpr float menuInset = 50;
// The y position from which the menu slides up when it appears.
constexpr float hiddenY = -100;
constexpr float riseDelay = 0.3f;
constexpr float riseSeconds = 0.5f;
// While the menu slides in, its buttons pass the places of others. They accept touches once they are this close to
// their own places, which is less than half the distance between two buttons.
constexpr float closeToPlace = 30;

constexpr int chatCount = 4;
constexpr int chatY = 30;

constexpr uint8_t greyedOut = 100;

enum class ELook : uint8_t { HIDDEN, READY, DISABLED, READY_IF_OTHERS_CAN_PAY };

struct TurnRow {
    bool facesBet;
    bool canCall;
    bool canRaise;
    ELook check, call, allIn, raise;
};
constexpr TurnRow turnRows[] = {
    {true, true, true, ELook::HIDDEN, ELook::READY, ELook::HIDDEN, ELook::READY_IF_OTHERS_CAN_PAY},
    {true, true, false, ELook::HIDDEN, ELook::READY, ELook::READY, ELook::HIDDEN},
    {true, false, false, ELook::HIDDEN, ELook::HIDDEN, ELook::READY, ELook::DISABLED},
    {false, true, true, ELook::READY, ELook::HIDDEN, ELook::HIDDEN, ELook::READY_IF_OTHERS_CAN_PAY},
    {false, true, false, ELook::READY, ELook::HIDDEN, ELook::READY, ELook::HIDDEN},
    {false, false, false, ELook::READY, ELook::HIDDEN, ELook::HIDDEN, ELook::DISABLED},
};

void show(engine::Widget* button, ELook look) {
    if (!button)
        return;
    const bool isUsable = look != ELook::DISABLED;
    button->setVisible(look != ELook::HIDDEN);
    button->setEnabled(isUsable);
    button->setBright(isUsable);
    button->setOpacity(isUsable ? 255 : greyedOut);
}

} // namespace

bool PokerHUDLayer::View::isOwnTurn() const {
    return own && state->phase == PokerPhase::betting && state->turnHandId == own->id &&
           own->getBetState(0) == ActionType::NONE;
}

int64_t PokerHUDLayer::View::toCall() const {
    return state->currentBet - own->getBetAmount(0);
}

void PokerHUDLayer::initBettingMenu() {
    const auto root = ZvUI::createNodeFromTessel("csd_resources/poker_hud.csb");
    if (root)
        addChild(root, hudZ);
    bettingMenuNode = ZvUI::findNodeWithName(root, "parent_node", false);
    if (bettingMenuNode)
        bettingMenuNode->setPosition(AppConfig::Ins().screenSize.width - menuInset, 0);

    const std::pair<engine::Button*&, const char*> buttons[] = {
        {foldButton, "fold"}, {checkButton, "check"},     {raiseButton, "raise"},
        {callButton, "call"}, {confirmButton, "confirm"}, {allInButton, "allin"},
    };
    for (const auto& [button, node] : buttons) {
        button = ZvUI::findAndAttachTesselButtonV2(
            bettingMenuNode, node, [this](engine::Widget* sender, engine::ETouchPhase phase) { click(sender, phase); },
            ZvUI::buttonZoom, false);
        show(button, ELook::HIDDEN);
    }
    raisePanel =
        std::make_unique<RaisePanel>(bettingMenuNode, [this](engine::Widget* sender, engine::ETouchPhase phase) {
            refreshBettingMenu();
            BaseHUDLayer::click(sender, phase);
        });
    forwardBoxes =
        std::make_unique<ForwardBoxes>(bettingMenuNode, [this](ActionType action) { sendForwardChoice(action); });
    strengthMeter = std::make_unique<HandStrengthMeter>(root, [this] { showStakes(); });
    addChatShortCuts(chatCount, chatY);
}

void PokerHUDLayer::refreshBettingMenu() {
    const View now = look();
    if (!now.state || !bettingMenuNode)
        return;
    if (now.state->phase != PokerPhase::created)
        ActivityIndicator::hide();

    if (now.isOwnTurn()) {
        forwardBoxes->hide();
        if (raisePanel->isOpen())
            raisePanel->refresh(*now.state, *now.own);
        // The menu always has the fold button. If it's still hidden, the turn has just begun. If the player has missed
        // some states, it can also be their next turn, with another bet.
        const bool isNextTurn = std::exchange(menuTurnStart, now.own->turnStartTime) != now.own->turnStartTime;
        if (foldButton && (isNextTurn || !foldButton->visible()))
            slideMenuIn();
        showTurnButtons(now);
    } else {
        raisePanel->close();
        for (engine::Button* button : {foldButton, checkButton, raiseButton, callButton, confirmButton, allInButton})
            show(button, ELook::HIDDEN);
        if (now.own)
            forwardBoxes->refresh(*now.state, *now.own);
        else
            forwardBoxes->hide();
    }
}

void PokerHUDLayer::slideMenuIn() {
    // A finger that is already on a button was put there for an earlier price.
    for (engine::Button* button : {foldButton, checkButton, raiseButton, callButton, confirmButton, allInButton})
        if (button)
            button->cancelTouch();
    const float x = bettingMenuNode->position().x;
    bettingMenuNode->stopAll();
    bettingMenuNode->setPosition(x, hiddenY);
    bettingMenuNode->run(engine::sequence(engine::delay(riseDelay), engine::moveTo(riseSeconds, {x, 0})));
}

void PokerHUDLayer::showTurnButtons(const View& now) {
    const int64_t toCall = now.toCall();
    const bool facesBet = toCall > 0;
    const bool canCall = now.own->balance > toCall;
    const bool canRaise = now.own->balance > toCall + now.state->smallBlindOrBoot;
    const auto row = std::find_if(std::begin(turnRows), std::end(turnRows), [&](const TurnRow& r) {
        return r.facesBet == facesBet && r.canCall == canCall && r.canRaise == canRaise;
    });
    if (row == std::end(turnRows))
        return;
    show(foldButton, ELook::READY);
    show(checkButton, row->check);
    show(callButton, row->call);
    show(allInButton, row->allIn);
    const auto writePrice = [](engine::Node* button, int64_t price) {
        ZvUI::setuiTextRecursive(button, "price", shortAmount(price));
    };
    writePrice(callButton, toCall);
    writePrice(allInButton, now.own->balance);

    const bool othersCanPay = RaisePanel::getMaxAmountWithOthers(*now.state, *now.own) > now.state->currentBet;
    const ELook raise = row->raise != ELook::READY_IF_OTHERS_CAN_PAY ? row->raise
                        : othersCanPay                               ? ELook::READY
                                                                     : ELook::HIDDEN;
    show(raiseButton, raisePanel->isOpen() ? ELook::HIDDEN : raise);
    show(confirmButton, raisePanel->isOpen() ? ELook::READY : ELook::HIDDEN);
}

void PokerHUDLayer::click(engine::Widget* sender, engine::ETouchPhase phase) {
    // While the menu slides in, the tap was meant for a choice in advance, whose place "Raise" passes.
    if (phase == engine::ETouchPhase::BEGAN && (bettingMenuNode->position().y < -closeToPlace || arePricesTooNew()))
        return sender->cancelTouch();
    const View now = look();
    // Ignore actions while the server can't be reached. Otherwise they would look done while the player's time runs
    // out.
    if (phase != engine::ETouchPhase::ENDED || !now.own || !gameManager->canSend())
        return;
    GameSoundManager::getInstance().playEffect("sounds/tap3.mp3");

    if (sender == raiseButton) {
        raisePanel->open(*now.state, *now.own);
        refreshBettingMenu();
    } else if (sender == foldButton)
        sendBet(now, 0, ActionType::FOLD);
    else if (sender == callButton)
        sendBet(now, now.toCall(), ActionType::CALL);
    else if (sender == allInButton)
        sendBet(now, now.own->balance, ActionType::ALLIN);
    else if (sender == checkButton) {
        GameSoundManager::getInstance().playEffect("sounds/check.mp3");
        sendBet(now, 0, ActionType::CHECK);
    } else if (sender == confirmButton) {
        const int64_t amount = raisePanel->amount() - now.own->getBetAmount(0);
        sendBet(now, amount, amount == now.own->balance ? ActionType::ALLIN : ActionType::RAISE);
    }
    BaseHUDLayer::click(sender, phase);
}

void PokerHUDLayer::onKeyReleased(int key, engine::KeyEvent* event) {
    if (key != engine::backKey || !raisePanel->isOpen())
        return;
    event->stop();
    raisePanel->close();
    refreshBettingMenu();
}

void PokerHUDLayer::sendBet(const View& now, int64_t amount, ActionType action) {
    gameManager->SendBetActionToServer(amount, action);
    forwardBoxes->pause();
    // Store the action in the displayed state, so that the menu doesn't offer a second one before the server has
    // responded.
    if (now.own->betStates.empty())
        now.own->betStates.resize(1);
    now.own->betStates.front() = action;
    SignalManager::onGameStateUpdate(now.state, gameManager->previousGameState, now.own->id, false);
    gameManager->onUserActionSent(action);
}

void PokerHUDLayer::sendForwardChoice(ActionType action) {
    const StatePtr state = look().state;
    if (!state)
        return;
    if (action == ActionType::NONE)
        return gameManager->sendForwardBetActionToServer(action, 0, 0, false);
    // The server accepts the choice only for the board and the bet that the player saw.
    const HandPtr board = state->getHandById(VADHandClass::boardId);
    gameManager->sendForwardBetActionToServer(action, state->currentBet, board ? board->getNumCards(0) : 0, true);
}
