#include "Classes/quests/QuestTaskSignalHandler.h"

#include "Classes/cards/VADGameStateClass.h"
#include "Classes/quests/Quest.h"
#include "Classes/quests/QuestDataManager.h"
#include "Classes/quests/QuestTaskCriteria.h"
#include "Classes/quests/UserQuestUnlocker.h"
#include "Classes/quests/UserQuestsDataManager.h"
#include "Classes/rooms/Phases.h"
#include "app_core/collectables/CollectableV2.h"
#include "app_core/collectables/UserCollectableManagerV2.h"
#include "app_core/content/CDNCentralConfigManager.h"
#include "app_core/events/SignalManager.h"
#include "app_core/settings/GameUserPreferences.h"
#include "app_core/ui_core/BaseSceneManager.h"
#include "app_core/wallet/ECurrencySource.h"
#include "app_core/wallet/UserCurrencyManager.h"

using enum EQuestType;

namespace {

using QuestPtr = std::shared_ptr<Quest>;
using ActionType = VadBetActionClass::ActionType;

// Phases that show the result of a round: Blackjack, poker and Sit-and-Go, Teen Patti.
constexpr int32_t settlementPhases[] = {BlackJackPhase::clearing, PokerPhase::result, TeenPattiPhase::result};

// Chips won at these tables count for quests when the round's result is shown, not when the player's balance changes.
constexpr EGameId settledGames[] = {EGameId::POKER, EGameId::SITNGO, EGameId::BLACKJACK, EGameId::TEENPATTI};

template <typename List, typename T>
bool contains(const List& list, T value) {
    return std::ranges::find(list, value) != std::end(list);
}

bool isRoundQuest(const Quest& quest) {
    return contains(std::initializer_list<EQuestType>{ROUND, ROUND_2, ROUND_3}, quest.questType);
}

bool countsChips(const QuestPtr& quest) {
    return checkCurrencyTypeCriterion(quest, static_cast<int32_t>(ECurrency::COIN));
}

// The table at which an event happens, or the one that the player left last.
struct Place {
    Place() {
        if (BaseSceneManager* scenes = BaseSceneManager::getInst()) {
            gameId = scenes->getCurrentGameId();
            buyIn = scenes->getBuyInAmount();
            mode = static_cast<int32_t>(scenes->getCurrentConnectionMode());
        }
    }
    explicit Place(const VADGameStateClass& state) : Place() { gameId = state.gameId; }

    bool hasGameAndBuyIn(const QuestPtr& quest) const {
        return checkGameIdCriterion(quest, static_cast<int32_t>(gameId)) && checkMinBuyInCriterion(quest, buyIn) &&
               checkMaxBuyInCriterion(quest, buyIn);
    }
    bool isTable(const QuestPtr& quest) const {
        return hasGameAndBuyIn(quest) && checkConnectionModeCriterion(quest, mode);
    }

    EGameId gameId = EGameId::INVALID;
    int64_t buyIn = 0;
    int32_t mode = 0;
};

bool isAmount(const QuestPtr& quest, int64_t amount) {
    return checkMinAmountCriterion(quest, amount) && checkMaxAmountCriterion(quest, amount);
}

bool isScore(const QuestPtr& quest, int64_t score) {
    return checkMinScoreCriterion(quest, score) && checkMaxScoreCriterion(quest, score);
}

bool isLocation(const QuestPtr& quest) {
    return checkSagamapLocationIDCriterion(quest) && checkSagamapShouldBeEventLocationCriterion(quest);
}

int32_t boardCards(const VADGameStateClass& state) {
    const auto board = state.getHandById(VADHandClass::boardId);
    return board ? static_cast<int32_t>(board->getCardList(0).size()) : 0;
}

bool hasHand(const QuestTaskSignalHandler::State& state, int64_t handId) {
    return state && state->getHandById(handId);
}

bool isNewAction(const VADGameStateClass& current, const VADGameStateClass& previous, int64_t handId, bool isAnswered) {
    const auto hand = current.getHandById(handId);
    const auto before = previous.getHandById(handId);
    const ActionType action = hand->getBetState(0);
    const bool isOther = action != before->getBetState(0);
    // In Teen Patti count the player's taps, since the states don't show every action: looking at the cards doesn't
    // change them, and two bets in a row look like one.
    if (current.gameId == EGameId::TEENPATTI)
        return !isAnswered;
    switch (action) {
    case ActionType::NONE:
        return false;
    case ActionType::CHECK:
        // A player can check in two betting rounds in a row. New board cards show that the second one has begun.
        return isOther || boardCards(current) != boardCards(previous);
    case ActionType::RAISE:
    case ActionType::CALL:
        return isAnswered && hand->getBetAmount(0) != before->getBetAmount(0);
    case ActionType::ALLIN:
        // A blind that takes the last chips is shown as an all-in, but isn't the player's action. It's posted together
        // with the deal.
        return isOther && (!isAnswered || before->getNumCards(0) > 0);
    default:
        return isOther;
    }
}

} // namespace

