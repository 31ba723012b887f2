#include "Classes/quests/BattlePassUIHelper.h"

// The pass is missing: it has no pictures.

BattlePassUIHelper& BattlePassUIHelper::getInstance() {
    static BattlePassUIHelper instance;
    return instance;
}

void BattlePassUIHelper::removeTextureForBattlePassUI() {}
