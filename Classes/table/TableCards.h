#pragma once

#include "Classes/table/TableView.h"
#include "engine/core/RefPtr.h"

#include <map>
#include <tuple>
#include <vector>

class CardSprite;
class ZvLayer;
namespace engine {
class Node;
class Timeline;
} // namespace engine

// The cards on a table: deals and turns them, and makes them glow. Also shows how they are shuffled and thrown away.
class TableCards {
public:
    using StatePtr = TableView::StatePtr;
    using HandPtr = TableView::HandPtr;

    TableCards(ZvLayer& tableLayer, TableView& tableView);
    ~TableCards();

    // Moves each card to its place in the state, and turns it. Cards that were just dealt fly there one by one.
    void updateCards();
    void moveAllCardsToFinalTransformInstantly();
    // Returns the sprite of a card, or null if the table doesn't have it.
    CardSprite* find(int cardId) const;
    std::vector<CardSprite*> all() const;
    // Swaps the cards that two sprites show. The sprites stay where they are.
    void exchangeCards(int cardId, int otherId);
    // Returns whether all open cards of the state have been turned. Until then, nothing may reveal how good the hands
    // are.
    bool doCardsLieOpen() const;

    // Makes the cards in `cardIds` blink for the number of `times`, and dims those in `dimmedIds` meanwhile.
    void highlightOnceCardsWithIDs(const std::vector<int16_t>& cardIds, const std::vector<int16_t>& dimmedIds,
                                   float fadeTime, int times, float delay);
    // Makes these cards glow, and no others.
    void highlightConstantCardsWithIDs(const std::vector<int16_t>& cardIds);

    // Shows that the deck is shuffled, if this has just begun.
    void showCardShuffleAnimation();
    // Shows cards that fly from a point to the middle of the table and disappear.
    void showFoldAnimation(engine::Vec2 from);

private:
    static engine::RefPtr<CardSprite> makeCard(int cardId);
    CardSprite* addCardWithId(int cardId);
    void turnCardsInPlace(const VADGameStateClass& state);
    void updateCardLook(CardSprite& sprite, const HandPtr& hand, const std::shared_ptr<VadCardClass>& card,
                        float delay);

    ZvLayer& layer;
    TableView& view;
    // Contains all cards of the table. Their tags are the card ids.
    engine::Node* cardsNode = nullptr;
    // Sprites for a whole deck, created in advance. Index 0 is card 1. Used ones are null.
    std::vector<engine::RefPtr<CardSprite>> freshCards;
    // Card ids of the last state. The key consists of the hand's id, the card set and the index in the set.
    std::map<std::tuple<int64_t, int, int>, int> lyingCards;
    engine::RefPtr<engine::Node> shuffleAnimNode;
    engine::RefPtr<engine::Timeline> shuffleAnimTimeline;
};
