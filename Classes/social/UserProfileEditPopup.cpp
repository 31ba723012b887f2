/*
 * Lets the player choose a profile picture, banner, title and character on separate tabs, below a
 * panel that shows their profile. The tabs for items are described by one table, itemTabs, while
 * the built-in pictures have a list of their own. Each list has a checkbox controller that marks
 * the current choice, and a tap on a tile stores the choice, moves the mark and sends a signal.
 * Lists of items are also refilled when server data changes, and show a spinner or an error while
 * there is nothing to list. Notification icons and the tutorial pointer are updated separately
 * from the lists.
 */
#include "Classes/social/UserProfileEditPopup.h"

#include "Classes/social/FUEHelper.h"
#include "Classes/social/SocialUserInfoTopPanelController.h"
#include "Classes/ui/ProfilePicSprite.h"
#include "Classes/ui/UserProfileUIHelper.h"
#include "app_core/account/UserDetailManager.h"
#include "app_core/account/UserSelectionDataManager.h"
#include "app_core/collectables/CollectableIDHelper.h"
#include "app_core/collectables/UserCollectableManagerV2.h"
#include "app_core/events/FutureEventHelper.h"
#include "app_core/events/FutureEventTypes.h"
#include "app_core/events/SignalManager.h"
#include "app_core/settings/AppConfig.h"
#include "app_core/settings/GameUserPreferences.h"
#include "app_core/ui_core/CollectablePicture.h"
#include "app_core/ui_core/PopupManager.h"
#include "app_core/ui_core/ZvScrollViewControllerNode.h"
#include "app_core/ui_core/ZvSelectOneCheckboxController.h"
#include "app_core/ui_core/ZvSignalConnectionControllerNode.h"
#include "app_core/ui_core/ZvTabsControllerNode.h"
#include "app_core/ui_core/ZvUI.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/CheckBox.h"
#include "engine/widgets/ImageView.h"

namespace {

constexpr const char* sceneFile = "csd_resources/SocialUserInfoEditPopup.csb";
constexpr const char* picturesTab = "tab_profilepics";
constexpr const char* bannersTab = "tab_banners";
constexpr const char* avatarName = "profile_pic_sprite";

constexpr int pictureColumns = 6;
constexpr float pictureMargin = -5;
constexpr float pictureScale = 0.65f;
constexpr int itemColumns = 3;
constexpr float itemGap = 5;
constexpr float itemMargin = -10;
constexpr float itemInset = 15;

// Ties a tab's checkbox to its panel and to the type of item listed there. The names must match
// nodes in the scene file. The box name is also the key by which the tab controller knows the tab.
struct ItemTab {
    const char* box;
    const char* panel;
    ECollectableTypeV2 type;
    // Shown while the picture of an item is being downloaded.
    const char* placeholder;
};

// Boxes and types must each be unique here, because the lookups by box and by type stop at the
// first match.
constexpr ItemTab itemTabs[] = {
    {bannersTab, "panel_banners", ECollectableTypeV2::PROFILE_BANNER,
     "csd_resources/feature_pofile_banner/images/collectables/sample_banner1.png"},
    {"tab_headers", "panel_headers", ECollectableTypeV2::PROFILE_TAG,
     "csd_resources/feature_pofile_banner/images/collectables/sample_header1.png"},
    {"tab_characters", "panel_characters", ECollectableTypeV2::PROFILE_CHARACTER,
     "csd_resources/feature_pofile_banner/images/collectables/sample_character1.png"},
};

// Rounds up, so that a last row that is only partly filled is counted: 13 tiles in 6 columns give
// 18 / 6 = 3 rows, 12 tiles give 17 / 6 = 2, and no tiles give 0.
int rowsFor(int tiles, int columns) {
    return (tiles + columns - 1) / columns;
}

// Returns the items that everybody has, then those that the player has won or bought.
std::vector<int32_t> itemsOf(ECollectableTypeV2 type) {
    // This is a copy, so adding the player's own items doesn't change the helper's list.
    std::vector<int32_t> items = CollectableIDHelper::getInstance().getComplementaryCollectableIDs(type);
    for (const auto& owned :
         UserCollectableManagerV2::getInstance().getUserCollectablesOfType(UserDetailManager::localUserId(), type))
        items.push_back(owned->collectableId);
    return items;
}

// A player who has never chosen an item of this type has no stored selection. The first of the
// items that everybody has then counts as worn, so that the list can still mark one.
int32_t wornItem(ECollectableTypeV2 type) {
    const CollectableIDHelper& ids = CollectableIDHelper::getInstance();
    const auto worn = UserSelectionDataManager::getInstance().getUserSelectionByType(
        UserDetailManager::localUserId(), ids.getCollectableTypeToSelectionType(type));
    return worn ? worn->selectionId : ids.getFirstComplementaryCollectableID(type);
}

} // namespace

