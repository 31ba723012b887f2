/*
 * Shows the friend requests that the player has received, one tile for each, in the order in which
 * ClientSocialDataManager lists them. create() wraps an existing scroll view, fetches if needed
 * and signs the view up for updates. Each refresh then picks the tiles, the spinner or an error
 * from the state of the list. Unlike the friend list, it needs no timer, as requests have no live
 * status.
 */
#include "Classes/social/FriendRequestListScrollViewMain.h"

#include "Classes/social/ClientSocialDataManager.h"
#include "Classes/social/FriendRequestTile.h"
#include "Classes/social/OpenList.h"
#include "app_core/ui_core/ZvUI.h"
#include "engine/widgets/ScrollView.h"
#include "engine/widgets/Text.h"

FriendRequestListScrollViewMain::FriendRequestListScrollViewMain() = default;
FriendRequestListScrollViewMain::~FriendRequestListScrollViewMain() = default;

engine::RefPtr<FriendRequestListScrollViewMain>
FriendRequestListScrollViewMain::create(const engine::RefPtr<engine::ScrollView>& scrollView) {
    const auto view = engine::make<FriendRequestListScrollViewMain>();
    if (!view->init(scrollView))
        return nullptr;
    view->checkDataAndRefreshUI(true);
    keepUpToDate(view, ClientSocialDataManager::getInstance().friendRequestListState,
                 &ClientSocialDataManager::refreshFriendRequestListIfNeeded);
    return view;
}

void FriendRequestListScrollViewMain::checkDataAndRefreshUI(bool fetch) {
    ClientSocialDataManager& manager = ClientSocialDataManager::getInstance();
    // Comes before the state is read, so that a fetch started here is already taken into account
    // below.
    if (fetch)
        manager.refreshFriendRequestListIfNeeded();
    const auto status = listStatus(manager.friendRequestListState, manager.getFriendRequestList().empty());
    if (status == EListStatus::KNOWN)
        showRequests();
    else if (status == EListStatus::BEING_FETCHED)
        showSpinner();
    else if (status == EListStatus::FAILED)
        showError();
}

// Replaces the tiles only if the list has changed, so as not to interrupt a player who scrolls or presses a button.
void FriendRequestListScrollViewMain::showRequests() {
    const auto& now = ClientSocialDataManager::getInstance().getFriendRequestList();
    hideSpinner();
    // isFilled is false until the first list arrives, so even an empty one goes through
    // repopulateTiles() once.
    if (!isFilled || !UserTile::looksTheSame(now, users)) {
        // createNewTile() takes its users from this copy, so the indices keep matching the tiles
        // even if the manager's list changes later.
        users = now;
        isFilled = true;
        repopulateTiles();
        ZvUI::translateAndFit(this);
    }
    // Outside the block above, so that the message also returns when an unchanged, empty list
    // follows a spinner or an error.
    if (users.empty() && spinnerText) {
        spinnerText->setVisible(true);
        spinnerText->setString("You don't have any friend request at the moment.");
        ZvUI::translateAndFit(spinnerText);
    }
}

engine::RefPtr<engine::Widget> FriendRequestListScrollViewMain::createNewTile(int index) {
    const auto tile = FriendRequestTile::create(sampleTile->clone());
    if (!tile)
        return nullptr;
    // The index isn't checked here and must lie within `users`. The details come before
    // refreshUI(), which displays them.
    tile->setUserDetails(users[static_cast<size_t>(index)]);
    tile->refreshUI();
    return tile;
}

bool FriendRequestListScrollViewMain::isTile(engine::Node* node) {
    return dynamic_cast<FriendRequestTile*>(node) != nullptr;
}
