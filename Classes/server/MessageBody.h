#pragma once

#include "Classes/server/MsgType.h"

#include <flatbuffers/flatbuffers.h>

#include <cstdint>
#include <span>
#include <vector>

// Helpers for sending and reading network messages.

using Bytes = std::span<const uint8_t>;

// Initial size of the builders for message bodies.
constexpr size_t bodyBuilderSize = 1024;

// Returns the finished body. Its bytes belong to the builder, which must outlive their use.
inline Bytes finishedBody(const flatbuffers::FlatBufferBuilder& builder) {
    return {builder.GetBufferPointer(), builder.GetSize()};
}

inline Bytes asBytes(const vadClientToServerMsg& header) {
    return {reinterpret_cast<const uint8_t*>(&header), sizeof(header)};
}

// Returns a message with its header. The body must not be longer than maxBodyLength.
std::vector<uint8_t> makeMessage(MsgType type, Bytes body = {});

// Returns whether the bytes are a complete FlatBuffers table of this type, so that all its fields can be read. Doesn't
// check their values.
template <typename Table>
bool isValidBody(Bytes body) {
    flatbuffers::Verifier verifier(body.data(), body.size(), 64, 1000000, false);
    return body.size() >= sizeof(flatbuffers::uoffset_t) && verifier.VerifyBuffer<Table>(nullptr);
}

// Returns the FlatBuffers table in a body. Only safe if isValidBody() accepted it.
template <typename Table>
const Table& readBody(const uint8_t* body) {
    return *flatbuffers::GetRoot<Table>(body);
}
