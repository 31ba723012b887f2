#pragma once

#include "Classes/server/MsgType.h"

#include <flatbuffers/flatbuffers.h>

#include <cstdint>
#include <span>
#include <vector>

// What every sender and reader of wire messages needs.

using Bytes = std::span<const uint8_t>;

// The first block of every body's builder.
constexpr size_t bodyBuilderSize = 1024;

// The body that was finished in the builder; it lives as long as that.
inline Bytes finishedBody(const flatbuffers::FlatBufferBuilder& builder) {
    return {builder.GetBufferPointer(), builder.GetSize()};
}

inline Bytes asBytes(const vadClientToServerMsg& header) {
    return {reinterpret_cast<const uint8_t*>(&header), sizeof(header)};
}

// Header and body in one piece. The body must not be longer than maxBodyLength.
std::vector<uint8_t> makeMessage(MsgType type, Bytes body = {});

// Whether the bytes hold a whole table of this kind, so that every field of it can be read. Values are not judged.
template <typename Table>
bool isValidBody(Bytes body) {
    flatbuffers::Verifier verifier(body.data(), body.size(), 64, 1000000, false);
    return body.size() >= sizeof(flatbuffers::uoffset_t) && verifier.VerifyBuffer<Table>(nullptr);
}

// The table in a body that isValidBody accepted.
template <typename Table>
const Table& readBody(const uint8_t* body) {
    return *flatbuffers::GetRoot<Table>(body);
}
