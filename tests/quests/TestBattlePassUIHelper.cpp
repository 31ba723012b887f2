/*
 * Opens the battle pass screens on a test screen and checks what a player sees there and what a
 * tap pays or buys. PassRig starts the battle pass, delivers the owned collectables and publishes
 * a season. Tests of the tiles then earn points, open the quest popup and read it through marks(),
 * with advance() in between to give it time. Points, rewards and the pass live in managers that
 * the screens read, so a test changes them there and looks at the result. The test with a killed
 * app uses a LobbyRig instead and hands one directory to two runs.
 */
#include "Classes/quests/BattlePassUIHelper.h"
#include "Classes/quests/QuestMainPopup.h"
#include "Classes/quests/StaticTreasureBoxData.h"
#include "app_core/ui_core/ZvUI.h"
#include "app_core/wallet/EBattlePassLevelBenefits.h"
#include "cmake/Places.h"
#include "engine/device/Java.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/ImageView.h"
#include "engine/widgets/LoadingBar.h"
#include "engine/widgets/ScrollView.h"
#include "engine/widgets/Text.h"
#include "tests/ScreenRig.h"
#include "tests/lobby/LobbyRig.h"
#include "tests/quests/BattlePassTest.h"

using battle_pass::balance;
using battle_pass::buy;
using battle_pass::earn;
using battle_pass::manager;
using battle_pass::publish;

namespace {

// The Java class whose purchase call a test answers itself, so no real store is needed.
constexpr const char* store = "PurchaseNativeHelperInJava";

// A player who can get a battle pass, with a screen.
class PassRig : public ScreenRig {
public:
    explicit PassRig(const TestSeason& season = {}, Options options = {}) : ScreenRig(std::move(options)) {
        engine::files::addSearchPath(inBuild("/assets"));
        battle_pass::start();
        battle_pass::learnOwned();
        publish(season);
    }

    // Not part of the constructor, so that a test can earn points before the tiles are first
    // shown.
    void open() {
        popup = QuestMainPopup::show(QuestMainPopup::EQuestMainPopupTab::BATTLE_PASS);
        advance(2);
    }
    // The tiles are taken in the order found, so tier is an index from 0. at() throws if the popup
    // has fewer tiles.
    engine::Node* part(int tier, int level) const {
        const auto tiles = ZvUI::findAllNodesWithName(popup, "sample_tile");
        return ZvUI::findNodeWithName(tiles.at(static_cast<size_t>(tier)), level == 0 ? "lower_part" : "upper_part");
    }
    // Returns which buttons and symbols one half of a tile shows, such as "collect" or "lock", and "grey" if the player
    // hasn't reached the tile yet.
    std::string marks(int tier, int level) const {
        // The words keep a fixed order, with grey last, so a test can compare the whole string,
        // such as "lock grey".
        std::vector<std::string> found;
        for (const auto& [name, word] : {std::pair{"collect_button", "collect"},
                                         {"check", "done"},
                                         {"lock", "lock"},
                                         {"purchase_button_on_tile", "unlock"}})
            if (ZvUI::findNodeWithName(part(tier, level), name)->visible())
                found.emplace_back(word);
        const auto* background = ZvUI::find<engine::ImageView>(part(tier, level), "tile_bg");
        if (background->program())
            found.emplace_back("grey");
        return Utils::join(found, " ");
    }
    void tapOn(int tier, int level, const char* name) const {
        engine::testing::tap(ZvUI::findNodeWithName(part(tier, level), name));
    }

    // Empty until open() was called, so part(), marks() and tapOn() need that first. The reference
    // keeps the popup alive even after it's closed.
    engine::RefPtr<QuestMainPopup> popup;
};

std::shared_ptr<GenericPrize> prize(GenericPrize::EType type, int32_t id, int64_t amount) {
    return std::make_shared<GenericPrize>(type, id, amount);
}

} // namespace

