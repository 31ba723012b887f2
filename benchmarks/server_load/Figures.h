#pragma once

#include <vector>

// Prints a figure beside its limit, which is a ">=" or "<=". Whether it was kept.
bool printFigure(const char* what, double figure, const char* relation, double limit);
// 0 without values.
double percentile(std::vector<double> values, double share);
