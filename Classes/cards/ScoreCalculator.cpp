#include "Classes/cards/ScoreCalculator.h"

#include "Classes/cards/CardGroups.h"

#include <bit>

namespace {

using CardSet = VADHandClass::CardSet;
using StatusText = VADHandClass::StatusText;

constexpr int64_t straightFlushBase = 0x10300110;
constexpr int64_t fourBase = 0x10200100;
constexpr int64_t fullHouseBase = 0x10200000;
constexpr int64_t flushBase = 0x10100000;
constexpr int64_t straightBase = 0x10000000;
constexpr int64_t threeBase = 0x1000000;
constexpr int64_t twoPairBase = 0x110000;
constexpr int64_t pairBase = 0x100000;

// A category of poker hands, with its lowest score. The score contains the ranks of pairs, threes and fours, and
// rankShifts has their bit positions. In a full house, for example, the three's rank starts at bit 4, the pair's at 0.
struct Band {
    int64_t base;
    StatusText status;
    std::array<int, 2> rankShifts;
};
constexpr int noShift = -1;
// All categories, sorted from best to worst.
constexpr Band bands[] = {
    {straightFlushBase, StatusText::RoyalFlush, {noShift, noShift}},
    {fourBase, StatusText::fourOfAKind, {4, noShift}},
    {fullHouseBase, StatusText::FullHouse, {4, 0}},
    {flushBase, StatusText::Flush, {noShift, noShift}},
    {straightBase, StatusText::Straight, {noShift, noShift}},
    {threeBase, StatusText::ThreeOfAKind, {8, noShift}},
    {twoPairBase, StatusText::TwoPairs, {8, 4}},
    {pairBase, StatusText::Pair, {12, noShift}},
    {0, StatusText::HighCard, {noShift, noShift}},
};

const Band& bandOf(int64_t score) {
    return *std::ranges::find_if(bands, [score](const Band& band) { return score >= band.base || band.base == 0; });
}

// Ranks as bits: bit 0 is the two, bit 12 the ace.
constexpr int rankBits = 13;
constexpr uint32_t ace = 1u << 12;

// Look-up tables. The index is a set of ranks, with one bit for each.
struct RankTables {
    // The five highest ranks of the set as hexadecimal digits, with the highest rank on the left.
    std::array<uint32_t, 1 << rankBits> topFive{};
    // The top rank of the highest straight in the set, or 0 if it has none.
    std::array<uint8_t, 1 << rankBits> straight{};
};

RankTables makeRankTables() {
    RankTables tables;
    for (uint32_t ranks = 0; ranks < 1u << rankBits; ++ranks) {
        int shift = 16;
        for (int bit = rankBits - 1; bit >= 0 && shift >= 0; --bit) {
            if (ranks >> bit & 1) {
                tables.topFive[ranks] |= static_cast<uint32_t>(bit + 2) << shift;
                shift -= 4;
            }
        }
        // With the ace also below the two, A-2-3-4-5 is a straight like the others.
        const uint32_t withLowAce = ranks << 1 | ranks >> 12;
        const uint32_t tops = withLowAce & withLowAce << 1 & withLowAce << 2 & withLowAce << 3 & withLowAce << 4;
        tables.straight[ranks] = static_cast<uint8_t>(tops ? std::bit_width(tops) : 0);
    }
    return tables;
}

const RankTables rankTables = makeRankTables();

// The bit that stands for each card id. There are 16 bits for each suit. Entry 0 is for invalid ids and has no bit.
constexpr auto cardBits = [] {
    std::array<uint64_t, 53> bits{};
    for (int id = 1; id <= 52; ++id)
        bits[static_cast<size_t>(id)] = uint64_t{1}
                                        << (16 * VadCardClass::getSuitFromId(id) + VadCardClass::getRankFromId(id) - 2);
    return bits;
}();

uint64_t bitsOf(int16_t cardId) {
    const auto index = static_cast<uint16_t>(cardId);
    return cardBits[index <= 52 ? index : 0];
}

uint32_t ranksOfSuit(uint64_t cards, int suit) {
    return static_cast<uint32_t>(cards >> 16 * suit) & 0xffff;
}

// Finds the suits with five or more cards. Returns a mask in which bit 4 of each such suit's 16 bits is set.
uint64_t flushLanes(uint64_t cards) {
    uint64_t counts = cards - (cards >> 1 & 0x5555555555555555);
    counts = (counts & 0x3333333333333333) + (counts >> 2 & 0x3333333333333333);
    counts = (counts + (counts >> 4)) & 0x0f0f0f0f0f0f0f0f;
    counts = (counts + (counts >> 8)) & 0x000f000f000f000f;
    return (counts + 0x000b000b000b000b) & 0x0010001000100010;
}

uint32_t highest(uint32_t ranks) {
    return std::bit_floor(ranks);
}

int64_t rankOf(uint32_t bit) {
    return std::bit_width(bit) + 1;
}

int64_t kickers(uint32_t ranks, int count) {
    return rankTables.topFive[ranks] >> 4 * (5 - count);
}

int64_t straightDigits(int64_t top) {
    return top == 5 ? 0x5432e : top * 0x11111 - 0x01234;
}

// The cards of a list that belong to the deck, each once, highest rank first. Equal ranks keep their order.
class SortedCards {
public:
    explicit SortedCards(const CardSet& cards) {
        for (const auto& card : cards) {
            const uint64_t bit = bitsOf(card->id);
            if ((bit & ~known) == 0)
                continue;
            known |= bit;
            size_t place = count++;
            for (; place > 0 && VadCardClass::getRankFromId(ids[place - 1]) < VadCardClass::getRankFromId(card->id);
                 --place)
                ids[place] = ids[place - 1];
            ids[place] = card->id;
        }
    }

