#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

// Files by relative names, which go through the search paths in order; at the start only the app's own package. Any
// thread. Look-ups are not cached: a downloaded file is found at once. Names are case-sensitive.
namespace engine::files {

// Where the app may write; ends in "/".
std::string writablePath();
// For the program's start and for tests.
void setWritablePath(const std::string& directory);
// Where the packaged files lie; ends in "/".
std::string packagePath();
void setPackagePath(const std::string& directory);
void addSearchPath(const std::string& directory, bool first = false);
std::vector<std::string> searchPaths();

// Files and directories.
bool exists(const std::string& path);
bool isDirectory(const std::string& path);
// Empty when missing.
std::string fullPath(const std::string& path);
bool isAbsolute(const std::string& path);
// -1 when missing.
int64_t sizeOf(const std::string& path);

// Empty when it is missing or can't be read to its end.
std::string readText(const std::string& path);
std::vector<uint8_t> readBytes(const std::string& path);
// Writes any bytes to a temporary file and puts it in place by a rename; on failure false, and the old file stays. A
// relative name lies below the writable path. Other users of the machine can't read it.
bool writeText(const std::string& path, std::string_view content);
// Adds to the end of a file that is there; false when it is not, or when only a part got in. Unlike writeText it
// doesn't wait for the disk.
bool appendText(const std::string& path, std::string_view content);

// With parents; existing is fine.
bool makeDirectory(const std::string& path);
// With content.
bool removeDirectory(const std::string& path);
bool removeFile(const std::string& path);
// Names of files and directories, relative to the path, in order.
std::vector<std::string> list(const std::string& path, bool recursive = false);

} // namespace engine::files
