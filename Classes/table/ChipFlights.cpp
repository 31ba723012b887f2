/*
 * Tracks chips on their way between places and corrects displayed balances for them. Entries don't
 * own their flights: the caller must keep the pointer from add, as a released flight counts as
 * landed.
 */
#include "Classes/table/ChipFlights.h"

#include "Classes/cards/Chips.h"

ChipFlightPtr ChipFlights::add(int64_t amount, ChipPlace from, ChipPlace to) {
    auto flight = std::make_shared<ChipFlight>(ChipFlight{amount, from, to});
    entries.push_back({flight, flight->state});
    hasNew = true;
    return flight;
}

int64_t ChipFlights::count(ChipPlace place, int64_t balance) const {
    for (const Entry& entry : entries) {
        const ChipFlightPtr flight = entry.flight.lock();
        if (!flight || flight->state == ChipFlight::HAS_LANDED)
            continue;
        // For a waiting flight of 30, the source shows 30 more and the target 30 less. Once it has
        // left, only the target is corrected.
        if (flight->from == place && flight->state == ChipFlight::WAITS)
            addChipsTo(balance, flight->amount);
        if (flight->to == place)
            addChipsTo(balance, -flight->amount);
    }
    // The amount is negative if the game state has emptied the place in the meantime.
    return std::max<int64_t>(balance, 0);
}

bool ChipFlights::takeNews() {
    bool news = std::exchange(hasNew, false);
    std::erase_if(entries, [&news](Entry& entry) {
        const ChipFlightPtr flight = entry.flight.lock();
        const ChipFlight::EState state = flight ? flight->state : ChipFlight::HAS_LANDED;
        // The exchange comes first, so that lastSeen is updated even if there already is news.
        news = std::exchange(entry.lastSeen, state) != state || news;
        return state == ChipFlight::HAS_LANDED;
    });
    return news;
}
