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

    // These return the paths of badge pictures: for a league ("major"), or for a level within its league ("minor").
    // "Low res" ones are smaller.
    std::string getBadgeImagePathForLevel(int level) const;
    std::string getBadgeImageWithLabelPathForLevel(int level) const;
    std::string getMajorLevelAbbreviationImagePathForLevel(int level) const;
    std::string getMinorlevelBadgeImagePathForLevel(int level) const;
    std::string getLowResBadgeImagePathForMajorLevel(int level) const;
    std::string getLowResBadgeImagePathForMinorLevel(int level) const;
    std::string getMajorBadgeImagePathForSelf(bool lowRes) const;
    std::string getMinorBadgeImagePathForSelf(bool lowRes) const;

    // These return names in the player's language, such as "PRO II". getLevelNameAsStored() returns "Pro II", for use
    // in sentences.
    std::string getMajorLevelAbbreviation(int level) const;
    std::string getLevelNameString(int level, bool withSubLevel) const;
    std::string getLevelNameAsStored(int level) const;
    std::string getCurrentFameLevelName(bool withSubLevel) const;

    // Widgets

    void updateBadgeImageInNode(engine::Node* node, int level, bool showSubLevel, bool clipToBadge, bool showInfoButton,
                                bool withLabel);
    void setLevelBenefitFields(const std::shared_ptr<CurrencyLevelBenefits>& benefits, engine::Node* node,
                               bool withPlus);
    // Shows how many chips the player gets for reaching the level, and for still having it at the season's end.
    void updateRewardCurrencyLabels(int level, engine::Node* node);
    // Makes the node's "benefit_info_button" call showBenefitsPopup().
    void attachAllbenefitInfobutton(engine::Node* node, int level, bool isSelf);
    float getProgressBarPercentageForCurrentLevel() const;
    void updateFameProgressBar(engine::LoadingBar* bar);
    // Shows whether the player has passed the level's checkpoint, and so has enough points to keep the level at the
    // season's end. `state` is 1 if they have. `instant` skips the animation.
    void updateCheckPoint(engine::Node* node, int state, bool instant);
    void setCheckPointVisible(engine::Node* node, const DbCurrencyLevel* level, int64_t amount);
    void updateFameBonusHolder(engine::Node* node, int level, int64_t percent);
    // Returns how many points it takes to get from the start to the end of the player's current level, or the fallback
    // if the level has no upper limit. Ignores `level`.
    std::string getPointsRequiredStringInALevel(int level, const std::string& fallback) const;
    // Starts the countdown to the season's end.
    void updateEndsInTimer(engine::Text* text);
    void replaceProfilePic(engine::Node* node);

    // Popups about the levels

    // Shows the reward for a new level. Returns null if the event has no chips to pay.
    PopupPtr showLevelUpPopup(const std::shared_ptr<FutureEvent>& event);
    // Shows the benefits of the levels. `isSelf` means that `level` is the player's own, which is then highlighted.
    void showBenefitsPopup(int level, bool isSelf);
    void showInfoPopup();
    void showInfoPopupWithTabs();

    // The player's place in the leagues

    void showFameLadderPopup();
    void showInGameLeagueInfoPopup();
    void updateLeagueInformationInLadderPopup(engine::Node* node);

    // Shows the popups at the end of a season: first the reward for the old level, then the new season's level.
    void showSeasonStartAndEndPopups(int oldLevel, int newLevel);
    void showSeasonEndPopup(int oldLevel, int newLevel);
    void showSeasonStartPopup(int level);
    // Notices at the upper edge of a table.
    void showInGameLevelupAnimation(engine::Node* parent);
    void showInGameCheckpointAnimation(engine::Node* parent);
    void showFamePointGainAnimOnMainMenu(engine::Node* parent, int level, int64_t points);
    // These return texts for notifications that invite the player back, or an empty text if there is nothing to remind
    // them of.
    std::string getFameLevelNotificationForCrossingcheckPoint() const;
    std::string getFameLevelNotificationForLevelUp() const;

private:
    FameSystemUIHelper() = default;
};
