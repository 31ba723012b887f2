#pragma once

#include <cstdint>
#include <cstdio>
#include <functional>
#include <string>

namespace engine {

enum class EUnpackResult : int32_t { DONE, BAD_ARCHIVE, NOT_WRITTEN };

// Unpacks a zip archive into a directory. If an entry is damaged, nothing is unpacked. The archive is refused if an
// entry is a link or has an absolute path or one with "..", or if the content exceeds mostBytes. If emptyFirst is set,
// the directory's old content is deleted. Unpacking stops if shouldStop returns true. Not thread-safe: finish one call
// before the next.
EUnpackResult unpack(std::FILE* archive, const std::string& directory, bool emptyFirst, uint64_t mostBytes,
                     const std::function<bool()>& shouldStop);

} // namespace engine
