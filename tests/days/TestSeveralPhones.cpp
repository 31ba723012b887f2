/*
 * Plays one person's game on several phones at chosen dates and checks what restoring their
 * account brings over. Small helpers change the balances, the city, the name or the battle pass
 * through the game's own managers, and others turn that state into a string that a test can
 * compare. A test hands its visits to Player::comes in the order of their dates. takePhone before
 * a visit changes the phone; without it, the next visit continues on the same one. What a visit
 * learns reaches the test as the string it returns. Checks of what the server sent come after
 * Visit::advance, which lets time pass.
 */
#include "Classes/platform/FacebookHelper.h"
#include "Classes/quests/BattlePassDataManager.h"
#include "Classes/social/ClientSocialDataManager.h"
#include "Classes/store/InAppItemsManagerV2.h"
#include "Classes/world_tour/SagaMapConfig.h"
#include "Classes/world_tour/SagaMapManager.h"
#include "Classes/world_tour/UserSagaMapLocationInfo.h"
#include "Classes/world_tour/UserSagaMapLocationManager.h"
#include "app_core/account/UserDetailManager.h"
#include "app_core/account/UserFullProfileDataManager.h"
#include "app_core/collectables/dep_collectables/UserCollectableManager.h"
#include "app_core/events/SignalManager.h"
#include "app_core/http/ServerReports.h"
#include "app_core/settings/GameUserPreferences.h"
#include "app_core/wallet/UserCurrencyManager.h"
#include "engine/device/Java.h"
#include "tests/days/Player.h"

#include <fmt/format.h>
#include <gtest/gtest.h>