TEST(BattlePassUIHelper, TilesShowWhatIsLockedOrCanBeCollected) {
    PassRig rig({}, {.draws = true});
    earn(100);
    rig.open();
    const auto all = [&rig] {
        std::vector<std::string> found;
        for (int tier = 0; tier < 3; ++tier)
            for (int level = 0; level < 2; ++level)
                found.push_back(rig.marks(tier, level));
        return found;
    };
    using Marks = std::vector<std::string>;
    // Listed by tier, lower half first. 100 points reach tiers 0 and 1 but not tier 2 at 300,
    // which is grey. Without the pass the upper halves are locked, and unlock is offered only on
    // the tiers that are reached.
    EXPECT_EQ(all(), (Marks{"done", "lock unlock", "collect", "lock unlock", "grey", "lock grey"}));
    EXPECT_EQ(rig.text("season_name"), "Now");
    EXPECT_EQ(rig.text("user_tiers"), "1");
    EXPECT_EQ(rig.text("total_tiers"), "3");
    EXPECT_EQ(rig.text("timer"), "26d:23h");
    // The progress bar leads from the first tile to the last.
    const auto* bar = ZvUI::find<engine::LoadingBar>(rig.node("panel_battlepass_scroll_view"), "progress_bar");
    const auto tiles = ZvUI::findAllNodesWithName(rig.popup, "sample_tile");
    EXPECT_NEAR(bar->size().width, tiles.back()->position().x - tiles.front()->position().x, 5);

    // The second tap comes quickly, and on a button that should already be hidden.
    engine::Node* button = ZvUI::findNodeWithName(rig.part(1, 0), "collect_button");
    const int64_t before = balance(ECurrency::COIN);
    engine::testing::tap(button);
    // Brings the button back as if it had not been hidden in time, so the payment itself has to
    // refuse the second tap.
    button->setVisible(true);
    engine::testing::tap(button);
    EXPECT_EQ(balance(ECurrency::COIN) - before, TestSeason::chips(1, 0));

    // The pass unlocks the upper row. A toast lists the immediate prizes, once.
    buy();
    rig.advance(0.1);
    // 1/0 was collected above. Tier 2 loses its lock with the pass but stays grey, as its points
    // are still missing.
    EXPECT_EQ(all(), (Marks{"done", "collect", "done", "collect", "grey", "grey"}));
    EXPECT_EQ(rig.toasts(), (Marks{"50 Gems, 5 Gems Added"}));
    EXPECT_TRUE(
        FutureEventsManager::getInstance().getFutureEventsByType(FutureEventTypes::battlePassLevelPaid).empty());
    EXPECT_TRUE(rig.shows("battle_pass_activated_panel"));
    EXPECT_FALSE(rig.shows("battle_pass_activation_button"));
}

TEST(BattlePassUIHelper, ProgressBarUnlocksEveryTierThatItPasses) {
    PassRig rig({.points = {10, 20, 30, 40}}, {.draws = true});
    rig.open();
    EXPECT_EQ(rig.marks(0, 0), "grey");
    EXPECT_FALSE(rig.shows("user_tiers") && !rig.text("user_tiers").empty());
    earn(40);
    // The bar has only just started to move, and a tile is unlocked when the bar gets there, not
    // when the points arrive.
    rig.advance(0.05);
    EXPECT_EQ(rig.marks(3, 0), "grey");
    // One big step takes the bar past all four tiers at once. Unlocking just the tier where it
    // ends would leave the others grey.
    engine::testing::step(3);
    engine::testing::step();
    for (int tier = 0; tier < 4; ++tier)
        EXPECT_EQ(rig.marks(tier, 0), "collect") << tier;
}

