#pragma once

#include "app_core/ui_core/SlideInPopup.h"

// An explanation of how to win points and when a period ends.
class RankingHelpPopup : public SlideInPopup {
public:
    static engine::RefPtr<RankingHelpPopup> create();
    static engine::RefPtr<RankingHelpPopup> show();

    std::string getCSBFilePath() override;
    void extractElementsFromCSB() override {}
};
