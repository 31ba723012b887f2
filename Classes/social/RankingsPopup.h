#pragma once

#include "app_core/ui_core/SlideInPopup.h"

class RankingResponse;
enum class EScoreDurationType : int32_t;
namespace engine {
class ScrollView;
} // namespace engine

// The daily and weekly rankings of all players, each in its own tab, scrolled to the player's own rank.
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
    // Removes the list, and shows a text and a spinner instead. Both are optional.
    void showStatus(bool spinning, const char* text);
    void showHintOnce();

    EScoreDurationType currentTab{};
    engine::ScrollView* list = nullptr;
    engine::RefPtr<engine::Widget> rowTemplate;
    engine::Button* helpButton = nullptr;
    engine::Node* hint = nullptr;
};