TEST(BattlePassUIHelper, ShowsTheProgressToTheNextTier) {
    PassRig rig({.points = {10, 30, 130, 130}});
    rig.open();
    struct Case {
        int64_t points;
        // Empty as long as no tier is reached.
        const char* from;
        const char* to;
        const char* progress;
        float percent;
    };
    // Progress counts from the current tier: 29 points lie 19 above 10, on a way of 20 up to 30,
    // which makes 95 percent. With no progress the bar still shows 5 percent. The last two
    // thresholds are equal, so from 130 on the text is 0/0 and the bar is full.
    const Case cases[] = {{0, "", "0", "0/10", 5},     {5, "", "0", "5/10", 50},   {10, "0", "1", "0/20", 5},
                          {29, "0", "1", "19/20", 95}, {30, "1", "2", "0/100", 5}, {130, "2", "3", "0/0", 100},
                          {999, "2", "3", "0/0", 100}};
    engine::Node* block = rig.node("tier_progress");
    const auto text = [block](const char* name) { return ZvUI::find<engine::Text>(block, name)->string(); };
    for (const Case& one : cases) {
        SCOPED_TRACE(one.points);
        UserCurrencyManager::getInstance().setUserBalance(ECurrency::BATTLE_PASS_POINTS, one.points,
                                                          ECurrencySource::QA_INTERFACE);
        BattlePassUIHelper::getInstance().updateUserTierProgress(block);
        EXPECT_EQ(text("current_index"), one.from);
        EXPECT_EQ(text("next_index"), one.to);
        EXPECT_EQ(text("progress"), one.progress);
        EXPECT_FLOAT_EQ(ZvUI::find<engine::LoadingBar>(block, "progress_bar")->percent(), one.percent);
    }
}

TEST(BattlePassUIHelper, TheListStaysInPlaceWhenDataArrives) {
    PassRig rig({.points = {0, 10, 20, 30, 40, 50, 60, 70, 80, 90, 100, 110}});
    earn(110);
    rig.open();
    auto* strip = ZvUI::find<engine::ScrollView>(rig.node("panel_battlepass_scroll_view"), "scroll_view");
    const engine::Size inner = strip->innerSize();
    // 200 away from where the popup placed the list, so a jump back to that place would be
    // noticed.
    const engine::Vec2 place = strip->innerPosition() + engine::Vec2{200, 0};
    strip->setInnerPosition(place);
    UserCollectableManagerV2::getInstance().OnUserCollectablesFromServer({}, false, battle_pass::me);
    rig.advance(0.2);
    EXPECT_EQ(strip->innerPosition(), place) << "an error from the server must not move the list";

    const engine::Node* button = ZvUI::findNodeWithName(rig.part(10, 0), "collect_button");
    // Taken before the data arrives. The finger goes down and up at this same point, with the
    // update in between. If the list moved or replaced the touched button, the tap would be lost
    // and no chips paid.
    const engine::Vec2 middle = button->toWorld({button->size().width / 2, button->size().height / 2});
    const int64_t before = balance(ECurrency::COIN);
    engine::testing::press(0, middle);
    battle_pass::learnOwned();
    rig.advance(0.2);
    engine::testing::lift(0, middle);
    EXPECT_EQ(balance(ECurrency::COIN) - before, TestSeason::chips(10, 0));
    rig.advance(0.2);
    EXPECT_EQ(strip->innerSize(), inner);
    EXPECT_EQ(rig.marks(10, 0), "done");
}

TEST(BattlePassUIHelper, CollectsBoxesAndCollectablesOnce) {
    PassRig rig({.prizes = R"([{"type":3,"prizeID":0,"amount":1}])"});
    StaticTreasureBoxData::getInstance().initializeAllData();
    earn(100);
    rig.open();
    int opened = 0;
    const ScopedConnection boxes =
        SignalManager::onTreasureBoxOpen.connect([&opened](int, int, const auto&) { ++opened; });
    rig.tapOn(1, 0, "collect_button");
    // The second tap comes before any time passes, so the first one has to block it at once.
    rig.tapOn(1, 0, "collect_button");
    rig.advance(0.5);
    EXPECT_EQ(opened, 1);
    EXPECT_EQ(battle_pass::events(), 0U);
    EXPECT_EQ(rig.marks(1, 0), "done");
}

