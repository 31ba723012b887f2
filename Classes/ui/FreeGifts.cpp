/*
 * Answers from one shared list of gift rows, which fill() replaces as a whole and the lookups read
 * afresh, so the answers follow each row's current countdown.
 */
#include "Classes/ui/FreeGifts.h"

#include "app_core/text/LocalizationManager.h"
#include "app_core/text/Utils.h"
#include "app_core/ui_core/ZvUI.h"

#include <algorithm>

namespace {

std::vector<FreeGifts::Row>& table() {
    static std::vector<FreeGifts::Row> rows;
    return rows;
}

const FreeGifts::Row* findRow(ECurrency currency) {
    const auto found = std::ranges::find_if(
        table(), [currency](const auto& row) { return row.currency == currency && row.secondsLeft() == 0; });
    return found == table().end() ? nullptr : &*found;
}

} // namespace

void FreeGifts::fill(std::vector<Row> rows) {
    table() = std::move(rows);
}

std::string FreeGifts::findIcon(ECurrency currency) {
    const Row* row = findRow(currency);
    return row ? row->icon : "";
}

std::string FreeGifts::describe(ECurrency currency) {
    if (const Row* row = findRow(currency))
        return translated(row->words);
    // Stays -1 until a row has a countdown. Rows in other currencies or without a known time count
    // as -1 and are skipped: 300, -1 and 120 seconds give 120.
    int64_t next = -1;
    for (const Row& row : table())
        if (const int64_t seconds = row.currency == currency ? row.secondsLeft() : -1; seconds > 0)
            next = next < 0 ? seconds : std::min(next, seconds);
    if (next < 0)
        return "";
    return Utils::fillPlaceholders(
        translated(currency == ECurrency::COIN ? "The next free chips come in %s" : "The next free gem comes in %s"),
        {Utils::intSecondsToTimerStringLimitingToTwoElements(next)});
}

void FreeGifts::describeOn(engine::Node* popup, ECurrency currency) {
    // The text is set first, so that the fitting works with its final length.
    ZvUI::setuiTextRecursive(popup, "free_note", describe(currency));
    ZvUI::translateAndFit(popup);
}
