/*
 * Checks the older popups for profiles, statistics, names and pictures. The fixture launches the
 * game as player 42 and prepares an opponent called Leo, once as a seat at a table and once as an
 * account, because the profile popup takes either. Data from the server is handed directly to the
 * managers or popups, so the tests decide when it arrives. Most of them then compare the texts and
 * buttons on the screen.
 */
#include "Classes/server/ClientInfo.h"
#include "Classes/server/UsersRoomStats.h"
#include "Classes/social/EditUserNamePopup.h"
#include "Classes/social/unused/PokerUserPublicStatsPopup.h"
#include "Classes/social/unused/SelectProfilePicPopup.h"
#include "Classes/social/unused/SocialUserInfoPopup.h"
#include "app_core/account/User.h"
#include "app_core/account/UserDetailManager.h"
#include "app_core/account/unused/UserPublicStatsManager.h"
#include "app_core/settings/GameUserPreferences.h"
#include "app_core/ui_core/PopupManager.h"
#include "engine/core/Json.h"
#include "tests/GameRig.h"

#include <gtest/gtest.h>

namespace {

using enum EUserProfilePopupType;
using GameUserPreferencesKeys::KEY_PROFILE_PIC_ID;
using GameUserPreferencesKeys::KEY_USER_NAME;

constexpr int64_t me = 42;
constexpr int64_t other = 900001;

class OlderProfile : public testing::Test {
protected:
    OlderProfile() {
        // The id must be set before the launch, so that the game starts as this player.
        GameRig::setUserId(me);
        game.launchIntoLobby();
        opponent->userId = other;
        opponent->sid = 7;
        opponent->name = "Leo";
        opponent->money = 12'500;
        user->userId = other;
        user->name = "Leo";
    }
    // Sets the connection mode before the popup is made, because the buttons depend on it. At the
    // table the popup needs the ClientInfo with the seat; the other types take the User.
    void open(EUserProfilePopupType type, bool online = true) const {
        SceneManager::getInst()->setCurrentConnectionMode(online ? EConnectionMode::ONLINE : EConnectionMode::OFFLINE);
        if (type == AT_THE_TABLE)
            SocialUserInfoPopup::show(type, opponent, nullptr, nullptr);
        else
            SocialUserInfoPopup::show(type, user, nullptr);
        game.advance(0.7);
    }
    // Plays the server's response with the statistics of a player. From 20 rounds, 7 wins and 3
    // folds, the popup calculates 7/20 = 35 % and 3/20 = 15 %. The player is identified by the
    // argument, not by the userId 1 inside the entries.
    static void arrives(int64_t player, bool isPublic) {
        rapidjson::Document document;
        document.Parse(R"({"userId":)" + std::to_string(player) + R"(,"areStatsPublic":)" +
                       (isPublic ? "true" : "false") + R"(,"userKeyValueDatas":[
            {"userId":1,"fieldName":"num_round_completed","fieldNumericValue":20},
            {"userId":1,"fieldName":"num_round_wins","fieldNumericValue":7},
            {"userId":1,"fieldName":"num_folds","fieldNumericValue":3}]})");
        UserPublicStatsManager::getInstance().OnUserStatsFromServer(player, document, true);
    }

    GameRig game;
    std::shared_ptr<ClientInfo> opponent = std::make_shared<ClientInfo>();
    std::shared_ptr<User> user = std::make_shared<User>();
};

} // namespace

TEST_F(OlderProfile, ShowsTheRightButtonsForEachPlayer) {
    struct Row {
        EUserProfilePopupType type;
        bool online;
        // The complete set of visible buttons. Those of the nine names below that are missing here
        // must be hidden.
        std::set<std::string> buttons;
    };
    const Row rows[] = {
        {SELF, true, {"edit_name", "change_profile_pic", "facebook_login"}},
        {AT_THE_TABLE, true, {"friend_request_button", "reportabuse_button"}},
        {AT_THE_TABLE, false, {}},
        {FRIEND, true, {"unfriend_button", "join_button"}},
        {FRIEND_REQUEST, true, {"accept_button", "decline_button"}},
        {SEARCHED, true, {}},
    };
    for (const Row& row : rows) {
        // Puts the type and the mode into one number for the failure message: type 3 online gives
        // 31.
        SCOPED_TRACE(static_cast<int>(row.type) * 10 + row.online);
        open(row.type, row.online);
        for (const char* button :
             {"edit_name", "change_profile_pic", "facebook_login", "friend_request_button", "reportabuse_button",
              "unfriend_button", "join_button", "accept_button", "decline_button"})
            EXPECT_EQ(game.shows(button), row.buttons.contains(button)) << button;
        // For the player's own profile, the title must not be the name of the user passed in.
        EXPECT_EQ(game.text("title_label") == "Leo", row.type != SELF);
        game.savePicture("older_profile_" + std::to_string(static_cast<int>(row.type)));
        game.tap("close_button");
        game.advance(0.5);
        EXPECT_EQ(game.popups(), 0);
    }
}

