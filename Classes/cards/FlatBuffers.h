#pragma once

#include <flatbuffers/vector.h>

// For headers that only name FlatBuffers' types: who writes or reads a message includes its generated header. The
// library's own header with the builder is large, and nobody else declares its types, since they differ by version.
namespace flatbuffers {

class Table;

#if FLATBUFFERS_VERSION_MAJOR > 23 || (FLATBUFFERS_VERSION_MAJOR == 23 && FLATBUFFERS_VERSION_MINOR >= 5)
template <bool Is64Aware>
class FlatBufferBuilderImpl;
using FlatBufferBuilder = FlatBufferBuilderImpl<false>;
#else
class FlatBufferBuilder;
#endif

} // namespace flatbuffers
