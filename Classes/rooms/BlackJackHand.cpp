#include "Classes/rooms/BlackJackHand.h"

// The form on the wire comes with the room.

void BlackJackHand::clearAll() {
    insuranceStatuses.clear();
    VADHandClass::clearAll();
}

bool BlackJackHand::isBlackjackAtSetIndex(int set) const {
    if (set != 0 || cardSets.size() != 1 || cardSets[0].size() != 2)
        return false;
    const int first = VadCardClass::getRank10FromId(cardSets[0][0]->id);
    const int second = VadCardClass::getRank10FromId(cardSets[0][1]->id);
    return std::min(first, second) == 1 && std::max(first, second) == 10;
}

bool BlackJackHand::canSplit(int set) const {
    return set == 0 && cardSets.size() == 1 && cardSets[0].size() == 2 &&
           VadCardClass::getRankFromId(cardSets[0][0]->id) == VadCardClass::getRankFromId(cardSets[0][1]->id) &&
           balance >= getBetAmount(0);
}

BlackJackHand::EInsuranceStatus BlackJackHand::getInsuranceStatus(int set) const {
    const auto index = static_cast<size_t>(set);
    return set >= 0 && index < insuranceStatuses.size() ? insuranceStatuses[index] : EInsuranceStatus::NONE;
}

void BlackJackHand::setInsuranceStatus(EInsuranceStatus status, int set) {
    if (set < 0)
        return;
    const auto index = static_cast<size_t>(set);
    if (index >= insuranceStatuses.size())
        insuranceStatuses.resize(index + 1, EInsuranceStatus::NONE);
    insuranceStatuses[index] = status;
}
