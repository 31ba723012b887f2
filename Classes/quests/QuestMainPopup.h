#pragma once

#include "Classes/quests/UserQuest.h"
#include "app_core/ui_core/SlideInPopup.h"
#include "app_core/wallet/GenericPrize.h"

class Quest;
class ZvScrollViewControllerNode;
class ZvTabsControllerNode;
enum class EQuestDurationType : int32_t;
enum class EQuestTileIconType : int32_t;
namespace engine {
class LoadingBar;
class Text;
} // namespace engine

// Shows the player's quests, one tile for each, and the battle pass in a second tab. The player can see their progress,
// open the screen where a quest is played, collect rewards, skip quests and buy more.
class QuestMainPopup : public SlideInPopup {
public:
    enum class EQuestMainPopupTab : int32_t { QUESTS = 0, BATTLE_PASS = 1 };
    enum class EQuestTileSpecType : int32_t {
        NONE = 0,
        RUNNING_QUEST = 1,
        // Not used yet. Neither is LOCKED_QUEST.
        BATTLE_PASS_ACTIVATION = 2,
        PURCHASE_BATCH = 3,
        LOCKED_QUEST = 4,
    };
    struct QuestTileSpec {
        EQuestTileSpecType tileType = EQuestTileSpecType::NONE;
        // -1 for a tile without a quest.
        int32_t questId = -1;
    };

    static engine::RefPtr<QuestMainPopup> show(EQuestMainPopupTab tab);
    static engine::RefPtr<QuestMainPopup> create(EQuestMainPopupTab tab);
    using SlideInPopup::init;
    virtual bool init(EQuestMainPopupTab tab);
    void initSignalConnections();

    std::string getCSBFilePath() override;
    AnimationCSBSpecs getSlideInOutAnimPaths() override;
    void setInAndOutPositions() override;
    void extractElementsFromCSB() override;
    void refreshUIAndTranslations() override;
    void click(engine::Widget* sender, engine::ETouchPhase phase) override;
    void onSlideOutComplete() override;
    void update(float dt) override;

    // The list: first the offer of more quests, then the daily quests, then the weekly ones.
    void populateQuestsScrollView(engine::Node* panel);
    void fillTileSpecVec();
    void arrangeTileSpecVec();
    void fillAndArrangeTileSpecVec();
    QuestTileSpec checkAndGetTileSpecFromVec(int index) const;
    static bool shouldShowPurchaseQuestTile(EQuestDurationType duration);
    // Marks all quests as seen, so that they aren't tagged as new any more.
    static void clearNewUserQuestRelatedFutureEvents();

    // Tiles
    void updateRunningQuestTile(engine::Node* tile, int index, ZvScrollViewControllerNode* list);
    void updatePurchaseQuestTile(engine::Node* tile, int index);
    static void setIconOnTile(engine::Node* tile, EQuestTileIconType type);
    static bool shouldShowNewQuestTag(int32_t questId);
    // Animates the bar from the progress that the player saw last to the current progress.
    static void updateProgressBarOnTile(engine::Node* tile, engine::LoadingBar* bar,
                                        const std::shared_ptr<Quest>& quest,
                                        const std::shared_ptr<UserQuest>& userQuest);
    static void updateRewardOnTile(engine::Node* node, const GenericPrize& prize);
    static void setButtonsVisiblityBasedOnTimer(engine::Node* tile, bool visible);
    static void addTimer(engine::Node* tile, engine::Text* text, int64_t seconds, const std::string& endText);
    static void animateRewardSectionToClaimedIfRequired(engine::Node* node, EUserQuestStatus status);

    // Actions of the buttons
    void clickOnGoButton(int32_t destination, const std::string& infoText);
    void claim(int32_t questId);
    static void showRewardCollectAnimation(const GenericPrize::Prizes& prizes,
                                           const std::vector<engine::Vec2>& startPoints);
    // Offers the missing gems or chips for sale.
    static void handleInSufficientBalanceCase(const GenericPrize::Prizes& prices);

    // Popups
    void showSkipQuestPopup(int64_t skipsLeft, int32_t questId, const GenericPrize::Prizes& prices);
    void showPurchaseQuestPopup(const GenericPrize::Prizes& prices, EQuestDurationType duration);
    // If the player has completed all quests of a batch, opens a popup that says what comes next.
    void checkAndShowBatchCompletePopup(EQuestDurationType duration, float delay);
    static bool isAllUserQuestDoneAvailableInOneDuration(EQuestDurationType duration);
    static void showQuestInfoPopup(const std::string& text);

private:
    // Rebuilds the list in a later frame, since the sender of a signal may be on one of its tiles. Waits until the
    // animation of a collected reward has ended.
    void refreshSoon() { isRefreshDue = true; }
    int indexOf(int32_t questId) const;
    void updateButtonsOnTile(engine::Node* tile, const std::shared_ptr<Quest>& quest, EUserQuestStatus status);
    void repopulateTileOf(int32_t questId);
    void showTab(const std::string& tabName);
    void skip(int32_t questId, const GenericPrize::Prizes& prices);
    void purchase(const GenericPrize::Prizes& prices, EQuestDurationType duration);
    void showBatchCompletePopup(EQuestDurationType duration, const std::string& title, const std::string& text);

    EQuestMainPopupTab initialTab = EQuestMainPopupTab::QUESTS;
    ZvTabsControllerNode* tabs = nullptr;
    ZvScrollViewControllerNode* questList = nullptr;
    engine::Node* questsPanel = nullptr;
    engine::Node* battlePassPanel = nullptr;
    engine::Node* battlePassTab = nullptr;
    bool isBattlePassPanelStale = false;
    std::vector<QuestTileSpec> tileSpecs;
    bool isRefreshDue = false;
    // Seconds that remain of the animation of the last collected reward.
    float claimSeconds = 0;
};
