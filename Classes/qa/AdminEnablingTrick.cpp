#include "Classes/qa/AdminEnablingTrick.h"

namespace {

// The order of taps that unlocks the admin console, with a row for each kind of button. A tap on it counts if the
// number of taps so far is from `first` to `last`. Any other tap resets that number to 0.
struct Row {
    int kind;
    uint32_t first;
    uint32_t last;
};
constexpr Row rows[] = {{0, 0, 4}, {1, 5, 8}, {2, 5, 11}};

} // namespace

AdminEnablingTrick& AdminEnablingTrick::inst() {
    static AdminEnablingTrick instance;
    return instance;
}

void AdminEnablingTrick::onClickingInterface(int kind) {
    const bool counts = std::ranges::any_of(
        rows, [&](const Row& row) { return row.kind == kind && row.first <= counter && counter <= row.last; });
    counter = counts ? counter + 1 : 0;
}
