/*
 * Drives the friends popup as a player would, by tapping and typing, against a scripted server
 * whose answers come from the fixture's members. A test changes these members, lets time pass
 * until the calls are answered, and then reads the widgets on the screen. The server can also be
 * slow or unreachable, which shows how the tabs behave while they wait or after an error. Answers
 * are created on other threads, so a test should change the members only while no call is running.
 */
#include "Classes/social/ClientSocialDataManager.h"
#include "Classes/social/SocialPopupMain.h"
#include "Classes/social/UserFriendTile.h"
#include "Classes/social/unused/SendFriendRequestByUserIDPopup.h"
#include "app_core/account/UserConnectionStatus.h"
#include "app_core/account/UserDetailManager.h"
#include "app_core/http/GameHttpHelper.h"
#include "app_core/settings/AppConfig.h"
#include "app_core/text/Utils.h"
#include "app_core/ui_core/ZvUI.h"
#include "app_core/wallet/UserCurrencyManager.h"
#include "engine/http/HttpClient.h"
#include "engine/widgets/ScrollView.h"
#include "engine/widgets/Text.h"
#include "tests/GameRig.h"

#include <fmt/format.h>
#include <gtest/gtest.h>

namespace {

// The accepted registration in WaitsUntilTheServerKnowsWhoSignedIn repeats this id as text.
constexpr int64_t me = 42;

// A player in the lobby, with simulated friends.
class FriendsPopup : public testing::Test {
protected:
    // The position in the vector gives the user id, starting at 100, so the third friend is user
    // 102. Only live friends get a place at a table.
    struct Friend {
        std::string name;
        bool live = false;
    };

    FriendsPopup() {
        GameRig::setUserId(me);
        game.launchIntoLobby();
        engine::http().setAnswer([this](const engine::RefPtr<engine::HttpRequest>& request) {
            // Each answer needs this lock, so a test that holds it stalls the whole server. It
            // also keeps two requests from changing the counters at the same time.
            const std::lock_guard waiting(serverIsSlow);
            const std::string& address = request->url();
            // Counts by the last part of the path: ".../42/friends?x=1" counts as "friends".
            // Slashes after the question mark don't matter, because the search for the last slash
            // starts there and goes backwards.
            ++calls[address.substr(0, address.find('?')).substr(address.rfind('/', address.find('?')) + 1)];
            // The call has been counted already, so failed attempts appear in the counters, too.
            if (!isServerThere)
                return engine::make<engine::HttpResponse>(request, -1);
            // The first match wins. The known code has to come before getUserByHid, which answers
            // other codes with user 0. An empty body becomes a 404, and this is also how a
            // registration is refused.
            const std::string body = address.find("/friends?") != std::string::npos           ? users()
                                     : address.find("getForUsers") != std::string::npos       ? places()
                                     : address.find("/friend-requests?") != std::string::npos ? requests
                                     : address.find("KWE9EYBK") != std::string::npos          ? userText(7, "Asha")
                                     : address.find("getUserByHid") != std::string::npos      ? R"({"userId":0})"
                                     : address.find("createOrUpdate") != std::string::npos    ? registration
                                                                                              : "";
            return engine::make<engine::HttpResponse>(request, body.empty() ? 404 : 200, body);
        });
        // The lobby's first calls read the members below on another thread, so wait before a test changes them.
        game.settle(0);
    }

    ~FriendsPopup() override {
        // Requests may still be running on other threads, which use members of this object.
        engine::http().setAnswer({});
        // The answer function was removed first, so requests that start during this wait no longer
        // reach this object.
        engine::testing::stepUntil([] { return GameHttpHelper::inst().isIdle(); });
    }

