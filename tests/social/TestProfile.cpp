/*
 * Launches a simulated game into the lobby, opens the profile popup for different kinds of players
 * and checks the texts and buttons that reach the scene. The fixture prepares the player's own
 * name and an opponent before a test starts. Most tests then open the popup, hand data to the
 * managers it reads from or send a signal, advance the clock and look nodes up by name. The last
 * test builds the panel that slides in at a table by hand instead.
 */
#include "Classes/server/ClientInfo.h"
#include "Classes/social/SocialUserInfoPopupV2.h"
#include "Classes/social/SocialUserInfoTopPanelController.h"
#include "app_core/account/UserDetailManager.h"
#include "app_core/account/UserFullProfileDataManager.h"
#include "app_core/collectables/CollectableV2.h"
#include "app_core/collectables/UserCollectableManagerV2.h"
#include "app_core/collectables/UserCollectableV2.h"
#include "app_core/events/SignalManager.h"
#include "app_core/settings/GameUserPreferences.h"
#include "app_core/ui_core/ZvScene.h"
#include "app_core/ui_core/ZvUI.h"
#include "engine/core/Json.h"
#include "engine/nodes/Node.h"
#include "engine/widgets/Text.h"
#include "engine/widgets/Widget.h"
#include "tests/GameRig.h"

#include <gtest/gtest.h>

namespace {

using enum EUserProfilePopupType;

// Must differ from the id below, because open() picks one of the two by the popup's type. The JSON
// texts in the tests repeat 900001 literally, so a change here has to be made there too.
constexpr int64_t me = 42;
constexpr int64_t other = 900001;

class Profile : public testing::Test {
protected:
    // The user id has to be set before the launch, so that the lobby already starts as this
    // player. The opponent's level of 5 differs from the 1 that a later test expects when no
    // ClientInfo is passed.
    Profile() {
        GameRig::setUserId(me);
        game.launchIntoLobby();
        UserDetailManager::inst()->setNameInPreferences("Asha");
        opponent->userId = other;
        opponent->sid = 7;
        opponent->name = "Leo";
        opponent->level = 5;
    }
    // The connection mode is set before the popup is shown, because it decides which buttons
    // appear. The player's own profile gets no ClientInfo; the other types get the opponent's.
    void open(EUserProfilePopupType type, bool online = true) const {
        SceneManager::getInst()->setCurrentConnectionMode(online ? EConnectionMode::ONLINE : EConnectionMode::OFFLINE);
        SocialUserInfoPopupV2::show(type, type == SELF ? me : other, nullptr, type == SELF ? nullptr : opponent);
        game.advance(0.5);
    }
    // Hands the parsed JSON straight to the manager without any HTTP request. The id is fixed to
    // the other player, so this can't deliver the player's own profile.
    static void comes(const char* json) {
        rapidjson::Document document;
        document.Parse(json);
        UserFullProfileDataManager::getInstance().onUserFullProfileFromServer(document, true, other);
    }

    GameRig game;
    std::shared_ptr<ClientInfo> opponent = std::make_shared<ClientInfo>();
};

} // namespace

TEST_F(Profile, ShowsTheRightButtonsForEachPlayer) {
    struct Row {
        EUserProfilePopupType type;
        bool online;
        const char* name;
        // The buttons that must be visible. The loop goes through six names and expects those that
        // are not in this set to be hidden, so an empty set means none of the six.
        std::set<std::string> buttons;
        bool hasCounts;
    };
    const Row rows[] = {
        {SELF, true, "Asha", {"edit_name_button", "change_pic_button", "facebook_login_button"}, true},
        {AT_THE_TABLE, true, "Leo", {"add_friend_button", "report_abuse_button"}, true},
        {AT_THE_TABLE, false, "Leo", {}, false},
        {FRIEND, true, "Leo", {"remove_friend_button"}, true},
        {SEARCHED, true, "Leo", {}, true},
    };
    for (const Row& row : rows) {
        // Joins both values into one number, for example 21 for a type with the value 2 while
        // online. This tells the two rows for AT_THE_TABLE apart in a failure message.
        SCOPED_TRACE(static_cast<int>(row.type) * 10 + row.online);
        open(row.type, row.online);
        EXPECT_EQ(game.text("name_label"), row.name);
        for (const char* button : {"edit_name_button", "change_pic_button", "facebook_login_button",
                                   "add_friend_button", "report_abuse_button", "remove_friend_button"})
            EXPECT_EQ(game.shows(button), row.buttons.contains(button)) << button;
        EXPECT_EQ(game.shows("likes"), row.hasCounts);
        // Close the popup before the next row, so that lookups by name can't find nodes of the
        // previous one.
        game.tap("close_button");
        game.advance(0.5);
    }
}

