/*
 * Taps main menu tiles by name through a LobbyRig and checks what follows: a buy-in popup, the
 * table behind it, a refusal or a pointing hand. The choice made by a tap is read back from the
 * shared SceneManager, so the tests look at that state as well as at the screen. Edition, balance
 * and user id are shared state too, and a test sets them before the tap that depends on them.
 */
#include "Classes/lobby/MainMenuScrollTile.h"

#include "Classes/buy_in/BuyInSettingsPopup.h"
#include "Classes/lobby/MainMenuScrollView.h"
#include "Classes/rewards/DailyBonusData.h"
#include "Classes/rewards/SecretGiftData.h"
#include "Classes/ui/FreeGifts.h"
#include "app_core/events/GameClock.h"
#include "app_core/events/SignalManager.h"
#include "app_core/settings/FeatureLockManager.h"
#include "app_core/settings/GameSpecificUserPrefences.h"
#include "app_core/settings/SessionVariables.h"
#include "engine/widgets/ScrollView.h"
#include "engine/widgets/Slider.h"
#include "tests/lobby/LobbyRig.h"
#include "tests/quests/BattlePassTest.h"
#include "tests/quests/QuestTest.h"

namespace {

// Builds a new strip on every call, so the result reflects the app_id set just before. The names
// come in child order, and a repeated tile is listed repeatedly.
std::vector<std::string> tilesOnStrip() {
    std::vector<std::string> names;
    const auto strip = MainMenuScrollView::create();
    for (const auto& tile : strip->getInnerScrollView()->children())
        names.push_back(tile->name());
    return names;
}

} // namespace

TEST(MainMenuScrollView, ShowsTheGamesOfTheEdition) {
    LobbyRig game;
    // Order and repeats are part of the expectation: edition 9 must list VELMORA both first and
    // last, and edition 5 must give an empty strip rather than fail.
    const std::pair<int, std::vector<std::string>> editions[] = {
        {6, {"POKER_ONLINE", "BLACKJACK_ONLINE", "SITNGO_ONLINE", "CHAADAR_ONLINE", "TRELLANO"}},
        {7, {"DUSKARA", "BLACKJACK_ONLINE", "SPIN_WHEEL"}},
        {9, {"VELMORA", "TPT_4xBLIND", "POKER_ONLINE", "CHAADAR_ONLINE", "TPT_VARIATIONS_ONLINE", "VELMORA"}},
        {5, {}},
    };
    for (const auto& [edition, tiles] : editions) {
        AppConfig::Ins().app_id = edition;
        EXPECT_EQ(tilesOnStrip(), tiles) << edition;
    }
}

TEST(MainMenuScrollTile, OpensTheBuyInOfItsGame) {
    struct Row {
        int edition;
        const char* tile;
        EGameId game;
        EGameVariation variation;
        EConnectionMode mode;
    };
    // The game alone doesn't identify a tile: TRELLANO and POKER_ONLINE both lead to POKER and
    // differ only in the connection mode, as VELMORA and TPT_4xBLIND differ in variation and mode.
    const Row rows[] = {
        {6, "TRELLANO", EGameId::POKER, EGameVariation::NONE, EConnectionMode::OFFLINE},
        {6, "POKER_ONLINE", EGameId::POKER, EGameVariation::NONE, EConnectionMode::ONLINE},
        {6, "BLACKJACK_ONLINE", EGameId::BLACKJACK, EGameVariation::NONE, EConnectionMode::ONLINE_OR_LOCAL},
        {7, "DUSKARA", EGameId::BLACKJACK, EGameVariation::NONE, EConnectionMode::OFFLINE},
        {9, "VELMORA", EGameId::TEENPATTI, EGameVariation::NONE, EConnectionMode::ONLINE},
        {9, "TPT_4xBLIND", EGameId::TEENPATTI, EGameVariation::TPT_4xBLIND, EConnectionMode::OFFLINE},
    };
    LobbyRig game;
    SceneManager* scenes = SceneManager::getInst();
    for (const Row& row : rows) {
        // Tiles depend on the edition, so the lobby is entered anew for each row before its tile
        // is looked up.
        game.enter(row.edition);
        game.tap(row.tile);
        EXPECT_TRUE(game.shows("selected_amount")) << row.tile;
        EXPECT_EQ(scenes->getCurrentGameId(), row.game) << row.tile;
        EXPECT_EQ(scenes->getCurrentGameVariation(), row.variation) << row.tile;
        EXPECT_EQ(scenes->getCurrentConnectionMode(), row.mode) << row.tile;
        game.tap("close_button");
        // This also keeps the rows independent. The first two both expect POKER, so a leftover
        // value from the first would hide a second tap that chose nothing.
        EXPECT_EQ(scenes->getCurrentGameId(), EGameId::INVALID)
            << row.tile << ": closing the popup must reset the chosen game";
    }
}

