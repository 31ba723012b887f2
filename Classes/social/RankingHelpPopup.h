#pragma once

#include "app_core/ui_core/SlideInPopup.h"

// Tells how points are won and when a period ends.
class RankingHelpPopup : public SlideInPopup {
public:
    static engine::RefPtr<RankingHelpPopup> create();
    static engine::RefPtr<RankingHelpPopup> show();

    std::string getCSBFilePath() override;
    void extractElementsFromCSB() override {}
};
