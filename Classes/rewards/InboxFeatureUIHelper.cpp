/*
 * Shows the inbox as a list with one tile per message, and the unseen count on the lobby's badge.
 * showMainPopup sets up the list and refreshes it once, then again when the data change signal
 * reports a matching download. A refresh asks InboxFeatureDataManager for the messages and shows
 * tiles, a spinner or an error. The tiles are filled through callbacks, and a tap goes to the
 * installed InboxTileActionHandler before the tile's look is updated. `shownTiles` remembers what
 * the open list shows, so that an unchanged list is left alone.
 */
#include "Classes/rewards/InboxFeatureUIHelper.h"

#include "Classes/rewards/InboxFeatureDataManager.h"
#include "Classes/rewards/InboxFeaturePreferenceDataManager.h"
#include "Classes/rewards/InboxFeatureTileSpec.h"
#include "Classes/rewards/InboxTileActionHandler.h"
#include "app_core/content/CDNCentralConfigManager.h"
#include "app_core/events/SignalManager.h"
#include "app_core/http/RestAPIDataState.h"
#include "app_core/settings/AppConfig.h"
#include "app_core/text/Utils.h"
#include "app_core/text/ZvFileUtils.h"
#include "app_core/ui_core/GameSoundManager.h"
#include "app_core/ui_core/ZvScrollViewControllerNode.h"
#include "app_core/ui_core/ZvSignalConnectionControllerNode.h"
#include "app_core/ui_core/ZvUI.h"
#include "engine/actions/Actions.h"
#include "engine/files/Files.h"
#include "engine/widgets/Button.h"
#include "zvui/GenericTwoButtonPopupV2.h"

