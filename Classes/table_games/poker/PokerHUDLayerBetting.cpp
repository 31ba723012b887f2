#include "Classes/table_games/poker/PokerHUDLayer.h"

#include "Classes/cards/TableTime.h"
#include "Classes/rooms/PokerGameState.h"
#include "Classes/server/ClientInfo.h"
#include "Classes/table/GameManager.h"
#include "app_core/events/SignalManager.h"
#include "app_core/settings/AppConfig.h"
#include "app_core/ui_core/ActivityIndicator.h"
#include "app_core/ui_core/GameSoundManager.h"
#include "app_core/ui_core/ZvUI.h"
#include "app_core/wallet/ECurrency.h"
#include "engine/actions/Actions.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/CheckBox.h"

// The betting menu: the buttons for the player's turn, and the boxes for choosing an action before it.

namespace {

using ActionType = VadBetActionClass::ActionType;

// Codes that the server knows for two choices that players can make before their turn. Which action they lead to
// depends on the bets until then.
constexpr ActionType checkOrFold{11};
constexpr ActionType callAny{12};

constexpr int hudZ = 2;
// Distance of the betting menu from the right edge of the screen.
constexpr float menuInset = 50;
// The y position from which the menu slides up when it appears.
constexpr float hiddenY = -100;
constexpr float riseDelay = 0.3f;
constexpr float riseSeconds = 0.5f;

constexpr int chatCount = 4;
constexpr int chatY = 30;

// Milliseconds for which the boxes for choosing an action stay hidden after the player has acted. By then, the server
// should have confirmed the action.
constexpr int64_t choicePauseMs = 2000;

constexpr uint8_t greyedOut = 100;

constexpr const char* tapSound = "sounds/tap3.mp3";

// Whether a button is visible, and whether it can be tapped. SHOWN and HIDDEN don't change the latter.
enum class ELook : uint8_t { HIDDEN, SHOWN, READY, DISABLED, HIDDEN_DISABLED, READY_IF_OTHERS_CAN_PAY };

struct TurnRow {
    bool facesBet;
    bool canCall;
    bool canRaise;
    ELook check, call, allIn, raise;
};
constexpr TurnRow turnRows[] = {
    {true, true, true, ELook::HIDDEN, ELook::READY, ELook::HIDDEN, ELook::READY_IF_OTHERS_CAN_PAY},
    {true, true, false, ELook::HIDDEN, ELook::READY, ELook::SHOWN, ELook::HIDDEN_DISABLED},
    {true, false, false, ELook::HIDDEN, ELook::HIDDEN, ELook::READY, ELook::DISABLED},
    {false, true, true, ELook::READY, ELook::HIDDEN, ELook::HIDDEN, ELook::READY_IF_OTHERS_CAN_PAY},
    {false, true, false, ELook::READY, ELook::HIDDEN, ELook::SHOWN, ELook::HIDDEN_DISABLED},
    {false, false, false, ELook::READY, ELook::HIDDEN, ELook::HIDDEN, ELook::DISABLED},
};

void setUsable(engine::Widget* button, bool usable) {
    if (!button)
        return;
    button->setEnabled(usable);
    button->setBright(usable);
    button->setOpacity(usable ? 255 : greyedOut);
}

void show(engine::Widget* button, ELook look) {
    if (!button)
        return;
    button->setVisible(look != ELook::HIDDEN && look != ELook::HIDDEN_DISABLED);
    if (look == ELook::READY)
        setUsable(button, true);
    if (look == ELook::DISABLED || look == ELook::HIDDEN_DISABLED)
        setUsable(button, false);
}

} // namespace

bool PokerHUDLayer::View::isOwnTurn() const {
    return own && state->turnHandId == own->id && own->getBetState(0) == ActionType::NONE;
}

int64_t PokerHUDLayer::View::toCall() const {
    return state->currentBet - own->getBetAmount(0);
}

