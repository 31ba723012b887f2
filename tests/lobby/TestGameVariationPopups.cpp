#include "Classes/lobby/GameVariationSelectionPopup.h"
#include "Classes/lobby/unused/GameVariationInfoPopup.h"
#include "Classes/table/TeenPattiInfoPopup.h"
#include "Classes/table/TeenPattiInfoPopup2.h"
#include "app_core/ui_core/PopupManager.h"
#include "app_core/ui_core/ZvUI.h"
#include "tests/ScreenRig.h"
#include "tests/lobby/LobbyRig.h"

// Each tile opens the buy-in popup, which leads to a table of the tile's variation.
TEST(GameVariations, EachTileOpensTheBuyInOfItsVariation) {
    LobbyRig game;
    game.enter(9);
    const EGameVariation shown[] = {EGameVariation::TPT_AK47, EGameVariation::TPT_MUFLIS, EGameVariation::TPT_TJQKA,
                                    EGameVariation::TPT_JOKER};
    for (size_t i = 0; i < std::size(shown); ++i) {
        const auto popup = GameVariationSelectionPopup::show();
        game.advance(0.5);
        const auto buttons = ZvUI::findAllNodesWithName(popup, "play_online");
        ASSERT_EQ(buttons.size(), std::size(shown));
        engine::testing::tap(buttons[i]);
        game.advance(1);
        EXPECT_EQ(BaseSceneManager::getInst()->getCurrentGameVariation(), shown[i]);
        EXPECT_EQ(game.text("title"), EGameVariation_toDisplayName(shown[i]));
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
    game.tap("ok_button");
    game.advance(1);
    EXPECT_EQ(game.topPopup(), nullptr);
}

// Saves pictures to be checked by a person: the variations to choose from, and the rules shown at each table.
static void takePictures(engine::Size size, const std::string& end) {
    ScreenRig rig({.screen = size, .draws = true});
    const auto picture = [&](const std::string& name) {
        rig.advance(2.5);
        rig.savePicture("teen_patti_" + name + "_" + end);
        PopupManager::getInstance()->removeAll();
        rig.advance(0.2);
    };
    GameVariationSelectionPopup::show();
    picture("variations");
    for (const char* name : {"AK47", "MUFLIS", "TJQKA", "JOKER", "4xBLIND", "TOTALBLIND"}) {
        const auto popup =
            TeenPattiInfoPopup2::show(std::string("csd_resources/GameVariationInfo_TPT_") + name + ".csb", true, "");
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