    std::span<const int16_t> all() const { return {ids.data(), count}; }
    uint64_t bits() const { return known; }

private:
    std::array<int16_t, 52> ids;
    size_t count = 0;
    uint64_t known = 0;
};

// Takes the score of a flush or straight flush, and returns a mask of all cards of its suit.
uint64_t laneOfFlush(uint64_t cards, int64_t score) {
    uint64_t lane = 0;
    for (int suit = 0; suit < 4; ++suit) {
        const uint32_t ranks = ranksOfSuit(cards, suit);
        if (score == flushBase + kickers(ranks, 5) || score == straightFlushBase + rankTables.straight[ranks])
            lane = uint64_t{0xffff} << 16 * suit;
    }
    return lane;
}

} // namespace

int64_t ScoreCalculator::getPackedScore(std::span<const int16_t> cardIds) {
    uint64_t cards = 0;
    for (const int16_t id : cardIds)
        cards |= bitsOf(id);
    const uint32_t clubs = ranksOfSuit(cards, 0);
    const uint32_t diamonds = ranksOfSuit(cards, 1);
    const uint32_t hearts = ranksOfSuit(cards, 2);
    const uint32_t spades = ranksOfSuit(cards, 3);

    uint32_t flush = 0;
    if (const uint64_t lanes = flushLanes(cards)) [[unlikely]] {
        int64_t straightFlush = 0;
        for (int suit = 0; suit < 4; ++suit) {
            if (!(lanes >> 16 * suit & 0x10))
                continue;
            const uint32_t ranks = ranksOfSuit(cards, suit);
            straightFlush = std::max<int64_t>(straightFlush, rankTables.straight[ranks]);
            if (kickers(ranks, 5) > kickers(flush, 5))
                flush = ranks;
        }
        if (straightFlush)
            return straightFlushBase + straightFlush;
    }

    // The ranks of which there are at least one, two and three cards.
    const uint32_t all = clubs | diamonds | hearts | spades;
    const uint32_t twos = (clubs & diamonds) | (hearts & spades) | ((clubs | diamonds) & (hearts | spades));
    const uint32_t threes = (clubs & diamonds & (hearts | spades)) | (hearts & spades & (clubs | diamonds));
    if (threes) {
        if (const uint32_t four = highest(clubs & diamonds & hearts & spades))
            return fourBase + rankOf(four) * 0x10 + kickers(all ^ four, 1);
        const uint32_t three = highest(threes);
        if (const uint32_t pair = highest(twos ^ three))
            return fullHouseBase + rankOf(three) * 0x10 + rankOf(pair);
    }
    if (flush)
        return flushBase + kickers(flush, 5);
    if (const int64_t top = rankTables.straight[all])
        return straightBase + straightDigits(top);
    if (threes)
        return threeBase + rankOf(threes) * 0x100 + kickers(all ^ threes, 2);
    if (!twos)
        return kickers(all, 5);

    const uint32_t high = highest(twos);
    const uint32_t low = highest(twos ^ high);
    if (low)
        return twoPairBase + rankOf(high) * 0x100 + rankOf(low) * 0x10 + kickers(all ^ high ^ low, 1);
    return pairBase + rankOf(high) * 0x1000 + kickers(all ^ high, 3);
}

