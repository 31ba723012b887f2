#pragma once

#include <string>

// The log's output. Use warn() for problems that somebody has to fix or know about, and log() (Core.h) for the rest.
namespace engine {

// Like log(), but always prints to the terminal too.
void warn(const char* format, ...) __attribute__((format(printf, 1, 2)));

// Starts a new log file and keeps the previous one next to it as "….last". Before this call, or if the file can't be
// written, the log goes to the terminal. If `print` is set, it goes to both.
void setLogFile(const std::string& path, bool print = false);

// For tests: prints only warnings to the terminal. The file and the sink still receive every line.
void printOnlyWarnings();

} // namespace engine
