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

// The table itself, for every game: its seats around the player, cards, bets and pot, and all that flies between them.
// A game derives its own layer, says where things lie, and adds its sounds and results.
//
// Each new game state runs through the steps below once, in the frame after it came. Places are computed with each
// state from the size of the screen. Seats count from the player's own, 0, clockwise.
class CardLayer : public ZvLayer {
public:
    using StatePtr = std::shared_ptr<VADGameStateClass>;
    using HandPtr = std::shared_ptr<VADHandClass>;
    using ManagerPtr = std::shared_ptr<GameManager>;

    // Drawing order of what lies above the cards.
    static constexpr int betLabelZ = 16000;
    static constexpr int flyingZ = 16001;
    static constexpr int effectZ = 16010;
    // On every card, where no downloaded picture replaces it.
    static constexpr const char* cardBackImage = "csd_resources/ui/cards/back.png";

    bool init() override;
    void onEnter() override;
    void onExit() override;
    void update(float dt) override;
    bool canAdsBeShown() override { return true; }
    void click(engine::Widget* sender, engine::ETouchPhase phase) override;

    // Where things lie.
    virtual engine::Vec2 getPositionForDealerTipBution();
    virtual engine::Vec2 getpositionForTableIndex(int seats, int relativeSeat);
    virtual engine::Vec2 getFoldAnimationPositionForTableIndex(int seats, int relativeSeat);
    virtual engine::Vec2 getPositionForPlayerHandScoreText(int seats, int relativeSeat);
    virtual engine::Vec2 getPositionForBetLabel(const ManagerPtr& manager, const StatePtr& state, const HandPtr& hand,
                                                int index) = 0;
    virtual float getRotationForBetLabel(const ManagerPtr& manager, const StatePtr& state, const HandPtr& hand,
                                         int index);
    virtual float getScaleForBetLabel(const ManagerPtr& manager, const StatePtr& state, const HandPtr& hand, int index);
    // Of a card of the hand: its set, its place in there, and how many there are. Index -1 is the hand's own point,
    // where the player's picture lies.
    virtual engine::Vec2 getPositionForHand(const ManagerPtr& manager, const StatePtr& state, const HandPtr& hand,
                                            int set, int index, int count);
    virtual engine::Color getColorForCard(const StatePtr& state, const std::shared_ptr<VadCardClass>& card,
                                          bool faceUp);
    virtual uint8_t getOpacityForCard(const StatePtr& state, const std::shared_ptr<VadCardClass>& card, bool faceUp);
    virtual float getRotationForHand(const HandPtr& hand, int cardId, int set);
    virtual float getScaleForHand(int64_t handId);
    virtual float getProfilePicScaleForHand(const HandPtr& hand);
    // The seat as the player sees it, counted from his own. Who watches sits on the first free one.
    static int getRelativeTablePosIndex(const ManagerPtr& manager, const StatePtr& state, const HandPtr& hand);

    // What the steps call.
    virtual void updateMoneyInPreferences();
    virtual void checkAndAddFutureEventForIncompleteSitngoGameInbetweenGame() {}
    // The player has more chips than before: a good moment to ask for a rating.
    virtual void checkAndShowRateApp() = 0;
    virtual bool isCardMovableByTouch(const HandPtr& hand, int cardId);
    // Whether the next state may come. Cards that still move simply get new targets.
    virtual bool prevGameStateProcessedCompletely() { return true; }
    virtual void updatePlayersUI();
    virtual void addBG();
    virtual void addPotHolder();
    virtual void updateCards();
    // Called again when the last card has been turned, like the names of all hands below.
    virtual void highlightCards() {}
    virtual void updateBetLabels();
    virtual void showChipsStackAnimationForBetting() {}
    // Starts or stops the ring of the seat whose turn it is.
    virtual void checkAndStartTimer(ProfilePicSprite* seat, const HandPtr& hand) = 0;
    virtual ProfilePicSprite* updateProfilePicAndUserName(const HandPtr& hand);
    // Compares the last two states: what was just bet, folded or dealt is heard and flies.
    virtual void playSoundsBasedOnPreviousGameState() = 0;
    virtual void showWinnerAnimations() = 0;
    virtual void showAllPlayerHandScoreTextOnEveryAllIn() {}
    // Seconds for one card to everybody, and for one card.
    virtual float getAnimationDelayForRound();
    virtual float getAnimationDelayForEachCard() { return 0.1f; }
    virtual void showDealerChatMessage() {}
    virtual void showGoodCardsInHandAnimation() {}
    virtual void showGameStateRelatedToastMessages() {}
    virtual void updateSocialUserInfoPopup(SocialUserInfoPopup*) {}

