#pragma once

#include <flatbuffers/vector.h>

// Forward declarations of FlatBuffers' types, for headers that only name them. The library's own header is large. Code
// that reads or writes a message includes the message's generated header instead. Declare these types nowhere else,
// since they differ between versions of the library.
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
