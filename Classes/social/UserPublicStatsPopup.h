#pragma once

#include "app_core/ui_core/SlideInPopup.h"

#include <cstdint>

class UserKeyValueDataCollection;
namespace engine {
class ScrollView;
class Text;
} // namespace engine

// A player's public statistics, on a panel that slides in from the left. Derived classes say which; who keeps his to
// himself is the only one who sees them.
class UserPublicStatsPopup : public SlideInPopup {
public:
    using SlideInPopup::init;
    virtual bool init(int64_t userId, const std::string& title);
    // Once, while the popup is built.
    virtual void addStatsRows() = 0;
    // The statistics are there, and are private.
    virtual void removeAllRows() = 0;
    virtual void updateRowValues() = 0;

    void checkIfDataAndUIRefreshNeeded(bool refresh);

    std::string getCSBFilePath() override { return "csd_resources/UserPublicStatsPopup.csb"; }
    void extractElementsFromCSB() override;

protected:
    // Null before they arrived.
    std::shared_ptr<UserKeyValueDataCollection> stats;
    engine::ScrollView* rows = nullptr;
    // What a row is cloned from. They are in no tree.
    engine::RefPtr<engine::Widget> rowGround;
    engine::RefPtr<engine::Text> rowName;
    engine::RefPtr<engine::Text> rowValue;

private:
    int64_t userId = 0;
    std::string title;
};
