#pragma once

#include <string>

namespace engine {
class LoadingBar;
class Node;
} // namespace engine

// Badges and bars of the fame levels.
class FameSystemUIHelper {
public:
    static FameSystemUIHelper& getInstance();

    void updateBadgeImageInNode(engine::Node* node, int level, bool showSubLevel, bool clipToBadge, bool showInfoButton,
                                bool withLabel);
    void updateFameProgressBar(engine::LoadingBar* bar);
    // The mark on the way to the next level; the state is 1 once the player has passed it.
    void updateCheckPoint(engine::Node* node, int state, bool instant);
    std::string getBadgeImagePathForLevel(int level) const;
    std::string getMinorlevelBadgeImagePathForLevel(int level) const;
    std::string getMajorBadgeImagePathForSelf(bool lowRes) const;
    std::string getMinorBadgeImagePathForSelf(bool lowRes) const;
    void showInGameLevelupAnimation(engine::Node* parent);
    void showInGameCheckpointAnimation(engine::Node* parent);
    // How wide the player's level is; the fallback where it has no end.
    std::string getPointsRequiredStringInALevel(int level, const std::string& fallback) const;
    void showInGameLeagueInfoPopup();
    // Wires "benefit_info_button", which tells what the level brings.
    void attachAllbenefitInfobutton(engine::Node* node, int level, bool isSelf);
    // Call the player back; empty when there is nothing to remind of.
    std::string getFameLevelNotificationForCrossingcheckPoint() const;
    std::string getFameLevelNotificationForLevelUp() const;
};
