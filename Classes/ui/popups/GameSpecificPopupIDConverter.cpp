#include "Classes/ui/popups/GameSpecificPopupIDConverter.h"

PopupIDConverter* GameSpecificPopupIDConverter::getInstance() {
    static GameSpecificPopupIDConverter converter;
    PopupIDConverter* installed = PopupIDConverter::getInstance();
    return installed ? installed : &converter;
}

void GameSpecificPopupIDConverter::initialize() {
    setInstance(this);
}

std::string GameSpecificPopupIDConverter::gameSpecificConvertToString(PopupID id) {
    switch (id) {
#define POPUP_NAME(name, number)                                                                                       \
    case number:                                                                                                       \
        return #name;
        GAME_POPUP_IDS(POPUP_NAME)
#undef POPUP_NAME
    default:
        return "";
    }
}
