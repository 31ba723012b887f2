/*
 * Decides whether a player may get a quest. It combines the shared eligibility check with tests
 * for quests alone: the clear-data requirement, the type and the rewards. The supported types are
 * collected on construction and searched for each quest. The getters for XP, coins and app version
 * hand the quest's criteria to the same shared helper.
 */
#include "Classes/quests/QuestEligibilityHelper.h"

#include "Classes/quests/Quest.h"
#include "app_core/content/UserEligibilityCheckHelper.h"
#include "app_core/settings/GameUserPreferences.h"

namespace {

using enum EQuestType;

// A type that is added to EQuestType must be added here as well, or its quests are refused.
constexpr EQuestType questTypes[] = {
    ROUND,          ROUND_2,       ROUND_3,      PLACE,         FRIEND_REQUEST, LEVEL_UP,      BET_ACTION,
    BALANCE_CHANGE, CHAADAR_LINES, CHAADAR_TURN, CHAADAR_SCORE, COLLECTABLE,    GIFT,          CHAT,
    EMOJI,          SIGN_IN,       REACH_LEVEL,  REACH_BALANCE, GAIN,           TRAVEL_POINTS, SPENDING};
// Types that aren't in EQuestType. Players can get quests of these types, but no event advances them.
constexpr int32_t typesWithoutEvent[] = {5, 7, 9, 10, 102, 103, 104, 105};

} // namespace

QuestEligibilityHelper& QuestEligibilityHelper::getInstance() {
    static QuestEligibilityHelper instance;
    return instance;
}

QuestEligibilityHelper::QuestEligibilityHelper() {
    intialize();
}

void QuestEligibilityHelper::intialize() {
    // Replaces the whole list, so another call doesn't add the types twice.
    supportedQuestTypes.assign(std::begin(questTypes), std::end(questTypes));
    // The enum has a fixed underlying type, so numbers without a name are valid values of it.
    for (const int32_t type : typesWithoutEvent)
        supportedQuestTypes.push_back(EQuestType{type});
}

bool QuestEligibilityHelper::doAllCriteriaMatch(const std::shared_ptr<Quest>& quest) const {
    // The null check must come first, since the quest is dereferenced right after it.
    if (!quest || !UserEligibilityCheckHelper::getInstance().doAllCriteriaMatch(quest->questEligibilityCriterionMap))
        return false;
    const int32_t cleared = getClearDataRequirement(*quest);
    // The preference gives 0 or 1, so a requirement of 2 would match nobody. Rewards were filtered
    // when the quest was read, so a quest whose prizes were all invalid fails here too.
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
    // Without this criterion the result is -1, which doAllCriteriaMatch takes as no requirement.
    return static_cast<int32_t>(quest.getQuestEligiblityCriterion("clearDataRequirement", -1));
}
