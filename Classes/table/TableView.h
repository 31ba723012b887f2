#pragma once

#include "engine/core/Color.h"
#include "engine/core/Rect.h"
#include "engine/core/Vec2.h"

#include <cstdint>
#include <memory>

class GameManager;
class VADGameStateClass;
class VADHandClass;
class VadCardClass;

// The table as the player sees it: which state it shows, and where everything is. Each game overrides what differs at
// its tables. The parts of a CardLayer know the table only through this class and the players' seats.
//
// Positions are computed for each state from the screen size. Relative seats are counted clockwise from the player's
// own, which is 0.
class TableView {
public:
    using StatePtr = std::shared_ptr<VADGameStateClass>;
    using HandPtr = std::shared_ptr<VADHandClass>;
    using ManagerPtr = std::shared_ptr<GameManager>;

    // Z order of everything above the cards.
    static constexpr int betLabelZ = 16000;
    static constexpr int flyingZ = 16001;
    static constexpr int effectZ = 16010;

    void setGameManager(const ManagerPtr& manager) { gameManager = manager; }
    const ManagerPtr& getGameManager() const { return gameManager; }

    // Returns the shown state, or null if there is no state or no GameManager.
    StatePtr currentState() const;
    // Returns the state that the player saw before, or null if they have missed something: they have just sat down or
    // were reconnected, the system had frozen the app, or the network has held messages back. Compare the two states to
    // find out what to announce or animate.
    StatePtr previousState() const;
    int64_t getOwnHandId() const;
    HandPtr getOwnHand() const;

    // Players and bets

    // Returns the relative seat of a hand. Spectators see the table from its first free seat.
    static int getRelativeTablePosIndex(const ManagerPtr& manager, const StatePtr& state, const HandPtr& hand);
    virtual engine::Vec2 getPositionForDealerTipBution();
    virtual engine::Vec2 getpositionForTableIndex(int seats, int relativeSeat);
    virtual engine::Vec2 getFoldAnimationPositionForTableIndex(int seats, int relativeSeat);
    virtual engine::Vec2 getPositionForPlayerHandScoreText(int seats, int relativeSeat);
    virtual float getProfilePicScaleForHand(const HandPtr& hand);
    // Returns the position of the label for the player's stake, as a fraction of their picture.
    static engine::Vec2 getStakeLabelPlace(int relativeSeat);
    virtual engine::Vec2 getPositionForBetLabel(const ManagerPtr& manager, const StatePtr& state, const HandPtr& hand,
                                                int index) = 0;
    virtual float getRotationForBetLabel(const ManagerPtr& manager, const StatePtr& state, const HandPtr& hand,
                                         int index);
    virtual float getScaleForBetLabel(const ManagerPtr& manager, const StatePtr& state, const HandPtr& hand, int index);
    // Returns the bet that is displayed in front of the player. Override it if the game moves bets into the pot
    // immediately.
    virtual int64_t getBetOnTable(const VADHandClass& hand) const;

    // Cards

    // Returns the position of a card, given its set, its index in the set, and the number of cards in that set. Index
    // -1 returns the position of the hand itself, where the player's picture is.
    virtual engine::Vec2 getPositionForHand(const ManagerPtr& manager, const StatePtr& state, const HandPtr& hand,
                                            int set, int index, int count);
    // Returns the position of the player's picture.
    engine::Vec2 getSeatPoint(const HandPtr& hand);
    // Returns where on the screen the player's chat lines may be. An empty area stands for the whole screen.
    virtual engine::Rect getChatArea(const HandPtr&) { return {}; }
    // Returns the position of a part of the table that the state stores as a hand, such as the pot, or (0, 0) if it
    // doesn't exist.
    engine::Vec2 getReferencePoint(int64_t handId);
    virtual engine::Color getColorForCard(const StatePtr& state, const std::shared_ptr<VadCardClass>& card,
                                          bool faceUp);
    virtual uint8_t getOpacityForCard(const StatePtr& state, const std::shared_ptr<VadCardClass>& card, bool faceUp);
    virtual float getRotationForHand(const HandPtr& hand, int cardId, int set);
    virtual float getScaleForHand(int64_t handId);
    virtual bool isCardMovableByTouch(const HandPtr& hand, int cardId);
    // Return the seconds for dealing one round of cards, and for dealing one card.
    virtual float getAnimationDelayForRound();
    virtual float getAnimationDelayForEachCard() { return 0.1f; }

protected:
    virtual ~TableView() = default;

    ManagerPtr gameManager;
    // True while the table shows a state whose predecessors the player has missed.
    bool hasMissedStates = false;
};
