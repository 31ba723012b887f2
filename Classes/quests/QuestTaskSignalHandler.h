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

// Counts what the player does towards his quests. A quest's type says which event moves it, and by how much:
//
//   1, 2, 12     a round is over at a table of poker, Sit-and-Go, Teen Patti or Blackjack
//   4            he has his place in a tournament
//   6            he asked somebody to be his friend
//   11           a currency's level rose
//   15           he acted at a table
//   31           a balance changed
//   50, 51, 52   his turn is over in Chaadar: for each line, once, by the sum of the scores
//   61           he got a collectable
//   71, 72, 73   he sent a gift, a message, an emoji at a table
//   76           he signed in with an account
//   100, 101     a currency's level, its balance: the count is what he has
//   201          he gained a currency: by the gain; at the tables of type 1 by what he won
//   202          he gained travel points: by these
//   203          he spent a currency: by the amount
//
// At the tables the player is known by his hand's id. Main thread only.
class QuestTaskSignalHandler {
public:
    using State = std::shared_ptr<VADGameStateClass>;

    static QuestTaskSignalHandler& getInstance();
    void initSignalConnections();

    // The bonus is a part of the change that doesn't count.
    void onCurrencyBalanceChangedSignal(ECurrency currency, int64_t oldBalance, int64_t newBalance, int oldLevel,
                                        int newLevel, ECurrencySource source, int64_t bonus);
    // Of each state that shows, and of his taps: without the server's answer a new bet still has its old amount, so
    // raises and calls wait for it.
    void onBetActionSignal(const State& current, const State& previous, int64_t handId, bool isAnswered);
    // Of each state that comes, whether it ever shows or not, with the one before it.
    void onStateBooked(const State& current, const State& previous, int64_t handId);
    void onPotDistributionSignal(const State& current, const State& previous, int64_t handId);
    void checkForInGameScoreQuests(const State& current, const State& previous, int64_t handId, bool unused);
    // The table's ledger calls it, once, with all that the place brings.
    void checkForGameOverQuests(EGameId game, int64_t buyIn, int rank);
    void checkAndUpdateUserCollectableQuests(int collectableId);
    void checkAndUpdateInGameGiftRelatedQuests(int giftId);
    void checkAndUpdateInGameChatRelatedQuests(const std::string& text);
    void checkAndUpdateInGameEmojiRelatedQuests(int emojiId);
    void checkAndUpdateFaceBookLoginQuest();
    void checkAndUpdateAddFriendQuest();
    void checkAndUpdateSagamapPointGainQuests(int64_t pot, int64_t pointsBefore, int64_t pointsGained,
                                              int64_t locationId);
    // What he has already counts for a new quest of types 100 and 101.
    void initializeReachTypeQuest(int questId);

    void updateNumberOfTasksWithDelta(const std::shared_ptr<UserQuest>& userQuest, const std::shared_ptr<Quest>& quest,
                                      int64_t delta);

private:
    QuestTaskSignalHandler();

    // Adds to every quest of the player what the function says.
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
