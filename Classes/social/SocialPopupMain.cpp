/*
 * Builds the popup from its scene file, hands the two scroll views to list nodes and then switches
 * between three tabs that share `currentTab`. A tap on a tab or a free place leads to openTab,
 * which calls refreshUIOnTabChange to show one panel and refresh its list. News from the server
 * arrives in onDataChange, which refreshes a list only if its tab is open. Both paths update the
 * invitation after the list, because it depends on the list's number of tiles.
 */
#include "Classes/social/SocialPopupMain.h"

#include "Classes/social/ClientSocialDataManager.h"
#include "Classes/social/FriendListScrollViewMain.h"
#include "Classes/social/FriendRequestListScrollViewMain.h"
#include "Classes/social/InvitePanelSocialPopupMainControler.h"
#include "Classes/social/ReferralMainPopup.h"
#include "app_core/events/SignalManager.h"
#include "app_core/settings/GameUserPreferences.h"
#include "app_core/ui_core/GameSoundManager.h"
#include "app_core/ui_core/PopupManager.h"
#include "app_core/ui_core/ZvUI.h"
#include "engine/widgets/CheckBox.h"
#include "engine/widgets/ScrollView.h"

namespace {

constexpr const char* sceneFile = "csd_resources/SocialMainPopup.csb";
constexpr uint8_t dimmerOpacity = 255;
// In the order of ETab: init uses the index as the tab's tag, and onTabClick opens the panel with
// that number.
constexpr const char* tabNames[] = {"friends_tab", "requests_tab", "search_users_tab"};
constexpr const char* freePlaces[] = {"free_place_1", "free_place_2"};
// The notifications that are cleared when the player opens a tab.
constexpr const char* newsOnTab[] = {GameUserPreferencesKeys::FRIEND_SECTION_NOTIF_PENDING,
                                     GameUserPreferencesKeys::FRIEND_REQUEST_NOTIF_PENDING};

} // namespace

engine::RefPtr<SocialPopupMain> SocialPopupMain::show(const std::vector<int64_t>& userIdsAtTable) {
    return PopupManager::open(create(userIdsAtTable), PopupIDs::SOCIAL_POPUP_MAIN);
}

engine::RefPtr<SocialPopupMain> SocialPopupMain::create(const std::vector<int64_t>& userIdsAtTable) {
    const auto popup = engine::make<SocialPopupMain>();
    return popup->init(userIdsAtTable) ? popup : nullptr;
}

bool SocialPopupMain::init(const std::vector<int64_t>& userIdsAtTable) {
    if (!initWithFile(sceneFile, dimmerOpacity, {}))
        return false;
    for (int i = 0; i < TABS; ++i) {
        auto* tab = ZvUI::find<engine::CheckBox>(bgNode, tabNames[i]);
        if (!tab)
            return false;
        tab->setTag(i);
        tab->onEvent([this](engine::Widget* sender, int event) { onTabClick(sender, event); });
        tabs[static_cast<size_t>(i)] = tab;
    }

    // Each list takes over a scroll view that has just been removed from the scene, and is then
    // added to `bgNode` itself. The raw pointers below rely on `bgNode` to hold the lists.
    const auto friends = FriendListScrollViewMain::create(takeScrollView("friends_scroll_view"), userIdsAtTable);
    const auto requests = FriendRequestListScrollViewMain::create(takeScrollView("requests_scroll_view"));
    if (!friends || !requests)
        return false;
    friendList = friends.get();
    requestList = requests.get();
    bgNode->addChild(friends);
    bgNode->addChild(requests);
    // The search panel is filled in by initializeUserSearchUI. If it can't be, the entry stays
    // null and refreshUIOnTabChange skips it.
    panels = {friendList, requestList, nullptr};
    initializeUserSearchUI();
    ZvUI::findAndAttachTesselButton(bgNode, "invite_button",
                                    [](engine::Widget*) { ReferralMainPopup::showShareTextIntent(); });
    for (const char* name : freePlaces)
        ZvUI::findAndAttachTesselButton(bgNode, name, [this](engine::Widget*) { openTab(SEARCH); });

    // Called directly, since openTab would return at once: `currentTab` is already FRIENDS.
    refreshUIOnTabChange();
    dataChangeConnection =
        SignalManager::onRestServerDataChange.connect([this](const RestAPIDataState& state) { onDataChange(state); });
    addPopAnimation(bgNode, 0);
    return true;
}

