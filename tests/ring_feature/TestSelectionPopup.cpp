/*
 * Checks the way from the lobby into a tournament: choosing an entry fee, being told what is
 * missing, and not paying by accident. The tests share a lobby whose tournaments come from the
 * local configuration files, and they set the wallet directly before they tap. Success and refusal
 * are both read from the current scene, which is either the game or still the main menu.
 */
#include "Classes/ring_feature/SitNGoAndChaadarSelectionPopupHelper.h"
#include "Classes/rooms/SitNGoConfigManager.h"
#include "app_core/ui_core/PopupManager.h"
#include "tests/lobby/LobbyRig.h"
#include "zvui/GenericTwoButtonPopupV2.h"

namespace {

// The configurations must be in place before enter() opens the lobby. The tournament's table is
// made by a copy of the poker table's maker, so entering one leads to a table scene in these tests
// too.
struct TournamentRig : LobbyRig {
    TournamentRig() : LobbyRig({1040, 608}) {
        const auto store = std::make_shared<SitNGoConfigManager>();
        store->parseJsonData(EGameId::SITNGO, engine::files::readText("sitngo_config_local.json"));
        store->parseJsonData(EGameId::CHAADAR, engine::files::readText("chaadar_config_local.json"));
        SitNGoConfigManager::setInstance(store);
        *TableScene::makerFor(EGameId::SITNGO) = *TableScene::makerFor(EGameId::POKER);
        enter();
    }
};

// Sets both balances outright instead of adding to them, so each row of a test starts from exact
// amounts.
void setWallet(int64_t chips, int64_t gems) {
    UserCurrencyManager::getInstance().setUserBalance(ECurrency::COIN, chips, ECurrencySource::UNKOWN);
    UserCurrencyManager::getInstance().setUserBalance(ECurrency::GEMS, gems, ECurrencySource::UNKOWN);
}

} // namespace

TEST(TournamentChoice, OpensATournamentFromTheLobby) {
    TournamentRig game;
    setWallet(100'000, 0);
    game.tap("SITNGO_ONLINE");
    game.advance(2);
    EXPECT_TRUE(game.shows("individual_panel_100000"));
    EXPECT_EQ(game.text("entry_amount"), "100K");
    EXPECT_EQ(game.text("first_prize"), "400K");
    EXPECT_EQ(game.text("required_points_label"), "/10");

    game.tap("play_button");
    EXPECT_EQ(GameRig::scene(), SceneEnum::IN_GAME);
    EXPECT_EQ(SceneManager::getInst()->getCurrentGameId(), EGameId::SITNGO);
    // The choice has to arrive in two places: the scene manager holds the fee, and the
    // configuration manager holds the tournament with its trophy, 1001.
    EXPECT_EQ(SceneManager::getInst()->getBuyInAmount(), 100'000);
    EXPECT_EQ(SitNGoConfigManager::getInstance()->currentConfig->collectableID, 1001);
}

TEST(TournamentChoice, SaysIfChipsOrGemsAreMissing) {
    TournamentRig game;
    const auto chaadar = SitNGoConfigManager::getInstance()->getAllConfigs(EGameId::CHAADAR, 0);
    ASSERT_FALSE(chaadar.empty());
    struct Row {
        int64_t chips;
        int64_t gems;
        const char* title;
    };
    // The first tournament costs 10,000 chips and 1 gem. Each row lies right at a limit: 9,999
    // chips are one too few while 10,000 are enough, and the same holds for 0 gems and 1.
    const Row rows[] = {
        {9'999, 0, "Not Enough Chips & Gems!"}, {10'000, 0, "Not Enough Gems!"}, {9'999, 1, "Not Enough Chips!"}};
    for (const Row& row : rows) {
        setWallet(row.chips, row.gems);
        SitNGoAndChaadarSelectionPopupHelper::handleClickOnTile(chaadar.front());
        game.advance(1);
        EXPECT_EQ(game.text("title_label"), row.title);
        EXPECT_EQ(GameRig::scene(), SceneEnum::MAIN_MENU);
        // The old popup must be gone before the next row, or its title_label could be found
        // instead of the new one.
        PopupManager::getInstance()->removeAll();
        game.advance(0.1f);
    }
}

// What costs a fee is below many popups.
TEST(TournamentChoice, ADoubleTapThatClosesAPopupEntersNoTournament) {
    TournamentRig game;
    setWallet(5'000'000, 0);
    game.tap("SITNGO_ONLINE");
    game.advance(2);
    const auto all = SitNGoConfigManager::getInstance()->getAllConfigs(EGameId::SITNGO, 0);
    SitNGoAndChaadarSelectionPopupHelper::handleClickOnTile(all.back());
    game.advance(2);
    ASSERT_EQ(game.popups(), 2);
    const engine::Node* button = game.node("close_button");
    // The place is worked out before the first tap, because that tap closes the popup with the
    // button. The second tap, a quarter of a second later, hits the same point on whatever lies
    // below.
    const engine::Vec2 place = button->toWorld({button->size().width / 2, button->size().height / 2});
    for (int i = 0; i < 2; ++i) {
        engine::testing::press(0, place);
        game.advance(0.05);
        engine::testing::lift(0, place);
        game.advance(0.2);
    }
    // Just the upper popup is closed. The lower one is still open and hasn't taken the second tap
    // as a choice.
    EXPECT_EQ(game.popups(), 1);
    EXPECT_EQ(GameRig::scene(), SceneEnum::MAIN_MENU);
}
