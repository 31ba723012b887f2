#pragma once

#include "app_core/ui_core/SlideInPopup.h"

// The rules of Chaadar on one page.
class ChaadarInfoPopup : public SlideInPopup {
public:
    static engine::RefPtr<ChaadarInfoPopup> create() { return engine::makeAndInit<ChaadarInfoPopup>(); }
    // Returns null if the popup can't be created.
    static engine::RefPtr<ChaadarInfoPopup> show();

    bool init() override;
    bool closesOnOwnTurn() const override { return true; }
    std::string getCSBFilePath() override { return "csd_resources/ChaadarInfoPopup.csb"; }
    void extractElementsFromCSB() override {}
};
