#pragma once

#include "app_core/events/Signal.h"
#include "app_core/ui_core/BaseScrollViewWithSpinner.h"

// The list of players at the online tables.
class AdminRoomListScrollView : public BaseScrollViewWithSpinner {
public:
    static engine::RefPtr<AdminRoomListScrollView> create(const engine::RefPtr<engine::ScrollView>& view);

    using BaseScrollViewWithSpinner::init;
    bool init(const engine::RefPtr<engine::ScrollView>& view) override;
    int numberOfTiles() override;
    engine::RefPtr<engine::Widget> createNewTile(int index) override;
    bool isTile(engine::Node* node) override;
    int getNumberOfColumns() override { return 1; }
    float getHorizontalMargin() override { return 10; }
    float getVerticalMargin() override { return 10; }
    // If `fetch` is set, also requests new data from the server, at most every ten minutes.
    void checkDataAndRefreshUI(bool fetch) override;

private:
    // Shown if nobody plays.
    engine::Node* emptyText = nullptr;
    ScopedConnection answer;
};
