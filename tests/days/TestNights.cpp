#include "Classes/buy_in/WayToTable.h"
#include "Classes/meta_game/MetaGameSystemConfig.h"
#include "Classes/meta_game/MetaGameSystemManager.h"
#include "Classes/rewards/SecretGiftData.h"
#include "Classes/shell/SceneManager.h"
#include "Classes/ui/Destinations.h"
#include "Classes/world_tour/UserSagaMapLocationInfo.h"
#include "Classes/world_tour/UserSagaMapLocationManager.h"
#include "app_core/account/UserDetailManager.h"
#include "app_core/collectables/UserCollectableManagerV2.h"
#include "app_core/events/FutureEventTypes.h"
#include "app_core/events/GameClock.h"
#include "app_core/http/RestAPIDataState.h"
#include "app_core/settings/EConnectionMode.h"
#include "app_core/settings/EGameVariation.h"
#include "app_core/settings/GameUserPreferences.h"
#include "app_core/ui_core/BaseSceneManager.h"
#include "app_core/ui_core/Popup.h"
#include "app_core/ui_core/SceneEnum.h"
#include "app_core/wallet/UserCurrencyManager.h"
#include "tests/days/Player.h"
#include "tests/quests/QuestTest.h"

#include <fmt/ranges.h>
#include <gtest/gtest.h>

namespace {

constexpr int64_t hour = 3600;
constexpr int64_t wholeDay = 24 * hour;
constexpr int64_t firstEvening = 20'850 * wholeDay + 20 * hour;
constexpr int nights = 3;
// The end of a week. The first evening is on the Monday that begins then.
constexpr int64_t sundayMidnight = 20'850 * wholeDay;
// The last day of each event and season, at 0:00 GMT.
constexpr int64_t lastOfAll = 20'831 * wholeDay;

// Collects or closes all popups that open automatically. Returns the player's chips.
std::string collect(Visit& visit) {
    visit.clear();
    return std::to_string(UserCurrencyManager::getInstance().getUserBalance(ECurrency::COIN));
}

void useAllKeys() {
    MetaGameSystemManager& event = MetaGameSystemManager::getInstance();
    event.addOrDeductUserKeys(event.config->collectableID, -event.getNumOfUserKeys(), event.config->getEndTime());
    event.markSeenInEvent(FutureEventTypes::miniGameBuyInSeen);
}

void completeWorldTourEvent() {
    GameUserPreferences::Inst().setIntegerForKey(GameUserPreferencesKeys::NUM_SAGAMAP_MAIN_POPUP_SEEN, 3);
    UserSagaMapLocationManager& player = UserSagaMapLocationManager::getInstance();
    player.updateUserSagaMapLocation(player.getCurrentEventLocation()->locationId, 1000,
                                     ESagaMapUserLocationState::COMPLETE_REWARD_NOT_COLLECTED);
}

} // namespace

// Phones keep an app running for days. A player who never closes it must get the same each evening as after a new
// start.
TEST(Nights, BringTheSameWithAndWithoutARestart) {
    std::string chipsOfStarts;
    {
        Player player;
        for (int night = 0; night <= nights; ++night)
            chipsOfStarts = player.comes(firstEvening + night * wholeDay, collect);
        player.forget();
    }
    Player player;
    const std::string chips = player.comes(firstEvening, [](Visit& visit) {
        collect(visit);
        for (int night = 1; night < nights; ++night) {
            visit.sleepUntil(firstEvening + night * wholeDay);
            collect(visit);
        }
        visit.sleepUntil(firstEvening + nights * wholeDay);
        return collect(visit);
    });
    EXPECT_EQ(chips, chipsOfStarts);
}

