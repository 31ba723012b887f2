#include "Classes/rewards/InGameGift.h"
#include "Classes/server/BotDetails.h"
#include "Classes/server/ChatMessage.h"
#include "Classes/server/GameServer.h"
#include "Classes/server/ServerConfig.h"
#include "Classes/server/VADClientListClass.h"
#include "Classes/shell/HostedServer.h"
#include "Classes/shell/LocalServerManager.h"
#include "Classes/social/ClientSocialDataManager.h"
#include "Classes/social/SocialPopupMain.h"
#include "Classes/table/CardLayer.h"
#include "Classes/table/GameManager.h"
#include "Classes/ui/ProfilePicSprite.h"
#include "app_core/account/UserDetailManager.h"
#include "app_core/settings/AppConfig.h"
#include "app_core/text/Utils.h"
#include "app_core/ui_core/PopupManager.h"
#include "app_core/ui_core/ZvLayer.h"
#include "app_core/wallet/ECurrency.h"
#include "app_core/wallet/UserCurrencyManager.h"
#include "backend/LocalBackend.h"
#include "engine/drawing/Sprite.h"
#include "tests/GameRig.h"
#include "tests/OtherPlayer.h"
#include "tests/rooms/CallingPlayer.h"

#include <gtest/gtest.h>

namespace {

constexpr int64_t buyIn = 20'000;
// The chips of the friend, Ben. He calls every bet, and has too many chips for a bot to win them all.
constexpr int64_t bensChips = 10 * buyIn;
// Length of a frame, in seconds.
constexpr double frame = 0.05;

// Runs the game with its backend and an online table, as one of two friends sees it. The other one, Ben, is simulated
// by requests to the backend and a connection to the table.
class Evening : public testing::Test {
protected:
    Evening() : backend(inSource("/backend/content")) {
        EXPECT_TRUE(backend.start(desktop::portInPlaceOf(18080)));
        engine::http().setAnswer(nullptr);
        engine::testing::connectNetwork();
        GameRig::answer("getDeviceId1", std::string("priyas-phone"));
        GameRig::answer("isConnectedToInternet", true);
        game.launch();
        EXPECT_TRUE(engine::testing::stepUntil([] { return GameRig::scene() == SceneEnum::LOGIN; }, 30));
        game.settle();
        GameRig::open(SceneEnum::MAIN_MENU);
        // This table's server sends no pings. On a busy machine, clients that expect them would give up the connection
        // within a few simulated seconds.
        AppConfig::Ins().ping_enabled = false;

        BotDetails::getIns().addGuestBots(1, 20, false, false, "Guest");
        hosted = HostedServer::create(EGameId::POKER, "serverconfig_poker_local.conf");
        hosted->config().game_server_port = 0;
        hosted->config().main_loop_fps = 2000;
        port = hosted->server().startServer();
    }
    ~Evening() override {
        ben.reset();
        SceneManager::getInst()->disconnectBeforeSceneChage();
        hosted->server().stopServer();
        LocalServerManager::getInstance().stopServers();
        EXPECT_TRUE(GameThreads::waitForAll(10));
    }

    static int64_t me() { return UserDetailManager::localUserId(); }
    static std::shared_ptr<GameManager> table() { return SceneManager::getInst()->getGameManager(); }
    static int64_t mySid() { return table()->getClientInfo()->sid; }

    void sitDown() const {
        UserCurrencyManager::getInstance().setUserBalance(ECurrency::COIN, 5 * buyIn, ECurrencySource::UNKOWN);
        UserCurrencyManager::getInstance().initializeInGameCurrency(ECurrency::COIN, buyIn);
        SceneManager& scenes = *SceneManager::getInst();
        scenes.setBuyInAmount(buyIn);
        scenes.setCurrentGameId(EGameId::POKER);
        scenes.setCurrentConnectionMode(EConnectionMode::ONLINE);
        scenes.setCustomTCPServerIP("127.0.0.1");
        scenes.setCustomTCPServerPort(static_cast<uint32_t>(port));
        GameRig::open(SceneEnum::IN_GAME);
    }

    // Runs frames until the condition holds, each with a pause for the server's threads. On a busy machine a response
    // may take many frames.
    template <typename Condition>
    bool playUntil(Condition condition) {
        for (double passed = 0; passed < 120; passed += frame) {
            if (condition())
                return true;
            for (const char* button : {"check", "fold"})
                if (isPlaying && game.popups() == 0 && game.shows(button)) {
                    game.tap(button);
                    break;
                }
            if (ben && isPlaying)
                ben->takeTurn();
            engine::testing::step(frame);
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
        }
        game.savePicture("evening_failed");
        return false;
    }
    static bool isInHand(int64_t sid) {
        const auto state = table()->currentGameState;
        return state && state->phase == PokerPhase::betting && state->getHandById(sid);
    }
    static bool reads(const engine::Node* place, const std::string& text) {
        return std::ranges::count(PlayerAtScreen::textsOn(place), text) > 0;
    }
    bool isTold(const std::string& text) {
        return playUntil([&] { return reads(BaseSceneManager::getInst()->getToastLayer(), text); });
    }
    // Returns whether a sprite with this picture is on the table.
    static bool flies(const std::string& picture) {
        return std::ranges::any_of(SceneManager::getInst()->getCardLayer()->children(), [&](const auto& node) {
            const auto* sprite = dynamic_cast<const engine::Sprite*>(node.get());
            return sprite && sprite->image() == picture;
        });
    }

