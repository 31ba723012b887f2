#pragma once

#include <cstdint>
#include <memory>

class Quest;
class VADHandClass;

// Each function checks one criterion of a quest, and returns whether an event with this value counts. If the quest
// doesn't have the criterion or it's -1, every value counts, unless noted otherwise. Values may be equal to a minimum,
// but must be less than a maximum. If `quest` is null, all functions return false.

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

// Checks the id of the world tour location at which the player is.
bool checkSagamapLocationIDCriterion(const std::shared_ptr<Quest>& quest);
// Checks the type of the world tour location. If the quest has no type, it counts only at tables outside the tour. Type
// -2 stands for all locations of the tour.
bool checkSagamapShouldBeEventLocationCriterion(const std::shared_ptr<Quest>& quest);
// Returns whether the player's cards have the combination that the quest requires. CardCombinationMatchingHelper
// defines the combinations. Returns false if the player has no cards.
bool checkCardCombinationMatchingCriterion(const std::shared_ptr<Quest>& quest,
                                           const std::shared_ptr<VADHandClass>& hand);
// Returns whether the bet exceeds the highest earlier bet by more than the quest's minimum difference.
bool checkRaiseAmountCriterion(const std::shared_ptr<Quest>& quest, int64_t bet, int64_t highestBet);
// Returns whether the player's place in a tournament is good enough. A rank of -1 means that they have no place.
bool checkRankCriterion(const std::shared_ptr<Quest>& quest, int32_t rank);