TEST(BattlePassUIHelper, PopupOfAWonCollectableCanBeClosed) {
    PassRig rig({.prizes = R"([{"type":2,"prizeID":2101,"amount":1}])"});
    earn(100);
    rig.open();
    rig.tapOn(1, 0, "collect_button");
    rig.advance(1);
    EXPECT_EQ(rig.text("collectable_name"), "Item 2101");
    rig.tap("close_button");
    rig.advance(1);
    EXPECT_EQ(rig.popups(), 1);
    EXPECT_EQ(UserCollectableManagerV2::getInstance().getUserCollectableById(battle_pass::me, 2101)->count, 1);
    EXPECT_EQ(rig.marks(1, 0), "done");
}

TEST(BattlePassUIHelper, PaysARewardOnceEvenIfTheAppIsKilled) {
    // Chips, collectables and boxes are different types of prizes, so a kill is tried with each of
    // them.
    const std::pair<const char*, const char*> rewards[] = {
        {"chips", R"([{"type":0,"prizeID":0,"amount":500}])"},
        {"a collectable", R"([{"type":2,"prizeID":2101,"amount":1}])"},
        {"a box", R"([{"type":3,"prizeID":0,"amount":1}])"},
    };
    // Works like a fresh start of the app: boxes, owned items and the season have to be known
    // before the popup is shown.
    const auto open = [](const LobbyRig& game, const char* prizes) {
        battle_pass::start();
        StaticTreasureBoxData::getInstance().initializeAllData();
        battle_pass::learnOwned();
        publish({.prizes = prizes});
        GameRig::open(SceneEnum::LOGIN);
        QuestMainPopup::show(QuestMainPopup::EQuestMainPopupTab::BATTLE_PASS);
        game.advance(2);
    };
    for (const auto& [name, prizes] : rewards) {
        SCOPED_TRACE(name);
        engine::testing::startTest();
        // Both runs get this directory, so the second one finds what the first one stored before
        // it was killed.
        const std::string directory = engine::files::writablePath();
        // The app is killed while the reward is being paid.
        inEarlierRun([&, given = prizes] {
            LobbyRig game({600, 270}, directory);
            battle_pass::start();
            earn(100);
            open(game, given);
            // The first credit of either kind ends the run. Both are connected after open(), so
            // that nothing that happens while loading can do so.
            const ScopedConnection chips = SignalManager::currencyBalanceChangedSignal.connect(
                [](ECurrency, int64_t, int64_t, int, int, ECurrencySource, int64_t) { _exit(0); });
            const ScopedConnection items =
                SignalManager::onUserCollectableAddedV2.connect([](int64_t, int64_t, int, int64_t) { _exit(0); });
            game.tap("collect_button");
            ADD_FAILURE() << "nothing was credited";
        });
        inEarlierRun([&, given = prizes] {
            LobbyRig game({600, 270}, directory);
            const int64_t before = LobbyRig::chips();
            // Holds the total gain after each visit. 500 chips paid once give {500}, as the second
            // visit inserts the same number. A second payment would give {500, 1000}.
            std::set<int64_t> balances;
            for (int visits = 0; visits < 2; ++visits) {
                open(game, given);
                // The button is missing on the second visit, and also on the first if the reward
                // was kept despite the kill.
                if (game.shows("collect_button"))
                    game.tap("collect_button");
                game.advance(1);
                balances.insert(LobbyRig::chips() - before);
            }
            const auto owned = UserCollectableManagerV2::getInstance().getUserCollectableById(battle_pass::me, 2101);
            EXPECT_EQ(balances.size(), 1U) << "the second visit must not pay again";
            // A collectable has to be owned exactly once. With chips or a box there's no such
            // item, so owned is null and the chips must have grown.
            EXPECT_TRUE(owned ? owned->count == 1 : *balances.begin() > 0);
            EXPECT_EQ(manager().getAllClaimableRewards().size(), 0U);
        });
    }
}

