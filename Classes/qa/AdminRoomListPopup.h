#pragma once

#include "app_core/ui_core/SlideInPopup.h"

// Shows administrators who plays at the online tables, and lets them join.
class AdminRoomListPopup : public SlideInPopup {
public:
    static engine::RefPtr<AdminRoomListPopup> show();

    std::string getCSBFilePath() override { return "csd_resources/AdminRoomListPopup.csb"; }
    AnimationCSBSpecs getSlideInOutAnimPaths() override {
        return {getCSBFilePath(), "center_pop_in", "center_pop_out"};
    }
    void extractElementsFromCSB() override;
};
