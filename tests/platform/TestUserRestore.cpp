/*
 * The tests run a lobby against a scripted HTTP service and check when a player is offered his
 * earlier account, what accepting or declining changes, and how failed requests are repeated. The
 * fixture's answer function picks a reply by address and reads the flags knowsHim and works at the
 * time of the request, so a test changes the service's behaviour between two steps by setting a
 * flag. Restore requests are collected in a list, so their number shows whether one was sent
 * again. After asking the service, a test lets the rig settle before it looks at popups, balances
 * or that list.
 */
#include "Classes/platform/UserRestoreUIHelper.h"
#include "app_core/account/UserDataRestoreManager.h"
#include "app_core/events/FutureEventHelper.h"
#include "app_core/events/FutureEventTypes.h"
#include "app_core/events/FutureEventsManager.h"
#include "app_core/events/SignalManager.h"
#include "tests/lobby/LobbyRig.h"
#include "zvui/GenericTwoButtonPopupV2.h"

namespace {

int64_t balance(ECurrency currency) {
    return UserCurrencyManager::getInstance().getUserBalance(currency);
}

// A player on a new device, whose earlier account is known to the server.
class AccountRestore : public testing::Test {
protected:
    AccountRestore() {
        GameRig::setUserId(7);
        GameRig::setServerTime(1'700'000'000);
        FutureEventHelper::getInstance();
        engine::http().setAnswer([this](const engine::RefPtr<engine::HttpRequest>& request) {
            const std::string& address = request->url();
            // The name may stand anywhere in the address, and the checks below run in order, so
            // the first name that fits decides the reply.
            const auto asks = [&](const char* what) { return address.find(what) != std::string::npos; };
            if (asks("getAllConnectedAccountsForRestore"))
                return reply(request, knowsHim ? R"({"textToShow":"","isEligibleForRestore":true,)"
                                                 R"("userList":[{"userId":42,"name":"Asha"}],)"
                                                 R"("connectedAccountIdList":[43]})"
                                               : R"({"textToShow":"","isEligibleForRestore":false,)"
                                                 R"("userList":[],"connectedAccountIdList":[]})");
            // A profile request for another user, such as the connected account 43, falls through
            // to the 404 at the end. The restored balances can therefore only come from account
            // 42.
            if (asks("getFullProfileInfo") && asks("ofUserId=42"))
                return reply(request, R"({"user":{"userId":42,"name":"Asha"},"userCurrencies":[)"
                                      R"({"userId":42,"currencyId":"COIN","balance":1200000},)"
                                      R"({"userId":42,"currencyId":"XP","balance":41000},)"
                                      R"({"userId":42,"currencyId":"BATTLE_PASS_POINTS","balance":410},)"
                                      R"({"userId":42,"currencyId":"GEMS","balance":30}]})");
            if (asks("restoreUsersDataToNewDevice")) {
                // The address is noted before the result is chosen, so a request that fails with
                // 500 counts as well.
                requests.push_back(address);
                return works ? reply(request, R"({"textToShow":"","isEligibleForRestore":true})")
                             : engine::make<engine::HttpResponse>(request, 500);
            }
            return asks("login") ? reply(request, R"({"token":"t"})")
                                 : engine::make<engine::HttpResponse>(request, 404);
        });
        // Without this, the login promotion would be shown first.
        GameUserPreferences::Inst().setIsFacebookLoginRewardCollected(true);
        // The answer function is already installed here, so requests made while entering the lobby
        // get scripted replies too.
        game.enterAndClear();
        engine::java::answer("FacebookNativeHelperInJava", "isLoggedIn", [](const auto&) { return true; });
    }
    void askServer() {
        UserDataRestoreManager::getInstance().fetchAllConnectedAccountsInfo();
        game.settle(2);
    }
    static engine::RefPtr<engine::HttpResponse> reply(const engine::RefPtr<engine::HttpRequest>& request,
                                                      const std::string& body) {
        return engine::make<engine::HttpResponse>(request, 200, body);
    }

    LobbyRig game{{1040, 608}};
    bool knowsHim = true;
    // Restore requests fail until a test sets this to true.
    bool works = false;
    std::vector<std::string> requests;
};

} // namespace

TEST_F(AccountRestore, RetriesAFailedRequestAndPaysOnce) {
    askServer();
    ASSERT_EQ(game.popups(), 1);
    EXPECT_EQ(game.text("name_label"), "Asha");
    EXPECT_TRUE(game.shows("pass_note"));
    game.savePicture("restore");
    game.back();
    game.advance(1);
    ASSERT_EQ(game.popups(), 1) << "the back key must not close the question";
    game.tap("left_button");
    game.settle(2);
    // This one request was answered with 500, yet the balances below are already those of the old
    // profile. Paying the player doesn't wait for the restore request to succeed.
    EXPECT_EQ(requests.size(), 1);
    EXPECT_EQ(balance(ECurrency::COIN), 1'200'000);
    EXPECT_EQ(balance(ECurrency::GEMS), 30);
    EXPECT_EQ(balance(ECurrency::XP), 41'000);
    EXPECT_EQ(balance(ECurrency::BATTLE_PASS_POINTS), 410);
    EXPECT_TRUE(FutureEventsManager::getInstance().getFutureEventsByType(FutureEventTypes::xpLevelUp).empty())
        << "the rewards for those levels were paid long ago";

    // The player wins, and enters the lobby again later.
    UserCurrencyManager::getInstance().changeUserBalance(ECurrency::COIN, 500, ECurrencySource::UNKOWN);
    works = true;
    // The first pass sends the second request, which now succeeds. The second pass must leave the
    // count at 2, since a request that succeeded isn't repeated. The balance shows that nothing is
    // paid or overwritten again: 1,200,000 + 500 = 1,200,500, whereas a second payment would give
    // 2,400,500 and copying the profile again would drop the 500.
    for (int i = 0; i < 2; ++i) {
        game.enter();
        SignalManager::OnInternetConnectionStateChanged(true);
        game.settle(2);
        EXPECT_EQ(requests.size(), 2) << "the request must be repeated until it succeeds";
        EXPECT_EQ(balance(ECurrency::COIN), 1'200'500);
        EXPECT_FALSE(game.shows("gem_amount_label"));
    }
}

// The offer is declined with the right button. Afterwards neither entering the lobby again nor
// asking for the popup directly may bring it back, the chips stay as they were, and no restore
// request is sent.
TEST_F(AccountRestore, IsOfferedOnce) {
    askServer();
    ASSERT_EQ(game.popups(), 1);
    const int64_t before = LobbyRig::chips();
    game.tap("right_button");
    game.settle(2);
    game.enter();
    UserRestoreUIHelper::getInstance().checkAndShowUserRestoreSelectionPopup();
    game.settle(2);
    EXPECT_FALSE(game.shows("gem_amount_label"));
    EXPECT_EQ(LobbyRig::chips(), before);
    EXPECT_TRUE(requests.empty());
}

TEST_F(AccountRestore, IsNotOfferedIfTheServerHasWithdrawnIt) {
    const auto other = zvui::GenericTwoButtonPopupV2::show({.title = "T", .text = "", .left = "OK"});
    askServer();
    ASSERT_EQ(game.popups(), 1) << "the offer must wait for the other popup";
    // The first answer has made an offer that is still waiting behind the other popup. The second
    // answer takes it back, so nothing may appear when that popup slides out.
    knowsHim = false;
    askServer();
    other->slideOut();
    game.settle(3);
    EXPECT_EQ(game.popups(), 0);
}