engine::RefPtr<UserProfileEditPopup> UserProfileEditPopup::create() {
    return engine::makeAndInit<UserProfileEditPopup>();
}

engine::RefPtr<UserProfileEditPopup> UserProfileEditPopup::show() {
    return PopupManager::open(create(), PopupIDs::UNKNOWN);
}

bool UserProfileEditPopup::init() {
    if (!SlideInPopup::init())
        return false;
    // Fully opaque, so nothing behind the popup shows through.
    setBGLayerOpacity(255);
    ZvUI::alignNodeToFullScreenTopRight(closeButton, bgNode->size(), AppConfig::Ins().screenSize);
    // New items can be announced while the popup is open. Other events don't affect the icons on
    // the tabs.
    ZvSignalConnectionControllerNode::listen(this, SignalManager::OnFutureEventChanged, [this](int event) {
        if (event == FutureEventTypes::newCollectable)
            updateNotificationIconsOnTabs();
    });
    return true;
}

SlideInPopup::AnimationCSBSpecs UserProfileEditPopup::getSlideInOutAnimPaths() {
    return {sceneFile, "center_pop_in", "center_pop_out"};
}

void UserProfileEditPopup::extractElementsFromCSB() {
    // The panel is given only the player's ID, with no user or client data, both of which it
    // accepts as null.
    if (engine::Node* panel = ZvUI::findNodeWithName(bgNode, "top_panel"))
        panel->addChild(SocialUserInfoTopPanelController::create(EUserProfilePopupType::SELF_IN_EDITOR,
                                                                 UserDetailManager::localUserId(), nullptr, nullptr));

    // Maps each tab's checkbox to the panel it opens. The pictures tab is added by hand because it
    // isn't in itemTabs.
    std::map<std::string, std::string> names{{picturesTab, "panel_profilepics"}};
    for (const ItemTab& tab : itemTabs)
        names[tab.box] = tab.panel;
    const auto controller = ZvTabsControllerNode::create(names);
    // A plain pointer is enough here, since the popup owns the controller once it is added as a
    // child.
    tabs = controller.get();
    addChild(controller);

    populateProfilePicScrollView(ZvUI::findNodeWithName(bgNode, "panel_profilepics"));
    for (const ItemTab& tab : itemTabs)
        populateCollectableScrollView(ZvUI::findNodeWithName(bgNode, tab.panel), tab.type);

    // Open the first tab before setting the callback. Only a tap may clear a tab's notifications.
    tabs->currentTab = picturesTab;
    tabs->refreshUIOnTabChange();
    tabs->tabChangeCallback = [this](ZvTabsControllerNode*) { onTabChange(); };
    updateNotificationIconsOnTabs();
    checkAndAddFUEPointer();
}

