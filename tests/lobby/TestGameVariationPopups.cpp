/*
 * Checks the popups that let a player choose a variation of Teen Patti and read its rules. One
 * test taps the tiles one by one and compares the variation that each leads to with the list of
 * all variations, and another taps a button twice. The last two only save pictures, through a
 * shared function that shows a popup, waits, saves and closes it.
 */
#include "Classes/lobby/GameVariationSelectionPopup.h"
#include "Classes/lobby/GameVariationTile.h"
#include "Classes/lobby/unused/GameVariationInfoPopup.h"
#include "Classes/table/TeenPattiInfoPopup.h"
#include "Classes/table/TeenPattiInfoPopup2.h"
#include "app_core/ui_core/PopupManager.h"
#include "app_core/ui_core/ZvUI.h"
#include "tests/ScreenRig.h"
#include "tests/lobby/LobbyRig.h"
#include "tests/rooms/Variations.h"

// Each tile opens the buy-in popup, which leads to a table of the tile's variation.
TEST(GameVariations, EachTileOpensTheBuyInOfItsVariation) {
    LobbyRig game;
    game.enter(9);
    // These two have tiles of their own in the lobby.
    std::set<EGameVariation> missing;
    for (const EGameVariation variation : allVariations())
        if (variation != EGameVariation::TPT_4xBLIND && variation != EGameVariation::TPT_TOTALBLIND)
            missing.insert(variation);
    // The set shrinks with each tile that is checked, so its first size is kept for the loop.
    const size_t tiles = missing.size();
    for (size_t i = 0; i < tiles; ++i) {
        const auto popup = GameVariationSelectionPopup::show();
        game.advance(0.5);
        const auto buttons = ZvUI::findAllNodesWithName(popup, "play_online");
        // This must stop the test, since buttons[i] would be out of range if there were fewer
        // tiles.
        ASSERT_EQ(buttons.size(), tiles);
        engine::testing::tap(buttons[i]);
        game.advance(1);
        const EGameVariation chosen = BaseSceneManager::getInst()->getCurrentGameVariation();
        // Erasing returns 1 only for a variation that is still missing. A second tile for the same
        // variation, or a tile for one of the two left out above, therefore fails here.
        EXPECT_EQ(missing.erase(chosen), 1U) << EGameVariation_toString(chosen);
        EXPECT_TRUE(GameVariationTile::getIconFileName(chosen).ends_with(EGameVariation_toString(chosen) + ".png"));
        EXPECT_EQ(game.text("title"), EGameVariation_toDisplayName(chosen));
        PopupManager::getInstance()->removeAll();
        game.advance(0.2);
    }
}

TEST(GameVariations, RulesPopupClosesOnceAfterADoubleTap) {
    LobbyRig game;
    game.enter(9);
    GameVariationInfoPopup::show(EGameVariation::TPT_MUFLIS);
    game.advance(1);
    game.tap("ok_button");
    // No time passes between the taps in this test, so the second can arrive while the popup is
    // still closing.
    game.tap("ok_button");
    game.advance(1);
    EXPECT_EQ(game.topPopup(), nullptr);
}

// Saves pictures to be checked by a person: the variations to choose from, and the rules shown at each table.
static void takePictures(engine::Size size, const std::string& end) {
    ScreenRig rig({.screen = size, .draws = true});
    const auto picture = [&](const std::string& name) {
        // The picture is taken only after 2.5 seconds, and the popup is then removed so that it
        // can't appear in the next picture.
        rig.advance(2.5);
        rig.savePicture("teen_patti_" + name + "_" + end);
        PopupManager::getInstance()->removeAll();
        rig.advance(0.2);
    };
    GameVariationSelectionPopup::show();
    picture("variations");
    for (const EGameVariation variation : allVariations()) {
        const std::string name = EGameVariation_toString(variation);
        const auto popup = TeenPattiInfoPopup2::show("csd_resources/GameVariationInfo_" + name + ".csb", true, "");
        // A failed assertion returns from this function, so the pictures of the remaining
        // variations are not taken either.
        ASSERT_TRUE(popup) << name;
        popup->setBootAmount(500);
        popup->setBlindLimit(4);
        popup->setChaalLimit(128'000);
        popup->setPotLimit(2'500'000);
        popup->setMinBuyIn(20'000);
        popup->setLocationName("Lake House");
        picture(name);
    }
    const auto limits = TeenPattiInfoPopup::show();
    limits->setBootAmount(500);
    limits->setBlindLimit(4);
    limits->setChaalLimit(64'000);
    limits->setPotLimit(2'500'000);
    picture("limits");
}

TEST(GameVariations, PicturesOnASmallScreen) {
    takePictures({1040, 608}, "small");
}

TEST(GameVariations, PicturesOnAWidePhone) {
    takePictures({2400, 1080}, "wide");
}
