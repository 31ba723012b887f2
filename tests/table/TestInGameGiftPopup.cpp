/*
 * Tests gifts at the table in both directions, together with two popups that show information.
 * Sending goes from a tap in the popup to the message that the scripted server received. For
 * receiving, messages are handed to the table and the nodes that they add to the card layer are
 * counted. The other players are named by offsets from the own sid, and a receiver of -1 stands
 * for everyone.
 */
#include "Classes/rewards/InGameGift.h"
#include "Classes/server/ChatMessage.h"
#include "Classes/server/UsersRoomStats.h"
#include "Classes/social/ReportAbuseData.h"
#include "Classes/table/HelpPopup.h"
#include "Classes/table/InGameGiftPopup.h"
#include "Classes/table/unused/InGameUserInfoPopup.h"
#include "app_core/ui_core/ZvUI.h"
#include "engine/widgets/ScrollView.h"
#include "tests/ScreenRig.h"
#include "tests/table/TableRig.h"

namespace {

constexpr int64_t ownId = ScriptedServer::clientSid;

} // namespace

TEST(InGameGiftPopup, SendsTheChosenGiftToOneOrAllPlayers) {
    TableRig rig({.draws = true});
    rig.join();
    rig.show(TableRig::state(3));
    const auto neighbour = std::make_shared<ClientInfo>();
    neighbour->sid = ownId + 1;

    const std::pair<const char*, int64_t> cases[] = {{"send", ownId + 1}, {"send_to_all", -1}};
    for (const auto& [button, receiver] : cases) {
        SCOPED_TRACE(button);
        // Further down, front() must be the gift of this pass. Without this call the second pass
        // would find the first pass's message, with receiver ownId + 1 instead of -1.
        rig.server.forget();
        const auto popup = InGameGiftPopup::show(neighbour);
        rig.advance(0.2);
        rig.tap(button);
        EXPECT_EQ(rig.popups(), 1) << "no gift has been selected yet";

        const auto* list = ZvUI::find<engine::ScrollView>(popup.get(), "scroll_view");
        ASSERT_EQ(list->children().size(), InGameGift::getGiftMap().size());
        EXPECT_EQ(PlayerAtScreen::textsOn(list->children()[0].get()), std::vector<std::string>{"Free"});
        // There are five gifts in each row, and only the last one that was tapped is marked.
        EXPECT_EQ(list->children()[4]->position().y, list->children()[0]->position().y);
        // A smaller y is lower on the screen, so the sixth gift starts the second row.
        EXPECT_LT(list->children()[5]->position().y, list->children()[0]->position().y);
        // The second tap has to replace the first choice. Child 2 is the gift with id 3, and that
        // id must reach the server.
        engine::testing::tap(list->children()[0].get());
        engine::testing::tap(list->children()[2].get());
        int marked = 0;
        for (engine::Node* mark : ZvUI::findAllNodesWithName(popup.get(), "tick_mark"))
            marked += mark->visible();
        EXPECT_EQ(marked, 1);
        if (receiver == -1)
            rig.savePicture("gifts");

        rig.tap(button);
        // The message need not have arrived when the tap returns, so wait for it before reading
        // it.
        EXPECT_TRUE(TableRig::waitFor([&] { return !rig.server.received().empty(); }));
        const auto& gift = rig.server.received().front()->as<FBSInGameGift>();
        EXPECT_EQ(gift.giftId(), 3);
        EXPECT_EQ(gift.receiverSid(), receiver);
        rig.advance(0.1);
        EXPECT_EQ(rig.popups(), 0);
    }
}

// Players who have just joined wait for the next round, but can already give something.
TEST(InGameGiftPopup, ShowsGiftsFromWaitingPlayers) {
    TableRig rig;
    rig.sitDown(3, TableRig::state(3));
    const size_t before = rig.cards().children().size();
    // The sender's sid is none of those used for the neighbours in the other tests. A single gift
    // to everyone at this table of three adds three nodes.
    rig.cards().onInGameGiftFromServer(InGameGift::getGift(5), ownId + 9, -1);
    EXPECT_EQ(rig.cards().children().size(), before + 3);
}