// The argument is a std::string, so names are compared by their text and not by address. The
// pictures tab isn't in the table and gives UNKNOWN.
ECollectableTypeV2 UserProfileEditPopup::getCollectableTypeForTabName(const std::string& tab) {
    const auto* found = std::ranges::find(itemTabs, tab, &ItemTab::box);
    return found == std::end(itemTabs) ? ECollectableTypeV2::UNKNOWN : found->type;
}

void UserProfileEditPopup::onTabChange() {
    const ECollectableTypeV2 type = getCollectableTypeForTabName(tabs->currentTab);
    // The pictures tab has no collectable type, so there is nothing to clear for it.
    if (type != ECollectableTypeV2::UNKNOWN)
        FutureEventHelper::getInstance().clearForNewCollectableNotifs(static_cast<int>(type));
    if (tabs->currentTab == bannersTab) {
        // Report the tap first, then ask again whether the pointer is due, so that the answer can
        // take the tap into account.
        FUEHelper::getInstance().onProfileBannerTabClicked();
        checkAndAddFUEPointer();
    }
}

// The built-in pictures

void UserProfileEditPopup::populateProfilePicScrollView(engine::Node* panel) {
    // The callbacks below hold plain pointers to this controller. It is made a child of the list
    // further down, which keeps it alive for as long as the list can call them.
    const auto controller = ZvSelectOneCheckboxController::create();
    ZvSelectOneCheckboxController* ticks = controller.get();
    auto* list = ZvBaseControllerNode::findOrAdd<ZvScrollViewControllerNode>(panel, [&](auto* fresh) {
        const int count = AppConfig::Ins().getNumberOfProfilePics();
        fresh->numberOfTilesCallback = [count] { return count; };
        fresh->numberOfColumnsCallback = [] { return pictureColumns; };
        fresh->numberOfRowsCallback = [count] { return rowsFor(count, pictureColumns); };
        fresh->verticalMarginCallback = [] { return pictureMargin; };
        // The tiles are about to be filled again and will add their checkboxes anew, so the
        // controller must let go of the earlier ones first.
        fresh->beforeRepopulateCallback = [ticks] { ticks->forgetCheckboxes(); };
        // Adds the avatar to a copy of the sample tile and names it, because the next callback
        // finds it by that name. Creating and filling are separate steps: the picture's number is
        // set only when the tile is filled.
        fresh->createTileCallback = [](engine::Widget* sample, int) {
            const engine::RefPtr<engine::Node> tile = sample->clone();
            if (ProfilePicSprite* avatar = UserProfileUIHelper::addPlainPicture(
                    ZvUI::findNodeWithName(tile, "profile_pic_parent"), pictureScale))
                avatar->setName(avatarName);
            return tile;
        };
        fresh->populateTileCallback = [this, ticks](engine::Node* tile, int index) {
            // Tiles count from 0 but pictures from 1, so tile 0 shows picture 1. The same number
            // identifies the checkbox and is what gets stored as the player's choice.
            const int number = index + 1;
            if (auto* avatar = ZvUI::find<ProfilePicSprite>(tile, avatarName)) {
                avatar->setBundledProfilePicID(number);
                avatar->setTag(number);
            }
            ticks->addCheckbox(ZvUI::find<engine::CheckBox>(tile, "checkbox"), number, "");
            ZvUI::findAndAttachTesselButton(tile, "tile_button",
                                            [this, ticks, number](engine::Widget*) { choosePicture(ticks, number); });
        };
    });
    if (!list)
        return;
    list->addChild(controller);
    // The current picture is set before the tiles are made. The lists of items do it the other way
    // round, after each refill, because their contents can change.
    ticks->startWith(UserDetailManager::inst()->getProfilePicId());
    list->repopulateTiles();
}

// The number is stored before the signal is sent, so a listener that reads the preference finds
// the new picture. Unlike items, pictures are kept in the preferences and not as a user selection.
void UserProfileEditPopup::choosePicture(ZvSelectOneCheckboxController* ticks, int number) const {
    ticks->selectCheckboxWithAssociatedInt(number);
    GameUserPreferences::Inst().setIntegerForKey(GameUserPreferencesKeys::KEY_PROFILE_PIC_ID, number);
    SignalManager::onProfilePicChanged();
}

