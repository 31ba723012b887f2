#pragma once

#include "app_core/ui_core/BaseSceneManager.h"
#include "app_core/ui_core/PopupManager.h"
#include "app_core/ui_core/SceneEnum.h"

// A queue for one popup that opens automatically in the lobby. It waits until no other popup is open, and opens only
// once, however often it's requested meanwhile. It's cancelled if the player leaves the lobby.
class PopupTurn {
public:
    // Calls `open` when no other popup is open. It must check again whether its popup is still needed.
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
