#pragma once

#include "app_core/events/Signal.h"

#include <cstdint>
#include <functional>
#include <memory>
#include <string>

class Quest;
class VADGameStateClass;
enum class ECurrency : int32_t;
enum class ECurrencySource : int32_t;
enum class EGameId : int32_t;
struct UserQuest;

// Advances the player's quests when something happens that counts for them. EQuestType lists the events. Main thread
// only.
class QuestTaskSignalHandler {
public:
    using State = std::shared_ptr<VADGameStateClass>;

    static QuestTaskSignalHandler& getInstance();
    void initSignalConnections();

    // Called when one of the player's balances has changed. `bonus` is the part of the change that doesn't count.
    void onCurrencyBalanceChangedSignal(ECurrency currency, int64_t oldBalance, int64_t newBalance, int oldLevel,
                                        int newLevel, ECurrencySource source, int64_t bonus);
    // Counts the player's actions for their quests. Called when a state is shown, and also when the player taps a
    // button, with isAnswered = false. In Teen Patti, only taps count. In other games, calls and raises count only when
    // the server's state is shown, since the hand has its old bet until then.
    void onBetActionSignal(const State& current, const State& previous, int64_t handId, bool isAnswered);
    // Counts rounds, wins and scores for the player's quests. Called for each state that the server sends, even if it's
    // never shown. `previous` is the state before it.
    void onStateBooked(const State& current, const State& previous, int64_t handId);
    void onPotDistributionSignal(const State& current, const State& previous, int64_t handId);
    void checkForInGameScoreQuests(const State& current, const State& previous, int64_t handId, bool unused);
    // Counts the player's place in a tournament for their quests. Called once per tournament by the table's ledger,
    // when it credits the rewards for the player's place.
    void checkForGameOverQuests(EGameId game, int64_t buyIn, int rank);
    void checkAndUpdateUserCollectableQuests(int collectableId);
    void checkAndUpdateInGameGiftRelatedQuests(int giftId);
    void checkAndUpdateInGameChatRelatedQuests(const std::string& text);
    void checkAndUpdateInGameEmojiRelatedQuests(int emojiId);
    void checkAndUpdateFaceBookLoginQuest();
    void checkAndUpdateAddFriendQuest();
    void checkAndUpdateSagamapPointGainQuests(int64_t pot, int64_t pointsBefore, int64_t pointsGained,
                                              int64_t locationId);
    // If the new quest's goal is a level or a balance, sets its progress to the one that the player has already.
    void initializeReachTypeQuest(int questId);

    void updateNumberOfTasksWithDelta(const std::shared_ptr<UserQuest>& userQuest, const std::shared_ptr<Quest>& quest,
                                      int64_t delta);

private:
    QuestTaskSignalHandler();

    // Calls the function for each of the player's quests, and adds the result to the quest's progress.
    void addToQuests(const std::function<int64_t(const std::shared_ptr<Quest>&)>& progressFor);

    ScopedConnection currencyBalanceConnection;
    ScopedConnection gameStateConnection;
    ScopedConnection collectableConnection;
    ScopedConnection giftConnection;
    ScopedConnection chatConnection;
    ScopedConnection emojiConnection;
    ScopedConnection facebookConnection;
    ScopedConnection friendRequestConnection;
    ScopedConnection travelPointConnection;
    ScopedConnection questAdditionConnection;
};