namespace {

using Tile = std::shared_ptr<InboxFeatureTileSpec>;

constexpr const char* packagedImages = "csd_resources/ui/inbox/tile_bgs/";
constexpr const char* actionButton = "tile_action_button";
constexpr int fetchState = RestAPIDataState::CDN_CONFIG;
constexpr auto configType = ECDNConfigType::INBOX_CONFIG;

// Returns the path if the picture was downloaded, otherwise the packaged picture with the same file name.
std::string imageFor(const std::string& path) {
    // An empty path is returned as it is, and fillTile hides the icon node because of it. The file
    // system is asked only about paths that isPlainPath accepts.
    if (path.empty() || (ZvFileUtils::isPlainPath(path) && engine::files::exists(path)))
        return path;
    // For example, "promo/june/gold.png" becomes "csd_resources/ui/inbox/tile_bgs/gold.png" if it
    // wasn't downloaded.
    return packagedImages + Utils::split(path, '/').back();
}

// Returns the button's text. Only a message that is just text can do without a button.
std::string buttonWords(const InboxFeatureTileSpec& tile) {
    if (!tile.buttonText.empty() || tile.tileType == EInboxTileType::TEXT_ONLY)
        return tile.buttonText;
    return tile.tileType == EInboxTileType::REWARD_FROM_SERVER ? "Collect" : "Open";
}

// Returns the name of the node with the layout for this message, or null. It depends on which texts the message has.
const char* layoutFor(const InboxFeatureTileSpec& tile) {
    if (tile.message.empty())
        return nullptr;
    // A message with a title and a button uses format_1. A TEXT_ONLY message with neither a title
    // nor button text uses format_3.
    const bool hasButton = !buttonWords(tile).empty();
    if (tile.title.empty())
        return hasButton ? "format_4" : "format_3";
    return hasButton ? "format_1" : "format_2";
}

void fillTexts(engine::Node* node, const InboxFeatureTileSpec& tile) {
    // Hiding all four first leaves at most one layout visible, whatever the node showed before.
    for (const char* layout : {"format_1", "format_2", "format_3", "format_4"})
        ZvUI::findAndSetNodeVisible(node, layout, false);
    const char* layout = layoutFor(tile);
    if (!layout)
        return;
    engine::Node* texts = ZvUI::findNodeWithName(node, layout);
    if (!texts)
        return;
    texts->setVisible(true);
    const std::pair<const char*, std::string> values[] = {
        {"title", tile.title}, {"message", tile.message}, {"button_text", buttonWords(tile)}};
    for (const auto& [name, text] : values)
        if (!text.empty())
            ZvUI::setuiTextRecursive(texts, name, text, true);
}

void showCollected(engine::Node* node, bool collected) {
    ZvUI::findAndSetNodeVisible(node, actionButton, !collected);
    ZvUI::findAndSetNodeVisible(node, "check_mark", collected);
    // fillTexts puts the label inside one of the four layouts, so it is searched for by name in
    // the whole tile and hidden separately from the button.
    if (collected)
        for (engine::Node* text : ZvUI::findAllNodesWithName(node, "button_text"))
            text->setVisible(false);
}

void onTap(const Tile& tile, engine::Node* node) {
    // The handler must run first, because it may collect the gift and mark its record, which the
    // check below then reads. Without a handler nothing is collected, and only a gift that was
    // collected already changes its look.
    if (const auto handler = InboxTileActionHandler::getInstance())
        handler->onTileButtonClick(tile);
    // A gift from before the player cleared the app's data pays nothing, but is shown as collected like the others.
    if (tile->tileType != EInboxTileType::REWARD_FROM_SERVER ||
        !InboxFeaturePreferenceDataManager::getInstance().isTileRewardCollected(tile))
        return;
    showCollected(node, true);
    if (engine::Node* mark = ZvUI::findNodeWithName(node, "check_mark"))
        mark->run(engine::sequence(engine::scaleTo(0.5f, 1.3f), engine::scaleTo(0.5f, 0.88f)));
    GameSoundManager::getInstance().playEffect("sounds/positive2.mp3");
}

void fillTile(engine::Node* node, const Tile& tile) {
    ZvUI::setuiImageTextureRecursive(node, "tile_bg", imageFor(tile->getBackgroundImagePath()));
    const std::string icon = imageFor(tile->getTileIconImagePath());
    ZvUI::setuiImageTextureRecursive(node, "tile_icon", icon);
    ZvUI::findAndSetNodeVisible(node, "tile_icon", !icon.empty());
    fillTexts(node, *tile);

    InboxFeaturePreferenceDataManager& records = InboxFeaturePreferenceDataManager::getInstance();
    ZvUI::findAndSetNodeVisible(node, "inbox_notification_image", !records.isTileSeen(tile));
    // The callback holds a shared pointer, so the message stays alive even after the configuration
    // is replaced. The node is a plain pointer, and the button is inside it.
    engine::Button* button =
        ZvUI::findAndAttachTesselButton(node, actionButton, [tile, node](engine::Widget*) { onTap(tile, node); });
    const bool isGift = tile->tileType == EInboxTileType::REWARD_FROM_SERVER;
    // The type is checked first because isTileRewardCollected can also write to a record. That
    // must not happen for messages that aren't gifts.
    showCollected(node, isGift && records.isTileRewardCollected(tile));
    // This has to follow showCollected, which makes the button visible for everything that isn't
    // collected.
    if (button && buttonWords(*tile).empty())
        button->setVisible(false);
    // Comes last, so that it works on the texts that were set above.
    ZvUI::translateAndFit(node);
}

// Fills the inbox with a tile for each message. The callbacks keep their own copy of the messages, since the order
// changes when they are seen.
void fillList(ZvScrollViewControllerNode* list, const std::vector<Tile>& tiles) {
    // The list has one column, so the number of rows equals the number of tiles.
    list->numberOfTilesCallback =
        list->numberOfRowsCallback = [count = static_cast<int>(tiles.size())] { return count; };
    // A negative index becomes a huge number in the cast, so the single comparison rejects indexes
    // at both ends.
    list->populateTileCallback = [tiles](engine::Node* node, int index) {
        if (static_cast<size_t>(index) < tiles.size())
            fillTile(node, tiles[static_cast<size_t>(index)]);
    };
    // The list is repopulated only after both callbacks are replaced. Otherwise it could ask for
    // the old messages.
    list->hideSpinner();
    list->repopulateTiles();
}

} // namespace

InboxFeatureUIHelper& InboxFeatureUIHelper::getInstance() {
    static InboxFeatureUIHelper instance;
    return instance;
}

