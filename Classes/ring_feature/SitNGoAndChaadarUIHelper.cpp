/*
 * Fills the widgets that show a trophy, its name, the player's progress towards it and an event's
 * remaining time, inside whatever node tree the caller passes in. Numbers come from
 * SitNGoAndChaadarCollectableDataManager and names from UserCollectableManagerV2, while pictures
 * go through download(). Nodes are found by name, so a popup that wants one of these values must
 * use the node names written here. The object keeps no data: each call reads the current values,
 * and a widget that is already filled doesn't follow later changes, except for the countdown.
 */
#include "Classes/ring_feature/SitNGoAndChaadarUIHelper.h"

#include "Classes/ring_feature/SitNGoAndChaadarCollectableDataManager.h"
#include "app_core/collectables/UserCollectableManagerV2.h"
#include "app_core/content/AssetPathHelper.h"
#include "app_core/content/CDNCentralConfigManager.h"
#include "app_core/events/SignalManager.h"
#include "app_core/text/LocalizationManager.h"
#include "app_core/ui_core/BaseSceneManager.h"
#include "app_core/ui_core/SceneEnum.h"
#include "app_core/ui_core/ZvDownloadableImageController.h"
#include "app_core/ui_core/ZvTimerControllerNode.h"
#include "app_core/ui_core/ZvUI.h"
#include "engine/actions/Actions.h"
#include "engine/app/App.h"
#include "engine/app/Scene.h"
#include "engine/core/Core.h"
#include "engine/widgets/ImageView.h"
#include "engine/widgets/LoadingBar.h"
#include "engine/widgets/Text.h"

namespace {

// Larger numbers don't fit next to a trophy.
constexpr int64_t mostTrophiesShown = 99;
// The progress bar is filled to at least this percentage, even if the player has no crowns.
constexpr int64_t leastPercent = 5;
constexpr const char* trophyWhileDownloading = "cdn_others/collectablev2/collectable_dark_img.png";
constexpr const char* nameWhileDownloading = "cdn_others/collectablev2/coll_img_txt_1001.png";

// Sets the picture on every node of that name, since a popup may show the same trophy in several
// places.
void download(engine::Node* node, const std::string& nodeName, const std::string& picture, const char* meanwhile) {
    for (engine::Node* image : ZvUI::findAllNodesWithName(node, nodeName))
        ZvDownloadableImageController::createAndAddChildToImage(dynamic_cast<engine::ImageView*>(image), picture,
                                                                meanwhile);
}

// Fetches the next tournament event. Waits a second, since an event that begins right now isn't active yet. At a table
// the old event stays until its last tournament is over. The lobby then fetches the next one.
void fetchNextEvent() {
    // Without a running scene there is nothing to carry the delay, so nothing is fetched.
    engine::Scene* scene = engine::runningScene();
    if (scene && BaseSceneManager::getInst()->getCurrentScene() != SceneEnum::IN_GAME)
        scene->run(engine::sequence(engine::delay(1), engine::call([] {
                                        CDNCentralConfigManager::getInstance().checkAndDownloadCentralConfig();
                                    })));
}

} // namespace

SitNGoAndChaadarUIHelper& SitNGoAndChaadarUIHelper::getInstance() {
    // Created on the first call and kept until the program ends, so callbacks may hold on to
    // `this`.
    static SitNGoAndChaadarUIHelper instance;
    return instance;
}

void SitNGoAndChaadarUIHelper::updateTrophyImage(EGameId, engine::Node* node, const std::string& nodeName, int ringId) {
    download(node, nodeName, AssetPathHelper::getPathForCollectableV2Main(ringId), trophyWhileDownloading);
}

// Shows the trophy's name: in English as a picture, in other languages as a text in the same place.
void SitNGoAndChaadarUIHelper::updateTrophyNameImage(EGameId game, engine::Node* node, const std::string& nodeName,
                                                     int ringId) {
    // The picture also serves a trophy that the manager doesn't know, in any language, because
    // there is no name to write as a text.
    const bool isDrawn = LocalizationManager::getInstance().getCurrentLanguage() == ELanguage::ENGLISH ||
                         !UserCollectableManagerV2::getInstance().getCollectableById(ringId);
    // The text's node is found by its suffix: "trophy_image_name" is paired with
    // "trophy_image_name_text".
    const std::string textName = nodeName + "_text";
    // Both nodes are set on each call, so exactly one shows even if the node held another trophy
    // before.
    ZvUI::findAndSetNodeVisible(node, nodeName, isDrawn);
    ZvUI::findAndSetNodeVisible(node, textName, !isDrawn);
    if (isDrawn)
        download(node, nodeName, AssetPathHelper::getPathForCollectableV2Name(ringId), nameWhileDownloading);
    else
        updateTrophyNameText(game, node, textName, ringId);
}