// The player completes "Play a hand of poker" and the weekly "Play hands of poker", and stays at the table until after
// midnight.
TEST(Nights, PayCompletedQuestsAndBeginNewOnesAtATable) {
    Player player;
    player.comes(sundayMidnight - hour, [](Visit& visit) {
        visit.clear();
        quests::setBalance(ECurrency::XP, 60);
        UserQuestUnlocker::getInstance().unlockUserQuestsIfRequired();
        quests::progress(2001, 39);
        visit.sleepUntil(sundayMidnight - 60);
        std::vector<int64_t> paid;
        const ScopedConnection listener = SignalManager::currencyBalanceChangedSignal.connect(
            [&](ECurrency currency, int64_t before, int64_t now, int, int, ECurrencySource source, int64_t) {
                if (currency == ECurrency::COIN && source == ECurrencySource::QUEST_COMPLETION_REWARD)
                    paid.push_back(now - before);
            });
        visit.playHands(EGameId::POKER, EConnectionMode::OFFLINE, 50, 30'000);
        EXPECT_GT(Visit::now(), sundayMidnight + 5 * 60);
        EXPECT_EQ(fmt::format("{}", paid), "[25000, 50000]");
        for (const EQuestDurationType duration : {EQuestDurationType::DAILY, EQuestDurationType::WEEKLY}) {
            const auto running = quests::player().getUserQuestsOfDurationType(duration);
            EXPECT_TRUE(std::ranges::any_of(running, [](const auto& quest) {
                return quest->numTasksCompleted > 0 && quest->questID != 2001;
            })) << quests::state(duration);
        }

        // The popup about the player's new league comes first.
        visit.tap("~Collect");
        visit.advance(1);
        const auto toasts = PlayerAtScreen::textsOn(BaseSceneManager::getInst()->getToastLayer());
        EXPECT_EQ(std::ranges::count(toasts, "Your finished quests: 75,000 Chips, 1 Gem Added"), 1)
            << fmt::format("{}", toasts);
        visit.clear();
        EXPECT_EQ(paid.size(), 2);
        return std::string();
    });
}

// Pots bring points for its keys as soon as it has begun, not only after a visit to the lobby.
TEST(Nights, BringTheNextMiniGameAtATable) {
    Player player;
    player.comes(sundayMidnight - hour, [](Visit& visit) {
        visit.clear();
        const MetaGameSystemManager& event = MetaGameSystemManager::getInstance();
        EXPECT_TRUE(event.isAActiveMiniGameConfig(EGameId::matchCardsMiniGame));
        visit.sleepUntil(sundayMidnight - 20);
        SceneManager& scenes = *SceneManager::getInst();
        scenes.setContextVariables(EGameId::POKER, EGameVariation::NONE, EConnectionMode::OFFLINE);
        WayToTable::sitDown(10'000, 0);
        // Sleep for a moment in each step, so that the server's thread can keep up.
        for (int i = 0; i < 600; ++i) {
            visit.advance(0.1);
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
        }
        EXPECT_EQ(scenes.getCurrentScene(), SceneEnum::IN_GAME);
        EXPECT_TRUE(event.isAActiveMiniGameConfig(EGameId::bestFiveCardsMiniGame));
        EXPECT_EQ(event.getNumOfUserKeys(), 3);
        return std::string();
    });
}

// On the last evening of all events and seasons, the player leaves a popup open, sometimes with another one above it.
TEST(Nights, ReplacePopupsAboutWhatHasEnded) {
    struct Row {
        EDestination place;
        void (*prepare)();
        // A button to tap there, or null.
        const char* button;
        std::vector<std::string> morning;
    };
    const Row rows[] = {
        {EDestination::MINI_GAME, &useAllKeys, "buy_key_button", {"Best Five Cards", "3", "Play for 1 key"}},
        {EDestination::SITNGO_EVENT,
         [] { GameClock::setMomentToNow(GameUserPreferencesKeys::LAST_SEEN_TIME_SITNGO_STREAK_EVENT_HOWTO); },
         "streak_info_button",
         {"Grand Regatta"}},
        {EDestination::WORLD_TOUR, &completeWorldTourEvent, nullptr, {"Qorin Island"}},
        {EDestination::LEAGUES, [] {}, "right_button", {"The Season Is Over"}},
        {EDestination::DAILY_BONUS, [] {}, nullptr, {"You are rewarded 20,000 chips + 1% extra as league bonus."}},
        {EDestination::NONE, &SecretGiftData::onGiftGiven, "secret_gift_node/button", {"Pick a card!"}},
    };
    for (const Row& row : rows) {
        Player player;
        // The event of the World Tour has already ended on the last day, but its reward can still be collected.
        player.comes(lastOfAll - 4 * hour, [&](Visit& visit) {
            quests::setBalance(ECurrency::XP, 60);
            visit.advance(12);
            visit.sleepUntil(lastOfAll + 20 * hour);
            visit.clear();
            row.prepare();
            Destinations::open(row.place);
            visit.advance(3);
            if (row.button)
                visit.tap(row.button);
            visit.advance(2);
            visit.sleepUntil(lastOfAll + 33 * hour);
            visit.advance(14);
            const auto texts = PlayerAtScreen::textsOn(visit.topPopup());
            EXPECT_EQ(visit.popups(), 1);
            for (const std::string& text : row.morning)
                EXPECT_GT(std::ranges::count(texts, text), 0) << text << " is missing in " << fmt::format("{}", texts);
            return std::string();
        });
    }
}

// A hotel's network responds in the server's place until the player has signed in there, in another app.
TEST(PublicWiFi, ListsAreLoadedAfterSigningInToTheNetwork) {
    using EMishap = backend::LocalBackend::EMishap;
    static std::atomic<bool> isSignedIn{false};
    const auto areListsThere = [] {
        return UserCollectableManagerV2::getInstance()
            .getDSForUserCollectables(UserDetailManager::localUserId())
            .hasCome();
    };
    Player player;
    player.beforeStart = [](Visit& visit) {
        visit.server().setMishaps([](const std::string&, const std::string& path) {
            return !isSignedIn && path.ends_with("/getByType") ? EMishap::SIGN_IN_PAGE : EMishap::NONE;
        });
    };
    player.comes(firstEvening, [&](Visit& visit) {
        visit.advance(180);
        EXPECT_FALSE(areListsThere());
        isSignedIn = true;
        visit.sleepUntil(Visit::now() + 20);
        visit.advance(11);
        EXPECT_TRUE(areListsThere());
        return std::string();
    });
}
