/*
 * Keeps cards in sets, with bet states, bet amounts and scores in parallel lists where one index
 * belongs to one set. setNumberOfCardSets and split change all four lists together, while
 * clearAllBets and removeAllSets leave them at different lengths until setNumberOfCardSets evens
 * them out. The back of a set is its top, where addCard, drawing and splitting work. When a
 * message is read, deserializeCardSets must come first, since the number of sets limits how many
 * bets and scores are taken over.
 */
#include "Classes/cards/VADHandClass.h"

#include "Classes/cards/Cards_generated.h"
#include "app_core/text/Utils.h"
#include "engine/core/Core.h"

namespace {

using StatusText = VADHandClass::StatusText;

struct StatusName {
    StatusText status;
    std::string_view name;
};

// Lookups compare the entries, not their positions, so the order is free. A status missing here,
// such as the CHAADAR ones, has an empty name.
constexpr StatusName statusNames[] = {
    {StatusText::NONE, "NONE"},
    {StatusText::RoyalFlush, "RoyalFlush"},
    {StatusText::fourOfAKind, "fourOfAKind"},
    {StatusText::FullHouse, "FullHouse"},
    {StatusText::Flush, "Flush"},
    {StatusText::Straight, "Straight"},
    {StatusText::ThreeOfAKind, "ThreeOfAKind"},
    {StatusText::TwoPairs, "TwoPairs"},
    {StatusText::Pair, "Pair"},
    {StatusText::HighCard, "HighCard"},
    {StatusText::BJ_WINBYBLACKJACK, "BJ_WINBYBLACKJACK"},
    {StatusText::BJ_WIN, "BJ_WIN"},
    {StatusText::BJ_INSURANCE_RETURNED, "BJ_INSURANCE_RETURNED"},
    {StatusText::BJ_PUSH, "BJ_PUSH"},
    {StatusText::BJ_LOSE, "BJ_LOSE"},
    {StatusText::TPT_TheeOfAKind, "TPT_TheeOfAKind"},
    {StatusText::TPT_StraightFlush, "TPT_StraightFlush"},
    {StatusText::TPT_NormalRun, "TPT_NormalRun"},
    {StatusText::TPT_Flush, "TPT_Flush"},
    {StatusText::TPT_Pair, "TPT_Pair"},
    {StatusText::TPT_HighCard, "TPT_HighCard"},
    {StatusText::POKER_REMAINING, "POKER_REMAINING"},
};

// Converts a set's number to an index. A negative number becomes so large that it's out of range for every list.
size_t indexOf(int64_t set) {
    return static_cast<size_t>(set);
}

auto withId(int cardId) {
    return [cardId](const std::shared_ptr<VadCardClass>& card) { return card->id == cardId; };
}

template <typename Value, typename Sent>
void copyPerSet(const flatbuffers::Vector<Sent>* sent, std::vector<Value>& values) {
    // Surplus values are ignored, and sets without a sent value keep their old one. Three values
    // for two sets fill both, and the third is dropped.
    const size_t count = sent ? std::min<size_t>(sent->size(), values.size()) : 0;
    for (size_t i = 0; i < count; ++i)
        values[i] = static_cast<Value>(sent->Get(static_cast<flatbuffers::uoffset_t>(i)));
}

int sumOf(const VADHandClass::CardSet& cards, int ace) {
    int sum = 0;
    // Ids 1, 14, 27 and 40 leave the remainder 1 and are the aces. Two of them add up to 2 if
    // `ace` is 1, and to 22 if it is 11.
    for (const auto& card : cards)
        sum += card->id % 13 == 1 ? ace : VadCardClass::getRank10FromId(card->id);
    return sum;
}

} // namespace

VADHandClass::CardSets::CardSets(const CardSets& other) : std::vector<CardSet>(other) {
    // The copied vectors still point to the original's cards, so each pointer is replaced by one
    // to a new card. Copy assignment takes its argument by value and therefore gets here too.
    for (CardSet& set : *this) {
        for (auto& card : set)
            card = std::make_shared<VadCardClass>(*card);
    }
}

bool VADHandClass::hasFolded() const {
    return getBetState(0) == ActionType::FOLD;
}

void VADHandClass::removeCard(int cardId, int set) {
    CardSet& cards = cardSets.at(indexOf(set));
    const auto found = std::ranges::find_if(cards, withId(cardId));
    if (found != cards.end())
        cards.erase(found);
}

void VADHandClass::clearAll() {
    // Resizing keeps existing elements, so these lists must be emptied first. Otherwise the
    // remaining set would keep its cards and its bet.
    cardSets.clear();
    betStates.clear();
    betAmounts.clear();
    setNumberOfCardSets(1);
}

void VADHandClass::clearAllBets() {
    betStates.clear();
    betAmounts.clear();
}

void VADHandClass::setNumberOfCardSets(int count) {
    // A negative count would turn into a huge size.
    const size_t size = count > 0 ? static_cast<size_t>(count) : 0;
    cardSets.resize(size);
    betStates.resize(size, ActionType::NONE);
    betAmounts.resize(size, 0);
    scores.resize(size, 0);
}

