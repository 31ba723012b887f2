#pragma once

#include "Classes/cards/VADHandClass.h"
#include "Classes/table/CardLayer.h"

#include <array>
#include <optional>

class ZvTimerControllerNode;

// A Blackjack table: the dealer at the top, the player at the bottom and another player on each side. Each has one row
// of cards or, after a split, two. It shows what the cards count, whose turn it is, what everybody decides, and what
// each set wins or loses. The positions come from one scene file.
//
// Relative seats are counted clockwise from the player's own, which is 0. A set is one row of cards. "Key" means 100 *
// the relative seat + the set.
class BlackJackCardLayer : public CardLayer {
public:
    using ActionType = VadBetActionClass::ActionType;

    static engine::RefPtr<BlackJackCardLayer> create() { return engine::makeAndInit<BlackJackCardLayer>(); }

    void onEnter() override;
    void update(float dt) override;
    virtual void initSignalConnections();

    // Positions

    engine::Vec2 getpositionForTableIndex(int seats, int relativeSeat) override;
    engine::Vec2 getPositionForBetLabel(const ManagerPtr& manager, const StatePtr& state, const HandPtr& hand,
                                        int set) override;
    float getRotationForBetLabel(const ManagerPtr& manager, const StatePtr& state, const HandPtr& hand,
                                 int set) override;
    float getScaleForBetLabel(const ManagerPtr& manager, const StatePtr& state, const HandPtr& hand, int set) override;
    engine::Vec2 getPositionForHand(const ManagerPtr& manager, const StatePtr& state, const HandPtr& hand, int set,
                                    int index, int count) override;
    engine::Color getColorForCard(const StatePtr& state, const std::shared_ptr<VadCardClass>& card,
                                  bool faceUp) override;
    uint8_t getOpacityForCard(const StatePtr& state, const std::shared_ptr<VadCardClass>& card, bool faceUp) override;
    float getRotationForHand(const HandPtr& hand, int cardId, int set) override;
    float getScaleForHand(int64_t handId) override;
    float getProfilePicScaleForHand(const HandPtr& hand) override;
    // Cards and bets are next to the pictures, so only the corners of the screen are free.
    engine::Rect getChatArea(const HandPtr& hand) override;
    // Returns where the chips land that are added to a bet.
    virtual engine::Vec2 getPositionForBetIncreaseAnim(const ManagerPtr& manager, const StatePtr& state,
                                                       const HandPtr& hand, int set);
    engine::Vec2 getPositionForHandPointer(const ManagerPtr& manager, const StatePtr& state, const HandPtr& hand,
                                           int set);

    // Updating the table

    // Counts the player's wins, which decide when the app asks for a rating.
    void checkAndShowRateApp() override;
    void addBG() override;
    // There is no pot, since the bets stay in front of the players.
    void addPotHolder() override {}
    void updateBetLabels() override;
    void checkAndStartTimer(ProfilePicSprite* seat, const HandPtr& hand) override;
    void updatePlayersUI() override;
    ProfilePicSprite* updateProfilePicAndUserName(const HandPtr& hand) override;
    void showWinnerAnimations() override;
    float getAnimationDelayForEachCard() override { return 0.3f; }

    static engine::RefPtr<engine::Node> createBetLabel();
    static void setAmountOnBetLabel(int64_t amount, engine::Node* label);
    // Returns whether the bet still lies on the table. Its label disappears when the chips start to fly away.
    bool shouldBetLabelBeVisible(int64_t handId, int set) const;

    // After a split, shows two places for the cards instead of one.
    void updateCardPlaces();

    // Signs that show how the round stands (BlackJackCardLayerSigns.cpp)

    void updateInsuranceStamps();
    void updateBlackjackStamps();
    void updateCardCounterOnHands();
    void updatePlaceYourBetUI(bool hide);
    void updateHandPointers();
    // Shows what the players have decided since the last state. With `ownOnly`, shows only the player's own decision.
    void updateCallouts(bool ownOnly);

    // Money (BlackJackCardLayerMoney.cpp)

