#pragma once

#include "Classes/cards/VADGameStateClass.h"

#include <flatbuffers/flatbuffers.h>

#include <utility>
#include <vector>

// Writes and reads what the game-state messages of all games have in common: most fields and the two lists of hands.
// Each game adds its own fields.

template <typename Hand>
auto serializeHands(flatbuffers::FlatBufferBuilder& builder, const VADGameStateClass::HandList& hands) {
    std::vector<decltype(std::declval<const Hand&>().serializeToFlatBuffer(builder))> tables;
    tables.reserve(hands.size());
    for (const auto& hand : hands)
        tables.push_back(static_cast<const Hand&>(*hand).serializeToFlatBuffer(builder));
    return builder.CreateVector(tables);
}

// Reads the fields that the hands of all games have in common. Clears the hand first.
template <typename Table>
void readCommonFields(VADHandClass& hand, const Table& table) {
    hand.clearAll();
    hand.id = table.id();
    hand.tableIndex = table.seatIndex();
    hand.balance = table.balance();
    hand.turnStartTime = table.turnStartMs();
    hand.timeoutCount = table.idleCount();
    hand.isBot = table.isBot();
    hand.statusText = static_cast<VADHandClass::StatusText>(table.statusText());
    hand.deserializeCardSets(table.cardSets());
    // The games expect at least one card set, even if the message has none.
    if (hand.cardSets.empty())
        hand.setNumberOfCardSets(1);
    hand.deserializeBets(table.betStates(), table.betAmounts());
}

// Reads the fields that the states of all games have in common. Replaces the state's hands with those in the message.
template <typename Hand, typename Table>
void readCommonFields(VADGameStateClass& state, const Table& table) {
    state.hands.clear();
    state.scoreHands.clear();
    if (table.hands()) {
        for (const auto* hand : *table.hands())
            static_cast<Hand&>(*state.addHand(0, false)).deserializeFromFlatBuffer(hand);
    }
    if (table.scoreHands()) {
        for (const auto* hand : *table.scoreHands())
            static_cast<Hand&>(*state.addScoreHand(0)).deserializeFromFlatBuffer(hand);
    }
    state.gameId = static_cast<EGameId>(table.gameId());
    state.phase = table.phase();
    state.dealerTableIndex = table.dealerSeat();
    state.turnHandId = table.turnHandId();
    state.turnSetIndex = table.turnSetIndex();
    state.numberOfSeats = table.seatCount();
    state.smallBlindOrBoot = table.blindAmount();
    state.betTimeout = table.turnTimeoutMs();
    state.minBuyIn = table.minBuyIn();
    state.maxBuyIn = table.maxBuyIn();
}
