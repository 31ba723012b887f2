#pragma once

#include <cstdint>
#include <memory>

class Quest;
class VADHandClass;

// Functions that return whether an event counts for a quest, one for each criterion in the configuration. A criterion
// that is missing or -1 allows everything. Minimums are inclusive, maximums exclusive. Without a quest they return
// false.

bool checkCurrencyTypeCriterion(const std::shared_ptr<Quest>& quest, int32_t currency);
bool checkCurrencySourceCriterion(const std::shared_ptr<Quest>& quest, int32_t source);
bool checkGameIdCriterion(const std::shared_ptr<Quest>& quest, int32_t gameId);
bool checkMinBuyInCriterion(const std::shared_ptr<Quest>& quest, int64_t buyIn);
bool checkMaxBuyInCriterion(const std::shared_ptr<Quest>& quest, int64_t buyIn);
bool checkMinAmountCriterion(const std::shared_ptr<Quest>& quest, int64_t amount);
bool checkMaxAmountCriterion(const std::shared_ptr<Quest>& quest, int64_t amount);
bool checkConnectionModeCriterion(const std::shared_ptr<Quest>& quest, int32_t mode);
bool checkStatusTextCriterion(const std::shared_ptr<Quest>& quest, int32_t statusText);
bool checkMinTableCardsCriterion(const std::shared_ptr<Quest>& quest, int32_t count);
bool checkMaxTableCardsCriterion(const std::shared_ptr<Quest>& quest, int32_t count);
bool checkBetActionTypeCriterion(const std::shared_ptr<Quest>& quest, int32_t action);
bool checkMinScoreCriterion(const std::shared_ptr<Quest>& quest, int64_t score);
bool checkMaxScoreCriterion(const std::shared_ptr<Quest>& quest, int64_t score);
bool checkCollectableTypeCriterion(const std::shared_ptr<Quest>& quest, int32_t type);
bool checkCollectableIdCriterion(const std::shared_ptr<Quest>& quest, int32_t id);
bool checkGiftIdCriterion(const std::shared_ptr<Quest>& quest, int32_t id);
bool checkEmojiIdCriterion(const std::shared_ptr<Quest>& quest, int32_t id);

// The world tour location of the table. A quest without a location type counts only at tables outside the tour, a quest
// with type -2 at every location.
bool checkSagamapLocationIDCriterion(const std::shared_ptr<Quest>& quest);
bool checkSagamapShouldBeEventLocationCriterion(const std::shared_ptr<Quest>& quest);
// The codes are those of CardCombinationMatchingHelper. Returns false if the player has no cards.
bool checkCardCombinationMatchingCriterion(const std::shared_ptr<Quest>& quest,
                                           const std::shared_ptr<VADHandClass>& hand);
// The bet must exceed the highest earlier bet by more than the criterion.
bool checkRaiseAmountCriterion(const std::shared_ptr<Quest>& quest, int64_t bet, int64_t highestBet);
// The criterion is the worst place in a tournament that counts. Rank -1 means no place.
bool checkRankCriterion(const std::shared_ptr<Quest>& quest, int32_t rank);
