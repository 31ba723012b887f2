/*
 * Builds a tile from a background image and fills in whichever named parts that image contains.
 * create() runs init(), which lets ScenesetTile take over the image first, because the lookups
 * search `background`. Every part is optional, so the setters do nothing for a missing one. Taps
 * travel from the button through click() to clickCallback.
 */
#include "app_core/ui_core/unused/CSDTileWithTexts.h"

#include "app_core/ui_core/ZvUI.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/ImageView.h"
#include "engine/widgets/Text.h"

engine::RefPtr<CSDTileWithTexts> CSDTileWithTexts::create(const engine::RefPtr<engine::ImageView>& backgroundImage) {
    const auto tile = engine::make<CSDTileWithTexts>();
    return tile->init(backgroundImage) ? tile : nullptr;
}

bool CSDTileWithTexts::init(const engine::RefPtr<engine::ImageView>& backgroundImage) {
    if (!ScenesetTile::init(backgroundImage))
        return false;
    // Set clickCallback after init(), since a callback assigned earlier is lost here.
    clickCallback = nullptr;
    tileButton = ZvUI::findOptional<engine::Button>(background, "tile_button", false);
    ZvUI::attachTesselButton(tileButton,
                             [this](engine::Widget* sender, engine::ETouchPhase phase) { click(sender, phase); });
    // Node names count from 1 and the array from 0, so texts[0] holds "text1" and texts[2] holds
    // "text3". The overlays below follow the same scheme and start hidden.
    for (size_t i = 0; i < texts.size(); ++i)
        texts[i] = ZvUI::findOptional<engine::Text>(background, "text" + std::to_string(i + 1), false);
    for (size_t i = 0; i < overlays.size(); ++i) {
        overlays[i] = background->child("overlay" + std::to_string(i + 1));
        if (overlays[i])
            overlays[i]->setVisible(false);
    }
    return true;
}

void CSDTileWithTexts::click(engine::Widget*, engine::ETouchPhase phase) {
    // Calls a copy, so the running function survives if it replaces or clears clickCallback. Only
    // the end of a touch counts as a click.
    if (const auto callback = clickCallback; callback && phase == engine::ETouchPhase::ENDED)
        callback(this);
}

void CSDTileWithTexts::setText1(const std::string& text) {
    if (texts[0])
        texts[0]->setString(text);
}

void CSDTileWithTexts::setText2(const std::string& text) {
    if (texts[1])
        texts[1]->setString(text);
}

void CSDTileWithTexts::setText3(const std::string& text) {
    if (texts[2])
        texts[2]->setString(text);
}

void CSDTileWithTexts::enableOverlay1(bool isShown) {
    if (overlays[0])
        overlays[0]->setVisible(isShown);
}

void CSDTileWithTexts::enableOverlay2(bool isShown) {
    if (overlays[1])
        overlays[1]->setVisible(isShown);
}

void CSDTileWithTexts::setEnableClick(bool clickable) {
    if (tileButton)
        tileButton->setEnabled(clickable);
}
