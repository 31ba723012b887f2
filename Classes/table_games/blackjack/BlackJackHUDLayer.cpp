#include "Classes/table_games/blackjack/BlackJackHUDLayer.h"
#include "Classes/rooms/Phases.h"

#include "Classes/rooms/BlackJackGameState.h"
#include "Classes/rooms/BlackJackHand.h"
#include "Classes/server/ClientInfo.h"
#include "Classes/table/AppSpecificSignalManager.h"
#include "Classes/table/GameManager.h"
#include "Classes/table_games/blackjack/BlackJackCardLayerTesselUtils.h"
#include "app_core/events/SignalManager.h"
#include "app_core/settings/AppConfig.h"
#include "app_core/text/LocalizationManager.h"
#include "app_core/text/Utils.h"
#include "app_core/ui_core/ActivityIndicator.h"
#include "app_core/ui_core/GameSoundManager.h"
#include "app_core/ui_core/ZvUI.h"
#include "app_core/wallet/UserCurrencyManager.h"
#include "engine/actions/Actions.h"
#include "engine/input/KeyEvent.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/CheckBox.h"
#include "engine/widgets/Text.h"
#include "zvui/ToastUtils.h"

namespace {

// The possible values of chips: 1, 5, 25, then 100, 500, 1000, 5000 and so on.
constexpr auto amounts = [] {
    std::array<int64_t, 36> all{1, 5, 25};
    int64_t power = 100;
    for (size_t i = 3; i < all.size(); i += 2) {
        all[i] = power;
        if (i + 1 < all.size())
            all[i + 1] = 5 * power;
        if (i + 2 < all.size())
            power *= 10;
    }
    return all;
}();
// The smallest chip that is offered is worth about the player's chips divided by this number.
constexpr int64_t chipsPerSmallest = 50;
constexpr size_t allInChip = 3;

constexpr uint8_t greyedOut = 75;

constexpr int chatCount = 4;
constexpr int chatY = 150;

constexpr const char* rulesFile = "csd_resources/hud_rules.csb";
constexpr const char* rulesTabImage = "csd_resources/ui/hud_rules_button_h.png";
constexpr float rulesWidth = 178;
constexpr float rulesSeconds = 0.5f;

void enable(engine::Button* button, bool isEnabled) {
    if (!button)
        return;
    button->setEnabled(isEnabled);
    button->setBright(isEnabled);
    button->setOpacity(isEnabled ? 255 : greyedOut);
}

void show(engine::Node* node, bool isVisible = true) {
    if (node)
        node->setVisible(isVisible);
}

void writePrice(engine::Node* button, const char* sign, int64_t price) {
    ZvUI::setuiTextRecursive(button, "price", sign + shortAmount(price));
}

} // namespace

BlackJackHUDLayer::BlackJackHUDLayer() = default;
BlackJackHUDLayer::~BlackJackHUDLayer() = default;

bool BlackJackHUDLayer::init() {
    if (!GameHUDLayer::init())
        return false;
    setKeysEnabled(true);
    populateFromCSBFile();
    setMinimumBetAndRefreshUI();
    removeAllBetOptions();
    addRulesButton();
    addChatShortCuts(chatCount, chatY);
    return true;
}

void BlackJackHUDLayer::populateFromCSBFile() {
    const auto root = ZvUI::createNodeFromTessel("csd_resources/blackjack_hud.csb");
    if (!root)
        return;
    addChild(root);
    engine::Node* hud = ZvUI::findNodeWithName(root, "ui_root", false);
    if (!hud)
        return;
    hud->setPosition(AppConfig::Ins().screenSize.width / 2, hud->position().y);

    const auto attach = [this](engine::Node* parent, const std::string& name) {
        return ZvUI::findAndAttachTesselButtonV2(
            parent, name, [this](engine::Widget* sender, engine::ETouchPhase phase) { click(sender, phase); });
    };
    chipContainer = ZvUI::findNodeWithName(hud, "betting_chip_container", false);
    for (size_t i = 0; i < chipButtons.size(); ++i) {
        chipButtons[i] = attach(chipContainer, "chip_" + std::to_string(i));
        chipLabels[i] = ZvUI::find<engine::Text>(chipContainer, "chip_label_" + std::to_string(i), false);
    }
    clearButton = attach(hud, "button_clear");
    dealButton = attach(hud, "button_deal");
    hitButton = attach(hud, "button_hit");
    standButton = attach(hud, "button_stand");
    splitButton = attach(hud, "button_split");
    doubleButton = attach(hud, "button_double");
    yesButton = attach(this, "yes_button");
    noButton = attach(this, "no_button");
    insuranceSprite = ZvUI::findNodeWithName(hud, "insurance_sprite", false);
    ZvUI::translateAndFit(root);
}

