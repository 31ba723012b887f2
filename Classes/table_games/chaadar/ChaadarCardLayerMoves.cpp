#include "Classes/cards/ChaadarHand.h"
#include "Classes/rooms/ChaadarBot.h"
#include "Classes/rooms/ChaadarGameState.h"
#include "Classes/table/AppSpecificSignalManager.h"
#include "Classes/table/GameManager.h"
#include "Classes/table_games/chaadar/ChaadarCardLayer.h"
#include "app_core/events/SignalManager.h"
#include "app_core/ui_core/CardSprite.h"
#include "app_core/ui_core/GameSoundManager.h"
#include "app_core/ui_core/ZvUI.h"
#include "engine/drawing/Sprite.h"
#include "engine/input/Touch.h"

// The player's own moves: they drag a card from their hand onto the board, or ask for a hint.

namespace {

constexpr const char* hintFile = "csd_resources/match3_hint_anim.csb";
// The skill level for the bot that finds the best move for a hint.
constexpr int32_t bestLevel = 100;

// Stops a card that is still flying, for instance back to the hand. It flies on when it's released.
void stopBelowFinger(CardSprite* card, engine::Touch*, engine::TouchEvent*) {
    card->stopAll();
    card->transformPending = false;
}

} // namespace

void ChaadarCardLayer::initSignals() {
    cardTouchStartedConnection = SignalManager::onCardTouchStarted.connect(&stopBelowFinger);
    cardMovedConnection = SignalManager::onCardMovedByTouch.connect(
        [this](CardSprite* card, engine::Touch* touch, engine::TouchEvent*) { onCardMoved(card, touch); });
    cardTouchEndedConnection = SignalManager::onCardTouchEnded.connect(
        [this](CardSprite* card, engine::Touch* touch, engine::TouchEvent*, bool wasMoved) {
            // The finger may have moved further since its last move event.
            if (wasMoved)
                onCardMoved(card, touch);
            onCardDropped(card, wasMoved);
        });
    hintConnection = AppSpecificSignalManager::onHUDHintButonClick.connect([this] { showHint(); });
}

bool ChaadarCardLayer::isOwnTurn() const {
    const StatePtr state = currentState();
    return state && gameManager->previousGameState && state->phase == ChaadarPhase::turn &&
           state->turnHandId == getOwnHandId();
}

bool ChaadarCardLayer::isCardMovableByTouch(const HandPtr& hand, int) {
    return isOwnTurn() && hand->id == getOwnHandId();
}

int8_t ChaadarCardLayer::getFreeCellBelow(const CardSprite& card) {
    const StatePtr state = currentState();
    const auto board =
        state ? std::dynamic_pointer_cast<ChaadarHand>(state->getHandById(VADHandClass::boardId)) : nullptr;
    const int8_t cell = getTablePositionContainingPoint(card.position());
    return board && cell >= 0 && !board->getCardAtPosition(cell) ? cell : -1;
}

void ChaadarCardLayer::update(float dt) {
    CardLayer::update(dt);
    const auto cards = tableCards->all();
    const auto held = std::ranges::find_if(cards, &CardSprite::isHeld);
    const int8_t cell = held == cards.end() ? -1 : getFreeCellBelow(**held);
    landingMark->setVisible(cell >= 0);
    if (cell >= 0)
        landingMark->setPosition(getCellCenter(cell));
}

void ChaadarCardLayer::onCardMoved(CardSprite* card, engine::Touch* touch) {
    card->setPosition(card->position() + touch->location() - touch->previousLocation());
}

void ChaadarCardLayer::onCardDropped(CardSprite* card, bool wasMoved) {
    const auto state = std::dynamic_pointer_cast<ChaadarGameState>(currentState());
    // Ignore the move if the server can't be reached, since it would look done. The card returns to the hand.
    if (!state || !wasMoved || !gameManager->canSend())
        return;
    const HandPtr hand = state->getHandHavingCard(card->getCardId());
    const int8_t cell = getFreeCellBelow(*card);
    // The turn may have ended while the player was dragging the card.
    if (!hand || !isCardMovableByTouch(hand, card->getCardId()) || cell < 0)
        return;

    ChaadarCardMoveAction move(CardMoveAction::MoveType::PLACE, {static_cast<int16_t>(card->getCardId())}, {}, hand->id,
                               VADHandClass::boardId, {}, {cell});
    move.newestTurn = state->getNewestTurnStart();
    // Process the move without the deck, since only the server knows which card is drawn next. Until it responds, the
    // place in the player's hand stays empty.
    const HandPtr deck = state->getHandById(VADHandClass::deckId);
    auto hidden = deck ? std::exchange(deck->cardSets, VADHandClass::CardSets(1)) : VADHandClass::CardSets();
    state->processCardMoveAction(move, false);
    if (deck)
        deck->cardSets = std::move(hidden);
    state->phase = ChaadarPhase::scoring;
    gameManager->sendCardMoveAction(move);
    // The card has only a short way left to its cell, which is silent.
    GameSoundManager::getInstance().playEffect("sounds/03_card_move.mp3");
    gameStateFromServer();
}

void ChaadarCardLayer::showHint() {
    const auto state = std::dynamic_pointer_cast<ChaadarGameState>(currentState());
    if (!state)
        return;
    const ChaadarCardMoveAction move = ChaadarBot::getBestMove(state, getOwnHandId(), bestLevel).first;
    if (move.cards.size() != 1 || move.toPositions.size() != 1)
        return;
    const auto hint = ZvUI::getAnimatedNodeFromTessel(hintFile, "animation0", false, true);
    if (!hint)
        return;
    hint->setPosition(getCellCenter(move.toPositions.front()));
    ZvUI::setuiImageTextureRecursive(hint, "Image_1", CardSprite::getCardFileNameFromId(move.cards.front()));
    addChild(hint);
}
