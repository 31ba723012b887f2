/*
 * Opens the buy-in popup for Match Cards and starts the game from its middle button. The popup is
 * made only if the event and its Match Cards settings are both configured, and its nodes are
 * fitted to the screen width before the tap callback is attached. That callback runs later, so it
 * asks again whether the event is on, as this may have changed while the popup was open.
 */
#include "Classes/meta_game/unused/MatchCardsMiniGameUIHelper.h"

#include "Classes/meta_game/MetaGameSystemManager.h"
#include "Classes/meta_game/MiniGamePopups.h"
#include "Classes/meta_game/match_cards/MatchCardsFiles.h"
#include "Classes/meta_game/match_cards/MatchCardsMiniGamePopup.h"
#include "app_core/settings/AppConfig.h"
#include "app_core/ui_core/ZvUI.h"
#include "engine/widgets/Widget.h"
#include "zvui/GenericTwoButtonPopupV2.h"

namespace {

// If the screen is wider than the scene file, each half of the popup moves by this fraction of the difference.
constexpr float shareOfSpareWidth = 0.25f;
constexpr float closeButtonInset = 80;

// Call this once per popup: the panels move relative to where they are, so a second call would add
// the shift again. With a screen 1600 wide and a layer 1200 wide, the shift is 400 * 0.25 = 100,
// so panel_main moves by +100 and panel_trophy by -100. A narrower screen gives a negative shift,
// a missing layer 0.
void spread(engine::Node* popup) {
    const float width = AppConfig::Ins().screenSize.width;
    const engine::Node* layer = ZvUI::findNodeWithName(popup, "Layer");
    const float shift = layer ? (width - layer->size().width) * shareOfSpareWidth : 0;
    const auto move = [popup](const char* name, float by) {
        engine::Node* node = ZvUI::findNodeWithName(popup, name);
        if (node)
            node->setPositionX(node->position().x + by);
        return node;
    };
    move("panel_main", shift);
    move("panel_trophy", -shift);
    const engine::Node* button = move("center_button", shift);
    if (engine::Node* close = ZvUI::findNodeWithName(popup, "close_button"))
        close->setPositionX(width / 2 - closeButtonInset);
    // Must come after the button has moved, because the timer copies its new x. Without a button,
    // the timer stays where it is.
    if (engine::Node* timer = ZvUI::findOptional(popup, "timer_panel"); timer && button)
        timer->setPositionX(button->position().x);
}

} // namespace

MatchCardsMiniGameUIHelper& MatchCardsMiniGameUIHelper::getInstance() {
    static MatchCardsMiniGameUIHelper instance;
    return instance;
}

void MatchCardsMiniGameUIHelper::showMatchCardsMiniGameBuyInPopup() {
    const MetaGameSystemManager& event = MetaGameSystemManager::getInstance();
    if (!event.config || !event.getMatchCardsMiniGameConfig())
        return;
    const auto popup = zvui::GenericTwoButtonPopupV2::showSceneFile(MatchCardsFiles::buyInFile, "Play");
    if (!popup)
        return;
    spread(popup);
    popup->setCloseOnButtonClick(false);
    popup->setClaimCallbackType2([](const engine::Widget* button) {
        if (button->tag() == zvui::PopupButton::CENTER && MiniGamePopups::isEventOn())
            MatchCardsMiniGamePopup::startGame();
    });
}
