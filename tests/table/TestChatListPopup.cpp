/*
 * Plays the part of a player who opens the chat popup, taps phrases and emojis or types, and
 * checks what the scripted server receives and what the screen shows. Tests that need the popup
 * set up a TableRig at a table first, then call openChat, and use entry where they tap a cell of a
 * list. The safe chat switch and the chat history exist apart from a single popup, so tests set
 * the switch before they open one, and lines can be added before it exists. The last test builds
 * speech bubbles directly, without a popup.
 */
#include "Classes/table/ChatListPopup.h"
#include "Classes/table/ChatUIHelper.h"
#include "app_core/settings/AppSettings.h"
#include "app_core/ui_core/PopupManager.h"
#include "engine/widgets/ListView.h"
#include "tests/table/TableRig.h"

namespace {

// Hands the popup to PopupManager and lets half a second pass before it returns, so that callers
// can tap its nodes at once.
ChatListPopup* openChat(TableRig& rig) {
    const auto popup = ChatListPopup::create();
    PopupManager::getInstance()->addPopup(popup);
    rig.advance(0.5);
    return popup;
}

// The cast isn't checked, so the name must belong to a ListView; with another kind of node the
// behaviour would be undefined.
engine::Widget* entry(TableRig& rig, const char* list, int index) {
    return static_cast<engine::ListView*>(rig.node(list))->item(index);
}

} // namespace

TEST(ChatListPopup, SendsPhrasesEmojisAndTypedTexts) {
    TableRig rig;
    rig.join();
    rig.show(TableRig::state(2));
    AppSettings& settings = AppSettings::getInstance();
    settings.setIsSafeChatOn(false);
    // Returns an action that runs only later, in the loop over the cases. It therefore holds its
    // own copy of the text, since the string passed in is gone by then. The tap on the field has
    // to come before the typing, because the typed text goes to the active field.
    const auto type = [&](const std::string& text) {
        return [&rig, text] {
            rig.tap("text_field_bg_button");
            engine::testing::type(text);
            rig.tap("close_button2");
        };
    };
    const struct {
        const char* what;
        std::function<void()> act;
        // Empty if nothing is sent.
        std::string text;
        // A negative value means that no emoji is expected, so rows about texts can leave it out.
        int64_t emoji = -1;
    } cases[] = {
        {"a phrase", [&] { engine::testing::tap(entry(rig, "default_list_1", 1)); }, "Nice Hand"},
        {"an emoji", [&] { engine::testing::tap(entry(rig, "emoji_list", 2)); }, "", 3},
        {"a line", type("good game"), "good game"},
        {"an abusive line", type("what a wanker"), ""},
        {"nothing", type(""), ""},
    };
    for (const auto& each : cases) {
        // Drops what earlier cases sent, so that sent[0] below belongs to this case.
        rig.server.forget();
        openChat(rig);
        each.act();
        rig.advance(0.5);
        EXPECT_EQ(rig.popups(), 0) << each.what;
        // The buy-in message marks the end of what this case sends. Once its type, 17, is the last
        // one received, a chat message sent before it must have arrived too, so a missing one is
        // noticed without a fixed wait.
        rig.table()->sendBuyInMessage(1);
        ASSERT_TRUE(rig.waitFor([&] {
            const auto types = rig.server.receivedTypes();
            return !types.empty() && types.back() == 17;
        }));
        const auto sent = rig.server.received();
        // The marker alone makes one message, a phrase or an emoji before it makes two. The
        // abusive line has no text and emoji -1, so 1 is expected; the emoji row has 3, so 2 are
        // expected.
        ASSERT_EQ(sent.size(), each.text.empty() && each.emoji < 0 ? 1U : 2U) << each.what;
        if (!each.text.empty()) {
            EXPECT_EQ(sent[0]->as<FBSChatMessage>().text()->str(), each.text);
        }
        if (each.emoji >= 0) {
            EXPECT_EQ(sent[0]->as<FBSChatEmoji>().emojiId(), each.emoji);
        }
    }
}

