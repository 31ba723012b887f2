#pragma once

#include "Classes/cards/VadBetActionClass.h"
#include "Classes/table/GameHUDLayer.h"

#include <array>

class PokerGameState;
class VADClientListClass;
namespace engine {
class CheckBox;
class FillSprite;
class ImageView;
class Slider;
class Text;
} // namespace engine

// The controls of a poker player and what they need to know: bets, choices made before their turn, the size of a raise,
// the strength of their hand, new chips when theirs are gone, and an overview of the last hand. For cash tables and
// tournaments.
class PokerHUDLayer : public GameHUDLayer {
public:
    using ActionType = VadBetActionClass::ActionType;

    static engine::RefPtr<PokerHUDLayer> create() { return engine::makeAndInit<PokerHUDLayer>(); }

    bool init() override;
    void update(float dt) override;
    void click(engine::Widget* sender, engine::ETouchPhase phase) override;

    void initSignalConnections() override;
    void setupGameLikeButton() override;
    bool isOwnTurn() const override;
    // Puts phrases on the chat buttons that match how the hand ended for the player.
    virtual void refreshChats();

    PokerHUDLayer();

protected:
    ~PokerHUDLayer() override;

private:
    struct View : GameHUDLayer::View {
        bool isOwnTurn() const;
        // Returns how much the player has to add to match the current bet of this betting round.
        int64_t toCall() const;
    };
    View look() const { return {GameHUDLayer::look()}; }

    void keepFinishedHand(const StatePtr& booked);
    void updateHistoryPointer(float dt);
    void showLastHand();
    void showStakes();
    void checkAndShowStakesInfo();
    void checkAndShowBlindChangeMsg();

    // The betting menu (PokerHUDLayerBetting.cpp)

    void initBettingMenu();
    void refreshBettingMenu();
    void showTurnButtons(const View& now);
    void showForwardBoxes(const View& now);
    std::array<engine::Button*, 6> getBetButtons() const;
    std::array<std::pair<engine::CheckBox*, ActionType>, 6> getForwardBoxes() const;
    void sendBet(const View& now, int64_t amount, ActionType action);
    void onForwardButtonClick(engine::Widget* sender, int event);

    // The raise panel (PokerHUDLayerRaise.cpp). Its amounts include what the player has already bet in this betting
    // round.
    void initRaiseSlider();
    void showSlider();
    void hideSlider();
    void refreshSlider(bool visible);
    void sliderEvent(engine::Widget* sender, int event);
    // Returns the highest total bet that any of the other players can afford in this betting round.
    int64_t getMaxAmountWithOthers() const;
    void setMinMaxSliderAmounts();
    void setCurrentRaiseSliderAmount(int64_t amount);
    void setCurrentRaiseSliderAmountPercent(int percent);
    void positionCurrentAmountLabel();
    void refreshSideAmountLabels();
    float getSliderLength() const;

    void initDerivedRaiseMenu();
    void refreshDerivedRaiseMenu();
    std::string getTextForMultiplier(const std::string& label, float multiplier) const;
    int64_t getRaiseAmountForDerivedRaiseButtons(const engine::Widget* button) const;
    void clickOnDerivedRaisedButtons(engine::Widget* sender, engine::ETouchPhase phase);
    void adjustSliderOnRaiseClick(const engine::Widget* button);

    // The strength of the player's hand (PokerHUDLayerStrength.cpp)

    void initHandStrength();
    void hideHandStrengthWithoutCards();
    // Updates the meter that shows the strength of the player's hand. Call it once all cards that affect the strength
    // are face up.
    void refreshHandStrength();
    void setHandStrengthText();

    engine::Node* hudRoot = nullptr;
    engine::Node* bettingMenuNode = nullptr;
    engine::Button* foldButton = nullptr;
    engine::Button* checkButton = nullptr;
    engine::Button* raiseButton = nullptr;
    engine::Button* callButton = nullptr;
    engine::Button* confirmButton = nullptr;
    engine::Button* allInButton = nullptr;
    engine::CheckBox* forwardFoldBox = nullptr;
    engine::CheckBox* forwardCheckFoldBox = nullptr;
    engine::CheckBox* forwardCheckBox = nullptr;
    engine::CheckBox* forwardCallBox = nullptr;
    engine::CheckBox* forwardAllInBox = nullptr;
    engine::CheckBox* forwardCallAnyBox = nullptr;
    // Milliseconds since 1970.
    int64_t lastOwnActionTimeMs = 0;

    engine::Node* sliderPanel = nullptr;
    std::array<engine::Button*, 2> sliderCloseButtons{};
    engine::Slider* raiseSlider = nullptr;
    engine::Text* raiseAmountLabel = nullptr;
    // The amount on the marker that moves along the slider.
    engine::Text* raiseAmountMarkerLabel = nullptr;
    int64_t sliderMinAmount = 0;
    int64_t sliderMaxAmount = 0;
    int64_t currentRaiseAmount = 0;

    // The buttons for preset raises, in the order of `readySizes` in the .cpp file, and their multipliers. The last
    // button is all-in and has no multiplier.
    std::array<engine::Button*, 7> derivedRaiseButtons{};
    std::array<float, 6> raiseMultipliers{};

    engine::Node* handStrengthNode = nullptr;
    engine::FillSprite* strengthProgress = nullptr;
    engine::Text* strengthLabel = nullptr;
    engine::ImageView* handNameImage = nullptr;
    float lastStrengthPercent = 0;
    std::string lastShownHandName;

    // The last finished hand, and the players who were at the table then.
    std::shared_ptr<PokerGameState> previousGameState;
    std::shared_ptr<const VADClientListClass> previousClientList;
    // True while the table shows the result of the hand that is stored in `previousGameState`.
    bool finishedHandKept = false;
    // Seconds for which the arrow at the history button is still shown.
    float historyPointerTimer = 0;
    bool historyPointerShown = false;
    bool stakesInfoShown = false;
    int64_t lastSmallBlind = -1;

    ScopedConnection infoConnection;
    ScopedConnection rankingConnection;
    ScopedConnection historyConnection;
    ScopedConnection userActionConnection;
    ScopedConnection openCardsConnection;
    ScopedConnection bookingConnection;
};
