/*
 * Shows the player's own level beside three tabs: a how-to text, a table of the levels and the
 * benefits of each league. The tab's tag ties it all together, as it is the key for the panels and
 * lists and is also set on the check boxes. While init runs, it collects these parts and then
 * applies the current tab to them. Later taps go through onTabClick to the same refresh. The lists
 * ask fillLevel and fillLeague to fill their rows, from the highest down.
 */
#include "Classes/world_tour/FameInfoPopupWithTabs.h"

#include "Classes/world_tour/FameParts.h"
#include "Classes/world_tour/FameSystemDataManager.h"
#include "Classes/world_tour/FameSystemUIHelper.h"
#include "app_core/account/UserDetailManager.h"
#include "app_core/account/UserNameUtil.h"
#include "app_core/settings/AppConfig.h"
#include "app_core/settings/Editions.h"
#include "app_core/text/LocalizationManager.h"
#include "app_core/text/Utils.h"
#include "app_core/ui_core/GameSoundManager.h"
#include "app_core/ui_core/PopupManager.h"
#include "app_core/ui_core/SimpleScrollViewWithCallbacks.h"
#include "app_core/ui_core/ZvUI.h"
#include "app_core/wallet/CurrencyLevelBenefitsDataManager.h"
#include "app_core/wallet/DbCurrencyLevel.h"
#include "app_core/wallet/UserCurrencyManager.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/CheckBox.h"
#include "engine/widgets/ScrollView.h"
#include "zvui/GenericTwoButtonPopupV2.h"

using namespace fame;

namespace {

// The highest level and the highest league, with which the popup's lists begin.
constexpr int topLevel = 25;
// Leagues count from 0, so this makes five.
constexpr int topLeague = 4;

struct Tab {
    int32_t tag;
    const char* checkBox;
    const char* panel;
};
// The names have to match the nodes in the scene file, including the spelling of "pintstable_tab".
constexpr Tab tabs[] = {
    {FameInfoPopupWithTabs::HOW_TO, "howto_tab", "FileNode_fame_main_popup_tabpanel_howto"},
    {FameInfoPopupWithTabs::POINTS_TABLE, "pintstable_tab", "FileNode_fame_main_popup_tabpanel_pointstable"},
    {FameInfoPopupWithTabs::BENEFITS, "benefits_tab", "FileNode_fame_main_popup_tabpanel_benefits"},
};

// Fills a row of the benefits list. Row 0 shows league 4 and row 4 shows league 0. The last
// sublevel of a league stands for the whole league, so its badge, name and benefits are shown.
void fillLeague(engine::Node* row, int index) {
    FameSystemUIHelper& helper = FameSystemUIHelper::getInstance();
    const FameSystemDataManager& levels = FameSystemDataManager::getInstance();
    const int league = topLeague - index;
    const int id = levels.getAbsoluteLevel(league, levels.subLevelsPerLeague - 1);
    // From row 5 on, the league would be negative, and no level is looked up.
    const auto level = league >= 0 ? levelOf(id) : nullptr;
    ZvUI::findAndSetNodeVisible(row, "benefit_info_button", false);
    if (!level)
        return;
    helper.updateBadgeImageInNode(row, id, false, false, false, false);
    helper.setLevelBenefitFields(CurrencyLevelBenefitsDataManager::getInstance().getBenefits(id), row, true);
    write(row, "fame_level_name", translated(Utils::toUpperCase(level->name)));
    write(row, "fame_level_name_0", translated(level->name));
    // The images count from 1, so league 4 uses Panel05.png.
    ZvUI::setuiImageTextureRecursive(row, "Image_Backer",
                                     "csd_resources/ui/fame_tier_ui/Panel0" + std::to_string(league + 1) + ".png");
    helper.attachAllbenefitInfobutton(row, id, false);
}

// Fills a row of the points table. Row 0 shows level 25, row 24 level 1. A row whose level isn't
// found is left as it is.
void fillLevel(engine::Node* row, int index) {
    FameSystemUIHelper& helper = FameSystemUIHelper::getInstance();
    const FameSystemDataManager& levels = FameSystemDataManager::getInstance();
    const int id = topLevel - index;
    const auto level = levelOf(id);
    if (!level)
        return;
    helper.updateBadgeImageInNode(row, id, true, false, false, false);
    write(row, "fame_level_name", helper.getLevelNameAsStored(id));
    // Both ends of the range count: a level from 100 to 199 has a target of 100. A maximum below 1
    // gives "N/A" instead of a number.
    write(row, "target_text", level->max < 1 ? translated("N/A") : shortAmount(level->max - level->min + 1));
    // Counted from the start of the level: with a minimum of 100 and a safe amount of 120, it
    // shows 20.
    write(row, "safety_zone_text", shortAmount(level->safeAmount - level->min));
    write(row, "league_safety_text", helper.getLevelNameAsStored(levels.getDemoteLevelFromCurrentLevel(id)));
    write(row, "promotion_reward_text", shortAmount(level->rewardAmount1));
    // Sets all five backgrounds, so the result doesn't depend on what the row showed before.
    for (int league = 0; league <= topLeague; ++league)
        ZvUI::findAndSetNodeVisible(row, "tile_bg_" + std::to_string(league),
                                    league == levels.getMajorLevelOfLevel(id));
}

} // namespace

