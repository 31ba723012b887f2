#include "Classes/store/OfferNotes.h"

#include "app_core/settings/GameUserPreferences.h"

OfferNotes& OfferNotes::getInstance() {
    static OfferNotes instance;
    return instance;
}

void OfferNotes::write(const std::string& productId, const std::string& key, const std::vector<int64_t>& note) {
    GameUserPreferences& preferences = GameUserPreferences::Inst();
    replaced[productId][key].push_back(preferences.getint64VectorForKey(key, {}));
    preferences.setint64VectorForKey(key, note);
}

void OfferNotes::undo(const std::string& productId) {
    const GameUserPreferences::OneWrite together;
    for (auto& [key, notes] : replaced[productId]) {
        if (notes.empty())
            continue;
        if (!notes.back().empty())
            GameUserPreferences::Inst().setint64VectorForKey(key, notes.back());
        notes.pop_back();
    }
}