    GameRig game;
    backend::LocalBackend backend;
    std::unique_ptr<HostedServer> hosted;
    int port = 0;
    std::optional<CallingPlayer> ben;
    bool isPlaying = false;
};

} // namespace

TEST_F(Evening, TwoFriendsMeetChatAndPlay) {
    const OtherPlayer account(backend.address(), "Ben", "bens-phone");
    const auto tellBackend = [&](const std::string& method, const std::string& path) {
        return callBackend(method, fmt::format("{}/social/users/{}/{}", backend.address(), account.userId, path),
                           account.token);
    };

    // Priya finds Ben by his code and sends a friend request. He accepts it while she looks at the list.
    SocialPopupMain::show({});
    game.tap("search_users_tab");
    game.tap("textfield_name");
    engine::testing::type(Utils::hashUserID(account.userId));
    game.tap("your_user_id_label");
    game.settle();
    EXPECT_EQ(game.text("name_label"), "Ben");
    game.tap("send_request_button");
    game.settle();
    EXPECT_EQ(game.text("send_request_button"), "Request Sent");
    game.tap("friends_tab");
    game.settle();
    EXPECT_FALSE(reads(game.topPopup(), "Ben"));
    tellBackend("PUT", fmt::format("friend-requests/{}?action=ACCEPT", me()));
    game.advance(21);
    game.settle();
    EXPECT_TRUE(reads(game.topPopup(), "Ben"));
    PopupManager::getInstance()->removeAll();

    // Ben joins in the middle of a hand. His messages show before he has a seat.
    sitDown();
    ASSERT_TRUE(playUntil([] { return isInHand(mySid()); }));
    ben.emplace(port, EGameId::POKER, bensChips, CallingPlayer::Account{"Ben", account.userId, me()});
    ASSERT_TRUE(playUntil([&] { return table()->getClientList()->getClient(ben->sid) != nullptr; }));
    EXPECT_FALSE(table()->currentGameState->getHandById(ben->sid));
    flatbuffers::FlatBufferBuilder line;
    ChatMessage::create("Danke", ben->sid, -1, -1)->serializeToFlatBuffer(line);
    ben->send(MsgType::vadChatMessage, line);
    const engine::Node* cards = SceneManager::getInst()->getCardLayer();
    EXPECT_TRUE(playUntil([&] { return reads(cards, "Ben: Thanks"); }));
    const auto gift = InGameGift::getGift(3);
    flatbuffers::FlatBufferBuilder present;
    present.Finish(CreateFBSInGameGift(present, ben->sid, mySid(), gift->id));
    ben->send(MsgType::vadInGameGift, present);
    EXPECT_TRUE(playUntil([&] { return flies(gift->getImagePath()); }));
    flatbuffers::FlatBufferBuilder like;
    like.Finish(CreateFBSLikeGameMessage(like, ben->sid, like.CreateVector(std::vector{mySid()})));
    ben->send(MsgType::vadLikeGame, like);
    EXPECT_TRUE(playUntil([&] { return flies("csd_resources/ui/social/like_button2.png"); }));
    table()->sendChatMsg("Be My Friend!", -1, -1);
    EXPECT_TRUE(playUntil([&] { return ben->heard() == std::vector<std::string>{"Danke", "Be My Friend!"}; }));

    // They play one hand together, after which both see the same chips.
    isPlaying = true;
    ASSERT_TRUE(playUntil([&] { return isInHand(ben->sid); }));
    ASSERT_TRUE(playUntil([&] { return table()->currentGameState->phase == PokerPhase::betweenHands; }));
    isPlaying = false;
    const auto own = ben->lastState()->getHandById(ben->sid);
    ASSERT_TRUE(own);
    EXPECT_NE(own->balance, bensChips);
    ProfilePicSprite* seat = SceneManager::getInst()->getCardLayer()->getProfilePicWithHandId(ben->sid);
    const std::string chips = Ecurrency_amountToShortString(own->balance, ECurrency::COIN, true);
    // The chips that Ben has won may still be on their way to him.
    EXPECT_TRUE(playUntil([&] { return reads(seat, chips); }))
        << own->balance << ": " << testing::PrintToString(PlayerAtScreen::textsOn(seat));

    // Ben ends the friendship. Priya sends him a new request, and he sends her one, too. That makes them friends
    // immediately, and both are notified.
    tellBackend("PUT", fmt::format("friends/{}/unfriend", me()));
    engine::testing::tap(seat);
    game.settle();
    game.savePicture("evening_profile");
    game.tap("add_friend_button");
    EXPECT_TRUE(isTold("Friend Request Sent!"));
    ASSERT_TRUE(playUntil([&] { return ben->toldOfFriends() == std::vector{MsgType::vadFriendRequest}; }));
    tellBackend("POST", fmt::format("friend-requests?toUserId={}", me()));
    flatbuffers::FlatBufferBuilder request;
    request.Finish(CreateFBSFriendRequest(request, ben->sid, mySid()));
    ben->send(MsgType::vadFriendRequest, request);
    EXPECT_TRUE(isTold("Friend request accepted!"));
    EXPECT_TRUE(playUntil([&] { return ben->toldOfFriends().back() == MsgType::vadFriendRequestAccept; }));
    EXPECT_TRUE(ClientSocialDataManager::getInstance().isFriendWithUserId(account.userId));
}
