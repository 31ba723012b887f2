#include "app_core/ui_core/PopupIDConverter.h"

namespace {

PopupIDConverter* installed = nullptr;

constexpr const char* noName = "ENUM_NONDEFINED";

struct Name {
    PopupID id;
    const char* text;
};
#define POPUP_NAME(name, id) {id, #name},
constexpr Name names[] = {POPUP_IDS(POPUP_NAME)};
#undef POPUP_NAME

} // namespace

void PopupIDConverter::setInstance(PopupIDConverter* converter) {
    installed = converter;
}

PopupIDConverter* PopupIDConverter::getInstance() {
    return installed;
}

std::string PopupIDConverter::convertToString(PopupID id) {
    if (std::string name = gameSpecificConvertToString(id); !name.empty())
        return name;
    const auto* known = std::ranges::find(names, id, &Name::id);
    return known == std::end(names) ? noName : known->text;
}
