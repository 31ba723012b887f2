#pragma once

#include <cstdint>
#include <memory>

class Quest;
class VADHandClass;

// Whether an event counts for a quest's task: one test for each name that a configuration may use. A name that the
// quest doesn't have, or has as -1, lets everything pass. Minima are included, maxima are not. No quest passes nothing.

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

// The world tour's location that the table belongs to. Without a type the quest counts at no such table; -2 is any.
bool checkSagamapLocationIDCriterion(const std::shared_ptr<Quest>& quest);
bool checkSagamapShouldBeEventLocationCriterion(const std::shared_ptr<Quest>& quest);
// The kinds of CardCombinationMatchingHelper. A player without cards never passes.
bool checkCardCombinationMatchingCriterion(const std::shared_ptr<Quest>& quest,
                                           const std::shared_ptr<VADHandClass>& hand);
// By how much the bet must exceed the highest one before it.
bool checkRaiseAmountCriterion(const std::shared_ptr<Quest>& quest, int64_t bet, int64_t highestBet);
// The worst place in a tournament that counts. -1 is no place.
bool checkRankCriterion(const std::shared_ptr<Quest>& quest, int32_t rank);
