#include "Classes/quests/QuestEligibilityHelper.h"

#include "Classes/quests/Quest.h"
#include "app_core/content/UserEligibilityCheckHelper.h"
#include "app_core/settings/GameUserPreferences.h"

namespace {

constexpr int32_t questTypes[] = {1,  2,  4,  5,  6,  7,   9,   10,  11,  12,  31,  50,  51,  52, 61,
                                  71, 72, 73, 76, 15, 100, 101, 102, 103, 104, 105, 201, 202, 203};

} // namespace

QuestEligibilityHelper& QuestEligibilityHelper::getInstance() {
    static QuestEligibilityHelper instance;
    return instance;
}

QuestEligibilityHelper::QuestEligibilityHelper() {
    intialize();
}

void QuestEligibilityHelper::intialize() {
    supportedQuestTypes.insert(supportedQuestTypes.end(), std::begin(questTypes), std::end(questTypes));
}

bool QuestEligibilityHelper::doAllCriteriaMatch(const std::shared_ptr<Quest>& quest) const {
    if (!quest || !UserEligibilityCheckHelper::getInstance().doAllCriteriaMatch(quest->questEligibilityCriterionMap))
        return false;
    const int32_t cleared = getClearDataRequirement(*quest);
    return (cleared < 0 || cleared == (GameUserPreferences::Inst().didClearData() ? 1 : 0)) &&
           std::ranges::find(supportedQuestTypes, quest->questType) != supportedQuestTypes.end() &&
           !quest->rewards.empty();
}

int64_t QuestEligibilityHelper::getMinXPForQuest(const Quest& quest) const {
    return UserEligibilityCheckHelper::getInstance().getMinXPCriterion(quest.questEligibilityCriterionMap);
}

int64_t QuestEligibilityHelper::getMaxXPForQuest(const Quest& quest) const {
    return UserEligibilityCheckHelper::getInstance().getMaxXPCriterion(quest.questEligibilityCriterionMap);
}

int64_t QuestEligibilityHelper::getMinCoinsForQuest(const Quest& quest) const {
    return UserEligibilityCheckHelper::getInstance().getMinCoinsCriterion(quest.questEligibilityCriterionMap);
}

int64_t QuestEligibilityHelper::getMaxCoinsForQuest(const Quest& quest) const {
    return UserEligibilityCheckHelper::getInstance().getMaxCoinsCriterion(quest.questEligibilityCriterionMap);
}

int32_t QuestEligibilityHelper::getMinAppVersionForQuest(const Quest& quest) const {
    return UserEligibilityCheckHelper::getInstance().getMinAppVersionCriterion(quest.questEligibilityCriterionMap);
}

int32_t QuestEligibilityHelper::getMaxAppVersionForQuest(const Quest& quest) const {
    return UserEligibilityCheckHelper::getInstance().getMaxAppVersionCriterion(quest.questEligibilityCriterionMap);
}

int32_t QuestEligibilityHelper::getClearDataRequirement(const Quest& quest) const {
    return static_cast<int32_t>(quest.getQuestEligiblityCriterion("clearDataRequirement", -1));
}
