#pragma once

#include "app_core/ui_core/SlideInPopup.h"

class RankingResponse;
enum class EScoreDurationType : int32_t;
namespace engine {
class ScrollView;
} // namespace engine

// The rankings of all players for the day and the week, a tab for each, the player's own place in view.
class RankingsPopup : public SlideInPopup {
public:
    static engine::RefPtr<RankingsPopup> create();
    static engine::RefPtr<RankingsPopup> show();

    std::string getCSBFilePath() override { return "csd_resources/RankingPopup.csb"; }
    AnimationCSBSpecs getSlideInOutAnimPaths() override;
    void extractElementsFromCSB() override;
    void click(engine::Widget* sender, engine::ETouchPhase phase) override;

private:
    void onTabClick(engine::Widget* sender);
    void refreshUIOnTabChange();
    void fill(const RankingResponse& response);
    // Instead of the list. Not while it is there.
    void showStatus(bool spinning, const char* text);
    void showHintOnce();

    EScoreDurationType currentTab{};
    engine::ScrollView* list = nullptr;
    engine::RefPtr<engine::Widget> rowTemplate;
    engine::Button* helpButton = nullptr;
    engine::Node* hint = nullptr;
};
