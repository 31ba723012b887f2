/*
 * Turns a scene number into the screen name used in analytics; SceneEnum::NONE has no case, so it
 * gives "UNKNOWN" too.
 */
#include "app_core/ui_core/SceneEnum.h"

std::string ESceneEnum_toAnalyticsString(int scene) {
    switch (scene) {
    case SceneEnum::LOADING:
        return "loading_screen";
    case SceneEnum::LOGIN:
        return "login_screen";
    case SceneEnum::MAIN_MENU:
        return "main_menu_screen";
    case SceneEnum::IN_GAME:
        return "in_game_screen";
    default:
        return "UNKNOWN";
    }
}