    // For the controller.
    void setGameManager(const ManagerPtr& manager) { gameManager = manager; }
    void gameStateFromServer() { hasNewGameState = true; }
    // The next refresh puts every card in its place at once.
    void triggerInstantCardMove() { instantCardMovePending = true; }
    void onChatMessageFromServer(const std::string& text, int64_t senderId);
    void onChatEmojiFromServer(int64_t emojiId, int64_t senderId, int64_t suggestionId);
    void onGameLikeMessageFromServer(int64_t senderId, const std::vector<int64_t>& receiverIds);
    // The receiver is -1 for everybody.
    void onInGameGiftFromServer(const std::shared_ptr<InGameGift>& gift, int64_t senderId, int64_t receiverId);
    void onUsersRoomStats(const std::shared_ptr<UsersRoomStats>&) {}

    // Seats, cards and pot.

    // Null when nobody with that hand is seated.
    ProfilePicSprite* getProfilePicWithHandId(int64_t handId) const;
    const std::vector<ProfilePicSprite*>& getProfilePics() const { return profilePics; }
    CardSprite* addCardWithId(int cardId);
    void moveAllCardsToFinalTransformInstantly();
    // Every card that the state shows has been turned. Until then nothing may tell what they make.
    bool doCardsLieOpen() const;
    void setPotVisible(bool visible);
    void disableTimerForClientHand();
    // -1 when the hand is not at the table.
    int getBetLabelKey(int64_t handId, int index) const;
    ZvLabelWithBackground* getBetLabelFromMap(int64_t handId, int index) const;

    // Effects. Everything that flies removes itself.
    void showCardShuffleAnimation();
    void showFoldAnimation(engine::Vec2 from);
    void doShowAllInAnimation(engine::Vec2 at);
    void showWinnerAnimationOnProfile(ProfilePicSprite* seat, float scale);
    virtual void showTurnAnimation(ProfilePicSprite*) {}
    // Seconds before it starts, and at its end before it fades. What it carries counts where it lies.
    void showMoneyMoveAnimation(int64_t amount, engine::Vec2 from, engine::Vec2 to, float delay, engine::Color color,
                                float hold, const ChipFlightPtr& chips = nullptr);
    // One winner's share of the pot, with its heap. All winners' shares first line up, then they fly one after the
    // other.
    void showMoneyMoveAnimationV2(int64_t amount, const std::vector<HandPtr>& winners, int index,
                                  ProfilePicSprite* winnerSeat, const ChipFlightPtr& chips = nullptr);
    void showGiftMoveAnimation(const std::shared_ptr<InGameGift>& gift, engine::Vec2 from, engine::Vec2 to,
                               float delay);
    // Lets some cards blink that many times, while others are dim.
    void highlightOnceCardsWithIDs(const std::vector<int16_t>& cardIds, const std::vector<int16_t>& dimmedIds,
                                   float fadeTime, int times, float delay);
    // These glow, all others do not.
    void highlightConstantCardsWithIDs(const std::vector<int16_t>& cardIds);
    void showFamePointLevelUpAnimation(int oldLevel, int newLevel);
    void giftButtonClicked(engine::Widget* sender);

    CardLayer();

protected:
    ~CardLayer() override;