void PokerHUDLayer::initBettingMenu() {
    const auto root = ZvUI::createNodeFromTessel("csd_resources/poker_hud.csb");
    if (!root)
        return;
    addChild(root, hudZ);
    hudRoot = root;
    bettingMenuNode = ZvUI::findNodeWithName(hudRoot, "parent_node", false);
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
        if (button)
            button->setVisible(false);
    }
    const std::pair<engine::CheckBox*&, const char*> boxes[] = {
        {forwardFoldBox, "forward_fold"},   {forwardCheckFoldBox, "forward_check_fold"},
        {forwardCheckBox, "forward_check"}, {forwardCallBox, "forward_call"},
        {forwardAllInBox, "forward_allin"}, {forwardCallAnyBox, "forward_callany"},
    };
    for (const auto& [box, node] : boxes) {
        box = ZvUI::find<engine::CheckBox>(bettingMenuNode, node, false);
        if (!box)
            continue;
        box->onEvent([this](engine::Widget* sender, int event) { onForwardButtonClick(sender, event); });
        box->setVisible(false);
    }
    addChatShortCuts(chatCount, chatY);
}

std::array<engine::Button*, 6> PokerHUDLayer::getBetButtons() const {
    return {foldButton, checkButton, raiseButton, callButton, confirmButton, allInButton};
}

std::array<std::pair<engine::CheckBox*, ActionType>, 6> PokerHUDLayer::getForwardBoxes() const {
    return {{{forwardFoldBox, ActionType::FOLD},
             {forwardCheckFoldBox, checkOrFold},
             {forwardCheckBox, ActionType::CHECK},
             {forwardCallBox, ActionType::CALL},
             {forwardAllInBox, ActionType::ALLIN},
             {forwardCallAnyBox, callAny}}};
}

void PokerHUDLayer::refreshBettingMenu() {
    const View now = look();
    if (!now.state || !bettingMenuNode)
        return;
    const auto isMenuShown = [this] {
        const auto buttons = getBetButtons();
        return std::any_of(buttons.begin(), buttons.end(),
                           [](const auto* button) { return button && button->visible(); });
    };
    const bool wasShown = isMenuShown();
    if (now.state->phase != PokerPhase::created)
        ActivityIndicator::hide();
    if (!now.isOwnTurn())
        refreshSlider(false);

    if (now.isOwnTurn() && now.state->phase == PokerPhase::betting) {
        showTurnButtons(now);
    } else {
        for (engine::Button* button : {foldButton, callButton, raiseButton})
            setUsable(button, false);
        for (engine::Button* button : getBetButtons())
            show(button, ELook::HIDDEN);
        showForwardBoxes(now);
    }

    if (isMenuShown() && !wasShown) {
        const float x = bettingMenuNode->position().x;
        bettingMenuNode->stopAll();
        bettingMenuNode->setPosition(x, hiddenY);
        bettingMenuNode->run(engine::sequence(engine::delay(riseDelay), engine::moveTo(riseSeconds, {x, 0})));
    }
    refreshSideAmountLabels();
}

void PokerHUDLayer::showTurnButtons(const View& now) {
    for (const auto& [box, code] : getForwardBoxes())
        show(box, ELook::HIDDEN);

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
        ZvUI::setuiTextRecursive(button, "price", Ecurrency_amountToShortString(price, ECurrency::COIN, false));
    };
    writePrice(callButton, toCall);
    writePrice(allInButton, now.own->balance);
    // While the raise panel is open, it controls the raise and confirm buttons, so don't change them here.
    if (sliderPanel && sliderPanel->visible())
        return;
    const bool othersCanPay = getMaxAmountWithOthers() > now.state->currentBet;
    show(raiseButton, row->raise != ELook::READY_IF_OTHERS_CAN_PAY ? row->raise
                      : othersCanPay                               ? ELook::READY
                                                                   : ELook::HIDDEN);
    show(confirmButton, ELook::HIDDEN);
}

