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

// Fills in the badges, bars and texts of the fame levels in any scene file, which it finds by the names of their nodes.
// It also shows the popups and notices of the leagues. Most of the nodes are optional.
class FameSystemUIHelper {
public:
    using PopupPtr = engine::RefPtr<zvui::GenericTwoButtonPopupV2>;

    static FameSystemUIHelper& getInstance();

    // Paths of pictures: the badges of leagues ("major") and of the levels within them ("minor"), also in a small
    // version.
    std::string getBadgeImagePathForLevel(int level) const;
    std::string getBadgeImageWithLabelPathForLevel(int level) const;
    std::string getMajorLevelAbbreviationImagePathForLevel(int level) const;
    std::string getMinorlevelBadgeImagePathForLevel(int level) const;
    std::string getLowResBadgeImagePathForMajorLevel(int level) const;
    std::string getLowResBadgeImagePathForMinorLevel(int level) const;
    std::string getMajorBadgeImagePathForSelf(bool lowRes) const;
    std::string getMinorBadgeImagePathForSelf(bool lowRes) const;

    // In the player's language: "PRO II", or "Pro II" from getLevelNameAsStored(), for use in sentences.
    std::string getMajorLevelAbbreviation(int level) const;
    std::string getLevelNameString(int level, bool withSubLevel) const;
    std::string getLevelNameAsStored(int level) const;
    std::string getCurrentFameLevelName(bool withSubLevel) const;

    // Widgets
    void updateBadgeImageInNode(engine::Node* node, int level, bool showSubLevel, bool clipToBadge, bool showInfoButton,
                                bool withLabel);
    void setLevelBenefitFields(const std::shared_ptr<CurrencyLevelBenefits>& benefits, engine::Node* node,
                               bool withPlus);
    // Shows the chips for reaching the level, and those for holding it at the season's end.
    void updateRewardCurrencyLabels(int level, engine::Node* node);
    // Makes "benefit_info_button" show the level's benefits.
    void attachAllbenefitInfobutton(engine::Node* node, int level, bool isSelf);
    float getProgressBarPercentageForCurrentLevel() const;
    void updateFameProgressBar(engine::LoadingBar* bar);
    // Updates the checkpoint's mark. State 1 means that the player has passed it.
    void updateCheckPoint(engine::Node* node, int state, bool instant);
    void setCheckPointVisible(engine::Node* node, const DbCurrencyLevel* level, int64_t amount);
    void updateFameBonusHolder(engine::Node* node, int level, int64_t percent);
    // Returns the size of the player's current level in points, whatever `level` is, or the fallback if that level has
    // no upper limit.
    std::string getPointsRequiredStringInALevel(int level, const std::string& fallback) const;
    // Starts the countdown to the season's end.
    void updateEndsInTimer(engine::Text* text);
    void replaceProfilePic(engine::Node* node);

    // Popups about the levels

    // Returns null if the event has no chips to pay.
    PopupPtr showLevelUpPopup(const std::shared_ptr<FutureEvent>& event);
    void showBenefitsPopup(int level, bool isSelf);
    void showInfoPopup();
    void showInfoPopupWithTabs();

    // The player's place in the leagues
    void showFameLadderPopup();
    void showInGameLeagueInfoPopup();
    void updateLeagueInformationInLadderPopup(engine::Node* node);

    // The end of a season: first the reward for the old level, then the new season's level.
    void showSeasonStartAndEndPopups(int oldLevel, int newLevel);
    void showSeasonEndPopup(int oldLevel, int newLevel);
    void showSeasonStartPopup(int level);
    // Notices at the upper edge of a table.
    void showInGameLevelupAnimation(engine::Node* parent);
    void showInGameCheckpointAnimation(engine::Node* parent);
    void showFamePointGainAnimOnMainMenu(engine::Node* parent, int level, int64_t points);
    // Texts of notifications that invite the player back. Empty if there is nothing to remind them of.
    std::string getFameLevelNotificationForCrossingcheckPoint() const;
    std::string getFameLevelNotificationForLevelUp() const;

private:
    FameSystemUIHelper() = default;
};
