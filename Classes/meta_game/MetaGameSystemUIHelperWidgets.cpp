#include "Classes/meta_game/MetaGameSystemConfig.h"
#include "Classes/meta_game/MetaGameSystemManager.h"
#include "Classes/meta_game/MetaGameSystemUIHelper.h"
#include "Classes/ui/popups/CounterControllerNode.h"
#include "app_core/content/AssetPathHelper.h"
#include "app_core/settings/Editions.h"

#include "app_core/text/Utils.h"
#include "app_core/ui_core/GameSoundManager.h"
#include "app_core/ui_core/ZvDownloadableImageController.h"
#include "app_core/ui_core/ZvUI.h"
#include "engine/actions/Actions.h"
#include "engine/drawing/FillSprite.h"
#include "engine/drawing/Sprite.h"
#include "engine/widgets/ImageView.h"
#include "engine/widgets/ListView.h"
#include "engine/widgets/LoadingBar.h"
#include "engine/widgets/Text.h"
#include "zvui/GenericTwoButtonPopupV2.h"

namespace {

#define FOLDER "csd_resources/feature_mini_games/common/"
constexpr const char* trophyWidget = FOLDER "csd/mini_game_single_key_progress_1.csb";
constexpr const char* keyWidget = FOLDER "csd/mini_game_single_key_progress.csb";
constexpr const char* keyAtTable = FOLDER "csd/in_game_key_progress_anim.csb";
constexpr const char* keyFillImage = FOLDER "images/key_icon_progress_fill.png";
#undef FOLDER
constexpr const char* trophyWhileDownloading = "cdn_others/collectablev2/collectable_dark_img.png";
constexpr const char* pointSound = "sounds/totem_add_to_holder.mp3";

// Trophy points with more digits are abbreviated.
constexpr int digits = 3;
// New points fly to the trophy one after the other, at most this many.
constexpr int64_t flyingPoints = 5;
// Seconds until the first point arrives at the trophy.
constexpr float firstPointSeconds = 1;
// Seconds between the arrivals of two points.
constexpr float pointSeconds = 0.2f;

constexpr float keyFillScale = 1.8f;
// If the key's progress is below `leastKeyPercent`, its ring shows `shownKeyPercent`, so that it's never empty.
constexpr float leastKeyPercent = 5;
constexpr float shownKeyPercent = 3;

constexpr const char* counterName = "counter_controller";

float percentOf(int64_t part, int64_t total) {
    return static_cast<float>(part) * 100 / static_cast<float>(total);
}

float widthOf(const engine::Node* node) {
    return node->size().width * node->scaleX();
}

// Animates a bar or ring, and the number next to it, from the old to the new points. Stops when one trophy or key is
// complete.
void fillOnce(engine::Node* fill, CounterControllerNode* counter, int64_t before, int64_t after, int64_t total,
              float duration, const std::function<void()>& onEnd) {
    fill->run(
        engine::sequence(engine::progress(duration, percentOf(before, total), std::min(percentOf(after, total), 100.f)),
                         engine::call(onEnd)));
    if (counter) {
        counter->from = before;
        counter->to = std::min(after, total);
        counter->startCounter();
    }
}

} // namespace

void MetaGameSystemUIHelper::updateTrophyImage(engine::Node* node, const std::string& nodeName, int32_t collectableId) {
    const std::string picture = AssetPathHelper::getPathForCollectableV2Main(collectableId);
    for (engine::Node* image : ZvUI::findAllNodesWithName(node, nodeName))
        ZvDownloadableImageController::createAndAddChildToImage(dynamic_cast<engine::ImageView*>(image), picture,
                                                                trophyWhileDownloading);
}

void MetaGameSystemUIHelper::updateTrophyProgressPanel(engine::Node* panel, int32_t collectableId, bool animate) {
    const MetaGameSystemManager& event = MetaGameSystemManager::getInstance();
    if (const int64_t total = event.getTrophyPointsRequiredForTrophy(collectableId); total >= 1)
        updateTrophyProgress(panel, event.getUserProgressForTrophy(collectableId), 0, total, 2, animate);
}

