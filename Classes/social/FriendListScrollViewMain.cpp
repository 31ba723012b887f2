/*
 * Fills a scroll view with a tile for each friend and keeps the tiles' live status fresh.
 * ClientSocialDataManager owns the data; the view holds a sorted copy of the friends and the last
 * known statuses, from which the tiles are made. checkDataAndRefreshUI() is the centre: it may
 * start fetches, then shows the tiles, the spinner or an error, depending on the state of the
 * list. Tiles are rebuilt only when the friends change, but their status is renewed each time.
 */
#include "Classes/social/FriendListScrollViewMain.h"

#include "Classes/social/ClientSocialDataManager.h"
#include "Classes/social/OpenList.h"
#include "Classes/social/UserFriendTile.h"
#include "app_core/account/User.h"
#include "app_core/text/LocalizationManager.h"
#include "app_core/ui_core/ZvUI.h"
#include "engine/actions/Actions.h"
#include "engine/widgets/ScrollView.h"
#include "engine/widgets/Text.h"

namespace {

// How often to check whether the friends' statuses are out of date.
constexpr float secondsBetweenLooks = 1;

} // namespace

FriendListScrollViewMain::FriendListScrollViewMain() = default;
FriendListScrollViewMain::~FriendListScrollViewMain() = default;

engine::RefPtr<FriendListScrollViewMain>
FriendListScrollViewMain::create(const engine::RefPtr<engine::ScrollView>& scrollView,
                                 const std::vector<int64_t>& userIdsAtTable) {
    const auto view = engine::make<FriendListScrollViewMain>();
    // Must be set before the first refresh below, because fill() reads it for each new tile.
    view->atTable = userIdsAtTable;
    if (!view->init(scrollView))
        return nullptr;
    view->checkDataAndRefreshUI(true);
    keepUpToDate(view, ClientSocialDataManager::getInstance().friendListState,
                 &ClientSocialDataManager::refreshFriendListIfNeeded);
    // The view runs this action itself, so the plain pointer is valid whenever the action runs. A
    // counted reference here would keep the view alive through its own action. With no friends
    // there is nothing to ask for.
    view->run(engine::forever(
        engine::sequence(engine::delay(secondsBetweenLooks), engine::call([list = view.get()] {
                             if (!list->friends.empty())
                                 ClientSocialDataManager::getInstance().refreshUserConnectionStatusIfNeeded(false);
                         }))));
    return view;
}

void FriendListScrollViewMain::checkDataAndRefreshUI(bool fetch) {
    ClientSocialDataManager& manager = ClientSocialDataManager::getInstance();
    if (fetch) {
        manager.refreshFriendListIfNeeded();
        manager.refreshUserConnectionStatusIfNeeded(false);
    }
    // Comes before showFriends(), whose sorting depends on the statuses.
    takeStatuses();
    const auto status = listStatus(manager.friendListState, manager.getFriendList().empty());
    if (status == EListStatus::KNOWN)
        showFriends();
    else if (status == EListStatus::BEING_FETCHED)
        showSpinner();
    else if (status == EListStatus::FAILED)
        showError();
    // Tiles that showFriends() has kept would otherwise go on showing their old status.
    refreshLiveStatus();
}

// Replaces the tiles only if the list has changed, so as not to interrupt a player who scrolls or presses a button.
void FriendListScrollViewMain::showFriends() {
    // A copy, so that sorting leaves the manager's list untouched. It's sorted before the
    // comparison because the list on show is sorted as well.
    Friends now = ClientSocialDataManager::getInstance().getFriendList();
    sortFriendList(now);
    hideSpinner();
    // The first time, an empty list would look the same as the initial empty one, so isFilled
    // makes sure that the tiles are built once. `friends` must be replaced before
    // repopulateTiles(), as createNewTile() reads from it.
    if (!isFilled || !UserTile::looksTheSame(now, friends)) {
        friends = std::move(now);
        isFilled = true;
        repopulateTiles();
    }
    if (friends.empty())
        showWhatToDo();
}

void FriendListScrollViewMain::showWhatToDo() {
    if (!spinnerText)
        return;
    // The message borrows the spinner's label. This runs after hideSpinner(), so the label is made
    // visible here.
    spinnerText->setVisible(true);
    spinnerText->setString(translated("You don't have any friends. Send friend requests."));
    ZvUI::translateAndFit(spinnerText);
}

void FriendListScrollViewMain::takeStatuses() {
    const ClientSocialDataManager& manager = ClientSocialDataManager::getInstance();
    if (manager.connectionStatusState.isFetching)
        return;
    // Starting afresh drops the statuses of people who are no longer friends. During a fetch the
    // old ones stay, so that tiles don't lose their status for a moment.
    statuses.clear();
    for (const auto& user : manager.getFriendList())
        statuses[user->getUserId()] = manager.getUserConnectionStatusForUser(user->getUserId());
}

std::shared_ptr<UserConnectionStatus> FriendListScrollViewMain::statusOf(int64_t userId) const {
    const auto found = statuses.find(userId);
    return found == statuses.end() ? nullptr : found->second;
}

void FriendListScrollViewMain::sortFriendList(Friends& list) const {
    const auto rank = [this](const std::shared_ptr<User>& user) {
        // False sorts before true, so the negation puts live friends first, and names decide
        // within each group. A live Zoe gives (false, "Zoe") and comes before Adam, who isn't live
        // and gives (true, "Adam"). Friends with equal names keep the manager's order.
        return std::pair(!UserFriendTile::shouldShowLive(statusOf(user->getUserId())), user->getName());
    };
    std::ranges::stable_sort(list, {}, rank);
}

void FriendListScrollViewMain::refreshLiveStatus() {
    takeStatuses();
    // Loop over a copy, so that the loop stays valid even if the children change while tiles are
    // refreshed. Children of other types are skipped.
    for (const auto& child : std::vector(innerScrollView->children()))
        if (auto* tile = dynamic_cast<UserFriendTile*>(child.get()))
            fill(*tile);
}

void FriendListScrollViewMain::fill(UserFriendTile& tile) const {
    tile.setIsAlreadyPlayingWith(std::ranges::find(atTable, tile.getUserid()) != atTable.end());
    tile.setUserConnectionStatus(statusOf(tile.getUserid()));
    tile.refreshUI();
}

engine::RefPtr<engine::Widget> FriendListScrollViewMain::createNewTile(int index) {
    const auto& user = friends[static_cast<size_t>(index)];
    const auto tile = UserFriendTile::create(sampleTile->clone());
    if (!tile)
        return nullptr;
    tile->setUserDetails(user);
    // Needs the user details set above, since fill() looks up the status by the tile's user ID.
    fill(*tile);
    return tile;
}

bool FriendListScrollViewMain::isTile(engine::Node* node) {
    return dynamic_cast<UserFriendTile*>(node) != nullptr;
}