// Nothing from a reported player is shown any more.
TEST(InGameGiftPopup, NothingFromReportedPlayersIsShown) {
    TableRig rig;
    rig.sitDown(3, TableRig::state(3));
    // Returns how many nodes the card layer gains from one chat line, one emoji and one gift by
    // this sender. The gift goes to the own player alone, so the three messages add 3 nodes in
    // total, or 0 if the sender is ignored.
    const auto shownOf = [&](int64_t sender) {
        const size_t before = rig.cards().children().size();
        flatbuffers::FlatBufferBuilder line;
        ChatMessage::create("Nice Hand", sender, -1, 10)->serializeToFlatBuffer(line);
        rig.receive(MsgType::vadChatMessage, line);
        flatbuffers::FlatBufferBuilder face;
        face.Finish(CreateFBSChatEmoji(face, sender, 3, 1));
        rig.receive(MsgType::vadChatEmoji, face);
        flatbuffers::FlatBufferBuilder gift;
        gift.Finish(CreateFBSInGameGift(gift, sender, ownId, 5));
        rig.receive(MsgType::vadInGameGift, gift);
        // Steps of zero length let the messages be handled without letting time pass, so nothing
        // that was just shown runs out before the count.
        engine::testing::step(0);
        engine::testing::step(0);
        return rig.cards().children().size() - before;
    };
    EXPECT_EQ(shownOf(ownId + 1), 3U);
    // The report names the user id 502, while the messages carry the sid ownId + 1. The table has
    // to match the two. The player with ownId + 2 shows that the others are not affected.
    ReportAbuseData::getInstance().addReportedByMe(502);
    EXPECT_EQ(shownOf(ownId + 1), 0U);
    EXPECT_EQ(shownOf(ownId + 2), 3U);
}

// Nothing in the game opens an InGameUserInfoPopup. The test also opens the popup that explains the poker hands.
TEST(InGameUserInfoPopup, ShowsHowManyHandsAPlayerHasWon) {
    TableRig rig({.draws = true});
    rig.sitDown(3, TableRig::state(3));
    const auto client = std::make_shared<ClientInfo>();
    client->sid = ownId + 1;
    client->userId = 502;
    const auto popup = InGameUserInfoPopup::show(client, TableRig::table()->currentGameState->getHandById(ownId + 1));
    rig.advance(1);
    EXPECT_EQ(rig.text("name_label"), "Oleksandra");
    EXPECT_FALSE(rig.shows("hands_won_label"));
    const auto stats = std::make_shared<UsersRoomStats>(ownId + 1, 502, false, 1);
    stats->roundsPlayed = 12;
    stats->wins = 3;
    // The statistics are handed straight to the popup, without the server. Until then the label is
    // hidden; afterwards 3 wins in 12 rounds read "3/12" and the spinner is gone.
    popup->onUserInfoFromServer(stats);
    EXPECT_EQ(rig.text("hands_won_label"), "3/12");
    EXPECT_FALSE(rig.shows("spinner"));
    rig.savePicture("in_game_user");
    rig.back();
    rig.advance(0.5);
    EXPECT_EQ(rig.popups(), 0);

    HelpPopup::show();
    rig.advance(2);
    rig.savePicture("poker_hands");
    EXPECT_EQ(rig.popups(), 1);
}

TEST(HelpPopup, TitleFitsItsBarOnALargeScreen) {
    const ScreenRig rig({.screen = {2560, 1440}});
    const auto popup = HelpPopup::show();
    const engine::Node* title = nullptr;
    // Looks at the text of each node, because the title is known only by what it says. Returning
    // false keeps the search going, so a match has to be carried through the later calls.
    popup->find("//.*", [&title](engine::Node* node) {
        title = ScreenRig::textOn(node) == "Poker Hands" ? node : title;
        return false;
    });
    ASSERT_TRUE(title);
    EXPECT_LE(title->size().height, 50);
}
