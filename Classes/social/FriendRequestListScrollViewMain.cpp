#include "Classes/social/FriendRequestListScrollViewMain.h"

#include "Classes/social/ClientSocialDataManager.h"
#include "Classes/social/FriendRequestTile.h"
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
    return view;
}

void FriendRequestListScrollViewMain::checkDataAndRefreshUI(bool fetch) {
    ClientSocialDataManager& manager = ClientSocialDataManager::getInstance();
    if (fetch)
        manager.refreshFriendRequestListIfNeeded();
    if (manager.friendRequestListState.isEquel(shown))
        return;
    shown = manager.friendRequestListState;
    if (shown.isDataReady()) {
        users = manager.getFriendRequestList();
        hideSpinner();
        repopulateTiles();
        if (users.empty() && spinnerText) {
            spinnerText->setVisible(true);
            spinnerText->setString("You don't have any friend request at the moment.");
        }
    } else if (shown.isFetching) {
        showSpinner();
    } else if (shown.didErrorOccur()) {
        showError();
    }
    ZvUI::translateAndFit(this);
}

engine::RefPtr<engine::Widget> FriendRequestListScrollViewMain::createNewTile(int index) {
    const auto tile = FriendRequestTile::create(sampleTile->clone());
    if (!tile)
        return nullptr;
    tile->setUserDetails(users[static_cast<size_t>(index)]);
    tile->refreshUI();
    return tile;
}

bool FriendRequestListScrollViewMain::isTile(engine::Node* node) {
    return dynamic_cast<FriendRequestTile*>(node) != nullptr;
}
