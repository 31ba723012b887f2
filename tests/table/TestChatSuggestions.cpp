/*
 * Sends table events as signals to a panel of suggested phrases, then checks whether it opens,
 * what its buttons offer and what a tap sends to the server. addPanel attaches a controller to a
 * freshly loaded panel in the rig's scene, and lines reads the buttons back. The signals are
 * static calls that don't name a panel, so a panel has to exist before a signal is raised.
 */
#include "Classes/table/ChatSuggestionSignalManager.h"
#include "Classes/table/unused/ChatSuggestionControllerNode.h"
#include "app_core/ui_core/ZvUI.h"
#include "tests/table/TableRig.h"

using EPanelState = ChatSuggestionControllerNode::EPanelState;

namespace {

// The controller becomes a child of the loaded panel and works on it from there. To get rid of
// both, remove the controller's parent from the scene.
ChatSuggestionControllerNode* addPanel(TableRig& rig) {
    const auto panel = ZvUI::createNodeFromTessel("csd_resources/hud_chat_suggestions.csb");
    panel->setPosition(0, 150);
    rig.scene()->addChild(panel);
    const auto controller = ChatSuggestionControllerNode::create();
    panel->addChild(controller);
    engine::testing::step();
    return controller;
}

// Collects the texts in the order of the buttons, so the first element comes from button1.
std::vector<std::string> lines(TableRig& rig) {
    std::vector<std::string> texts;
    for (const char* name : {"button1", "button2", "button3", "button4"})
        for (const std::string& text : PlayerAtScreen::textsOn(rig.node(name)))
            texts.push_back(text);
    return texts;
}

} // namespace

TEST(ChatSuggestions, MatchWhatHappenedAtTheTable) {
    using Signals = ChatSuggestionSignalManager;
    TableRig rig;
    rig.sitDown(2, TableRig::state(2));
    const struct {
        const char* what;
        std::function<void()> happens;
        EPanelState state;
        std::string firstLine;
    } cases[] = {
        {"won", [] { Signals::onBigPotWonNotAllFolded(); }, EPanelState::OPENING, "OMG! 😱"},
        {"won, all folded", [] { Signals::onBigPotWonAllFolded(); }, EPanelState::OPENING, "You all folded! 😱"},
        {"lost", [] { Signals::onBigPotLost(); }, EPanelState::CLOSED, "Why did I fall for that?"},
        {"folded", [] { Signals::onRoundEndUserWasFolded(); }, EPanelState::CLOSED, "Welcome Everybody"},
        {"a line with replies", [] { Signals::onChatMessageFromServer("", 5, 1); }, EPanelState::HIGHLIGHTING,
         "Reaction1-1"},
        {"a typed line", [] { Signals::onChatMessageFromServer("Hi", 5, -1); }, EPanelState::CLOSED,
         "Welcome Everybody"},
    };
    for (const auto& each : cases) {
        ChatSuggestionControllerNode* panel = addPanel(rig);
        each.happens();
        EXPECT_EQ(panel->getPanelState(), each.state) << each.what;
        EXPECT_EQ(lines(rig).front(), each.firstLine) << each.what;
        // Takes the whole panel away, so that the next case finds the buttons of its own panel and
        // not the old ones with the same names.
        panel->parent()->removeFromParent();
    }
}

TEST(ChatSuggestions, ThePanelClosesAfterSendingAPhrase) {
    TableRig rig({.draws = true});
    rig.join();
    rig.show(TableRig::state(2));
    rig.server.forget();
    ChatSuggestionControllerNode* panel = addPanel(rig);
    ChatSuggestionSignalManager::onBigPotWonAllFolded();
    // Both taps come right after the signal, while the panel is still opening, and neither may
    // have an effect.
    rig.tap("button4");
    rig.tap("open_close_button");
    EXPECT_EQ(panel->getPanelState(), EPanelState::OPENING) << "taps must be ignored while the panel moves";
    rig.advance(1.1);
    rig.savePicture("chat_suggestions");
    // If the player chooses none of the suggestions, the panel closes automatically. When they open it again, it offers
    // greetings.
    rig.advance(5.1);
    EXPECT_EQ(panel->getPanelState(), EPanelState::CLOSED);
    rig.tap("open_close_button");
    rig.advance(1.1);
    EXPECT_EQ(lines(rig), (std::vector<std::string>{"Hi All", "Welcome Everybody", "Good Morning", "Good Evening"}));
    rig.tap("button3");
    EXPECT_EQ(panel->getPanelState(), EPanelState::CLOSING);
    // The list must hold exactly one message, of type 24. This also proves that the early tap on
    // button4 sent nothing, since the server's record was cleared before the panel was added.
    ASSERT_TRUE(rig.waitFor([&] { return rig.server.receivedTypes() == std::vector{24}; }));
    const auto& sent = rig.server.received()[0]->as<FBSChatMessage>();
    EXPECT_EQ(std::pair(sent.text()->str(), sent.suggestedChatId()),
              std::pair(std::string("Good Morning"), int64_t{19}));
}
