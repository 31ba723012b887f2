/*
 * Tests a starting hand against a code by working out the codes that its ranks give and comparing
 * them. No state is kept, so one shared instance is enough.
 */
#include "Classes/quests/CardCombinationMatchingHelper.h"

namespace {

constexpr int ace = 14;
constexpr int jack = 11;

bool isRank(int rank) {
    return rank >= 2 && rank <= ace;
}

} // namespace

CardCombinationMatchingHelper& CardCombinationMatchingHelper::getInstance() {
    static CardCombinationMatchingHelper instance;
    return instance;
}

bool CardCombinationMatchingHelper::hasCardCombinationType(const VADHandClass::CardSet& cards, int32_t code) const {
    if (cards.size() != 2)
        return code == 0;
    const int first = VadCardClass::getRankFromId(cards[0]->id);
    // Two kings match three codes: 1, 3 (16 - 13) and 101 (114 - 13).
    const int second = VadCardClass::getRankFromId(cards[1]->id);
    // Code 0 means "no starting hand", so two cards never match it.
    return code != 0 && (code == getCardType(first, second) || (code == 1 && first >= jack && second >= jack) ||
                         (first == second && code == getPairType(first)));
}

int32_t CardCombinationMatchingHelper::getCardType(int rank, int otherRank) const {
    // If one rank is invalid, use the other.
    const int lower = !isRank(rank) ? otherRank : !isRank(otherRank) ? rank : std::min(rank, otherRank);
    // A king and a seven give 114 - 7 = 107. The results lie between 100 and 112, so they can't be
    // confused with those for pairs.
    return isRank(lower) ? 114 - lower : 0;
}

int32_t CardCombinationMatchingHelper::getPairType(int rank) const {
    return isRank(rank) ? 16 - rank : 0;
}