void BlackJackHUDLayer::addRulesButton() {
    const auto panel = ZvUI::createNodeFromTessel(rulesFile);
    if (!panel)
        return;
    rulesPanel = panel;
    panel->setPosition(-rulesWidth, AppConfig::Ins().screenSize.height / 2);
    addChild(panel);
    rulesTab = ZvUI::find<engine::CheckBox>(panel, "check_box", false);
    if (rulesTab) {
        rulesTab->setCrossImage(rulesTabImage);
        rulesTab->setSelected(false);
        rulesTab->onEvent([this](engine::Widget* sender, int event) { onCheckBoxClick(sender, event); });
    }
    ZvUI::translateAndFit(panel);
}

void BlackJackHUDLayer::onCheckBoxClick(engine::Widget*, int event) {
    GameSoundManager::getInstance().playEffect("sounds/tap3.mp3");
    if (rulesPanel)
        rulesPanel->run(engine::moveTo(
            rulesSeconds, {event == engine::CheckBox::SELECTED ? 0 : -rulesWidth, rulesPanel->position().y}));
}

void BlackJackHUDLayer::onKeyReleased(int key, engine::KeyEvent* event) {
    if (key != engine::backKey || !rulesTab || !rulesTab->selected())
        return;
    event->stop();
    rulesTab->setSelected(false);
    onCheckBoxClick(nullptr, engine::CheckBox::UNSELECTED);
}

void BlackJackHUDLayer::initSignalConnections() {
    if (gameManager)
        betActionConnection = gameManager->onUserActionSent.connect([this](ActionType) { refreshBettingMenu(); });
    hudInfoConnection = AppSpecificSignalManager::onHUDInfoClick.connect([this] {
        if (rulesTab)
            rulesTab->setSelected(true);
        onCheckBoxClick(nullptr, engine::CheckBox::SELECTED);
    });
    GameHUDLayer::initSignalConnections();
}

void BlackJackHUDLayer::update(float dt) {
    if (hasNewGameState)
        refreshBettingMenu();
    GameHUDLayer::update(dt);
}

bool BlackJackHUDLayer::isOwnTurn() const {
    const View now = look();
    return now.own && now.state->phase == BlackJackPhase::turn && now.state->turnHandId == now.own->id;
}

// Chips

int BlackJackHUDLayer::getIndexInAmountArray(int64_t value) {
    const auto above = std::ranges::upper_bound(amounts, value);
    return std::max(0, static_cast<int>(above - amounts.begin()) - 1);
}

void BlackJackHUDLayer::setMinimumBetAndRefreshUI() {
    const int64_t chips = UserCurrencyManager::getInstance().getInGameCurrency(ECurrency::COIN);
    minimumBetIndex =
        std::min(getIndexInAmountArray(chips / chipsPerSmallest), static_cast<int>(amounts.size() - allInChip));
    refreshChipsUI();
}

void BlackJackHUDLayer::refreshChipsUI() {
    for (size_t i = 0; i < allInChip; ++i)
        if (chipLabels[i]) {
            chipLabels[i]->setString(shortAmount(amounts[static_cast<size_t>(minimumBetIndex) + i]));
            ZvUI::scaleToFitUITextUsingComExtension(chipLabels[i], true);
        }
}

