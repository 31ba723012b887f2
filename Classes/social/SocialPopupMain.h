#pragma once

#include "Classes/store/StorePopup.h"
#include "app_core/events/Signal.h"

#include <array>
#include <cstdint>
#include <vector>

class FriendListScrollViewMain;
class FriendRequestListScrollViewMain;
class RestAPIDataState;
namespace engine {
class CheckBox;
class ScrollView;
} // namespace engine

// The friends popup, with tabs for friends, friend requests and the search for players.
class SocialPopupMain : public StorePopup {
public:
    // `userIdsAtTable` are the players at this player's own table. The list of friends doesn't offer to join them.
    static engine::RefPtr<SocialPopupMain> show(const std::vector<int64_t>& userIdsAtTable);
    static engine::RefPtr<SocialPopupMain> create(const std::vector<int64_t>& userIdsAtTable);

    // `event` is a CheckBox::EEvent.
    void onTabClick(engine::Widget* sender, int event);
    void onExit() override;
    // The popup covers the whole table, so it closes when it's the player's turn.
    bool closesOnOwnTurn() const override { return true; }

private:
    enum ETab : int { FRIENDS = 0, REQUESTS = 1, SEARCH = 2, TABS = 3 };

    using StorePopup::init;
    bool init(const std::vector<int64_t>& userIdsAtTable);
    engine::RefPtr<engine::ScrollView> takeScrollView(const char* name);
    void initializeUserSearchUI();
    void openTab(int tab);
    void refreshUIOnTabChange();
    void refreshInvitation();
    void refreshRequestTabNotif();
    void onDataChange(const RestAPIDataState& state);

    std::array<engine::CheckBox*, TABS> tabs{};
    std::array<engine::Node*, TABS> panels{};
    FriendListScrollViewMain* friendList = nullptr;
    FriendRequestListScrollViewMain* requestList = nullptr;
    int currentTab = FRIENDS;
    ScopedConnection dataChangeConnection;
};
