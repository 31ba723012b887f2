/*
 * Plays visits to the lobby and checks what the player gets to see: the layout on several screens,
 * the displays of chips, XP and league, the toasts, and the popups that open by themselves. Most
 * tests enter the lobby, change a balance or an event through a singleton, and let time pass
 * before they read texts, toasts or the number of popups. The lengths of these waits matter,
 * because toasts, rewards and offers hold each other back. Preferences and the server time are set
 * before the visit that depends on them.
 */
#include "Classes/lobby/MainMenuLayer.h"

#include "Classes/ui/Destinations.h"
#include "Classes/ui/ProfilePicSprite.h"
#include "app_core/events/SignalManager.h"
#include "app_core/text/LocalizationManager.h"
#include "app_core/ui_core/PopupManager.h"
#include "app_core/ui_core/ZvUI.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/LoadingBar.h"
#include "engine/widgets/ScrollView.h"
#include "tests/lobby/LobbyRig.h"
#include "tests/quests/BattlePassTest.h"
#include "tests/quests/QuestTest.h"
#include "zvui/GenericTwoButtonPopupV2.h"

#include <csignal>
#include <sys/resource.h>

namespace {

// A fixed server time in seconds. The tests set it and derive other times from it, so their
// results don't depend on the real date.
constexpr int64_t today = 1'700'000'000;

// Collects the name and area of each visible button, except for the game tiles and the avatar.
void findButtons(const engine::Node* node, std::vector<std::pair<std::string, engine::Rect>>& found) {
    // Returning here skips the whole subtree: the children of a hidden node can't be seen either,
    // and those of a scroll view or an avatar are left out on purpose.
    if (!node->visible() || dynamic_cast<const engine::ScrollView*>(node) ||
        dynamic_cast<const ProfilePicSprite*>(node))
        return;
    if (dynamic_cast<const engine::Button*>(node)) {
        // World coordinates make the areas comparable, since the buttons have different parents.
        const engine::Vec2 low = node->toWorld({0, 0});
        const engine::Vec2 high = node->toWorld({node->size().width, node->size().height});
        // The parent's name is needed to tell buttons apart in a message, since several are just
        // called "button".
        found.push_back({node->parent()->name() + "/" + node->name(), {low.x, low.y, high.x - low.x, high.y - low.y}});
    }
    for (const auto& child : node->children())
        findButtons(child, found);
}

// Returns an empty list if no toast is visible, which many tests compare with.
std::vector<std::string> toasts() {
    return PlayerAtScreen::textsOn(SceneManager::getInst()->getToastLayer());
}

// Enters the lobby, closes the daily bonus and `others` more popups, and waits until the lobby may show an offer.
void comeForOffers(LobbyRig& game, int others = 0) {
    // The daily bonus needs about a second to open. Together with the wait at the end, a visit
    // takes 2.1 seconds, on which PromotesBlackjackEveryTwoDays relies.
    game.enter();
    game.advance(1.1);
    EXPECT_TRUE(game.shows("claim_button"));
    for (int i = 0; i < others; ++i)
        zvui::GenericTwoButtonPopupV2::show({.text = "Something else"});
    // Removes the daily bonus and the added popups together, so the lobby has seen 1 + `others`
    // popups in this visit.
    game.clear();
    game.advance(1);
}

} // namespace

// A phone with a screen of this size in pixels. Each needs its own process, since a process keeps its first window.
class LobbyOnScreen : public testing::TestWithParam<std::pair<int, int>> {};