engine::RefPtr<zvui::GenericTwoButtonPopupV2> InboxFeatureUIHelper::showMainPopup() {
    const auto popup = zvui::GenericTwoButtonPopupV2::showSceneFile("csd_resources/ui/inbox/inbox_popup_main.csb");
    // With the feature off, the popup still opens, but without a list, a listener or a claim
    // callback.
    if (!popup || !AppConfig::Ins().inbox_feature_enabled)
        return popup;
    const engine::Node* view = ZvUI::findNodeWithName(popup, "scroll_view");
    if (!view)
        return popup;
    ZvScrollViewControllerNode* list = ZvBaseControllerNode::findOrAdd<ZvScrollViewControllerNode>(
        view->parent(), [](ZvScrollViewControllerNode* fresh) {
            fresh->horizontalMarginCallback = [] { return 0.0f; };
            fresh->verticalMarginCallback = [] { return 30.0f; };
            fresh->startXPaddingCallback = [] { return 100.0f; };
            fresh->startYPaddingCallback = [] { return 15.0f; };
            fresh->numberOfColumnsCallback = [] { return 1; };
        });
    // This object outlives the popup. If the tiles of the last visit were kept here, an unchanged
    // inbox would take the early return below, and the new list would stay empty.
    shownTiles.clear();
    checkAndUpdateInboxScrollView(list);
    ZvSignalConnectionControllerNode::listen(
        popup, SignalManager::onRestServerDataChange, [this, list](const RestAPIDataState& state) {
            if (state.dataType == fetchState || state.subType == static_cast<int64_t>(configType))
                checkAndUpdateInboxScrollView(list);
        });
    // Messages become seen when the inbox is closed with this button, not when it opens, so the
    // marks for new messages stay visible while the player reads.
    popup->setClaimCallbackType2([](engine::Widget* sender) {
        if (sender && sender->name() == "close_button")
            InboxFeaturePreferenceDataManager::getInstance().markAllSeen();
    });
    return popup;
}

void InboxFeatureUIHelper::checkAndUpdateInboxScrollView(ZvScrollViewControllerNode* list) {
    if (!list)
        return;
    const auto state = CDNCentralConfigManager::getInstance().getDataState(configType);
    const bool ready = state && state->isDataReady();
    // The comparison below is between pointers. The list counts as unchanged only if it has the
    // same message objects in the same order, so an equal text in a new object causes a refill. An
    // empty list is never skipped, so its notice is shown again.
    const auto tiles = InboxFeatureDataManager::getInstance().getAllTileSpecs();
    // This is called after every download. If nothing has changed, keep the tiles, since the player may be touching
    // one.
    if (ready && !tiles.empty() && tiles == shownTiles)
        return;
    // Clearing the list when the data isn't ready matters. If the same messages are ready again
    // later, they then differ from `shownTiles` and replace the spinner or the error.
    shownTiles = ready ? tiles : std::vector<Tile>{};
    if (ready) {
        if (tiles.empty())
            list->showError("NO NOTIFICATION TO SHOW!");
        else
            fillList(list, tiles);
    } else if (state && state->isFetching) {
        // The spinner needs a fetch in progress. If there is no state at all, the error below is
        // shown instead.
        list->showSpinner("Fetching Data From Server...");
    } else {
        list->showError("Couldn't Connect To Server...");
    }
}

void InboxFeatureUIHelper::updateNotificationCountOnDashboard(engine::Node* node) {
    if (!AppConfig::Ins().inbox_feature_enabled)
        return;
    const auto tiles = InboxFeatureDataManager::getInstance().getAllTileSpecs();
    const InboxFeaturePreferenceDataManager& records = InboxFeaturePreferenceDataManager::getInstance();
    // Counts the messages that can be shown now, not the records, so a message without a record is
    // included. With five messages of which two are seen, the badge shows 3. With none unseen, the
    // text is set to 0 and the icon is hidden.
    const auto unseen = std::ranges::count_if(tiles, [&](const Tile& tile) { return !records.isTileSeen(tile); });
    ZvUI::setuiTextRecursive(node, "inbox_notification_count", std::to_string(unseen));
    ZvUI::findAndSetNodeVisible(node, "FN_notif_icon_inbox", unseen > 0);
}