TEST(BattlePassUIHelper, SellsThePassOnlyIfAllConditionsAreMet) {
    PassRig rig({}, {.draws = true});
    std::vector<std::string> asked;
    engine::java::answer(store, "purchase", [&asked](const engine::java::Arguments& given) -> engine::java::Value {
        asked.push_back(std::get<std::string>(given.at(0)));
        return true;
    });
    InAppItemsManagerV2::getInstance().getItemWithId(battle_pass::product)->setValidatedByServer(true);
    const auto opens = [&rig] {
        BattlePassUIHelper::getInstance().showBattlePassPurchasePopup();
        rig.advance(0.5);
        return rig.popups() > 0;
    };

    // One condition at a time isn't met, and a toast names it.
    AppConfig::Ins().battlepass_feature_enabled = false;
    EXPECT_FALSE(opens());
    AppConfig::Ins().battlepass_feature_enabled = true;
    GameUserPreferences::Inst().setStringForKey(GameUserPreferencesKeys::BANNED_LOCALES_FOR_PURCHASE, "XX");
    GameUserPreferences::Inst().setStringForKey(GameUserPreferencesKeys::PLAY_STORE_BILLING_LOCALE, "XX");
    EXPECT_FALSE(opens());
    GameUserPreferences::Inst().setStringForKey(GameUserPreferencesKeys::BANNED_LOCALES_FOR_PURCHASE, "");
    // The player's collectables are unknown from here until learnOwned(), and without them the
    // pass isn't offered.
    UserCollectableManagerV2::getInstance().makeDSForUserCollectables(battle_pass::me);
    EXPECT_FALSE(opens());
    battle_pass::learnOwned();
    publish({.levels = "[]"});
    EXPECT_FALSE(opens());
    publish({});
    constexpr int64_t end = TestSeason::firstStart + TestSeason::length;
    // 299 seconds are left, just inside the last five minutes, in which nothing is sold.
    PlayerAtScreen::setServerTime(end - 299);
    EXPECT_FALSE(opens());
    // Five refusals, but four toasts: with the feature switched off the app says nothing.
    EXPECT_EQ(rig.toasts(), (std::vector<std::string>{
                                "Purchases are not available in your country.", "Couldn't connect to the server!",
                                "Couldn't connect to the server!", "The next season starts soon."}));

    // In the last five minutes of a season, a popup that was opened earlier doesn't sell anything either.
    PlayerAtScreen::setServerTime(end - 600);
    // The known catalogue is enough, also while it's being refreshed.
    UserCollectableManagerV2::getInstance().invalidateAllCollectables();
    UserCollectableManagerV2::getInstance().refreshCollectablesIfNeeded();
    ASSERT_TRUE(opens());
    EXPECT_TRUE(rig.shows("season_end_timer"));
    rig.savePicture("golden_pass_last_hour");
    // The clock moves on while the offer is open, so the time has to be checked again at the tap.
    PlayerAtScreen::setServerTime(end - 299);
    rig.tap("center_button");
    rig.advance(0.5);
    EXPECT_EQ(asked.size(), 0U);
    EXPECT_EQ(rig.toasts().size(), 5U);
    PlayerAtScreen::setServerTime(TestSeason::firstStart + 86400);

    // The player opens the offer from a locked tile, with two quick taps.
    rig.open();
    rig.tapOn(0, 1, "purchase_button_on_tile");
    rig.advance(0.5);
    // Looked up once, so both taps go to the same button even if the first one already opens the
    // offer.
    engine::Node* button = rig.node("purchase_button");
    engine::testing::tap(button);
    engine::testing::tap(button);
    rig.advance(1);
    // The quest popup and one offer. A second offer would make three.
    EXPECT_EQ(rig.popups(), 2);
    EXPECT_EQ(rig.text("store_bonus_percent_label"), "10%");
    EXPECT_EQ(rig.text("daily_bonus_percent_label"), "40%");
    EXPECT_EQ(rig.text("reward_chips_amount_label"), "50");
    rig.tap("center_button");
    rig.advance(1);
    EXPECT_EQ(asked, (std::vector<std::string>{battle_pass::product}));

    // The payment is confirmed while the offer is open again.
    ASSERT_TRUE(opens());
    buy();
    rig.advance(0.5);
    // The offer closes by itself once the pass is owned, and the quest popup stays.
    EXPECT_EQ(rig.popups(), 1);
    ASSERT_TRUE(opens());
    EXPECT_EQ(rig.text("center_button"), "OWNED");
    rig.tap("center_button");
    EXPECT_EQ(asked.size(), 1U);
}