QuestTaskSignalHandler& QuestTaskSignalHandler::getInstance() {
    static QuestTaskSignalHandler instance;
    return instance;
}

QuestTaskSignalHandler::QuestTaskSignalHandler() {
    initSignalConnections();
}

void QuestTaskSignalHandler::initSignalConnections() {
    using Self = QuestTaskSignalHandler;
    const auto call = [this](auto member) { return std::bind_front(member, this); };
    currencyBalanceConnection =
        SignalManager::currencyBalanceChangedSignal.connect(call(&Self::onCurrencyBalanceChangedSignal));
    gameStateConnection = SignalManager::onGameStateUpdate.connect(call(&Self::onBetActionSignal));
    collectableConnection = SignalManager::onUserCollectableAddedV2.connect(
        [this](int64_t, int64_t, int collectableId, int64_t) { checkAndUpdateUserCollectableQuests(collectableId); });
    giftConnection = SignalManager::onInGameGiftSent.connect(call(&Self::checkAndUpdateInGameGiftRelatedQuests));
    chatConnection = SignalManager::onChatSentInGame.connect(call(&Self::checkAndUpdateInGameChatRelatedQuests));
    emojiConnection = SignalManager::onEmojiSentInGame.connect(call(&Self::checkAndUpdateInGameEmojiRelatedQuests));
    facebookConnection = SignalManager::onFacebookLogin.connect(call(&Self::checkAndUpdateFaceBookLoginQuest));
    friendRequestConnection =
        SignalManager::onFriendRequestSubmittedToRestServer.connect([this](int64_t, bool success) {
            if (success)
                checkAndUpdateAddFriendQuest();
        });
    travelPointConnection =
        SignalManager::showTravelPointGainAnimSignal.connect(call(&Self::checkAndUpdateSagamapPointGainQuests));
    questAdditionConnection = SignalManager::onUserQuestAddition.connect(call(&Self::initializeReachTypeQuest));
}

void QuestTaskSignalHandler::addToQuests(const std::function<int64_t(const QuestPtr&)>& progressFor) {
    const QuestDataManager& quests = QuestDataManager::getInstance();
    for (const auto& [id, userQuest] : UserQuestsDataManager::getInstance().getUserQuestMap()) {
        const QuestPtr quest = quests.getQuestByID(id);
        const int64_t progress = quest ? progressFor(quest) : 0;
        if (progress != 0)
            updateNumberOfTasksWithDelta(userQuest, quest, progress);
    }
}

void QuestTaskSignalHandler::updateNumberOfTasksWithDelta(const std::shared_ptr<UserQuest>& userQuest,
                                                          const QuestPtr& quest, int64_t delta) {
    UserQuestsDataManager::getInstance().updateNumberOfTasksWithDelta(userQuest, quest, delta);
}

void QuestTaskSignalHandler::onCurrencyBalanceChangedSignal(ECurrency currency, int64_t oldBalance, int64_t newBalance,
                                                            int oldLevel, int newLevel, ECurrencySource source,
                                                            int64_t bonus) {
    const Place place;
    const int64_t gain = newBalance - oldBalance - bonus;
    UserQuestsDataManager& player = UserQuestsDataManager::getInstance();
    for (const auto& [id, userQuest] : player.getUserQuestMap()) {
        const QuestPtr quest = QuestDataManager::getInstance().getQuestByID(id);
        if (!checkCurrencyTypeCriterion(quest, static_cast<int32_t>(currency)) ||
            !checkCurrencySourceCriterion(quest, static_cast<int32_t>(source)) || !place.isTable(quest) ||
            !isAmount(quest, gain) || !isLocation(quest))
            continue;
        if (quest->questType == REACH_LEVEL)
            player.updateNumberOfTasksWithFinalValue(userQuest, quest, newLevel);
        else if (quest->questType == REACH_BALANCE)
            player.updateNumberOfTasksWithFinalValue(userQuest, quest, newBalance);
        else if (quest->questType == BALANCE_CHANGE || (quest->questType == LEVEL_UP && newLevel > oldLevel))
            updateNumberOfTasksWithDelta(userQuest, quest, 1);
        else if (quest->questType == GAIN && gain >= 1 && !(countsChips(quest) && contains(settledGames, place.gameId)))
            updateNumberOfTasksWithDelta(userQuest, quest, gain);
        else if (quest->questType == SPENDING && gain < 0)
            updateNumberOfTasksWithDelta(userQuest, quest, -gain);
    }
}

