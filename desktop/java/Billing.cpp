#include "desktop/java/Answers.h"
#include "engine/core/Core.h"

#include <SDL.h>

namespace desktop {

namespace {

using engine::java::Arguments;
using engine::java::Value;

constexpr const char* className = "PurchaseNativeHelperInJava";

// The store: one question, and nothing is charged.
Value purchase(const Arguments& given) {
    const std::string product = std::get<std::string>(given.at(0));
    engine::onMainThread([product] {
        const SDL_MessageBoxButtonData buttons[] = {{SDL_MESSAGEBOX_BUTTON_ESCAPEKEY_DEFAULT, 0, "Cancel"},
                                                    {SDL_MESSAGEBOX_BUTTON_RETURNKEY_DEFAULT, 1, "Buy"}};
        const std::string question = "Buy " + product + "? Nothing is charged on this machine.";
        const SDL_MessageBoxData box{
            SDL_MESSAGEBOX_INFORMATION, nullptr, "Store", question.c_str(), 2, buttons, nullptr};
        int chosen = 0;
        const bool bought = SDL_ShowMessageBox(&box, &chosen) == 0 && chosen == 1;
        engine::java::deliver(className, "nativeOnPayResult2", int32_t{bought ? 0 : 1}, product, "", "", "desktop", "");
    });
    return true;
}

constexpr Answer answers[] = {
    {"initIAP", [](const Arguments&) -> Value { return true; }},
    {"purchase", purchase},
};

} // namespace

void answerForBilling() {
    answerAll(className, answers);
}

} // namespace desktop