void SitNGoAndChaadarUIHelper::updateTrophyNameText(EGameId, engine::Node* node, const std::string& nodeName,
                                                    int ringId) {
    const auto ring = UserCollectableManagerV2::getInstance().getCollectableById(ringId);
    // An unknown trophy clears the text, so the name of an earlier one can't remain.
    // updateTrophyNameImage() doesn't come here in that case, but other callers may.
    ZvUI::setuiTextRecursive(node, nodeName, ring ? translated(ring->name) : "");
    // Fit the text after it is written, since the scale depends on the new name's width.
    ZvUI::scaleToFitUITextRecursiveUsingComExtension(ZvUI::findNodeWithName(node, nodeName), true);
}

void SitNGoAndChaadarUIHelper::updateNumberOfTrophiesInPanel(EGameId, int ringId, engine::Node* node, int64_t userId) {
    const int64_t won = SitNGoAndChaadarCollectableDataManager::getInstance().getNumOfTrophiesWon(userId, ringId);
    // 150 trophies are shown as 99, and a negative number as 0.
    ZvUI::setuiTextRecursive(node, "num_trophies", std::to_string(std::clamp<int64_t>(won, 0, mostTrophiesShown)));
    // Nothing here writes the plural, so the node must bring it along.
    if (won == 1)
        ZvUI::setuiTextRecursive(node, "trophy_text", translated("Trophy"));
}

void SitNGoAndChaadarUIHelper::updateCollectableProgressHolder(EGameId, engine::Node* node, int ringId) const {
    SitNGoAndChaadarCollectableDataManager& rings = SitNGoAndChaadarCollectableDataManager::getInstance();
    const int64_t crowns = rings.getCollectableProgress(ringId);
    // The number is split over two labels: 3 wins of 5 give "3" and "/5".
    ZvUI::setuiTextRecursive(node, "points_label", std::to_string(crowns));
    ZvUI::setuiTextRecursive(node, "required_points_label",
                             "/" + std::to_string(rings.getWinsRequiredForCollectable(ringId)));
    // Only 1 takes the singular, so 0 reads "WINS" as well.
    ZvUI::setuiTextRecursive(node, "wins_text", translated(crowns == 1 ? "WIN" : "WINS"));
    // Line the parts up last, because their widths depend on the texts just written.
    ZvUI::arrangeItemsHorizontallyWithPadding(ZvUI::findNodeWithName(node, "points_holder_for_arrange"), {0, 5});
}

void SitNGoAndChaadarUIHelper::updateCollectableProgressBar(EGameId, engine::Node* node, int ringId) const {
    SitNGoAndChaadarCollectableDataManager& rings = SitNGoAndChaadarCollectableDataManager::getInstance();
    const int64_t required = rings.getWinsRequiredForCollectable(ringId);
    auto* bar = ZvUI::find<engine::LoadingBar>(node, "progress_bar");
    // Without a positive requirement the bar stays as it is, which also avoids a division by zero.
    // The division drops the fraction: 2 of 3 wins fill 66 percent, while 1 of 30 would give 3 and
    // is raised to 5.
    if (bar && required >= 1)
        bar->setPercent(
            static_cast<float>(std::max(leastPercent, rings.getCollectableProgress(ringId) * 100 / required)));
}

void SitNGoAndChaadarUIHelper::updateEventTimer(engine::Text* label, int64_t seconds, int format) {
    // Any format but these two falls back to FULL below, so a caller's number is cast only if it
    // is a known value.
    const bool hasFormat =
        format == ZvTimerControllerNode::THREE_ELEMENTS || format == ZvTimerControllerNode::TWO_ELEMENTS;
    ZvTimerControllerNode::run(label, seconds,
                               hasFormat ? ZvTimerControllerNode::EFormat{format} : ZvTimerControllerNode::FULL,
                               [label, wasOn = seconds > 0](ZvTimerControllerNode*) {
                                   // Show the label even if it was hidden before, so that an event
                                   // that is over reads "00:00".
                                   label->setVisible(true);
                                   label->setString("00:00");
                                   // Emit the signal later, since a listener may remove this text. Don't emit it if the
                                   // time was up from the start: a listener may call this function again, which would
                                   // never end.
                                   if (wasOn)
                                       engine::onMainThread([] {
                                           // This call captures nothing, so it still works if the
                                           // label is gone by then. The listeners hear of the end
                                           // first, and the next event is requested after that.
                                           SignalManager::onTimeOverSignal(SignalManager::lobbyTiles);
                                           fetchNextEvent();
                                       });
                               });
}