TEST_P(LobbyOnScreen, ButtonsNeitherOverlapNorLeaveTheScreen) {
    const auto [width, height] = GetParam();
    LobbyRig game({static_cast<float>(width), static_cast<float>(height)});
    game.enter();
    MainMenuLayer* lobby = SceneManager::getInst()->getMainMenuLayer();
    // Shows two nodes that may be hidden at first, so that the layout is checked with the most
    // buttons. The layout must be updated afterwards to make room for them.
    for (const char* later : {"quest_node", "FileNode_battle_pass"})
        ZvUI::findAndSetNodeVisible(lobby, later, true);
    lobby->updateUIElements();

    std::vector<std::pair<std::string, engine::Rect>> buttons;
    findButtons(lobby, buttons);
    // Without this check, the loops below would pass even if the search found no buttons at all.
    EXPECT_GE(buttons.size(), 16);
    const engine::Size screen = AppConfig::Ins().screenSize;
    for (size_t i = 0; i < buttons.size(); ++i) {
        const auto& [name, place] = buttons[i];
        EXPECT_TRUE(place.x >= 0 && place.y >= 0 && place.right() <= screen.width && place.top() <= screen.height)
            << name << " is partly outside the screen at a width of " << screen.width;
        for (size_t j = 0; j < i; ++j) {
            const engine::Rect& other = buttons[j].second;
            // The width that both areas share, or a negative number if they are apart. Areas from
            // 0 to 100 and from 90 to 200 share 100 - 90 = 10. Buttons overlap only if they share
            // at least one unit in both directions, which leaves room for rounding.
            const float across = std::min(place.right(), other.right()) - std::max(place.x, other.x);
            const float up = std::min(place.top(), other.top()) - std::max(place.y, other.y);
            EXPECT_TRUE(across < 1 || up < 1)
                << name << " overlaps " << buttons[j].first << " at a width of " << screen.width;
        }
    }
}

// These scenes are 1040, 1216 and 1351 units wide.
INSTANTIATE_TEST_SUITE_P(MainMenuLayer, LobbyOnScreen,
                         testing::Values(std::pair{520, 304}, std::pair{540, 270}, std::pair{600, 270}));

TEST(MainMenuLayer, DecorationsMakeWayForTheTilesOfNewEvents) {
    LobbyRig game;
    std::vector<Destinations::Row> games;
    // Replaces the list of tiles with one that has another tile at the end, then sends the signal
    // that makes an open lobby show it.
    const auto add = [&games](EDestination place) {
        games.push_back({place, [] {}});
        Destinations::fill(games);
        SignalManager::onTimeOverSignal(SignalManager::lobbyTiles);
    };
    for (const EDestination place :
         {EDestination::POKER_ONLINE, EDestination::BLACKJACK, EDestination::SITNGO, EDestination::CHAADAR})
        add(place);
    game.enter();
    const float screen = AppConfig::Ins().screenSize.width;
    const engine::Node* tiles = game.node("scroll_view");
    const engine::Node* dealer = game.node("stage_dealer");
    // The dealer's right edge shows how much room the decoration takes. It is beyond 200 with four
    // tiles, below 110 with five, and the dealer is gone with six.
    EXPECT_GT(dealer->toWorld({dealer->size().width, 0}).x, 200);

    // Five tiles just fit next to each other.
    add(EDestination::POKER_OFFLINE);
    EXPECT_NEAR(tiles->toWorld({tiles->size().width / 2, 0}).x, screen / 2, 0.1);
    EXPECT_LT(dealer->toWorld({dealer->size().width, 0}).x, 110);

    add(EDestination::WORLD_TOUR);
    EXPECT_FALSE(game.shows("stage_dealer"));
    EXPECT_FALSE(game.shows("stage_sign"));
    // Six tiles no longer fit, so the scroll view takes the whole width of the screen.
    EXPECT_EQ(tiles->size().width, screen);
}

