#pragma once

#include "Classes/lobby/Interval.h"
#include "Classes/lobby/LobbyButtons.h"

namespace engine {
class LoadingBar;
class Text;
} // namespace engine

// The bar at the top of the lobby: the player's chips, gems, XP and fame league, and buttons for the shop, the piggy
// bank, the inbox and the settings. Other classes use two of its nodes: LobbyProfile the picture, LobbyQuestIcons the
// battle pass.
class LobbyTopBar {
public:
    LobbyTopBar(engine::Node* lobby, LobbyButtons& buttons);

    // Call it in each frame. It counts the shown chips up to the balance.
    void update(float dt);
    // Returns whether the number of chips is still counting up to the new balance. Nothing should cover it meanwhile.
    bool areChipsArriving() const;

    void updateGems();
    void showXP(int64_t amount, int level);
    void updateFameUI();
    void updateInboxCount();

    // Starts the animations of the piggy bank and of the shop's discount. Call it when the player enters the lobby.
    void startAnimations();
    void checkAndShowPiggyBankAddCurrenyAnimation();
    // Shows how many fame points the player has gained since the last visit.
    void animateFamePoints();
    // Animates chips that fly from a button to the player's balance. They are added to the node `on`, or to this bar if
    // it's null.
    void flyChipsFrom(const engine::Button* button, engine::Node* on = nullptr);

private:
    void addShopButtons(engine::Node* bar, LobbyButtons& buttons);
    void addTopRightIcons(engine::Node* bar, LobbyButtons& buttons);
    void updateXPBar();
    void updateCoinBar(float dt);
    void updateCoinLabel();
    void updateGemTimer();
    void checkAndShowStoreDiscount();

    engine::Node* topLeftPanel = nullptr;
    engine::Node* chipsPanel = nullptr;
    engine::Node* piggyPanel = nullptr;
    engine::Node* fameStats = nullptr;
    engine::LoadingBar* xpProgress = nullptr;
    engine::LoadingBar* fameProgress = nullptr;
    engine::Text* coinLabel = nullptr;
    engine::Text* gemsLabel = nullptr;
    engine::Text* gemTimerLabel = nullptr;
    engine::Text* xpLabel = nullptr;
    engine::Text* xpLevelLabel = nullptr;
    engine::Text* fameLevelLabel = nullptr;
    engine::Button* getChipsButton = nullptr;
    engine::Button* getChipsSaleButton = nullptr;
    engine::Button* inboxButton = nullptr;

    // The number of chips on the label, which counts up to the balance.
    int64_t shownCoins = 0;
    // Seconds until `shownCoins` reaches the balance, or 0 if it isn't counting.
    float coinCountUpTimeLeft = 0;
    Interval storeDiscountCheck{0, 5};
};
