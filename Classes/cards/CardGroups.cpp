/*
 * Sorts and groups cards by the rank and suit that their ids encode, and finds runs of three. The
 * functions build on each other: withoutEqualRanks() and threeCardRun() expect the order that
 * sortedByRank() creates. Sorting is stable throughout, so equal cards keep the order of the
 * input.
 */
#include "Classes/cards/CardGroups.h"

namespace {

using CardSet = VADHandClass::CardSet;
using CardPtr = std::shared_ptr<VadCardClass>;

int rankOf(const CardPtr& card) {
    return VadCardClass::getRankFromId(card->id);
}

int suitOf(const CardPtr& card) {
    return VadCardClass::getSuitFromId(card->id);
}

std::vector<CardSet> groupsBy(int (*keyOf)(const CardPtr&), const CardSet& cards) {
    std::vector<CardSet> groups;
    for (const CardPtr& card : cards) {
        // A group is recognised by its first card, which always exists because groups are created
        // with one.
        const auto group =
            std::ranges::find(groups, keyOf(card), [keyOf](const CardSet& set) { return keyOf(set.front()); });
        if (group != groups.end())
            group->push_back(card);
        else
            groups.push_back({card});
    }
    // Compares the size first, then the rank of the first card: K K 7 7 7 gives the sevens before
    // the kings.
    std::ranges::stable_sort(groups, std::ranges::greater(),
                             [](const CardSet& set) { return std::pair(set.size(), rankOf(set.front())); });
    return groups;
}

} // namespace

CardSet sortedByRank(CardSet cards) {
    std::ranges::stable_sort(cards, std::ranges::greater(), rankOf);
    return cards;
}

std::vector<CardSet> groupsBySuit(const CardSet& cards) {
    return groupsBy(suitOf, cards);
}

std::vector<CardSet> groupsByRank(const CardSet& cards) {
    return groupsBy(rankOf, cards);
}

CardSet withoutEqualRanks(CardSet cards) {
    const auto sameRank = [](const CardPtr& a, const CardPtr& b) { return rankOf(a) == rankOf(b); };
    // std::unique compares only neighbours, so equal ranks must be adjacent.
    cards.erase(std::unique(cards.begin(), cards.end(), sameRank), cards.end());
    return cards;
}

CardSet threeCardRun(const CardSet& cards) {
    CardSet run = withoutEqualRanks(cards);
    if (run.size() < 3)
        return {};
    run.resize(3);
    const int first = rankOf(run[0]);
    const int second = rankOf(run[1]);
    const int third = rankOf(run[2]);
    // The ace has rank 14 and is therefore sorted first. A-3-2 is reordered to A-2-3.
    if (first == 14 && second == 3 && third == 2)
        return {run[0], run[2], run[1]};
    // Q-J-T passes as 12, 11, 10. With K-9-8-7 the result is empty, since only K-9-8 is looked at.
    return first == second + 1 && first == third + 2 ? run : CardSet();
}

CardSet cardsFromText(std::string_view text) {
    constexpr std::string_view ranks = "A23456789TJQK";
    constexpr std::string_view suits = "cdhs";
    CardSet cards;
    std::istringstream words{std::string(text)};
    for (std::string word; words >> word;) {
        const size_t suit = suits.find(word.back());
        // Each suit covers 13 ids, starting with the ace at 1: "Tc" is 0 * 13 + 9 + 1 = 10, and
        // "Ah" is 2 * 13 + 0 + 1 = 27. "7000" doesn't end in a suit letter and is read as a
        // number.
        const int id = suit == std::string_view::npos ? std::stoi(word)
                                                      : static_cast<int>(suit * 13 + ranks.find(word.front()) + 1);
        cards.push_back(std::make_shared<VadCardClass>(id));
    }
    return cards;
}
