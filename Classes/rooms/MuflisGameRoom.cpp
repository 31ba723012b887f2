/*
 * Sorts hands by their first score, lowest first, keeping ties in order.
 */
#include "Classes/rooms/MuflisGameRoom.h"

void MuflisGameRoom::sortHandsWRTScore(std::vector<HandPtr>& hands) const {
    std::ranges::stable_sort(hands, std::ranges::less(), [](const HandPtr& hand) { return hand->scores[0]; });
}
