#pragma once

#include <vector>

// Prints a figure with its limit. `relation` is ">=" or "<=". Returns whether the limit was kept.
bool printFigure(const char* what, double figure, const char* relation, double limit);
// Returns the value that is greater than this fraction of the values, such as 0.99, or 0 if there are no values.
double percentile(std::vector<double> values, double share);