    static std::string userText(int64_t id, const std::string& name) {
        return fmt::format(R"({{"userId":{},"name":"{}","profilePicId":3}})", id, name);
    }
    std::string users() const {
        std::vector<std::string> all;
        all.reserve(friends.size());
        for (size_t i = 0; i < friends.size(); ++i)
            all.push_back(userText(static_cast<int64_t>(i) + 100, friends[i].name));
        return "[" + Utils::join(all, ",") + "]";
    }
    // Friends who are not playing are left out entirely. If only the first of two friends is live,
    // the result contains just user 100.
    std::string places() const {
        std::vector<UserConnectionStatus> all;
        for (size_t i = 0; i < friends.size(); ++i)
            if (friends[i].live)
                all.emplace_back(static_cast<int64_t>(i) + 100, 5, leastBuyIn, 50000, true, "127.0.0.1", 5013, "POKER",
                                 EGameVariation::NONE);
        return UserConnectionStatus::getJsonStringForVector(all);
    }
    // Advances the time and waits until all calls are answered.
    void wait(double seconds) const {
        // The time goes first, so that timers can start their calls. The short step at the end
        // lets the popup show the answers. A test must not hold serverIsSlow here, since the calls
        // could not finish.
        game.advance(seconds);
        EXPECT_TRUE(engine::testing::stepUntil([] { return GameHttpHelper::inst().isIdle(); }));
        game.advance(0.1);
    }
    // Looks only into the topmost popup, so one that was opened above the list has to be closed
    // before the list is read.
    engine::ScrollView* list() const { return ZvUI::find<engine::ScrollView>(game.topPopup(), "friends_scroll_view"); }
    std::vector<std::string> shownNames() const {
        std::vector<std::string> names;
        std::ranges::transform(ZvUI::findAllNodesWithName(list(), "name_label"), std::back_inserter(names),
                               [](engine::Node* label) { return dynamic_cast<engine::Text*>(label)->string(); });
        return names;
    }
    // The index follows the order on the screen, not the order in friends, and at() throws if
    // there are fewer buttons.
    engine::Widget* joinButton(size_t index) const {
        return dynamic_cast<engine::Widget*>(ZvUI::findAllNodesWithName(list(), "join_button").at(index));
    }
    void openSearch() const {
        SocialPopupMain::show({});
        game.tap("search_users_tab");
    }
    void search(const std::string& code) const {
        game.tap("textfield_name");
        engine::testing::type(code);
        // Tapping another node ends the input in the text field.
        game.tap("your_user_id_label");
        wait(0.5);
    }

    std::vector<Friend> friends;
    std::string requests = "[]";
    // Empty if the server doesn't accept it.
    std::string registration;
    bool isServerThere = true;
    // While this is locked, the server doesn't respond.
    std::mutex serverIsSlow;
    // The number of calls, by the last part of their path.
    std::map<std::string, int> calls;
    // The server sends this with each live friend, and the buy-in opens only if the player has at
    // least as many chips.
    int64_t leastBuyIn = 10000;
    // As the last member, this is constructed after the members that the answers read, and
    // destroyed before them.
    GameRig game;
};

} // namespace

TEST_F(FriendsPopup, ListsPlayingFriendsFirst) {
    friends = {{"Bob", true}, {"alice"}, {"Carl", true}, {"Anna"}};
    // User 102 is Carl, the third friend.
    SocialPopupMain::show({102});
    wait(0.5);
    // Friends who play come first, and each group is sorted by name. Capital letters sort before
    // small ones, so Anna precedes alice.
    EXPECT_EQ(shownNames(), (std::vector<std::string>{"Bob", "Carl", "Anna", "alice"}));
    std::vector<bool> joinable;
    joinable.reserve(friends.size());
    for (size_t i = 0; i < friends.size(); ++i)
        joinable.push_back(joinButton(i)->enabled());
    // Carl is at the player's own table.
    EXPECT_EQ(joinable, (std::vector<bool>{true, false, false, false}));
    game.savePicture("friends");
}

// For instance if the player has just accepted a friend request.
TEST_F(FriendsPopup, WaitsForANewerListInsteadOfShowingThatThereAreNoFriends) {
    const auto showsNobody = [this] {
        return std::ranges::count(GameRig::textsOn(game.topPopup()),
                                  "You have no friends here yet. Find them by their code.") == 1;
    };
    SocialPopupMain::show({});
    wait(0.5);
    EXPECT_TRUE(showsNobody());
    game.tap("requests_tab");
    friends = {{"Omar"}};
    // The empty list from the first visit is outdated now, and the client has to know this in
    // order to fetch it again.
    ClientSocialDataManager::getInstance().friendListState.markInvalid();
    {
        // While the server is stalled, the client has only the old empty list, which must not be
        // shown as the truth.
        const std::lock_guard slow(serverIsSlow);
        game.tap("friends_tab");
        game.advance(0.5);
        EXPECT_FALSE(showsNobody());
        game.savePicture("friends_wait");
    }
    wait(0.5);
    EXPECT_EQ(shownNames(), std::vector<std::string>{"Omar"});
}

