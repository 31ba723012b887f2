#include "Classes/meta_game/MetaGameSystemUIHelper.h"

// The event is missing: nothing is shown.

MetaGameSystemUIHelper& MetaGameSystemUIHelper::getInstance() {
    static MetaGameSystemUIHelper instance;
    return instance;
}

void MetaGameSystemUIHelper::showMiniGameBuyInPopup(bool) {}

void MetaGameSystemUIHelper::updateTrophyProgress(engine::Node*, int64_t, int64_t, int64_t, float, bool) {}