TEST(MainMenuScrollTile, OpensATableWithTheChosenBuyIn) {
    LobbyRig game;
    game.enter();
    game.tap("POKER_ONLINE");
    game.advance(1);
    // The amount has to be read while the popup is open, because the tap on "ok" leaves the lobby
    // for the table.
    const std::string chosen = game.text("selected_amount");
    game.tap("ok");
    EXPECT_EQ(GameRig::scene(), SceneEnum::IN_GAME);
    EXPECT_EQ(chosen, "9,000") << "30 % of a new player's chips";
    // The label's 9,000 is 30 % of 30,000 chips. The same amount must reach both the scene manager
    // and the player's chips at the table, which are stored separately.
    EXPECT_EQ(SceneManager::getInst()->getBuyInAmount(), 9000);
    EXPECT_EQ(UserCurrencyManager::getInstance().getInGameCurrency(ECurrency::COIN), 9000);
}

TEST(MainMenuScrollTile, TwoOpenBuyInsLeadToTheirOwnTables) {
    LobbyRig game;
    game.enter();
    // Gives the centre of a tile in world coordinates, which the raw touch functions are given
    // here instead of a node name.
    const auto middle = [&game](const char* name) {
        const engine::Node* tile = game.node(name);
        return tile->toWorld({tile->size().width / 2, tile->size().height / 2});
    };
    const engine::Vec2 lower = middle("POKER_ONLINE");
    const engine::Vec2 upper = middle("BLACKJACK_ONLINE");
    // Both fingers are down before either is lifted, so the second tile is already pressed when
    // the first tap completes. Tapping one after the other would not give two open popups this
    // way.
    engine::testing::press(0, lower);
    engine::testing::press(1, upper);
    engine::testing::lift(0, lower);
    engine::testing::lift(1, upper);
    game.advance(1);
    EXPECT_EQ(game.popups(), 2);
    // Blackjack was tapped last, and closing a popup resets the shared game id. The popup that
    // remains must therefore bring back its own game, POKER, when "ok" is tapped, instead of
    // relying on what the shared state holds.
    game.tap("close_button");
    game.advance(1);
    game.tap("ok");
    EXPECT_EQ(GameRig::scene(), SceneEnum::IN_GAME);
    EXPECT_EQ(SceneManager::getInst()->getCurrentGameId(), EGameId::POKER);
}

TEST(MainMenuScrollTile, RefusesPlayersWithTooFewChips) {
    LobbyRig game;
    game.enter();
    // The limit is exclusive: exactly 1,000 chips are refused, while 1,001 further down open the
    // buy-in of POKER_ONLINE.
    LobbyRig::setChips(1000);
    for (const char* tile : {"POKER_ONLINE", "SITNGO_ONLINE"}) {
        game.tap(tile);
        EXPECT_EQ(game.text("title_label"), "Not enough Chips!") << tile;
        // The refusal has to be gone before the next tile is tapped, or its title could be
        // mistaken for that of the next popup.
        game.back();
        game.advance(1);
    }
    LobbyRig::setChips(1001);
    game.tap("POKER_ONLINE");
    EXPECT_TRUE(game.shows("selected_amount"));
}

