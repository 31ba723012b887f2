/*
 * Plays stories about accounts against a local backend: restoring one on a new device, deleting
 * one, and viewing simulated players. Each story calls launch(), triggers a manager, and lets
 * settle() wait for the answers before it checks the manager's data or the backend's records. The
 * restore story needs two runs of the app, which share only the files on the disk.
 */
#include "app_core/account/AllConnectedAccountsResponse.h"
#include "app_core/account/User.h"
#include "app_core/account/UserDataDeletionManager.h"
#include "app_core/account/UserDataDeletionRequestResponse.h"
#include "app_core/account/UserDataRestoreManager.h"
#include "app_core/account/UserFullProfileDataManager.h"
#include "app_core/account/unused/UserPublicStatsManager.h"
#include "app_core/collectables/UserCollectableManagerV2.h"
#include "engine/store/Store.h"
#include "tests/EarlierRun.h"
#include "tests/app_core/account/PlayerStory.h"
#include "tests/app_core/account/SocialLogin.h"

namespace {

class AccountStories : public PlayerStory {
protected:
    // launch() passes this pointer on, so it must be set before. A test can change login.id later,
    // since the app keeps asking the same object.
    AccountStories() { facebookHelper = &login; }
    SocialLogin login;
};

TEST_F(AccountStories, OnlyThePlayersAccountIsRestoredOnANewDevice) {
    login.id = "fb7";
    // The child process works on a copy of the memory, so its singletons and its user id are lost
    // here. The login was set before the fork and is the same in both runs.
    inEarlierRun([this] {
        launch();
        UserCollectableManagerV2::getInstance().addMyUserCollectable(4002, int64_t{3}, false);
        UserCurrencyManager::getInstance().changeUserBalance(ECurrency::COIN, 500, ECurrencySource::SPIN_WHEEL);
        // The trophy must reach the backend before the process ends, because the second run can
        // get it only from there.
        settle();
    });
    // A new device has another id, an empty store and no cached files in cdn_others. The backend's
    // players.db stays, so the account can still be found.
    deviceId = "the-new-phone";
    engine::store().wipe();
    engine::files::removeDirectory(engine::files::writablePath() + "cdn_others");
    launch();
    const auto& collectables = UserCollectableManagerV2::getInstance();

    auto& restore = UserDataRestoreManager::getInstance();
    restore.checkAndFetchAllConnectedAccountsInfo();
    settle();
    // These checks must end the test on failure, since the lines below use the first entry of the
    // list.
    ASSERT_TRUE(restore.connectedAccounts->isEligibleForRestore);
    ASSERT_EQ(restore.connectedAccounts->userList.size(), 1U);
    // The id comes from the backend's answer, because the first run couldn't hand it over.
    const int64_t old = restore.connectedAccounts->userList[0]->getUserId();
    EXPECT_NE(UserFullProfileDataManager::getInstance().getUserFullProfile(old), nullptr);
    restore.restoreUserFromServer(old, restore.connectedAccounts->connectedAccountIdList[0]);
    settle();
    const auto trophy = collectables.getUserCollectableById(UserDetailManager::localUserId(), 4002);
    ASSERT_TRUE(trophy);
    EXPECT_EQ(trophy->count, 3);

    // Somebody else signs in. They must not get the account of the first player.
    login.id = "fb8";
    // SocialLogin announces nothing itself, so the test sends the signal for the changed id.
    SignalManager::onFacebookLogin();
    restore.restoreUserFromServer(old, old);
    settle();
    EXPECT_FALSE(restore.restoreAnswer->isEligibleForRestore);
}

TEST_F(AccountStories, BackendDeletesTheAccountOnRequest) {
    launch();
    const int64_t player = UserDetailManager::localUserId();
    // This shows that the account exists under this device. Without it, the empty result at the
    // end could also mean that it was never saved.
    EXPECT_EQ(backend::Records(players).deviceOf(player), deviceId);
    UserDataDeletionManager::getInstance().sendDataDeletionRequestToServer();
    settle();
    EXPECT_TRUE(UserDataDeletionManager::getInstance().answer->success);
    EXPECT_EQ(backend::Records(players).deviceOf(player), "");
}

TEST_F(AccountStories, SimulatedPlayersHaveProfilesAndStatistics) {
    launch();
    UserFullProfileDataManager::getInstance().checkAndRefreshData(900001);
    UserPublicStatsManager::getInstance().refreshStatsForUserIfNeeded(900005);
    // Both requests are under way by now, and one settle() waits for both.
    settle();
    EXPECT_EQ(UserFullProfileDataManager::getInstance().getUserFullProfile(900001)->user->getName(), "Asha");
    EXPECT_GT(UserFullProfileDataManager::getInstance().getNumLikes(900001), 0);
    const auto stats = UserPublicStatsManager::getInstance().getUKVCollectionForUserId(900005);
    // The values arrive although the statistics are not public, so a caller has to check the flag
    // separately.
    EXPECT_FALSE(stats->areStatsPublic());
    EXPECT_GT(stats->getUKVDataForKey("num_round_completed")->fieldNumericValue, 0);
}

} // namespace