void PokerHUDLayer::showForwardBoxes(const View& now) {
    if (now.own) {
        const ActionType chosen = now.own->forwardBetAction;
        for (const auto& [box, code] : getForwardBoxes())
            if (box)
                box->setSelected(code == chosen || (box == forwardFoldBox && chosen == checkOrFold));
    }

    const bool hasActed = now.own && now.own->getBetState(0) != ActionType::NONE && now.toCall() == 0;
    const bool canChoose = now.own && now.state->phase == PokerPhase::betting &&
                           now.own->getBetState(0) != ActionType::FOLD && now.own->balance != 0 && !hasActed &&
                           tableMillis() - lastOwnActionTimeMs >= choicePauseMs;
    const bool facesBet = canChoose && now.toCall() > 0;
    const bool isRich = canChoose && now.own->balance > now.toCall() + now.state->smallBlindOrBoot;
    const auto showIf = [](engine::CheckBox* box, bool wanted) { show(box, wanted ? ELook::READY : ELook::HIDDEN); };
    showIf(forwardFoldBox, facesBet);
    showIf(forwardCheckFoldBox, canChoose && !facesBet);
    showIf(forwardCheckBox, canChoose && !facesBet);
    showIf(forwardCallBox, facesBet && isRich);
    showIf(forwardCallAnyBox, canChoose && (!facesBet || isRich));
    showIf(forwardAllInBox, facesBet && !isRich);
}

void PokerHUDLayer::click(engine::Widget* sender, engine::ETouchPhase phase) {
    const View now = look();
    const bool closesSlider = std::ranges::count(sliderCloseButtons, sender) > 0;
    // Ignore actions while the server can't be reached. Otherwise they would look done while the player's time runs
    // out.
    if (phase != engine::ETouchPhase::ENDED || !now.own || (!gameManager->canSend() && !closesSlider))
        return;
    const auto buttons = getBetButtons();
    if (std::find(buttons.begin(), buttons.end(), sender) != buttons.end())
        GameSoundManager::getInstance().playEffect(tapSound);
    refreshSlider(false);

    if (sender == raiseButton)
        showSlider();
    else if (sender == foldButton)
        sendBet(now, 0, ActionType::FOLD);
    else if (sender == callButton)
        sendBet(now, now.toCall(), ActionType::CALL);
    else if (sender == allInButton)
        sendBet(now, now.own->balance, ActionType::ALLIN);
    else if (sender == checkButton) {
        GameSoundManager::getInstance().playEffect("sounds/check.mp3");
        sendBet(now, 0, ActionType::CHECK);
    } else if (sender == confirmButton) {
        const int64_t amount = currentRaiseAmount - now.own->getBetAmount(0);
        sendBet(now, amount, amount == now.own->balance ? ActionType::ALLIN : ActionType::RAISE);
    } else if (closesSlider)
        hideSlider();
    BaseHUDLayer::click(sender, phase);
}

void PokerHUDLayer::sendBet(const View& now, int64_t amount, ActionType action) {
    gameManager->SendBetActionToServer(amount, action);
    lastOwnActionTimeMs = tableMillis();
    // Store the action in the displayed state, so that the menu doesn't offer a second one before the server has
    // responded.
    if (now.own->betStates.empty())
        now.own->betStates.resize(1);
    now.own->betStates.front() = action;
    SignalManager::onGameStateUpdate(now.state, gameManager->previousGameState, now.own->id, false);
    gameManager->onUserActionSent(action);
}

void PokerHUDLayer::onForwardButtonClick(engine::Widget* sender, int event) {
    const StatePtr state = look().state;
    if (!state)
        return;
    GameSoundManager::getInstance().playEffect(tapSound);
    if (event == engine::CheckBox::UNSELECTED) {
        gameManager->sendForwardBetActionToServer(ActionType::NONE, 0, 0, false);
        return;
    }
    // The server accepts the choice only for the board and the bet that the player saw.
    const HandPtr board = state->getHandById(VADHandClass::boardId);
    for (const auto& [box, code] : getForwardBoxes()) {
        if (!box)
            continue;
        box->setSelected(box == sender);
        if (box == sender)
            gameManager->sendForwardBetActionToServer(code, state->currentBet, board ? board->getNumCards(0) : 0, true);
    }
}
