#pragma once

#include "Classes/cards/VadBetActionClass.h"
#include "Classes/table/GameHUDLayer.h"

#include <array>

namespace engine {
class CheckBox;
class Text;
} // namespace engine

// The controls of a Blackjack player: bet chips and deal; hit, stand, split and double; take insurance. Each tap
// changes the displayed state immediately, before the server has responded. The rules are behind a tab at the edge.
class BlackJackHUDLayer : public GameHUDLayer {
public:
    using ActionType = VadBetActionClass::ActionType;

    static engine::RefPtr<BlackJackHUDLayer> create() { return engine::makeAndInit<BlackJackHUDLayer>(); }

    bool init() override;
    void update(float dt) override;
    void click(engine::Widget* sender, engine::ETouchPhase phase) override;
    // The back key closes the rules first.
    void onKeyReleased(int key, engine::KeyEvent* event) override;
    void initSignalConnections() override;
    bool isOwnTurn() const override;

    void refreshBettingMenu();
    // Returns how many chips a tap on the button adds to the bet. The last button adds everything that the player has.
    int64_t getAmountForChipButton(const engine::Widget* button) const;
    void refreshChipsUI();
    void setMinimumBetAndRefreshUI();
    // Returns the index in `amounts` (see the .cpp file) of the largest chip that isn't worth more than `value`, or 0
    // if there is none.
    static int getIndexInAmountArray(int64_t value);

    BlackJackHUDLayer();

protected:
    ~BlackJackHUDLayer() override;

    // Returns false, since players of this game always choose the amount themselves.
    bool checkAndDoAutoBuyIn() override { return false; }
    void onBoughtIn() override { setMinimumBetAndRefreshUI(); }

private:
    void populateFromCSBFile();
    void addRulesButton();
    void onCheckBoxClick(engine::Widget* sender, int event);
    void removeAllBetOptions();
    void showTurnButtons(const View& now);
    void setInsurancePopupShown(bool isAsked);

    // These send the player's choice. They return the resulting action, or NONE if nothing was decided.
    ActionType changeBet(const View& now, int64_t amount);
    ActionType answerInsurance(const View& now, bool insures);
    ActionType deal(const View& now);
    // Stores the decision in the displayed state, for the set of cards whose turn it is. The player then waits for the
    // server.
    void decide(const View& now, ActionType action);

    // The smallest chip that is offered, as an index into `amounts` in the .cpp file.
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