engine::RefPtr<engine::ScrollView> SocialPopupMain::takeScrollView(const char* name) {
    // The reference must be taken before the view leaves its parent, which may hold the only other
    // one. Otherwise the view could be destroyed here.
    const engine::RefPtr<engine::ScrollView> view(ZvUI::find<engine::ScrollView>(bgNode, name));
    if (view)
        view->removeFromParent();
    return view;
}

void SocialPopupMain::initializeUserSearchUI() {
    engine::Node* panel = ZvUI::findNodeWithName(this, "search_users_panel");
    const auto controller = InvitePanelSocialPopupMainControler::create();
    if (!panel || !controller)
        return;
    controller->popupNode = this;
    panel->addChild(controller);
    panels[SEARCH] = panel;
}

void SocialPopupMain::onTabClick(engine::Widget* sender, int) {
    GameSoundManager::getInstance().playEffect("sounds/tap3.mp3");
    // A tap on the open tab can uncheck its box, and openTab then does nothing, so the box is
    // checked again here.
    tabs[static_cast<size_t>(sender->tag())]->setSelected(true);
    openTab(sender->tag());
}

void SocialPopupMain::openTab(int tab) {
    if (tab == currentTab)
        return;
    currentTab = tab;
    refreshUIOnTabChange();
}

void SocialPopupMain::refreshUIOnTabChange() {
    for (int i = 0; i < TABS; ++i) {
        const auto index = static_cast<size_t>(i);
        tabs[index]->setSelected(i == currentTab);
        if (panels[index])
            panels[index]->setVisible(i == currentTab);
    }
    if (currentTab == FRIENDS)
        friendList->checkDataAndRefreshUI(true);
    if (currentTab == REQUESTS)
        requestList->checkDataAndRefreshUI(true);
    refreshInvitation();
    refreshRequestTabNotif();
    // `newsOnTab` has entries for the first two tabs only, so SEARCH must not be used as an index.
    if (currentTab != SEARCH)
        GameUserPreferences::Inst().setBoolForKey(newsOnTab[currentTab], false);
}

void SocialPopupMain::refreshRequestTabNotif() {
    if (engine::Node* mark = ZvUI::findOptional(tabs[REQUESTS], "notif_icon"))
        mark->setVisible(ClientSocialDataManager::getInstance().shouldShowNotificationOnDashboard());
}

// If the list has at most one row, shows an invitation in the empty space.
void SocialPopupMain::refreshInvitation() {
    const ClientSocialDataManager& manager = ClientSocialDataManager::getInstance();
    const RestAPIDataState& state = currentTab == FRIENDS ? manager.friendListState : manager.friendRequestListState;
    BaseScrollViewWithSpinner* list = friendList;
    if (currentTab == REQUESTS)
        list = requestList;
    const int tiles = list->numberOfTiles();
    // While the first data is still on its way, an empty list means nothing yet, so the invitation
    // waits. With three columns, 3 tiles still allow the invitation and 4 hide it.
    const bool isKnown = state.hasCome() || !state.isFetching;
    ZvUI::findAndSetNodeVisible(bgNode, "invitation",
                                currentTab != SEARCH && isKnown && tiles <= list->getNumberOfColumns());
    // One tile leaves both places free and two leave only the second: 2 <= 1 fails for the first
    // place, 2 <= 2 holds for the second. No tiles, or three and more, hide both.
    for (int i = 0; i < 2; ++i)
        ZvUI::findAndSetNodeVisible(bgNode, freePlaces[i], tiles > 0 && tiles <= i + 1);
}

void SocialPopupMain::onDataChange(const RestAPIDataState& state) {
    const bool isAboutRequests = state.dataType == RestAPIDataState::FRIEND_REQUESTS;
    if (isAboutRequests || currentTab == REQUESTS)
        refreshRequestTabNotif();
    if (currentTab == REQUESTS) {
        if (isAboutRequests)
            requestList->checkDataAndRefreshUI(false);
    } else if (currentTab == FRIENDS &&
               (state.dataType == RestAPIDataState::FRIENDS || state.dataType == RestAPIDataState::CONNECTION_STATUS)) {
        friendList->checkDataAndRefreshUI(false);
    }
    refreshInvitation();
}

void SocialPopupMain::onExit() {
    // The connected lambda holds a plain `this`. Disconnecting here also stops updates if someone
    // still holds a reference to the popup after it has left the screen.
    dataChangeConnection.disconnect();
    StorePopup::onExit();
}
