/*
 * Builds the chat popup from a scene file, lists the table's messages and sends phrases, emojis or
 * typed text through the current table's game manager. The messages live in a variable of this
 * file that static methods fill and clear, so they don't depend on an open popup, which displays
 * its own copy. Typed text takes a detour: a tap opens the keyboard, and onKeyboardDown sends the
 * text if composingCustomText is still set. Any code that closes the keyboard for another reason
 * must clear that flag first. Each way of sending ends by closing the popup.
 */
#include "Classes/table/ChatListPopup.h"

#include "Classes/table/ChatCell.h"
#include "Classes/table/ChatUIHelper.h"
#include "Classes/table/GameManager.h"
#include "app_core/settings/AppSettings.h"
#include "app_core/text/AbusiveWordList.h"
#include "app_core/text/LocalizationManager.h"
#include "app_core/ui_core/BaseSceneManager.h"
#include "app_core/ui_core/PopupID.h"
#include "app_core/ui_core/ZvUI.h"
#include "engine/core/Core.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/ListView.h"
#include "zvui/GenericTwoButtonPopupV2.h"
#include "zvui/ToastUtils.h"

namespace {

constexpr const char* sceneFile = "csd_resources/ChatListPopup.csb";
// How far the popup moves up if the keyboard would cover it.
constexpr float keyboardLift = 350;

const std::vector<std::string> cardRoomPhrases{"Hurry up please!", "Nice Hand", "Well Played!",   "lucky!", "Cheers",
                                               "Thanks",           "Bluffing!", "Bad luck today", "Haha.."};
const std::vector<std::string> teenPattiPhrases{"Play Fast!", "Haha..", "Please Play Blind.", "Good Luck!", "Thanks!",
                                                "How lucky!", "Cheers", "Be My Friend!"};
const std::vector<std::string> chaadarPhrases{"Play Fast!", "Haha..",  "Nice Combo!", "Wow!",         "You play good!",
                                              "Thanks!",    "Clever!", "Cheers",      "Be My Friend!"};

// The chat of the current table, newest message first.
std::vector<ChatHistoryObject> chatHistory;

// The senders check the result for null. Without a table they send nothing, but still close the
// popup.
std::shared_ptr<GameManager> currentTable() {
    return BaseSceneManager::getInst()->getGameManager();
}

// Shows a message if the player has turned off the chat or the emojis. That only hides those of others: the player can
// still send their own.
void tellWhenOff(bool isOn) {
    if (!isOn)
        zvui::ToastUtils::show(translated("You have turned off this feature"));
}

void explainSafeChat(const std::string& phrase) {
    // Remove the translation's own line breaks. The popup wraps the text, and both together would leave single words on
    // a line.
    std::string text = translated(phrase);
    std::ranges::replace(text, '\n', ' ');
    zvui::GenericTwoButtonPopupV2::show({.title = "SAFE CHAT!", .text = text});
}

// Used for both measuring and filling a row, so that the two agree on width and minimum height. A
// view 400 high gives rows of at least 60.
engine::Size smallestRow(const engine::TableView& history) {
    return {history.size().width, 0.15f * history.size().height};
}

// Removes the sample entry from a list and returns it, to be cloned for each entry.
engine::RefPtr<engine::Widget> takeTemplate(engine::ListView* list) {
    list->setScrollBar(false);
    // The reference keeps the sample alive once the list has let go of it. It is null if the list
    // has no such button, which makes findElements fail.
    const engine::RefPtr<engine::Widget> sample = ZvUI::find<engine::Button>(list, "sample_button");
    if (sample)
        sample->removeFromParent();
    return sample;
}

} // namespace

ChatListPopup::ChatListPopup() = default;
ChatListPopup::~ChatListPopup() = default;

engine::RefPtr<ChatListPopup> ChatListPopup::create() {
    const auto popup = engine::makeAndInit<ChatListPopup>();
    if (popup)
        popup->setPopupID(PopupIDs::CHAT_POPUP);
    return popup;
}