// The player has just signed in on a new phone, and the call that reports this is slow, or fails.
TEST_F(FriendsPopup, WaitsUntilTheServerKnowsWhoSignedIn) {
    // The friends tab comes last, so that it is the open one when the test reads the names at its
    // end.
    const auto expectOnBothTabs = [this](const char* text) {
        for (const char* tab : {"requests_tab", "friends_tab"}) {
            game.tap(tab);
            EXPECT_EQ(game.text("spinner_text"), text) << tab;
        }
    };
    SocialPopupMain::show({});
    wait(0.5);
    {
        const std::lock_guard slow(serverIsSlow);
        UserDetailManager::inst()->createOrUpdateUserInfoOnRestServer();
        expectOnBothTabs("Fetching data from server...");
    }
    wait(0.5);
    // The registration is still empty, so the server has answered with 404. Both tabs must then
    // stop waiting and show the error.
    expectOnBothTabs("Could not connect to the server.\n Please check your internet connection..");
    registration = R"({"userId":42})";
    friends = {{"Omar"}};
    UserDetailManager::inst()->createOrUpdateUserInfoOnRestServer();
    // The list is fetched some time after the response.
    wait(0);
    wait(2);
    EXPECT_EQ(shownNames(), std::vector<std::string>{"Omar"});
}

// A new player without a network opens the tabs again and again. The list's call fails while another registration is
// being sent, which fails, too.
TEST_F(FriendsPopup, ShowsAnErrorIfThePlayerCannotBeRegistered) {
    // An id of -1 stands for a player who is not registered yet.
    GameRig::setUserId(-1);
    isServerThere = false;
    SocialPopupMain::show({});
    wait(0.5);
    {
        // The stalled server keeps the registration open while the list reports its error. Once
        // the lock is released, the registration fails as well, and the tab must not stay in its
        // waiting state.
        const std::lock_guard slow(serverIsSlow);
        UserDetailManager::inst()->registerIfNeeded();
        ClientSocialDataManager::getInstance().friendListState.errorOccurred();
    }
    wait(60);
    EXPECT_EQ(game.text("spinner_text"), "Could not connect to the server.\n Please check your internet connection..");
}

TEST_F(FriendsPopup, FillsAShortListWithInvitations) {
    // Four friends fill the list, so there is no invitation. An empty list shows the button but
    // not this free place. With two friends, both appear.
    for (const size_t count : {4U, 0U, 2U}) {
        friends.assign(count, {"Bob"});
        ClientSocialDataManager::getInstance().friendListState.markInvalid();
        SocialPopupMain::show({});
        wait(0.5);
        EXPECT_EQ(game.shows("invite_button"), count < 4) << count;
        EXPECT_EQ(game.shows("free_place_2"), count == 2) << count;
        // The popup with two friends stays open for the checks after the loop, so 2 has to be the
        // last count.
        if (count != 2)
            game.back();
    }
    // The places are counted from 0, so two friends take 0 and 1, and 2 is the first free one.
    EXPECT_FALSE(game.shows("free_place_1"));
    game.tap("free_place_2");
    EXPECT_TRUE(game.shows("textfield_name"));
    EXPECT_FALSE(game.shows("invite_button"));
}

TEST_F(FriendsPopup, TheListDoesNotMoveDuringATouch) {
    friends.assign(30, {"Bob", true});
    // Asha is the only one who doesn't play, so she starts at the end of the list, below 29 Bobs.
    friends.front() = {"Asha"};
    // This is above the least buy-in of 10,000, so a tap on a join button can open the slider.
    UserCurrencyManager::getInstance().setUserBalance(ECurrency::COIN, 20000, ECurrencySource::INIT_USER_BALANCE);
    SocialPopupMain::show({});
    wait(0.5);
    list()->scrollTo(60);
    game.advance(0.5);
    // Height plus y is the top edge of the content. It stays the same if a new tile makes the
    // content higher and y drops by the same amount.
    const auto place = [this] { return list()->innerSize().height + list()->innerPosition().y; };
    const float before = place();
    const engine::Widget* button = joinButton(16);
    const engine::Vec2 middle = button->toWorld({button->size().width / 2, button->size().height / 2});
    engine::testing::press(0, middle);
    // Meanwhile another friend starts to play, and moves to the top of the list.
    friends.front().live = true;
    // New places arrive during these 12 seconds, while the finger is still down. If the tiles
    // moved now, the player would lift it over another friend.
    wait(12);
    engine::testing::lift(0, middle);
    game.advance(0.2);
    // The touch still counts as a tap on the button where it began.
    EXPECT_TRUE(game.shows("slider"));
    game.back();
    EXPECT_FLOAT_EQ(place(), before);
    // The new order is applied only after the touch. Everyone plays now, so the name decides, and
    // Asha comes first.
    EXPECT_EQ(shownNames().front(), "Asha");
    EXPECT_EQ(std::ranges::count(shownNames(), "Bob"), 29);
    EXPECT_TRUE(joinButton(0)->enabled());

    // The list also keeps its scroll position if there is a new friend.
    friends.push_back({"Zoe", true});
    ClientSocialDataManager::getInstance().friendListState.markInvalid();
    ClientSocialDataManager::getInstance().refreshFriendListIfNeeded();
    wait(0.5);
    EXPECT_EQ(shownNames().size(), 31U);
    EXPECT_FLOAT_EQ(place(), before);
}