void MetaGameSystemUIHelper::updateTrophyProgress(engine::Node* panel, int64_t before, int64_t added, int64_t total,
                                                  float duration, bool animate) {
    if (!panel || total < 1)
        return;
    auto* bar = ZvUI::find<engine::LoadingBar>(panel, "progress_bar");
    auto* pointsText = ZvUI::find<engine::Text>(panel, "tp_progress_points");
    ZvUI::setuiImageTextureRecursive(panel, "trophy_points_icon",
                                     MetaGameSystemManager::getInstance().getTrophyPointIconImagePath(), true);
    ZvUI::setuiTextRecursive(panel, "tp_progress_points_total", "/" + shortAmount(total, digits), false, true);
    adjustTrophyProgressCounterPos(panel, before, added, total, animate);
    if (!bar || !pointsText)
        return;
    if (added < 1) {
        bar->setPercent(percentOf(before, total));
        pointsText->setString(shortAmount(before, digits));
        return;
    }

    ZvUI::setuiTextRecursive(panel, "delta_amount", "+" + shortAmount(added, digits));
    ZvUI::findAndSetNodeVisible(panel, "panel_1", added != 1);
    ZvUI::findAndSetNodeVisible(panel, "panel_2", added > 2);
    engine::Node* tokens = ZvUI::findNodeWithName(panel, "all_chips_panel");
    for (int64_t i = 1; i <= flyingPoints; ++i) {
        ZvUI::findAndSetNodeVisible(tokens, "chip_panel_" + std::to_string(i), i <= added);
        if (i <= added)
            GameSoundManager::getInstance().playEffectAfterDelay(
                pointSound, panel, firstPointSeconds + pointSeconds * static_cast<float>(i - 1));
    }
    ZvUI::runRepeatOrNonRepeatAnim(panel, trophyWidget, true, false, "trophy_add_anim_multiple", "");

    auto* counter = dynamic_cast<CounterControllerNode*>(pointsText->child(counterName));
    if (!counter) {
        const auto fresh = CounterControllerNode::create(firstPointSeconds, duration, before, before + added,
                                                         CounterControllerNode::EFormatType::SHORT_ABOVE_5);
        fresh->setName(counterName);
        pointsText->addChild(fresh);
        counter = fresh;
    }
    animateProgressbarAndTextCounter(panel, bar, counter, before, added, total, duration);
}

// Places both numbers so that "points/total" is centred once the counter has reached its final value.
void MetaGameSystemUIHelper::adjustTrophyProgressCounterPos(engine::Node* panel, int64_t before, int64_t added,
                                                            int64_t total, bool animate) {
    if (!panel)
        return;
    int64_t after = std::min(before + added, total);
    // 0 points after a win mean that a trophy was just completed.
    if (after == 0 && animate)
        after = total;
    ZvUI::setuiTextRecursive(panel, "tp_progress_points_final", shortAmount(after, digits), false, true);

    auto* points = ZvUI::find<engine::Text>(panel, "tp_progress_points");
    auto* totalText = ZvUI::find<engine::Text>(panel, "tp_progress_points_total");
    const auto* finalText = ZvUI::find<engine::Text>(panel, "tp_progress_points_final");
    const auto* box = ZvUI::findNodeWithName(panel, "amount_panel");
    if (!points || !totalText || !finalText || !box)
        return;
    const float x = (widthOf(box) + widthOf(finalText) - widthOf(totalText)) / 2;
    points->setPositionX(x);
    totalText->setPositionX(x);
}

void MetaGameSystemUIHelper::animateProgressbarAndTextCounter(engine::Node* panel, engine::LoadingBar* bar,
                                                              CounterControllerNode* counter, int64_t before,
                                                              int64_t added, int64_t total, float duration) {
    if (!panel || !bar || total < 1)
        return;
    const int64_t after = before + added;
    const auto onFull = [=, this] {
        if (after < total)
            return;
        adjustTrophyProgressCounterPos(panel, 0, after - total, total, false);
        animateProgressbarAndTextCounter(panel, bar, counter, 0, after - total, total, duration);
        if (const auto event = MetaGameSystemManager::getInstance().config)
            showTrophyRewardPopup(event->collectableID);
    };
    fillOnce(bar, counter, before, after, total, duration, onFull);
}

