#pragma once

#include "app_core/ui_core/SlideInPopup.h"

// The limits of a Teen Patti table, below the six hands from the best to the worst.
class TeenPattiInfoPopup : public SlideInPopup {
public:
    static engine::RefPtr<TeenPattiInfoPopup> create() { return engine::makeAndInit<TeenPattiInfoPopup>(); }
    // Null when it cannot be built.
    static engine::RefPtr<TeenPattiInfoPopup> show();
    // Writes an amount into the text of that name, if the popup has one.
    static void writeAmount(engine::Node* popup, const char* name, int64_t amount);

    bool init() override;
    std::string getCSBFilePath() override;
    void extractElementsFromCSB() override {}
    AnimationCSBSpecs getSlideInOutAnimPaths() override;
    bool closesOnOwnTurn() const override { return true; }

    // For variations in which the lowest hand wins.
    void turnRanksAround();
    void setBootAmount(int64_t amount) { writeAmount(bgNode, "boot_amount", amount); }
    // A number of turns.
    void setBlindLimit(int64_t turns) { writeAmount(bgNode, "blind_amount", turns); }
    void setChaalLimit(int64_t amount) { writeAmount(bgNode, "chaal_limit", amount); }
    void setPotLimit(int64_t amount) { writeAmount(bgNode, "pot_limit", amount); }
};