namespace {

// A Tuesday, 10:00 GMT.
constexpr int64_t firstMorning = 1'798'538'400;
constexpr int64_t day = 24 * 60 * 60;
// A simulated player, who accepts friend requests within a minute.
constexpr int64_t asha = 900'001;

int64_t balance(ECurrency currency) {
    return UserCurrencyManager::getInstance().getUserBalance(currency);
}

// Sets both balances outright instead of adding to them, so a test knows the exact totals: after
// play(visit, 80'000'000, 5'000) the player has 5'000 XP, whatever they had before. Chips can fall
// while XP rises, which lets a test tell which of two states has won.
void play(Visit& visit, int64_t chips, int64_t experience) {
    UserCurrencyManager& wallet = UserCurrencyManager::getInstance();
    wallet.setUserBalance(ECurrency::COIN, chips, ECurrencySource::SPIN_WHEEL);
    wallet.setUserBalance(ECurrency::XP, experience, ECurrencySource::SPIN_WHEEL);
    visit.advance(1);
}

// The index of the player's city on the tour, or -1.
std::ptrdiff_t cityOnTour() {
    // Without a current place the result is -1. A place that isn't on the configured path would
    // give the length of the path, since find then returns its end.
    const auto place = UserSagaMapLocationManager::getInstance().getCurrentPathLocation();
    const auto& path = SagaMapManager::getInstance().getConfig()->mapPathLocationIDs;
    return place ? std::ranges::find(path, place->locationId) - path.begin() : -1;
}

// The pictures in the album of the World Tour.
dep_collectables::UserCollectableManager& pictures() {
    return dep_collectables::UserCollectableManager::getInstance();
}

// Cities count from 0, so travelTo(3) takes the fourth id of the path and cityOnTour() then
// returns 3. A path that is too short makes at() throw.
void travelTo(size_t city) {
    const auto& path = SagaMapManager::getInstance().getConfig()->mapPathLocationIDs;
    UserSagaMapLocationManager::getInstance().createUserSagaMapLocationInfo(path.at(city));
}

// Plays with a new account until city 3 of the World Tour. Returns the player's id.
std::string travelToThirdCity(Visit& visit) {
    // Signing in comes first, so that the progress below belongs to the account that another phone
    // can restore.
    visit.signIn();
    visit.clear();
    play(visit, 5'000'000, 900);
    travelTo(3);
    visit.advance(1);
    return std::to_string(UserDetailManager::localUserId());
}

std::string belongings() {
    return fmt::format("{} chips, {} XP, city {}", balance(ECurrency::COIN), balance(ECurrency::XP), cityOnTour());
}

// Each value is stored before its signal is sent, so that a listener that reads it back finds the
// new one.
void choose(const std::string& name, int picture) {
    UserDetailManager::inst()->setNameInPreferences(name);
    SignalManager::onNameChanged();
    GameUserPreferences::Inst().setIntegerForKey(GameUserPreferencesKeys::KEY_PROFILE_PIC_ID, picture);
    SignalManager::onProfilePicChanged();
}

// The player's name and picture. The picture of the social login, if it's shown, has no number.
std::string looks() {
    UserDetailManager& player = *UserDetailManager::inst();
    // A social id takes precedence over the number. "Mira, picture 12" therefore also proves that
    // no social picture has replaced the chosen one.
    const bool isSocial = !player.getFacebookIdForProfilePic().empty();
    return player.getName() + (isSocial ? ", social picture" : fmt::format(", picture {}", player.getProfilePicId()));
}

// Asks the server for the player's own profile and reads the count a second later from the same
// manager, because the fetch itself returns nothing here.
int64_t likes(Visit& visit) {
    UserFullProfileDataManager& profiles = UserFullProfileDataManager::getInstance();
    profiles.fetchUserFullProfileData(UserDetailManager::localUserId());
    visit.advance(1);
    return profiles.getNumLikes(UserDetailManager::localUserId());
}

void buy(Visit& visit, const std::string& product) {
    // Enters where the Java side reports the result of a payment, so the purchase takes the game's
    // own path from there on.
    engine::java::deliver("PurchaseNativeHelperInJava", "nativeOnPayResult2", int32_t{0}, product, "receipt", "",
                          "GPA.1", "");
    visit.advance(1);
}

// Buys a pack of chips that also brings XP.
void buyPack(Visit& visit) {
    // Takes the first item that fits and stops. If there is none, nothing is bought, and the check
    // that chips and XP have grown fails in the test. That check also covers the XP, which this
    // loop doesn't look at.
    for (const auto& item : InAppItemsManagerV2::getInstance().getAllItems())
        if (item->getType() == EInAppType::RAGULAR && item->getCurrency1() == ECurrency::COIN)
            return buy(visit, item->getProductId());
}

// The level tells whether the pass was bought: in the tests below it is 1 after buying
// v2_battle_pass_1, and 0 for a player who starts a season without it.
std::string battlePass() {
    return fmt::format("{} points, level {}", balance(ECurrency::BATTLE_PASS_POINTS),
                       BattlePassDataManager::getInstance().getUserBattlePassLevel());
}

} // namespace

