#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

// Access to files. Relative paths are looked up in the search paths, in order; at the start, that's only the app's
// package. Results aren't cached, so a downloaded file is found immediately. Paths are case-sensitive. Thread-safe.
namespace engine::files {

// The directory that the app may write to. Ends in "/".
std::string writablePath();
// Called at the program's start and by tests.
void setWritablePath(const std::string& directory);
// The directory of the packaged files. Ends in "/".
std::string packagePath();
void setPackagePath(const std::string& directory);
void addSearchPath(const std::string& directory, bool first = false);
std::vector<std::string> searchPaths();

// Returns true for files and for directories.
bool exists(const std::string& path);
bool isDirectory(const std::string& path);
// Returns the path at which the file was found, or an empty string if it's missing.
std::string fullPath(const std::string& path);
bool isAbsolute(const std::string& path);
// Returns -1 if the file is missing.
int64_t sizeOf(const std::string& path);

// Read a whole file. The result is empty if the file is missing or can't be read completely.
std::string readText(const std::string& path);
std::vector<uint8_t> readBytes(const std::string& path);
// Replaces a file atomically, through a temporary file and a rename. The content may be any bytes. Returns false if
// that fails, and the old file stays. Relative paths are below the writable path. Other users of the machine can't read
// the file.
bool writeText(const std::string& path, std::string_view content);
// Like writeText(), but doesn't wait for the disk. After a power cut, the file can be empty or damaged, so write only
// what the game can restore.
bool writeUnsynced(const std::string& path, std::string_view content);
// Appends to an existing file. Returns false if it doesn't exist, or if there is no room, and then changes nothing.
// Unlike writeText(), it doesn't wait for the disk.
bool appendText(const std::string& path, std::string_view content);
// Waits until everything in the file is on the disk, so that it survives a power cut. Returns false if that fails.
bool syncFile(const std::string& path);
// Waits until the names of the files in the directory are on the disk. After a power cut, a file that was replaced can
// otherwise have its old content again, on some file systems even if later changes to other files were synced.
bool syncDirectory(const std::string& path);

// Creates the directory and its parents. Returns true also if it exists already.
bool makeDirectory(const std::string& path);
// Removes the directory with its content.
bool removeDirectory(const std::string& path);
bool removeFile(const std::string& path);
// If the app is killed while it writes a file, the temporary file stays. Returns whether the name is that of such a
// file.
bool isTemporary(const std::string& name);
// Removes the temporary files of earlier runs from the directory and all below it. Call it before anything is written.
void removeTemporaryFiles(const std::string& directory);
// Returns the sorted names of files and directories, relative to the path.
std::vector<std::string> list(const std::string& path, bool recursive = false);

} // namespace engine::files
