/*
 * Watches the image controllers below a node and switches between a download animation and the
 * finished content. createUIAndController adds the animation and then the controller;
 * createAndAddChildToImage adds just the controller and relies on an indicator that is already
 * there. A repeating timer searches for unfinished images and passes the resulting state to
 * updateUIAccordingToState.
 */
#include "app_core/ui_core/ZvMultiImageDownloadIndicatorController.h"

#include "app_core/ui_core/ZvDownloadableImageController.h"
#include "app_core/ui_core/ZvUI.h"
#include "engine/core/Core.h"

namespace {

constexpr float tickSeconds = 0.5f;
// The search through the whole subtree runs at most once in this time, while the visibility is
// refreshed on each tick.
constexpr int64_t checkMicros = 2'000'000;
constexpr const char* indicatorName = "multi_download_anim_node";

} // namespace

const std::string ZvMultiImageDownloadIndicatorController::CONTROLLER_NODE_NAME =
    "recursive_downloadable_image_controller";

ZvMultiImageDownloadIndicatorController*
ZvMultiImageDownloadIndicatorController::createUIAndController(engine::Node* node, const std::string& animationCsb,
                                                               const std::string& downloadingContent,
                                                               const std::string& loadedContent) {
    if (!node)
        return nullptr;
    // Reusing the controller also avoids adding a second animation. The result is null if the node
    // with this name has another type.
    if (engine::Node* known = node->child(CONTROLLER_NODE_NAME))
        return dynamic_cast<ZvMultiImageDownloadIndicatorController*>(known);

    if (const auto animation = ZvUI::getAnimatedNodeFromTessel(animationCsb, "animation0", true)) {
        animation->setNormalizedPosition({0.5f, 0.5f});
        animation->setAnchor({0.5f, 0.5f});
        animation->setScale(1);
        // If the tile has a place for the indicator, the animation goes into it under another
        // name, so the place itself is what gets shown and hidden. Otherwise the animation takes
        // the indicator's name, and initUIElements can find it in the same way.
        if (engine::Node* place = ZvUI::findOptional(node, indicatorName)) {
            animation->setName("download_anim_node");
            place->addChild(animation);
        } else {
            const engine::Size size = animation->size();
            animation->setName(indicatorName);
            // Fits the animation into the tile without distorting it: 100 x 100 in a tile of 300 x
            // 200 gets the scale min(3, 2) = 2. An animation without a size keeps scale 1, which
            // avoids a division by 0.
            if (size.width > 0 && size.height > 0)
                animation->setScale(std::min(node->size().width / size.width, node->size().height / size.height));
            node->addChild(animation);
        }
    }
    return createAndAddChildToImage(node, downloadingContent, loadedContent);
}

ZvMultiImageDownloadIndicatorController* ZvMultiImageDownloadIndicatorController::createAndAddChildToImage(
    engine::Node* node, const std::string& downloadingContent, const std::string& loadedContent) {
    if (!node)
        return nullptr;
    // Unlike createUIAndController, this replaces an existing controller, so the new content names
    // take effect.
    if (engine::Node* earlier = node->child(CONTROLLER_NODE_NAME))
        earlier->removeFromParent();
    const auto controller = engine::makeAndInit<ZvMultiImageDownloadIndicatorController>();
    // Both names are set before the controller gets a parent, and the status check does nothing
    // without one, so no update sees the default names.
    controller->downloadingContent = downloadingContent;
    controller->loadedContent = loadedContent;
    node->addChild(controller);
    return controller;
}

bool ZvMultiImageDownloadIndicatorController::init() {
    if (!ZvBaseControllerNode::init())
        return false;
    every(tickSeconds, "check", [this](float dt) { updateForDownloadStatusCheck(dt); });
    return true;
}

void ZvMultiImageDownloadIndicatorController::initUIElements() {
    indicator = parent() ? ZvUI::findOptional(parent(), indicatorName) : nullptr;
    // Refreshes the tile at once instead of waiting for the first tick.
    updateForDownloadStatusCheck(0);
}

// A node without any image controllers counts as finished. Nodes that have the name but another
// type are ignored.
bool ZvMultiImageDownloadIndicatorController::areAllImagesDownoaded(engine::Node* node) {
    const auto images = ZvUI::findAllNodesWithName(node, ZvDownloadableImageController::s_getControllerName());
    return std::none_of(images.begin(), images.end(), [](engine::Node* found) {
        const auto* image = dynamic_cast<ZvDownloadableImageController*>(found);
        return image && image->getState() != ZvDownloadableImageController::EState::SHOWN;
    });
}

void ZvMultiImageDownloadIndicatorController::updateForDownloadStatusCheck(float) {
    if (!parent())
        return;
    // ALL_SHOWN is final: once it is reached, the search is not repeated, even if images are added
    // later.
    if (const int64_t now = engine::clock().awakeMicros();
        state != EState::ALL_SHOWN && now - lastCheckMicros >= checkMicros) {
        lastCheckMicros = now;
        state = areAllImagesDownoaded(parent()) ? EState::ALL_SHOWN : EState::MISSING;
    }
    updateUIAccordingToState();
}

// UNCHECKED counts as downloading, so the animation is visible until a search has succeeded.
// Without an indicator, the content nodes are left as they are.
void ZvMultiImageDownloadIndicatorController::updateUIAccordingToState() {
    if (!indicator)
        return;
    const bool downloading = state != EState::ALL_SHOWN;
    indicator->setVisible(downloading);
    if (!loadedContent.empty())
        ZvUI::findAndSetNodeVisible(parent(), loadedContent, !downloading);
    if (!downloadingContent.empty())
        ZvUI::findAndSetNodeVisible(parent(), downloadingContent, downloading);
}
