/*
 * Looks up destinations by name in one shared list, which is empty until fill() replaces it.
 */
#include "Classes/ui/Destinations.h"

#include <algorithm>

namespace {

std::vector<Destinations::Row>& table() {
    static std::vector<Destinations::Row> rows;
    return rows;
}

const Destinations::Row* find(EDestination name) {
    const auto found = std::ranges::find(table(), name, &Destinations::Row::name);
    return found == table().end() ? nullptr : &*found;
}

} // namespace

void Destinations::fill(std::vector<Row> rows) {
    table() = std::move(rows);
}

bool Destinations::isThere(EDestination name) {
    const Row* row = find(name);
    return row && (!row->isThere || row->isThere());
}

// Opens the row without asking isThere(), so callers have to check beforehand whether an event is
// available.
void Destinations::open(EDestination name) {
    if (const Row* row = find(name))
        row->open();
}