TEST_F(FriendsPopup, RefreshesOnlyTheVisibleList) {
    SocialPopupMain::show({});
    game.tap("requests_tab");
    wait(1);
    EXPECT_EQ(game.text("spinner_text"), "You don't have any friend request at the moment.");
    // Goes from each accept button to its tile and takes the first text there, which is the name.
    const auto names = [this] {
        std::vector<std::string> shown;
        for (const engine::Node* tile : ZvUI::findAllNodesWithName(game.topPopup(), "accept_button"))
            shown.push_back(PlayerAtScreen::textsOn(tile->parent()).front());
        return shown;
    };
    requests = "[" + userText(7, "Asha") + "]";
    // Drops the calls made while the popup opened, so the hidden friends list must stay at exactly
    // 0 from here on.
    calls.clear();
    wait(22);
    EXPECT_EQ(names(), std::vector<std::string>{"Asha"});
    EXPECT_FALSE(game.shows("spinner_text"));
    // There is one call in 20 seconds, even if the server doesn't respond, and none for the hidden list.
    isServerThere = false;
    wait(100);
    // Failed calls must not replace a list that is already shown with an error.
    EXPECT_EQ(names(), std::vector<std::string>{"Asha"});
    EXPECT_FALSE(game.shows("spinner_text"));
    // About 122 seconds have passed since the counters were cleared. One call in 20 seconds makes
    // six, and the limits leave some room for timing.
    EXPECT_LE(calls["friend-requests"], 7);
    EXPECT_GE(calls["friend-requests"], 4);
    EXPECT_EQ(calls["friends"], 0);
}

TEST_F(FriendsPopup, OpensTheBuyInOnlyWithEnoughChips) {
    friends = {{"Bob", true}};
    for (const int64_t chips : {5000, 20000}) {
        UserCurrencyManager::getInstance().setUserBalance(ECurrency::COIN, chips, ECurrencySource::INIT_USER_BALANCE);
        SocialPopupMain::show({});
        wait(0.5);
        engine::testing::tap(joinButton(0));
        EXPECT_EQ(game.shows("slider"), chips >= leastBuyIn);
        // The number of open popups depends on whether the buy-in has opened, so this closes them
        // until none is left.
        while (game.popups() > 0)
            game.back();
    }
}

TEST_F(FriendsPopup, SearchShowsOnlyTheLatestResult) {
    openSearch();
    EXPECT_EQ(game.text("your_user_id_label"), Utils::hashUserID(me));
    // The server knows this code only in capital letters, so the popup has to convert what was
    // typed.
    search("kwe9eybk");
    EXPECT_EQ(game.text("name_label"), "Asha");
    EXPECT_EQ(game.text("send_request_button"), "Add Friend");
    // An error in another list doesn't affect the search result.
    ClientSocialDataManager::getInstance().connectionStatusState.errorOccurred();
    EXPECT_EQ(game.text("name_label"), "Asha");
    // The answer is user 0, which means nobody. The error has to replace Asha's tile, or the
    // player could still send her a request.
    search("ABCD");
    EXPECT_TRUE(game.shows("error_message_node"));
    EXPECT_FALSE(game.shows("send_request_button"));
    search("a b");
    EXPECT_TRUE(game.shows("error_message_node"));
}

