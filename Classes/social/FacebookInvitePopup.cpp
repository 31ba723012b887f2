/*
 * Shows an invitation with a yes and a no button and counts how often it's turned down. init()
 * loads the layout, and click() closes the popup after a tap.
 */
#include "Classes/social/FacebookInvitePopup.h"

#include "app_core/settings/GameUserPreferences.h"
#include "app_core/ui_core/PopupManager.h"

engine::RefPtr<FacebookInvitePopup> FacebookInvitePopup::show() {
    return PopupManager::open(create(), PopupIDs::UNKNOWN);
}

engine::RefPtr<FacebookInvitePopup> FacebookInvitePopup::create() {
    return engine::makeAndInit<FacebookInvitePopup>();
}

bool FacebookInvitePopup::init() {
    if (!initWithFile("csd_resources/FacebookInvitePopup.csb", 0, {"yes_button", "no_button"}))
        return false;
    addPopAnimation(bgNode, 0);
    return true;
}

void FacebookInvitePopup::click(engine::Widget* sender, engine::ETouchPhase phase) {
    if (phase == engine::ETouchPhase::ENDED && sender) {
        // Any named widget other than the yes button counts as a refusal, not just the no button.
        if (sender->name() != "yes_button")
            GameUserPreferences::Inst().incrementIntegerForKey(GameUserPreferencesKeys::N_FB_INVITE_DECLINED, 0);
        close(true);
    }
    StorePopup::click(sender, phase);
}
