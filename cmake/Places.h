#pragma once

#include <string>

// Where this checkout and its build lie, for what runs beside them: the desktop program, tests and benchmarks.
// Functions and no definitions for the compiler, so that all checkouts share what is compiled.
std::string inSource(const std::string& path);
std::string inBuild(const std::string& path);
