#pragma once

#include "app_core/wallet/GenericPrize.h"

class ZvScrollViewControllerNode;
class ZvTabsControllerNode;
enum class EBattlePassLevelBenefits : int32_t;
namespace engine {
class LoadingBar;
class Node;
class Text;
struct Vec2;
} // namespace engine

// Shows the season's pass: its panel in the quests' popup, with a tile for each tier, what the pass costs and brings,
// and its marks on other screens. Remembers nothing; all of it stands in the nodes and in BattlePassDataManager.
//
// A tile is drawn for the points that the player has seen so far: it lights up when the bar reaches it.
class BattlePassUIHelper {
public:
    static BattlePassUIHelper& getInstance();

    // The panel: first its buttons, then its content, with all tiles anew when asked, else with the bar running on.
    void extractElementsOfCSBForBattlePassPanel(engine::Node* panel);
    void populateBattlePassPanel(engine::Node* panel, engine::Node* tab, bool rebuild, ZvTabsControllerNode* tabs);
    // Once for each panel.
    void initializeSignals(engine::Node* panel, engine::Node* tab, ZvTabsControllerNode* tabs);
    void updateTimer(engine::Text* text, int64_t seconds);
    void updateUserTierProgress(engine::Node* block);
    // Only while the pass is the selected tab.
    void populateBattlePassScrollView(engine::Node* panel, bool rebuild, ZvTabsControllerNode* tabs);
    void fillProgressBarAndRepopulateTiles(engine::LoadingBar* bar, ZvScrollViewControllerNode* list);
    // What shows where the season has no pictures of its own.
    std::string getLocalPathForBattlePassBg() const;
    std::string getLocalPathForBattlePassBgTopBar() const;
    std::string getLocalPathForBattlePassBgSideBar() const;
    std::string getLocalPathForLowerTileBg() const;
    std::string getLocalPathForUpperTileBg() const;

    // Tiles. The lower part is everybody's, the upper one belongs to the first level of the pass.
    void fillTile(engine::Node* tile, ZvScrollViewControllerNode* list, int tier);
    void fillTilePart(engine::Node* part, ZvScrollViewControllerNode* list, int tier, int level);
    void setRewardUiImageTextureAndApplyShader(engine::Node* part, const GenericPrize::Prizes& prizes,
                                               const std::string& image, int tier, int shownTier, bool isClaimable,
                                               int userLevel, int level);
    bool doesUserHaveCollectable(const GenericPrize::Prizes& prizes) const;

    // The offer of the pass. Nothing opens while it can't be bought. The second one stands on a tile, at that place of
    // the world, and leads to the first.
    void showBattlePassPurchasePopup();
    void showPurchasePopup(engine::Vec2 place);

    // What the player got; he has it already.
    void showRewardsAddedToast(const GenericPrize::Prizes& prizes);
    void showCurrencyRewardFlyAnim(engine::Node* source, const GenericPrize::Prizes& prizes);
    void showCollectablesRewardPopup(const GenericPrize::Prizes& prizes);

    // Marks for a reward that waits, and for a new season.
    void updateClaimNotifAndNewSeasonNotifOnBattlePassTab(engine::Node* tab);
    // The line that says what the pass adds to a gain.
    void updateBattlePassBonusHolder(engine::Node* holder, EBattlePassLevelBenefits benefit);
    void updateUIofMainMenuBattlePassButton(engine::Node* button);
    // After the season's package was downloaded anew.
    void removeTextureForBattlePassUI();

private:
    void collect(engine::Node* part, ZvScrollViewControllerNode* list, int tier, int level);
};