void MetaGameSystemUIHelper::animateProgressTimerAndTextCounter(engine::Node* node, CounterControllerNode* counter,
                                                                engine::FillSprite* fill, int64_t before, int64_t added,
                                                                int64_t total, float duration) {
    if (!node || !fill || total < 1)
        return;
    const int64_t after = before + added;
    const auto onFull = [=, this] {
        if (after < total) {
            const auto remove = [node] { node->removeFromParent(); };
            if (!ZvUI::runRepeatOrNonRepeatAnim(node, keyAtTable, true, false, "hide_animation", "", remove))
                remove();
            return;
        }
        // The player already owns all keys of this win, but they are shown one by one.
        const int64_t keys = MetaGameSystemManager::getInstance().getNumOfUserKeys() - after / total + 1;
        ZvUI::setuiTextRecursive(node, "key_number", std::to_string(keys));
        animateProgressTimerAndTextCounter(node, counter, fill, 0, after - total, total, duration);
        ZvUI::runRepeatOrNonRepeatAnim(node, keyWidget, true, false, "key_add_anim", "");
    };
    fillOnce(fill, counter, before, after, total, duration, onFull);
}

engine::FillSprite* MetaGameSystemUIHelper::replaceKeyProgress(engine::Node* panel, float percent) {
    engine::Node* placeholder = ZvUI::findOptional(panel, "key_progress");
    if (!placeholder)
        return nullptr;
    const engine::RefPtr<engine::Node> parent = placeholder->parent();
    const auto fill = engine::FillSprite::create(engine::Sprite::create(keyFillImage));
    fill->setScale(keyFillScale);
    fill->setPosition(placeholder->position());
    fill->setPercent(percent);
    placeholder->removeFromParent();
    parent->addChild(fill);
    return fill;
}

void MetaGameSystemUIHelper::updateKeyProgressPanel(engine::Node* panel) {
    const MetaGameSystemManager& event = MetaGameSystemManager::getInstance();
    const int64_t perKey = event.getPointsRequiredForSingleKey();
    ZvUI::setuiImageTextureRecursive(panel, "key_image", event.getKeyIconImagePath(), true);
    if (!panel || perKey <= 0)
        return;
    const int64_t points = event.getSingleKeyUserProgress();
    ZvUI::setuiTextRecursive(panel, "key_number", std::to_string(event.getNumOfUserKeys()));
    ZvUI::setuiTextRecursive(panel, "key_progress_points", std::to_string(points));
    ZvUI::setuiTextRecursive(panel, "key_progress_points_total", "/" + std::to_string(perKey));
    const float percent = percentOf(points, perKey);
    replaceKeyProgress(panel, percent < leastKeyPercent ? shownKeyPercent : percent);
}

void MetaGameSystemUIHelper::showToolTipTypePopupV2(const std::string& sceneFile, engine::Vec2 worldPosition,
                                                    const std::string& text) {
    const auto popup = zvui::GenericTwoButtonPopupV2::showSceneFile(sceneFile);
    engine::Node* panel = ZvUI::findNodeWithName(popup, "info_panel");
    if (!panel)
        return;
    popup->closeOnBackgroundTouch = true;
    panel->setPosition(panel->parent()->toLocal(worldPosition));
    ZvUI::setuiTextRecursive(panel, "info_text", text);
    ZvUI::translateAndFit(panel);
    ZvUI::adjustListViewSizeToFitChildren(ZvUI::findOptional<engine::ListView>(panel, "below_progress_list1"));
}

void MetaGameSystemUIHelper::addHandPointerOnNode(engine::Node* node, engine::Vec2 position, float scale) {
    const auto hand =
        node ? ZvUI::getAnimatedNodeFromTessel(isTeenPattiEdition() ? "csd_resources/hand_pointer_yellow.csb"
                                                                    : "csd_resources/hand_pointer_green.csb",
                                               "animation0", true)
             : nullptr;
    if (!hand)
        return;
    hand->setName("hand_pointer");
    ZvUI::findAndSetNodeVisible(hand, "circle_node", false);
    hand->setPosition(position);
    hand->setScale(scale);
    hand->setVisible(false);
    node->addChild(hand);
}

void MetaGameSystemUIHelper::showHandPointerOnNodeWithDelay(engine::Node* node, float delay) {
    if (engine::Node* hand = ZvUI::findOptional(node, "hand_pointer"))
        hand->run(engine::sequence(engine::delay(delay), engine::show()));
}

void MetaGameSystemUIHelper::removeHandPointerOnNode(engine::Node* node) {
    if (engine::Node* hand = ZvUI::findOptional(node, "hand_pointer"))
        hand->removeFromParent();
}
