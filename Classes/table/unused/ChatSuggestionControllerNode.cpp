/*
 * Drives a panel that slides in from the right with up to four suggested messages. A signal or a
 * tap chooses a scenario, whose suggestions are copied into `items` and written on the buttons;
 * the panel then opens, or is highlighted for a reply. Tapping a button sends the item with the
 * same index and closes the panel. `state` decides which taps and signals count. Everything acts
 * on parent(), so the node must be attached to the panel first.
 */
#include "Classes/table/unused/ChatSuggestionControllerNode.h"

#include "Classes/table/ChatSuggestionSignalManager.h"
#include "Classes/table/ChatUIHelper.h"
#include "Classes/table/GameManager.h"
#include "app_core/settings/AppConfig.h"
#include "app_core/text/LocalizationManager.h"
#include "app_core/ui_core/BaseSceneManager.h"
#include "app_core/ui_core/ZvUI.h"
#include "engine/actions/Actions.h"

namespace {

constexpr const char* sceneFile = "csd_resources/hud_chat_suggestions.csb";
// fillButton gives the emoji this name, to find and remove it at the next filling.
constexpr const char* emojiName = "emoji";
constexpr float slideSeconds = 1;
// Seconds until an open panel closes automatically.
constexpr float openSeconds = 4;

} // namespace

engine::RefPtr<ChatSuggestionControllerNode> ChatSuggestionControllerNode::create() {
    return engine::makeAndInit<ChatSuggestionControllerNode>();
}

void ChatSuggestionControllerNode::setParent(engine::Node* panel) {
    engine::Node::setParent(panel);
    // Without a panel there is nothing to update, so stop listening: the signal handlers use
    // parent() and the buttons.
    if (!panel) {
        connections.clear();
        return;
    }
    for (size_t i = 0; i < buttons.size(); ++i)
        buttons[i] = ZvUI::findAndAttachTesselButton(panel, "button" + std::to_string(i + 1),
                                                     [this](engine::Widget* sender) { onSuggestedChatClick(sender); });
    openCloseButton = ZvUI::findAndAttachTesselButtonV2(
        panel, "open_close_button",
        [this](engine::Widget* sender, engine::ETouchPhase phase) { click(sender, phase); });
    initSignalConnections();
    closePanel(true);
}

void ChatSuggestionControllerNode::initSignalConnections() {
    using Signals = ChatSuggestionSignalManager;
    const auto listen = [this](Signal<void()>& signal, EChatScenario scenario) {
        connections.emplace_back(signal.connect([this, scenario] { updateUIOnScenarioTrigger(scenario, -1); }));
    };
    // Start afresh, or a second call would make the node react twice to each signal.
    connections.clear();
    listen(Signals::onBigPotWonAllFolded, EChatScenario::BIG_POT_WON_ALL_FOLDED);
    listen(Signals::onBigPotWonNotAllFolded, EChatScenario::BIG_POT_WON_NOT_ALL_FOLDED);
    listen(Signals::onBigPotLost, EChatScenario::BIG_POT_LOST);
    listen(Signals::onAveragePotLost, EChatScenario::AVERAGE_POT_LOST);
    const auto onSaid = [this](const auto&, int64_t, int64_t suggestionId) {
        updateUIOnScenarioTrigger(EChatScenario::REPLY, suggestionId);
    };
    connections.emplace_back(Signals::onChatMessageFromServer.connect(onSaid));
    connections.emplace_back(Signals::onChatEmojiFromServer.connect(onSaid));
}

void ChatSuggestionControllerNode::updateUIOnScenarioTrigger(EChatScenario scenario, int64_t suggestionId) {
    // Don't change `items` while the panel is open or moving, since a tap is matched to its item
    // by index.
    if (!isResting())
        return;
    const ChatSuggestionsDataManager& data = ChatSuggestionsDataManager::getInstance();
    items = scenario == EChatScenario::REPLY ? data.getReactionSuggestions(suggestionId)
                                             : data.getChatSuggestions(scenario);
    for (size_t i = 0; i < buttons.size(); ++i)
        fillButton(i);
    ZvUI::scaleToFitUITextRecursiveUsingComExtension(parent(), false);
    // With no suggestions, for example for a message without prepared replies, the panel stays as
    // it is.
    if (!items.empty())
        checkAndOpenSuggestionPanelOnScenario(scenario);
}

void ChatSuggestionControllerNode::fillButton(size_t index) {
    engine::Button* button = buttons[index];
    // Remove the old emoji before the index check, so that a button without an item loses it too.
    if (engine::Node* old = button->child(emojiName))
        old->removeFromParent();
    if (index >= items.size())
        return;
    const ChatSuggestionItem& item = *items[index];
    ZvUI::setuiTextRecursive(button, "text", item.text);
    LocalizationManager::getInstance().translateNodeRecursive(button);
    if (item.emojiId < 0)
        return;
    const auto emoji = ChatUIHelper::getEmoji(item.emojiId, false, 1);
    emoji->setName(emojiName);
    emoji->setScale(0.2f);
    button->addChild(emoji);
}