TEST(MainMenuLayer, ChipAmountsFitTheirLabel) {
    LobbyRig game;
    const std::pair<int64_t, const char*> amounts[] = {
        {30'000, "30,000"}, {9'999'999'999, "9,999,999,999"}, {10'000'000'000, "10B"}};
    for (const auto& [chips, text] : amounts) {
        LobbyRig::setChips(chips);
        // Entering again shows the new amount at once. In an open lobby, the label would first
        // count up to it.
        game.enter();
        EXPECT_EQ(game.text("coin_label"), text);
        // The text must fit into its background, which is 130 units wide without the coin at the left end.
        const engine::Node* label = game.node("coin_label");
        // The size doesn't include the scale, so both are multiplied to get the width on the
        // screen.
        EXPECT_LE(label->size().width * label->scaleX(), 130) << text;
    }
}

TEST(MainMenuLayer, CountsGainsUpButShowsLossesImmediately) {
    LobbyRig game;
    game.enter();
    MainMenuLayer* lobby = SceneManager::getInst()->getMainMenuLayer();
    // A new player has 30,000 chips, so this is a gain of 1,000, counted up over 4 seconds. After
    // 0.5 seconds, 1,000 * 0.5 / 4 = 125 are added, and another 3.5 seconds complete it.
    LobbyRig::setChips(31'000);
    lobby->update(0.5f);
    EXPECT_EQ(game.text("coin_label"), "30,125");
    lobby->update(3.5f);
    EXPECT_EQ(game.text("coin_label"), "31,000");
    LobbyRig::setChips(5'000);
    // A hundredth of a second is far too short for counting, so the label must jump to the lower
    // amount.
    lobby->update(0.01f);
    EXPECT_EQ(game.text("coin_label"), "5,000");
}

TEST(MainMenuLayer, FillsTheXPBarByLevel) {
    LobbyRig game;
    game.enter();
    const auto* bar = dynamic_cast<engine::LoadingBar*>(game.node("xp_progress"));
    // Level 2 ranges from 20 to 59 XP. The last level has no end.
    for (const auto& [xp, percent] : {std::pair{20, 0.0f}, {33, 33.3f}, {2'000'000'000, 100.0f}}) {
        UserCurrencyManager::getInstance().setUserBalance(ECurrency::XP, xp, ECurrencySource::UNKOWN);
        SceneManager::getInst()->getMainMenuLayer()->update(0);
        // 33 XP are 13 above the start of a level that spans 59 - 20 = 39, which gives 33.3
        // percent. A span of 40 would give 32.5 and fail, since the tolerance is 0.1.
        EXPECT_NEAR(bar->percent(), percent, 0.1) << xp;
    }
}

TEST(MainMenuLayer, NamesANewLeagueInThePlayersLanguage) {
    LobbyRig game;
    // The language must be loaded before the lobby opens, since the label gets its first text
    // then.
    LocalizationManager::getInstance().setCurrentLanguageAndLoadData(ELanguage::ITALIAN);
    game.enter();
    EXPECT_EQ(game.text("fame_level_label"), "Dilettante");
    UserCurrencyManager::getInstance().setUserBalance(ECurrency::FAMEPOINTS, 15'000'000, ECurrencySource::UNKOWN);
    // No step comes before this check, so the label must change while the balance is being set.
    EXPECT_EQ(game.text("fame_level_label"), "Esperto");
}

TEST(MainMenuLayer, PaysALevelUpOnce) {
    LobbyRig game;
    game.enter();
    // Level 2 starts at 20 XP, so 25 are enough to reach it.
    UserCurrencyManager::getInstance().changeUserBalance(ECurrency::XP, 25, ECurrencySource::UNKOWN);
    game.advance(1.1);
    EXPECT_EQ(game.text("reward_amount"), "3,000 CHIPS");
    game.advance(6);
    EXPECT_EQ(game.popups(), 0) << "the popup must close automatically";
    // A long update gives the lobby another chance to pay. The balance below shows a single
    // reward: 30,000 + 3,000.
    SceneManager::getInst()->getMainMenuLayer()->update(10);
    EXPECT_EQ(game.popups(), 0);
    EXPECT_EQ(LobbyRig::chips(), 33'000);
}

TEST(MainMenuLayer, LevelUpPopupWaitsForTheChipAnimation) {
    LobbyRig game;
    game.enter();
    // The lobby counts up this gain for 4 seconds. The popup must still be missing after 3.5
    // seconds and be open after 5.5.
    LobbyRig::setChips(50'000);
    UserCurrencyManager::getInstance().changeUserBalance(ECurrency::XP, 25, ECurrencySource::UNKOWN);
    game.advance(3.5);
    EXPECT_EQ(game.popups(), 0);
    game.advance(2);
    EXPECT_EQ(game.text("reward_amount"), "3,000 CHIPS");
}

TEST(MainMenuLayer, AnnouncesNewGemsOnceNoPopupIsOpen) {
    LobbyRig game;
    game.enter();
    game.tap("settings_button");
    ASSERT_EQ(game.popups(), 1);
    UserCurrencyManager& wallet = UserCurrencyManager::getInstance();
    wallet.changeUserBalance(ECurrency::GEMS, 3, ECurrencySource::CURRENCY_GENERATOR);
    game.advance(1);
    // The gems have arrived, but the open settings hold the message back until the player closes
    // them.
    EXPECT_EQ(toasts(), std::vector<std::string>{});
    game.back();
    game.advance(0.5);
    EXPECT_EQ(toasts(), std::vector<std::string>{"3 GEMS ADDED"});
    // This reaches level 2 while the toast is still visible. The reward opens between 2 and 4
    // seconds later.
    wallet.changeUserBalance(ECurrency::XP, 25, ECurrencySource::UNKOWN);
    game.advance(2);
    EXPECT_EQ(game.popups(), 0) << "the popup must wait, since it would cover the message";
    game.advance(2);
    EXPECT_EQ(game.text("reward_amount"), "3,000 CHIPS");
}

TEST(MainMenuLayer, ShowsTheRewardsOfExpiredQuestsOnce) {
    LobbyRig game;
    game.setServerTime(today);
    game.enter();
    quests::start();
    quests::setBalance(ECurrency::XP, 60);
    quests::publish(TestQuests::numbered(1, 3), {});
    engine::testing::step();
    game.clear();
    // Both quests ended a second ago with their rewards unclaimed. The toast must add the rewards
    // up to 300 chips instead of naming each quest.
    for (const int32_t id : {1, 2})
        quests::player().addUserQuest(id, EUserQuestStatus::CLAIMABLE, today - 1);
    game.tap("settings_button");
    UserQuestUnlocker::getInstance().unlockUserQuestsIfRequired();
    game.advance(5);
    EXPECT_EQ(toasts(), std::vector<std::string>{});
    game.back();
    game.advance(1);
    EXPECT_EQ(toasts(), std::vector<std::string>{"Your finished quests: 300 Chips Added"});
    // A second visit must not repeat the message.
    game.enter();
    game.advance(1);
    EXPECT_EQ(toasts(), std::vector<std::string>{});
}

TEST(MainMenuLayer, SaysWhatBecameOfRewardsAndPurchasesOfTheWorldTour) {
    LobbyRig game;
    game.enterAndClear();
    FutureEventsManager& events = FutureEventsManager::getInstance();
    // The notice about the waiting time is added first, yet the reward is expected to be announced
    // first.
    events.addFutureEvent(events.createFutureEvent(FutureEventTypes::worldTourTimeWaits));
    const auto paid = events.createFutureEvent(FutureEventTypes::worldTourRewardPaid);
    paid->addRewards({GenericPrize::of(ECurrency::COIN, 200'000), GenericPrize::of(ECurrency::GEMS, 3)});
    events.addFutureEvent(paid);
    std::vector<std::string> said;
    // Toasts disappear again, so the test looks at them every 0.1 seconds for 10 seconds. It keeps
    // each text once, in the order in which the texts appeared.
    for (int i = 0; i < 100; ++i) {
        game.advance(0.1);
        for (const std::string& text : toasts())
            if (std::ranges::count(said, text) == 0)
                said.push_back(text);
    }
    EXPECT_EQ(said, (std::vector<std::string>{"Your World Tour reward: 200K Chips, 3 Gems Added",
                                              "Your extra time on the World Tour begins when the next event ends."}));
}

TEST(MainMenuLayer, NamesTheGoldenPassIfTheStoreDeliversItLate) {
    LobbyRig game;
    battle_pass::start();
    battle_pass::publish({});
    game.enterAndClear();
    game.advance(5);
    // The purchase arrives when the player has already been in the lobby for more than 5 seconds,
    // so the lobby must react to it without being entered again.
    battle_pass::buy();
    game.advance(0.2);
    EXPECT_EQ(toasts(), std::vector<std::string>{"Your Golden Pass: 55 Gems Added"});
}

TEST(MainMenuLayer, SourceDecidesIfNewChipsAndGemsAreAnnounced) {
    struct Row {
        ECurrency currency;
        ECurrencySource source;
        int64_t change;
        std::vector<std::string> said;
    };
    const Row rows[] = {
        {ECurrency::COIN, ECurrencySource::DAILY_BONUS, 1, {"1 CHIP ADDED"}},
        {ECurrency::COIN, ECurrencySource::SPIN_WHEEL, 25'000, {"25,000 CHIPS ADDED"}},
        {ECurrency::COIN, ECurrencySource::POKER_GAME, 500, {}},
        {ECurrency::GEMS, ECurrencySource::SPIN_WHEEL, 2, {"2 GEMS ADDED"}},
        {ECurrency::GEMS, ECurrencySource::SAGAMAP_LOCATION_REWARD, 2, {}},
        {ECurrency::GEMS, ECurrencySource::SPIN_WHEEL, -1, {}},
        {ECurrency::XP, ECurrencySource::POKER_GAME, 3, {"3 XP ADDED"}},
        {ECurrency::XP, ECurrencySource::RESTORE_USER_DATA_FROM_OTHER_DEVICE, -1, {}},
    };
    LobbyRig game;
    for (const Row& row : rows) {
        // Each row starts with a new visit, so that a toast of the previous row can't be taken for
        // one of this row.
        game.enter();
        UserCurrencyManager::getInstance().changeUserBalance(row.currency, row.change, row.source);
        engine::testing::step();
        EXPECT_EQ(toasts(), row.said) << ECurrency_toString(row.currency) << " " << row.change;
    }
    // Pending chips are credited when the player enters the lobby, without a toast.
    UserCurrencyManager::getInstance().addToPendingCurrency(ECurrency::COIN, 500);
    // Read after the pending chips were added, so the difference below proves that they are
    // credited on entering and not before.
    const int64_t before = LobbyRig::chips();
    game.enter();
    EXPECT_EQ(LobbyRig::chips(), before + 500);
    EXPECT_EQ(toasts(), std::vector<std::string>{});
}

// A gift in the inbox can bring all of these together, while the player reads the next message.
TEST(MainMenuLayer, ToastsCoverNeitherThePopupNorEachOther) {
    LobbyRig game;
    game.enter();
    const auto popup = zvui::GenericTwoButtonPopupV2::show({.title = "Congratulations", .text = "You have won"});
    game.advance(1);
    for (const ECurrency currency : {ECurrency::COIN, ECurrency::XP, ECurrency::GEMS})
        UserCurrencyManager::getInstance().changeUserBalance(currency, 1, ECurrencySource::INBOX_TILE_REWARD);
    engine::testing::step();
    EXPECT_EQ(toasts(), (std::vector<std::string>{"1 CHIP ADDED", "1 XP ADDED", "1 GEM ADDED"}));
    // The popup's lower edge. World coordinates grow upwards, so a toast lies below the popup if
    // its top is smaller than this.
    const float low = ZvUI::findNodeWithName(popup, "bg")->toWorld({0, 0}).y;
    float right = 0;
    for (const auto& toast : SceneManager::getInst()->getToastLayer()->children()) {
        const engine::Rect box = toast->boundingBox();
        EXPECT_LT(box.top(), low);
        // Each toast must start to the right of where the previous one ended. The first only has
        // to start above 0.
        EXPECT_GT(box.x, right);
        right = box.right();
    }
}

TEST(MainMenuLayer, IgnoresTheWalletAfterThePlayerLeft) {
    LobbyRig game;
    game.enter();
    // The reference keeps the old lobby alive after the scene has changed. Otherwise it could be
    // destroyed, and the signal below wouldn't test it.
    const engine::RefPtr<MainMenuLayer> lobby = SceneManager::getInst()->getMainMenuLayer();
    GameRig::open(SceneEnum::LOGIN);
    UserCurrencyManager::getInstance().changeUserBalance(ECurrency::COIN, 5, ECurrencySource::DAILY_BONUS);
    EXPECT_EQ(toasts(), std::vector<std::string>{});
    // The old lobby still receives this signal as long as it exists, even from another thread.
    std::thread([] { SignalManager::OnFutureEventChanged(602); }).join();
    // Gives the game a frame to run whatever the signal has left for the main thread.
    engine::testing::step();
}

TEST(MainMenuLayer, IsReloadedAfterAnHourAwayOnceNoPopupIsOpen) {
    LobbyRig game;
    game.enter();
    // The reference also keeps the old lobby's memory in use. Without it, a new lobby could get
    // the same address, and the last comparison would fail by chance.
    const engine::RefPtr<MainMenuLayer> lobby = SceneManager::getInst()->getMainMenuLayer();
    // Moves the clocks instead of waiting. The two calls lie on either side of an hour, which has
    // 3,600 seconds.
    const auto leaveFor = [&game](double seconds) {
        engine::testing::toBackground();
        engine::testing::moveClocks(seconds);
        engine::testing::toForeground();
        game.advance(1.5);
    };
    game.tap("settings_button");
    leaveFor(3'500);
    game.back();
    game.advance(1.5);
    EXPECT_EQ(SceneManager::getInst()->getMainMenuLayer(), lobby.get());
    game.tap("settings_button");
    leaveFor(3'700);
    EXPECT_EQ(game.popups(), 1) << "the popup must stay until the player closes it";
    game.back();
    game.advance(1.5);
    EXPECT_NE(SceneManager::getInst()->getMainMenuLayer(), lobby.get());
}

TEST(MainMenuLayer, OnlyTheLastOfTwoFingersTapsAButton) {
    LobbyRig game;
    game.enter();
    // The named node is only a container, so the point is taken from the button inside it.
    const auto middle = [&game](const char* name) {
        const engine::Node* button = game.node(name)->descendant("button");
        return button->toWorld({button->size().width / 2, button->size().height / 2});
    };
    const engine::Vec2 invite = middle("referral_node");
    const engine::Vec2 gift = middle("secret_gift_node");
    using namespace engine::testing;
    press(0, invite);
    press(1, gift);
    step();
    lift(0, invite);
    step();
    // Lifting the first finger must do nothing, since the second finger has been pressed in the
    // meantime.
    EXPECT_EQ(game.popups(), 0);
    lift(1, gift);
    step();
    EXPECT_EQ(game.text("center_label"), "Please connect to the internet for secret gift!");
    game.back();
    game.advance(1);

    // Moving the finger off the button cancels the tap. The next tap works again.
    press(0, invite);
    step();
    move(0, gift);
    step();
    lift(0, gift);
    step();
    EXPECT_EQ(game.popups(), 0);
    press(0, invite);
    step();
    lift(0, invite);
    step();
    EXPECT_EQ(game.text("center_label"), "An error occurred while fetching referral info!");
}

TEST(MainMenuLayer, PromotesBlackjackEveryTwoDays) {
    LobbyRig game;
    GameRig::setServerTime(today);
    // By the second visit, two days will have passed since the first launch.
    GameUserPreferences::Inst().setFirstLaunchServerTimeStamp(today - 172'797);
    // Two days are 172,800 seconds, so 3 are still missing. This visit takes 2.1 seconds and is
    // too early. The next one brings the total to 4.2 seconds, and the promotion is due.
    comeForOffers(game);
    EXPECT_EQ(game.popups(), 0);
    comeForOffers(game);
    EXPECT_EQ(game.text("title_label"), "BLACK JACK PROMOTION");
    // A new promotion ignores taps on its center button for a short time, so the test waits before
    // it taps.
    game.advance(1);
    game.tap("center_button");
    EXPECT_EQ(SceneManager::getInst()->getCurrentGameId(), EGameId::BLACKJACK);
    EXPECT_TRUE(game.shows("selected_amount"));
    comeForOffers(game);
    EXPECT_EQ(game.popups(), 0);
}

// Enters the lobby, and waits until the promotion of Blackjack has been open for less than the player needs to notice
// it.
void comeForNewPromotion(LobbyRig& game) {
    GameRig::setServerTime(today);
    // 200,000 seconds are more than two days, so the promotion is due at the first visit.
    GameUserPreferences::Inst().setFirstLaunchServerTimeStamp(today - 200'000);
    game.enter();
    game.advance(1.1);
    game.clear();
    // Steps of 0.02 seconds find the moment when the promotion opens almost exactly. It is then
    // about 0.3 seconds old when this function returns. The limit of 200 steps ends the wait after
    // 4 seconds if nothing opens.
    for (int frame = 0; frame < 200 && game.popups() == 0; ++frame)
        game.advance(0.02);
    game.advance(0.3);
    EXPECT_EQ(game.text("title_label"), "BLACK JACK PROMOTION");
}

TEST(MainMenuLayer, APromotionIgnoresATapThatItHasCaught) {
    LobbyRig game;
    comeForNewPromotion(game);
    game.tap("center_button");
    EXPECT_EQ(game.text("title_label"), "BLACK JACK PROMOTION");
    // The promotion is now about 0.4 seconds old, which is enough for the same tap to be accepted.
    game.advance(0.1);
    game.tap("center_button");
    EXPECT_TRUE(game.shows("selected_amount"));
}

// Players close several offers in a row.
TEST(MainMenuLayer, ATapClosesANewPromotion) {
    LobbyRig game;
    comeForNewPromotion(game);
    // Another popup may follow at once, so the test compares popups instead of expecting none. The
    // reference keeps the closed one's address from being used again.
    const engine::RefPtr<Popup> promotion(game.topPopup());
    game.tap("close_button");
    game.advance(0.5);
    EXPECT_NE(game.topPopup(), promotion);
}

TEST(MainMenuLayer, TheBackKeyClosesANewPromotion) {
    LobbyRig game;
    comeForNewPromotion(game);
    const engine::RefPtr<Popup> promotion(game.topPopup());
    // Like the close button, the back key must work at an age at which the center button still
    // ignores taps.
    game.back();
    game.advance(0.5);
    EXPECT_NE(game.topPopup(), promotion);
}

TEST(MainMenuLayer, ShowsNoPromotionAfterFourPopups) {
    LobbyRig game;
    GameRig::setServerTime(today);
    GameUserPreferences::Inst().setFirstLaunchServerTimeStamp(today - 200'000);
    // The daily bonus and 3 others make four popups, which is too many for an offer in the same
    // visit.
    comeForOffers(game, 3);
    EXPECT_EQ(game.popups(), 0);
    // The offer was only postponed. It's shown at the next visit, which has fewer popups.
    comeForOffers(game, 2);
    EXPECT_EQ(game.text("title_label"), "BLACK JACK PROMOTION");
}

TEST(MainMenuLayer, AsksForFriendRequestsNowAndThen) {
    LobbyRig game;
    GameRig::setUserId(42);
    // Atomic because requests may be answered on another thread than the one that reads the
    // counter.
    std::atomic<int> asked{0};
    engine::http().setAnswer([&asked](const engine::RefPtr<engine::HttpRequest>& request) {
        const bool isHit = request->url().find("/friend-requests?") != std::string::npos;
        asked += isHit ? 1 : 0;
        // Friend requests get an empty list, so no popup results from them. Other requests fail
        // with -1 and aren't counted.
        return engine::make<engine::HttpResponse>(request, isHit ? 200 : -1, "[]");
    });
    const auto askedIn = [&](int seconds) {
        for (; seconds > 0; --seconds) {
            engine::testing::step(1);
            // Waits for open requests after every second, so that each is counted in the period in
            // which it was sent.
            engine::testing::stepUntil([] { return GameHttpHelper::inst().isIdle(); });
        }
        // Returns the count and resets it, so each call reports only its own period.
        return asked.exchange(0);
    };
    game.enter();
    EXPECT_EQ(askedIn(280), 1);
    // These numbers fit an interval of about 300 seconds: one request at the start, then two
    // between seconds 280 and 880.
    EXPECT_EQ(askedIn(600), 2);
    engine::testing::toBackground();
    engine::testing::toForeground();
    // Ten seconds are much shorter than the interval, so this request comes from the return to the
    // foreground.
    EXPECT_EQ(askedIn(10), 1);
    // The answer refers to a local variable, so it must be removed before the test ends.
    engine::http().setAnswer({});
}

TEST(MainMenuLayer, AsksBeforeItQuits) {
    LobbyRig game;
    game.enter();
    game.back();
    game.advance(0.5);
    // The right button only closes the question. The left one, tapped after the second press of
    // the back key, leaves the game.
    game.tap("right_button");
    game.advance(0.5);
    EXPECT_EQ(game.popups(), 0);
    game.back();
    game.advance(0.5);
    game.tap("left_button");
    EXPECT_TRUE(std::ranges::any_of(engine::testing::javaCalls(),
                                    [](const auto& call) { return call.method == "sendToBack"; }));
}

TEST(MainMenuLayer, WarnsOnceIfTheDeviceIsFull) {
    LobbyRig game({1040, 608});
    game.enterAndClear();
    // Writing beyond the file size limit raises this signal, which ends the process by default. If
    // it is ignored, the write fails with an error that the game can handle, as on a full device.
    std::signal(SIGXFSZ, SIG_IGN);
    rlimit usual{};
    getrlimit(RLIMIT_FSIZE, &usual);
    // Only the soft limit becomes 0. The hard limit stays, since a process without special rights
    // couldn't raise it again afterwards.
    const rlimit full{0, usual.rlim_max};
    setrlimit(RLIMIT_FSIZE, &full);
    LobbyRig::setChips(77'000);
    // Wait until the lobby has counted up the chips.
    game.advance(6);
    EXPECT_EQ(game.text("title_label"), "Device Full");
    game.tap("center_button");
    game.advance(2);
    game.enter();
    game.advance(3);
    EXPECT_EQ(game.popups(), 0);
    // The limit applies to the whole process, so without this, later writes to files would fail
    // too.
    setrlimit(RLIMIT_FSIZE, &usual);
}
