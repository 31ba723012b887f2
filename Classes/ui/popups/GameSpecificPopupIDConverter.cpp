#include "Classes/ui/popups/GameSpecificPopupIDConverter.h"

#include <array>

PopupIDConverter* GameSpecificPopupIDConverter::getInstance() {
    static GameSpecificPopupIDConverter converter;
    PopupIDConverter* installed = PopupIDConverter::getInstance();
    return installed ? installed : &converter;
}

void GameSpecificPopupIDConverter::initialize() {
    setInstance(this);
}

std::string GameSpecificPopupIDConverter::gameSpecificConvertToString(PopupID id) {
    constexpr PopupID first = 10001;
    constexpr std::array names{"SAGA_MAP_INTRO_POPUP", "SAGA_MAP_ALBUM_POPUP", "SAGA_MAP_WORLD_TOUR_POPUP",
                               "SIT_N_GO_EVENT"};
    return id >= first && id < first + static_cast<PopupID>(names.size()) ? names[static_cast<size_t>(id - first)] : "";
}
