#pragma once

#include "app_core/ui_core/SlideInPopup.h"

// Who plays at the online tables, for admins: they can join each of them.
class AdminRoomListPopup : public SlideInPopup {
public:
    static engine::RefPtr<AdminRoomListPopup> show();

    std::string getCSBFilePath() override { return "csd_resources/AdminRoomListPopup.csb"; }
    AnimationCSBSpecs getSlideInOutAnimPaths() override {
        return {getCSBFilePath(), "center_pop_in", "center_pop_out"};
    }
    void extractElementsFromCSB() override;
};
