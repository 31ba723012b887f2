#include "desktop/java/Answers.h"

#include <SDL.h>

namespace desktop {

namespace {

using engine::java::Arguments;
using engine::java::Value;

constexpr Answer answers[] = {
    {"shareTextWithShareIntent",
     [](const Arguments& given) -> Value {
         SDL_SetClipboardText(std::get<std::string>(given.at(0)).c_str());
         return {};
     }},
};

} // namespace

void answerForSharing() {
    answerAll(platformUtilities, answers);
}

} // namespace desktop