int64_t BlackJackHUDLayer::getAmountForChipButton(const engine::Widget* button) const {
    const auto found = std::ranges::find(chipButtons, button);
    if (!button || found == chipButtons.end())
        return 0;
    const auto index = static_cast<size_t>(found - chipButtons.begin());
    if (index != allInChip)
        return amounts[static_cast<size_t>(minimumBetIndex) + index];
    const View now = look();
    return now.own ? now.own->balance : 0;
}

// The betting menu

void BlackJackHUDLayer::removeAllBetOptions() {
    for (engine::Node* node :
         std::initializer_list<engine::Node*>{chipContainer, clearButton, dealButton, hitButton, standButton,
                                              splitButton, doubleButton, yesButton, noButton, insuranceSprite})
        show(node, false);
}

void BlackJackHUDLayer::refreshBettingMenu() {
    const View now = look();
    if (!now.state)
        return;
    if (now.state->phase != BlackJackPhase::created)
        ActivityIndicator::hide();
    removeAllBetOptions();
    noteOwnTurn(isOwnTurn() ? std::optional(now.own->turnStartTime) : std::nullopt,
                {hitButton, standButton, splitButton, doubleButton});
    if (!now.own)
        return setInsurancePopupShown(false);

    const int64_t set = now.state->turnSetIndex;
    const ActionType first = now.own->getBetState(0);
    const bool isAskedForInsurance = now.state->phase == BlackJackPhase::insurance &&
                                     static_cast<const BlackJackHand&>(*now.own).isAskedForInsurance();
    setInsurancePopupShown(isAskedForInsurance);
    if (isAskedForInsurance) {
        show(yesButton);
        show(noButton);
        writePrice(yesButton, "", now.own->getBetAmount(0) / 2);
    } else if (now.state->phase == BlackJackPhase::betting &&
               (first == ActionType::NONE || first == ActionType::CHANGE_BET_AMOUNT)) {
        show(chipContainer);
        show(clearButton);
        show(dealButton);
        // Disable the chips that the player can't afford. The last chip means all-in.
        for (size_t i = 0; i < chipButtons.size(); ++i) {
            const int64_t worth = getAmountForChipButton(chipButtons[i]);
            enable(chipButtons[i], worth > 0 && worth <= now.own->balance);
            if (chipLabels[i])
                chipLabels[i]->setOpacity(chipButtons[i] && chipButtons[i]->enabled() ? 255 : greyedOut);
        }
        enable(clearButton, now.state->smallBlindOrBoot < now.own->getBetAmount(set));
    } else if (isOwnTurn() && now.own->getBetState(set) != ActionType::STAND &&
               now.own->getBetState(set) != ActionType::DOUBLEDOWN) {
        showTurnButtons(now);
    }
}

void BlackJackHUDLayer::showTurnButtons(const View& now) {
    const auto state = std::dynamic_pointer_cast<BlackJackGameState>(now.state);
    const auto own = std::dynamic_pointer_cast<BlackJackHand>(now.own);
    if (!state || !own)
        return;
    for (engine::Button* button : {hitButton, standButton, splitButton, doubleButton})
        show(button);
    enable(splitButton, own->canSplit(state->turnSetIndex));
    enable(doubleButton, state->isDoubleDownEnabledforCurrentHand());
    for (engine::Button* button : {splitButton, doubleButton})
        // Show the amount that is added to the current bet.
        writePrice(button, "+", own->getBetAmount(state->turnSetIndex));
}

void BlackJackHUDLayer::setInsurancePopupShown(bool isAsked) {
    if (std::exchange(isInsurancePopupShown, isAsked) == isAsked)
        return;
    ZvUI::runRepeatOrNonRepeatAnim(ZvUI::findNodeWithName(this, "FileNode_Layer_PopupInsurance"),
                                   BlackJackCardLayerTesselUtils::getInstance().getPathCSBForInsuranceYesNoPopup(),
                                   true, false, isAsked ? "animation_Intro" : "animation_Outro", "", nullptr, nullptr,
                                   true);
    GameSoundManager::getInstance().playEffect(isAsked ? "sounds/blackjack/do_you_want_insurance.mp3"
                                                       : "sounds/blackjack/insurance_click_yesno.mp3");
}

// Taps

