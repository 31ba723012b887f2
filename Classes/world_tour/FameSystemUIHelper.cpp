#include "Classes/world_tour/FameSystemUIHelper.h"

#include "app_core/ui_core/ZvUI.h"
#include "engine/widgets/LoadingBar.h"

// Fame is missing: bars are empty, and no badge is known.

FameSystemUIHelper& FameSystemUIHelper::getInstance() {
    static FameSystemUIHelper instance;
    return instance;
}

void FameSystemUIHelper::updateBadgeImageInNode(engine::Node*, int, bool, bool, bool, bool) {}

void FameSystemUIHelper::updateFameProgressBar(engine::LoadingBar* bar) {
    if (!bar)
        return;
    bar->setPercent(0);
    ZvUI::findAndSetNodeVisible(bar, "checkpoint_filled", false);
}

void FameSystemUIHelper::updateCheckPoint(engine::Node* node, int, bool) {
    ZvUI::findAndSetNodeVisible(node, "FileNode_checkpoint", false);
}

std::string FameSystemUIHelper::getBadgeImagePathForLevel(int) const {
    return "";
}

std::string FameSystemUIHelper::getMinorlevelBadgeImagePathForLevel(int) const {
    return "";
}

std::string FameSystemUIHelper::getMajorBadgeImagePathForSelf(bool) const {
    return "";
}

std::string FameSystemUIHelper::getMinorBadgeImagePathForSelf(bool) const {
    return "";
}

void FameSystemUIHelper::showInGameLevelupAnimation(engine::Node*) {}

void FameSystemUIHelper::showInGameCheckpointAnimation(engine::Node*) {}

std::string FameSystemUIHelper::getPointsRequiredStringInALevel(int, const std::string& fallback) const {
    return fallback;
}

void FameSystemUIHelper::showInGameLeagueInfoPopup() {}

void FameSystemUIHelper::attachAllbenefitInfobutton(engine::Node*, int, bool) {}

std::string FameSystemUIHelper::getFameLevelNotificationForCrossingcheckPoint() const {
    return "";
}

std::string FameSystemUIHelper::getFameLevelNotificationForLevelUp() const {
    return "";
}