// The other scenarios only fill the buttons. For DEFAULT_OPTIONS, click() opens the panel itself.
void ChatSuggestionControllerNode::checkAndOpenSuggestionPanelOnScenario(EChatScenario scenario) {
    switch (scenario) {
    case EChatScenario::BIG_POT_WON_ALL_FOLDED:
    case EChatScenario::BIG_POT_WON_NOT_ALL_FOLDED:
    case EChatScenario::AVERAGE_POT_LOST:
        openPanel(false);
        break;
    case EChatScenario::REPLY:
        doHighLight();
        break;
    default:
        break;
    }
}

// Movement

void ChatSuggestionControllerNode::setState(EPanelState next) {
    // Store the state first, because isResting() below reads it.
    state = next;
    // The arrow shows in which direction a tap moves the panel.
    if (openCloseButton)
        openCloseButton->setRotation(isResting() ? 180 : 0);
}

void ChatSuggestionControllerNode::openPanel(bool instant) {
    const float x = AppConfig::Ins().screenSize.width - parent()->size().width;
    slideTo(x, instant, EPanelState::OPENING, EPanelState::OPEN);
}

void ChatSuggestionControllerNode::closePanel(bool instant) {
    // Leave only the tab with the arrow on the screen.
    const engine::Node* hidden = ZvUI::findNodeWithName(parent(), "Panel_1");
    // On a screen 1280 wide, with a panel of 400 and a Panel_1 of 340, x is 1280 - 400 + 340 =
    // 1220. That is 340 to the right of the open position, 880.
    const float x = AppConfig::Ins().screenSize.width - parent()->size().width + (hidden ? hidden->size().width : 0);
    slideTo(x, instant, EPanelState::CLOSING, EPanelState::CLOSED);
}

void ChatSuggestionControllerNode::slideTo(float x, bool instant, EPanelState moving, EPanelState there) {
    engine::Node* panel = parent();
    // Stops a slide that is still running, and also the pending automatic closing of an open
    // panel.
    panel->stopAll();
    if (instant) {
        panel->setPositionX(x);
        return setState(there);
    }
    // Leave the resting state at once, so that signals and taps during the slide are ignored.
    setState(moving);
    // The callbacks may use this node, since the panel owns it.
    std::vector<engine::ActionPtr> steps{engine::moveTo(slideSeconds, {x, panel->position().y}),
                                         engine::call([this, there] { setState(there); })};
    // The wait starts after the slide, so a panel opened by a tap begins to close after 1 + 4 = 5
    // seconds. An instantly opened panel never gets here and stays open.
    if (there == EPanelState::OPEN) {
        steps.push_back(engine::delay(openSeconds));
        steps.push_back(engine::call([this] { closePanel(false); }));
    }
    panel->run(engine::sequence(steps));
}

void ChatSuggestionControllerNode::doHighLight() {
    setState(EPanelState::HIGHLIGHTING);
    const auto finish = [this] {
        // The player may have opened the panel during the highlight. Then the state has moved on
        // and must not be set back to CLOSED.
        if (state == EPanelState::HIGHLIGHTING)
            setState(EPanelState::CLOSED);
    };
    // If the animation doesn't start, finish right away, or the state would remain HIGHLIGHTING.
    if (!ZvUI::runRepeatOrNonRepeatAnim(parent(), sceneFile, true, false, "anim_highlight", "", finish))
        finish();
}

// Taps

void ChatSuggestionControllerNode::click(engine::Widget*, engine::ETouchPhase phase) {
    if (phase != engine::ETouchPhase::ENDED)
        return;
    if (state == EPanelState::OPEN)
        return closePanel(false);
    // Load the default messages only from CLOSED. During a highlight the buttons already hold the
    // replies, which the tap should reveal.
    if (state == EPanelState::CLOSED)
        updateUIOnScenarioTrigger(EChatScenario::DEFAULT_OPTIONS, -1);
    if (isResting())
        openPanel(false);
}

void ChatSuggestionControllerNode::onSuggestedChatClick(engine::Widget* sender) {
    if (state != EPanelState::OPEN)
        return;
    // AVERAGE_POT_LOST has three items for four buttons, so the last button has index 3 and sends
    // nothing. The panel closes in any case.
    const auto index = static_cast<size_t>(std::ranges::find(buttons, sender) - buttons.begin());
    const auto table = BaseSceneManager::getInst()->getGameManager();
    if (table && index < items.size()) {
        const ChatSuggestionItem& item = *items[index];
        if (item.emojiId < 0)
            table->sendChatMsg(item.text, -1, item.suggestionId);
        else
            table->sendChatEmojiMsg(item.emojiId, item.suggestionId);
    }
    closePanel(false);
}