std::shared_ptr<VadCardClass> VADHandClass::addCard(int cardId, int set) {
    return cardSets.at(indexOf(set)).emplace_back(std::make_shared<VadCardClass>(cardId));
}

std::shared_ptr<VadCardClass> VADHandClass::addCardAtBottom(int cardId, int set) {
    CardSet& cards = cardSets.at(indexOf(set));
    return *cards.insert(cards.begin(), std::make_shared<VadCardClass>(cardId));
}

std::shared_ptr<VadCardClass> VADHandClass::removeTopCard(int set) {
    CardSet& cards = cardSets.at(indexOf(set));
    if (cards.empty())
        throw std::out_of_range("VADHandClass::removeTopCard: empty set");
    auto card = std::move(cards.back());
    cards.pop_back();
    return card;
}

void VADHandClass::removeAllCardsInSet(int set) {
    cardSets.at(indexOf(set)).clear();
}

void VADHandClass::removeAllSets() {
    // Sets that are added later take over the bets and scores still stored at their index.
    cardSets.clear();
}

int VADHandClass::getNumCards(int64_t set) const {
    return static_cast<int>(cardSets.at(indexOf(set)).size());
}

int VADHandClass::getNumCardsInAllSets() const {
    size_t count = 0;
    for (const CardSet& set : cardSets)
        count += set.size();
    return static_cast<int>(count);
}

VADHandClass::CardSet VADHandClass::getCardList(int64_t set) const {
    return indexOf(set) < cardSets.size() ? cardSets[indexOf(set)] : CardSet();
}

std::shared_ptr<VadCardClass> VADHandClass::getCardById(int16_t cardId) const {
    const int set = getSetIndexOfCard(cardId);
    // This search can't fail, because getSetIndexOfCard has just found the card in this set.
    return set < 0 ? nullptr : *std::ranges::find_if(cardSets[indexOf(set)], withId(cardId));
}

int VADHandClass::getSetIndexOfCard(int cardId) const {
    for (size_t set = 0; set < cardSets.size(); ++set) {
        if (std::ranges::any_of(cardSets[set], withId(cardId)))
            return static_cast<int>(set);
    }
    return -1;
}

int VADHandClass::getIndexOfCard(int cardId) const {
    const int set = getSetIndexOfCard(cardId);
    if (set < 0)
        return -1;
    const CardSet& cards = cardSets[indexOf(set)];
    return static_cast<int>(std::ranges::find_if(cards, withId(cardId)) - cards.begin());
}

VADHandClass::ActionType VADHandClass::getBetState(int64_t set) const {
    return indexOf(set) < cardSets.size() ? betStates.at(indexOf(set)) : ActionType::NONE;
}

int64_t VADHandClass::getBetAmount(int64_t set) const {
    return indexOf(set) < cardSets.size() ? betAmounts.at(indexOf(set)) : 0;
}

int64_t VADHandClass::getScore(int64_t set) const {
    return indexOf(set) < cardSets.size() ? scores.at(indexOf(set)) : 0;
}

int64_t VADHandClass::split(int set) {
    // Do everything that can throw before anything changes.
    const int64_t bet = betAmounts.at(indexOf(set));
    if (indexOf(set) >= betStates.size() || indexOf(set) >= scores.size())
        throw std::out_of_range("VADHandClass::split: no such set");
    // Throws for a missing or empty set, while all lists are still unchanged.
    CardSet moved{removeTopCard(set)};

    // The new set goes directly behind its origin, and later sets move up by one in all four
    // lists. Splitting set 0 of two with a bet of 200 leaves sets 0 and 1 with 200 each, turns the
    // old set 1 into set 2, and returns -200.
    const auto behind = static_cast<std::ptrdiff_t>(set) + 1;
    cardSets.insert(cardSets.begin() + behind, std::move(moved));
    betStates.insert(betStates.begin() + behind, ActionType::NONE);
    betAmounts.insert(betAmounts.begin() + behind, bet);
    scores.insert(scores.begin() + behind, 0);
    return -bet;
}

int VADHandClass::getSumA1(int64_t set) const {
    return sumOf(cardSets.at(indexOf(set)), 1);
}

int VADHandClass::getSumA11(int64_t set) const {
    return sumOf(cardSets.at(indexOf(set)), 11);
}

void VADHandClass::initializeHandWithFullDeck(bool shuffle, int set) {
    CardSet& cards = cardSets.at(indexOf(set));
    std::deque<std::shared_ptr<VadCardClass>> deck;
    for (int cardId = 1; cardId <= 52; ++cardId)
        deck.push_back(std::make_shared<VadCardClass>(cardId));
    if (shuffle)
        shuffleCards(deck);
    cards.assign(deck.begin(), deck.end());
}