// Banners, titles and characters

void UserProfileEditPopup::populateCollectableScrollView(engine::Node* panel, ECollectableTypeV2 type) {
    // As with the pictures, the list becomes the owner of this controller, and the callbacks only
    // borrow it.
    const auto controller = ZvSelectOneCheckboxController::create();
    ZvSelectOneCheckboxController* ticks = controller.get();
    auto* list = ZvBaseControllerNode::findOrAdd<ZvScrollViewControllerNode>(panel, [&](auto* fresh) {
        // List the items again at every update, since more may arrive while the popup is open.
        const auto items = std::make_shared<std::vector<int32_t>>(itemsOf(type));
        // The callbacks share one vector. It is replaced before any tile is filled, so the number
        // of tiles, the number of rows and the item at each index all agree during a refill.
        fresh->beforeRepopulateCallback = [ticks, items, type] {
            *items = itemsOf(type);
            ticks->forgetCheckboxes();
        };
        fresh->numberOfTilesCallback = [items] { return static_cast<int>(items->size()); };
        fresh->numberOfColumnsCallback = [] { return itemColumns; };
        fresh->numberOfRowsCallback = [items] { return rowsFor(static_cast<int>(items->size()), itemColumns); };
        fresh->horizontalMarginCallback = [] { return itemGap; };
        fresh->verticalMarginCallback = [] { return itemMargin; };
        fresh->startXPaddingCallback = [] { return itemInset; };
        fresh->populateTileCallback = [this, ticks, items, type](engine::Node* tile, int index) {
            fillCollectableTile(tile, ticks, type, items->at(static_cast<size_t>(index)));
        };
        // The worn item is looked up again after each refill, so the mark follows a choice made
        // since the last one. It also has to be set again because the checkboxes were forgotten
        // beforehand.
        fresh->afterRepopulateCallback = [ticks, type] { ticks->startWith(wornItem(type)); };
    });
    if (!list)
        return;
    list->addChild(controller);
    // The data may already be there when the popup opens, in which case no signal needs to come,
    // so check once now and leave later changes to the listener.
    checkDataAndRefreshCollectableScrollView(list);
    // Only two kinds of data matter to the list. The callback uses the list by plain pointer, so
    // it must not outlive the panel that holds the list.
    ZvSignalConnectionControllerNode::listen(panel, SignalManager::onRestServerDataChange,
                                             [list](const RestAPIDataState& state) {
                                                 if (state.dataType == RestAPIDataState::COLLECTABLES) {
                                                     list->hideSpinner();
                                                     list->repopulateTiles();
                                                 } else if (state.dataType == RestAPIDataState::USER_COLLECTABLES) {
                                                     // A change in the player's own items can mean more
                                                     // than their arrival, so the state is checked again
                                                     // to choose between tiles, spinner and error.
                                                     checkDataAndRefreshCollectableScrollView(list);
                                                 }
                                             });
}