TEST(ChatListPopup, LostLinesAreReported) {
    TableRig rig;
    rig.join();
    rig.show(TableRig::state(2));
    const auto isReported = [] {
        const auto texts = PlayerAtScreen::textsOn(TableRig::scenes().getToastLayer());
        return std::ranges::count(texts, "Please connect to the internet and try again!") > 0;
    };
    const auto say = [&rig] {
        openChat(rig);
        engine::testing::tap(entry(rig, "default_list_1", 1));
        rig.advance(0.5);
    };
    // The break isn't noticed at once, hence the wait until the table can no longer send. A failed
    // assertion in here leaves only the lambda, not the test.
    const auto loseConnection = [&rig] {
        rig.server.breakOff();
        ASSERT_TRUE(rig.waitFor([] { return !TableRig::table()->canSend(); }));
        rig.advance(0.5);
    };
    // The server refuses the first line, long before the connection breaks.
    say();
    // Puts so much time between the first line and the break that the break must not be reported
    // as the loss of that line.
    rig.advance(20);
    loseConnection();
    EXPECT_FALSE(isReported());
    // The second line has to leave over a working connection, so the test waits for the
    // reconnection first.
    ASSERT_TRUE(rig.waitFor([] { return TableRig::table()->canSend(); }));

    // The second line is on its way at that moment.
    say();
    EXPECT_FALSE(isReported());
    // Held until the end of the test, so that it covers both the break and the third line, which
    // must be written without a connection.
    const std::unique_lock closed(rig.server.door);
    loseConnection();
    EXPECT_TRUE(isReported());
    // The old notice must be gone first, otherwise the last check would pass without a new one.
    rig.advance(9);
    ASSERT_FALSE(isReported());

    // The third line is written while there is no connection.
    say();
    EXPECT_TRUE(isReported());
}

TEST(ChatListPopup, TheBackKeyDoesNotSendTheText) {
    TableRig rig;
    rig.sitDown(2, TableRig::state(2));
    AppSettings::getInstance().setIsSafeChatOn(false);
    openChat(rig);
    const engine::Vec2 field = rig.node("text_field_bg_button")->toWorld({});
    rig.tap("text_field_bg_button");
    EXPECT_EQ(rig.node("text_field_bg_button")->toWorld({}), field)
        << "the field must stay, since the keyboard isn't on the screen";
    engine::testing::type("half a th");
    // The first press of the back key only ends the typing and leaves the popup open; the second
    // one closes the popup.
    rig.back();
    rig.advance(0.5);
    EXPECT_EQ(engine::TextField::active(), nullptr);
    EXPECT_EQ(rig.popups(), 1);
    rig.back();
    rig.advance(0.5);
    EXPECT_EQ(rig.popups(), 0);
}

TEST(ChatListPopup, SafeChatShowsAnExplanationInsteadOfTheKeyboard) {
    TableRig rig;
    rig.sitDown(2, TableRig::state(2));
    AppSettings::getInstance().setIsSafeChatOn(true);
    openChat(rig);
    EXPECT_TRUE(rig.shows("safe_chat_on_image"));
    EXPECT_FALSE(rig.shows("safe_chat_off_button"));
    rig.tap("text_field_bg_button");
    // No active text field means that the tap didn't start any typing; the title below shows what
    // came up instead.
    EXPECT_EQ(engine::TextField::active(), nullptr);
    EXPECT_EQ(rig.text("title_label"), "SAFE CHAT!");
}