TEST(MainMenuScrollTile, PointsNewPlayersToTheMainGameUntilTheyTapIt) {
    LobbyRig game({1040, 608});
    GameUserPreferences::Inst().setIntegerForKey(GameUserPreferencesKeys::NUM_TIMES_APP_LAUNCH, 1);
    for (const auto& [edition, name] : {std::pair(6, "POKER_ONLINE"), {7, "DUSKARA"}, {9, "VELMORA"}}) {
        SCOPED_TRACE(name);
        // The tap at the end of each round sets this flag, whichever edition's main tile was
        // tapped. Without the reset, the next edition would start with the hint already used up.
        SessionVariables::getInstance().pokerOnlineTapped = false;
        game.enterAndClear(edition);
        SignalManager::refreshFUEPointer();
        // Stops the test here if the hand is missing, since the nodes are dereferenced below.
        ASSERT_TRUE(game.shows("fue_pointer_node"));
        const engine::Node* hand = game.node("fue_pointer_node");
        const engine::Node* tile = game.node(name);
        // The hand's position is relative to its parent, so it goes through world coordinates into
        // those of the tile. There, a point lies on the tile if both coordinates are between 0 and
        // its size.
        const engine::Vec2 tip = tile->toLocal(hand->parent()->toWorld(hand->position()));
        EXPECT_TRUE(tip.x > 0 && tip.y > 0 && tip.x < tile->size().width && tip.y < tile->size().height);
        game.tap(name);
        EXPECT_TRUE(SessionVariables::getInstance().pokerOnlineTapped);
    }
}

TEST(MainMenuScrollTile, PointsToTheGiftBoxIfThePlayerIsOutOfChips) {
    LobbyRig game({1040, 608});
    constexpr int64_t now = 1'700'000'000;
    PlayerAtScreen::setServerTime(now);
    GameSpecificUserPrefences::setEditProfileFUEStage(10);
    // The daily bonus and the secret gift both count as just taken, so at first there is nothing
    // to collect and the popup can only name a waiting time.
    DailyBonusData::getIns().setLastBonusTime(now);
    SecretGiftData::onGiftGiven();
    game.enterAndClear();
    LobbyRig::setChips(500);
    // A single gem would be enough to suggest the prize wheel instead of the gift box.
    UserCurrencyManager::getInstance().setUserBalance(ECurrency::GEMS, 0, ECurrencySource::UNKOWN);

    game.tap("POKER_ONLINE");
    game.advance(1);
    // Only the start is compared, because the remaining time follows it.
    EXPECT_TRUE(game.text("note_label").starts_with("The next free chips come in ")) << game.text("note_label");
    game.tap("right_button");
    game.advance(1);
    // With no free chips ready, the hand must not point anywhere.
    EXPECT_FALSE(game.shows("fue_pointer_node"));

    // An hour later the gift box is ready, so the same tap gives a different note, and its right
    // button now leads to the hand.
    PlayerAtScreen::setServerTime(now + 3600);
    game.tap("POKER_ONLINE");
    game.advance(1);
    EXPECT_EQ(game.text("note_label"), "Free chips wait in the lobby's gift box");
    game.tap("right_button");
    game.advance(1);
    const engine::Node* hand = game.node("fue_pointer_node");
    const engine::Node* gift = game.node("secret_gift_node")->child("button");
    const engine::Vec2 tip = gift->toLocal(hand->parent()->toWorld(hand->position()));
    EXPECT_TRUE(tip.x > 0 && tip.y > 0 && tip.x < gift->size().width && tip.y < gift->size().height);

    // The hand is tied to the lack of chips: with 5,000 of them a refresh must remove it, although
    // the gift is still uncollected.
    LobbyRig::setChips(5000);
    SignalManager::refreshFUEPointer();
    EXPECT_FALSE(game.shows("fue_pointer_node"));
}

