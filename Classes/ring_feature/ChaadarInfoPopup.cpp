/*
 * Creates the popup, hands it to PopupManager if there is one, and sets it to close on a touch of
 * the background.
 */
#include "Classes/ring_feature/ChaadarInfoPopup.h"

#include "app_core/ui_core/PopupManager.h"

engine::RefPtr<ChaadarInfoPopup> ChaadarInfoPopup::show() {
    const auto popup = create();
    if (PopupManager* manager = PopupManager::getInstance(); manager && popup)
        manager->addPopup(popup);
    return popup;
}

bool ChaadarInfoPopup::init() {
    if (!SlideInPopup::init())
        return false;
    closeOnBackgroundTouch = true;
    return true;
}
