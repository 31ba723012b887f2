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

// Shows the battle pass: its panel in the quest popup with a tile for each tier, the popups that sell the pass, and the
// notification icons on other screens. Has no data members, since the nodes and BattlePassDataManager contain the
// state.
//
// A tile lights up when the animated progress bar reaches it, not as soon as the player gets the points.
class BattlePassUIHelper {
public:
    static BattlePassUIHelper& getInstance();

    // The panel. extractElements...() connects its buttons, and populate...() fills it. `tab` is the panel's tab in the
    // quest popup, and `tabs` controls all tabs there. If `rebuild` is true, all tiles are created again. Otherwise
    // they are updated, and the bar continues from its old value.
    void extractElementsOfCSBForBattlePassPanel(engine::Node* panel);
    void populateBattlePassPanel(engine::Node* panel, engine::Node* tab, bool rebuild, ZvTabsControllerNode* tabs);
    // Makes the panel update itself when the season or the player's level or collectables change. Does nothing if that
    // was set up before.
    void initializeSignals(engine::Node* panel, engine::Node* tab, ZvTabsControllerNode* tabs);
    void updateTimer(engine::Text* text, int64_t seconds);
    void updateUserTierProgress(engine::Node* block);
    // Does nothing unless the battle pass is the selected tab.
    void populateBattlePassScrollView(engine::Node* panel, bool rebuild, ZvTabsControllerNode* tabs);
    void fillProgressBarAndRepopulateTiles(engine::LoadingBar* bar, ZvScrollViewControllerNode* list);
    // Default pictures, for a season without its own.
    std::string getLocalPathForBattlePassBg() const;
    std::string getLocalPathForBattlePassBgTopBar() const;
    std::string getLocalPathForBattlePassBgSideBar() const;
    std::string getLocalPathForLowerTileBg() const;
    std::string getLocalPathForUpperTileBg() const;

    // Tiles. The lower part shows the free reward, the upper part the reward for level 1 of the pass.
    void fillTile(engine::Node* tile, ZvScrollViewControllerNode* list, int tier);
    void fillTilePart(engine::Node* part, ZvScrollViewControllerNode* list, int tier, int level);
    void setRewardUiImageTextureAndApplyShader(engine::Node* part, const GenericPrize::Prizes& prizes,
                                               const std::string& image, int tier, int shownTier, bool isClaimable,
                                               int userLevel, int level);
    bool doesUserHaveCollectable(const GenericPrize::Prizes& prizes) const;

    // Popups that sell the pass. showBattlePassPurchasePopup() opens the main one, unless the pass can't be bought.
    // showPurchasePopup() opens a small one next to a tile, at a position in world coordinates. Its button opens the
    // main one.
    void showBattlePassPurchasePopup();
    void showPurchasePopup(engine::Vec2 place);

    // Messages and animations for rewards that are already paid.
    void showRewardsAddedToast(const GenericPrize::Prizes& prizes);
    void showCurrencyRewardFlyAnim(engine::Node* source, const GenericPrize::Prizes& prizes);
    void showCollectablesRewardPopup(const GenericPrize::Prizes& prizes);

    // Shows or hides the tab's notification icons for a pending reward and for a new season.
    void updateClaimNotifAndNewSeasonNotifOnBattlePassTab(engine::Node* tab);
    // Shows the bonus that the pass adds to a gain, or hides `holder` if there is none.
    void updateBattlePassBonusHolder(engine::Node* holder, EBattlePassLevelBenefits benefit);
    void updateUIofMainMenuBattlePassButton(engine::Node* button);
    // Drops the cached pictures. Call it after the season's package was downloaded again.
    void removeTextureForBattlePassUI();

private:
    void collect(engine::Node* part, ZvScrollViewControllerNode* list, int tier, int level);
};