TEST_F(FriendsPopup, SearchWorksAfterMistypedCodes) {
    openSearch();
    // These searches follow each other quickly. The last one has to wait for its turn instead of
    // failing: there is no error now, the result appears within the next 10 seconds, and the code
    // is sent once.
    for (const char* code : {"ABCD", "KWE9EYB", "KWE9EYBK"})
        search(code);
    EXPECT_FALSE(game.shows("error_message_node"));
    game.savePicture("friends_search_waits");
    wait(10);
    EXPECT_EQ(game.text("name_label"), "Asha");
    EXPECT_EQ(calls["KWE9EYBK"], 1);
}

TEST_F(FriendsPopup, LobbyMarksNewFriendRequests) {
    const auto isMarked = [this] { return ZvUI::findNodeWithName(game.node("social_node"), "notif_icon")->visible(); };
    EXPECT_FALSE(isMarked());
    requests = "[" + userText(7, "Asha") + "]";
    // Opens the lobby again after the request has come in, so that it gets the new list.
    GameRig::open(SceneEnum::MAIN_MENU);
    // The lobby updates its marks every three seconds.
    game.settle(3.1);
    EXPECT_TRUE(isMarked());
    // The server still lists Asha's request, so the mark has to disappear because the client
    // remembers that it was answered.
    ClientSocialDataManager::getInstance().respondToFriendRequest(7, false);
    game.advance(3.1);
    EXPECT_FALSE(isMarked());
}

TEST(FriendPlaces, AreLiveOnlyIfTheEditionHasTheGame) {
    using enum EGameVariation;
    // The columns are the edition, the game, the variation, whether the friend is connected, and
    // the expected result. A variation of another game, such as TPT_MUFLIS with POKER, is not live
    // either.
    const std::tuple<int, const char*, EGameVariation, bool, bool> cases[] = {
        {6, "POKER", NONE, true, true},           {6, "POKER", NONE, false, false},
        {6, "TEENPATTI", NONE, true, false},      {9, "POKER", NONE, true, true},
        {9, "TEENPATTI", TPT_MUFLIS, true, true}, {9, "TEENPATTI", TPT_999, true, false},
        {9, "POKER", TPT_MUFLIS, true, false},    {9, "CHAADAR", NONE, true, false},
        {7, "BLACKJACK", NONE, true, true},
    };
    // This test has no fixture that would prepare the engine.
    engine::testing::startTest();
    EXPECT_FALSE(UserFriendTile::shouldShowLive(nullptr));
    for (const auto& [edition, game, variation, connected, live] : cases) {
        // The edition is global state, so each case sets its own before it asks.
        AppConfig::Ins().app_id = edition;
        const auto place = std::make_shared<UserConnectionStatus>(7, 1, 0, 1, connected, "", 1, game, variation);
        EXPECT_EQ(UserFriendTile::shouldShowLive(place), live) << edition << game << static_cast<int>(variation);
    }
}

TEST_F(FriendsPopup, SendsARequestByCode) {
    // An empty code, one with a space and one with 15 letters must leave the button disabled.
    const std::pair<const char*, bool> cases[] = {
        {"", false}, {"KWE9 EYBK", false}, {"ABCDEFGHIJKLMNO", false}, {"KWE9EYBK", true}};
    for (const auto& [code, valid] : cases) {
        const auto popup = SendFriendRequestByUserIDPopup::show();
        wait(0.5);
        game.tap("button_edit_textfield");
        engine::testing::type(code);
        game.tap("title_label");
        wait(0.5);
        const auto* button = dynamic_cast<engine::Widget*>(game.node("center_button"));
        EXPECT_EQ(button->enabled(), valid) << code;
        // Both ways must close the popup, so that the next case starts without an old one below
        // it.
        game.tap(valid ? "center_button" : "close_button");
        game.advance(1);
        EXPECT_EQ(game.popups(), 0);
    }
    // Either sign is enough: the client remembers the request, or the call appears in the log.
    EXPECT_TRUE(ClientSocialDataManager::getInstance().isFriendRequestAlreadySentToUser(900001) ||
                engine::testing::logged("sendFriendRequest"));
}

TEST_F(FriendsPopup, ShowsNoCodeBeforeTheRegistration) {
    GameRig::setUserId(-1);
    openSearch();
    // Without a registration there is no id to make a code from, so a dash is shown.
    EXPECT_EQ(game.text("your_user_id_label"), "-");
    GameRig::setUserId(me);
    // The popup stays open while the id changes, and its label must show the new code without
    // being opened again.
    search("KWE9EYBK");
    EXPECT_EQ(game.text("your_user_id_label"), Utils::hashUserID(me));
}
