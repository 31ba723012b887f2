#pragma once

#include <cstdint>

class ZvTabsControllerNode;
enum class EBattlePassLevelBenefits : int32_t;
namespace engine {
class Node;
}

// Pictures and texts of the season's pass.
class BattlePassUIHelper {
public:
    static BattlePassUIHelper& getInstance();

    // The line that says what the pass adds to a gain.
    void updateBattlePassBonusHolder(engine::Node* holder, EBattlePassLevelBenefits benefit);
    // The panel in the quests' popup: first its buttons, then its content, with all tiles anew when asked.
    void extractElementsOfCSBForBattlePassPanel(engine::Node* panel);
    void populateBattlePassPanel(engine::Node* panel, engine::Node* tab, bool rebuild, ZvTabsControllerNode* tabs);
    void updateClaimNotifAndNewSeasonNotifOnBattlePassTab(engine::Node* tab);
    // After its package was downloaded anew.
    void removeTextureForBattlePassUI();
};