TEST_F(Profile, ShowsStatisticsOnceTheServerResponds) {
    open(AT_THE_TABLE);
    EXPECT_EQ(game.text("likes"), "0");
    comes(R"({"user": {"userId": 900001, "name": "Leo"}, "userSocialStats": {"userId": 900001, "numFriends": 14,
        "numGameLikes": 230}, "userCurrencies": [], "userSelections": [], "userCollectablesV2": []})");
    game.advance(0.1);
    EXPECT_EQ(game.text("likes"), "230");
    EXPECT_EQ(game.text("friends"), "14");
}

TEST_F(Profile, OfANewPlayerShowsTheFirstLevel) {
    // open() would pass the opponent with level 5. Here neither a ClientInfo nor an entry in
    // userCurrencies supplies a level, so the label must fall back to 1.
    SocialUserInfoPopupV2::show(FRIEND, other, nullptr, nullptr);
    comes(R"({"user": {"userId": 900001, "name": "Leo"}, "userCurrencies": []})");
    game.advance(0.1);
    EXPECT_EQ(game.text("xp_level"), "1");
}

// This must also work before the app has fetched the list of friends.
TEST_F(Profile, FriendsCannotBeAddedAgain) {
    // Set before the popup opens, so that its requests get these answers. The list of friends
    // contains the opponent, and an address that matches neither text gets a 404.
    engine::http().setAnswer([](const engine::RefPtr<engine::HttpRequest>& request) {
        const std::string& address = request->url();
        const char* body = address.find("/friends?") != std::string::npos     ? R"([{"userId":900001,"name":"Leo"}])"
                           : address.find("getForUsers") != std::string::npos ? "[]"
                                                                              : nullptr;
        return engine::make<engine::HttpResponse>(request, body ? 200 : 404, body ? body : "");
    });
    open(AT_THE_TABLE);
    game.settle();
    // The button stays in the scene but is disabled. The second check shows that the other buttons
    // aren't disabled along with it.
    EXPECT_FALSE(ZvUI::find<engine::Widget>(engine::runningScene(), "add_friend_button")->enabled());
    EXPECT_TRUE(ZvUI::find<engine::Widget>(engine::runningScene(), "report_abuse_button")->enabled());
}

TEST_F(Profile, ShowsANewNameAtOnce) {
    open(SELF);
    UserDetailManager::inst()->setNameInPreferences("Meena");
    // Storing the name doesn't update the open popup by itself; the signal does. No time passes
    // before the check, so the label has to change during this call.
    SignalManager::onNameChanged();
    EXPECT_EQ(game.text("name_label"), "Meena");
    game.savePicture("profile_own");
}

TEST_F(Profile, ShowsATrophyThatWasJustWon) {
    rapidjson::Document cup;
    cup.Parse(R"({"collectableId": 1501, "type": 1250, "name": "Cup"})");
    UserCollectableManagerV2& collectables = UserCollectableManagerV2::getInstance();
    // The player's item refers to this definition by the id 1501, so the definition is added
    // first.
    collectables.addOrUpdateCollectableInVector(CollectableV2::createFromJsonObject(cup));
    collectables.addUserCollectable(me, std::make_shared<UserCollectableV2>(-1, me, 1501, 1));
    const auto popup = SocialUserInfoPopupV2::show(SELF, me, nullptr, nullptr);
    EXPECT_EQ(popup->getTrophyIDs(SocialUserInfoPopupV2::TrophyType::MINI_GAME_EVENT), std::vector{1501});
    // The trophy must be listed in one category without leaking into the other.
    EXPECT_TRUE(popup->getTrophyIDs(SocialUserInfoPopupV2::TrophyType::SITNGO_EVENT).empty());
}

TEST_F(Profile, IsShownWhenAPlayerJoinsTheTable) {
    const auto profile = ZvUI::createNodeFromTessel("csd_resources/SocialUserInfo_top_panel_enter_anim.csb");
    engine::Node* panel = ZvUI::findNodeWithName(profile, "FileNode_top_panel");
    panel->addChild(SocialUserInfoTopPanelController::create(ENTERS_TABLE, other, nullptr, opponent));
    SceneManager::getInst()->getScene()->addChild(profile);
    EXPECT_TRUE(ZvUI::runRepeatOrNonRepeatAnim(profile, "csd_resources/SocialUserInfo_top_panel_enter_anim.csb", true,
                                               false, "enter_anim", ""));
    game.advance(1);
    EXPECT_EQ(ZvUI::find<engine::Text>(panel, "name_label")->string(), "Leo");
    // After one second the panel has moved into view, and after five seconds in total it must be
    // above 608 again, so it leaves without any input.
    EXPECT_LT(panel->position().y, 400);
    game.savePicture("profile_enters");
    game.advance(4);
    EXPECT_GT(panel->position().y, 608);
}
