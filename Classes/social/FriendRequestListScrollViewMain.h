#pragma once

#include "app_core/ui_core/BaseScrollViewWithSpinner.h"

#include <memory>
#include <vector>

class User;

// Who wants to be the player's friend, in the order in which they asked.
class FriendRequestListScrollViewMain : public BaseScrollViewWithSpinner {
public:
    // The caller has taken the scroll view from its parent.
    static engine::RefPtr<FriendRequestListScrollViewMain> create(const engine::RefPtr<engine::ScrollView>& scrollView);

    // With the flag it fetches what is out of date.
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
