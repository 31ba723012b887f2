/*
 * Checks that reports the server never received survive the end of the app and are sent at the
 * next start. The first visit creates an account, and the second restores it on another phone and
 * then changes something of each kind while the connection is down. ServerReports holds the open
 * reports by kind, and the test reads it twice: each kind must have one before the app ends, and
 * none must be left after the third visit.
 */
#include "app_core/account/EPlayAgeSignalActionTaken.h"
#include "app_core/account/EPlayAgeSignalErrorCode.h"
#include "app_core/account/PlayAgeSignalManager.h"
#include "app_core/account/UserDetailManager.h"
#include "app_core/account/UserSelectionDataManager.h"
#include "app_core/collectables/UserCollectableManagerV2.h"
#include "app_core/collectables/dep_collectables/UserCollectableManager.h"
#include "app_core/http/ServerReports.h"
#include "app_core/settings/Editions.h"
#include "app_core/settings/ServerUserPreferencesManager.h"
#include "app_core/wallet/UserCurrencyManager.h"
#include "engine/device/Java.h"
#include "tests/days/Player.h"

#include <gtest/gtest.h>

namespace {

using EMishap = backend::LocalBackend::EMishap;

// A Tuesday, 10:00 GMT.
constexpr int64_t morning = 1'798'538'400;

constexpr const char* kinds[] = {ServerReports::ageSignal,   ServerReports::balance,    ServerReports::collectable,
                                 ServerReports::picture,     ServerReports::preference, ServerReports::purchase,
                                 ServerReports::restoration, ServerReports::selection};

// Changes something of each kind, except on the World Tour, which this edition doesn't have.
void changeEverything() {
    // These seven calls leave seven of the eight kinds. The eighth, the restoration, comes from
    // restore() in the test, so a new kind needs both an entry in the list above and a call here.
    UserCurrencyManager::getInstance().changeUserBalance(ECurrency::GEMS, 1, ECurrencySource::SPIN_WHEEL);
    UserSelectionDataManager::getInstance().addOrUpdateUserSelectionToServer(EUserSelectionType::SELECTION_TYPE_BANNER,
                                                                             2005);
    UserCollectableManagerV2::getInstance().addUserCollectableToServer(2005, 1, ECurrencySource::UNKOWN, false);
    dep_collectables::UserCollectableManager::getInstance().addUserCollectableToServer("hat", ECurrencySource::UNKOWN);
    ServerUserPreferencesManager::getInstance().syncPreferenceToServer("stats", 1, "");
    PlayAgeSignalManager::getInstance().submitPlayAgeSignalStatusToServerIfNeeded(
        EPlayAgeSignalErrorCode::NETWORK_ERROR, EPlayAgeSignalActionTaken::ALLOWED);
    engine::java::deliver("PurchaseNativeHelperInJava", "nativeOnPayResult2", int32_t{0}, "vip_membership", "receipt",
                          "", "GPA.1", "");
}

} // namespace

// The app ends before the server has received anything. The next time, the player is in the lobby only for a moment.
TEST(UnsentReports, AreSentAtTheNextStart) {
    static std::atomic<bool> isOut{false};
    Player player(Editions::blackjack);
    player.comes(morning, [](Visit& visit) {
        visit.signIn();
        visit.clear();
        return "";
    });
    player.takePhone("second");
    player.beforeStart = [](Visit& visit) {
        visit.server().setMishaps([](const std::string&, const std::string& path) {
            // The restoration is lost from the start, but other requests still arrive until isOut
            // is set. Otherwise, signing in would fail too.
            return isOut || path == "/user/restoreUsersDataToNewDevice" ? EMishap::NEVER_ARRIVES : EMishap::NONE;
        });
    };
    player.comes(morning + 3600, [](Visit& visit) {
        visit.signIn();
        visit.restore();
        // Must come before the changes, so that none of them reaches the server.
        isOut = true;
        changeEverything();
        visit.advance(1);
        // Without this check, the test would also pass if nothing had been recorded at all.
        for (const char* kind : kinds)
            EXPECT_FALSE(ServerReports::getInstance().all(kind).empty()) << kind;
        return "";
    });
    player.beforeStart = nullptr;
    // No hook, no signIn and no clear: ten seconds after the start have to be enough for all eight
    // kinds.
    player.comes(morning + 7200, [](Visit& visit) {
        visit.advance(10);
        for (const char* kind : kinds)
            EXPECT_TRUE(ServerReports::getInstance().all(kind).empty()) << kind;
        return "";
    });
}
