#pragma once

#include "app_core/ui_core/SlideInPopup.h"

// A popup that explains how players win points for the rankings, and when a ranking period ends.
class RankingHelpPopup : public SlideInPopup {
public:
    static engine::RefPtr<RankingHelpPopup> create();
    static engine::RefPtr<RankingHelpPopup> show();

    std::string getCSBFilePath() override;
    void extractElementsFromCSB() override {}
};
