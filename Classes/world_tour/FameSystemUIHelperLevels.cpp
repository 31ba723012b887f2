#include "Classes/world_tour/FameInfoPopupWithTabs.h"
#include "Classes/world_tour/FameParts.h"
#include "Classes/world_tour/FameSystemController.h"
#include "Classes/world_tour/FameSystemDataManager.h"
#include "Classes/world_tour/FameSystemUIHelper.h"
#include "app_core/account/UserDetailManager.h"
#include "app_core/account/UserNameUtil.h"
#include "app_core/events/FutureEvent.h"
#include "app_core/text/LocalizationManager.h"
#include "app_core/text/Utils.h"
#include "app_core/ui_core/ZvUI.h"
#include "app_core/wallet/CurrencyLevelBenefitsDataManager.h"
#include "app_core/wallet/DbCurrencyLevel.h"
#include "app_core/wallet/UserCurrencyManager.h"
#include "engine/widgets/Text.h"
#include "zvui/GenericTwoButtonPopupV2.h"

// The popups that explain the levels, and the one that pays the reward for a new level.

using namespace fame;
using zvui::GenericTwoButtonPopupV2;

namespace {

std::shared_ptr<CurrencyLevelBenefits> benefitsOf(int level) {
    return CurrencyLevelBenefitsDataManager::getInstance().getBenefits(level);
}

} // namespace

FameSystemUIHelper::PopupPtr FameSystemUIHelper::showLevelUpPopup(const std::shared_ptr<FutureEvent>& event) {
    const auto level =
        DbCurrencyLevel::getLevelByAmount(currency, UserCurrencyManager::getInstance().getUserBalance(currency));
    const auto benefits = level ? benefitsOf(level->levelId) : nullptr;
    const int64_t chips =
        event ? GenericPrize::getCurrencyPrizeFromVector(event->rewards, static_cast<int32_t>(ECurrency::COIN)) : 0;
    if (!benefits || chips == 0)
        return nullptr;
    const auto popup = GenericTwoButtonPopupV2::showSceneFile("csd_resources/fame_popup_levelup.csb",
                                                              translated("CLAIM"), PopupIDs::FAME_LEVEL_UP_POPUP);
    if (!popup)
        return nullptr;
    popup->closeOnBack = false;

    const std::string name = getLevelNameString(level->levelId, true);
    write(popup, "tier_name_label_bottom",
          Utils::fillPlaceholders(translated("%s!"), {translated(Utils::toUpperCase(level->name))}));
    write(popup, "bm_tier_name", Utils::fillPlaceholders(translated("%s League!"), {name}));
    if (UserDetailManager* player = UserDetailManager::inst()) {
        const std::string playerName = UserNameUtil::shorten(player->getName(), true);
        write(popup, "player_name_label", playerName);
        // The name may need a font with other characters.
        LocalizationManager::getInstance().setFontAndStringForUIText(
            ZvUI::find<engine::Text>(popup, "player_name_label"), playerName);
    }
    putOwnPicture(ZvUI::findNodeWithName(popup, "dummy_profile"));
    for (const char* panel : {"panel_new_tier_1", "panel_new_tier_2"})
        updateBadgeImageInNode(ZvUI::findNodeWithName(popup, panel), level->levelId, true, false, false, false);
    setLevelBenefitFields(benefits, popup, true);
    write(popup, "reward_chips_amount_label", shortAmount(chips));
    ZvUI::scaleToFitUITextRecursiveUsingComExtension(popup, true);
    ZvUI::adjustAllListViewsSizeWithPrefix(popup, "text_listview.*");

    popup->setClaimCallbackType2([event](engine::Widget*) { FameSystemController::getInstance().claimLevelUp(event); });
    return popup;
}

void FameSystemUIHelper::showBenefitsPopup(int level, bool isSelf) {
    const auto popup = GenericTwoButtonPopupV2::showSceneFile("csd_resources/fame_popup_benefits.csb", "",
                                                              PopupIDs::FAME_BENEFITS_POPUP);
    if (!popup)
        return;
    const FameSystemDataManager& levels = FameSystemDataManager::getInstance();
    for (int step = 0; step < levels.subLevelsPerLeague; ++step) {
        engine::Node* tile = ZvUI::findOptional(popup, "benefits_tile_" + std::to_string(step));
        const int shown = levels.getAbsoluteLevel(levels.getMajorLevelOfLevel(level), step);
        setLevelBenefitFields(benefitsOf(shown), tile, true);
        updateRewardCurrencyLabels(shown, tile);
        updateBadgeImageInNode(tile, shown, true, false, false, false);
        ZvUI::findAndSetNodeVisible(tile, "bg_highlighter", isSelf && shown == level);
    }
    updateBadgeImageInNode(ZvUI::findNodeWithName(popup, "FileNode_layer_fame_shield"), level, isSelf, false, false,
                           false);
    if (const auto row = levelOf(level))
        write(popup, "self_level_name", translated(row->name));
    ZvUI::findAndSetNodeVisible(popup, "self_level_name", isSelf);
    ZvUI::scaleToFitUITextRecursiveUsingComExtension(popup, true);
}

void FameSystemUIHelper::showInfoPopup() {
    GenericTwoButtonPopupV2::showSceneFile("csd_resources/layer_fame_info_popup.csb");
}

void FameSystemUIHelper::showInfoPopupWithTabs() {
    const auto popup = FameInfoPopupWithTabs::show();
    if (!popup)
        return;
    closeWithSeason(popup);
    updateEndsInTimer(ZvUI::find<engine::Text>(popup, "season_end_timer"));
}
