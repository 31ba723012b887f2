/*
 * Shows the global rankings in a daily and a weekly tab. Setting up the popup, changing the tab
 * and a successful answer from the server all lead to refreshUIOnTabChange, which asks for fresh
 * data if needed and then fills the list from what the rankings manager holds. Until there is a
 * response, a status text and a spinner take the place of the list. Each fill clears the list and
 * builds its rows again from a template taken out of the scene.
 */
#include "Classes/social/RankingsPopup.h"

#include "Classes/social/ClientRankingsManager.h"
#include "Classes/social/RankingHelpPopup.h"
#include "Classes/social/RankingRows.h"
#include "Classes/social/RankingTile.h"
#include "app_core/account/RankingResponse.h"
#include "app_core/account/Rankings.h"
#include "app_core/events/SignalManager.h"
#include "app_core/settings/AppConfig.h"
#include "app_core/settings/Editions.h"
#include "app_core/settings/GameUserPreferences.h"
#include "app_core/text/LocalizationManager.h"
#include "app_core/ui_core/GameSoundManager.h"
#include "app_core/ui_core/PopupID.h"
#include "app_core/ui_core/PopupManager.h"
#include "app_core/ui_core/ZvAnimationUtils.h"
#include "app_core/ui_core/ZvSignalConnectionControllerNode.h"
#include "app_core/ui_core/ZvUI.h"
#include "engine/actions/Actions.h"
#include "engine/drawing/Sprite.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/CheckBox.h"
#include "engine/widgets/ScrollView.h"

namespace {

using GameUserPreferencesKeys::RANKING_HELP_OPENED;

constexpr uint8_t dimmerOpacity = 240;
constexpr uint8_t otherTabOpacity = 200;
constexpr float rowGap = 5;
constexpr engine::Size hintSize{30, 30};

// Ties a checkbox in the scene to the ranking that it selects. The popup goes through this table
// both to connect the checkboxes and to mark the current one.
struct Tab {
    const char* name;
    EScoreDurationType duration;
};
constexpr Tab tabs[] = {{"daily_rank_tab", EScoreDurationType::DAILY}, {"weekly_rank_tab", EScoreDurationType::WEEKLY}};

} // namespace

engine::RefPtr<RankingsPopup> RankingsPopup::create() {
    const auto popup = engine::makeAndInit<RankingsPopup>();
    if (!popup)
        return nullptr;
    popup->setBGLayerOpacity(dimmerOpacity);
    ZvSignalConnectionControllerNode::listen(
        popup.get(), SignalManager::onRankingDataFromServer,
        [self = popup.get()](const std::shared_ptr<RankingResponse>&, bool success) {
            // The response in the signal isn't used, as the refresh gets it from the rankings
            // manager. A failure replaces rows that are already on show with the message.
            if (success)
                self->refreshUIOnTabChange();
            else
                self->showStatus(false, "Could not connect to the server.\n Please check your internet connection..");
        });
    return popup;
}

engine::RefPtr<RankingsPopup> RankingsPopup::show() {
    return PopupManager::open(create(), PopupIDs::UNKNOWN);
}

SlideInPopup::AnimationCSBSpecs RankingsPopup::getSlideInOutAnimPaths() {
    return {getCSBFilePath(), "center_pop_in", "center_pop_out"};
}

void RankingsPopup::extractElementsFromCSB() {
    helpButton = attachButton("help_button");
    // Must agree with rateOf in RankingTile.cpp, which fills the last column with a percentage in
    // this edition and with the number of matches in the others.
    const bool countsRates = AppConfig::Ins().app_id == Editions::teenPatti;
    if (!countsRates) {
        ZvUI::setuiTextRecursive(bgNode, "win_rate_column_header", "MATCHES");
        ZvUI::setuiTextRecursive(bgNode, "wins_column_header", "TROPHIES");
    }
    ZvUI::setuiTextRecursive(bgNode, "title_text", countsRates ? "Global Rankings" : "Sit-N-Go Global Rankings");

    list = ZvUI::find<engine::ScrollView>(bgNode, "scroll_view");
    // The template has to be found before the list is emptied. Its reference then keeps it alive
    // outside the scene, to be cloned for each row.
    rowTemplate = list ? ZvUI::find<engine::Widget>(list, "rank_tile", false) : nullptr;
    if (list)
        list->removeAllChildren();
    for (const Tab& tab : tabs) {
        if (auto* box = ZvUI::find<engine::CheckBox>(bgNode, tab.name)) {
            // The tag carries the duration to onTabClick, so one handler serves both tabs.
            box->setTag(static_cast<int>(tab.duration));
            box->onEvent([this](engine::Widget* sender, int) { onTabClick(sender); });
        }
    }
    // The rotation is started once and goes on while the spinner is hidden. showStatus only
    // switches its visibility.
    if (engine::Node* spinner = ZvUI::findNodeWithName(bgNode, "spinner"))
        spinner->run(engine::forever(engine::rotateBy(1, 360)));
    showHintOnce();
    currentTab = EScoreDurationType::DAILY;
    refreshUIOnTabChange();
}

