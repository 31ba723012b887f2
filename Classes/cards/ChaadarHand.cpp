#include "Classes/cards/ChaadarHand.h"

void ChaadarHand::removeCard(int cardId, int set) {
    VADHandClass::removeCard(cardId, set);
    positions.erase(cardId);
}

std::shared_ptr<VadCardClass> ChaadarHand::addCardAtPosition(int cardId, int set, int8_t position) {
    auto card = addCard(cardId, set);
    positions[cardId] = position;
    return card;
}

std::shared_ptr<VadCardClass> ChaadarHand::getCardAtPosition(int8_t position) const {
    const auto found = std::ranges::find(positions, position, [](const auto& entry) { return entry.second; });
    return found == positions.end() ? nullptr : getCardById(static_cast<int16_t>(found->first));
}

int8_t ChaadarHand::getPositionForCard(int cardId) const {
    const auto found = positions.find(cardId);
    return found == positions.end() ? int8_t{0} : found->second;
}
