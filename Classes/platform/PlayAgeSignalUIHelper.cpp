/*
 * Turns signals about the player's age into two popups. For the block popup, each signal compares
 * whether the player is blocked with whether the popup is visible, and acts only if the two
 * differ, so repeated signals don't stack popups. The purchase popup is opened anew for a blocked
 * attempt, and no reference to it is kept. Both take their text and link from PlayAgeSignalManager
 * through showReason().
 */
#include "Classes/platform/PlayAgeSignalUIHelper.h"

#include "Classes/platform/UserDataDeletionPopup.h"
#include "Classes/platform/WebPages.h"
#include "app_core/account/PlayAgeSignalManager.h"
#include "app_core/events/SignalManager.h"
#include "app_core/settings/AppConfig.h"
#include "app_core/text/LocalizationManager.h"
#include "app_core/ui_core/BaseSceneManager.h"
#include "zvui/GenericTwoButtonPopupV2.h"

using zvui::GenericTwoButtonPopupV2;

namespace {

// Used both to attach the button and to recognise it when it's clicked, so it must match the name
// in the scene file.
constexpr const char* deleteButton = "account_delete_button";

engine::RefPtr<GenericTwoButtonPopupV2> showReason(const char* defaultTitle, PopupID id, const char* sceneFile = "") {
    const PlayAgeSignalPopupInfo info = PlayAgeSignalManager::getInstance().getCurrentPopupInfo(defaultTitle);
    // Remove the line breaks, since the label wraps its text automatically.
    std::string message = translated(info.message);
    std::ranges::replace(message, '\n', ' ');
    // The callback holds its own copy of the link, since `info` is gone by the time a button is
    // clicked.
    return GenericTwoButtonPopupV2::show({.title = translated(info.title),
                                          .text = message,
                                          .left = translated(info.buttonText),
                                          .sceneFile = sceneFile,
                                          .id = id},
                                         [url = info.url](const engine::Widget* button) {
                                             // The name is checked before the link. Otherwise,
                                             // deleting the account would open a store page
                                             // whenever the reason has a link.
                                             if (button->name() == deleteButton)
                                                 UserDataDeletionPopup::show();
                                             else if (!url.empty())
                                                 openStorePage(url);
                                         });
}

} // namespace

PlayAgeSignalUIHelper& PlayAgeSignalUIHelper::getInstance() {
    // Never destroyed: its popup may be open when the process ends.
    static auto& instance = *new PlayAgeSignalUIHelper;
    return instance;
}

PlayAgeSignalUIHelper::PlayAgeSignalUIHelper()
    : connections{
          SignalManager::PurchaseAttemptBlockedByPlayAgeSignalAPI.connect([this] { checkAndShowPurchaseBanPopup(); }),
          SignalManager::onPlayAgeSignalResult.connect(
              [this](int, int, int, int64_t, const std::string&, int, int64_t) { checkAndShowGameBlockPopup(); }),
          SignalManager::onConfigUpdateFromServer.connect([this] {
              // Fetch before checking. If a result is reported later, onPlayAgeSignalResult runs
              // the check again.
              PlayAgeSignalManager::getInstance().checkAndFetchUserStatus();
              checkAndShowGameBlockPopup();
          }),
          SignalManager::onPlayAgeSignalPolicyConfigFromServer.connect(
              [this](const std::string&) { checkAndShowGameBlockPopup(); })} {}

void PlayAgeSignalUIHelper::checkAndShowGameBlockPopup() {
    const bool blocked = PlayAgeSignalManager::getInstance().isGamePlayBlocked();
    // If the scene has changed, the popup was removed with it.
    const bool shows = blockPopup && !blockPopup->markedToClose() &&
                       blockPopup->parent() == BaseSceneManager::getInst()->getPopupLayer();
    // Blocked and visible, or neither: nothing to do. A popup left over from an earlier scene
    // counts as not visible, so a blocked player gets a new one.
    if (blocked == shows)
        return;
    // The two values differ here, so a player who isn't blocked still has the popup open, and
    // `blockPopup` can't be null.
    if (!blocked) {
        blockPopup->close(false);
        blockPopup = nullptr;
        return;
    }
    blockPopup =
        showReason("App Blocked!", PopupIDs::GAME_BLOCKED_PLAY_AGE_SIGNAL, "csd_resources/AppBlockedPopup.csb");
    if (!blockPopup)
        return;
    // Attached before the return for testers, so that they have this button too.
    blockPopup->attachButton(deleteButton);
    // Testers can close the popup, so that they can simulate another report about the player's age.
    if (AppConfig::Ins().qaInterfaceEnabled())
        return;
    // The popup must outlast its own buttons: a player who comes back from the store page is still
    // blocked. Only checkAndShowGameBlockPopup() closes it, once the block has ended.
    blockPopup->setCloseOnButtonClick(false);
    blockPopup->closeOnBack = false;
    blockPopup->hideCloseButton();
}

void PlayAgeSignalUIHelper::checkAndShowPurchaseBanPopup() {
    if (PlayAgeSignalManager::getInstance().isPurchaseBanned())
        showReason("Purchase banned!", PopupIDs::PURCHASE_BLOCKED_PLAY_AGE_SIGNAL);
}
