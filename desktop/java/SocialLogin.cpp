#include "Classes/ui/popups/ComingSoon.h"
#include "app_core/ui_core/ActivityIndicator.h"
#include "desktop/java/Answers.h"
#include "engine/core/Core.h"

namespace desktop {

namespace {

using engine::java::Arguments;
using engine::java::Value;

constexpr const char* className = "FacebookNativeHelperInJava";

constexpr Answer answers[] = {
    // Nobody can sign in from here yet, and the player hears so at once instead of waiting for an answer.
    {"loginWithReadPermissions",
     [](const Arguments&) -> Value {
         engine::onMainThread([] {
             ActivityIndicator::hide();
             sayComingSoon();
         });
         return {};
     }},
};

} // namespace

void answerForSocialLogin() {
    answerAll(className, answers);
}

} // namespace desktop
