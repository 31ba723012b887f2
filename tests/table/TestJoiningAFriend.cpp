/*
 * Follows a player who leaves one table for a friend's, and checks what becomes of their chips,
 * their bet and the scene. Joining opens a popup whose ok button starts the move, with a question
 * in between if a bet would be lost. If the player has too few chips for the room, they are told
 * so instead. After the move the scene manager holds the friend's id and port. As the friend's
 * server is silent, that state can be examined before any game starts there.
 */
#include "Classes/shell/FeatureLinks.h"
#include "Classes/social/UserFriendTile.h"
#include "Classes/store/LocalInAppItemDefinitions.h"
#include "Classes/world_tour/SagaMapManager.h"
#include "app_core/account/UserConnectionStatus.h"
#include "tests/table/TableRig.h"

namespace {

// The player sits at a table with two others. Their friend's table accepts connections but never responds.
class JoiningAFriend : public testing::Test {
protected:
    JoiningAFriend() {
        linkFeatures();
        friendsServer.manners = ScriptedServer::EManners::SILENT;
        // Replace the other servers that the app would try, since a game that runs at the same time may have opened
        // them.
        AppConfig& config = AppConfig::Ins();
        for (int32_t* other : {&config.remote_poker_server_port, &config.remote_poker_server_port2,
                               &config.remote_poker_server_port3, &config.local_poker_server_port})
            *other = friendsServer.port;
    }
    // Asks to join the friend with id 900001 and gives the popup time to appear. The default of 0
    // sets no minimum, so the player's chips are no obstacle.
    void tapJoin(int64_t smallestBuyIn = 0) {
        UserFriendTile::joinFriend(std::make_shared<UserConnectionStatus>(
            900001, 7, smallestBuyIn, 50'000, true, "127.0.0.1", friendsPort(), "POKER", EGameVariation::NONE));
        rig.advance(0.5);
    }
    uint32_t friendsPort() const { return static_cast<uint32_t>(friendsServer.port); }
    static int64_t chips() { return UserCurrencyManager::getInstance().getUserBalance(ECurrency::COIN); }

    // Members are constructed in this order and before the constructor's body, which can therefore
    // read the port of friendsServer. They are destroyed in reverse, so the rig outlives that
    // server.
    TableRig rig;
    ScriptedServer friendsServer;
};

} // namespace

// The old table still has chips to record while the player goes to their friend's table.
TEST_F(JoiningAFriend, KeepsTheChipsWonAtTheLastTable) {
    rig.sitDown(3, TableRig::state(3));
    const int64_t before = chips();
    SagaMapManager::getInstance().currentLocationId = 2;

    tapJoin();
    // The tap on ok is split into press and lift, so that a new state can be handed over while the
    // finger is down. No step lies between receiving the state and lifting the finger, so the old
    // table gets its last 1000 chips just as the player leaves.
    const engine::Node* ok = rig.node("ok");
    const engine::Vec2 middle = ok->toWorld({ok->size().width / 2, ok->size().height / 2});
    engine::testing::press(0, middle);
    engine::testing::step();
    const auto won = TableRig::state(3);
    won->getHandById(ScriptedServer::clientSid)->balance += 1000;
    rig.receive(won);
    engine::testing::lift(0, middle);
    engine::testing::step(0);
    engine::testing::step(0);
    EXPECT_EQ(TableRig::scenes().getFriendUserIdToJoin(), 900001);
    EXPECT_EQ(TableRig::scenes().getCustomTCPServerPort(), friendsPort());
    EXPECT_EQ(UserCurrencyManager::getInstance().getInGameCurrency(ECurrency::COIN),
              TableRig::scenes().getBuyInAmount());
    // Leaving the old table also clears the location that was set to 2 above.
    EXPECT_EQ(SagaMapManager::getInstance().currentLocationId, -1);

    // Stopping the server ends the wait, and the game falls back to the main menu. The chips set
    // aside for the friend's table must then be back in the balance, with the 1000 won chips
    // counted exactly once.
    friendsServer.stop();
    EXPECT_TRUE(
        engine::testing::stepUntil([] { return TableRig::scenes().getCurrentScene() == SceneEnum::MAIN_MENU; }, 30));
    EXPECT_EQ(chips(), before + 1000);
}

TEST_F(JoiningAFriend, NamesTheChipsThatThePlayerLacks) {
    LocalInAppItemDefinitions::getInstance().initializeInAppItems();
    rig.open();
    tapJoin(1'600'000);
    EXPECT_EQ(rig.text("heading"), "Need more chips?");
    EXPECT_EQ(rig.text("free_note"), "The room you are trying to join needs minimum 1,600,000 chips!");
}

TEST_F(JoiningAFriend, AsksFirstIfABetWouldBeLost) {
    const auto raised = TableRig::state(3);
    for (const auto& hand : raised->getPlayerHandList())
        hand->totalBet = 2000;
    rig.sitDown(3, raised);
    // Kept to tell by comparison whether the player is still at the same table or a new one has
    // replaced it.
    const auto table = TableRig::table();

    tapJoin();
    rig.tap("ok");
    rig.advance(0.5);
    ASSERT_EQ(TableRig::table(), table);
    EXPECT_EQ(rig.text("note_label"), "What you have bet stays in the pot");
    // Declining must leave everything as it was: the same table, no open popup and no friend to
    // join. The second attempt below must therefore ask again, and the left button then accepts.
    rig.tap("right_button");
    rig.advance(1);
    EXPECT_EQ(rig.popups(), 0);
    EXPECT_EQ(TableRig::table(), table);
    EXPECT_NE(TableRig::scenes().getFriendUserIdToJoin(), 900001);

    tapJoin();
    rig.tap("ok");
    rig.advance(0.5);
    rig.tap("left_button");
    engine::testing::step(0);
    EXPECT_NE(TableRig::table(), table);
    EXPECT_EQ(TableRig::scenes().getFriendUserIdToJoin(), 900001);
}

// The player loses more chips before they confirm that they want to change tables.
TEST_F(JoiningAFriend, UsesOnlyChipsThatThePlayerStillHas) {
    UserCurrencyManager& wallet = UserCurrencyManager::getInstance();
    // One pass leaves the player some chips and the other none. The bet and the stack add up to
    // 20,000 each time: first 100 and 19,900, then 18,000 and 2,000, or 20,000 and 0.
    for (const int64_t left : {2000, 0}) {
        // The pass before has used up chips, so the wallet is filled again.
        wallet.setUserBalance(ECurrency::COIN, 20'000, ECurrencySource::UNKOWN);
        wallet.initializeInGameCurrency(ECurrency::COIN, 20'000);
        const auto play = [](int64_t bet, int64_t stack) {
            const auto state = TableRig::state(3);
            for (const auto& hand : state->getPlayerHandList()) {
                hand->totalBet = bet;
                hand->balance = stack;
            }
            return state;
        };
        rig.sitDown(3, play(100, 19'900));
        tapJoin();
        rig.tap("ok");
        rig.advance(0.5);
        // The stack shrinks while the question is open. What the player takes along must be worked
        // out when they confirm, not when they were asked.
        rig.see(play(20'000 - left, left));
        rig.tap("left_button");
        engine::testing::step(0);
        EXPECT_EQ(chips(), left);
        // With 2,000 chips left the move goes ahead with just those. With none it ends in the main
        // menu, where the message about missing chips appears once.
        EXPECT_EQ(TableRig::scenes().getCurrentScene(), left > 0 ? SceneEnum::IN_GAME : SceneEnum::MAIN_MENU);
        EXPECT_EQ(wallet.getInGameCurrency(ECurrency::COIN), left);
        rig.advance(0.5);
        EXPECT_EQ(std::ranges::count(PlayerAtScreen::textsOn(rig.scene()), "Not enough Chips!"), left > 0 ? 0 : 1);
    }
}
