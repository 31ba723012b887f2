#pragma once

#include "Classes/cards/VadBetActionClass.h"
#include "Classes/table/ChipFlights.h"
#include "Classes/table/OwnTurnReminder.h"
#include "app_core/events/Signal.h"
#include "app_core/ui_core/ZvLayer.h"

#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <tuple>
#include <vector>

class CardSprite;
class ClientInfo;
class GameManager;
class InGameGift;
class InGameTableLayer;
class ProfilePicSprite;
class SocialUserInfoPopup;
class UsersRoomStats;
class VADGameStateClass;
class VADHandClass;
class VadCardClass;
class ZvLabelWithBackground;
enum class ENumericSystem : int32_t;
namespace engine {
class Timeline;
}

// Draws the table: its seats, cards, bets and pot, and everything that flies between them. Each game derives its own
// layer, which defines the positions and adds sounds and results.
//
// Each new game state runs once through the steps below, in the next update(). Positions are computed for each state
// from the screen size. Relative seats are counted clockwise from the player's own, which is 0.
class CardLayer : public ZvLayer {
public:
    using StatePtr = std::shared_ptr<VADGameStateClass>;
    using HandPtr = std::shared_ptr<VADHandClass>;
    using ManagerPtr = std::shared_ptr<GameManager>;

    // Z order of everything above the cards.
    static constexpr int betLabelZ = 16000;
    static constexpr int flyingZ = 16001;
    static constexpr int effectZ = 16010;
    // The back of the cards, unless a downloaded picture replaces it.
    static constexpr const char* cardBackImage = "csd_resources/ui/cards/back.png";

    bool init() override;
    void onEnter() override;
    void onExit() override;
    void update(float dt) override;
    bool canAdsBeShown() override { return true; }
    void click(engine::Widget* sender, engine::ETouchPhase phase) override;

    // Positions, rotations, scales and colours
    virtual engine::Vec2 getPositionForDealerTipBution();
    virtual engine::Vec2 getpositionForTableIndex(int seats, int relativeSeat);
    virtual engine::Vec2 getFoldAnimationPositionForTableIndex(int seats, int relativeSeat);
    virtual engine::Vec2 getPositionForPlayerHandScoreText(int seats, int relativeSeat);
    virtual engine::Vec2 getPositionForBetLabel(const ManagerPtr& manager, const StatePtr& state, const HandPtr& hand,
                                                int index) = 0;
    virtual float getRotationForBetLabel(const ManagerPtr& manager, const StatePtr& state, const HandPtr& hand,
                                         int index);
    virtual float getScaleForBetLabel(const ManagerPtr& manager, const StatePtr& state, const HandPtr& hand, int index);
    // Returns the position of a card, given its set, its index in the set, and the number of cards there. Index -1
    // returns the position of the hand itself, where the player's picture is.
    virtual engine::Vec2 getPositionForHand(const ManagerPtr& manager, const StatePtr& state, const HandPtr& hand,
                                            int set, int index, int count);
    virtual engine::Color getColorForCard(const StatePtr& state, const std::shared_ptr<VadCardClass>& card,
                                          bool faceUp);
    virtual uint8_t getOpacityForCard(const StatePtr& state, const std::shared_ptr<VadCardClass>& card, bool faceUp);
    virtual float getRotationForHand(const HandPtr& hand, int cardId, int set);
    virtual float getScaleForHand(int64_t handId);
    virtual float getProfilePicScaleForHand(const HandPtr& hand);
    // Returns the relative seat of a hand. Spectators see the table from its first free seat.
    static int getRelativeTablePosIndex(const ManagerPtr& manager, const StatePtr& state, const HandPtr& hand);

    // Steps for each new state, and functions that they call
    virtual void updateMoneyInPreferences();
    virtual void checkAndAddFutureEventForIncompleteSitngoGameInbetweenGame() {}
    // Called after the player has gained chips, which is a good moment to ask for a rating.
    virtual void checkAndShowRateApp() = 0;
    virtual bool isCardMovableByTouch(const HandPtr& hand, int cardId);
    // Returns whether the next state may be shown. It needn't wait for moving cards, since they can change their
    // targets.
    virtual bool prevGameStateProcessedCompletely() { return true; }
    virtual void updatePlayersUI();
    virtual void addBG();
    virtual void addPotHolder();
    virtual void updateCards();
    // Called for each new state, and again when the last card has been turned.
    virtual void highlightCards() {}
    virtual void updateBetLabels();
    virtual void showChipsStackAnimationForBetting() {}
    // Starts or stops the timer ring of a seat, depending on whose turn it is.
    virtual void checkAndStartTimer(ProfilePicSprite* seat, const HandPtr& hand) = 0;
    virtual ProfilePicSprite* updateProfilePicAndUserName(const HandPtr& hand);
    // Compares the last two states, and plays the sounds and animations of new bets, folds and deals.
    virtual void playSoundsBasedOnPreviousGameState() = 0;
    virtual void showWinnerAnimations() = 0;
    virtual void showAllPlayerHandScoreTextOnEveryAllIn() {}
    // Seconds to deal one round of cards, and to deal one card.
    virtual float getAnimationDelayForRound();
    virtual float getAnimationDelayForEachCard() { return 0.1f; }
    virtual void showDealerChatMessage() {}
    virtual void showGoodCardsInHandAnimation() {}
    virtual void showGameStateRelatedToastMessages() {}
    virtual void updateSocialUserInfoPopup(SocialUserInfoPopup*) {}

