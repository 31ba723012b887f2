#pragma once

#include <string>

// Where the log goes. What somebody has to mend or to know is a warning; all else is logged (Core.h).
namespace engine {

// Like log(), and to the terminal in any case.
void warn(const char* format, ...) __attribute__((format(printf, 1, 2)));

// Begins the log file; that of the last run is kept beside it as "….last". Until then, and where it cannot be written,
// all goes to the terminal. `print` sends all to both.
void setLogFile(const std::string& path, bool print = false);

// For tests: nothing goes to the terminal, warnings neither. File and sink get all as before.
void silenceLog();

} // namespace engine