void ChatListPopup::addChatHistory(const std::string& sender, const std::string& tag1, const std::string& tag2,
                                   const std::string& message) {
    // Index 0 is the newest message. Row numbers are used directly as indices into the copied
    // list, so this order is also the order of the rows.
    chatHistory.insert(chatHistory.begin(), ChatHistoryObject(sender, tag1, tag2, message));
}

void ChatListPopup::clearChat() {
    chatHistory.clear();
}

// The order matters: a button's tag is an index into this list, and a tap fetches the list again
// to find its phrase. For other games it is empty, and the popup has no phrase buttons.
std::vector<std::string> ChatListPopup::getPredefinedChatTexts() {
    switch (BaseSceneManager::getInst()->getCurrentGameId()) {
    case EGameId::POKER:
    case EGameId::SITNGO:
    case EGameId::BLACKJACK:
        return cardRoomPhrases;
    case EGameId::TEENPATTI:
        return teenPattiPhrases;
    case EGameId::CHAADAR:
        return chaadarPhrases;
    default:
        return {};
    }
}

// findElements must come first, since the later steps use the buttons, lists and templates without
// checking them. If it fails, the popup isn't created.
bool ChatListPopup::init() {
    if (!Popup::initWithBG("csd_resources/ui/common/fill_transperant.png", false, ""))
        return false;
    const auto root = ZvUI::createNodeFromTessel(sceneFile);
    if (!root)
        return false;
    root->setNormalizedPosition({0, 0});
    addChild(root);
    if (!findElements(root))
        return false;
    addTextField();
    addHistoryView();
    addDefaultTextButtons();
    addEmojiButtons();
    // Puts the background in its resting position and hides the keyboard's close button.
    onKeyboardMoved(false);
    return true;
}

bool ChatListPopup::findElements(engine::Node* root) {
    // These buttons share one callback, and click() tells them apart by the sender.
    const TouchFn onTouch = [this](engine::Widget* sender, engine::ETouchPhase phase) { click(sender, phase); };
    chatBackground = ZvUI::findNodeWithName(root, "bg");
    closeButton = ZvUI::findAndAttachTesselButtonV2(chatBackground, "close_button", onTouch);
    keyboardCloseButton = ZvUI::findAndAttachTesselButtonV2(chatBackground, "close_button2", onTouch);
    customTextButton = ZvUI::findAndAttachTesselButtonV2(chatBackground, "text_field_bg_button", onTouch);
    textButtonList = ZvUI::find<engine::ListView>(chatBackground, "default_list_1");
    emojiButtonList = ZvUI::find<engine::ListView>(chatBackground, "emoji_list");
    // Checked before takeTemplate, which uses the lists at once.
    if (!closeButton || !keyboardCloseButton || !customTextButton || !textButtonList || !emojiButtonList)
        return false;
    textButtonTemplate = takeTemplate(textButtonList);
    emojiButtonTemplate = takeTemplate(emojiButtonList);

    const bool isSafe = AppSettings::getInstance().isSafeChatOn();
    ZvUI::findAndSetNodeVisible(chatBackground, "safe_chat_on_image", isSafe);
    safeChatOffButton = ZvUI::findAndAttachTesselButtonV2(chatBackground, "safe_chat_off_button", onTouch);
    // This button is optional, unlike those above, so it may stay null.
    if (safeChatOffButton)
        safeChatOffButton->setVisible(!isSafe);
    return textButtonTemplate && emojiButtonTemplate;
}

void ChatListPopup::addTextField() {
    const engine::Size size = customTextButton->size();
    const auto field = engine::TextField::create(translated("Custom text"), "", 25);
    // Slightly smaller than the button, which remains the touch target behind it.
    field->setSize({0.9f * size.width, 0.9f * size.height});
    field->setAlign(engine::EAlign::LEFT);
    field->setColor(engine::Color::white);
    field->setPosition(customTextButton->position());
    // Taps go to the button below, which checks whether the player may type.
    field->setTouchEnabled(false);
    // The field now refers to this popup. dropCallbacks and stopComposing undo that.
    field->setDelegate(this);
    chatBackground->addChild(field);
    customTextField = field;
}

