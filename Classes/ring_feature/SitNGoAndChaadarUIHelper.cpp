#include "Classes/ring_feature/SitNGoAndChaadarUIHelper.h"

// Events are missing: they have no pictures.

SitNGoAndChaadarUIHelper& SitNGoAndChaadarUIHelper::getInstance() {
    static SitNGoAndChaadarUIHelper instance;
    return instance;
}

std::string SitNGoAndChaadarUIHelper::getPathForEventDashBoardTileBg() const {
    return "";
}

std::string SitNGoAndChaadarUIHelper::getPathForEventGameRoomTable() const {
    return "";
}

void SitNGoAndChaadarUIHelper::updateTrophyImage(EGameId, engine::Node*, const std::string&, int) {}

void SitNGoAndChaadarUIHelper::updateEventTimer(engine::Text*, int64_t, int) {}

void SitNGoAndChaadarUIHelper::showEventBuyInPopupOrHowTo() {}

void SitNGoAndChaadarUIHelper::removeTextureForSitngoEvent() {}
