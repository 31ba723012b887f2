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

// One line that somebody said at the table.
struct ChatHistoryObject {
    ChatHistoryObject(std::string senderName, std::string tag1, std::string tag2, std::string message)
        : firstTag(std::move(tag1)), secondTag(std::move(tag2)), text(std::move(message)),
          sender(std::move(senderName)) {}

    // Nobody reads the tags.
    std::string firstTag;
    std::string secondTag;
    std::string text;
    std::string sender;
};

// The chat of a table: phrases and emojis to tap, a line to type, and what was said so far. Sending closes it.
class ChatListPopup : public Popup,
                      public engine::TableSource,
                      public engine::TableDelegate,
                      public engine::TextFieldDelegate {
public:
    // Not shown yet. Null when it cannot be built.
    static engine::RefPtr<ChatListPopup> create();

    // The history of the table, newest first. It outlives the popup.
    static void addChatHistory(const std::string& sender, const std::string& tag1, const std::string& tag2,
                               const std::string& message);
    static void clearChat();
    // What the current game offers. They are keys: buttons show their translations, and the keys are sent.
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
    // The player is typing: what he typed is sent when the keyboard goes.
    bool composingCustomText = false;
    engine::RefPtr<engine::Widget> textButtonTemplate;
    engine::RefPtr<engine::Widget> emojiButtonTemplate;
    engine::ListView* textButtonList = nullptr;
    engine::ListView* emojiButtonList = nullptr;
    engine::TableView* historyView = nullptr;
    // What it shows: the history as it was when the popup opened. Its rows must not move while the player scrolls.
    std::vector<ChatHistoryObject> lines;
};
