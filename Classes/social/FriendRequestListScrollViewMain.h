#pragma once

#include "app_core/ui_core/BaseScrollViewWithSpinner.h"

#include <memory>
#include <vector>

class User;

// Friend requests to the player, oldest first.
class FriendRequestListScrollViewMain : public BaseScrollViewWithSpinner {
public:
    // The caller must have removed the scroll view from its parent.
    static engine::RefPtr<FriendRequestListScrollViewMain> create(const engine::RefPtr<engine::ScrollView>& scrollView);

    // If `fetch` is true, also fetches data that is out of date.
    void checkDataAndRefreshUI(bool fetch) override;

    engine::RefPtr<engine::Widget> createNewTile(int index) override;
    int numberOfTiles() override { return static_cast<int>(users.size()); }
    int getNumberOfColumns() override { return 3; }
    bool isTile(engine::Node* node) override;

    FriendRequestListScrollViewMain();

protected:
    ~FriendRequestListScrollViewMain() override;

private:
    void showRequests();

    std::vector<std::shared_ptr<User>> users;
    bool isFilled = false;
};
