/*
 * Puts the pass's current state onto nodes that other screens hand in: a claim icon, a new-season
 * mark, a bonus text and the main menu button. The state comes from BattlePassDataManager and the
 * player's preferences, and none of it is stored here, so a node shows the state at the time of
 * the call and needs another call after a change. The last method drops the textures of the pass's
 * screens.
 */
#include "Classes/quests/BattlePassDataManager.h"
#include "Classes/quests/BattlePassUIHelper.h"
#include "app_core/events/GameClock.h"
#include "app_core/settings/AppConfig.h"
#include "app_core/settings/GameUserPreferences.h"
#include "app_core/text/LocalizationManager.h"
#include "app_core/text/Utils.h"
#include "app_core/ui_core/ZvUI.h"
#include "engine/drawing/Textures.h"

// The notification icons and bonuses of the battle pass on tabs, buttons and other screens.

using GameUserPreferencesKeys::SHOULD_SHOW_NEW_SEASON_NOTIF_ON_BATTLE_PASS_TAB;

namespace {

BattlePassDataManager& pass() {
    return BattlePassDataManager::getInstance();
}

bool isEnabled() {
    return AppConfig::Ins().battlepass_feature_enabled;
}

} // namespace

void BattlePassUIHelper::updateClaimNotifAndNewSeasonNotifOnBattlePassTab(engine::Node* tab) {
    if (!tab || !isEnabled())
        return;
    const auto season = pass().getConfig();
    // Both marks need a loaded and active season whose end time hasn't passed. If one of these
    // fails, both are hidden.
    const bool isOn = season && season->getIsActive() && !GameClock::isOver(season->seasonEndTime);
    if (engine::Node* icon = ZvUI::findNodeWithName(tab, "claim_icon")) {
        // Stop the previous run first, so that repeated calls don't pile up animations on the same
        // icon. A hidden icon then stays idle.
        icon->stopAll();
        icon->setVisible(isOn && !pass().getAllClaimableRewards().empty());
        if (icon->visible())
            ZvUI::runRepeatOrNonRepeatAnim(icon, "csd_resources/claim_icon.csb", false, true, "", "wobble_anim");
    }
    ZvUI::findAndSetNodeVisible(
        tab, "new_season_notif",
        isOn && GameUserPreferences::Inst().getBoolForKey(SHOULD_SHOW_NEW_SEASON_NOTIF_ON_BATTLE_PASS_TAB, false));
}

void BattlePassUIHelper::updateBattlePassBonusHolder(engine::Node* holder, EBattlePassLevelBenefits benefit) {
    if (!holder)
        return;
    const int64_t percent = isEnabled() ? pass().getBattlePassExtraPercenetForUser(benefit, 0) : 0;
    holder->setVisible(percent != 0);
    if (percent == 0)
        return;
    // The number is filled in after the translation, so one translated text serves every
    // percentage.
    ZvUI::setuiTextRecursive(holder, "battle_pass_bonus_value_text",
                             Utils::fillPlaceholders(translated("BONUS  +%s%%"), {std::to_string(percent)}));
}

void BattlePassUIHelper::updateUIofMainMenuBattlePassButton(engine::Node* button) {
    const auto season = pass().getConfig();
    if (!button || !season)
        return;
    button->setVisible(season->getIsActive());
    ZvUI::setuiImageTextureRecursive(button, "bp_button_image", pass().getMainMenuButtonImagePath());
}

void BattlePassUIHelper::removeTextureForBattlePassUI() {
    // The paths are asked for now, so a texture is dropped only if the manager still names the
    // file from which it was loaded.
    for (const std::string& path :
         {pass().getBattlePassBackgroundTopBarImagePath(), pass().getBattlePassBackgroundSideBarImagePath(),
          pass().getBattlePassBackgroundImagePath(), pass().getBppIconImagePath(), pass().getBppRewardIconImagePath(),
          pass().getMainMenuButtonImagePath()})
        engine::textures().remove(path);
}
