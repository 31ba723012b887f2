#pragma once

#include "Classes/server/MessageBody.h"

#include <gtest/gtest.h>

#include <algorithm>

// Writes a state as a message and reads it into another state. Expects that the other one writes the same message
// again, which shows that nothing was lost.
template <typename Table, typename State>
void sendAndRead(State& sent, State& read) {
    flatbuffers::FlatBufferBuilder builder;
    sent.serializeToFlatBufferFinal(builder);
    const Bytes body = finishedBody(builder);
    EXPECT_LE(body.size(), maxBodyLength);
    ASSERT_TRUE(isValidBody<Table>(body));
    read.deserializeFromFlatBuffer(&readBody<Table>(body.data()));
    flatbuffers::FlatBufferBuilder again;
    read.serializeToFlatBufferFinal(again);
    EXPECT_TRUE(std::ranges::equal(finishedBody(again), body));
}
