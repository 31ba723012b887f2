#pragma once

// Pictures and texts of the season's pass.
class BattlePassUIHelper {
public:
    static BattlePassUIHelper& getInstance();

    // After its package was downloaded anew.
    void removeTextureForBattlePassUI();
};
