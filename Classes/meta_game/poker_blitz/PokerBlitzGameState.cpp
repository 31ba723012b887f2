#include "Classes/meta_game/poker_blitz/PokerBlitzGameState.h"

#include "Classes/cards/ScoreCalculator.h"

namespace {

constexpr int seats = 2;
// Required by the base class, but nobody bets in this game.
constexpr int64_t noStake = 10;
constexpr int tableCards = 5;
constexpr int handCards = 2;
constexpr ptrdiff_t cardsOfHand = 5;

} // namespace

PokerBlitzGameState::PokerBlitzGameState() : VADGameStateClass(seats, noStake, noStake, noStake, noStake) {
    gameId = EGameId::pokerBlitz;
}

std::shared_ptr<PokerBlitzGameState> PokerBlitzGameState::create() {
    auto state = std::make_shared<PokerBlitzGameState>();
    state->initalizeGameState();
    return state;
}

void PokerBlitzGameState::initalizeGameState() {
    do {
        initializeAllHands();
        add5CardsToTable();
        distribute2Each();
        updateScoreHands();
    } while (!getWinningScoreHand());
}

void PokerBlitzGameState::initializeAllHands() {
    hands.clear();
    initializeDeck();
    for (const int64_t id : {VADHandClass::boardId, int64_t{1}, int64_t{2}})
        hands.push_back(std::make_shared<VADHandClass>(id, false));
}

void PokerBlitzGameState::add5CardsToTable() {
    const auto deck = getHandById(VADHandClass::deckId);
    const auto table = getHandById(VADHandClass::boardId);
    for (int i = 0; i < tableCards; ++i)
        table->drawFrom(*deck, 0);
}

void PokerBlitzGameState::distribute2Each() {
    const auto deck = getHandById(VADHandClass::deckId);
    for (const auto& hand : hands)
        for (int i = 0; hand->id > 0 && i < handCards; ++i)
            hand->drawFrom(*deck, 0);
}

void PokerBlitzGameState::updateScoreHands() {
    scoreHands.clear();
    const auto table = getHandById(VADHandClass::boardId);
    for (const int64_t id : {1, 2}) {
        const auto hand = getHandById(id);
        if (!hand || !table || hand->getNumCards(0) == 0 || table->getNumCards(0) == 0)
            return scoreHands.clear();
        VADHandClass::CardSet cards = hand->getCardList(0);
        const VADHandClass::CardSet board = table->getCardList(0);
        cards.insert(cards.end(), board.begin(), board.end());
        scoreHands.push_back(ScoreCalculator::getScoreForCardList(cards));
        scoreHands.back()->id = id;
    }
}

std::shared_ptr<VADHandClass> PokerBlitzGameState::getWinningScoreHand() const {
    const auto left = getscoreHand(1);
    const auto right = getscoreHand(2);
    if (!left || !right || left->getScore(0) == right->getScore(0))
        return nullptr;
    return left->getScore(0) > right->getScore(0) ? left : right;
}

bool PokerBlitzGameState::isCardPartOfWinningHand(int32_t cardId) const {
    const auto winner = getWinningScoreHand();
    if (!winner)
        return false;
    const VADHandClass::CardSet cards = winner->getCardList(0);
    const auto end = cards.begin() + std::min(cardsOfHand, std::ssize(cards));
    return std::any_of(cards.begin(), end, [cardId](const auto& card) { return card->id == cardId; });
}

std::string PokerBlitzGameState::getStatusText(const std::shared_ptr<VADHandClass>& hand) {
    return VADHandClass::statusTextIdToString(hand->statusText);
}