std::shared_ptr<VADHandClass> ScoreCalculator::getScoreForCardList(const CardSet& cards) {
    if (cards.empty())
        return nullptr;

    const SortedCards deck(cards);
    const std::span<const int16_t> sorted = deck.all();
    uint64_t known = deck.bits();

    const int64_t score = getPackedScore(sorted);
    const Band& band = bandOf(score);
    auto hand = std::make_shared<VADHandClass>();
    hand->scores[0] = score;
    hand->statusText = band.status;
    CardSet& made = hand->cardSets[0];
    made.reserve(7);

    const auto add = [&](int16_t id) { made.push_back(std::make_shared<VadCardClass>(id)); };
    const auto addFirst = [&](uint64_t wanted) {
        const auto found = std::ranges::find_if(sorted, [&](int16_t id) { return (bitsOf(id) & wanted) != 0; });
        if (found != sorted.end())
            add(*found);
    };
    constexpr uint64_t everySuit = 0x0001000100010001;

    if (band.status == StatusText::Flush || band.status == StatusText::RoyalFlush) {
        const uint64_t suit = laneOfFlush(known, score);
        if (band.status == StatusText::Flush) {
            for (const int16_t id : sorted) {
                if (bitsOf(id) & suit)
                    add(id);
            }
            return hand;
        }
        known &= suit;
    }
    if (band.status == StatusText::Straight || band.status == StatusText::RoyalFlush) {
        const int64_t digits =
            band.status == StatusText::Straight ? score - band.base : straightDigits(score - band.base);
        for (int shift = 16; shift >= 0; shift -= 4)
            addFirst(known & everySuit << ((digits >> shift & 0xf) - 2));
        return hand;
    }

    // Add the cards of pairs and better first, then the highest other cards until there are five.
    uint64_t taken = 0;
    for (const int shift : band.rankShifts) {
        if (shift == noShift)
            continue;
        const uint64_t rank = everySuit << (((score - band.base) >> shift & 0xf) - 2);
        taken |= rank;
        for (const int16_t id : sorted) {
            if (bitsOf(id) & rank)
                add(id);
        }
    }
    for (const int16_t id : sorted) {
        if (made.size() < 5 && !(bitsOf(id) & taken))
            add(id);
    }
    return hand;
}

std::vector<CardSet> ScoreCalculator::batchWithColor(const CardSet& cards) {
    return groupsBySuit(cards);
}

std::vector<CardSet> ScoreCalculator::batchWithRank(const CardSet& cards) {
    return groupsByRank(cards);
}

CardSet ScoreCalculator::getStraight(const CardSet& cards) {
    const CardSet ranks = withoutEqualRanks(cards);
    const size_t count = ranks.size();
    if (count < 5)
        return {};
    const auto rankAt = [&](size_t i) { return VadCardClass::getRankFromId(ranks[i]->id); };
    const auto lastCards = [&](size_t number) {
        return CardSet(ranks.end() - static_cast<std::ptrdiff_t>(number), ranks.end());
    };

    // Look for low straights first, since an ace can also lie below the two.
    if (rankAt(0) == 14) {
        if (count >= 7 && rankAt(count - 6) == 7)
            return lastCards(6);
        if (count >= 6 && rankAt(count - 5) == 6)
            return lastCards(5);
        if (rankAt(count - 4) == 5) {
            CardSet wheel = lastCards(4);
            wheel.push_back(ranks.front());
            return wheel;
        }
    }
    for (size_t i = 0; i + 5 <= count; ++i) {
        if (rankAt(i) == rankAt(i + 4) + 4)
            return {ranks.begin() + static_cast<std::ptrdiff_t>(i), ranks.begin() + static_cast<std::ptrdiff_t>(i + 5)};
    }
    return {};
}
