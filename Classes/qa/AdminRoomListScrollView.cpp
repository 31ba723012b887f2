/*
 * Shows a tile for each player in the server status, or a spinner or an error while there is none.
 * init() requests the status if it's due and listens for its arrival; both ways lead to
 * checkDataAndRefreshUI(), which picks what to show from the fetch state. The tiles are built from
 * the data manager's current player list, whose indexes are the tile indexes.
 */
#include "Classes/qa/AdminRoomListScrollView.h"

#include "Classes/qa/AdminConsoleDataManager.h"
#include "Classes/qa/AdminScrollUserTile.h"
#include "app_core/events/SignalManager.h"
#include "app_core/ui_core/ZvUI.h"
#include "engine/widgets/ScrollView.h"

using AdminConsole::AdminConsoleDataManager;

engine::RefPtr<AdminRoomListScrollView>
AdminRoomListScrollView::create(const engine::RefPtr<engine::ScrollView>& view) {
    const auto list = engine::make<AdminRoomListScrollView>();
    return list->init(view) ? list : nullptr;
}

bool AdminRoomListScrollView::init(const engine::RefPtr<engine::ScrollView>& view) {
    // Read the anchor before the base class takes over the view. The list adopts it, so that it's
    // aligned as the view was in the layout.
    const engine::Vec2 anchorInFile = view ? view->anchor() : engine::Vec2{};
    if (!BaseScrollViewWithSpinner::init(view))
        return false;
    setAnchor(anchorInFile);
    emptyText = ZvUI::findNodeWithName(view, "empty_text");
    // Refresh the list when the server has responded. Other data can have the same type number, but an additional
    // refresh does no harm.
    answer = SignalManager::onRestServerDataChange.connect([this](const RestAPIDataState& changed) {
        if (changed.dataType == AdminConsoleDataManager::getInstance().getState().dataType)
            checkDataAndRefreshUI(false);
    });
    checkDataAndRefreshUI(true);
    return true;
}

// `fetch` is true for the first call from init(). The signal handler passes false, so that a
// response can't start another request.
void AdminRoomListScrollView::checkDataAndRefreshUI(bool fetch) {
    AdminConsoleDataManager& console = AdminConsoleDataManager::getInstance();
    if (fetch)
        console.fetchServerStatusIfNeeded();
    const RestAPIDataState state = console.getState();
    // Ready data comes first, so it's shown even if the state also says that a fetch is running.
    // If none of the three cases applies, the display stays as it is.
    if (state.isDataReady()) {
        hideSpinner();
        repopulateTiles();
        if (emptyText)
            emptyText->setVisible(numberOfTiles() == 0);
    } else if (state.isFetching) {
        showSpinner();
    } else if (state.didErrorOccur()) {
        showError();
    }
}

int AdminRoomListScrollView::numberOfTiles() {
    return static_cast<int>(AdminConsoleDataManager::getInstance().getStatus().allPlayers.size());
}

engine::RefPtr<engine::Widget> AdminRoomListScrollView::createNewTile(int index) {
    const auto& players = AdminConsoleDataManager::getInstance().getStatus().allPlayers;
    // Each tile is a clone, so the sample stays available for the next one. at() throws if the
    // index is beyond the list.
    return AdminScrollUserTile::create(sampleTile->clone(), players.at(static_cast<size_t>(index)));
}

bool AdminRoomListScrollView::isTile(engine::Node* node) {
    return dynamic_cast<AdminScrollUserTile*>(node) != nullptr;
}