TEST_F(OlderProfile, ShowsTheHandsWonAtTheTable) {
    const auto popup = SocialUserInfoPopup::show(AT_THE_TABLE, opponent, nullptr, nullptr);
    game.advance(0.7);
    EXPECT_EQ(game.text("money_label"), "12,500");
    // The statistics carry the opponent's sid and user id. The label shows wins before rounds, so
    // 4 wins in 9 rounds give 4/9.
    const auto won = std::make_shared<UsersRoomStats>(7, other, false, 1);
    won->roundsPlayed = 9;
    won->wins = 4;
    popup->onUserInfoFromServer(won);
    EXPECT_EQ(game.text("hands_won_label"), "4/9");
    popup->hideAllBottomStats();
    EXPECT_FALSE(game.shows("hands_won_label"));
}

TEST_F(OlderProfile, ShowsStatisticsUnlessTheyArePrivate) {
    struct Row {
        int64_t player;
        bool isPublic;
        bool shows;
    };
    // Private statistics are hidden from others, but players still see their own.
    for (const Row& row : {Row{other, true, true}, Row{900002, false, false}, Row{me, false, true}}) {
        PokerUserPublicStatsPopup::show(row.player, "Leo");
        game.advance(0.7);
        // The popup waits with a spinner until the response arrives, even if the statistics turn
        // out to be private.
        EXPECT_TRUE(game.shows("spinner"));
        arrives(row.player, row.isPublic);
        EXPECT_FALSE(game.shows("spinner"));
        EXPECT_EQ(game.shows("player_stats_hidden_msg"), !row.shows);
        const std::vector<std::string> texts = PlayerAtScreen::textsOn(game.node("scrollview"));
        // The bool is compared as a number: the text must appear exactly once if the statistics
        // are shown and not at all if they're hidden.
        EXPECT_EQ(std::ranges::count(texts, "35 %"), row.shows);
        EXPECT_EQ(std::ranges::count(texts, "15 %"), row.shows);
        game.savePicture("older_stats_" + std::to_string(row.shows));
        game.tap("close_button");
        game.advance(0.5);
    }
}

TEST_F(OlderProfile, CutsLongNamesBetweenCharacters) {
    const auto popup = EditUserNamePopup::show();
    int pressed = 0;
    popup->setButtonCallback([&pressed](engine::Widget* button) { pressed = button->tag(); });
    game.advance(0.5);
    const auto box = engine::EditBox::create({100, 50});
    // Each of these characters takes three bytes.
    box->setString("मीना");
    popup->editBoxTextChanged(box.get(), box->string());
    // The text has four characters and 12 bytes. The first three remain, which are 9 bytes. A cut
    // after 10 or 11 bytes would leave part of a character and make the text invalid.
    EXPECT_EQ(GameUserPreferences::Inst().getStringForKey(KEY_USER_NAME, ""), "मीन");
    game.savePicture("older_name");
}

TEST_F(OlderProfile, ATapSelectsAPicture) {
    const auto popup = SelectProfilePicPopup::create();
    // create() only makes the popup. It has to be added to the manager to appear on the screen.
    PopupManager::getInstance()->addPopup(popup);
    game.advance(0.5);
    game.savePicture("older_pictures");
    auto* table = dynamic_cast<engine::TableView*>(game.node("pictures"));
    ASSERT_TRUE(table);
    EXPECT_EQ(popup->numberOfCellsInTableView(table), 80);
    // The list starts with the last picture.
    engine::testing::tap(table->cellAtIndex(79));
    EXPECT_EQ(GameUserPreferences::Inst().getIntegerForKey(KEY_PROFILE_PIC_ID, -1), 80);
}
