#include "Classes/meta_game/MiniGamePopups.h"

#include "Classes/meta_game/MetaGameSystemConfig.h"
#include "Classes/meta_game/MetaGameSystemManager.h"
#include "app_core/events/GameClock.h"
#include "app_core/settings/AppConfig.h"
#include "app_core/ui_core/BaseSceneManager.h"
#include "app_core/ui_core/ZvUI.h"
#include "engine/widgets/Widget.h"
#include "zvui/GenericTwoButtonPopupV2.h"

using zvui::GenericTwoButtonPopupV2;

namespace MiniGamePopups {

namespace {

// Lets the player close the popup only with its own buttons, not with the back key or the close button.
PopupPtr requireChoice(PopupPtr popup) {
    if (!popup)
        return nullptr;
    popup->closeOnBack = false;
    popup->hideCloseButton();
    popup->setButtonZoomScale(ZvUI::buttonZoom);
    return popup;
}

} // namespace

PopupPtr show(const std::string& sceneFile, const std::string& button, const std::function<void()>& onButton) {
    auto popup = requireChoice(GenericTwoButtonPopupV2::showSceneFile(sceneFile, button));
    if (!popup)
        return nullptr;
    popup->setClaimCallbackType2([onButton](const engine::Widget* sender) {
        if (onButton && sender->tag() == zvui::PopupButton::CENTER)
            onButton();
    });
    return popup;
}

PopupPtr askToQuit(const std::string& sceneFile, const std::function<void()>& onKeepPlaying,
                   const std::function<void()>& onQuit) {
    return requireChoice(
        GenericTwoButtonPopupV2::show({.left = "Keep Playing", .right = "Quit Game", .sceneFile = sceneFile},
                                      [onKeepPlaying, onQuit](const engine::Widget* sender) {
                                          if (sender->tag() == zvui::PopupButton::LEFT)
                                              onKeepPlaying();
                                          else if (sender->tag() == zvui::PopupButton::RIGHT)
                                              onQuit();
                                      }));
}

void moveButtonsToCorner(engine::Node* popup) {
    constexpr engine::Size designSize{1040, 608};
    for (const char* button : {"close_button", "info_button"})
        ZvUI::alignNodeToFullScreenTopRight(ZvUI::findOptional(popup, button), designSize, AppConfig::Ins().screenSize);
}

bool isEventOn() {
    const MetaGameSystemManager& event = MetaGameSystemManager::getInstance();
    if (event.canPlayActiveGame() && !GameClock::isOver(event.config->getEndTime()))
        return true;
    BaseSceneManager::notify("Event time is over!");
    return false;
}

bool canBegin(EGameId game) {
    MetaGameSystemManager& event = MetaGameSystemManager::getInstance();
    // This game's event has ended if the current event has another game.
    if (event.sanityCheck() && !event.isAActiveMiniGameConfig(game))
        BaseSceneManager::notify("Event time is over!");
    else if (isEventOn())
        return true;
    event.returnKey();
    return false;
}

void tellOfEventsEnd(const PopupPtr& result) {
    ZvUI::setuiTextRecursive(result, "loose_text", "Event time is over!");
    ZvUI::setuiTextRecursive(result, "loose_more", "Nothing won this time");
    ZvUI::translateAndFit(result);
}

} // namespace MiniGamePopups