    // Called by GameManager
    void setGameManager(const ManagerPtr& manager) { gameManager = manager; }
    void gameStateFromServer() { hasNewGameState = true; }
    // Makes the next state place all cards without animation.
    void triggerInstantCardMove() { instantCardMovePending = true; }
    void onChatMessageFromServer(const std::string& text, int64_t senderId);
    void onChatEmojiFromServer(int64_t emojiId, int64_t senderId, int64_t suggestionId);
    void onGameLikeMessageFromServer(int64_t senderId, const std::vector<int64_t>& receiverIds);
    // A receiver of -1 means everybody.
    void onInGameGiftFromServer(const std::shared_ptr<InGameGift>& gift, int64_t senderId, int64_t receiverId);
    void onUsersRoomStats(const std::shared_ptr<UsersRoomStats>&) {}

    // Seats, cards and pot

    // Returns null if the owner of that hand has no seat.
    ProfilePicSprite* getProfilePicWithHandId(int64_t handId) const;
    const std::vector<ProfilePicSprite*>& getProfilePics() const { return profilePics; }
    CardSprite* addCardWithId(int cardId);
    void moveAllCardsToFinalTransformInstantly();
    // Returns whether all open cards of the state have been turned. Until then, nothing may reveal how good the hands
    // are.
    bool doCardsLieOpen() const;
    void setPotVisible(bool visible);
    void disableTimerForClientHand();
    // Returns -1 if the hand isn't at the table.
    int getBetLabelKey(int64_t handId, int index) const;
    ZvLabelWithBackground* getBetLabelFromMap(int64_t handId, int index) const;

    // Effects (everything that flies is removed automatically)
    void showCardShuffleAnimation();
    void showFoldAnimation(engine::Vec2 from);
    void doShowAllInAnimation(engine::Vec2 at);
    void showWinnerAnimationOnProfile(ProfilePicSprite* seat, float scale);
    virtual void showTurnAnimation(ProfilePicSprite*) {}
    // Flies an amount from one point to another. `delay` is the seconds before the start, `hold` the seconds before it
    // fades at the end. `chips` is updated on the way, so that the amounts on the table stay correct.
    void showMoneyMoveAnimation(int64_t amount, engine::Vec2 from, engine::Vec2 to, float delay, engine::Color color,
                                float hold, const ChipFlightPtr& chips = nullptr);
    // Flies one winner's part of the pot to their seat. Call it for each index in `winners`. First all parts line up,
    // then they fly one after the other.
    void showMoneyMoveAnimationV2(int64_t amount, const std::vector<HandPtr>& winners, int index,
                                  ProfilePicSprite* winnerSeat, const ChipFlightPtr& chips = nullptr);
    void showGiftMoveAnimation(const std::shared_ptr<InGameGift>& gift, engine::Vec2 from, engine::Vec2 to,
                               float delay);
    // Makes the cards in `cardIds` blink for the number of `times`, and dims those in `dimmedIds` meanwhile.
    void highlightOnceCardsWithIDs(const std::vector<int16_t>& cardIds, const std::vector<int16_t>& dimmedIds,
                                   float fadeTime, int times, float delay);
    // Makes these cards glow, and no others.
    void highlightConstantCardsWithIDs(const std::vector<int16_t>& cardIds);
    void showFamePointLevelUpAnimation(int oldLevel, int newLevel);
    void giftButtonClicked(engine::Widget* sender);

    CardLayer();

protected:
    ~CardLayer() override;

    // Swaps the cards that two sprites show. The sprites stay where they are.
    void exchangeCards(int cardId, int otherId);
    // Removes the previous result, and calls `show` once all open cards have been turned. If the next hand begins
    // before that, `show` is never called.
    void tellResult(std::function<void()> show);
    // Shows the winner after `delay` seconds, unless they have left by then. The sound follows `soundDelay` seconds
    // later.
    void showWinnerLater(int64_t handId, float scale, float delay, const std::string& sound, float soundDelay = 0);
    // Makes a node part of the displayed result. It's removed with the first state of the next hand. Ignores null.
    void keepForResult(engine::Node* node);
    // Returns the seconds between two winners, so that all are shown before the next hand.
    static float getWinnerStep(size_t winners);

