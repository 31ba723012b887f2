#pragma once

#include "app_core/ui_core/BaseScrollViewWithSpinner.h"

#include <cstdint>
#include <map>
#include <memory>
#include <vector>

class User;
class UserConnectionStatus;
class UserFriendTile;

// The list of the player's friends, starting with those who are playing. While it's open, it regularly fetches where
// they are.
class FriendListScrollViewMain : public BaseScrollViewWithSpinner {
public:
    // The caller must first remove the scroll view from its parent. `userIdsAtTable` are the players at this player's
    // own table. The list doesn't offer to join them.
    static engine::RefPtr<FriendListScrollViewMain> create(const engine::RefPtr<engine::ScrollView>& scrollView,
                                                           const std::vector<int64_t>& userIdsAtTable);

    // If `fetch` is true, also fetches data that is out of date.
    void checkDataAndRefreshUI(bool fetch) override;
    void refreshLiveStatus();

    engine::RefPtr<engine::Widget> createNewTile(int index) override;
    int numberOfTiles() override { return static_cast<int>(friends.size()); }
    int getNumberOfColumns() override { return 3; }
    bool isTile(engine::Node* node) override;

    FriendListScrollViewMain();

protected:
    ~FriendListScrollViewMain() override;

private:
    using Friends = std::vector<std::shared_ptr<User>>;

    void showFriends();
    void showWhatToDo();
    void takeStatuses();
    // Shows who the friend is, and whether the player can join them.
    void fill(UserFriendTile& tile) const;
    std::shared_ptr<UserConnectionStatus> statusOf(int64_t userId) const;
    void sortFriendList(Friends& list) const;

    Friends friends;
    bool isFilled = false;
    // The last known statuses. ClientSocialDataManager has none while it fetches new ones.
    std::map<int64_t, std::shared_ptr<UserConnectionStatus>> statuses;
    std::vector<int64_t> atTable;
};
