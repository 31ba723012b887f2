/*
 * Shows one player's statistics as rows in a scroll view, while derived classes create, fill and
 * remove those rows. init() stores the player and builds the panel, which takes the row templates
 * out of the layout, adds the rows and requests the data. When an answer arrives,
 * checkIfDataAndUIRefreshNeeded() runs again and either fills the rows or removes them because the
 * statistics are private.
 */
#include "Classes/social/unused/UserPublicStatsPopup.h"

#include "app_core/account/UserDetailManager.h"
#include "app_core/account/unused/UserPublicStatsManager.h"
#include "app_core/events/SignalManager.h"
#include "app_core/ui_core/ZvSignalConnectionControllerNode.h"
#include "app_core/ui_core/ZvUI.h"
#include "engine/actions/Actions.h"
#include "engine/widgets/ScrollView.h"
#include "engine/widgets/Text.h"

namespace {

constexpr uint8_t dimmerOpacity = 75;
constexpr float spinnerSeconds = 3;

// Detaches a node and hands it to the caller, or returns null if there is none. The RefPtr is
// taken before the removal, since the parent's reference may be the only one keeping the node
// alive.
template <typename T>
engine::RefPtr<T> takeOut(engine::Node* from, const char* name) {
    engine::RefPtr<T> found = ZvUI::find<T>(from, name, false);
    if (found)
        found->removeFromParent();
    return found;
}

} // namespace

bool UserPublicStatsPopup::init(int64_t player, const std::string& heading) {
    // Set before the base init(), because building the panel already uses the title and requests
    // data for this id.
    userId = player;
    title = heading;
    if (!SlideInPopup::init())
        return false;
    closeOnBackgroundTouch = true;
    closeOnBack = true;
    setBGLayerOpacity(dimmerOpacity);
    ZvSignalConnectionControllerNode::listen(
        this, SignalManager::onUserPublicStatsFromServer, [this](int64_t, const RestAPIDataState& state) {
            // Passing false only reads what has arrived. The answer may belong to another player,
            // which is harmless because the data is looked up by this panel's own id.
            if (state.dataType == RestAPIDataState::USER_PUBLIC_STATS && !state.didErrorOccur())
                checkIfDataAndUIRefreshNeeded(false);
        });
    return true;
}

void UserPublicStatsPopup::extractElementsFromCSB() {
    if (engine::Node* spinner = ZvUI::findNodeWithName(bgNode, "spinner"))
        spinner->run(engine::forever(engine::rotateBy(spinnerSeconds, 360)));
    rows = ZvUI::find<engine::ScrollView>(bgNode, "scrollview");
    rowGround = takeOut<engine::Widget>(rows, "sample_tile_bg");
    rowName = takeOut<engine::Text>(rows, "sample_label_key");
    rowValue = takeOut<engine::Text>(rows, "sample_label_value");
    // Needs the templates taken out above, and must come before the check below, which may fill or
    // remove the rows at once.
    addStatsRows();
    checkIfDataAndUIRefreshNeeded(true);
}

void UserPublicStatsPopup::checkIfDataAndUIRefreshNeeded(bool refresh) {
    UserPublicStatsManager& all = UserPublicStatsManager::getInstance();
    ZvUI::setuiTextRecursive(bgNode, "title_label", title);
    if (refresh)
        all.refreshStatsForUserIfNeeded(userId);
    const bool isReady = all.getDataState(userId).isDataReady();
    ZvUI::findAndSetNodeVisible(bgNode, "spinner", !isReady);
    // Until the data is ready, earlier statistics are kept rather than replaced by null.
    stats = isReady ? all.getUKVCollectionForUserId(userId) : stats;
    // The owner still sees their own private statistics; anyone else gets the message instead of
    // the rows.
    const bool isHidden =
        isReady && stats && !stats->areStatsPublic() && stats->getUserId() != UserDetailManager::localUserId();
    ZvUI::findAndSetNodeVisible(bgNode, "player_stats_hidden_msg", isHidden);
    if (isHidden)
        removeAllRows();
    else if (isReady && stats)
        updateRowValues();
}