// Shuffles the cards. The number and the order of the random numbers drawn are fixed, so that tests can get a known
// deck from their random source.
void VADHandClass::shuffleCards(std::deque<std::shared_ptr<VadCardClass>>& cards) {
    // Seed the random source before the first shuffle, but only once, even if several game loops start at the same
    // moment. The game's own source ignores the seed, but one that a test sets may use it.
    static const bool seeded = (Utils::seedRandom(), true);
    static_cast<void>(seeded);
    // With no cards, the remainder by `count` would divide by zero.
    if (cards.empty())
        return;

    const size_t count = cards.size();
    const auto draw = [] { return static_cast<size_t>(engine::random31()); };
    // For a full deck, this loop draws 52 numbers, the next one 51 and the cut 1, which makes 104.
    // Tests with a known deck depend on that sequence.
    for (size_t i = 0; i < count; ++i)
        std::swap(cards[i], cards[draw() % count]);

    // Calculate with `double`: as a `float`, the fraction could round up to 1, and the index would be past the end.
    constexpr double range = 2147483648.0;
    for (size_t i = 0; i + 1 < count; ++i) {
        // Picks a card from i to the end. With two left, a draw of 1073741824 is half the range,
        // so 0.5 * 2 = 1 takes the last card. The final card has nothing to swap with, so the loop
        // ends before it.
        const auto ahead = static_cast<size_t>(static_cast<double>(draw()) / range * static_cast<double>(count - i));
        std::swap(cards[i], cards[i + ahead]);
    }

    // Moves the last cards to the front: with a cut of 2, the order 1 2 3 4 5 becomes 4 5 1 2 3. A
    // cut of 0 changes nothing.
    const auto cut = static_cast<std::ptrdiff_t>(draw() % count);
    std::rotate(cards.begin(), cards.end() - cut, cards.end());
}

std::string VADHandClass::statusTextIdToString(StatusText status) {
    const auto* found = std::ranges::find(statusNames, status, &StatusName::status);
    return found == std::end(statusNames) ? std::string() : std::string(found->name);
}

VADHandClass::StatusText VADHandClass::StringToStatusTextId(const std::string& name) {
    const auto* found = std::ranges::find(statusNames, name, &StatusName::name);
    // Relies on the poker categories having the lowest numbers, up to HighCard at 9. TPT_Pair is
    // in the table, but its number 19 makes the result NONE.
    const bool isPoker = found != std::end(statusNames) && found->status <= StatusText::HighCard;
    return isPoker ? found->status : StatusText::NONE;
}

flatbuffers::Offset<flatbuffers::Vector<flatbuffers::Offset<FBSCardSet>>>
VADHandClass::serializeCardSets(flatbuffers::FlatBufferBuilder& builder, bool withCards) const {
    std::vector<flatbuffers::Offset<FBSCardSet>> sets;
    std::vector<flatbuffers::Offset<FBSCard>> cards;
    for (const CardSet& set : cardSets) {
        cards.clear();
        // Cards are written before the vector that refers to them, because a FlatBuffers builder
        // can't nest objects. A set whose cards are left out is still written, so the receiver
        // gets the same number of sets.
        for (const auto& card : set) {
            if (withCards || VadCardClass::isStandIn(card->id))
                cards.push_back(card->serializeToFlatBuffer(builder));
        }
        sets.push_back(CreateFBSCardSet(builder, builder.CreateVector(cards)));
    }
    return builder.CreateVector(sets);
}

void VADHandClass::deserializeCardSets(const flatbuffers::Vector<flatbuffers::Offset<FBSCardSet>>* sets) {
    setNumberOfCardSets(sets ? static_cast<int>(sets->size()) : 0);
    for (size_t i = 0; i < cardSets.size(); ++i) {
        // Sets that existed before still hold their old cards after the resize. If `sets` is null,
        // there are no sets now, so the loop doesn't run and the pointer isn't used.
        cardSets[i].clear();
        const auto* cards = sets->Get(static_cast<flatbuffers::uoffset_t>(i))->cards();
        if (!cards)
            continue;
        for (const FBSCard* card : *cards) {
            cardSets[i].push_back(std::make_shared<VadCardClass>(0));
            cardSets[i].back()->deserializeFromFlatBuffer(card);
        }
    }
}

flatbuffers::Offset<flatbuffers::Vector<int32_t>>
VADHandClass::serializeBetStates(flatbuffers::FlatBufferBuilder& builder) const {
    // The states are written straight from memory as 32-bit numbers, which requires the enum to
    // have that size.
    static_assert(sizeof(ActionType) == sizeof(int32_t));
    return builder.CreateVector(reinterpret_cast<const int32_t*>(betStates.data()), betStates.size());
}

void VADHandClass::deserializeBets(const flatbuffers::Vector<int32_t>* states,
                                   const flatbuffers::Vector<int64_t>* amounts) {
    // If the hand still had one set while the message brings two, the second bet would be lost
    // here.
    copyPerSet(states, betStates);
    copyPerSet(amounts, betAmounts);
}

void VADHandClass::deserializeScores(const flatbuffers::Vector<int64_t>* sent) {
    copyPerSet(sent, scores);
}