TEST(ChatListPopup, ShowsTheNewestMessagesAtTheBottom) {
    TableRig rig({.draws = true});
    rig.sitDown(2, TableRig::state(2));
    // Only the newest message, number 15, is longer than the popup shows: of its 150 characters
    // 100 remain, followed by dots. The name is cut to its first ten characters, so
    // "Oleksandra-15" appears as "Oleksandra: ".
    for (int i = 1; i <= 15; ++i)
        ChatListPopup::addChatHistory("Oleksandra-" + std::to_string(i), "34", "34",
                                      i == 15 ? std::string(150, 'x') : "Well Played! " + std::to_string(i));
    ChatListPopup* popup = openChat(rig);
    EXPECT_EQ(popup->numberOfCellsInTableView(nullptr), 15);
    const auto lines = PlayerAtScreen::textsOn(rig.node("chat_list_bg"));
    // Names and messages alternate, starting with the newest, so index 3 is the message of the
    // second newest line.
    EXPECT_EQ(lines[0], "Oleksandra: ");
    EXPECT_EQ(lines[1], std::string(100, 'x') + "...");
    EXPECT_EQ(lines[3], "Well Played! 14");
    rig.savePicture("chat");

    // A new line arrives while the player reads older ones.
    ChatListPopup::addChatHistory("Ben", "34", "34", "Haha..");
    auto* view = dynamic_cast<engine::TableView*>(rig.node("chat_list_bg")->children().back().get());
    ASSERT_TRUE(view);
    view->setContentOffset({0, -30});
    view->setContentOffset({0, -120});
    auto read = PlayerAtScreen::textsOn(view);
    // The shortened name rightly appears on many lines. Without it the remaining texts are all
    // different, so a set smaller than the list reveals a message shown twice.
    std::erase(read, "Oleksandra: ");
    EXPECT_EQ(std::set(read.begin(), read.end()).size(), read.size()) << "a message must not be shown twice";
    popup->close(false);

    // The history outlives a popup, but not the way back to the main menu: a popup created at the
    // next table starts with no lines.
    rig.scenes().changeScene(SceneEnum::MAIN_MENU);
    rig.open();
    EXPECT_EQ(ChatListPopup::create()->numberOfCellsInTableView(nullptr), 0);
}

TEST(ChatUIHelper, BubblesFitTheirTextAndDisappear) {
    TableRig rig;
    const auto bubble = ChatUIHelper::getChatBubble({500, 200}, "Thanks!");
    rig.scene()->addChild(bubble);
    const engine::Size text = bubble->children()[0]->size();
    // The bubble adds a fixed margin to its text: a text of 100 by 20 gives a bubble of 148 by 80.
    // Its lower edge lies 50 above the given point, here at 200 + 50 = 250.
    EXPECT_EQ(bubble->size(), (engine::Size{text.width + 48, text.height + 60}));
    EXPECT_EQ(bubble->position().y - bubble->size().height / 2, 250);
    const auto tall = ChatUIHelper::getChatBubble({}, "I knew that it was coming, and I still paid for it.");
    // The width is limited, so a longer text has to wrap and makes the bubble taller instead.
    EXPECT_LE(tall->size().width, 248.5f);
    EXPECT_GT(tall->size().height, bubble->size().height);
    EXPECT_LE(ChatUIHelper::getChatBubble({}, std::string(60, 'W'))->size().width, 248.5f) << "one long word";

    const auto emoji = ChatUIHelper::getChatBubbleForEmoji({500, 200}, 9);
    rig.scene()->addChild(emoji);
    EXPECT_EQ(emoji->size(), (engine::Size{90, 90}));
    // The text bubble is gone after 2.1 seconds, while the emoji stays longer and is gone after
    // 5.1.
    rig.advance(2.1);
    EXPECT_EQ(bubble->parent(), nullptr);
    EXPECT_NE(emoji->parent(), nullptr);
    rig.advance(3);
    EXPECT_EQ(emoji->parent(), nullptr);
    for (const auto& [id, valid] : {std::pair{-1, false}, {0, true}, {6, true}, {7, false}})
        EXPECT_EQ(ChatUIHelper::isEmojiValid(id), valid) << id;
}
