#include "Classes/world_tour/FameParts.h"
#include "Classes/world_tour/FameSystemDataManager.h"
#include "Classes/world_tour/FameSystemUIHelper.h"
#include "app_core/settings/AppConfig.h"
#include "app_core/settings/Editions.h"
#include "app_core/text/LocalizationManager.h"
#include "app_core/text/Utils.h"
#include "app_core/ui_core/UpperEdge.h"
#include "app_core/ui_core/ZvUI.h"
#include "app_core/wallet/CurrencyLevelBenefitsDataManager.h"
#include "app_core/wallet/DbCurrencyLevel.h"
#include "app_core/wallet/UserCurrencyManager.h"
#include "engine/widgets/Text.h"
#include "zvui/GenericTwoButtonPopupV2.h"

// The end of a season, the notices at a table, and the notifications that invite the player back.

using namespace fame;
using zvui::GenericTwoButtonPopupV2;

namespace {

// How long a notice is shown, which is the length of its animation.
constexpr float noticeSeconds = 4;

FameSystemUIHelper::PopupPtr showSeasonPopup(const char* file, const char* button) {
    const auto popup = GenericTwoButtonPopupV2::showSceneFile(file, button);
    if (!popup)
        return nullptr;
    popup->closeOnBack = false;
    return popup;
}

void showNotice(engine::Node* parent, const char* file) {
    UpperEdge::whenFree(parent, UpperEdge::LEAGUE, noticeSeconds, [parent, file] {
        const auto notice = ZvUI::getAnimatedNodeFromTessel(file, "level_up_drop_down", false, true);
        if (!notice)
            return;
        ZvUI::translateAndFit(notice);
        if (const int level = UserCurrencyManager::getInstance().getUserLevelInteger(currency); level != -1)
            write(notice, "league_name_label", FameSystemUIHelper::getInstance().getLevelNameAsStored(level));
        const engine::Size screen = AppConfig::Ins().screenSize;
        notice->setPosition((screen.width - notice->size().width) / 2, screen.height - notice->size().height);
        ZvUI::adjustAllListViewsSizeWithPrefix(notice, "listview_text.*");
        parent->addChild(notice);
        UpperEdge::hideBelowPopups(*notice);
    });
}

std::string reminder(const char* poker, const char* blackjack, const char* teenPatti, int level) {
    return Utils::fillPlaceholders(translated(isTeenPattiEdition()   ? teenPatti
                                              : isBlackjackEdition() ? blackjack
                                                                     : poker),
                                   {FameSystemUIHelper::getInstance().getLevelNameString(level, false)});
}

} // namespace

void FameSystemUIHelper::showSeasonStartAndEndPopups(int oldLevel, int newLevel) {
    // If no reward is pending for the old level, show only the new one.
    if (FameSystemDataManager::getInstance().getLevelOfDueSeasonReward() == -1)
        showSeasonStartPopup(newLevel);
    else
        showSeasonEndPopup(oldLevel, newLevel);
}

void FameSystemUIHelper::showSeasonEndPopup(int oldLevel, int newLevel) {
    const auto popup = showSeasonPopup("csd_resources/fame_popup_season_end.csb", "Collect");
    if (!popup)
        return;
    write(popup, "league_name_label", getLevelNameString(oldLevel, true));
    write(popup, "season_name_label", translated(FameSystemDataManager::getInstance().getPreviousSeasonName()));
    updateRewardCurrencyLabels(oldLevel, popup);
    updateBadgeImageInNode(popup, oldLevel, true, false, false, false);
    ZvUI::scaleToFitUITextRecursiveUsingComExtension(popup, true);
    popup->setClaimCallbackType2([newLevel](engine::Widget*) {
        FameSystemDataManager::getInstance().paySeasonReward();
        getInstance().showSeasonStartPopup(newLevel);
    });
}

void FameSystemUIHelper::showSeasonStartPopup(int level) {
    const auto popup = showSeasonPopup("csd_resources/fame_popup_season_begins.csb", "Continue");
    if (!popup)
        return;
    updateEndsInTimer(ZvUI::find<engine::Text>(popup, "season_end_timer"));
    setLevelBenefitFields(CurrencyLevelBenefitsDataManager::getInstance().getBenefits(level), popup, true);
    write(popup, "league_name_label", getLevelNameString(level, true));
    write(popup, "season_name_label", translated(FameSystemDataManager::getInstance().getCurrentSeasonName()));
    updateBadgeImageInNode(popup, level, true, false, false, false);
    ZvUI::scaleToFitUITextRecursiveUsingComExtension(popup, true);
    ZvUI::adjustAllListViewsSizeWithPrefix(popup, "listview_text.*");
}

void FameSystemUIHelper::showInGameLevelupAnimation(engine::Node* parent) {
    showNotice(parent, "csd_resources/fame_notif_levelup.csb");
}

void FameSystemUIHelper::showInGameCheckpointAnimation(engine::Node* parent) {
    showNotice(parent, "csd_resources/fame_notif_checkpoint.csb");
}

void FameSystemUIHelper::showFamePointGainAnimOnMainMenu(engine::Node* parent, int level, int64_t points) {
    UserCurrencyManager& wallet = UserCurrencyManager::getInstance();
    if (wallet.getPendingDeltaCurrencyToAnimate(currency) != 0) {
        engine::Node* panel = ZvUI::findNodeWithName(parent, "FileNode_layer_mainmenu_fame_stats_v2");
        for (const char* icon : {"fame_icon", "fame_icon_2"})
            ZvUI::setuiImageTextureRecursive(panel, icon, getBadgeImagePathForLevel(level));
        ZvUI::setuiTextRecursive(parent, "fame_delta_text", "+" + std::to_string(points));
        ZvUI::runInnerNonLoopActionOnFileNode(panel, "csd_resources/fame_holder_wallet_mainmenu.csb",
                                              "add_fame_points");
    }
    wallet.clearPendingDeltaCurrencyToAnimate(currency);
}

std::string FameSystemUIHelper::getFameLevelNotificationForCrossingcheckPoint() const {
    UserCurrencyManager& wallet = UserCurrencyManager::getInstance();
    const auto level = wallet.getUserLevel(currency);
    if (!level || level->levelId < 2 || wallet.getUserBalance(currency) >= level->safeAmount)
        return "";
    return reminder("Play Poker to stay in %s before the season ends.",
                    "Play Blackjack to stay in %s before the season ends.",
                    "Play Teen Patti to stay in %s before the season ends.", level->levelId);
}

std::string FameSystemUIHelper::getFameLevelNotificationForLevelUp() const {
    UserCurrencyManager& wallet = UserCurrencyManager::getInstance();
    const auto level = wallet.getUserLevel(currency);
    if (!level || !levelOf(level->levelId + 1) ||
        (level->levelId > 1 && wallet.getUserBalance(currency) < level->safeAmount))
        return "";
    return reminder("Play Poker to reach %s before the season ends.",
                    "Play Blackjack to reach %s before the season ends.",
                    "Play Teen Patti to reach %s before the season ends.", level->levelId + 1);
}
