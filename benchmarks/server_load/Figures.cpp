/*
 * Prints figures beside their limits, marking the missed ones, and finds percentiles by partial
 * sorting.
 */
#include "benchmarks/server_load/Figures.h"

#include <algorithm>
#include <cstdio>

bool printFigure(const char* what, double figure, const char* relation, double limit) {
    const bool kept = relation[0] == '>' ? figure >= limit : figure <= limit;
    std::printf("%-40s %10.2f   (%s %.2f)%s\n", what, figure, relation, limit, kept ? "" : "   MISSED");
    std::fflush(stdout);
    return kept;
}

double percentile(std::vector<double> values, double share) {
    if (values.empty())
        return 0;
    // For 250 values and a share of 0.99, this is index 247. A share of 1 gives the last index.
    const auto place = std::min(values.size() - 1, static_cast<size_t>(static_cast<double>(values.size()) * share));
    std::nth_element(values.begin(), values.begin() + static_cast<ptrdiff_t>(place), values.end());
    return values[place];
}
