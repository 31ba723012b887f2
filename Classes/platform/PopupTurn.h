#pragma once

#include "app_core/ui_core/BaseSceneManager.h"
#include "app_core/ui_core/PopupManager.h"
#include "app_core/ui_core/SceneEnum.h"

// The turn of a popup that opens over the lobby by itself: it waits until no other is open, and comes once, however
// often it is asked for meanwhile. Who leaves the lobby ends the waiting.
class PopupTurn {
public:
    // `open` asks again whether the popup is still due.
    void wait(std::function<void()> open) {
        PopupManager* popups = PopupManager::getInstance();
        if (!popups || !waiting.expired() || BaseSceneManager::getInst()->getCurrentScene() != SceneEnum::MAIN_MENU)
            return;
        const auto turn = std::make_shared<std::function<void()>>(std::move(open));
        waiting = turn;
        popups->whenNoneIsOpen([turn] {
            (*turn)();
            return true;
        });
    }

private:
    std::weak_ptr<std::function<void()>> waiting;
};
