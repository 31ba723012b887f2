/*
 * Turns a copy of the sample picture into a tile for one variation, and starts the way to the
 * buy-in when its button is tapped. init() stores the variation before refreshUI() reads it to
 * choose the button's picture. A tap then passes the variation on to the scene manager and opens
 * the buy-in popup.
 */
#include "Classes/lobby/GameVariationTile.h"

#include "Classes/buy_in/BuyInSettingsPopup.h"
#include "Classes/lobby/MainMenuScrollTile.h"
#include "app_core/settings/GameUserPreferences.h"
#include "app_core/text/LocalizedPicture.h"
#include "app_core/ui_core/BaseSceneManager.h"
#include "app_core/ui_core/ZvUI.h"
#include "engine/files/Files.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/ImageView.h"

engine::RefPtr<GameVariationTile> GameVariationTile::create(const engine::RefPtr<engine::ImageView>& look,
                                                            EGameVariation variation) {
    const auto tile = engine::make<GameVariationTile>();
    return tile->init(look, variation) ? tile : nullptr;
}

bool GameVariationTile::init(const engine::RefPtr<engine::ImageView>& look, EGameVariation own) {
    if (!engine::Widget::init() || !look)
        return false;
    variation = own;
    setSize(look->size());
    // The tile is as large as its look, so a centred look covers it exactly: one 300 wide has its
    // centre at x = 150.
    look->setAnchor({0.5f, 0.5f});
    look->setPosition(size().width / 2, size().height / 2);
    addChild(look);
    for (const bool online : {true, false})
        ZvUI::findAndAttachTesselButton(look, online ? "play_online" : "play_offline",
                                        [this, online](engine::Widget*) { play(variation, online); });
    // Must follow addChild(look), because it searches for the buttons below this tile.
    refreshUI();
    return true;
}

void GameVariationTile::refreshUI() {
    // The offline button has an action too, but stays hidden, so the player can only choose online
    // play.
    ZvUI::findAndSetNodeVisible(this, "play_offline", false);
    if (auto* button = ZvUI::find<engine::Button>(this, "play_online")) {
        const std::string picture = getLocalizedPicture(getIconFileName(variation));
        button->setImage(picture);
        button->setPressedImage(picture);
    }
}

// Falls back to the joker's picture if the variation has no image file of its own, so a new
// variation still gets an icon.
std::string GameVariationTile::getIconFileName(EGameVariation variation) {
    const std::string start = "csd_resources/ui/variation_icons/variation_";
    const std::string own = start + EGameVariation_toString(variation) + ".png";
    return engine::files::exists(own) ? own : start + "JOKER.png";
}

void GameVariationTile::play(EGameVariation chosen, bool online) {
    // Set the game, variation and connection before the buy-in opens, because the call that opens
    // it receives none of them.
    BaseSceneManager::getInst()->setContextVariables(EGameId::TEENPATTI, chosen,
                                                     online ? EConnectionMode::ONLINE : EConnectionMode::OFFLINE);
    GameUserPreferences::Inst().setBoolForKey("PREF_IS_SINGLE_PLAYER", false);
    MainMenuScrollTile::showBuyInV1("", nullptr);
}