void QuestTaskSignalHandler::onBetActionSignal(const State& current, const State& previous, int64_t handId,
                                               bool isAnswered) {
    if (!hasHand(current, handId) || !hasHand(previous, handId))
        return;
    if (current->gameId == EGameId::POKER &&
        (!hasHand(current, VADHandClass::boardId) || !hasHand(previous, VADHandClass::boardId)))
        return;
    if (!isNewAction(*current, *previous, handId, isAnswered))
        return;
    const Place place(*current);
    const auto hand = current->getHandById(handId);
    const int64_t bet = hand->getBetAmount(0);
    const ActionType action = hand->getBetState(0);
    // An all-in that the player hasn't tapped was chosen in advance. It paid a bet, so it's also a call.
    const bool isCallToo = action == ActionType::ALLIN && isAnswered;
    const auto isAction = [&](const QuestPtr& quest) {
        return checkBetActionTypeCriterion(quest, static_cast<int32_t>(action)) ||
               (isCallToo && checkBetActionTypeCriterion(quest, static_cast<int32_t>(ActionType::CALL)));
    };
    addToQuests([&](const QuestPtr& quest) {
        return quest->questType == BET_ACTION && place.isTable(quest) && isAmount(quest, bet) && isAction(quest) &&
               checkRaiseAmountCriterion(quest, bet, previous->currentBet) && isLocation(quest);
    });
}

void QuestTaskSignalHandler::onStateBooked(const State& current, const State& previous, int64_t handId) {
    onPotDistributionSignal(current, previous, handId);
    checkForInGameScoreQuests(current, previous, handId, false);
    // If a day or week has ended while the player is at the table, replace their expired quests. New players get their
    // first quests in the lobby, not here.
    GameUserPreferences::OneWrite::whenWritten([] {
        if (UserQuestsDataManager::getInstance().removeExpiredUserQuests())
            UserQuestUnlocker::getInstance().unlockUserQuestsIfRequired();
        // Fetch the new day's configuration last, since no quests can be added until it has arrived.
        CDNCentralConfigManager::getInstance().checkForNewDay();
    });
}

void QuestTaskSignalHandler::onPotDistributionSignal(const State& current, const State& previous, int64_t handId) {
    // The server can send several states while the result is shown. Count only the first one.
    if (!hasHand(current, handId) || !hasHand(previous, handId) || !contains(settlementPhases, current->phase) ||
        previous->phase == current->phase)
        return;
    if (current->gameId == EGameId::POKER && !hasHand(current, VADHandClass::boardId))
        return;
    const Place place(*current);
    const auto hand = current->getHandById(handId);
    const auto result = current->getscoreHand(handId);
    const int32_t statusText = result ? static_cast<int32_t>(result->statusText) : 0;
    const int32_t tableCards = boardCards(*current);
    const int64_t amount = !result                                 ? 0
                           : current->gameId == EGameId::BLACKJACK ? result->getBetAmount(0)
                                                                   : result->balance;
    addToQuests([&](const QuestPtr& quest) -> int64_t {
        const bool isAmountQuest =
            quest->questType == GAIN && countsChips(quest) && contains(settledGames, current->gameId);
        if (!isAmountQuest && !isRoundQuest(*quest))
            return 0;
        const bool counts =
            place.isTable(quest) && isAmount(quest, amount) && isLocation(quest) &&
            checkCurrencySourceCriterion(quest, static_cast<int32_t>(ECurrencySource::INGAME_EARNING)) &&
            checkStatusTextCriterion(quest, statusText) && checkCardCombinationMatchingCriterion(quest, hand) &&
            checkMinTableCardsCriterion(quest, tableCards) && checkMaxTableCardsCriterion(quest, tableCards);
        return !counts ? 0 : isAmountQuest ? amount : 1;
    });
}