// Shows new players where the rules are explained.
void RankingsPopup::showHintOnce() {
    GameUserPreferences& preferences = GameUserPreferences::Inst();
    // Without a help button the preference isn't written, so the hint can still appear another
    // time.
    if (!helpButton || preferences.getBoolForKey(RANKING_HELP_OPENED, false))
        return;
    hint = ZvAnimationUtils::addArrowPointerToNode(helpButton, {1, 1}, hintSize);
    // Stored as soon as the hint is shown, whether or not the player then opens the help.
    preferences.setBoolForKey(RANKING_HELP_OPENED, true);
}

void RankingsPopup::onTabClick(engine::Widget* sender) {
    GameSoundManager::getInstance().playEffect("sounds/tap3.mp3");
    currentTab = static_cast<EScoreDurationType>(sender->tag());
    refreshUIOnTabChange();
}

void RankingsPopup::refreshUIOnTabChange() {
    ClientRankingsManager& rankings = ClientRankingsManager::getInstance();
    // This also runs after each successful answer, so it must not request data unconditionally, or
    // every answer would lead to another request.
    rankings.refreshDataIfNeeded();
    for (const Tab& tab : tabs) {
        if (auto* box = ZvUI::find<engine::CheckBox>(bgNode, tab.name)) {
            // Set for both boxes, so that they act as a pair: a tap on the current tab leaves it
            // selected, and the other one is cleared.
            box->setSelected(tab.duration == currentTab);
            box->setOpacity(tab.duration == currentTab ? 255 : otherTabOpacity);
        }
    }
    // A response that is already there is shown at once, even if the call above has just asked for
    // a newer one.
    if (const auto response = rankings.getRankingResponse())
        fill(*response);
    else
        showStatus(true, "Fetching data from server...");
}

void RankingsPopup::showStatus(bool spinning, const char* text) {
    if (list)
        list->removeAllChildren();
    ZvUI::findAndSetNodeVisible(bgNode, "spinner", spinning);
    // The text must not be null, as its first character is read here. An empty text hides the
    // label.
    ZvUI::findAndSetNodeVisible(bgNode, "spinner_text", *text != '\0');
    ZvUI::setuiTextRecursive(bgNode, "spinner_text", translated(text));
}

void RankingsPopup::fill(const RankingResponse& response) {
    // Clears the rows of the previous fill, so that they don't pile up. If this tab has no
    // ranking, the list stays empty.
    showStatus(false, "");
    const auto rankings = response.getRankings(currentTab);
    if (!list || !rowTemplate || !rankings)
        return;
    const std::vector<int> rows = RankingRows::of(*rankings);
    const engine::Size row = rowTemplate->size();
    const float pitch = row.height + rowGap;
    // At least as high as the view, so that a short list starts at the top instead of the bottom.
    // With a pitch of 60, three rows need 180, but in a view of 400 the height is 400 and the
    // first row is centered at 370.
    const float height = std::max(list->size().height, pitch * static_cast<float>(rows.size()));
    list->setInnerSize({list->size().width, height});
    for (size_t i = 0; i < rows.size(); ++i) {
        // A gap adds no tile, but its index still counts in the position, which leaves an empty
        // space one row high.
        if (rows[i] == RankingRows::gap)
            continue;
        const auto entry = static_cast<size_t>(rows[i]);
        const int64_t player = rankings->userIdList[entry];
        const auto tile = RankingTile::create(rowTemplate->clone());
        const float y = height - pitch * (static_cast<float>(i) + 0.5f);
        tile->setPosition(list->size().width / 2, y);
        list->addChild(tile);
        tile->show({.userId = player,
                    .rank = rankings->rankList[entry],
                    .user = response.getUserDetails(player),
                    .stats = response.getUserPeriodicStats(player, currentTab)});
        // isOwn is valid only after show has stored the place. The position is turned into percent
        // from the top: a row at 900 in a height of 1200 scrolls to 25.
        if (tile->isOwn())
            list->scrollTo((height - y) * 100 / height);
    }
}

void RankingsPopup::click(engine::Widget* sender, engine::ETouchPhase phase) {
    if (sender && sender == helpButton) {
        if (hint)
            hint->removeFromParent();
        // The hint was removed from the scene just before, so the pointer is cleared to keep a
        // second tap from using it.
        hint = nullptr;
        RankingHelpPopup::show();
    }
    SlideInPopup::click(sender, phase);
}
