#include "app_core/text/LocalizationManager.h"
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
        zvui::ToastUtils::show(LocalizationManager::getInstance().getTranslationFor(
            "The invitation is copied. Paste it where your friends read it."));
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
