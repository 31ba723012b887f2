#include "Classes/store/OfferNotes.h"

#include "app_core/settings/GameUserPreferences.h"

namespace {

// Suffix of a second preference key for each note. Its value is true if the player has cancelled the payment. The next
// note then replaces this one for good.
constexpr const char* cancelledSuffix = "_CANCELLED";

} // namespace

OfferNotes& OfferNotes::getInstance() {
    static OfferNotes instance;
    return instance;
}

void OfferNotes::write(const std::string& productId, const std::string& key, const std::vector<int64_t>& note) {
    GameUserPreferences& preferences = GameUserPreferences::Inst();
    const GameUserPreferences::OneWrite together;
    const bool isCancelled = preferences.getBoolForKey(key + cancelledSuffix, false);
    replaced[productId][key].push_back(isCancelled ? std::vector<int64_t>()
                                                   : preferences.getint64VectorForKey(key, {}));
    preferences.setint64VectorForKey(key, note);
    if (isCancelled)
        preferences.setBoolForKey(key + cancelledSuffix, false);
}

void OfferNotes::undo(const std::string& productId, bool isCancelled) {
    const GameUserPreferences::OneWrite together;
    for (auto& [key, notes] : replaced[productId]) {
        if (notes.empty())
            continue;
        if (!notes.back().empty())
            GameUserPreferences::Inst().setint64VectorForKey(key, notes.back());
        else if (isCancelled)
            GameUserPreferences::Inst().setBoolForKey(key + cancelledSuffix, true);
        notes.pop_back();
    }
}
