#pragma once

#include <flatbuffers/vector.h>

// Declares FlatBuffers' types for headers that only name them, since the library's own header is large. Code that reads
// or writes a message includes its generated header instead. Declare these types only here, since they differ between
// versions of the library.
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
