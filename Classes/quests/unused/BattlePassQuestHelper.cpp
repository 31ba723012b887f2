#include "Classes/quests/unused/BattlePassQuestHelper.h"

#include "Classes/quests/UserQuestsDataManager.h"
#include "app_core/settings/AppConfig.h"
#include "app_core/settings/GameUserPreferences.h"

BattlePassQuestHelper* BattlePassQuestHelper::getInstance() {
    static BattlePassQuestHelper instance;
    return AppConfig::Ins().battlepass_feature_enabled ? &instance : nullptr;
}

bool BattlePassQuestHelper::hasBattlePass() const {
    return AppConfig::Ins().battlepass_feature_enabled &&
           GameUserPreferences::Inst().getBoolForKey(GameUserPreferencesKeys::HAS_BATTLE_PASS, false);
}

bool BattlePassQuestHelper::isABattlePassUserQuest(int32_t questId) const {
    return AppConfig::Ins().battlepass_feature_enabled &&
           std::ranges::any_of(UserQuestsDataManager::getInstance().getUserQuestExtraDataVector(),
                               [&](const auto& data) {
                                   return data->questID == questId && data->dataType == 0 && data->dataValue == 0;
                               });
}