// A player who signs in on another phone continues from their furthest progress, and keeps what they have there.
TEST(SeveralPhones, ContinueFromTheFurthestProgress) {
    Player player;
    const std::string id = player.comes(firstMorning, [](Visit& visit) {
        visit.signIn();
        visit.clear();
        play(visit, 5'000'000, 900);
        choose("Mira", 12);
        travelTo(3);
        // The picture and the friend request are the belongings that no balance shows. The visit
        // on the second phone looks for both.
        pictures().addUserCollectableToServer("qorin_island", ECurrencySource::SAGAMAP_LOCATION_REWARD);
        ClientSocialDataManager::getInstance().sendFriendRequest(asha);
        visit.advance(1);
        return std::to_string(UserDetailManager::localUserId());
    });
    player.takePhone("of somebody else");
    player.comes(firstMorning, [&id](Visit& visit) {
        // The stranger likes the player twice, and likes() must find exactly 2 on the second
        // phone. The id comes from the first visit, since this phone plays with another account.
        for (int i = 0; i < 2; ++i)
            ClientSocialDataManager::getInstance().likeUserGame({std::stoll(id)});
        visit.advance(1);
        return std::string();
    });

    player.takePhone("second");
    player.comes(firstMorning + day, [](Visit& visit) {
        visit.clear();
        // Only the gain from the pack is measured. The chips this phone had before are left out of
        // the expected sum, so a restoration that added them to the 5'000'000 of the account would
        // fail.
        const int64_t chips = balance(ECurrency::COIN);
        const int64_t experience = balance(ECurrency::XP);
        buyPack(visit);
        const int64_t boughtChips = balance(ECurrency::COIN) - chips;
        const int64_t boughtExperience = balance(ECurrency::XP) - experience;
        EXPECT_TRUE(boughtChips > 0 && boughtExperience > 0);
        // The player reaches a new level with the pack's XP. The lobby pays its reward after the restoration.
        constexpr int64_t levelUpReward = 7'000;
        // The pack was bought before signing in, so its chips and XP exist only on this phone
        // until now. They must be added to the account's 900 XP and 5'000'000 chips, not replaced
        // by them.
        visit.signIn();
        visit.restore();
        visit.advance(2);
        EXPECT_EQ(belongings(), fmt::format("{} chips, {} XP, city 3", 5'000'000 + boughtChips + levelUpReward,
                                            900 + boughtExperience));
        EXPECT_EQ(looks(), "Mira, picture 12");
        EXPECT_EQ(likes(visit), 2);
        EXPECT_TRUE(pictures().getUserCollectableById(UserDetailManager::localUserId(), "qorin_island"));
        ClientSocialDataManager::getInstance().fetchFriendsAndRequests(nullptr);
        visit.advance(1);
        EXPECT_TRUE(ClientSocialDataManager::getInstance().isFriendWithUserId(asha));
        // Gives the account new totals, far from the earlier ones, so that the third phone can't
        // pass with the state of the first.
        play(visit, 80'000'000, 5'000);
        return std::string();
    });

    player.takePhone("third");
    player.comes(firstMorning + 2 * day, [](Visit& visit) {
        visit.signIn();
        visit.restore();
        visit.advance(2);
        EXPECT_EQ(belongings(), "80000000 chips, 5000 XP, city 3");
        EXPECT_EQ(looks(), "Mira, picture 12");
        // Fewer chips but more XP than before. The last visit needs this contrast to see how each
        // of the two is restored.
        play(visit, 40'000, 6'000);
        return std::string();
    });

    player.takePhone("");
    player.comes(firstMorning + 3 * day, [](Visit& visit) {
        visit.restore();
        visit.advance(2);
        // The account was left with 40'000 chips and this phone with 5'000'000, so the chips must
        // not drop to the account's amount, while the XP rises from 900 to 6'000. A lower bound
        // leaves room for rewards paid during the visit.
        EXPECT_GE(balance(ECurrency::COIN), 5'000'000);
        EXPECT_EQ(balance(ECurrency::XP), 6'000);
        return std::string();
    });
}

// In the next season, the player starts like everybody else.
TEST(SeveralPhones, ContinueTheBattlePassOfThisSeason) {
    Player player;
    player.comes(firstMorning, [](Visit& visit) {
        visit.signIn();
        visit.clear();
        buy(visit, "v2_battle_pass_1");
        // A new player already has 10 points, as the line for the third phone shows, so 10 + 400
        // makes the 410 expected here.
        UserCurrencyManager::getInstance().changeUserBalance(ECurrency::BATTLE_PASS_POINTS, 400,
                                                             ECurrencySource::QUEST_COMPLETION_REWARD);
        visit.advance(1);
        EXPECT_EQ(battlePass(), "410 points, level 1");
        return std::string();
    });
    // One day later the season is the same and everything is restored. After 28 days another has
    // begun, and neither the 400 points nor the bought level may come along.
    const std::tuple<const char*, int64_t, const char*> phones[] = {
        {"second", firstMorning + day, "410 points, level 1"},
        {"third", firstMorning + 28 * day, "10 points, level 0"}};
    for (const auto& [phone, when, expected] : phones) {
        SCOPED_TRACE(phone);
        player.takePhone(phone);
        player.comes(when, [expected = expected](Visit& visit) {
            visit.clear();
            const BattlePassDataManager& pass = BattlePassDataManager::getInstance();
            // Counted before the restoration and compared after it: the restored points and level
            // must not make rewards claimable a second time.
            const size_t rewards = pass.getAllClaimableRewards().size();
            visit.signIn();
            visit.restore();
            visit.advance(2);
            EXPECT_EQ(battlePass(), expected);
            EXPECT_EQ(pass.getAllClaimableRewards().size(), rewards) << "the old phone has them";
            return std::string();
        });
    }
}

TEST(SeveralPhones, BringTheWelcomeOfANewPlayerOnce) {
    // Returns the chips from the sign-in and from the bonus of the player's first days.
    const auto collect = [](Visit& visit) {
        int64_t chips = 0;
        // Listens only while clear() runs and goes out of scope before the total it refers to.
        // Adding up the differences of two sources keeps other income, such as the restored
        // balance, out of the result.
        const ScopedConnection counting = SignalManager::currencyBalanceChangedSignal.connect(
            [&chips](ECurrency, int64_t before, int64_t now, int, int, ECurrencySource source, int64_t) {
                if (source == ECurrencySource::FACEBOOK_LOGIN_REWARD || source == ECurrencySource::ENTRY_BONUS_V2)
                    chips += now - before;
            });
        visit.clear();
        return chips;
    };
    Player player;
    player.comes(firstMorning, [&](Visit& visit) {
        visit.signIn();
        EXPECT_EQ(collect(visit), 450'000);
        choose("Mira", 12);
        return std::string();
    });
    player.takePhone("second");
    player.comes(firstMorning + day, [&](Visit& visit) {
        visit.signIn();
        visit.restore();
        // The restored player isn't new, so a first sign-in on this phone pays neither reward.
        EXPECT_EQ(collect(visit), 0);
        return std::string();
    });
    player.takePhone("");
    player.comes(firstMorning + day + 3600, [&](Visit& visit) {
        visit.restore();
        EXPECT_EQ(collect(visit), 500'000) << "the second day's bonus";
        EXPECT_EQ(looks(), "Mira, picture 12") << "the other phone has no more XP";
        return std::string();
    });
    player.takePhone("second");
    // This phone paid nothing the day before, and pays the second day's bonus now, although the
    // other phone has already paid its own.
    player.comes(firstMorning + 2 * day, [&](Visit& visit) {
        EXPECT_EQ(collect(visit), 500'000) << "the second day's bonus";
        return std::string();
    });
}

// The server still has the old city, and the game on this phone a later one.
TEST(SeveralPhones, KeepTheLaterCityIfTheResponseIsLost) {
    Player player;
    player.comes(firstMorning, &travelToThirdCity);

    player.takePhone("second");
    // The server handles the request, but its answer gets lost. The full path is compared, so
    // other requests go through. The hook stays on the player until it is set to null, which the
    // next visit needs.
    player.beforeStart = [](Visit& visit) {
        visit.server().setMishaps([](const std::string&, const std::string& path) {
            using EMishap = backend::LocalBackend::EMishap;
            return path == "/user/restoreUsersDataToNewDevice" ? EMishap::ANSWER_IS_LOST : EMishap::NONE;
        });
    };
    player.comes(firstMorning + day, [](Visit& visit) {
        visit.clear();
        // The player must be in city 5 before they sign in and restore, so that the account's city
        // 3 is the older one when the restoration is asked for.
        travelTo(5);
        visit.advance(1);
        visit.signIn();
        visit.restore();
        visit.advance(2);
        return std::string();
    });
    player.beforeStart = nullptr;
    // Nothing is restored by hand here. Whatever the game still does about the unanswered request
    // must leave city 5 alone.
    player.comes(firstMorning + 2 * day, [](Visit& visit) {
        visit.clear();
        EXPECT_EQ(cityOnTour(), 5);
        return std::string();
    });
}

// The server fails when the player restores their account. They then close the game, or go on playing.
TEST(SeveralPhones, AreRestoredLaterIfTheServerFails) {
    Player player;
    player.comes(firstMorning, &travelToThirdCity);
    int64_t now = firstMorning;
    // With 0 seconds the game ends right after the failed request; with 60 it has time to try
    // again, as only one answer is set to fail.
    for (const auto& [phone, secondsOpen] : {std::pair{"second", 0}, {"third", 60}}) {
        SCOPED_TRACE(phone);
        player.takePhone(phone);
        player.comes(now += day, [seconds = secondsOpen](Visit& visit) {
            visit.signIn();
            visit.server().answerNext("/user/restoreUsersDataToNewDevice", 500);
            visit.restore();
            visit.advance(seconds);
            return std::string();
        });
        // The same phone a day later, with neither signIn nor restore. City 3 has to come from
        // what the phone remembers of the failed attempt, or from a success in the 60 seconds
        // before.
        player.comes(now += day, [](Visit& visit) {
            visit.clear();
            EXPECT_EQ(cityOnTour(), 3);
            return std::string();
        });
    }
}

// The player logs out before the server has received the request, and logs in again on the next day.
TEST(SeveralPhones, AreRestoredAfterTheNextLogin) {
    Player player;
    player.comes(firstMorning, &travelToThirdCity);
    player.takePhone("second");
    player.beforeStart = [](Visit& visit) {
        visit.server().setMishaps([](const std::string&, const std::string& path) {
            using EMishap = backend::LocalBackend::EMishap;
            return path == "/user/restoreUsersDataToNewDevice" ? EMishap::NEVER_ARRIVES : EMishap::NONE;
        });
    };
    player.comes(firstMorning + day, [](Visit& visit) {
        visit.signIn();
        visit.restore();
        // Logs out at once, while the request is still open. It must be kept for the account and
        // not be lost with the session.
        FacebookHelper::Ins().logout();
        visit.advance(1);
        return std::string();
    });
    player.beforeStart = nullptr;
    player.comes(firstMorning + 2 * day, [](Visit& visit) {
        visit.clear();
        // Logged out, the phone shows a tour of its own, still at the start. After signIn it
        // reaches city 3 although restore isn't called again, so the request of the day before
        // must have been kept.
        EXPECT_EQ(cityOnTour(), 0);
        visit.signIn();
        visit.advance(5);
        EXPECT_EQ(cityOnTour(), 3);
        return std::string();
    });
}

// Earlier versions sometimes never sent a restoration, and the player has travelled on since. They start the new
// version with or without a connection.
TEST(SeveralPhones, KeepTheLaterCityIfARestorationIsOld) {
    // Static, so the lambdas can use it without a capture, and atomic, so the server's callback
    // may read it on another thread than the one that sets it.
    static std::atomic<bool> isOut{false};
    Player player;
    const std::string id = player.comes(firstMorning, &travelToThirdCity);
    player.beforeStart = [](Visit& visit) {
        using EMishap = backend::LocalBackend::EMishap;
        visit.server().setMishaps(
            [](const std::string&, const std::string&) { return isOut ? EMishap::NEVER_ARRIVES : EMishap::NONE; });
    };
    int64_t now = firstMorning;
    for (const auto& [phone, secondsOut] : {std::pair{"second", 0}, {"third", 90}}) {
        SCOPED_TRACE(phone);
        player.takePhone(phone);
        player.comes(now += day, [&id](Visit& visit) {
            // Builds by hand the state that earlier versions left behind: the decision is marked
            // as taken, the player is in city 5, and a restoration that was never sent lies among
            // the reports. This visit never calls restore itself.
            GameUserPreferences::Inst().setBoolForKey(GameUserPreferencesKeys::DID_TAKE_DECISION_ON_USER_DATA_RESTORE,
                                                      true);
            visit.signIn();
            visit.clear();
            travelTo(5);
            visit.advance(1);
            ServerReports::getInstance().mark(ServerReports::restoration, "request", id + "," + id);
            return std::string();
        });
        // Set between the two visits, so the first still has a connection for signing in, and the
        // second phone's next start has one from the beginning.
        isOut = secondsOut > 0;
        player.comes(now += day, [seconds = secondsOut](Visit& visit) {
            visit.clear();
            visit.advance(seconds);
            // The connection returns before the signal announces it; otherwise, reports sent in
            // reply to the signal would be lost again.
            isOut = false;
            SignalManager::OnInternetConnectionStateChanged(true);
            visit.advance(60);
            // Both must hold: the old report is gone, so it can't come back at a later start, and
            // it hasn't moved the player back to city 3.
            EXPECT_TRUE(ServerReports::getInstance().all(ServerReports::restoration).empty());
            EXPECT_EQ(cityOnTour(), 5);
            return std::string();
        });
    }
}
