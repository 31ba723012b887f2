#pragma once

#include <string>

// Return the path of a file in this checkout or its build folder, for the desktop program, tests and benchmarks. In an
// installed game, both are the folder ../share/marigold-cards, relative to the program. These are functions instead of
// compiler definitions, so that all checkouts can share compiled files.
std::string inSource(const std::string& path);
std::string inBuild(const std::string& path);
