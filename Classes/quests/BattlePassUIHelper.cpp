#include "Classes/quests/BattlePassUIHelper.h"

#include "engine/nodes/Node.h"

// The pass is missing: it has no pictures, adds nothing, and its panel keeps what its scene file says.

BattlePassUIHelper& BattlePassUIHelper::getInstance() {
    static BattlePassUIHelper instance;
    return instance;
}

void BattlePassUIHelper::updateBattlePassBonusHolder(engine::Node* holder, EBattlePassLevelBenefits) {
    if (holder)
        holder->setVisible(false);
}

void BattlePassUIHelper::extractElementsOfCSBForBattlePassPanel(engine::Node*) {}

void BattlePassUIHelper::populateBattlePassPanel(engine::Node*, engine::Node*, bool, ZvTabsControllerNode*) {}

void BattlePassUIHelper::updateClaimNotifAndNewSeasonNotifOnBattlePassTab(engine::Node*) {}

void BattlePassUIHelper::removeTextureForBattlePassUI() {}
