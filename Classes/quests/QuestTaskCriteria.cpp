#include "Classes/quests/QuestTaskCriteria.h"

#include "Classes/quests/CardCombinationMatchingHelper.h"
#include "Classes/quests/Quest.h"
#include "Classes/world_tour/SagaMapLocationInfo.h"
#include "Classes/world_tour/SagaMapManager.h"

namespace {

using QuestPtr = std::shared_ptr<Quest>;

constexpr int64_t any = -1;
// Value of "sagamapLocationType" for quests that count at every location of the world tour, but not elsewhere.
constexpr int64_t anyLocation = -2;

template <typename Test>
bool passes(const QuestPtr& quest, const char* name, Test test) {
    if (!quest)
        return false;
    const int64_t wanted = quest->getTaskEligiblityCriterion(name, any);
    return wanted == any || test(wanted);
}

// Returns true if the quest requires this value, or if it doesn't have the criterion. Compares 32 bits, the size of the
// enums. isId() compares all 64.
bool isNumber(const QuestPtr& quest, const char* name, int32_t value) {
    return passes(quest, name, [value](int64_t wanted) { return value == static_cast<int32_t>(wanted); });
}

bool isId(const QuestPtr& quest, const char* name, int64_t id) {
    return passes(quest, name, [id](int64_t wanted) { return id == wanted; });
}

bool isAtLeast(const QuestPtr& quest, const char* name, int64_t value) {
    return passes(quest, name, [value](int64_t minimum) { return value >= minimum; });
}

bool isBelow(const QuestPtr& quest, const char* name, int64_t value) {
    return passes(quest, name, [value](int64_t maximum) { return value < maximum; });
}

} // namespace

bool checkCurrencyTypeCriterion(const QuestPtr& quest, int32_t currency) {
    return isNumber(quest, "currencyType", currency);
}

bool checkCurrencySourceCriterion(const QuestPtr& quest, int32_t source) {
    return isNumber(quest, "currencySource", source);
}

bool checkGameIdCriterion(const QuestPtr& quest, int32_t gameId) {
    return isNumber(quest, "gameID", gameId);
}

bool checkMinBuyInCriterion(const QuestPtr& quest, int64_t buyIn) {
    return isAtLeast(quest, "minBuyIn", buyIn);
}

bool checkMaxBuyInCriterion(const QuestPtr& quest, int64_t buyIn) {
    return isBelow(quest, "maxBuyIn", buyIn);
}

bool checkMinAmountCriterion(const QuestPtr& quest, int64_t amount) {
    return isAtLeast(quest, "minAmount", amount);
}

bool checkMaxAmountCriterion(const QuestPtr& quest, int64_t amount) {
    return isBelow(quest, "maxAmount", amount);
}

bool checkConnectionModeCriterion(const QuestPtr& quest, int32_t mode) {
    return isNumber(quest, "EConnectionMode", mode);
}

bool checkStatusTextCriterion(const QuestPtr& quest, int32_t statusText) {
    return isNumber(quest, "statusTextId", statusText);
}

bool checkMinTableCardsCriterion(const QuestPtr& quest, int32_t count) {
    return isAtLeast(quest, "minTableCards", count);
}

bool checkMaxTableCardsCriterion(const QuestPtr& quest, int32_t count) {
    return isBelow(quest, "maxTableCards", count);
}

bool checkBetActionTypeCriterion(const QuestPtr& quest, int32_t action) {
    return isNumber(quest, "betActionType", action);
}

bool checkMinScoreCriterion(const QuestPtr& quest, int64_t score) {
    return isAtLeast(quest, "minScore", score);
}

bool checkMaxScoreCriterion(const QuestPtr& quest, int64_t score) {
    return isBelow(quest, "maxScore", score);
}

bool checkCollectableTypeCriterion(const QuestPtr& quest, int32_t type) {
    return isNumber(quest, "collectableType", type);
}

bool checkCollectableIdCriterion(const QuestPtr& quest, int32_t id) {
    return isId(quest, "collectableId", id);
}

bool checkGiftIdCriterion(const QuestPtr& quest, int32_t id) {
    return isId(quest, "giftId", id);
}

bool checkEmojiIdCriterion(const QuestPtr& quest, int32_t id) {
    return isId(quest, "emojiId", id);
}

bool checkSagamapLocationIDCriterion(const QuestPtr& quest) {
    return isId(quest, "sagamapLocationID", SagaMapManager::getInstance().currentLocationId);
}

bool checkSagamapShouldBeEventLocationCriterion(const QuestPtr& quest) {
    if (!quest)
        return false;
    const SagaMapManager& tour = SagaMapManager::getInstance();
    const int64_t wanted = quest->getTaskEligiblityCriterion("sagamapLocationType", any);
    if (wanted == anyLocation)
        return tour.currentLocationId >= 0;
    if (wanted == any)
        return tour.currentLocationId < 0;
    const auto location = tour.currentLocationId == -1 ? nullptr : tour.getLocation(tour.currentLocationId);
    return location && static_cast<int64_t>(location->locationType) == wanted;
}

bool checkCardCombinationMatchingCriterion(const QuestPtr& quest, const std::shared_ptr<VADHandClass>& hand) {
    const VADHandClass::CardSet cards = hand ? hand->getCardList(0) : VADHandClass::CardSet();
    return !cards.empty() && passes(quest, "playerCardCombinationType", [&cards](int64_t code) {
        return CardCombinationMatchingHelper::getInstance().hasCardCombinationType(cards, static_cast<int32_t>(code));
    });
}

bool checkRaiseAmountCriterion(const QuestPtr& quest, int64_t bet, int64_t highestBet) {
    return passes(quest, "raiseAmountDifference",
                  [bet, highestBet](int64_t difference) { return bet - highestBet > difference; });
}

bool checkRankCriterion(const QuestPtr& quest, int32_t rank) {
    return passes(quest, "rank", [rank](int64_t worst) { return rank != -1 && rank <= worst; });
}
