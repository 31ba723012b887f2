#pragma once

#include "engine/core/RefPtr.h"

#include <cstdint>
#include <memory>
#include <string>

class CurrencyLevelBenefits;
class FutureEvent;
struct DbCurrencyLevel;

namespace engine {
class LoadingBar;
class Node;
class Text;
} // namespace engine
namespace zvui {
class GenericTwoButtonPopupV2;
}

// Badges, bars and texts of the fame levels in any scene file, found by the names of their nodes, and the popups and
// notices of the leagues. A widget may do without some of the nodes.
class FameSystemUIHelper {
public:
    using PopupPtr = engine::RefPtr<zvui::GenericTwoButtonPopupV2>;

    static FameSystemUIHelper& getInstance();

    // Pictures: a league's badge, the step within it, and small ones of both.
    std::string getBadgeImagePathForLevel(int level) const;
    std::string getBadgeImageWithLabelPathForLevel(int level) const;
    std::string getMajorLevelAbbreviationImagePathForLevel(int level) const;
    std::string getMinorlevelBadgeImagePathForLevel(int level) const;
    std::string getLowResBadgeImagePathForMajorLevel(int level) const;
    std::string getLowResBadgeImagePathForMinorLevel(int level) const;
    std::string getMajorBadgeImagePathForSelf(bool lowRes) const;
    std::string getMinorBadgeImagePathForSelf(bool lowRes) const;

    // In the player's language: "PRO II", and "Pro II" for running texts.
    std::string getMajorLevelAbbreviation(int level) const;
    std::string getLevelNameString(int level, bool withSubLevel) const;
    std::string getLevelNameAsStored(int level) const;
    std::string getCurrentFameLevelName(bool withSubLevel) const;

    // Widgets
    void updateBadgeImageInNode(engine::Node* node, int level, bool showSubLevel, bool clipToBadge, bool showInfoButton,
                                bool withLabel);
    void setLevelBenefitFields(const std::shared_ptr<CurrencyLevelBenefits>& benefits, engine::Node* node,
                               bool withPlus);
    // What reaching the level and holding it at the season's end pay.
    void updateRewardCurrencyLabels(int level, engine::Node* node);
    // Wires "benefit_info_button", which tells what the level brings.
    void attachAllbenefitInfobutton(engine::Node* node, int level, bool isSelf);
    float getProgressBarPercentageForCurrentLevel() const;
    void updateFameProgressBar(engine::LoadingBar* bar);
    // The mark on the way to the next level; the state is 1 once the player has passed it.
    void updateCheckPoint(engine::Node* node, int state, bool instant);
    void setCheckPointVisible(engine::Node* node, const DbCurrencyLevel* level, int64_t amount);
    void updateFameBonusHolder(engine::Node* node, int level, int64_t percent);
    // How wide the player's level is; the fallback where it has no end.
    std::string getPointsRequiredStringInALevel(int level, const std::string& fallback) const;
    // How long the season runs.
    void updateEndsInTimer(engine::Text* text);
    void replaceProfilePic(engine::Node* node);

    // What levels are, and what a new one pays: null when the event has no chips.
    PopupPtr showLevelUpPopup(const std::shared_ptr<FutureEvent>& event);
    void showBenefitsPopup(int level, bool isSelf);
    void showInfoPopup();
    void showInfoPopupWithTabs();

    // Where the player stands
    void showFameLadderPopup();
    void showInGameLeagueInfoPopup();
    void updateLeagueInformationInLadderPopup(engine::Node* node);

    // The end of a season: first what the old level pays, then what the new one brings.
    void showSeasonStartAndEndPopups(int oldLevel, int newLevel);
    void showSeasonEndPopup(int oldLevel, int newLevel);
    void showSeasonStartPopup(int level);
    // Notices at the upper edge of a table.
    void showInGameLevelupAnimation(engine::Node* parent);
    void showInGameCheckpointAnimation(engine::Node* parent);
    void showFamePointGainAnimOnMainMenu(engine::Node* parent, int level, int64_t points);
    // Call the player back; empty when there is nothing to remind of.
    std::string getFameLevelNotificationForCrossingcheckPoint() const;
    std::string getFameLevelNotificationForLevelUp() const;

private:
    FameSystemUIHelper() = default;
};
