#pragma once

#include "app_core/ui_core/SlideInPopup.h"

namespace engine {
class ScrollView;
class Text;
} // namespace engine

// Explains poker, and shows the blinds of the table.
class PokerInfoPopup : public SlideInPopup {
public:
    static engine::RefPtr<PokerInfoPopup> create() { return engine::makeAndInit<PokerInfoPopup>(); }
    // Returns null on failure.
    static engine::RefPtr<PokerInfoPopup> show();

    bool init() override;
    std::string getCSBFilePath() override;
    void extractElementsFromCSB() override;
    bool closesOnOwnTurn() const override { return true; }

    void setSmallBlind(int64_t amount);
    void setBigBlind(int64_t amount);

private:
    engine::ScrollView* stakesScrollView = nullptr;
    engine::Text* smallBlindLabel = nullptr;
    engine::Text* bigBlindLabel = nullptr;
};