engine::RefPtr<FameInfoPopupWithTabs> FameInfoPopupWithTabs::show() {
    return PopupManager::open(create(), PopupIDs::FAME_INFO_POPUP_WITH_TABS);
}

engine::RefPtr<FameInfoPopupWithTabs> FameInfoPopupWithTabs::create() {
    return engine::makeAndInit<FameInfoPopupWithTabs>();
}

bool FameInfoPopupWithTabs::init() {
    // The scene loaded below brings its own background node.
    hasBackground = false;
    if (!initWithBG("", false, ""))
        return false;
    rootNode = ZvUI::createNodeFromTessel("csd_resources/fame_popup_allinfo.csb");
    bgNode = ZvUI::findNodeWithName(rootNode, "bg", false);
    if (!bgNode)
        return false;
    addChild(rootNode);
    bgNode->setPosition(getPopUpPosition());
    closeButton = ZvUI::findAndAttachTesselButtonV2(
        bgNode, "close_button", [this](engine::Widget* sender, engine::ETouchPhase phase) { click(sender, phase); });
    ZvUI::alignNodeToFullScreenTopRight(closeButton, bgNode->size(), AppConfig::Ins().screenSize);
    ZvUI::translateAndFit(rootNode);

    fillLeftPanel();
    for (const Tab& tab : tabs) {
        // A panel that isn't found is stored as null, which refreshUIOnTabChange skips.
        tabPanels[tab.tag] = ZvUI::findNodeWithName(bgNode, tab.panel);
        auto* box = ZvUI::find<engine::CheckBox>(bgNode, tab.checkBox);
        if (!box)
            continue;
        // onTabClick and refreshUIOnTabChange recognize the tab by this tag.
        box->setTag(tab.tag);
        box->onEvent([this, box](engine::Widget*, int) { onTabClick(box); });
        tabCheckBoxes.push_back(box);
    }
    createAllBenefitsScrollView();
    // Other editions keep the text from the scene file.
    if (isTeenPattiEdition())
        write(tabPanels[HOW_TO], "Text_Header_0",
              translated("Play Teenpatti, Poker,\n World Tour, Chaadar\n& Variations."));
    else if (isBlackjackEdition())
        write(tabPanels[HOW_TO], "Text_Header_0", translated("Play Blackjack."));
    createPointsTableScrollView();
    // Has to come after the panels, check boxes and lists are collected, since it goes through
    // them to show the first tab.
    refreshUIOnTabChange();
    setBGLayerOpacity(255);
    ZvUI::runInnerLoopActionAnimationOnFileNodeChildren(this, "csd_resources/fame_main_popup.csb", "animation_Loop");
    return true;
}

