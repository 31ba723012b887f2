/*
 * Loads the picture of each card, with ids from 1 to 52, and holds a reference to it.
 */
#include "Classes/meta_game/CardFaces.h"

#include "app_core/ui_core/CardSprite.h"
#include "engine/drawing/Textures.h"

namespace {

constexpr int cardsInDeck = 52;

} // namespace

CardFaces::CardFaces() {
    pictures.reserve(cardsInDeck);
    for (int card = 1; card <= cardsInDeck; ++card)
        pictures.push_back(engine::textures().load(CardSprite::getCardFileNameFromId(card)));
}