    enum EMove : int { TO_WINNER = 0, TO_DEALER = 1, BACK = 2 };
    // The chips that move when a set is won, lost or returned. The label next to them first shows `stake`, then
    // `total`. A win also shows `gain` in green, a loss `total` in red.
    struct ChipMove {
        int64_t stake;
        int64_t total;
        int64_t gain;
        EMove way;
        bool isOwn;
    };
    void showMoneyMoveAnimationsBlackjack(engine::Vec2 dealer, engine::Vec2 bet, float rotation, engine::Vec2 seat,
                                          const ChipMove& move);
    void showMoneyMoveAnimationForBust();
    void showDealerBustAnim();
    void showChipAnimationInCaseOfBetIncrease(bool ownOnly);
    void showAllInAnims();
    void addLabelForWinLooseOrPush(engine::Vec2 at, const std::string& text, engine::Color color);
    void showMoneyMoveAnimationForPush(engine::Vec2 to, engine::Vec2 from);
    void showCoinFlyAnimTowardHand(const HandPtr& hand, int set, bool towardHand, float delay);

    BlackJackCardLayer();

protected:
    ~BlackJackCardLayer() override;

private:
    using StatusText = VADHandClass::StatusText;
    std::optional<OwnTurn> getOwnTurn() const override;

    struct CardCounter {
        engine::Node* node = nullptr;
        std::string text;
        engine::Vec2 target;
    };

    int getSeat(const HandPtr& hand) const;
    int getKey(const HandPtr& hand, int set) const { return 100 * getSeat(hand) + set; }
    // Returns the place of the set's cards, or null if it has none.
    engine::Node* getRow(const ManagerPtr& manager, const StatePtr& state, const HandPtr& hand, int set) const;
    // Returns the scale of the set's cards and their distances. Long rows are smaller than their place says.
    float getRowScale(const ManagerPtr& manager, const StatePtr& state, const HandPtr& hand, int set) const;
    // Returns a point near the first card of a set. The offset is that from the middle of a card whose place has the
    // scale 1. It's rotated like the row of cards.
    engine::Vec2 getPointAtCards(const HandPtr& hand, int set, engine::Vec2 offset);
    // Returns how the set has ended, or NONE until that is known.
    static StatusText getResult(const HandPtr& scoreHand, int set);
    static bool isWin(StatusText result);

    void onLocalAction(ActionType action);
    void setTextOnCardCounter(CardCounter& counter, int hardTotal, int softTotal, bool isBlackjack, engine::Vec2 target,
                              bool isNew);
    void showCallout(const HandPtr& hand, ActionType action);
    void moveChips(const HandPtr& hand, int set, const ChipMove& move);
    // Shows how the set ended. `tag` is a value of BlackJackCardLayerTesselUtils::ETag.
    void showResultTag(const HandPtr& hand, int set, int tag);
    void preloadEffects();

    engine::Node* sceneRoot = nullptr;
    engine::Node* dealerCardNode = nullptr;
    engine::Node* deckCardNode = nullptr;
    // The places of the cards at each relative seat. Element 0 is for the cards before a split, elements 1 and 2 are
    // for the two sets after it.
    std::array<std::array<engine::Node*, 3>, 3> handRowNodes{};
    // The nodes and stamps at each set: `betNodes`, `insuranceStampNodes` and `blackjackStampKeys` are indexed by
    // getKey(), and `cardCounters` by the ids of the hand and the set.
    std::map<int, engine::Node*> betNodes;
    std::map<int, engine::Node*> insuranceStampNodes;
    std::map<int, bool> blackjackStampKeys;
    std::map<std::string, CardCounter> cardCounters;
    // These arrays are indexed by the relative seat.
    std::array<bool, 3> handPointerShown{};
    std::array<int, 3> handPointerSetIndex{-1, -1, -1};
    std::array<bool, 3> allInAnimationShown{};
    ZvTimerControllerNode* placeYourBetTimer = nullptr;
    // When the device learned that players could bet, as a time of Clock::bootMicros.
    int64_t placeYourBetStart = 0;
    // All effects that a round can show. They're never displayed: keeping them here keeps their pictures in memory.
    std::vector<engine::RefPtr<engine::Node>> loadedEffects;
    ScopedConnection betActionConnection;
};
