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

// Counts what the player does towards his quests: EQuestType says which event moves which. Main thread only.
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
    // What he has already counts for a new quest that asks for a level or a balance.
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