    // Returns the shown state, or null if there is no state or no GameManager.
    StatePtr currentState() const;
    int64_t getOwnHandId() const;
    HandPtr getOwnHand() const;
    // Returns true once for each turn of the player. `phase` is the phase in which the game's turns take place.
    bool isOwnTurnNew(int32_t phase);
    // Returns the position of the label for the player's stake, as a fraction of their picture.
    static engine::Vec2 getStakeLabelPlace(int relativeSeat);
    // Returns the position of the player's picture.
    engine::Vec2 getSeatPoint(const HandPtr& hand);
    // Returns the position of one of the table's own hands, such as the pot, or (0, 0) if it doesn't exist.
    engine::Vec2 getReferencePoint(int64_t handId);
    void setBetLabelInMap(ZvLabelWithBackground* label, int64_t handId, int index);
    // Returns the bet that is displayed in front of the player. Override it if the game moves bets into the pot
    // immediately.
    virtual int64_t getBetOnTable(const VADHandClass& hand) const;
    // Shows chips flying between two places, after the game state has moved them. The amount at the destination
    // includes them only once they have landed.
    void moveChips(int64_t amount, ChipPlace from, ChipPlace to, float delay = 0);
    // Keeps a winner's part of the pot in the displayed pot until it starts to fly. Pass the returned object to
    // showMoneyMoveAnimationV2().
    ChipFlightPtr keepShareInPot(int64_t amount, int64_t winnerId);
    engine::RefPtr<engine::Node> createPotHolder(int64_t amount, int64_t travelPoints, bool showTravelPoints);
    // Starts the timer ring of a seat, counting from the moment when the device first received the turn. Returns false
    // if it's already running.
    bool startTurnTimer(ProfilePicSprite& seat, int64_t milliseconds) const;
    void updateMyFamePointsLevel();
    // If a tournament has just taken the player's entry fee, shows a message and returns true.
    bool tellEntry(ENumericSystem numbers);

    bool hasNewGameState = false;
    InGameTableLayer* tableBackgroundLayer = nullptr;
    engine::Node* potHolder = nullptr;
    engine::Node* potChipsStack = nullptr;
    ChipFlights chipFlights;
    // Contains all cards of the table. Their tags are the card ids.
    engine::Node* cardsNode = nullptr;
    std::vector<ProfilePicSprite*> profilePics;
    // Labels of the bets. The key is 100 * relative seat + card set (see getBetLabelKey).
    std::map<int, ZvLabelWithBackground*> betLabels;
    ManagerPtr gameManager;

private:
    // Where a player's messages and gifts start to fly. Messages show the name, which is empty if the screen already
    // shows who the sender is.
    struct Sender {
        engine::Vec2 point;
        std::string name;
    };
    // Returns nothing before the first state.
    std::optional<Sender> findSender(int64_t senderId);
    void refresh();
    void endResultIfOver();
    void tellWhatCardsShow();
    void updatePot();
    // Add and update a heap of chips next to an amount. The larger the amount, the higher the heap.
    static engine::Node* addChipHeap(engine::Node& holder);
    void updateChipHeap(engine::Node* heap, int64_t amount);
    void showWhereChipsLie();
    void showStack(ProfilePicSprite& seat);
    engine::Vec2 getChipPoint(ChipPlace where);
    void checkAndSetPotVisible();
    void updateUserQuests();
    static engine::RefPtr<CardSprite> makeCard(int cardId);
    CardSprite* findOrAddCard(int cardId);
    void turnCardsInPlace(const VADGameStateClass& state);
    void updateCardLook(CardSprite& sprite, const HandPtr& hand, const std::shared_ptr<VadCardClass>& card,
                        float delay);
    ProfilePicSprite* addSeat(const HandPtr& hand, const std::shared_ptr<ClientInfo>& client);
    void updatePicture(ProfilePicSprite& seat, const HandPtr& hand, const std::shared_ptr<ClientInfo>& client);
    void updateFameBadge(ProfilePicSprite& seat, const ClientInfo& client);
    void useDownloadedCardBack(engine::Node* root) const;
    void onUserAction(VadBetActionClass::ActionType action);

    // Card ids of the last state. The key consists of the hand's id, the card set and the index in the set.
    std::map<std::tuple<int64_t, int, int>, int> lyingCards;
    // Sprites for a whole deck, created in advance. Index 0 is card 1. Used ones are null.
    std::vector<engine::RefPtr<CardSprite>> freshCards;
    bool instantCardMovePending = false;
    OwnTurnReminder ownTurnReminder;
    // Start of the player's last turn, by the server's clock.
    int64_t lastOwnTurn = -1;
    bool cardsAreTold = true;
    std::function<void()> resultToTell;
    std::vector<engine::RefPtr<engine::Node>> resultNodes;
    // True while the level-up animation runs, which replaces the player's badge.
    bool fameLevelUpRunning = false;
    engine::RefPtr<engine::Node> shuffleAnimNode;
    engine::RefPtr<engine::Timeline> shuffleAnimTimeline;
    engine::RefPtr<engine::Timeline> winnerAnimTimeline;
    ScopedConnection userActionConnection;
    ScopedConnection localBetConnection;
    ScopedConnection handStrengthConnection;
    ScopedConnection currencyConnection;
};