TEST(BattlePassUIHelper, ListsTheAddedRewardsInAToast) {
    using enum GenericPrize::EType;
    PassRig rig;
    // Amounts get separators, and a single gem is named in the singular. Boxes are left out, as is
    // collectable 3999, and if nothing remains there's no toast at all.
    const std::pair<GenericPrize::Prizes, std::vector<std::string>> cases[] = {
        {{prize(CURRENCY, 0, 25000)}, {"25,000 Chips Added"}},
        {{prize(CURRENCY, 2, 1), prize(TREASURE_BOX, 1, 1), prize(COLLECTABLE_V2, 2101, 1)}, {"1 Gem, 1 Banner Added"}},
        {{prize(TREASURE_BOX, 1, 1), prize(COLLECTABLE_V2, 3999, 1)}, {}},
        {{}, {}},
    };
    // The rig keeps the toasts of earlier cases, so each case compares those after this position.
    size_t before = 0;
    for (const auto& [prizes, toasts] : cases) {
        BattlePassUIHelper::getInstance().showRewardsAddedToast(prizes);
        EXPECT_EQ(std::vector(rig.toasts().begin() + static_cast<ptrdiff_t>(before), rig.toasts().end()), toasts);
        before = rig.toasts().size();
    }
}

TEST(BattlePassUIHelper, MarksTheTabIfThereIsNewsOrAReward) {
    struct Case {
        bool isWaiting;
        bool isActive;
        bool isOver;
        bool isNew;
        bool showsClaim;
        bool showsNew;
    };
    // In the last two cases a reward and news are both there, but the season is over or inactive,
    // which hides both marks.
    const Case cases[] = {{true, true, false, false, true, false},
                          {false, true, false, true, false, true},
                          {true, true, true, true, false, false},
                          {true, false, false, true, false, false}};
    PassRig rig;
    const auto tab = rig.add(ZvUI::createNodeFromTessel("csd_resources/feature_battle_pass/csd/battle_pass_tab.csb"));
    for (const Case& one : cases) {
        SCOPED_TRACE(&one - cases);
        // Two lengths after the start is well past the end. Otherwise the clock stands at the
        // first second, which already belongs to the season.
        PlayerAtScreen::setServerTime(TestSeason::firstStart + (one.isOver ? 2 : 0) * TestSeason::length);
        publish({.isActive = one.isActive});
        // Rewards and news are set after publish(), because publishing a season can change both.
        // Then each case holds exactly what its row says.
        manager().clearAllPendingRewardsFromFutureEvent();
        if (one.isWaiting)
            manager().addClaimableRewardsToFutureEvent({prize(GenericPrize::EType::CURRENCY, 0, 1)}, 1, 0);
        GameUserPreferences::Inst().setBoolForKey(
            GameUserPreferencesKeys::SHOULD_SHOW_NEW_SEASON_NOTIF_ON_BATTLE_PASS_TAB, one.isNew);
        BattlePassUIHelper::getInstance().updateClaimNotifAndNewSeasonNotifOnBattlePassTab(tab);
        EXPECT_EQ(rig.shows("claim_icon"), one.showsClaim);
        EXPECT_EQ(rig.shows("new_season_notif"), one.showsNew);
    }
}

TEST(BattlePassUIHelper, ShowsTheBonusThatThePassAdds) {
    PassRig rig;
    const auto holder = rig.add(ZvUI::createNodeFromTessel("csd_resources/frames/battle_pass_bonus_holder.csb"));
    const auto refresh = [&] {
        BattlePassUIHelper::getInstance().updateBattlePassBonusHolder(holder,
                                                                      EBattlePassLevelBenefits::secretGiftExtraPercent);
    };
    refresh();
    EXPECT_FALSE(rig.shows("battle_pass_bonus_value_text")) << "there's no bonus without the pass";
    buy();
    refresh();
    EXPECT_EQ(rig.text("battle_pass_bonus_value_text"), "BONUS  +30%");
}
