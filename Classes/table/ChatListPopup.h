#pragma once

#include "app_core/ui_core/Popup.h"
#include "engine/widgets/TableView.h"
#include "engine/widgets/TextField.h"

#include <string>
#include <vector>

namespace engine {
class Button;
class ListView;
} // namespace engine

// A chat message of the table.
struct ChatHistoryObject {
    ChatHistoryObject(std::string senderName, std::string tag1, std::string tag2, std::string message)
        : firstTag(std::move(tag1)), secondTag(std::move(tag2)), text(std::move(message)),
          sender(std::move(senderName)) {}

    // The tags are unused.
    std::string firstTag;
    std::string secondTag;
    std::string text;
    std::string sender;
};

// The chat of a table, with phrases, emojis, a text field and the history. Sending a message closes it.
class ChatListPopup : public Popup,
                      public engine::TableSource,
                      public engine::TableDelegate,
                      public engine::TextFieldDelegate {
public:
    // Creates the popup without showing it. Returns null on failure.
    static engine::RefPtr<ChatListPopup> create();

    // Adds a message to the table's history, newest first. The history remains when the popup is closed.
    static void addChatHistory(const std::string& sender, const std::string& tag1, const std::string& tag2,
                               const std::string& message);
    static void clearChat();
    // Returns the phrases of the current game as translation keys. The buttons show translations, but send the keys.
    static std::vector<std::string> getPredefinedChatTexts();

    bool init() override;
    void click(engine::Widget* sender, engine::ETouchPhase phase) override;
    bool closesOnOwnTurn() const override { return true; }

    bool onKeyboardUp(engine::TextField* field) override;
    bool onKeyboardDown(engine::TextField* field) override;
    void onTypingCancelled(engine::TextField* field) override;

    engine::Size tableCellSizeForIndex(engine::TableView* table, int index) override;
    engine::RefPtr<engine::TableCell> tableCellAtIndex(engine::TableView* table, int index) override;
    int numberOfCellsInTableView(engine::TableView* table) override;
    void tableCellTouched(engine::TableView* table, engine::TableCell* cell) override;

    ChatListPopup();

protected:
    ~ChatListPopup() override;
    void dropCallbacks() override;

private:
    bool findElements(engine::Node* root);
    void addTextField();
    void addHistoryView();
    void addDefaultTextButtons();
    void addEmojiButtons();
    void clickOnChatTextButton(engine::Widget* sender, engine::ETouchPhase phase);
    void clickOnEmoji(engine::Widget* sender, engine::ETouchPhase phase);
    void stopComposing();
    void sendTypedText();
    void onKeyboardMoved(bool isUp);

    engine::Button* customTextButton = nullptr;
    engine::Button* safeChatOffButton = nullptr;
    engine::Button* keyboardCloseButton = nullptr;
    engine::Node* chatBackground = nullptr;
    engine::TextField* customTextField = nullptr;
    // True while the player is typing. The text is sent when the keyboard closes.
    bool composingCustomText = false;
    engine::RefPtr<engine::Widget> textButtonTemplate;
    engine::RefPtr<engine::Widget> emojiButtonTemplate;
    engine::ListView* textButtonList = nullptr;
    engine::ListView* emojiButtonList = nullptr;
    engine::TableView* historyView = nullptr;
    // The displayed rows: a copy of the history, so that new messages don't move them while the player scrolls.
    std::vector<ChatHistoryObject> lines;
};
