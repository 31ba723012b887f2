#pragma once

#include "Classes/cards/VadBetActionClass.h"
#include "Classes/table/OwnTurnReminder.h"
#include "Classes/table/TableCards.h"
#include "Classes/table/TableChips.h"
#include "Classes/table/TableMessages.h"
#include "Classes/table/TableResult.h"
#include "Classes/table/TableSeats.h"
#include "Classes/table/TableView.h"
#include "app_core/events/Signal.h"
#include "app_core/ui_core/ZvLayer.h"

class InGameTableLayer;
class SocialUserInfoPopup;
class UsersRoomStats;
enum class ENumericSystem : int32_t;

// Draws the table. Each part of it has a class of its own, which owns its nodes: TableSeats, TableCards, TableChips,
// TableResult and TableMessages. Each game derives its own layer, which defines the positions (see TableView) and adds
// sounds and results.
//
// Each new game state runs once through the steps below, in the next update().
class CardLayer : public ZvLayer, public TableView {
public:
    bool init() override;
    void onEnter() override;
    void onExit() override;
    void update(float dt) override;
    bool canAdsBeShown() override { return true; }
    void click(engine::Widget* sender, engine::ETouchPhase phase) override;

    // Called by GameManager

    void gameStateFromServer() { hasNewGameState = true; }
    // Makes the next state appear at once, whatever the table shows now: the cards are at their places, nothing flies,
    // and what has changed isn't announced. previousState() is null meanwhile.
    void triggerInstantCardMove() { hasMissedStates = true; }
    // Announces the player's turn, once, with a sound and a vibration. Called for each new state, and after the table
    // has caught up with missed time, since no turn is announced meanwhile.
    void announceOwnTurn();
    // Returns whether the next state may be shown. It needn't wait for moving cards, since they can change their
    // targets.
    virtual bool prevGameStateProcessedCompletely() { return true; }
    void onChatMessageFromServer(const std::string& text, int64_t senderId);
    void onChatEmojiFromServer(int64_t emojiId, int64_t senderId, int64_t suggestionId);
    void onGameLikeMessageFromServer(int64_t senderId, const std::vector<int64_t>& receiverIds);
    void onInGameGiftFromServer(const std::shared_ptr<InGameGift>& gift, int64_t senderId, int64_t receiverId);
    void onUsersRoomStats(const std::shared_ptr<UsersRoomStats>&) {}

    // Steps for each new state, and functions that they call

    virtual void showWinnerAnimations() = 0;
    virtual void updatePlayersUI();
    virtual ProfilePicSprite* updateProfilePicAndUserName(const HandPtr& hand);
    // Starts or stops the timer ring of a seat, depending on whose turn it is.
    virtual void checkAndStartTimer(ProfilePicSprite* seat, const HandPtr& hand) = 0;
    virtual void updateCards();
    virtual void showChipsStackAnimationForBetting() {}
    // Highlights the cards that matter to the player, such as those that make up their poker hand. Called for each new
    // state, and again when the last card has been turned.
    virtual void highlightCards() {}
    virtual void updateBetLabels();
    // Compares the last two states, and plays the sounds and animations of new bets, folds and deals.
    virtual void playSoundsBasedOnPreviousGameState() {}
    virtual void showGameStateRelatedToastMessages() {}
    virtual void updateMoneyInPreferences();
    // Called after the player has gained chips, to count their wins. These decide when the app asks for a rating.
    virtual void checkAndShowRateApp() = 0;
    virtual void checkAndAddFutureEventForIncompleteSitngoGameInbetweenGame() {}
    virtual void showDealerChatMessage() {}
    virtual void showAllPlayerHandScoreTextOnEveryAllIn() {}

    // Other things that a game can add

    virtual void addBG();
    virtual void addPotHolder();
    virtual void showGoodCardsInHandAnimation() {}
    virtual void showTurnAnimation(ProfilePicSprite*) {}
    virtual void updateSocialUserInfoPopup(SocialUserInfoPopup*) {}

    // Functions of the table's parts that the games use

    const std::vector<ProfilePicSprite*>& getProfilePics() const { return tableSeats->getProfilePics(); }
    ProfilePicSprite* getProfilePicWithHandId(int64_t id) const { return tableSeats->getProfilePicWithHandId(id); }
    int getBetLabelKey(int64_t handId, int index) const { return tableChips->getBetLabelKey(handId, index); }
    ZvLabelWithBackground* getBetLabelFromMap(int64_t handId, int index) const;
    void setPotVisible(bool visible) { tableChips->setPotVisible(visible); }
    void highlightOnceCardsWithIDs(const std::vector<int16_t>& cardIds, const std::vector<int16_t>& dimmedIds,
                                   float fadeTime, int times, float delay);
    void highlightConstantCardsWithIDs(const std::vector<int16_t>& cardIds);
    void showFoldAnimation(engine::Vec2 from) { tableCards->showFoldAnimation(from); }
    void doShowAllInAnimation(engine::Vec2 at) { tableChips->doShowAllInAnimation(at); }
    void showMoneyMoveAnimation(int64_t amount, engine::Vec2 from, engine::Vec2 to, float delay, engine::Color color,
                                float hold, const ChipFlightPtr& chips = nullptr);
    void showMoneyMoveAnimationV2(int64_t amount, const std::vector<HandPtr>& winners, int index,
                                  ProfilePicSprite* winnerSeat, const ChipFlightPtr& chips = nullptr);
    void showWinnerAnimationOnProfile(ProfilePicSprite* seat, float scale);

    CardLayer();

protected:
    ~CardLayer() override;

    // A turn of the player, and how it's announced.
    struct OwnTurn {
        // Differs from the number of the turn before.
        int64_t number = 0;
        const char* sound = "sounds/your_turn.mp3";
        float vibrationSeconds = 0.1f;
        // False if the player can't decide anything now. Such a turn isn't announced.
        bool isOpen = true;
    };
    // Returns the player's turn, or nothing while they have none.
    virtual std::optional<OwnTurn> getOwnTurn() const { return std::nullopt; }
    // Returns the player's turn if the table is in this phase.
    std::optional<OwnTurn> getOwnTurnIn(int32_t phase) const;
    // Returns whether the player hasn't seen this phase of the round yet. The server repeats a state when somebody
    // joins or leaves, and after a reconnect. previousState() doesn't tell, since it's null after missed states.
    bool isPhaseNew() const;
    // If a tournament has just taken the player's entry fee, shows a message and returns true.
    bool tellEntry(ENumericSystem numbers);

    bool hasNewGameState = false;
    InGameTableLayer* tableBackgroundLayer = nullptr;

    // The parts, which init() creates. Later ones may refer to earlier ones.
    std::unique_ptr<TableSeats> tableSeats;
    std::unique_ptr<TableCards> tableCards;
    std::unique_ptr<TableChips> tableChips;
    std::unique_ptr<TableResult> tableResult;
    std::unique_ptr<TableMessages> tableMessages;

private:
    void refresh();
    void tellWhatCardsShow();
    void updateUserQuests();
    void onUserAction(VadBetActionClass::ActionType action);

    OwnTurnReminder ownTurnReminder;
    // The last phase that the player has seen, and when the last turn before it began, by the server's clock.
    struct SeenPhase {
        int32_t phase = -1;
        int64_t lastTurnStart = 0;
    };
    SeenPhase seenPhase;
    // The number of the announced turn, until it ends.
    std::optional<int64_t> announcedTurn;
    bool cardsAreTold = true;
    ScopedConnection userActionConnection;
    ScopedConnection localBetConnection;
    ScopedConnection handStrengthConnection;
    ScopedConnection currencyConnection;
};
