#pragma once

#include "Classes/cards/VadBetActionClass.h"
#include "Classes/table/GameHUDLayer.h"

#include <array>

namespace engine {
class CheckBox;
class Text;
} // namespace engine

// What a Blackjack player can do: bet with chips and deal; hit, stand, split and double; insure himself. Each press
// changes the shown state at once, before the server has answered. The rules wait behind a tab at the edge.
class BlackJackHUDLayer : public GameHUDLayer {
public:
    using ActionType = VadBetActionClass::ActionType;

    static engine::RefPtr<BlackJackHUDLayer> create() { return engine::makeAndInit<BlackJackHUDLayer>(); }

    bool init() override;
    void update(float dt) override;
    void click(engine::Widget* sender, engine::ETouchPhase phase) override;
    void initSignalConnections() override;
    bool isOwnTurn() const override;

    void refreshBettingMenu();
    // What a tap on the chip adds to the bet; the last one is all that the player has.
    int64_t getAmountForChipButton(const engine::Widget* button) const;
    void refreshChipsUI();
    void setMinimumBetAndRefreshUI();
    // Of the largest chip that is worth no more; 0 when there is none.
    static int getIndexInAmountArray(int64_t value);

    BlackJackHUDLayer();

protected:
    ~BlackJackHUDLayer() override;

    // He chooses how much.
    bool checkAndDoAutoBuyIn() override { return false; }
    void onBoughtIn() override { setMinimumBetAndRefreshUI(); }

private:
    void populateFromCSBFile();
    void addRulesButton();
    void onCheckBoxClick(engine::Widget* sender, int event);
    void removeAllBetOptions();
    void showTurnButtons(const View& now);
    void setInsurancePopupShown(bool isAsked);

    // Each changes the shown state and sends. They answer what was decided, NONE when nothing was.
    ActionType changeBet(const View& now, int64_t amount);
    ActionType answerInsurance(const View& now, bool insures);
    ActionType deal(const View& now);
    // Notes the decision of a set, after which the player waits.
    void decide(const View& now, ActionType action);

    // Into amounts of the source.
    int minimumBetIndex = 0;
    engine::Node* chipContainer = nullptr;
    std::array<engine::Button*, 4> chipButtons{};
    std::array<engine::Text*, 4> chipLabels{};
    engine::Button* clearButton = nullptr;
    engine::Button* dealButton = nullptr;
    engine::Button* hitButton = nullptr;
    engine::Button* standButton = nullptr;
    engine::Button* splitButton = nullptr;
    engine::Button* doubleButton = nullptr;
    engine::Button* yesButton = nullptr;
    engine::Button* noButton = nullptr;
    engine::Node* insuranceSprite = nullptr;
    engine::Node* rulesPanel = nullptr;
    engine::CheckBox* rulesTab = nullptr;
    bool isInsurancePopupShown = false;

    ScopedConnection betActionConnection;
    ScopedConnection hudInfoConnection;
};