void ChatListPopup::addHistoryView() {
    engine::Node* area = ZvUI::findNodeWithName(chatBackground, "chat_list_bg");
    // Without this area the popup still opens, but has no history and historyView stays null.
    if (!area)
        return;
    // Must be filled before the view is created and reloaded, because the table's callbacks read
    // the row count, sizes and texts from it.
    lines = chatHistory;
    ZvUI::findAndSetNodeVisible(area, "empty_hint", lines.empty());
    const auto view = engine::TableView::create(this, {area->size().width, 0.95f * area->size().height});
    view->setAnchor({});
    view->setPosition(0, 10);
    view->setDelegate(this);
    area->addChild(view);
    view->reload();
    // Scroll to the newest message, at the bottom.
    view->setContentOffset({});
    historyView = view;
}

void ChatListPopup::addDefaultTextButtons() {
    int tag = 0;
    for (const std::string& phrase : getPredefinedChatTexts()) {
        const auto button = engine::as<engine::Button>(textButtonTemplate->clone());
        ZvUI::setuiTextRecursive(button, "chat_text", phrase, true);
        ZvUI::attachTesselButton(button, [this](engine::Widget* sender, engine::ETouchPhase phase) {
            clickOnChatTextButton(sender, phase);
        });
        // The tag is the phrase's position, so the third button has tag 2. clickOnChatTextButton
        // relies on it.
        button->setTag(tag++);
        LocalizationManager::getInstance().translateNodeRecursive(button);
        textButtonList->push(button);
    }
}

void ChatListPopup::addEmojiButtons() {
    for (const int64_t id : ChatUIHelper::getAvailableChatEmojiIDs()) {
        const auto button = engine::as<engine::Button>(emojiButtonTemplate->clone());
        button->onTouch([this](engine::Widget* sender, engine::ETouchPhase phase) { clickOnEmoji(sender, phase); });
        // Here the tag is the emoji's ID itself, not its position. clickOnEmoji sends it as it is.
        button->setTag(static_cast<int>(id));
        emojiButtonList->push(button);
        // A still image, so the delay has no effect.
        const auto emoji = ChatUIHelper::getEmoji(id, false, 1);
        emoji->setScale(0.3f);
        button->addChild(emoji);
    }
}

// Sending

void ChatListPopup::stopComposing() {
    composingCustomText = false;
    customTextField->closeKeyboard();
    customTextField->setDelegate(nullptr);
}

void ChatListPopup::clickOnChatTextButton(engine::Widget* sender, engine::ETouchPhase phase) {
    // Once a tap has closed the popup, further taps are ignored, so only one message is sent.
    if (phase != engine::ETouchPhase::ENDED || markedToClose())
        return;
    stopComposing();
    if (const auto table = currentTable()) {
        // Sends the untranslated phrase, which lets each reader's side look it up and translate
        // it.
        table->sendChatMsg(getPredefinedChatTexts()[static_cast<size_t>(sender->tag())], -1, -1);
        tellWhenOff(AppSettings::getInstance().isChatOn());
    }
    close(true);
}

void ChatListPopup::clickOnEmoji(engine::Widget* sender, engine::ETouchPhase phase) {
    if (phase != engine::ETouchPhase::ENDED || markedToClose())
        return;
    stopComposing();
    if (const auto table = currentTable()) {
        tellWhenOff(AppSettings::getInstance().isEmojisOn());
        table->sendChatEmojiMsg(sender->tag(), -1);
    }
    close(true);
}

// Called when the keyboard closes while the player is typing. The flag is cleared first, so that
// another close of the keyboard can't send the text twice. Empty text and text with abusive words
// isn't sent, but the popup closes all the same.
void ChatListPopup::sendTypedText() {
    composingCustomText = false;
    const std::string& text = customTextField->string();
    if (const auto table = currentTable()) {
        tellWhenOff(AppSettings::getInstance().isChatOn());
        if (!text.empty() && !AbusiveWordList::getInstance()->checkStringContainsAbuse(text))
            table->sendChatMsg(text, -1, -1);
    }
    close(true);
}