// Each new source of free chips takes precedence over the earlier ones.
TEST(MainMenuScrollTile, PointsToOtherFreeChipsIfThePlayerIsOutOfChips) {
    LobbyRig game({1040, 608});
    battle_pass::start();
    quests::start();
    quests::publish(TestQuests::numbered(1, 3), {});
    // From this XP on, quests and the battle pass are visible.
    quests::setBalance(ECurrency::XP, 100);
    GameSpecificUserPrefences::setEditProfileFUEStage(10);
    DailyBonusData::getIns().setLastBonusTime(GameClock::now());
    SecretGiftData::onGiftGiven();
    game.enterAndClear();
    LobbyRig::setChips(500);
    // The rows build on each other, as nothing given earlier is taken back. In the last one the
    // gem, the battle pass reward and the claimable quest are all there, and the quest must win.
    // Reordering the rows would break the expected words.
    const std::tuple<const char*, const char*, void (*)()> rows[] = {
        {"Win chips at the prize wheel with your gems", "wheel_node", [] { quests::setBalance(ECurrency::GEMS, 1); }},
        {"Free chips wait in your Battle Pass", "FileNode_battle_pass",
         [] {
             battle_pass::publish({});
             battle_pass::learnOwned();
             battle_pass::earn(100);
         }},
        {"Free chips wait in your quests", "quest_node",
         [] { quests::player().addUserQuest(1, EUserQuestStatus::CLAIMABLE, GameClock::now() + 3600); }},
    };
    for (const auto& [words, icon, give] : rows) {
        give();
        game.clear();
        // Asks for the words directly, without a popup. The pointer is then refreshed separately,
        // so text and hand are checked to agree on the source.
        EXPECT_EQ(FreeGifts::describe(ECurrency::COIN), words);
        SignalManager::refreshFUEPointer();
        game.savePicture(std::string("free_chips_") + icon);
        ASSERT_TRUE(game.shows("fue_pointer_node") && game.shows(icon)) << icon;
        const engine::Node* hand = game.node("fue_pointer_node");
        const engine::Node* button = game.node(icon)->child("button");
        const engine::Vec2 tip = button->toLocal(hand->parent()->toWorld(hand->position()));
        EXPECT_TRUE(tip.x > 0 && tip.y > 0 && tip.x < button->size().width && tip.y < button->size().height) << icon;
    }
}

TEST(MainMenuScrollTile, ShowsHowMuchXPALockedGameNeeds) {
    LobbyRig game;
    // Locking is switched on before the lobby is entered, so that the tiles are set up with it.
    FeatureLockManager::getInstance().setLockingEnabled(true);
    game.enter(9);
    game.tap("POKER_ONLINE");
    const std::vector<std::string> texts = game.popupTexts();
    // Searches all texts of the popup, so the check doesn't depend on which label holds the
    // message.
    EXPECT_NE(std::ranges::find(
                  texts, "You need at least 30 XP to play this mode. Play other modes to gain XP and come back!"),
              texts.end());
}

TEST(MainMenuScrollTile, LimitsTheOfflineBuyInOfSomePlayers) {
    LobbyRig game;
    game.enter();
    // The balance is far above both limits below, so the end of the slider shows the limit and not
    // what the player can afford.
    LobbyRig::setChips(10'000'000);
    AppConfig::Ins().max_buy_in_amount = 1'000'000;
    GameUserPreferences::Inst().setMinUserIdForLimitingOfflineModeBuyin(700);
    GameUserPreferences::Inst().setOfflineModeMaxBuyin(50'000);
    // The reduced limit needs an id above 700 and an offline tile. User 701 gets 50,000 on
    // TRELLANO but 1,000,000 on POKER_ONLINE, and user 700 keeps 1,000,000 even offline.
    const std::tuple<int64_t, const char*, int64_t> rows[] = {
        {701, "TRELLANO", 50'000}, {701, "POKER_ONLINE", 1'000'000}, {700, "TRELLANO", 1'000'000}};
    for (const auto& [userId, tile, most] : rows) {
        GameRig::setUserId(userId);
        game.tap(tile);
        // At 100 percent the selected amount equals the highest one the popup allows.
        dynamic_cast<engine::Slider*>(game.node("slider"))->setPercent(100);
        EXPECT_EQ(dynamic_cast<BuyInSettingsPopup*>(game.topPopup())->getSelectedAmount(), most) << userId << tile;
        // The explanation may appear only where the reduced limit applies, thus in the first row.
        EXPECT_EQ(game.shows("offline_limit_text"), most == 50'000);
        game.tap("close_button");
    }
}