    // The picture of the first card becomes that of the second, and the other way round. Both stay where they are.
    void exchangeCards(int cardId, int otherId);
    // Ends what shows an earlier result, and runs this once the cards lie open; never when the next hand begins before.
    void tellResult(std::function<void()> show);
    // By then he may have left. The sound may come later still.
    void showWinnerLater(int64_t handId, float scale, float delay, const std::string& sound, float soundDelay = 0);
    // What shows the result goes with the first state of the next hand. Null is ignored.
    void keepForResult(engine::Node* node);
    // Seconds from one winner to the next, so that all have their moment before the next hand.
    static float getWinnerStep(size_t winners);

    // The table's controller, and its state, when both are there.
    StatePtr currentState() const;
    int64_t getOwnHandId() const;
    HandPtr getOwnHand() const;
    // Once in each of the player's turns, whoever had the one before. They come in this phase.
    bool isOwnTurnNew(int32_t phase);
    // As shares of the player's picture.
    static engine::Vec2 getStakeLabelPlace(int relativeSeat);
    // Where the player's picture lies.
    engine::Vec2 getSeatPoint(const HandPtr& hand);
    // The same for one of the table's own hands; (0, 0) without it.
    engine::Vec2 getReferencePoint(int64_t handId);
    void setBetLabelInMap(ZvLabelWithBackground* label, int64_t handId, int index);
    // What the state has put before the player, who may have paid it into the pot already.
    virtual int64_t getBetOnTable(const VADHandClass& hand) const;
    // Chips that the state has moved fly there, and count there once they have landed.
    void moveChips(int64_t amount, ChipPlace from, ChipPlace to, float delay = 0);
    // A winner's share of the pot stays there until it is shown on its way.
    ChipFlightPtr keepShareInPot(int64_t amount, int64_t winnerId);
    engine::RefPtr<engine::Node> createPotHolder(int64_t amount, int64_t travelPoints, bool showTravelPoints);
    // The turn's time runs in the ring of his seat, from when the device first heard of it. False when it does already.
    bool startTurnTimer(ProfilePicSprite& seat, int64_t milliseconds) const;
    void updateMyFamePointsLevel();
    // A tournament took the player's entry: says so, once. False when it did not.
    bool tellEntry(ENumericSystem numbers);

    bool hasNewGameState = false;
    InGameTableLayer* tableBackgroundLayer = nullptr;
    engine::Node* potHolder = nullptr;
    engine::Node* potChipsStack = nullptr;
    ChipFlights chipFlights;
    // Every card of the table; its tag is the card's id.
    engine::Node* cardsNode = nullptr;
    std::vector<ProfilePicSprite*> profilePics;
    // By 100 x the relative seat + the card set.
    std::map<int, ZvLabelWithBackground*> betLabels;
    ManagerPtr gameManager;

private:
    // Where a player's words and gifts come from; the name only when no seat shows him.
    struct Sender {
        engine::Vec2 point;
        std::string name;
    };
    // Nothing before there is a table.
    std::optional<Sender> findSender(int64_t senderId);
    void refresh();
    void endResultIfOver();
    void tellWhatCardsShow();
    void updatePot();
    // The heap of chips beside an amount: the larger it is, the higher.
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

    // The ids that lay on the table with the last state, by hand, set and place.
    std::map<std::tuple<int64_t, int, int>, int> lyingCards;
    // A deck that no state has shown yet, by id.
    std::vector<engine::RefPtr<CardSprite>> freshCards;
    bool instantCardMovePending = false;
    OwnTurnReminder ownTurnReminder;
    // When his last turn began, by the server's clock.
    int64_t lastOwnTurn = -1;
    bool cardsAreTold = true;
    std::function<void()> resultToTell;
    std::vector<engine::RefPtr<engine::Node>> resultNodes;
    // The player's badge waits for the animation that replaces it.
    bool fameLevelUpRunning = false;
    engine::RefPtr<engine::Node> shuffleAnimNode;
    engine::RefPtr<engine::Timeline> shuffleAnimTimeline;
    engine::RefPtr<engine::Timeline> winnerAnimTimeline;
    ScopedConnection userActionConnection;
    ScopedConnection localBetConnection;
    ScopedConnection handStrengthConnection;
    ScopedConnection currencyConnection;
};