void FameInfoPopupWithTabs::fillLeftPanel() {
    FameSystemUIHelper& helper = FameSystemUIHelper::getInstance();
    engine::Node* panel = ZvUI::findNodeWithName(bgNode, "Panel_LeftPanel");
    helper.replaceProfilePic(panel);
    if (UserDetailManager* player = UserDetailManager::inst())
        write(panel, "player_name_label", UserNameUtil::shorten(player->getName(), false));
    const int level = UserCurrencyManager::getInstance().getUserLevelInteger(currency);
    // Without a level, only the picture and the name are filled in.
    if (level == -1)
        return;
    helper.setLevelBenefitFields(CurrencyLevelBenefitsDataManager::getInstance().getBenefits(level), panel, true);
    ZvUI::findAndReplaceClipper(bgNode, "parent_panel_to_clip", "sprite_stencil_badge");
    helper.updateBadgeImageInNode(panel, level, true, false, false, false);
    write(panel, "self_level_name", helper.getLevelNameAsStored(level));
    ZvUI::scaleToFitUITextRecursiveUsingComExtension(panel, true);
}

// Creates the list's rows as copies of its first row. `fill` is called for each.
SimpleScrollViewWithCallbacks*
FameInfoPopupWithTabs::wrapList(ETab tab, const char* listName, int rows,
                                std::function<void(engine::Widget* row, int index)> fill) {
    // This reference keeps the list alive between its removal from the parent and its use in the
    // new grid.
    const engine::RefPtr<engine::ScrollView> list = ZvUI::find<engine::ScrollView>(bgNode, listName);
    if (!list)
        return nullptr;
    engine::Node* parent = list->parent();
    list->removeFromParentAndCleanup(false);
    const auto grid = SimpleScrollViewWithCallbacks::create(list);
    if (!grid)
        return nullptr;
    parent->addChild(grid);
    // As many tiles as rows means one tile in each row.
    grid->numberOfTilesCallback = grid->numberOfRowsCallback = [rows] { return rows; };
    grid->tileSetUpCallback = std::move(fill);
    // Needs the callbacks above, which tell it how many rows there are and how to fill them.
    grid->checkDataAndRefreshUI(false);
    tabScrollViews[tab] = grid;
    return grid;
}

void FameInfoPopupWithTabs::createAllBenefitsScrollView() {
    // One row for each full league: 25 levels with 5 in a league would give 5 rows. The division
    // drops a remainder.
    const auto levels = static_cast<int>(DbCurrencyLevel::getAllLevelsForCurrency(currency).size());
    wrapList(BENEFITS, "all_benefits_scroll_view", levels / FameSystemDataManager::getInstance().subLevelsPerLeague,
             fillLeague);
}

void FameInfoPopupWithTabs::createPointsTableScrollView() {
    wrapList(POINTS_TABLE, "points_table_scroll_view",
             static_cast<int>(DbCurrencyLevel::getAllLevelsForCurrency(currency).size()), fillLevel);
}

void FameInfoPopupWithTabs::onTabClick(engine::CheckBox* sender) {
    GameSoundManager::getInstance().playEffect("sounds/tap3.mp3", false);
    // A tap on a selected check box clears it, so the open tab has to be selected again before the
    // early return.
    sender->setSelected(true);
    if (sender->tag() == currentTab)
        return;
    currentTab = sender->tag();
    refreshUIOnTabChange();
}

void FameInfoPopupWithTabs::refreshUIOnTabChange() {
    for (engine::CheckBox* box : tabCheckBoxes) {
        const bool isOpen = box->tag() == currentTab;
        box->setSelected(isOpen);
        for (const char* name : {"glow", "text_glow"})
            ZvUI::findAndSetNodeVisible(box, name, isOpen);
        ZvUI::findAndSetNodeVisible(box, "text_non_glow", !isOpen);
    }
    for (const auto& [tag, panel] : tabPanels)
        if (panel)
            panel->setVisible(tag == currentTab);
    // The how-to tab has no list, and one that couldn't be wrapped isn't in the map either.
    if (const auto list = tabScrollViews.find(currentTab); list != tabScrollViews.end())
        list->second->checkDataAndRefreshUI(false);
}
