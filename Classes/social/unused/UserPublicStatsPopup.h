#pragma once

#include "app_core/ui_core/SlideInPopup.h"

#include <cstdint>

class UserKeyValueDataCollection;
namespace engine {
class ScrollView;
class Text;
} // namespace engine

// A player's statistics, on a panel that slides in from the left. Derived classes define the rows. Private statistics
// are only visible to their owner. The game never uses it.
class UserPublicStatsPopup : public SlideInPopup {
public:
    using SlideInPopup::init;
    virtual bool init(int64_t userId, const std::string& title);
    // Adds a row for each value. Called once, while the popup is being built.
    virtual void addStatsRows() = 0;
    // Hides the rows. Called if the statistics are private.
    virtual void removeAllRows() = 0;
    virtual void updateRowValues() = 0;

    void checkIfDataAndUIRefreshNeeded(bool refresh);

    std::string getCSBFilePath() override { return "csd_resources/UserPublicStatsPopup.csb"; }
    void extractElementsFromCSB() override;

protected:
    // The player's statistics, or null until they have arrived.
    std::shared_ptr<UserKeyValueDataCollection> stats;
    engine::ScrollView* rows = nullptr;
    // Templates for the parts of a row. They aren't part of the scene.
    engine::RefPtr<engine::Widget> rowGround;
    engine::RefPtr<engine::Text> rowName;
    engine::RefPtr<engine::Text> rowValue;

private:
    int64_t userId = 0;
    std::string title;
};
