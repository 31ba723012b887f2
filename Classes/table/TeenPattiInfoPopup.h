#pragma once

#include "app_core/ui_core/SlideInPopup.h"

// Shows the limits of a Teen Patti table, below the six kinds of hands from best to worst.
class TeenPattiInfoPopup : public SlideInPopup {
public:
    static engine::RefPtr<TeenPattiInfoPopup> create() { return engine::makeAndInit<TeenPattiInfoPopup>(); }
    // Returns null on failure.
    static engine::RefPtr<TeenPattiInfoPopup> show();
    // Writes an amount into the popup's text node with this name, if there is one.
    static void writeAmount(engine::Node* popup, const char* name, int64_t amount);

    bool init() override;
    std::string getCSBFilePath() override;
    void extractElementsFromCSB() override {}
    AnimationCSBSpecs getSlideInOutAnimPaths() override;
    bool closesOnOwnTurn() const override { return true; }

    // Reverses the order of the hands, for variations in which the lowest hand wins.
    void turnRanksAround();
    void setBootAmount(int64_t amount) { writeAmount(bgNode, "boot_amount", amount); }
    // Shows for how many turns players may bet blind.
    void setBlindLimit(int64_t turns) { writeAmount(bgNode, "blind_amount", turns); }
    void setChaalLimit(int64_t amount) { writeAmount(bgNode, "chaal_limit", amount); }
    void setPotLimit(int64_t amount) { writeAmount(bgNode, "pot_limit", amount); }
};
