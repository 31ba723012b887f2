#include "Classes/social/UserFriendTile.h"
#include "Classes/world_tour/SagaMapManager.h"
#include "app_core/account/UserConnectionStatus.h"
#include "tests/table/TableRig.h"

// The old table still has something to book while the player goes to his friend's one, where nobody answers.
TEST(JoiningAFriend, KeepsTheChipsOfTheTableBefore) {
    TableRig rig;
    rig.sitDown(3, TableRig::state(3));
    const auto chips = [] { return UserCurrencyManager::getInstance().getUserBalance(ECurrency::COIN); };
    const int64_t before = chips();
    SagaMapManager::getInstance().currentLocationId = 2;

    ScriptedServer friendsServer;
    friendsServer.manners = ScriptedServer::EManners::SILENT;
    const auto port = static_cast<uint32_t>(friendsServer.port);
    // The others that he would try: a game that is open beside the test has them.
    AppConfig& config = AppConfig::Ins();
    for (int32_t* other : {&config.remote_poker_server_port, &config.remote_poker_server_port2,
                           &config.remote_poker_server_port3, &config.local_poker_server_port})
        *other = friendsServer.port;
    UserFriendTile::joinFriend(std::make_shared<UserConnectionStatus>(900001, 7, 0, 50'000, true, "127.0.0.1", port,
                                                                      "POKER", EGameVariation::NONE));
    rig.advance(0.5);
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
    EXPECT_EQ(TableRig::scenes().getCustomTCPServerPort(), port);
    EXPECT_EQ(UserCurrencyManager::getInstance().getInGameCurrency(ECurrency::COIN),
              TableRig::scenes().getBuyInAmount());
    EXPECT_EQ(SagaMapManager::getInstance().currentLocationId, -1);

    friendsServer.stop();
    EXPECT_TRUE(
        engine::testing::stepUntil([] { return TableRig::scenes().getCurrentScene() == SceneEnum::MAIN_MENU; }, 30));
    EXPECT_EQ(chips(), before + 1000);
}
