#pragma once

#include <cstdint>
#include <cstdio>
#include <functional>
#include <string>

namespace engine {

enum class EUnpackResult : int32_t { DONE, BAD_ARCHIVE, NOT_WRITTEN };

// Brings a zip archive's files into a directory: all of them or, when one is damaged, none. The archive is refused when
// an entry's path is absolute or holds "..", when an entry is a link, and when more than mostBytes are in it. With
// emptyFirst nothing else is left in the directory. A true answer from shouldStop ends it. One call at a time.
EUnpackResult unpack(std::FILE* archive, const std::string& directory, bool emptyFirst, uint64_t mostBytes,
                     const std::function<bool()>& shouldStop);

} // namespace engine
