/*
 * Replaces the phone's share dialog with the clipboard, and the store's referral code with one set
 * at the start. After copying, a task on the main thread shows a message and passes the shared
 * text to InvitedFriend.
 */
#include "app_core/settings/AppConfig.h"
#include "app_core/text/LocalizationManager.h"
#include "app_core/ui_core/BaseSceneManager.h"
#include "desktop/InvitedFriend.h"
#include "desktop/JavaSide.h"
#include "desktop/java/Answers.h"
#include "engine/core/Core.h"
#include "zvui/ToastUtils.h"

#include <SDL.h>

namespace desktop {

namespace {

using engine::java::Arguments;
using engine::java::Value;

std::string inviter;

Value share(const Arguments& given) {
    const auto text = std::get<std::string>(given.at(0));
    SDL_SetClipboardText(text.c_str());
    engine::onMainThread([text] {
        // Show the message at the bottom, as phones do, so that it doesn't cover the referral code.
        zvui::_toastConfig toast = zvui::ToastUtils::getDefaultToastConfig(
            translated("The invitation is copied. Paste it where your friends read it."));
        // Centred across the screen: a width of 1266 gives x = 633. The empty moveBy replaces the
        // default movement.
        toast.position = {AppConfig::Ins().screenSize.width / 2, 42};
        toast.moveBy = {};
        // Without a scene manager there is no layer for the message, but InvitedFriend still gets
        // the text.
        if (const BaseSceneManager* scenes = BaseSceneManager::getInst())
            zvui::ToastUtils::addToastToLayer(scenes->getToastLayer(), toast);
        InvitedFriend::getInstance().onShared(text);
    });
    return {};
}

constexpr Answer answers[] = {
    {"shareTextWithShareIntent", share},
    {"getReferralCodeFromPlaystore", [](const Arguments&) -> Value { return inviter; }},
};

} // namespace

void setInviter(const std::string& code) {
    inviter = code;
}

void answerForSharing() {
    answerAll(platformUtilities, answers);
    InvitedFriend::getInstance().resume();
}

} // namespace desktop