void QuestTaskSignalHandler::checkForInGameScoreQuests(const State& current, const State& previous, int64_t handId,
                                                       bool) {
    if (!hasHand(current, handId) || !hasHand(previous, handId) || current->phase != ChaadarPhase::scoring ||
        previous->turnHandId != handId || current->turnHandId == handId || current->scoreHands.empty())
        return;
    const Place place(*current);
    int64_t sum = 0;
    for (const auto& line : current->scoreHands)
        sum += line->getScore(0);
    addToQuests([&](const QuestPtr& quest) -> int64_t {
        if (!contains(std::initializer_list<EQuestType>{CHAADAR_LINES, CHAADAR_TURN, CHAADAR_SCORE},
                      quest->questType) ||
            !place.isTable(quest))
            return 0;
        if (quest->questType == CHAADAR_SCORE)
            return sum;
        if (quest->questType == CHAADAR_TURN)
            return isScore(quest, sum);
        return isLocation(quest) ? std::ranges::count_if(current->scoreHands,
                                                         [&quest](const auto& line) {
                                                             return isScore(quest, line->getScore(0)) &&
                                                                    checkStatusTextCriterion(
                                                                        quest, static_cast<int32_t>(line->statusText));
                                                         })
                                 : 0;
    });
}

void QuestTaskSignalHandler::checkForGameOverQuests(EGameId game, int64_t buyIn, int rank) {
    Place place;
    place.gameId = game;
    place.buyIn = buyIn;
    addToQuests([&](const QuestPtr& quest) {
        return quest->questType == PLACE && place.hasGameAndBuyIn(quest) && checkRankCriterion(quest, rank);
    });
}

void QuestTaskSignalHandler::checkAndUpdateUserCollectableQuests(int collectableId) {
    const auto collectable = UserCollectableManagerV2::getInstance().getCollectableById(collectableId);
    if (!collectable)
        return;
    addToQuests([&](const QuestPtr& quest) {
        return quest->questType == COLLECTABLE &&
               checkCollectableTypeCriterion(quest, static_cast<int32_t>(collectable->type)) &&
               checkCollectableIdCriterion(quest, collectable->collectableId);
    });
}

void QuestTaskSignalHandler::checkAndUpdateInGameGiftRelatedQuests(int giftId) {
    addToQuests(
        [giftId](const QuestPtr& quest) { return quest->questType == GIFT && checkGiftIdCriterion(quest, giftId); });
}

void QuestTaskSignalHandler::checkAndUpdateInGameChatRelatedQuests(const std::string& text) {
    if (!text.empty())
        addToQuests([](const QuestPtr& quest) { return quest->questType == CHAT; });
}

void QuestTaskSignalHandler::checkAndUpdateInGameEmojiRelatedQuests(int emojiId) {
    addToQuests([emojiId](const QuestPtr& quest) {
        return quest->questType == EMOJI && checkEmojiIdCriterion(quest, emojiId);
    });
}

void QuestTaskSignalHandler::checkAndUpdateFaceBookLoginQuest() {
    addToQuests([](const QuestPtr& quest) { return quest->questType == SIGN_IN; });
}

void QuestTaskSignalHandler::checkAndUpdateAddFriendQuest() {
    addToQuests([](const QuestPtr& quest) { return quest->questType == FRIEND_REQUEST; });
}

void QuestTaskSignalHandler::checkAndUpdateSagamapPointGainQuests(int64_t, int64_t, int64_t pointsGained,
                                                                  int64_t locationId) {
    if (pointsGained < 1 || locationId == -1)
        return;
    addToQuests([pointsGained](const QuestPtr& quest) {
        return quest->questType == TRAVEL_POINTS && isLocation(quest) ? pointsGained : 0;
    });
}

void QuestTaskSignalHandler::initializeReachTypeQuest(int questId) {
    UserQuestsDataManager& player = UserQuestsDataManager::getInstance();
    const QuestPtr quest = QuestDataManager::getInstance().getQuestByID(questId);
    const auto userQuest = player.getUserQuest(questId);
    if (!quest || !userQuest)
        return;
    const ECurrency currency{static_cast<int32_t>(quest->getTaskEligiblityCriterion("currencyType", -1))};
    if (!contains(
            std::initializer_list<ECurrency>{ECurrency::COIN, ECurrency::XP, ECurrency::GEMS, ECurrency::FAMEPOINTS},
            currency))
        return;
    UserCurrencyManager& wallet = UserCurrencyManager::getInstance();
    if (quest->questType == REACH_LEVEL)
        player.updateNumberOfTasksWithFinalValue(userQuest, quest, wallet.getUserLevelInteger(currency));
    else if (quest->questType == REACH_BALANCE)
        player.updateNumberOfTasksWithFinalValue(userQuest, quest, wallet.getUserBalance(currency));
}