void ChatListPopup::click(engine::Widget* sender, engine::ETouchPhase phase) {
    if (markedToClose())
        return;
    // Acts only when the touch ends. With safe chat on, the text button explains the setting
    // instead of opening the keyboard. Buttons without a branch of their own close the keyboard,
    // and onKeyboardDown then decides by the flag whether there is something to send.
    if (phase == engine::ETouchPhase::ENDED) {
        const bool isSafe = AppSettings::getInstance().isSafeChatOn();
        if (sender == customTextButton && isSafe) {
            explainSafeChat("'Safe chat' is currently enabled. You have the option\nto disable it in the Settings.");
        } else if (sender == customTextButton) {
            // The keyboard may already be open. Clearing the flag around closeKeyboard keeps this
            // restart from counting as the end of typing, and it is set again only once the
            // keyboard has been reopened.
            composingCustomText = false;
            customTextField->closeKeyboard();
            customTextField->openKeyboard();
            composingCustomText = true;
        } else if (sender == safeChatOffButton && !isSafe) {
            explainSafeChat("You can enable the Safe Chat option in Settings.\nThis will safeguard against "
                            "inappropriate language from\nother users.");
        } else {
            // This sends the typed text.
            customTextField->closeKeyboard();
        }
    }
    // The base class gets every phase, including those that are ignored above.
    Popup::click(sender, phase);
}

bool ChatListPopup::onKeyboardUp(engine::TextField*) {
    onKeyboardMoved(true);
    return false;
}

bool ChatListPopup::onKeyboardDown(engine::TextField*) {
    // The flag tells a finished text from a keyboard that was closed by stopComposing, by a
    // restart or after a cancellation.
    if (composingCustomText)
        sendTypedText();
    onKeyboardMoved(false);
    return false;
}

void ChatListPopup::onTypingCancelled(engine::TextField*) {
    // The text stays unsent when the keyboard goes down afterwards.
    composingCustomText = false;
}

// The position is always computed from the resting place, not from the current one, so repeated
// calls don't add up. A rest.y of 300 becomes 650 with the keyboard up and 300 again afterwards.
// If the keyboard takes no room, only its close button appears.
void ChatListPopup::onKeyboardMoved(bool isUp) {
    keyboardCloseButton->setVisible(isUp);
    const engine::Vec2 rest = getPopUpPosition();
    const bool isLifted = isUp && engine::TextField::keyboardTakesRoom();
    chatBackground->setPosition(rest.x, isLifted ? rest.y + keyboardLift : rest.y);
}

void ChatListPopup::dropCallbacks() {
    // The field is still null if init failed before addTextField.
    if (customTextField)
        customTextField->setDelegate(nullptr);
    Popup::dropCallbacks();
}

// The history

engine::Size ChatListPopup::tableCellSizeForIndex(engine::TableView* table, int index) {
    // Builds the row's texts just to measure them, as the height depends on how the message wraps.
    // The index must be within the copied list.
    return ChatCell::sizeFor(lines[static_cast<size_t>(index)], smallestRow(*table));
}

engine::RefPtr<engine::TableCell> ChatListPopup::tableCellAtIndex(engine::TableView* table, int index) {
    if (index < 0 || static_cast<size_t>(index) >= lines.size())
        return nullptr;
    // The result is null if the table has no cell to reuse, and then a new one is made. Either
    // kind gets its content from init.
    engine::RefPtr<ChatCell> cell = engine::as<ChatCell>(table->dequeueCell());
    if (!cell)
        cell = engine::make<ChatCell>();
    cell->init(lines[static_cast<size_t>(index)], smallestRow(*table));
    return cell;
}

int ChatListPopup::numberOfCellsInTableView(engine::TableView*) {
    return static_cast<int>(lines.size());
}

void ChatListPopup::tableCellTouched(engine::TableView*, engine::TableCell* cell) {
    engine::log("cell touched at index: %i", cell->index());
}
