/*
 * Adds positions to a hand of cards and converts it to and from its FlatBuffers form. The cards
 * live in the base class and the positions in a separate map by card id, so adding, removing and
 * cloning must keep the two in step.
 */
#include "Classes/cards/ChaadarHand.h"

#include "Classes/cards/ChaadarGameState_generated.h"
#include "Classes/cards/TableMessage.h"

std::shared_ptr<VADHandClass> ChaadarHand::clone() const {
    auto copy = std::make_shared<ChaadarHand>(*this);
    // The copy constructor leaves the positions out, so they are copied here.
    copy->positions = positions;
    return copy;
}

void ChaadarHand::removeCard(int cardId, int set) {
    VADHandClass::removeCard(cardId, set);
    // The position goes whichever set the card was in, because the map knows only card ids.
    positions.erase(cardId);
}

std::shared_ptr<VadCardClass> ChaadarHand::addCardAtPosition(int cardId, int set, int8_t position) {
    auto card = addCard(cardId, set);
    // Overwrites an earlier position of the same card id.
    positions[cardId] = position;
    return card;
}

std::shared_ptr<VadCardClass> ChaadarHand::getCardAtPosition(int8_t position) const {
    // Searches by value. If two cards share a position, the one with the lower id is found, since
    // the map is ordered by id.
    const auto found = std::ranges::find(positions, position, [](const auto& entry) { return entry.second; });
    return found == positions.end() ? nullptr : getCardById(static_cast<int16_t>(found->first));
}

int8_t ChaadarHand::getPositionForCard(int cardId) const {
    const auto found = positions.find(cardId);
    return found == positions.end() ? int8_t{0} : found->second;
}

flatbuffers::Offset<FBSChaadarHand> ChaadarHand::serializeToFlatBuffer(flatbuffers::FlatBufferBuilder& builder) const {
    // The map is sent as two lists in which equal indexes belong together. FlatBuffers can't
    // create vectors while a table is being built, so they are all finished before the final call.
    std::vector<int32_t> positionCards;
    std::vector<int8_t> cardPositions;
    for (const auto& [cardId, position] : positions) {
        positionCards.push_back(cardId);
        cardPositions.push_back(position);
    }
    // The deck's cards aren't sent, since players must not know their order.
    const auto sets = serializeCardSets(builder, id != deckId);
    const auto amounts = builder.CreateVector(betAmounts);
    const auto states = serializeBetStates(builder);
    const auto setScores = builder.CreateVector(scores);
    const auto cards = builder.CreateVector(positionCards);
    const auto places = builder.CreateVector(cardPositions);
    return CreateFBSChaadarHand(builder, id, tableIndex, balance, turnStartTime, timeoutCount, isBot, sets, amounts,
                                states, setScores, static_cast<int32_t>(statusText),
                                static_cast<int32_t>(forwardBetAction), totalBet, cards, places);
}

void ChaadarHand::deserializeFromFlatBuffer(const FBSChaadarHand* table) {
    readCommonFields(*this, *table);
    deserializeScores(table->scores());
    forwardBetAction = static_cast<ActionType>(table->forwardBet());
    totalBet = table->totalBet();
    // Otherwise cards that are missing from the new state would keep their old positions.
    positions.clear();
    const auto* cards = table->positionCardIds();
    const auto* places = table->positions();
    // Only complete pairs are read: three ids with two positions give two entries. If either list
    // is missing, the map stays empty.
    const uint32_t count = cards && places ? std::min(cards->size(), places->size()) : 0;
    for (uint32_t i = 0; i < count; ++i)
        positions[cards->Get(i)] = places->Get(i);
}