void BlackJackHUDLayer::click(engine::Widget* sender, engine::ETouchPhase phase) {
    if (phase == engine::ETouchPhase::BEGAN && arePricesTooNew())
        return sender->cancelTouch();
    const View now = look();
    // If two fingers release two buttons at once, the first tap may have hidden the second button.
    if (phase != engine::ETouchPhase::ENDED || !now.own || !sender || !sender->visible())
        return;
    // Ignore taps while the server can't be reached. Otherwise the action would look done while the player's time runs
    // out.
    if (!gameManager->canSend())
        return;
    const int64_t bet = now.own->getBetAmount(0);
    ActionType action = ActionType::NONE;
    if (std::ranges::count(chipButtons, sender)) {
        action = changeBet(now, getAmountForChipButton(sender));
    } else if (sender == clearButton) {
        action = changeBet(now, -bet);
        GameSoundManager::getInstance().playEffect("sounds/blackjack/chipsStack.mp3");
    } else if (sender == hitButton) {
        // Nothing else to show: the new card comes with the server's next state.
        action = ActionType::HIT;
        gameManager->SendBetActionToServer(0, action);
        now.state->phase = BlackJackPhase::action;
    } else {
        if (sender == dealButton) {
            action = deal(now);
        } else if (sender == yesButton || sender == noButton) {
            action = answerInsurance(now, sender == yesButton);
        } else {
            action = sender == standButton   ? ActionType::STAND
                     : sender == splitButton ? ActionType::SPLIT
                                             : ActionType::DOUBLEDOWN;
            gameManager->SendBetActionToServer(0, action);
        }
        decide(now, action);
    }
    gameManager->onUserActionSent(action);
    GameHUDLayer::click(sender, phase);
}

BlackJackHUDLayer::ActionType BlackJackHUDLayer::changeBet(const View& now, int64_t amount) {
    const auto set = static_cast<size_t>(now.state->turnSetIndex);
    if (amount <= now.own->balance && set < now.own->betAmounts.size()) {
        now.own->betAmounts[set] += amount;
        now.own->balance -= amount;
        gameManager->onLocalBetChanged();
        gameManager->SendBetActionToServer(now.own->betAmounts[set], ActionType::CHANGE_BET_AMOUNT);
    }
    return ActionType::CHANGE_BET_AMOUNT;
}

BlackJackHUDLayer::ActionType BlackJackHUDLayer::deal(const View& now) {
    const bool hasBet = now.own->getBetAmount(0) >= 1;
    if (!hasBet) {
        zvui::ToastUtils::show(translated("Please bet some chips before the DEAL"));
        GameSoundManager::getInstance().playEffect("sounds/error_sound2.mp3");
    }
    gameManager->SendBetActionToServer(0, ActionType::DEAL);
    return hasBet ? ActionType::DEAL : ActionType::NONE;
}

BlackJackHUDLayer::ActionType BlackJackHUDLayer::answerInsurance(const View& now, bool insures) {
    if (insures && static_cast<double>(now.own->getBetAmount(0)) / 2 >= static_cast<double>(now.own->balance)) {
        zvui::ToastUtils::show(translated("You do not have enough balance for insurance."));
        return ActionType::NONE;
    }
    const ActionType action = insures ? ActionType::INSURE : ActionType::DONT_INSURE;
    gameManager->SendBetActionToServer(0, action);
    return action;
}

void BlackJackHUDLayer::decide(const View& now, ActionType action) {
    const auto set = static_cast<size_t>(now.state->turnSetIndex);
    if (set >= now.own->betStates.size() || set >= now.own->betAmounts.size())
        return;
    if (action == ActionType::DOUBLEDOWN) {
        now.own->balance -= now.own->betAmounts[set];
        now.own->betAmounts[set] *= 2;
    }
    now.own->betStates[set] = action;
    SignalManager::onGameStateUpdate(now.state, gameManager->previousGameState, now.own->id, false);
    if (action == ActionType::STAND || action == ActionType::SPLIT || action == ActionType::DOUBLEDOWN)
        now.state->phase = BlackJackPhase::action;
}
