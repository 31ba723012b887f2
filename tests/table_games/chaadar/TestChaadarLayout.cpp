/*
 * Crowds a Chaadar table and checks that its parts stay apart. checkLayout feeds the rig clients,
 * a quest, a scoring move and then the player's turn, with pauses between them. What the earlier
 * steps put on the screen must still be there when the boxes are measured. Another test sends a
 * chat line from each seat and compares it with the board.
 */
#include "Classes/quests/QuestHUDProgressAnimationHandler.h"
#include "Classes/ring_feature/ChaadarInfoPopup.h"
#include "Classes/ui/ProfilePicSprite.h"
#include "tests/quests/QuestTest.h"
#include "tests/table_games/Boxes.h"
#include "tests/table_games/chaadar/ChaadarRig.h"

namespace {

// The fullest table: all players have many points, a line has just been announced, a quest has advanced, and it's the
// player's turn.
void checkLayout(engine::Size screen, ELanguage language, const std::string& picture) {
    ChaadarRig rig({.screen = screen, .draws = true, .language = language});
    VADClientListClass clients = TableRig::clients(4);
    for (const auto& client : clients.getClients())
        client->name = "Maximiliane von der Heide";
    TableRig::receive(clients);
    constexpr int64_t now = 1'700'000'000;
    rig.setServerTime(now);
    quests::start();
    quests::publish({{{.tasks = 9, .text = "Complete lines in Chaadar"}}}, {});
    // The quest ends an hour after the server time set above. The rig advances by less than 12
    // seconds in all, so the quest can't expire here.
    quests::player().addUserQuest(1, EUserQuestStatus::RUNNING, now + 3600);
    // The result is dropped. The call is there so that the handler exists before quests::progress
    // reports a step.
    QuestHUDProgressAnimationHandler::getInstance();
    std::map<int8_t, const char*> board{{0, "4h"}, {1, "4c"}, {2, "4d"}, {7, "2h"}, {32, "3h"}, {39, "Jc"}};
    rig.show({});
    rig.advance(8);
    quests::progress(1, 1);
    rig.advance(0.1);
    ChaadarRig::see(
        ChaadarMoment{.phase = ChaadarPhase::scoring, .board = board, .mover = ChaadarRig::ann, .cell = 1}.state());
    rig.advance(2);
    const auto turn = ChaadarMoment{.board = board}.state();
    for (const auto& hand : turn->hands)
        hand->scores[0] = 1'240;
    TableRig::see(turn);
    rig.advance(0.5);
    rig.savePicture(picture);
    expectLegibleNames();

    std::vector<Box> boxes{boxOfCards(ChaadarRig::me), boxOfCards(VADHandClass::boardId)};
    const auto add = [&boxes](const std::string& name, const engine::Node* node) {
        boxes.push_back({name});
        boxes.back().add(node);
    };
    for (const char* name : {"hint_button", "your_turn", "settings_button", "chat_button"})
        add(name, rig.node(name));
    for (const ProfilePicSprite* seat : ChaadarRig::cards().getProfilePics())
        add("seat " + std::to_string(seat->handId - ChaadarRig::me), seat);
    // back() needs a toast on the layer, so the line announced 2.5 seconds earlier must still be
    // showing.
    add("line", TableRig::scenes().getToastLayer()->children().back());
    add("banner", rig.node("banner"));
    expectApart(boxes, rig.size());
    expectGiftsCoverNothing(rig);

    rig.tap("hint_button");
    ChaadarInfoPopup::show();
    rig.advance(1);
    rig.savePicture(picture + "_rules");
}

// Players need all cells.
TEST(ChaadarLayout, ChatLinesDoNotCoverTheBoard) {
    ChaadarRig rig;
    std::map<int8_t, const char*> board{{0, "4h"}, {7, "2h"}, {32, "3h"}, {39, "Jc"}};
    rig.show({.board = board});
    const Box cells = boxOfCards(VADHandClass::boardId);
    for (int64_t id = ChaadarRig::me; id < ChaadarRig::me + 4; ++id) {
        ChaadarRig::cards().onChatMessageFromServer("I knew that it was coming, and I still paid for it.", id);
        rig.advance(1);
        // The newest child is taken for the line just sent, so nothing else may be added to the
        // card layer after it.
        EXPECT_FALSE(cells.overlaps(boxOfPictures("line", ChaadarRig::cards().children().back()))) << id;
    }
}

TEST(ChaadarLayout, NothingOverlaps) {
    checkLayout({1040, 608}, ELanguage::GERMAN, "chaadar_full");
}

TEST(ChaadarLayout, NothingOverlapsOnAWidePhone) {
    checkLayout({2400, 1080}, ELanguage::HINDI, "chaadar_full_wide");
}

} // namespace
