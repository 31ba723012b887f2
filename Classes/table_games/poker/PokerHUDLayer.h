#pragma once

#include "Classes/cards/VadBetActionClass.h"
#include "Classes/server/VADClientListClass.h"
#include "Classes/table/BaseHUDLayer.h"
#include "app_core/Signal.h"

#include <array>

class BuyInSettingsPopup;
class PokerGameState;
class VADGameStateClass;
class VADHandClass;

namespace engine {
class CheckBox;
class ImageView;
class Slider;
} // namespace engine

// What a poker player can do and needs to know: the bets, his choice ahead of the turn, the raise, how strong his hand
// is, new chips when his are gone, and the last hand to read again. Serves cash tables and tournaments.
class PokerHUDLayer : public BaseHUDLayer {
public:
    using ActionType = VadBetActionClass::ActionType;

    static engine::RefPtr<PokerHUDLayer> create() { return engine::makeAndInit<PokerHUDLayer>(); }

    bool init() override;
    void onEnter() override;
    void onExit() override;
    void update(float dt) override;
    // The common HUD answers the back key.
    void onKeyReleased(int, engine::KeyEvent*) override {}
    void click(engine::Widget* sender, engine::ETouchPhase phase) override;

    void initSignalConnections() override;
    void checkAndShowBuyIn() override;
    void onBankruptcyNotice() override;
    void onRoomRankingMsgFromServer(int place, int64_t prize, int unused) override;
    void setupGameLikeButton() override;
    // The phrases on the chat buttons, by how the hand ended for the player.
    virtual void refreshChats();

private:
    using StatePtr = std::shared_ptr<VADGameStateClass>;
    using HandPtr = std::shared_ptr<VADHandClass>;

    // The state that shows, with the hands that most decisions look at; any of them may be missing.
    struct View;
    View view() const;

    void keepFinishedHand();
    void updateHistoryPointer(float dt);
    void showLastHand();
    void showStakes();
    void checkAndShowStakesInfo();
    void checkAndShowBlindChangeMsg();

    // --- The betting menu (PokerHUDLayerBetting.cpp) ---
    void initBettingMenu();
    void refreshBettingMenu();
    void showTurnButtons(const View& now);
    void showForwardBoxes(const View& now);
    bool isAnyButtonShown() const;
    void sendBet(const View& now, int64_t amount, ActionType action);
    void onForwardButtonClick(engine::Widget* sender, int event);

    // --- The raise panel (PokerHUDLayerRaise.cpp). Amounts are totals of the betting round. ---
    void initRaiseSlider();
    void showSlider();
    void hideSlider();
    void refreshSlider(bool visible);
    void sliderEvent(engine::Widget* sender, int event);
    int64_t getMaxAmountWithOthers() const;
    void setMinMaxSliderAmounts();
    void setCurrentRaiseSliderAmount(int64_t amount);
    void setCurrentRaiseSliderAmountPercent(int percent);
    void positionCurrentAmountLabel();
    void refreshSideAmountLabels();
    float sliderLength() const;

    void refreshDerivedRaiseMenu();
    std::string getTextForMultiplier(const std::string& label, float multiplier) const;
    int64_t getRaiseAmountForDerivedRaiseButtons(const engine::Widget* button) const;
    void clickOnDerivedRaisedButtons(engine::Widget* sender, engine::ETouchPhase phase);
    void adjustSliderOnRaiseClick(engine::Widget* sender);

    // --- The strength of the own hand (PokerHUDLayerStrength.cpp) ---
    void refreshHandStrength();
    void setHandStrengthText();
    void onHandStrengthInfoButtonClicked(engine::Widget* sender, engine::ETouchPhase phase);

    // --- New chips (PokerHUDLayerBuyIn.cpp) ---
    void answerBankruptcy();
    bool checkAndDoAutoBuyIn();
    void offerPurchase(int64_t chips, int64_t lowest);
    void onBuyInSettingPopupOKClicked(BuyInSettingsPopup* popup);
    bool buyIn(int64_t amount);
    bool canAnswerBuyIn() const;
    // The smallest buy-in with which the room gives the player a seat again.
    int64_t getLowestUsefulBuyIn() const;
    void leaveTable();

    engine::RefPtr<engine::Node> hudRoot;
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
    // On the marker that travels along the slider.
    engine::Text* raiseAmountMarkerLabel = nullptr;
    int64_t sliderMinAmount = 0;
    int64_t sliderMaxAmount = 0;
    int64_t currentRaiseAmount = 0;

    engine::Node* derivedMenuNode = nullptr;
    // In the order of the table in the source; the last is all-in and has no multiplier.
    std::array<engine::Button*, 7> derivedRaiseButtons{};
    std::array<float, 6> raiseMultipliers{};

    engine::Node* handStrengthNode = nullptr;
    engine::Node* strengthProgress = nullptr;
    engine::Text* strengthLabel = nullptr;
    engine::Button* handStrengthInfoButton = nullptr;
    engine::ImageView* handNameImage = nullptr;
    float lastStrengthPercent = 0;
    int lastShownStatusText = -1;

    // The last finished hand, and who sat at the table then.
    std::shared_ptr<PokerGameState> previousGameState;
    std::shared_ptr<const VADClientListClass> previousClientList;
    // Seconds for which an arrow still points at the history button.
    float historyPointerTimer = 0;
    bool historyPointerShown = false;

    bool roomRankingShown = false;
    bool stakesInfoShown = false;
    int64_t lastSmallBlind = -1;

    // The room has told the player that he is out of chips, and he has not bought in since.
    bool buyInDue = false;
    // Bought in, and not back in the game yet. Notices of that time belong to the bankruptcy that is answered.
    bool waitsForSeat = false;
    engine::RefPtr<BuyInSettingsPopup> buyInPopup;

    ScopedConnection infoConnection;
    ScopedConnection historyConnection;
    ScopedConnection betActionConnection;
};