// Runs for every tile at each refill, so whatever it shows, including the notification icon, is as
// of the last refill.
void UserProfileEditPopup::fillCollectableTile(engine::Node* tile, ZvSelectOneCheckboxController* ticks,
                                               ECollectableTypeV2 type, int32_t item) const {
    // The result is used without a check, so the type must be one listed in itemTabs. The types
    // passed when the popup is built come from that table.
    const auto* tab = std::ranges::find(itemTabs, type, &ItemTab::type);
    CollectablePicture::show(ZvUI::find<engine::ImageView>(tile, "collectable_image"), item, tab->placeholder);
    ticks->addCheckbox(ZvUI::find<engine::CheckBox>(tile, "checkbox"), item, "");
    ZvUI::findAndSetNodeVisible(tile, "tile_notif_icon",
                                FutureEventHelper::getInstance().getNotifCountForNewCollectable(item) > 0);
    // The choice is handed to the selection manager and saved to the local file before the signal
    // goes out, so listeners that look it up get the new item. The slot is the selection type that
    // belongs to the item's type, and wornItem uses the same conversion to read the choice back.
    ZvUI::findAndAttachTesselButton(tile, "tile_button", [ticks, type, item](engine::Widget*) {
        const EUserSelectionType slot = CollectableIDHelper::getInstance().getCollectableTypeToSelectionType(type);
        UserSelectionDataManager& selections = UserSelectionDataManager::getInstance();
        selections.addOrUpdateUserSelectionToServer(slot, item);
        selections.saveUserSelectionToLocalFile(UserDetailManager::localUserId());
        ticks->selectCheckboxWithAssociatedInt(item);
        SignalManager::OnSelectionByUser(static_cast<int>(slot), item);
    });
}

// Data that has come takes precedence: the tiles are shown without asking whether another fetch is
// running. The error appears only if there is no data and no fetch under way. The spinner must be
// hidden before the tiles are shown, since an earlier call may have started it.
void UserProfileEditPopup::checkDataAndRefreshCollectableScrollView(ZvScrollViewControllerNode* list) {
    UserCollectableManagerV2& collectables = UserCollectableManagerV2::getInstance();
    const int64_t me = UserDetailManager::localUserId();
    const RestAPIDataState state = collectables.getDSForUserCollectables(me);
    if (state.hasCome()) {
        list->hideSpinner();
        list->repopulateTiles();
    } else if (state.isFetching) {
        list->showSpinner("Fetching Data From Server...");
    } else {
        list->showError("Couldn't Connect To Server...");
    }
}

// Notifications and the tutorial

void UserProfileEditPopup::updateNotificationIconsOnTabs() {
    for (const ItemTab& tab : itemTabs) {
        engine::Node* box = ZvUI::findNodeWithName(bgNode, tab.box);
        // The search starts at the tab's own checkbox because the icon has the same name on every
        // tab. A search from the background would not tell them apart.
        engine::Node* mark = ZvUI::findNodeWithName(box, "FN_notif_icon_collectable");
        if (!mark)
            continue;
        const bool hasNews =
            FutureEventHelper::getInstance().getNotifCountForNewCollectables(static_cast<int>(tab.type)) > 0;
        // The bounce plays only when a hidden icon is about to appear. This must be tested before
        // the visibility is set below, or the icon would already count as visible and never
        // bounce. Later updates leave an icon that is already showing alone.
        if (hasNews && !mark->visible())
            ZvUI::runRepeatOrNonRepeatAnim(mark, "csd_resources/notification_icon.csb", false, true, "", "bounce_anim");
        mark->setVisible(hasNews);
    }
}

// Called when the popup is built and again after a tap on the banners tab. The condition is passed
// on even when it is false, and the pointer is kept in a member so that later calls work on the
// same one.
void UserProfileEditPopup::checkAndAddFUEPointer() {
    UserProfileUIHelper::showPointer(fuePointer, FUEHelper::getInstance().shouldShowOnBannerTabForProfileEditing(),
                                     ZvUI::findNodeWithName(bgNode, "fue_node"),
                                     ZvUI::findNodeWithName(bgNode, bannersTab), {0.7f, 0.1f});
}

void UserProfileEditPopup::click(engine::Widget* sender, engine::ETouchPhase phase) {
    // The test for null keeps an empty sender from matching a close button that is null as well.
    if (sender && sender == closeButton)
        FUEHelper::getInstance().onEditProfilePopupClosed();
    // Selections are saved at every call, whichever widget was touched and in whatever phase. The
    // base class comes last because its handling may close the popup.
    UserSelectionDataManager::getInstance().saveUserSelectionToLocalFile(UserDetailManager::localUserId());
    SlideInPopup::click(sender, phase);
}
